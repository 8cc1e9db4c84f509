import type { Text } from '#l10n/text.ts';
import type { BirthDialFrame } from '#natal/dial/birth-dial-frame.ts';
import { pageDialLayout, type SkyBox } from '#natal/dial/dial-layout.ts';
import { paintPlate } from '#natal/dial/paint-plate.ts';
import { PlateLetters } from '#natal/dial/plate-letters.ts';
import { paintHourSky } from '#natal/sky/paint-hour-sky.ts';
import { paintSkyWindow } from '#natal/sky/sky-window.ts';
import { cssColor } from '#ui/color/color.ts';
import { mixOklab, white, withOpacity } from '#ui/color/rgb-triple.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { paintApart } from './paint-apart.ts';
import { paintMixedRun } from './paint-words.ts';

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
  paintGlow(pen, size, frame, sharpness);
  paintDial(pen, size, scene, sharpness);
  pen.save();
  pen.translate(windowBox.left, windowBox.top);
  paintSkyWindow(pen, quietSky(frame, windowBox), sharpness);
  pen.restore();
  paintDates(pen, size.width, scene);
}

const windowBox: SkyBox = { ...pageDialLayout.sky, top: 62, height: 300, horizon: 262 };
const windowFoot = windowBox.top + windowBox.height;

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

/** The light of the hour falls out below the window. */
function paintGlow(pen: Pen, size: Size, { glow, glowColor }: BirthDialFrame, sharpness: number) {
  if (glow <= 0) return;
  pen.save();
  pen.globalCompositeOperation = 'screen';
  paintApart(pen, size, sharpness, (layer) => {
    const radius = 257.3;
    layer.save();
    layer.translate(size.width / 2, 366.4);
    layer.scale(1, 0.97);
    const light = layer.createRadialGradient(0, 0, 0, 0, 0, radius);
    light.addColorStop(0, cssColor(withOpacity(mixOklab(glowColor, white, 0.15), glow)));
    light.addColorStop(1, cssColor(withOpacity(glowColor, 0)));
    layer.fillStyle = light;
    layer.fillRect(-radius, -radius, 2 * radius, 2 * radius);
    layer.restore();
    const fade = layer.createLinearGradient(0, 232, 0, 376);
    fade.addColorStop(0, 'rgb(0 0 0 / 0)');
    fade.addColorStop(1, 'rgb(0 0 0)');
    layer.globalCompositeOperation = 'destination-in';
    layer.fillStyle = fade;
    layer.fillRect(0, 0, size.width, size.height);
  });
  pen.restore();
}

function paintDial(pen: Pen, size: Size, { frame, text }: SkyWindowScene, sharpness: number): void {
  const { plate, sky } = frame;
  const { plate: onPage } = pageDialLayout;
  const layout = { ...onPage, centre: { x: size.width / 2, y: 700 } };
  const letters = new PlateLetters(text, sky.palette, layout.scale, sharpness);
  pen.save();
  pen.beginPath();
  pen.rect(0, windowFoot, size.width, size.height);
  pen.clip();
  paintApart(pen, size, sharpness, (layer) => {
    paintPlate(layer, { ...plate, layout, edges: { left: 0, right: size.width } }, letters);
  });
  pen.restore();
  letters.close();
}

const endsOfDates = /^[\s·,.\-/]+|[\s·,.\-/]+$/g;

/** A line of the dial, but for an exact time and, where it isn't to be told, the year. */
function dateLine({ frame, showsYear }: SkyWindowScene, place: 0 | 1): string {
  const hidden = new Set<string>(showsYear ? ['hx'] : ['hx', 'y', 'yu', 'c', 'gz']);
  const shown = frame.captions[place].items.filter(({ segment }) => !hidden.has(segment.kind));
  const line = shown.map(({ segment }) => segment.text).join('');
  // Arabic dates are one piece, with the year in front.
  return (showsYear ? line : line.replace(/\d{4}\//, '')).replace(endsOfDates, '');
}

function paintDates(pen: Pen, width: number, scene: SkyWindowScene): void {
  const { palette } = scene.frame.sky;
  const at = { x: width / 2, maxWidth: windowBox.width };
  const title = { color: palette.accent, size: 30, letterSpacing: 1.2 };
  paintMixedRun(pen, dateLine(scene, 0), title, { ...at, y: 418 });
  const caption = { color: palette.text, size: 17, letterSpacing: 1.36 };
  paintMixedRun(pen, dateLine(scene, 1), caption, { ...at, y: 456 });
}
