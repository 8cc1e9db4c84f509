/*
 * Offers the ways from a day to its neighbours: two buttons with dates, and a one-line preview of
 * the next day. Both leave the movement to stepDay, which takes a difference in days, and both
 * stop at the last day number. DayNavigation gets its day through props, while NextDayPreview
 * reads it from the context and so has to stand beneath DayContext.
 */
import { addDays, gregorianFromDayNumber } from '#calendar/gregorian.ts';
import { firstDayNumber, lastDayNumber } from '#calendar/lunar-date.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { shortDay } from '#l10n/names/date-words.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import { useText } from '#l10n/use-text.tsx';
import { pillarName } from '#l10n/words/calendar-names.ts';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { BackChevron, ForwardChevron } from '#ui/text/chevrons.tsx';
import { Facts } from '#ui/text/facts.tsx';
import { useDay } from './day-context.ts';
import styles from './day-navigation.module.css';

interface DayNavigationProps {
  readonly dayNumber: number;
  readonly stepDay: (delta: number) => void;
}

/** The days before and after, by their dates. */
export function DayNavigation({ dayNumber, stepDay }: DayNavigationProps) {
  const text = useText();
  const type = useType();
  // The date is worked out even for a disabled button, so at either end of the range this is asked
  // for a day number one beyond it.
  const dateOf = (delta: number) => shortDay(text, gregorianFromDayNumber(dayNumber + delta));
  const look = { className: styles.step, style: type.plain(15, { height: 1.6 }) };
  return (
    <nav className={styles.steps}>
      <Pressable
        {...look}
        enabled={dayNumber > firstDayNumber}
        testId="day-previous"
        onTap={() => stepDay(-1)}
      >
        <BackChevron /> {dateOf(-1)}
      </Pressable>
      <Pressable
        {...look}
        enabled={dayNumber < lastDayNumber}
        testId="day-next"
        onTap={() => stepDay(1)}
      >
        {dateOf(1)} <ForwardChevron />
      </Pressable>
    </nav>
  );
}

/** What the following day will be, and the way to it. */
export function NextDayPreview() {
  const { date, dayNumber, today, almanac, stepDay } = useDay();
  const text = useText();
  const type = useType();
  // The range is checked first, so the almanac isn't asked for a day after the last one. A skipped
  // date also gives undefined: by a Samoan clock, 29 December 2011 has no preview, though the
  // button for the next day stays enabled.
  const next = dayNumber < lastDayNumber ? almanac.timelineOn(addDays(date, 1)) : undefined;
  if (!next) return null;
  const { term, lunar, dayPillar } = next;
  // The term's days are counted from 0 but shown from 1, so the day on which a term begins reads
  // as its first.
  const words = [
    text(dayNumber === today ? 'dayTomorrowLabel' : 'dayNextDayLabel'),
    pillarName(text, { name: dayPillar }),
    lunarDateText(text, lunar),
    solarTermNameOf(text, term.current),
    text('dayOrdinalLabel', { dayNumber: term.daysSince + 1 }),
  ];
  return (
    <div className={styles.preview}>
      <Pressable
        className={styles.next}
        style={type.plain(12.5, { height: 1.6 })}
        testId="day-preview"
        onTap={() => stepDay(1)}
      >
        <Facts
          end={
            <>
              &nbsp;
              <ForwardChevron />
            </>
          }
        >
          {joinTexts(text, words)}
        </Facts>
      </Pressable>
    </div>
  );
}
