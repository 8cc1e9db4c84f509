/*
 * Paints a flat sundial for one moment, with the sun's or the moon's shadow on it. Plate turns
 * azimuths and shares of its radius into places on the canvas, and paintSundial goes through the
 * layers: plate, sweep of the day, hour marks, directions, shadow, moon, pin. The day's marks and
 * sweep arrive ready in SundialDay, while the shadow's source decides whether light, sweep and
 * moon appear. The moon's place is worked out before the directions are written, because a name
 * that it would cover is left out.
 */
import { clamp } from '#base/numbers.ts';
import { radiansPerDegree } from '#calendar/angles.ts';
import type { DialShadowResult } from '#calendar/sundial.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { atOpacity, type Color, colorLuminance, cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Skin } from '#ui/skin/skins.ts';
import { appTextStyle, type TextStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { pointOnCircle } from '../../painting/dial-rings.ts';
import { moonColorsOn, paintMoonDisc } from '../../painting/moon-disc.ts';
import { fillDot } from '../../painting/paint-shapes.ts';
import { paintTextAt, textWidth } from '../../painting/paint-words.ts';
import type { SundialDay } from './sundial-day.ts';

interface Sundial {
  readonly skin: Skin;
  readonly text: Text;
  readonly shadow: DialShadowResult;
  readonly day: SundialDay;
  readonly moonElongation: number;
}

/** As a share of the plate's radius. */
const longestWord = 0.3;
/** Of the names of directions. */
const lineHeight = 14;

/**
 * In the canvas's own units, not in shares of the plate's radius.
 */
interface Disc {
  readonly x: number;
  readonly y: number;
  readonly radius: number;
}

/** A plate that lies flat, seen from above, with north at its top. */
class Plate {
  readonly centre: { readonly x: number; readonly y: number };
  readonly radius: number;
  readonly #pen: Pen;

  constructor(pen: Pen, { width, height }: Size) {
    this.#pen = pen;
    this.centre = { x: width / 2, y: height / 2 };
    // Leaves 3% of the shorter side free at either end: a height of 300 gives a radius of 141.
    this.radius = (0.94 * Math.min(width, height)) / 2;
  }

  /** Azimuths are degrees clockwise from north, distances shares of the radius. */
  at(azimuth: number, share: number) {
    return pointOnCircle(this.centre, share * this.radius, azimuth * radiansPerDegree);
  }

  /** From one colour in the middle to another at the rim. */
  fill(inner: Color, outer: Color): void {
    // Doesn't clear what lies beneath, so a second call lays its light over the first.
    const { x, y } = this.centre;
    const light = this.#pen.createRadialGradient(x, y, 0, x, y, this.radius);
    light.addColorStop(0, cssColor(inner));
    light.addColorStop(1, cssColor(outer));
    this.#pen.beginPath();
    this.#pen.arc(x, y, this.radius, 0, 2 * Math.PI);
    this.#pen.fillStyle = light;
    this.#pen.fill();
  }

  /**
   * Takes the radius in canvas units, unlike tick and write, which take shares of it.
   */
  circle(radius: number, width: number, color: Color): void {
    this.#pen.beginPath();
    this.#pen.arc(this.centre.x, this.centre.y, radius, 0, 2 * Math.PI);
    this.#stroke(width, color);
  }

  tick(azimuth: number, from: number, width: number, color: Color): void {
    const [inner, outer] = [this.at(azimuth, from), this.at(azimuth, 1)];
    this.#pen.beginPath();
    this.#pen.moveTo(inner.x, inner.y);
    this.#pen.lineTo(outer.x, outer.y);
    this.#stroke(width, color);
  }

  write(words: string, azimuth: number, share: number, style: TextStyle): void {
    const maxWidth = longestWord * this.radius;
    paintTextAt(this.#pen, words, style, { ...this.at(azimuth, share), maxWidth });
  }

  /** Long names of east and west end before the ring at the edge. None lies under the moon. */
  writeDirection(name: string, quarter: number, style: TextStyle, moon?: Disc): void {
    // Capped at longestWord, because write lets no word grow wider than that.
    const width = Math.min(longestWord, textWidth(name, style) / this.radius);
    // North and south stay at 0.84. East and west move inwards until their outer end is at 0.93: a
    // width of 0.3 gives 0.78, while one of 0.1 would give 0.88 and stays at 0.84.
    const share = quarter % 2 === 0 ? 0.84 : Math.min(0.84, 0.93 - width / 2);
    const { x, y } = this.at(90 * quarter, share);
    // Compares the two as boxes: they meet when the middles are closer than the sum of the half
    // sizes, both across and down. Down, that is 8.5 + 7 = 15.5 for the moon's disc.
    const isCovered =
      moon !== undefined &&
      Math.abs(moon.x - x) < moon.radius + (width * this.radius) / 2 &&
      Math.abs(moon.y - y) < moon.radius + lineHeight / 2;
    if (!isCovered) this.write(name, 90 * quarter, share, style);
  }

  /**
   * Strokes whatever path the caller has just built, so beginPath must come before it.
   */
  #stroke(width: number, color: Color): void {
    this.#pen.lineWidth = width;
    this.#pen.strokeStyle = cssColor(color);
    this.#pen.stroke();
  }
}

export function paintSundial(pen: Pen, size: Size, dial: Sundial): void {
  const plate = new Plate(pen, size);
  const { skin, text, shadow, day } = dial;
  paintPlate(pen, plate, dial);
  // A day without both sunrise and sunset has no sweep, and without a light none is shown.
  if (shadow.source !== 'none' && day.sweep) paintSweep(plate, skin, day.sweep);
  const language = languageOfText(text);
  for (const { branch, azimuth } of day.marks) {
    plate.tick(azimuth, 0.9, 1.4, atOpacity(skin.accent, 0.85));
    plate.write(branch, azimuth, 0.68, appTextStyle(skin.ink, { size: 16 }));
  }
  const quiet = appTextStyle(skin.inkSecondary, { size: 12, language });
  const directions = ['compassNorth', 'compassEast', 'compassSouth', 'compassWest'] as const;
  const moon = moonPlace(plate, dial);
  for (const [quarter, name] of directions.entries())
    plate.writeDirection(text(name), quarter, quiet, moon);
  // Comes after the writing, so the shadow falls across marks and names; the pin then covers the
  // middle of its foot.
  paintShadow(pen, plate, dial);
  if (moon) paintMoon(pen, moon, dial);
  plate.circle(7.5, 0.5, skin.accent);
  fillDot(pen, plate.centre.x, plate.centre.y, 3, skin.ink);
}

/**
 * An ink skin counts as dark whatever its paper; for the others the paper's luminance decides.
 */
const isDarkPlate = ({ kind, paper }: Skin): boolean =>
  kind === 'ink' || colorLuminance(paper) < 0.2;

function paintPlate(pen: Pen, plate: Plate, { skin, shadow }: Sundial): void {
  const { radius } = plate;
  plate.fill(atOpacity(skin.panel, 0.35), atOpacity(skin.shade, 0.15));
  // On a dark plate a shadow can only be seen where there is light.
  if (shadow.source !== 'none' && isDarkPlate(skin))
    plate.fill(atOpacity(skin.accent, 0.24), atOpacity(skin.accent, 0.04));
  plate.circle(radius, 1.2, atOpacity(skin.accent, 0.35));
  plate.circle(0.96 * radius, 0.8, atOpacity(skin.accentFaint, 0.5));
  for (let azimuth = 0; azimuth < 360; azimuth += 5) {
    const { x, y } = plate.at(azimuth, 0.52);
    fillDot(pen, x, y, 0.9, atOpacity(skin.accentFaint, 0.4));
  }
}

/** Where the shadow goes between sunrise and sunset. */
function paintSweep(plate: Plate, skin: Skin, [from, to]: readonly [number, number]): void {
  for (const azimuth of [from, to]) plate.tick(azimuth, 0.88, 0.5, skin.accentSoft);
  // The remainder carries the way across north: from 270 to 90 it is 180, which makes 31 ticks.
  // Azimuths past 360 do no harm, as they only go round the circle again.
  const length = (to - from + 360) % 360;
  for (let passed = 0; passed <= length; passed += 6)
    plate.tick(from + passed, 0.94, 0.8, atOpacity(skin.accentSoft, 0.45));
}

/** As long as the light is low; at noon it is shortest. */
const shadowLength = (altitude: number): number =>
  clamp(0.35 / Math.tan(clamp(altitude, 1, 89) * radiansPerDegree), 0.18, 0.78);

function paintShadow(pen: Pen, plate: Plate, { skin, shadow }: Sundial): void {
  const { source, altitude, shadowAzimuth } = shadow;
  if (altitude === undefined || shadowAzimuth === undefined) return;
  const isDark = isDarkPlate(skin);
  const isMoon = source === 'moon';
  const opacity = isMoon ? (isDark ? 0.33 : 0.3) : 0.85;
  // At 45 degrees the shadow is 0.35 of the radius. At 10 the formula gives about 1.98, held at
  // 0.78; at 80 about 0.06, raised to 0.18.
  const tip = shadowLength(altitude) * plate.radius;
  // Only its blurred image falls on the plate, the shape itself far beside it.
  const away = 4 * plate.radius;
  // A canvas doesn't apply its transform to shadow offset and blur, so both are scaled to device
  // pixels by hand.
  const pixels = pen.getTransform().a;
  // Without save and restore, the shadow settings and the turned axes would spoil the moon and the
  // pin painted next.
  pen.save();
  pen.shadowColor = cssColor(atOpacity(isDark ? skin.deep : skin.ink, opacity));
  pen.shadowBlur = 2 * (isMoon ? 1.8 : 1.2) * pixels;
  pen.shadowOffsetX = away * pixels;
  // Shifts the shape left by exactly what shadowOffsetX shifts its image right, so the image lands
  // on the centre. The turn below doesn't change that offset, which stays horizontal.
  pen.translate(plate.centre.x - away, plate.centre.y);
  pen.rotate(shadowAzimuth * radiansPerDegree);
  pen.beginPath();
  // The shape points up, to north, before the turn: 11 wide at the foot and 6 at the tip.
  pen.moveTo(-5.5, 0);
  pen.lineTo(-3, -tip);
  pen.lineTo(3, -tip);
  pen.lineTo(5.5, 0);
  // The fill must be opaque, since its opacity would weaken the shadow's as well.
  pen.fillStyle = 'black';
  pen.fill();
  pen.restore();
}

/** Where the moon stands while it gives the light. */
const moonPlace = (plate: Plate, { shadow }: Sundial): Disc | undefined =>
  shadow.source === 'moon' ? { ...plate.at(shadow.azimuth!, 0.86), radius: 8.5 } : undefined;

function paintMoon(pen: Pen, moon: Disc, { skin, moonElongation }: Sundial): void {
  const outline = atOpacity(skin.accentSoft, 0.4);
  const onDark = { dark: skin.raised, lit: skin.accentBright, outline };
  const colors = moonColorsOn(skin, onDark);
  paintMoonDisc(pen, { ...moon, ...colors, elongationDegrees: moonElongation });
}
