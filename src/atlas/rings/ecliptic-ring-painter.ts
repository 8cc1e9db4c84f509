/*
 * Paints the ring of solar terms on a canvas: circles, ticks, spokes, labels, and the Sun with the
 * arc behind it. The constructor draws each label once for each look, and painting only stamps
 * them. A frame combines the pose, which says how the ring is turned, scaled and bent, with the
 * ring's data, which says what is chosen and where the Sun is. Angles run clockwise from the top,
 * and lengths are in ring units around the centre. Close the painter when it is done, as it owns
 * its sheet of labels.
 */
import { clamp } from '#base/numbers.ts';
import { cosDeg, radiansPerDegree, sinDeg, wrapDegrees } from '#calendar/angles.ts';
import { solarTerms } from '#calendar/solar-terms.ts';
import { hanTermName } from '#l10n/names/solar-terms.ts';
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import { type SkinTones, skinTones } from '#ui/skin/skin-tones.ts';
import { letterDrawing, StampSheet } from '#ui/text/stamp-sheet.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { type HighlightFade, highlightOpacityAt } from './highlight-fade.ts';
import {
  moveOnto,
  outerPointer,
  PathsByLook,
  paintGlow,
  paintPointer,
  type RingLook,
  type RingPainter,
  strokeCircle,
  xOn,
  yOn,
} from './ring-drawing.ts';
import type { RingPose } from './ring-pose.ts';

/** Where the Sun stands, and where the arc that leads to it begins, in degrees of longitude. */
export interface SunOnRing {
  readonly sunLongitude: number;
  readonly arcStart: number;
  readonly arcOpacity: number;
  /**
   * 20 if left out.
   */
  readonly sunGlowRadius?: number;
}

export interface EclipticRing extends SunOnRing {
  /** The chosen term, 0 for 立春. */
  readonly term: number;
  /**
   * Without it the labels keep the opacity of their look.
   */
  readonly highlight?: HighlightFade | undefined;
  /** The terms beside the chosen one stand out a little, too. */
  readonly marksNeighbours?: boolean;
}

/**
 * Font sizes in ring units. With three looks for 24 terms the sheet holds 72 drawings.
 */
const labelLooks = { chosen: 11.5, beside: 10.5, other: 9.5 } as const;
type LabelLook = keyof typeof labelLooks;

/** Tops of the year's halves and quarters, and the points between them. */
const spokes = [
  { longitudes: [0, 90, 180, 270], from: 64, opacity: 0.32 },
  { longitudes: [45, 135, 225, 315], from: 82, opacity: 0.22 },
];
/** A length in the ring's units, as it was measured on a ring 380 wide. */
const measured = 300 / 380;
/**
 * About 10.3 units, the push at a bulge of 1; the dent below comes to about 3.4.
 */
const tickPush = 9 * 1.45 * measured;
const dent = 4.35 * measured;

/** The 24 terms along the path of the Sun. The ring's angle is the longitude at its top, negative. */
export class EclipticRingPainter implements RingPainter<EclipticRing> {
  readonly #tones: SkinTones;
  readonly #unit: number;
  readonly #labels: StampSheet<string>;

  constructor({ skin, language, unit, pixelRatio }: RingLook) {
    this.#tones = skinTones(skin);
    this.#unit = unit;
    // The keys join look and term, such as "chosen0", and #paintLabels has to build them in the
    // same way.
    const drawings = solarTerms.flatMap(({ name }, term) =>
      Object.entries(labelLooks).map(([look, size]) => {
        const color = look === 'chosen' ? skin.accentBright : skin.ink;
        const letters = letterDrawing(hanTermName(language, name), color, size * unit);
        return [`${look}${term}`, letters] as const;
      }),
    );
    this.#labels = new StampSheet(new Map(drawings), pixelRatio);
  }

  close(): void {
    this.#labels.close();
  }

