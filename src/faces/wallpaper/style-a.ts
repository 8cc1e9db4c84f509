/*
 * Paints the sky of a moment in two ways, both taken from a resting dial frame. A home picture is
 * one sky over the whole canvas and ends there. Otherwise the order of layers matters: background,
 * a glow blended onto it, the dial plate below the window, the sky window, and the dates last so
 * that nothing covers them. Window and home sky both pass through quietSky, which swaps in their
 * own box and mutes the hour labels and the beam.
 */
import type { Text } from '#l10n/text.ts';
import type { BirthDialFrame } from '#natal/dial/birth-dial-frame.ts';
import { dateLine } from '#natal/dial/date-line.ts';
import { pageDialLayout, type SkyBox } from '#natal/dial/dial-layout.ts';
import { paintPlate } from '#natal/dial/paint-plate.ts';
import { PlateLetters } from '#natal/dial/plate-letters.ts';
import { paintHourSky } from '#natal/sky/paint-hour-sky.ts';
import { paintSkyGlow } from '#natal/sky/paint-sky-glow.ts';
import { paintSkyWindow } from '#natal/sky/sky-window.ts';
import { cssColor } from '#ui/color/color.ts';
import { withOpacity } from '#ui/color/rgb-triple.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { paintMixedRun } from '../painting/paint-words.ts';
import { paintApart } from './paint-apart.ts';

interface SkyWindowScene {
  /** The birth dial at rest on the moment of the picture. */
  readonly frame: BirthDialFrame;
  readonly text: Text;
  readonly isHome: boolean;
  readonly showsYear: boolean;
}

/** The sky of an hour behind a window, over the dial that is set to it. */
export function paintStyleA(pen: Pen, size: Size, scene: SkyWindowScene, sharpness: number): void {
  const { frame, isHome } = scene;
  pen.fillStyle = cssColor(withOpacity(frame.background, 1));
  pen.fillRect(0, 0, size.width, size.height);
  if (isHome) {
    paintHourSky(pen, quietSky(frame, homeBox(size)), sharpness);
    return;
  }
  pen.save();
  // Screen blending can only lighten, so the glow never darkens the background under it. The save
  // and restore keep the mode from reaching the dial.
  pen.globalCompositeOperation = 'screen';
  paintApart(pen, size, sharpness, (layer) => paintSkyGlow(layer, frame, windowBox));
  pen.restore();
  paintDial(pen, size, scene, sharpness);
  pen.save();
  pen.translate(windowBox.left, windowBox.top);
  paintSkyWindow(pen, quietSky(frame, windowBox), sharpness);
  pen.restore();
  paintDates(pen, size.width, scene);
}

const windowBox: SkyBox = { ...pageDialLayout.sky, top: 62, height: 300, horizon: 262 };
const windowFoot = windowBox.top + windowBox.height;

/**
 * The horizon lies at 72% of the height, 576 on a canvas 800 high, and the moon keeps 84 from the
 * right edge whatever the width.
 */
const homeBox = ({ width, height }: Size): SkyBox => ({
  ...{ left: 0, top: 0, width, height, horizon: 0.72 * height, radius: 0, sunRadius: 30 },
  moon: { x: width - 84, y: 150, radius: 24 },
  ...{ labelOffset: 28, branchSize: 14, numeralSize: 10 },
});

/** Without what answers a finger on the dial. */
const quietSky = ({ sky }: BirthDialFrame, box: SkyBox) => ({
  ...sky,
  box,
  hourLabels: 0,
  beam: { length: 0, strength: 0 },
});

function paintDial(pen: Pen, size: Size, { frame, text }: SkyWindowScene, sharpness: number): void {
  const { plate, sky } = frame;
  const { plate: onPage } = pageDialLayout;
  const layout = { ...onPage, centre: { x: size.width / 2, y: 700 } };
  const letters = new PlateLetters(text, sky.palette, layout.scale, sharpness);
  pen.save();
  pen.beginPath();
  // The window ends at 62 + 300 = 362, and the plate is cut off above that. The rectangle runs
  // past the bottom of the canvas, which does no harm.
  pen.rect(0, windowFoot, size.width, size.height);
  pen.clip();
  paintApart(pen, size, sharpness, (layer) => {
    paintPlate(layer, { ...plate, layout, edges: { left: 0, right: size.width } }, letters);
  });
  pen.restore();
  // The letters serve paintPlate, so they are closed after it has painted and not before.
  letters.close();
}

function paintDates(pen: Pen, width: number, { frame, showsYear }: SkyWindowScene): void {
  const { palette } = frame.sky;
  const told = { hidesYear: !showsYear };
  const at = { x: width / 2, maxWidth: windowBox.width };
  const title = { color: palette.accent, size: 30, letterSpacing: 1.2 };
  paintMixedRun(pen, dateLine(frame, 0, told), title, { ...at, y: 418 });
  const caption = { color: palette.text, size: 17, letterSpacing: 1.36 };
  paintMixedRun(pen, dateLine(frame, 1, told), caption, { ...at, y: 456 });
}
