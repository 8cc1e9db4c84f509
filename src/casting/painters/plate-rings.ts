/*
 * Describes the six rings of the plate as plain data: radii, tick marks, labels and colours, with
 * no drawing of its own. The label lists are built once on loading, partly from the calendar and
 * trigram tables, and the array runs from the rim to the hub. Callers walk the array or ask for
 * one ring by its index. Both ways hand out the same objects, which plateStamps relies on, since
 * it uses them as map keys.
 */
import { branches, sexagenaryPairOf } from '#calendar/sexagenary.ts';
import { solarTerms } from '#calendar/solar-terms.ts';
import { type Trigram, type TrigramEntry, trigrams } from '#signs/tables/trigrams.ts';

// biome-ignore format: clockwise from the top
const trigramKeys: readonly Trigram[] =
  ['qian', 'xun', 'kan', 'gen', 'kun', 'zhen', 'li', 'dui'];

/** Clockwise from the top, where south is. */
export const plateTrigramOrder: readonly TrigramEntry[] = trigramKeys.map(
  (key) => trigrams.find((entry) => entry.key === key)!,
);

/** Lengths on the plate are counted in 484ths of its radius. */
export const plateUnits = 484;
/**
 * The innermost ring ends here, with its band and its ticks. On a plate 242 pixels in radius this
 * is 112 / 484 * 242 = 56 pixels.
 */
export const hubRadius = 112;

export type RingIndex = 0 | 1 | 2 | 3 | 4 | 5;

export interface PlateRing {
  /** From the line positions around the hub, 0, to the solar terms at the rim, 5. */
  readonly index: RingIndex;
  /**
   * In the table a ring has either a band or a closing circle, not both.
   */
  readonly band?: { readonly outer: number; readonly inner: number };
  /**
   * Ticks reach the ring's inner edge but stop short of its outer one: 418 in a band that begins
   * at 424.
   */
  readonly ticks: {
    readonly outer: number;
    readonly inner: number;
    readonly opacity: number;
    readonly width: number;
  };
  readonly labels: readonly string[];
  /**
   * Halfway along the ticks, as in (418 + 356) / 2 = 387, so it has to move when they do.
   */
  readonly labelRadius: number;
  readonly labelSize: number;
  readonly labelColour: 'ink' | 'accent';
  readonly labelOpacity: number;
  /** The colour of the one label that counts now. */
  readonly markColour: 'accentBright' | 'seal';
  readonly upright: boolean;
  /** The circle that ends the ring towards the middle. */
  readonly closing?: number;
}

/**
 * Stays in the table's order; the rim ring puts the last name first, so the name at 0 stands in
 * place 1.
 */
const termNames = solarTerms.map(({ name }) => name);

/** From the rim inwards, as they are drawn. */
export const plateRings: readonly PlateRing[] = [
  {
    index: 5,
    ticks: { outer: 472, inner: 424, opacity: 0.22, width: 0.6 },
    labels: [termNames.at(-1)!, ...termNames.slice(0, -1)],
    labelRadius: 448,
    labelSize: 22,
    labelColour: 'ink',
    labelOpacity: 0.62,
    markColour: 'accentBright',
    upright: false,
    closing: 424,
  },
  {
    index: 4,
    band: { outer: 424, inner: 356 },
    ticks: { outer: 418, inner: 356, opacity: 0.2, width: 0.6 },
    labels: [...'子癸丑艮寅甲卯乙辰巽巳丙午丁未坤申庚酉辛戌乾亥壬'],
    labelRadius: 387,
    labelSize: 34,
    labelColour: 'accent',
    labelOpacity: 1,
    markColour: 'accentBright',
    upright: false,
  },
  {
    index: 3,
    band: { outer: 356, inner: 276 },
    ticks: { outer: 348, inner: 276, opacity: 0.14, width: 0.5 },
    labels: Array.from({ length: 60 }, (_, index) => sexagenaryPairOf(index).name),
    labelRadius: 312,
    labelSize: 13,
    labelColour: 'ink',
    labelOpacity: 0.42,
    markColour: 'accentBright',
    upright: false,
  },
  {
    index: 2,
    ticks: { outer: 268, inner: 216, opacity: 0.22, width: 0.6 },
    labels: branches,
    labelRadius: 242,
    labelSize: 30,
    labelColour: 'ink',
    labelOpacity: 1,
    markColour: 'seal',
    upright: false,
    closing: 216,
  },
  {
    index: 1,
    ticks: { outer: 208, inner: 146, opacity: 0.2, width: 0.6 },
    labels: plateTrigramOrder.map(({ symbol }) => symbol),
    labelRadius: 177,
    labelSize: 40,
    labelColour: 'ink',
    labelOpacity: 1,
    markColour: 'accentBright',
    upright: true,
    closing: 146,
  },
  {
    index: 0,
    band: { outer: 146, inner: hubRadius },
    ticks: { outer: 138, inner: hubRadius, opacity: 0.35, width: 0.8 },
    labels: [...'上五四三二初'],
    labelRadius: 125,
    labelSize: 18,
    labelColour: 'ink',
    labelOpacity: 0.5,
    markColour: 'accentBright',
    upright: true,
  },
];

/**
 * Searches by index because the array runs the other way: ring 5 is at position 0. The assertion
 * holds while the table has an entry for each RingIndex.
 */
export const plateRing = (index: RingIndex): PlateRing =>
  plateRings.find((ring) => ring.index === index)!;
