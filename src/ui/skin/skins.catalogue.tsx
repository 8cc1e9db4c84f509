/*
 * Shows the colours of the skins for checking by eye: two painted strips for the sky and the
 * sunlight, then a sheet for each skin. A sheet derives tones, panel colours and control colours
 * from its skin and hands each set to the same swatch list. The strips call the sky functions once
 * per pixel column, so a seam or a jump in the ramps would be visible.
 */
import { useLayoutEffect, useRef } from 'react';
import type { CataloguePage } from '../catalogue-page.ts';
import { type Color, cssColor } from '../color/color.ts';
import { withOpacity } from '../color/rgb-triple.ts';
import { skinControlPalette } from './control-palette.ts';
import { panelColorsForSkin } from './panel-colors.ts';
import { skinProperties } from './skin-css.ts';
import { skinTones } from './skin-tones.ts';
import styles from './skins.catalogue.module.css';
import { nightRedSkin, type Skin, skinColorNames, skinNamed, skinTypes } from './skins.ts';
import { skyAtHour, sunLightAt } from './sky-colors.ts';

/**
 * The night skin has the kind 'ink' too, so skinNamed can't return it and it is added by hand. For
 * the same reason the sheets are keyed by name and not by kind.
 */
const everySkin: readonly Skin[] = [...skinTypes.map(skinNamed), nightRedSkin];

function SkinsPage() {
  return (
    <main className={styles.page}>
      <Strip label="The sky of a day, from midnight to midnight" paint={paintSky} />
      <Strip label="The sun's light, from the zenith to deep night" paint={paintSunlight} />
      {everySkin.map((skin) => (
        <SkinSheet key={skin.name} skin={skin} />
      ))}
    </main>
  );
}

/**
 * The skin's properties are set on the section itself, so several skins can stand on one page
 * without touching each other.
 */
function SkinSheet({ skin }: { readonly skin: Skin }) {
  return (
    <section className={styles.skin} style={skinProperties(skin)}>
      <h2>{skin.name}</h2>
      <p>
        {skin.subtitle} · {skin.material}
      </p>
      <Swatches title="Colours" set={pick(skin, skinColorNames)} />
      <Swatches title="Tones" set={skinTones(skin)} />
      <Swatches title="Panels" set={panelColorsForSkin(skin)} />
      <Swatches title="Controls" set={skinControlPalette(skin)} />
    </section>
  );
}

const pick = (skin: Skin, names: readonly (keyof Skin)[]): object =>
  Object.fromEntries(names.map((name) => [name, skin[name]]));

function Swatches({ title, set }: { readonly title: string; readonly set: object }) {
  // Colours are packed numbers. The filter drops other entries of a set, such as the boolean that
  // says whether a panel is dark.
  const colors = Object.entries(set).filter(
    (entry): entry is [string, Color] => typeof entry[1] === 'number',
  );
  return (
    <>
      <h3>{title}</h3>
      <ul className={styles.swatches}>
        {colors.map(([role, color]) => (
          <li key={role}>
            <span style={{ background: cssColor(color) }} />
            {role}
          </li>
        ))}
      </ul>
    </>
  );
}

type Paint = (context: CanvasRenderingContext2D, width: number, height: number) => void;

function Strip({ label, paint }: { readonly label: string; readonly paint: Paint }) {
  const canvas = useRef<HTMLCanvasElement>(null);
  // Painting depends on the paint function alone. Both painters are module constants, so a new
  // render of the page doesn't paint the strips again.
  useLayoutEffect(() => {
    const { current } = canvas;
    const context = current?.getContext('2d');
    if (current && context) paint(context, current.width, current.height);
  }, [paint]);
  return (
    <figure className={styles.strip}>
      <canvas ref={canvas} width={1440} height={180} />
      <figcaption>{label}</figcaption>
    </figure>
  );
}

const paintSky: Paint = (context, width, height) => {
  for (let x = 0; x < width; x += 1) {
    // On a canvas 1440 pixels wide a column is one minute: x = 720 gives hour 12, and the last
    // column gives 23:59.
    const sky = skyAtHour((x / width) * 24);
    const gradient = context.createLinearGradient(0, 0, 0, height);
    gradient.addColorStop(0, cssColor(withOpacity(sky.zenith, 1)));
    gradient.addColorStop(0.6, cssColor(withOpacity(sky.upper, 1)));
    gradient.addColorStop(1, cssColor(withOpacity(sky.horizon, 1)));
    context.fillStyle = gradient;
    context.fillRect(x, 0, 1, height);
  }
};

const paintSunlight: Paint = (context, width, height) => {
  for (let x = 0; x < width; x += 1) {
    // Runs from 90 down to almost -20 degrees, a little past the last stop at -18. The sun reaches
    // the horizon at x = 1440 * 90 / 110, about 1178.
    const { color, intensity } = sunLightAt(90 - (x / width) * 110);
    // The intensity becomes the opacity, so weak light lets the ground behind the canvas show
    // through.
    context.fillStyle = cssColor(withOpacity(color, intensity));
    context.fillRect(x, 0, 1, height);
  }
};

export default { id: 'skins', title: 'Skins', Component: SkinsPage } satisfies CataloguePage;
