/*
 * Clips the pen to a rounded window, paints the hour's sky in it and lays the bezel on top. The
 * clip stays on for the bezel, so that its outer edge follows the round corners too.
 */
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { SkinScenePalette } from '#ui/skin/scene-palette.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { SkyScene } from '../dial/birth-dial-frame.ts';
import { paintHourSky } from './paint-hour-sky.ts';

/** How far each band reaches in from the edge; the later ones lie over the earlier ones. */
const bezelOf = (palette: SkinScenePalette): readonly (readonly [width: number, color: Color])[] =>
  palette.dark
    ? [
        [6, atOpacity(0xff000000, 0.5)],
        [5, palette.liftedBackground],
        [1, atOpacity(0xfff0dfae, 0.25)],
      ]
    : [
        [6, atOpacity(0xff3c3024, 0.12)],
        [5, palette.surface],
        [1, palette.accentWash],
      ];

/** The sky behind a rounded window. */
export function paintSkyWindow(pen: Pen, scene: SkyScene, pixelRatio?: number): void {
  const { box, palette } = scene;
  const { width, height, radius } = box;
  pen.save();
  pen.beginPath();
  pen.roundRect(0, 0, width, height, radius);
  pen.clip();
  paintHourSky(pen, scene, pixelRatio);
  for (const [band, color] of bezelOf(palette)) {
    pen.beginPath();
    pen.rect(0, 0, width, height);
    // Under the even-odd rule this inner shape becomes a hole, which leaves a ring of the band's
    // width. The window's radius must be at least 6, the widest band, or the corner radius here
    // turns negative.
    pen.roundRect(band, band, width - 2 * band, height - 2 * band, radius - band);
    pen.fillStyle = cssColor(color);
    pen.fill('evenodd');
  }
  pen.restore();
}
