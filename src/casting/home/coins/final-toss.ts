import { shareBetween } from '#base/numbers.ts';
import { easeOut } from '#ui/motion/curves.ts';

type Span = readonly [startMs: number, endMs: number];

/** What happens when six lines are thrown, in milliseconds from then. */
export interface FinalTossTimeline {
  readonly totalMs: number;
  /** The coins fade from the plate. */
  readonly handFadeMs: number;
  /** The plate takes the room of the coins back; never under reduced motion. */
  readonly cardFade: Span | undefined;
  /** The ring of lines turns, and ticks. */
  readonly spin: Span;
  /** The lines run together in the middle. */
  readonly reveal: Span;
  readonly bellAtMs: number;
  /** Their name appears. */
  readonly settle: Span;
  readonly castAtMs: number;
  readonly stageFade: Span;
}

export const finalToss: FinalTossTimeline = {
  totalMs: 2620,
  handFadeMs: 320,
  cardFade: [240, 1440],
  spin: [240, 1440],
  reveal: [1440, 1960],
  bellAtMs: 1960,
  settle: [1960, 2260],
  castAtMs: 2260,
  stageFade: [2260, 2620],
};

export const stillFinalToss: FinalTossTimeline = {
  totalMs: 700,
  handFadeMs: 200,
  cardFade: undefined,
  spin: [0, 0],
  reveal: [0, 240],
  bellAtMs: 240,
  settle: [240, 540],
  castAtMs: 540,
  stageFade: [540, 540],
};

export const shareOf = ([start, end]: Span, value: number): number =>
  shareBetween(start, end, value);

const spinTicks = 12;

/** The ticks that have sounded by then: the spin is quick at first. */
export const ticksDue = ({ spin }: FinalTossTimeline, ms: number): number =>
  spin[0] < spin[1] ? Math.floor(spinTicks * easeOut(shareOf(spin, ms))) : 0;

/** How fast the ring turns, in radians a second, as the sound of a tick wants to know. */
export const spinIntensity = ({ spin }: FinalTossTimeline, ms: number): number =>
  (12 * Math.PI * (1 - shareOf(spin, ms)) ** 4) / ((spin[1] - spin[0]) / 1000);
