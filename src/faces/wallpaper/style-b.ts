/*
 * Paints the day as twelve small skies, or for a home picture as one tall gradient centred on the
 * present double-hour. The work turns on a branch number from 0 to 11, whose middle is the hour 2
 * × branch: skyOf gets its colours from that hour, paintCard its sun and its span, paintStars the
 * seed of its stars. The present branch also picks the heading and the card that gets a frame and
 * stronger letters.
 */
import { floorMod } from '#base/numbers.ts';
import { doubleHours } from '#calendar/double-hours.ts';
import { branches } from '#calendar/sexagenary.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { readsHan } from '#l10n/language-traits.ts';
import { convertHanScript } from '#l10n/names/han-script.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import {
  black,
  mixOklab,
  parseHexColor,
  type RgbTriple,
  toOklab,
  white,
  withOpacity,
} from '#ui/color/rgb-triple.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { isLightSkin } from '#ui/skin/skin-tones.ts';
import type { Skin } from '#ui/skin/skins.ts';
import { blendedSky, type SkyColors, skyAtHour } from '#ui/skin/sky-colors.ts';
import { kaitiTextStyle, serifNumeralStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { seededRandom } from '#ui/texture/seeded-random.ts';
import { fillBetween, fillDot } from '../painting/paint-shapes.ts';
import { paintMixedRun, paintTextAt, widthLimit } from '../painting/paint-words.ts';
import { doubleHourIndex } from '../painting/scene-time.ts';
import type { WallpaperScene } from './wallpaper-scene.ts';
import { doubleHourSpanText, lunarDateLine } from './wallpaper-words.ts';

const skyOf = (skin: Skin, hour: number): SkyColors =>
  blendedSky(skyAtHour(hour), { daylight: 1, nightStars: 0.3, light: isLightSkin(skin) });

/** Its Chinese name; readers of Traditional Chinese and Japanese see it as they write it. */
function hanDoubleHour(text: Text, branch: number): string {
  const { name } = doubleHours[branch]!;
  const language = languageOfText(text);
  return readsHan(language) && language !== 'zhHans' ? convertHanScript('zhHant', name) : name;
}

const opaque = (color: RgbTriple): string => cssColor(withOpacity(color, 1));

/** The skies of the twelve double-hours on cards, with the present one framed. */
export function paintStyleB(pen: Pen, size: Size, scene: WallpaperScene): void {
  const { time, skin, text, isHome } = scene;
  const { width, height } = size;
  const present = doubleHourIndex(time);
  pen.fillStyle = cssColor(skin.paper);
  pen.fillRect(0, 0, width, height);
  if (isHome) {
    paintStyleBHome(pen, size, skin, present);
    return;
  }
  const middle = { x: width / 2, anchor: 0.5 };
  paintMixedRun(
    pen,
    hanDoubleHour(text, present),
    { color: skin.accent, size: 30, letterSpacing: 1.2 },
    { ...middle, y: 290 },
  );
  paintMixedRun(
    pen,
    joinTexts(text, [lunarDateLine(text, time), doubleHourSpanText(text, time)]),
    { color: skin.ink, size: 17, letterSpacing: 1.36 },
    { ...middle, y: 324, maxWidth: widthLimit(text, width - 40) },
  );
  // Three columns share the width less 20 at each side and two gaps of 10: a width of 390 leaves
  // cards of 110. Branch 4 then falls in the second column and second row, at left 140 and top
  // 446, since rows lie 84 + 10 apart.
  const cardWidth = (width - 60) / 3;
  for (let branch = 0; branch < 12; branch++) {
    const left = 20 + (branch % 3) * (cardWidth + 10);
    const top = 352 + 94 * Math.floor(branch / 3);
    paintCard(pen, { branch, left, top, width: cardWidth, skin, isPresent: branch === present });
  }
}

/** Half a day of sky around the double-hour, which lies between two lines. */
function paintStyleBHome(pen: Pen, { width, height }: Size, skin: Skin, present: number): void {
  const gradient = pen.createLinearGradient(0, 0, 0, height);
  for (let stop = 0; stop <= 48; stop++) {
    // Each of the 49 stops is a quarter of an hour after the last, from six hours before the
    // middle of the double-hour to six after. The hours aren't wrapped: present 0 starts at −6,
    // and present 11 ends at 28.
    const { zenith, upper } = skyOf(skin, 2 * present - 6 + stop / 4);
    gradient.addColorStop(stop / 48, opaque(mixOklab(zenith, upper, 0.5)));
  }
  pen.fillStyle = gradient;
  pen.fillRect(0, 0, width, height);
  // The height stands for twelve hours, so 5/12 and 7/12 are one hour before and one after the
  // middle, the bounds of the double-hour.
  for (const y of [(height * 5) / 12, (height * 7) / 12])
    fillBetween(pen, [0, y - 0.4, width, y + 0.4], skin.accentBright, 0.7);
}

interface Card {
  readonly branch: number;
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly skin: Skin;
  readonly isPresent: boolean;
}

const cardHeight = 84;
const skyHeight = 0.72 * cardHeight;

function paintCard(pen: Pen, card: Card): void {
  const { branch, left, top, width, skin, isPresent } = card;
  const sky = skyOf(skin, 2 * branch);
  const { zenith, upper } = sky;
  const [right, bottom, horizon] = [left + width, top + cardHeight, top + skyHeight];
  const ground = mixOklab(mixOklab(zenith, black, isLightSkin(skin) ? 0.2 : 0.38), upper, 0.18);

  pen.save();
  pen.beginPath();
  pen.roundRect(left, top, width, cardHeight, 12);
  // The clip rounds the corners of what follows, so sky, ground and line can be plain rectangles.
  pen.clip();
  const air = pen.createLinearGradient(0, top, 0, horizon);
  air.addColorStop(0, opaque(zenith));
  air.addColorStop(0.55, opaque(mixOklab(zenith, upper, 0.45)));
  air.addColorStop(1, opaque(upper));
  pen.fillStyle = air;
  pen.fillRect(left, top, width, cardHeight);
  paintStars(pen, card, sky.stars);
  // The sine is −1 at branch 0, 0 at branch 3 and 1 at branch 6. Branches 3 to 9 pass the test; 2
  // and 10 give −0.5 and show no sun. At branch 6 its centre is 16 below the top of the card.
  const sunHeight = Math.sin(((2 * branch - 6) * Math.PI) / 12);
  if (sunHeight > -0.2) {
    const y = horizon - sunHeight * (skyHeight - 16);
    fillDot(pen, left + width / 2, y, 7.5, withOpacity(mixOklab(sky.glowColor, white, 0.35), 1));
  }
  // Painted after the sun, the ground hides the lower half of one that stands on the horizon, as
  // at branches 3 and 9.
  fillBetween(pen, [left, horizon, right, bottom], withOpacity(ground, 1));
  const line = withOpacity(mixOklab(upper, white, 0.2), 0.35);
  fillBetween(pen, [left, horizon, right, horizon + 0.75], line);
  pen.restore();

  const colors = labelColors(ground, isPresent ? skin : undefined);
  const y = (horizon + bottom) / 2;
  const name = kaitiTextStyle(colors.branch, 13);
  paintTextAt(pen, branches[branch]!, name, { x: left + 11, y, anchor: 0 });
  // floorMod turns the −1 of branch 0 into 23, so its card reads 23–1; branch 6 reads 11–13.
  const hours = `${floorMod(2 * branch - 1, 24)}–${2 * branch + 1}`;
  const numerals = serifNumeralStyle(colors.hours, 9.5);
  paintTextAt(pen, hours, numerals, { x: right - 10, y, anchor: 1 });
  if (!isPresent) return;
  pen.beginPath();
  // Stroked after the clip is lifted, or it would be cut away. It lies 3.5 outside the card, whose
  // corner radius grows by as much, and stays within the gap of 10, so cards painted later don't
  // cover it.
  pen.roundRect(left - 3.5, top - 3.5, width + 7, cardHeight + 7, 15.5);
  pen.lineWidth = 1.2;
  pen.strokeStyle = cssColor(atOpacity(skin.accentBright, 0.9));
  pen.stroke();
}

function labelColors(
  ground: RgbTriple,
  present: Skin | undefined,
): { readonly branch: Color; readonly hours: Color } {
  const isLight = toOklab(ground)[0] > 0.62;
  const ink = isLight ? 0xff2c2721 : 0xffe9e4d8;
  const onDark = (skin: Skin) => (isLightSkin(skin) ? ink : skin.accentBright);
  const lit = present && (isLight ? 0xff6b4f28 : onDark(present));
  return { branch: lit ?? atOpacity(ink, 0.62), hours: atOpacity(ink, isLight ? 0.38 : 0.34) };
}

const starlight = withOpacity(parseHexColor('#f3ead2'), 1);

/** Always the same ones. */
function paintStars(pen: Pen, { branch, left, top, width }: Card, strength: number): void {
  if (strength <= 0.05) return;
  // Seeded by the branch alone, a card gets the same stars at each repaint. The four draws per
  // star must keep their order, or the stars move.
  const random = seededRandom(branch * 31 + 17);
  for (let star = 0; star < 9; star++) {
    const x = left + 6 + random() * (width - 12);
    const y = top + 5 + random() * (skyHeight - 14);
    const side = random() < 0.2 ? 1.1 : 0.75;
    const opacity = strength * (random() * 0.5 + 0.35);
    fillBetween(pen, [x, y, x + side, y + side], starlight, opacity);
  }
}
