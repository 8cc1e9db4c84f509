import { clamp } from '#base/numbers.ts';
import { arrive, cubic, easeInOut, easeOut, leave } from '#ui/motion/curves.ts';

/** How the two landscapes of a hexagram part and close again, told by phase and time alone. */

export type HexSplitPhase = 'idle' | 'opening' | 'holding' | 'closing' | 'reduced';

export interface SplitMoment {
  readonly phase: HexSplitPhase;
  /** Since the opening began; while it closes, where that had come. */
  readonly openMs: number;
  readonly closeMs: number;
}

export const openLengthMs = 740;
export const closeLengthMs = 320;
/** Since the opening began. */
export const heldUntilMs = 2400;
export const captionDelayMs = 260;
const spreadMs = 400;
const revealMs = 240;
const staggerMs = 36;

const spread = cubic(0.05, 0.7, 0.1, 1);
const share = (ms: number, lengthMs: number): number => clamp(ms / lengthMs, 0, 1);

export interface SplitPose {
  /** 0 is one picture, 1 two. */
  readonly split: number;
  readonly divider: number;
  readonly overlay: number;
  /** The strokes and signs beside the lines. */
  readonly marks: number;
  readonly upperCaption: number;
  readonly lowerCaption: number;
}

const open: SplitPose = {
  split: 1,
  divider: 1,
  overlay: 1,
  marks: 1,
  upperCaption: 1,
  lowerCaption: 1,
};
const closed: SplitPose = {
  split: 0,
  divider: 0,
  overlay: 0,
  marks: 0,
  upperCaption: 0,
  lowerCaption: 0,
};

export function splitPose({ phase, openMs, closeMs }: SplitMoment): SplitPose {
  if (phase === 'reduced') return open;
  if (phase === 'idle') return closed;
  const isClosing = phase === 'closing';
  const back = isClosing ? easeInOut(share(closeMs, closeLengthMs)) : 0;
  const overlay = isClosing ? 1 - leave(share(closeMs, 160)) : 1;
  const caption = (place: number) =>
    easeOut(share(openMs - captionDelayMs - staggerMs * place, revealMs)) * overlay;
  return {
    split: spread(share(openMs, spreadMs)) * (1 - back),
    divider: arrive(share(openMs, spreadMs)),
    overlay,
    marks: arrive(share(openMs - captionDelayMs - revealMs, revealMs)),
    upperCaption: caption(0),
    lowerCaption: caption(2),
  };
}

/** When an opening shows this much: a picture that is closing opens again from where it is. */
export function openMsForSplit(split: number): number {
  let [low, high] = [0, spreadMs];
  for (let step = 0; step < 24; step++) {
    const middle = (low + high) / 2;
    if (spread(middle / spreadMs) < split) low = middle;
    else high = middle;
  }
  return low;
}

export const linesLengthMs = 5 * staggerMs + revealMs;

/** How much there is of each line, the bottom one first. */
export const grownLines = (ms: number): readonly number[] =>
  [0, 1, 2, 3, 4, 5].map((line) => easeOut(share(ms - staggerMs * line, revealMs)));
