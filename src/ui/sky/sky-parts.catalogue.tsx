/*
 * Puts the sky's parts together on a catalogue page: a row of moon phases, a night and a morning.
 * Both scenes go through one painter, which gets its colours and star strength from the hour and
 * then paints from back to front: ground, stars, moon, hills, text. The star strength also decides
 * whether the moon is drawn for a dark sky and how strong its halo is.
 */
import { Samples } from '../catalogue/sample.tsx';
import type { CataloguePage } from '../catalogue-page.ts';
import { cssColor } from '../color/color.ts';
import { mixOklab, withOpacity } from '../color/rgb-triple.ts';
import { SettingsPage } from '../controls/settings/settings-page.tsx';
import { Painted } from '../icons/painted.tsx';
import { skyAtHour } from '../skin/sky-colors.ts';
import { kaitiTextStyle } from '../text/styles.ts';
import { cachedLinearGradient } from '../texture/shaders.ts';
import { paintAnchoredText } from './anchored-text.ts';
import { paintMoon } from './moon.ts';
import { ridgePaths } from './ridges.ts';
import { starSpecks } from './star-specks.ts';

const size = { width: 320, height: 150 };
const phases = [0.04, 0.14, 0.25, 0.36, 0.5, 0.64, 0.75, 0.86, 0.96];

/** Stars, hills and a moon, as the pages with a sky put them together. */
function paintSky(pen: CanvasRenderingContext2D, hour: number, phase: number): void {
  const { width, height } = size;
  const { zenith, horizon, stars } = skyAtHour(hour);
  // Hour 22 has a star strength of 0.9 and counts as dark; hour 6 has 0.1 and doesn't.
  const dark = stars > 0.3;
  pen.fillStyle = cachedLinearGradient({ x: 0, y: 0 }, { x: 0, y: height }, [
    [0, withOpacity(zenith, 1)],
    [1, withOpacity(horizon, 1)],
  ]);
  pen.fillRect(0, 0, width, height);
  pen.fillStyle = '#f3ead2';
  for (const { x, y, size: side, brightness } of starSpecks) {
    pen.globalAlpha = brightness * stars;
    pen.fillRect(x * width, y * height, side, side);
  }
  // The loop leaves the alpha of the last star behind, which would make the moon, hills and text
  // too faint.
  pen.globalAlpha = 1;
  paintMoon(pen, { x: 0.7 * width, y: 46, radius: 13, phase, dark, glow: stars });
  // The full height serves as the horizon, so the hills rise from the lower edge. The far row is
  // filled first, and the near one covers its foot.
  const { far, near } = ridgePaths(width, height);
  pen.fillStyle = cssColor(withOpacity(mixOklab(horizon, zenith, 0.42), 0.85));
  pen.fill(far);
  // The near hills take 82 percent of the zenith colour, the far ones 42, so the far row blends
  // more into the horizon.
  pen.fillStyle = cssColor(withOpacity(mixOklab(zenith, horizon, 0.18), 0.9));
  pen.fill(near);
  const style = kaitiTextStyle(0xffe9e4d8, 11);
  paintAnchoredText(pen, '冬至', style, { x: 12, y: 20, anchor: 0 });
  // An anchor of 1 puts the right end of the text at x, which gives both labels the same margin of
  // 12.
  paintAnchoredText(pen, '夏至', style, { x: width - 12, y: 20, anchor: 1 });
}

function paintPhases(pen: CanvasRenderingContext2D): void {
  pen.fillStyle = '#0d0e18';
  pen.fillRect(0, 0, size.width, 60);
  phases.forEach((phase, place) => {
    // Nine moons 34.5 apart have their centres from 22 to 298, which leaves 22 on either side of a
    // width of 320.
    paintMoon(pen, { x: 22 + place * 34.5, y: 30, radius: 13, phase, dark: true, glow: 1 });
  });
}

const paintNight = (pen: CanvasRenderingContext2D) => paintSky(pen, 22, 0.36);
const paintMorning = (pen: CanvasRenderingContext2D) => paintSky(pen, 6, 0.86);

function SkyPartsPage() {
  return (
    <SettingsPage title="Sky">
      <Samples title="The moon through its month">
        <Painted width={size.width} height={60} paint={paintPhases} />
      </Samples>
      <Samples title="Night, and a morning">
        <Painted {...size} paint={paintNight} />
        <Painted {...size} paint={paintMorning} />
      </Samples>
    </SettingsPage>
  );
}

export default {
  id: 'sky-parts',
  title: 'Moon, hills and stars',
  Component: SkyPartsPage,
} satisfies CataloguePage;
