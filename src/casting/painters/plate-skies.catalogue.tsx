/*
 * Shows the plate in a grid, one section for a skin and one figure for a sky, to compare how the
 * light falls. The query string is read once on loading and picks the skin and the turn of the
 * rings. For each figure the sky and skin become a scene lighting, which then feeds the
 * background, the surroundings, the plate and the light laid over it. When the paper grain or the
 * glyph cache changes, the whole grid is painted again.
 */
import { useEffect, useReducer } from 'react';
import type { AmbientSky } from '#calendar/ambient-sky.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { cssColor } from '#ui/color/color.ts';
import { Painted } from '#ui/icons/painted.tsx';
import type { Size } from '#ui/layout/device-layout.ts';
import { type Skin, skinNamed, skinTypes } from '#ui/skin/skins.ts';
import { glyphCacheGeneration } from '#ui/text/glyph-cache.ts';
import { paperGrainRevision } from '#ui/texture/paper-grain.ts';
import { paintCastDialPlate } from './cast-dial-plate.ts';
import { paintDialAmbient } from './dial-ambient.ts';
import { paintPlateLighting } from './plate-lighting.ts';
import styles from './plate-skies.module.css';
import { ringRadiansAt } from './ring-radians.ts';
import { sceneLightingFor, skinLightPreset } from './scene-lighting.ts';

/**
 * The default moon is 20 degrees below the horizon, so it counts as not risen whatever its
 * illumination.
 */
const sky = (
  sunAltitude: number,
  sunAzimuth: number,
  isAfternoon: boolean,
  [moonAltitude, moonAzimuth, moonIllumination]: readonly [number, number, number] = [-20, 90, 10],
): AmbientSky => ({
  sunAltitude,
  sunAzimuth,
  isAfternoon,
  moonAltitude,
  moonAzimuth,
  moonIllumination,
});

/**
 * At -40 degrees the night is complete: the full moon gives an intensity of 1 * 0.3 + 0.08 = 0.38,
 * no moon just 0.08.
 */
const skies: readonly (readonly [string, AmbientSky | undefined])[] = [
  ['No sky', undefined],
  ['Dawn', sky(4, 84, false)],
  ['Noon', sky(62, 180, false)],
  ['Dusk', sky(2, 288, true)],
  ['Midnight, full moon', sky(-40, 0, true, [48, 170, 20])],
  ['Midnight, no moon', sky(-40, 0, true)],
];

/** `?only=jade&turn=1.2` shows one skin, turned. */
const wanted = new URLSearchParams(location.search);
/**
 * Without `only`, each kind is compared with itself and stays; an unknown name leaves the page
 * empty.
 */
const shownSkins = skinTypes.filter((kind) => (wanted.get('only') ?? kind) === kind);

const box: Size = { width: 402, height: 402 };
const ground: Size = { width: 430, height: 520 };

function paintScene(pen: CanvasRenderingContext2D, skin: Skin, at: AmbientSky | undefined) {
  const lighting = sceneLightingFor(at, skin);
  const light = lighting.dialLight;
  pen.fillStyle = cssColor(lighting.background);
  pen.fillRect(0, 0, ground.width, ground.height);
  // Centres the plate, 14 pixels in and 59 down. The background has to be filled before this, as
  // it starts at the ground's own corner.
  pen.translate((ground.width - box.width) / 2, (ground.height - box.height) / 2);
  paintDialAmbient(pen, box, lighting.castLight);
  const plate = {
    skin,
    light,
    ringRadians: ringRadiansAt(Number(wanted.get('turn') ?? 0)),
    hourBranch: '午',
    termName: '芒种',
  };
  // The order is that of the layers: surroundings below, then the plate, then its lighting on top.
  paintCastDialPlate(pen, box, plate);
  const preset = skinLightPreset(skin);
  paintPlateLighting(pen, box, { light, preset, pixelRatio: devicePixelRatio });
}

function SkiesPage() {
  // The count is the key of the pictures, so raising it mounts them anew and they paint again.
  const [version, redraw] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    const stops = [paperGrainRevision.listen(redraw), glyphCacheGeneration.listen(redraw)];
    return () => {
      for (const stop of stops) stop();
    };
  }, []);
  return (
    <main className={styles.skies}>
      {shownSkins.map((kind) => (
        <section key={kind}>
          {skies.map(([label, at]) => (
            <figure key={label}>
              <Painted
                key={version}
                {...ground}
                paint={(pen) => paintScene(pen, skinNamed(kind), at)}
              />
              <figcaption>
                {kind} · {label}
              </figcaption>
            </figure>
          ))}
        </section>
      ))}
    </main>
  );
}

export default {
  id: 'plate-skies',
  title: 'Plate under every sky',
  Component: SkiesPage,
} satisfies CataloguePage;
