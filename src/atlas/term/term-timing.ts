import { shareBetween } from '#base/numbers.ts';
import { dayNumberOf } from '#calendar/gregorian.ts';
import { type PentadRange, pentadOfDay, splitTermIntoPentads } from '#calendar/pentads.ts';
import {
  localDateOfTerm,
  type SolarTermTime,
  shiftedTerm,
  solarTermOccurrence,
} from '#calendar/solar-terms.ts';
import type { DayContext } from '#days/day-context.ts';
import { clockText } from '#l10n/names/date-words.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import { chineseNumeral } from '#l10n/words/chinese-numeral.ts';

/** One term of one year, with its neighbours. */
export interface ShownTerm {
  readonly term: SolarTermTime;
  readonly previous: SolarTermTime;
  readonly next: SolarTermTime;
}

type Now = Pick<DayContext, 'instantMs' | 'clock'>;

/**
 * Without a year it is that of the present solar year. While its last term runs, those that open
 * the next year are nearer than those that opened this one.
 */
export function shownTerm(day: DayContext, index: number, year?: number): ShownTerm {
  const { instantMs, clock, currentTerm } = day;
  const offset = clock.offsetMinutesAt(instantMs);
  const offsetAt = (atMs: number) => clock.offsetMinutesAt(atMs);
  const isAhead = currentTerm.index === 23 && index < 12;
  const wantedYear = year ?? currentTerm.year + (isAhead ? 1 : 0);
  const term = solarTermOccurrence(wantedYear, index, offset, offsetAt);
  return {
    term,
    previous: shiftedTerm(term, -1, offset, offsetAt),
    next: shiftedTerm(term, 1, offset, offsetAt),
  };
}

/**
 * Its thirds, and the one to which the present day belongs while the term runs: the last one has the
 * day on which the next term begins, too.
 */
export function pentadsOf(
  shown: ShownTerm,
  now: Now,
): { readonly pentads: readonly PentadRange[]; readonly present: number | undefined } {
  const { instantMs, clock } = now;
  const thirds = splitTermIntoPentads(shown.term, shown.next, (atMs) =>
    clock.offsetMinutesAt(atMs),
  );
  const lastDate = clock.localDate(shown.next.startMs - 1);
  const pentads = thirds.with(-1, { ...thirds.at(-1)!, lastDate });
  const today = dayNumberOf(clock.localDate(instantMs));
  return { pentads, present: isNowIn(shown, now) ? pentadOfDay(today, pentads) : undefined };
}

export const isNowIn = ({ term, next }: ShownTerm, { instantMs }: Now): boolean =>
  instantMs >= term.startMs && instantMs < next.startMs;

/** 0 before it, 1 after it. */
export const termProgress = ({ term, next }: ShownTerm, { instantMs }: Now): number =>
  shareBetween(term.startMs, next.startMs, instantMs);

/** Where the present day stands to the term: "Day 6", "Begins tomorrow at 10:04". */
export function termPageStatus(text: Text, shown: ShownTerm, now: Now): string {
  const { term, next } = shown;
  const today = dayNumberOf(now.clock.localDate(now.instantMs));
  const startDay = dayNumberOf(localDateOfTerm(term));
  const beginsAt = (key: 'termBeginsTodayAt' | 'solarTermBeginsTomorrowAt') =>
    text(key, { time: clockText(text, term.localStart) });
  if (now.instantMs < term.startMs) {
    const days = startDay - today;
    if (days < 1) return beginsAt('termBeginsTodayAt');
    if (days === 1) return beginsAt('solarTermBeginsTomorrowAt');
    return text('solarTermBeginsInDays', { daysText: chineseNumeral(days), days });
  }
  const days = today - startDay;
  if (days < 1) return beginsAt('termBeginsTodayAt');
  if (!isNowIn(shown, now))
    return text('solarTermBeganDaysAgo', { daysText: chineseNumeral(days), days });

  const termName = solarTermNameOf(text, next.name);
  const left = dayNumberOf(localDateOfTerm(next)) - today;
  if (left < 1)
    return text('termBeginsTodayDotted', { termName, time: clockText(text, next.localStart) });
  const dayNumber = days + 1;
  const dayText = text('atlasTermDayNumber', {
    dayText: chineseNumeral(dayNumber),
    day: dayNumber,
  });
  return left > 1
    ? text('atlasTermCountdown', {
        lead: dayText,
        term: termName,
        daysText: chineseNumeral(left),
        days: left,
      })
    : text('atlasTermApproaching', { lead: dayText, term: termName });
}

/** "Solar term 4 of Spring" */
export function seasonPosition(text: Text, index: number): string {
  const seasons = ['Spring', 'Summer', 'Autumn', 'Winter'] as const;
  const season = text(`atlasSeason${seasons[Math.floor(index / 6)]!}`);
  const ordinal = (index % 6) + 1;
  return text('solarTermOrdinalInSeason', {
    season,
    ordinalText: chineseNumeral(ordinal),
    ordinal,
  });
}