  /**
   * Later parts cover earlier ones, so the Sun lies over ticks and labels, and the pointer over
   * everything. A line width of 1 / unit cancels the scale of the ring.
   */
  paint(pen: Pen, pose: RingPose, ring: EclipticRing): void {
    const { skin } = this.#tones;
    const band = 116 * pose.layerScale('band');
    strokeCircle(pen, 148, this.#tones.dividerColor, 1 / this.#unit);
    if (pose.pressGlow > 0.001) {
      const { pressAngle: angle, pressGlow } = pose;
      paintGlow(pen, xOn(band, angle), yOn(band, angle), 43.5 * measured, skin.accent, pressGlow);
    }
    this.#paintInnerCircle(pen, pose);
    this.#paintLines(pen, pose, band);
    this.#paintLabels(pen, pose, ring);
    this.#paintSun(pen, pose, ring, band);
    paintPointer(pen, skin.accent, outerPointer);
  }

  #paintInnerCircle(pen: Pen, pose: RingPose): void {
    const radius = 108 * pose.layerScale('inner');
    const { dividerColor } = this.#tones;
    // Without emphasis a true circle will do. Otherwise the outline is made of 144 short lines,
    // one for every 2.5 degrees, so that each point can move inwards by its own dent.
    if (pose.layerEmphasis('inner') <= 0.001) {
      strokeCircle(pen, radius, dividerColor, 1 / this.#unit);
      return;
    }
    pen.beginPath();
    for (let angle = 0; angle < 360; angle += 2.5) {
      const dented = radius - dent * pose.innerDentAt(angle);
      pen.lineTo(xOn(dented, angle), yOn(dented, angle));
    }
    pen.closePath();
    pen.strokeStyle = cssColor(dividerColor);
    pen.lineWidth = 1 / this.#unit;
    pen.stroke();
  }

  #paintLines(pen: Pen, pose: RingPose, band: number): void {
    const { light, skin } = this.#tones;
    const lines = new PathsByLook();
    for (let tick = 0; tick < 72; tick++) {
      // 72 ticks stand 5 degrees apart, and every third is a major one, which makes 24 at steps of
      // 15 degrees, the length of a term.
      const isMajor = tick % 3 === 0;
      const angle = 5 * tick + pose.angle;
      const bulge = pose.bulgeAt(angle);
      // Limits only opacity and width; the push below uses the bulge as it is.
      const swell = clamp(bulge, -0.6, 1.2);
      const base = isMajor ? 0.55 : 0.22;
      // A swell of 1 brings both kinds of tick to the same opacity. A minor tick in a light skin
      // at -0.6 would get 0.22 - 0.63 * 0.6, about -0.16, and is held at 0.08.
      const opacity = clamp(base + ((light ? 0.85 : 0.78) - base) * swell, 0.08, 1);
      const width = (isMajor ? 1 : 0.7) + Math.max(0, swell) * 0.5;
      const push = pose.pushesOut ? tickPush * bulge : 0;
      // The push is split between the two ends, so a tick grows by all of it: at 10.3 a major one
      // goes from 10 units to 20.3.
      const from = band - (isMajor ? 6 : 2) - 0.55 * push;
      const to = band + (isMajor ? 4 : 2) + 0.45 * push;
      const [x, y] = [xOn(from, angle), yOn(from, angle)];
      // Only the direction of the tick is tilted. Its inner end stays at its place on the ring.
      const lean = angle + pose.tiltDegrees;
      // Ticks of the same colour and width share a path; nothing appears until draw is called at
      // the end.
      const path = lines.line(atOpacity(skin.accent, opacity), width);
      path.moveTo(x, y);
      path.lineTo(x + xOn(to - from, lean), y + yOn(to - from, lean));
    }
    const inner = pose.layerScale('inner');
    for (const { longitudes, from, opacity } of spokes) {
      const path = lines.line(atOpacity(skin.accent, opacity), 1);
      for (const longitude of longitudes) {
        // The spokes turn with the inner layer, which has an angle of its own, and not with the
        // ticks.
        const angle = longitude + pose.layerAngle('inner');
        const [x, y] = [sinDeg(angle), -cosDeg(angle)];
        path.moveTo(from * inner * x, from * inner * y);
        path.lineTo(106 * inner * x, 106 * inner * y);
      }
    }
    lines.draw(pen);
  }

