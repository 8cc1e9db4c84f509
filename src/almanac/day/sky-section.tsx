/*
 * Shows where a day stands among the solar terms, the age and phase of the moon, and then the rise
 * and set times from SkyEvents. Ready-made facts such as the term status and the phase name come
 * from the timeline. The countdown and the moon's age are computed here instead, from noon of the
 * shown date on the almanac's clock. The two term lines complement each other: one tells of a term
 * beginning today, the other looks past it.
 */
import { readingOn } from '#calendar/clock-reading.ts';
import type { DayTimeline } from '#calendar/day-timeline.ts';
import { dayNumberOf, type GregorianDate } from '#calendar/gregorian.ts';
import { dateTimeFromJulianDayToMinute, julianDayOf } from '#calendar/julian-day.ts';
import { moonAgeDays } from '#calendar/moon.ts';
import { solarTermAt } from '#calendar/solar-terms.ts';
import { oneDecimal } from '#l10n/decimals.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { shortDate, withOwnClockMark, wrapLtrIsolate } from '#l10n/names/date-words.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { localizedMoonPhase } from '#l10n/words/calendar-names.ts';
import { termDayText } from '#l10n/words/term-status.ts';
import type { DayAlmanac } from './day-almanac.ts';
import { type DaySectionProps, useDay } from './day-context.ts';
import { DayLine } from './day-line.tsx';
import { DaySection } from './section.tsx';
import { SkyEvents } from './sky-events.tsx';
import styles from './sky-section.module.css';

/** The term that begins today, if one does. */
function termBeginningText(text: Text, { term }: DayTimeline): string | undefined {
  if (!term.isTermDay) return undefined;
  // With daysToNext at 0 the term of the day is still listed as the next one. On a term day with
  // any other count it is already the current one.
  const begins = term.daysToNext === 0 ? term.next : term.current;
  return text('dayTermBeginsAt', {
    termName: solarTermNameOf(text, begins),
    time: withOwnClockMark(text, term.localTime ?? ''),
  });
}

function nextTermText(
  text: Text,
  date: GregorianDate,
  { term }: DayTimeline,
  { clock }: DayAlmanac,
): string {
  // Noon picks the span to start from. If a term begins at 15:00 today and daysToNext is 0, this
  // span ends today, so the lookup is repeated 0.01 of a day, about 14 minutes, after its end.
  // That lands inside the following span and clear of the boundary itself.
  let span = solarTermAt(julianDayOf(clock.fromLocal(readingOn(date, 12))));
  // What begins today is told already.
  if (term.daysToNext === 0) span = solarTermAt(span.endJd + 0.01);
  // The end of the span is turned into a local date first, so the countdown counts calendar days
  // and not stretches of 24 hours: a term at 00:10 tomorrow is 1 day away even late this evening.
  const start = clock.toLocal(dateTimeFromJulianDayToMinute(span.endJd));
  return text('dayTermCountdown', {
    termName: solarTermNameOf(text, span.next),
    days: dayNumberOf(start) - dayNumberOf(date),
    date: `${shortDate(text, start)} ${wrapLtrIsolate(text, start)}`,
  });
}

function MoonLine({ timeline }: DaySectionProps) {
  const { date, almanac } = useDay();
  const text = useText();
  // A fixed hour gives each date a single age, whatever the time at which the page is opened.
  const noonMs = almanac.clock.fromLocal(readingOn(date, 12));
  const age = moonAgeDays(julianDayOf(noonMs));
  const phase = localizedMoonPhase(text, timeline.moonPhaseName);
  return (
    <DayLine>
      {joinTexts(text, [phase, text('dayMoonAge', { age: oneDecimal(text, age) })])}
    </DayLine>
  );
}

/** Where the day stands in the solar year, and when sun and moon rise and set. */
export function SkySection({ timeline }: DaySectionProps) {
  const { date, almanac } = useDay();
  const text = useText();
  const beginning = termBeginningText(text, timeline);
  return (
    <DaySection title={text('daySeasonTitle')} compact>
      <DayLine size={15} tone="ink">
        {termDayText(text, timeline.term)}
      </DayLine>
      <div className={styles.terms}>
        {beginning && <DayLine>{beginning}</DayLine>}
        <DayLine>{nextTermText(text, date, timeline, almanac)}</DayLine>
      </div>
      <MoonLine timeline={timeline} />
      <SkyEvents />
    </DaySection>
  );
}
