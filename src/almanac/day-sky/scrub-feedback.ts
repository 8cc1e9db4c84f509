import { playPaperFlipShared, playSettleCueShared, playTickCue } from '#ui/sound/play-cues.ts';
import { sharedSound } from '#ui/sound/sound-service.ts';

/** What is heard and felt while the sky is pushed. */
export interface ScrubCues {
  /** Louder the faster double-hours pass. */
  doubleHour(intensity: number): void;
  dayTurn(): void;
  /** One of several days that a jump passes. */
  dayHop(): void;
  settle(): void;
}

export const soundingCues: ScrubCues = {
  doubleHour: (intensity) => playTickCue(sharedSound, { intensity }),
  dayTurn: playPaperFlipShared,
  dayHop: () => playTickCue(sharedSound, { haptic: false }),
  settle: playSettleCueShared,
};

const leastMs = { doubleHour: 83, dayHop: 30 } as const;

/** Keeps a fast sky from rattling: what comes too soon after its like isn't heard. */
export function pacedCues(cues: ScrubCues, nowMs: () => number = () => performance.now()) {
  const lastMs = { doubleHour: Number.NEGATIVE_INFINITY, dayHop: Number.NEGATIVE_INFINITY };
  const isDue = (cue: keyof typeof lastMs): boolean => {
    const now = nowMs();
    if (now - lastMs[cue] < leastMs[cue]) return false;
    lastMs[cue] = now;
    return true;
  };
  return {
    ...cues,
    doubleHour: (intensity: number) => {
      if (isDue('doubleHour')) cues.doubleHour(intensity);
    },
    dayHop: () => {
      if (isDue('dayHop')) cues.dayHop();
    },
  } satisfies ScrubCues;
}