  #paintLabels(pen: Pen, pose: RingPose, ring: EclipticRing): void {
    // Each label is placed starting from this transform, not from the label before it. It is put
    // back at the end, along with the opacity, for the parts that follow.
    const base = pen.getTransform();
    const radius = 132 * pose.layerScale('label');
    const turned = pose.layerAngle('label');
    for (const [term, { longitude }] of solarTerms.entries()) {
      const look = labelLookOf(ring, term);
      // A label stands in the middle of its term's 15 degrees. 立春 begins at 315, so it is at the
      // top when the layer is turned by -322.5.
      const angle = wrapDegrees(longitude + 7.5 + turned);
      // Labels in the lower half turn by another 180 degrees, or they would be upside down.
      const isBelow = angle > 90 && angle < 270;
      moveOnto(pen, base, radius, angle, isBelow ? angle + 180 : angle, 1 / this.#unit);
      const highlight = ring.highlight ? highlightOpacityAt(ring.highlight, term) : 1;
      pen.globalAlpha = this.#labelOpacity(look) * highlight;
      this.#labels.stamp(pen, `${look}${term}`);
    }
    pen.globalAlpha = 1;
    pen.setTransform(base);
  }

  #labelOpacity(look: LabelLook): number {
    if (look === 'chosen') return 1;
    if (look === 'beside') return 0.85;
    return this.#tones.light ? 0.7 : 0.62;
  }

  #paintSun(pen: Pen, pose: RingPose, ring: EclipticRing, band: number): void {
    const { accent, accentBright } = this.#tones.skin;
    const { sunLongitude, arcStart, arcOpacity, sunGlowRadius = 20 } = ring;
    const turned = pose.layerAngle('inner');
    // Wrapping carries the arc across 0: from 350 to 10 it sweeps 20 degrees. If the Sun is at the
    // start, the sweep is 0 and no arc is drawn.
    const sweep = wrapDegrees(sunLongitude - arcStart);
    pen.lineCap = 'round';
    if (arcOpacity > 0 && sweep > 0) {
      // Canvas arcs count from three o'clock, the ring from the top, hence the 90 degrees.
      const start = (arcStart + turned - 90) * radiansPerDegree;
      pen.beginPath();
      pen.arc(0, 0, band, start, start + sweep * radiansPerDegree);
      pen.strokeStyle = cssColor(atOpacity(accent, arcOpacity));
      pen.lineWidth = 2;
      pen.stroke();
    }
    const [x, y] = [xOn(band, sunLongitude + turned), yOn(band, sunLongitude + turned)];
    paintGlow(pen, x, y, sunGlowRadius, accentBright, 0.55);
    pen.fillStyle = cssColor(accentBright);
    pen.beginPath();
    pen.arc(x, y, 4, 0, 2 * Math.PI);
    pen.fill();
    paintMark(pen, accent);
  }
}

function labelLookOf({ term, marksNeighbours }: EclipticRing, label: number): LabelLook {
  if (label === term) return 'chosen';
  // Adding 23 steps back by one without going below 0, so the neighbours of term 0 are 1 and 23.
  const isBeside = label === (term + 1) % 24 || label === (term + 23) % 24;
  return marksNeighbours && isBeside ? 'beside' : 'other';
}

/** The line at the top, under which a term comes to stand. */
function paintMark(pen: Pen, color: Color): void {
  pen.beginPath();
  // Takes no angle from the pose, so it stays put while the terms pass beneath it.
  pen.moveTo(0, -146);
  pen.lineTo(0, -139);
  pen.strokeStyle = cssColor(color);
  pen.lineWidth = 1.2;
  pen.stroke();
}
