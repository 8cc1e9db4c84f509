import { clamp } from '#base/numbers.ts';
import type { DayDivision, TimelineSegment } from '#calendar/day-division.ts';
import { type Branch, branches } from '#calendar/sexagenary.ts';
import { lastIndexAtMost } from '#ui/sky/sky-numbers.ts';

/** A double-hour on a day's scale, in hours since midnight. */
export interface ScaleMark {
  readonly startHour: number;
  readonly endHour: number;
  readonly branch: Branch;
}

/** Where a day's double-hours lie between its two midnights. */
export interface DayScale {
  /** When the Sun stands highest, by the clock on the wall. */
  readonly noonHour: number;
  readonly marks: readonly ScaleMark[];
  /** The place of the double-hour at a minute of the day. */
  readonly markAt: (minute: number) => number | undefined;
}

const starts = [0, 1, 3, 5, 7, 9, 11, 13, 15, 17, 19, 21, 23];

/** For a day that the almanac doesn't know: as every day is by an even clock. */
export const evenScale: DayScale = {
  noonHour: 12,
  marks: starts.map((startHour, place) => ({
    startHour,
    endHour: starts[place + 1] ?? 24,
    branch: branches[place % 12]!,
  })),
  markAt: (minute) => lastIndexAtMost(starts, minute / 60),
};

const segmentIndexAt = (
  segments: readonly TimelineSegment[],
  instantMs: number,
): number | undefined => {
  const place = segments.findIndex(
    ({ startMs, endMs }) => startMs <= instantMs && instantMs < endMs,
  );
  return place < 0 ? undefined : place;
};

export interface HourSpan {
  readonly startHour: number;
  readonly endHour: number;
}

/** Where segments lie on a scale of 24 hours; a day of 25 is pressed together to fit. */
export function hourSpans({ segments, startMs, endMs }: DayDivision): readonly HourSpan[] {
  const turnsBack = segments.some(({ startSeconds, endSeconds }) => startSeconds >= endSeconds);
  const hourOfInstant = (instantMs: number) => ((instantMs - startMs) / (endMs - startMs)) * 24;
  return segments.map((segment) => {
    const [start, end] = turnsBack
      ? [hourOfInstant(segment.startMs), hourOfInstant(segment.endMs)]
      : [segment.startSeconds / 3600, segment.endSeconds / 3600];
    return { startHour: clamp(start, 0, 24), endHour: clamp(end, 0, 24) };
  });
}

export function dayScale(division: DayDivision, instantAt: (minute: number) => number): DayScale {
  const { segments, summerOffsetMinutes, solarDeltaSeconds } = division;
  return {
    noonHour: 12 + (summerOffsetMinutes * 60 - solarDeltaSeconds) / 3600,
    marks: hourSpans(division).map((span, place) => ({
      ...span,
      branch: segments[place]!.branch,
    })),
    markAt: (minute) => segmentIndexAt(segments, instantAt(minute)),
  };
}
