/*
 * Paints one picture of the sky around the meridian, from back to front: meridian line and marker,
 * lodge names, background stars, ecliptic, lodge stars, moon. One StarStrip turns angles into
 * places for the whole picture. The names get their boxes first; together with the face's own
 * words these form the list of taken places, which the stars, the ecliptic and the moon then keep
 * out of. Nothing is kept between calls: movement comes from the meridian and the step handed in.
 */
import { clamp } from '#base/numbers.ts';
import type { MeridianLodge, StarPosition } from '#calendar/meridian-lodge.ts';
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { Rectangle, Size } from '#ui/layout/device-layout.ts';
import type { TextStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { paintMoonDisc } from '../../painting/moon-disc.ts';
import { fillDot } from '../../painting/paint-shapes.ts';
import { paintTextAt, textWidth } from '../../painting/paint-words.ts';
import { backgroundStars } from './background-stars.ts';
import { grown, isFree, moonBox, placeLabels, StarStrip } from './star-map-layout.ts';
import type { StarMapPalette } from './star-map-palette.ts';

export interface StarMap {
  readonly palette: StarMapPalette;
  readonly lodges: readonly StarPosition[];
  /**
   * In the same order as lodges, since one index, such as meridian.index, picks from both.
   */
  readonly names: readonly string[];
  readonly meridian: MeridianLodge;
  /** In degrees from the sun. */
  readonly elongation: number;
  /** Where the face's own words stand. */
  readonly words: readonly Rectangle[];
}

const top = 44;
const moonRadius = 11;

const smallNameStyle = (color: Color): TextStyle => ({
  ...{ color, size: 12, family: 'LXGW WenKai', fallback: ['serif'] },
});
export const largeNameStyle = (color: Color, size = 14): TextStyle => ({
  ...{ color, size, weight: 600, family: 'TessavelRite', fallback: ['LXGW WenKai', 'serif'] },
});

export function paintStarMap(pen: Pen, size: Size, map: StarMap, step: number): void {
  const { palette, lodges, names, meridian, elongation, words } = map;
  const { width, height } = size;
  const strip = new StarStrip(size, meridian.siderealAngle);
  pen.fillStyle = cssColor(palette.meridian);
  pen.fillRect(width / 2 - 0.4, top, 0.8, height - top);
  pen.beginPath();
  pen.moveTo(width / 2 - 4, 48);
  pen.lineTo(width / 2 + 4, 48);
  pen.lineTo(width / 2, 54);
  pen.fillStyle = cssColor(palette.marker);
  pen.fill();

  const styleOf = (lodge: number) =>
    lodge === meridian.index
      ? largeNameStyle(palette.largeName)
      : smallNameStyle(palette.smallName);
  // The moon's box is grown by 1, more than the 0.5 that isFree adds around a disc, so a name
  // placed here can't push the moon out further down.
  const labels = placeLabels({
    ...{ strip, lodges, currentLodge: meridian.index },
    sizeOf: (lodge) => {
      const style = styleOf(lodge);
      return { width: textWidth(names[lodge]!, style), height: 1.3 * style.size! };
    },
    taken: [grown(moonBox(strip, elongation), 1), ...words],
  });
  for (const [lodge, { left, right, top: from, bottom }] of labels) {
    const place = { x: (left + right) / 2, y: (from + bottom) / 2 };
    paintTextAt(pen, names[lodge]!, styleOf(lodge), place);
  }

  // The moon isn't in this list: stars and ecliptic may run beneath it, and its glow and disc go
  // on top.
  const taken = [...words, ...labels.values()];
  for (const { angle, height: above, radius, opacity, phase } of backgroundStars) {
    const point = strip.point(angle, above);
    if (!isFree(point, radius, size, taken)) continue;
    // Step 0 gives the plain opacity, for a face at rest. Later steps swing by 0.12 either way,
    // about 25 steps to a full wave, and each star's phase shifts its own.
    const twinkle = step > 0 ? 0.12 * Math.sin(0.25 * step + phase) : 0;
    const light = atOpacity(palette.star, clamp(opacity + twinkle, 0.15, 1));
    fillDot(pen, point.x, point.y, radius, light);
  }
  paintEcliptic(pen, strip, palette.ecliptic, taken);
  lodges.forEach(({ rightAscension, declination }, lodge) => {
    const { x, y } = strip.point(rightAscension, declination);
    const isCurrent = lodge === meridian.index;
    const halo = isCurrent ? 10 : 6;
    // Tests the halo, not the smaller dot, so that a star is shown with its whole halo or left
    // out.
    if (!isFree({ x, y }, halo, size, taken)) return;
    fillDot(pen, x, y, halo, palette.halo);
    fillDot(pen, x, y, isCurrent ? 3 : 2.2, palette.lodge);
  });
  const moon = strip.moon(elongation);
  if (isFree(moon, 37.4, size, taken)) paintMoon(pen, moon, palette, elongation);
}

function paintEcliptic(
  pen: Pen,
  strip: StarStrip,
  color: Color,
  taken: readonly Rectangle[],
): void {
  // Grown by 2 on each side, a box is wider than the 4 between two samples, so at least one sample
  // falls within its width.
  const wide = taken.map((box) => grown(box, 2));
  pen.beginPath();
  let isDown = false;
  for (let x = 0; x <= strip.size.width; x += 4) {
    const y = strip.eclipticAt(x);
    const isHidden = wide.some(
      ({ left, right, top: from, bottom }) => x > left && x < right && y > from && y < bottom,
    );
    // Lifts the pen, so the next visible point begins with moveTo and no line crosses the box.
    if (isHidden) isDown = false;
    else if (isDown) pen.lineTo(x, y);
    else {
      pen.moveTo(x, y);
      isDown = true;
    }
  }
  pen.lineWidth = 1;
  pen.strokeStyle = cssColor(color);
  pen.stroke();
}

function paintMoon(
  pen: Pen,
  { x, y }: { readonly x: number; readonly y: number },
  { moonGlow, moonLit, moonDark }: StarMapPalette,
  elongationDegrees: number,
): void {
  const glow = pen.createRadialGradient(x, y, 0, x, y, 37.4);
  // Full strength lasts to 0.25 of 37.4, about 9.4, which the disc of radius 11 covers; what shows
  // is the fading part alone.
  glow.addColorStop(0.25, cssColor(moonGlow));
  glow.addColorStop(1, cssColor(atOpacity(moonGlow, 0)));
  pen.beginPath();
  pen.arc(x, y, 37.4, 0, 2 * Math.PI);
  pen.fillStyle = glow;
  pen.fill();
  const disc = { x, y, radius: moonRadius, elongationDegrees };
  paintMoonDisc(pen, { ...disc, dark: moonDark, lit: moonLit });
}
