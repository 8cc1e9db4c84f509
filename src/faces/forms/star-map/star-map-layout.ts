import { clamp } from '#base/numbers.ts';
import { degreesPerRadian, radiansPerDegree, signedAngleDiff } from '#calendar/angles.ts';
import type { StarPosition } from '#calendar/meridian-lodge.ts';
import type { Rectangle, Size } from '#ui/layout/device-layout.ts';

export interface Point {
  readonly x: number;
  readonly y: number;
}

const degreesAcross = 160;
const obliquity = 0.40910517666747087;
const moonSide = 74.8;

/** The strip of sky around the meridian, whose right ascension is the centre. */
export class StarStrip {
  readonly size: Size;
  readonly centre: number;

  constructor(size: Size, centre: number) {
    this.size = size;
    this.centre = centre;
  }

  point(angle: number, height: number): Point {
    const { width, height: high } = this.size;
    return {
      x: width / 2 + (signedAngleDiff(angle, this.centre) * width) / degreesAcross,
      y: 0.52 * high - (height * high) / 100,
    };
  }

  /** The height of the ecliptic over a place across. */
  eclipticAt(x: number): number {
    const { width } = this.size;
    return this.#eclipticY(this.centre + ((x - width / 2) * degreesAcross) / width);
  }

  #eclipticY(angle: number): number {
    const sine = Math.sin(obliquity) * Math.sin(angle * radiansPerDegree);
    return (
      0.52 * this.size.height - ((Math.asin(sine) * degreesPerRadian) / 100) * this.size.height
    );
  }

  /** The full moon stands opposite the sun, in the middle of the night's sky. */
  moon(elongation: number): Point {
    const { width, height } = this.size;
    const aside = signedAngleDiff(elongation, 180) * (width / degreesAcross) * 0.7;
    return {
      x: clamp(width / 2 + aside, 40, Math.max(40, width - 40)),
      y: clamp(this.#eclipticY(this.centre - 180 + elongation), 80, Math.max(80, height - 70)),
    };
  }
}

export const boxAround = ({ x, y }: Point, width: number, height = width): Rectangle => ({
  left: x - width / 2,
  top: y - height / 2,
  right: x + width / 2,
  bottom: y + height / 2,
});

export const grown = (box: Rectangle, by: number): Rectangle => ({
  left: box.left - by,
  top: box.top - by,
  right: box.right + by,
  bottom: box.bottom + by,
});

export const overlap = (a: Rectangle, b: Rectangle): boolean =>
  a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom;

export const moonBox = (strip: StarStrip, elongation: number): Rectangle =>
  boxAround(strip.moon(elongation), moonSide);

/** What stands at the top and must not be written over. */
const topBand = 44;
const labelRows = [66, 90];

interface LabelInput {
  readonly strip: StarStrip;
  readonly lodges: readonly StarPosition[];
  readonly currentLodge: number;
  readonly sizeOf: (lodge: number) => Size;
  /** The moon and the words of the face. */
  readonly taken: readonly Rectangle[];
}

/** Finds room for as many names as there is, beginning at the meridian. */
export function placeLabels(input: LabelInput): ReadonlyMap<number, Rectangle> {
  const { strip, lodges, currentLodge, sizeOf, taken } = input;
  const distance = (lodge: number) =>
    lodge === currentLodge
      ? -1
      : Math.abs(signedAngleDiff(lodges[lodge]!.rightAscension, strip.centre));
  const inOrder = lodges.map((_, lodge) => lodge).sort((a, b) => distance(a) - distance(b));
  const placed = new Map<number, Rectangle>();
  for (const lodge of inOrder) {
    const { x } = strip.point(lodges[lodge]!.rightAscension, 0);
    const { width, height } = sizeOf(lodge);
    const room = labelRows
      .map((y) => boxAround({ x, y }, width + 8, height + 4))
      .find(
        (box) =>
          box.left >= 4 &&
          box.right <= strip.size.width - 4 &&
          box.top >= topBand &&
          ![...taken, ...placed.values()].some((other) => overlap(box, other)),
      );
    if (room) placed.set(lodge, room);
  }
  return placed;
}

/** Whether a disc lies whole on the card, and under no words. */
export function isFree(
  { x, y }: Point,
  radius: number,
  { width, height }: Size,
  taken: readonly Rectangle[],
): boolean {
  const box = grown(boxAround({ x, y }, 2 * radius), 0.5);
  const isInside =
    box.left >= 1 && box.top >= 1 && box.right <= width - 1 && box.bottom <= height - 1;
  if (!isInside || taken.some((other) => overlap(box, other))) return false;
  // The card's corners are round.
  const corner = 16;
  const [dx, dy] = [
    Math.max(corner - box.left, box.right - (width - corner), 0),
    Math.max(corner - box.top, box.bottom - (height - corner), 0),
  ];
  return dx * dy === 0 || Math.hypot(dx, dy) <= 15;
}
