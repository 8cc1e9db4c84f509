/*
 * Fills the picture with a vertical gradient of the sky at the middle hour of one double-hour, `2
 * * branch`. Unless `isHome` is set, the branch character and its span of clock time follow, in an
 * ink chosen to stand out from that sky.
 */
import { branches } from '#calendar/sexagenary.ts';
import { clockText } from '#l10n/names/date-words.ts';
import { atOpacity, cssColor } from '#ui/color/color.ts';
import { black, mixOklab, toOklab, withOpacity } from '#ui/color/rgb-triple.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { skyAtHour } from '#ui/skin/sky-colors.ts';
import { kaitiTextStyle, serifNumeralStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { paintTextAt } from '../painting/paint-words.ts';
import type { WallpaperScene } from './wallpaper-scene.ts';

interface HourColorScene extends Pick<WallpaperScene, 'text' | 'isHome'> {
  readonly branch: number;
}

/** Nothing but the sky of a double-hour. */
export function paintStyleJ(
  pen: Pen,
  { width, height }: Size,
  { branch, text, isHome }: HourColorScene,
): void {
  const { zenith, upper, horizon, glow } = skyAtHour(2 * branch);
  // For `isHome`, the stops at 0.62 and 0.64 nearly touch, so the sky breaks off sharply into a
  // dark lower part.
  const stops = isHome
    ? ([
        [0, zenith],
        [0.4, mixOklab(zenith, upper, 0.5)],
        [0.62, upper],
        [0.64, mixOklab(mixOklab(zenith, black, 0.45), upper, 0.15)],
        [1, mixOklab(zenith, black, 0.55)],
      ] as const)
    : ([
        [0, zenith],
        [0.48, mixOklab(zenith, upper, 0.45)],
        [0.86, upper],
        [1, mixOklab(upper, horizon, 0.6 * glow)],
      ] as const);
  const sky = pen.createLinearGradient(0, 0, 0, height);
  for (const [stop, color] of stops) sky.addColorStop(stop, cssColor(withOpacity(color, 1)));
  pen.fillStyle = sky;
  pen.fillRect(0, 0, width, height);
  if (isHome) return;
  // The words stand at 0.8 of the height, where the gradient is already close to `upper`, so its
  // lightness decides between dark and pale ink.
  const ink = toOklab(upper)[0] > 0.72 ? 0xff2c2721 : 0xfff3eee2;
  const [x, y] = [width / 2, 0.8 * height];
  paintTextAt(pen, branches[branch]!, kaitiTextStyle(atOpacity(ink, 0.92), 26), { x, y });
  // Branch 0 gives 23 and 1, branch 6 gives 35 % 24 = 11 and 13.
  const [from, to] = [2 * branch + 23, 2 * branch + 1].map((hour) =>
    clockText(text, { hour: hour % 24, minute: 0 }),
  );
  const numerals = serifNumeralStyle(atOpacity(ink, 0.62), 11, 1.6);
  paintTextAt(pen, `${from} — ${to}`, numerals, { x, y: y + 30 });
}
