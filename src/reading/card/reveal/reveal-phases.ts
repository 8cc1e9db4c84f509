import { shareBetween } from '#base/numbers.ts';
import type { RevealPlay } from '#services/sign-viewer-args.ts';

/** How far each step of the reveal has come, from 0 to 1. */
export interface RevealPhases {
  /** The moving lines redden. */
  readonly mark: number;
  /** The changed hexagram comes. */
  readonly arrival: number;
  /** Its lines turn. */
  readonly turn: number;
  readonly settle: number;
}

export interface RevealTempo {
  readonly play: RevealPlay;
  /** Nothing travels or turns for who wants less motion. */
  readonly fades: boolean;
}

export const shownWhole: RevealPhases = { mark: 1, arrival: 1, turn: 1, settle: 1 };

export function revealDurationMs({ play, fades }: RevealTempo): number {
  if (fades) return 1200;
  return play === 'first' ? 3000 : 1800;
}

/** Beginning and end of each step, in milliseconds. */
const steps = {
  fades: [0, 300, 300, 700, 700, 700, 700, 1000],
  first: [300, 900, 900, 1500, 1500, 2100, 2100, 2500],
  subsequent: [200, 500, 500, 900, 900, 1300, 1300, 1600],
} as const;

const eased = (share: number): number =>
  share < 0.5 ? 2 * share ** 2 : 1 - (2 - 2 * share) ** 2 / 2;

export function revealPhases(tempo: RevealTempo, value: number): RevealPhases {
  const { play, fades } = tempo;
  const nowMs = value * revealDurationMs(tempo);
  const times = steps[fades ? 'fades' : play];
  const span = (from: number) => shareBetween(times[from]!, times[from + 1]!, nowMs);
  return {
    mark: eased(span(0)),
    arrival: eased(span(2)),
    turn: fades ? 1 : eased(span(4)),
    settle: span(6),
  };
}
