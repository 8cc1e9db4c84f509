import { shareBetween } from '#base/numbers.ts';
import { type PentadRange, splitTermIntoPentads } from '#calendar/pentads.ts';
import {
  type SolarTermTime,
  shiftedTerm,
  solarTermOccurrence,
  solarTermOccurrenceAt,
} from '#calendar/solar-terms.ts';

export interface ScrollTerm {
  readonly term: SolarTermTime;
  readonly pentads: readonly PentadRange[];
}

export interface ScrollNow extends ScrollTerm {
  /** The present pentad, and how far it has run. */
  readonly pentad: number;
  readonly share: number;
}

const panelWidth = 468;
const cellWidth = panelWidth / 3;
const middle = 299;

const withPentads = (term: SolarTermTime, offsetMinutes: number): ScrollTerm => ({
  term,
  pentads: splitTermIntoPentads(term, shiftedTerm(term, 1, offsetMinutes), () => offsetMinutes),
});

export function scrollNow(instantMs: number, offsetMinutes: number): ScrollNow {
  const now = withPentads(solarTermOccurrenceAt(instantMs, offsetMinutes), offsetMinutes);
  const pentad = Math.max(
    0,
    now.pentads.findLastIndex(({ startMs }) => startMs <= instantMs),
  );
  const { startMs, endMs } = now.pentads[pentad]!;
  return { ...now, pentad, share: shareBetween(startMs, endMs, instantMs) };
}

/** The present term's panel with what is seen of those before it; a scroll begins with its year. */
export function shownTerms(
  { term, pentads }: ScrollTerm,
  offsetMinutes: number,
  /** While the new year unrolls, the last term of the old one is still there. */
  isYearTurning: boolean,
): readonly ScrollTerm[] {
  const before = isYearTurning ? 1 : Math.min(term.index, 2);
  const earlier = Array.from({ length: before }, (_, place) =>
    withPentads(
      solarTermOccurrence(term.year, term.index - before + place, offsetMinutes),
      offsetMinutes,
    ),
  );
  return [...earlier, { term, pentads }];
}

/** How far the strip is moved, so that a place on the last of its panels is under the mark. */
export function scrollOffset(panelCount: number, pentad: number, share: number): number {
  // It hardly moves: the mark crosses the middle of the cell.
  const drift = (share - 0.5) * cellWidth * 0.18;
  return middle - ((panelCount - 1) * panelWidth + (pentad + 0.5) * cellWidth + drift);
}

/** Where the end of the term before the last was under the mark. */
export const offsetBeforeRoll = (panelCount: number): number => scrollOffset(panelCount - 1, 2, 1);
