/*
 * Draws one month as a grid of day buttons under a header with its name and its total of seals.
 * The seals come as a string with one character for each day, and that string also decides how
 * many days are drawn. The month works out once what begins on its days and which of them are
 * yellow, and hands each day its share as plain props. Focus moves through the DOM: an arrow key
 * focuses a button, whose focus event then makes it the month's stop for the Tab key.
 */
import { type CSSProperties, type KeyboardEvent, memo, useMemo, useState } from 'react';
import { dayNumberOf, type GregorianDate, gregorianDateText } from '#calendar/gregorian.ts';
import { hasLunarDate, lunarMonthLabel } from '#calendar/lunar-date.ts';
import { yellowPathDays } from '#calendar/yellow-path.ts';
import type { ZoneClock } from '#calendar/zone-clock.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { longDay, weekdayWord } from '#l10n/names/date-words.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { lunarMonthWord } from '#l10n/words/lunar-dates.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { ownKey } from '#ui/controls/own-key.ts';
import { type Type, useType } from '#ui/controls/use-type.ts';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import {
  type Beginning,
  beginningsIn,
  isSameMonth,
  type Month,
  totalOf,
} from './calendar-months.ts';
import styles from './month-card.module.css';
import { SealDots } from './seal-dots.tsx';
import { yellowWordId } from './yellow-path.tsx';

interface SealMonthCardProps extends Month {
  readonly today: GregorianDate;
  /** As `sealsOfMonth` gives them. */
  readonly seals: string;
  /**
   * Days remembers its beginnings and yellow days by the identity of this clock, so a new one at
   * each render would have them worked out again.
   */
  readonly clock: ZoneClock;
  /** Of this month, the one shown beside the calendar. */
  readonly selectedDay?: number | undefined;
  /**
   * Compared by memo like the other props: a function made anew at each render would render the
   * card again even if nothing else changed.
   */
  readonly onDay: (date: GregorianDate) => void;
}

/** A month with the seals of its days. */
export const SealMonthCard = memo(function SealMonthCard(props: SealMonthCardProps) {
  const { year, month, today, seals } = props;
  const text = useText();
  const type = useType();
  const monthArgs = { monthKey: `m${month}`, month };
  const name =
    year === today.year
      ? text('dateMonthName', monthArgs)
      : text('dateMonthYear', { ...monthArgs, year });
  const small = { height: 1.4, em: 0.06 };
  const isCurrent = isSameMonth(props, today);
  return (
    <section
      className={styles.month}
      data-current={isCurrent || undefined}
      data-testid={`seal-month-${year}-${month}`}
    >
      <header className={styles.header}>
        <h2 className={styles.name} style={type.display(11.5, small)}>
          {name}
        </h2>
        <span className={styles.total} style={type.display(11.5, small)}>
          {text('countSeals', { count: totalOf(seals) })}
        </span>
      </header>
      <Weekdays />
      <Days {...props} name={name} />
    </section>
  );
});

/** A Sunday, and the days after it. */
const week = Array.from({ length: 7 }, (_, index) => ({ year: 2026, month: 11, day: index + 1 }));

function Weekdays() {
  const text = useText();
  const type = useType();
  const em = isCjkLanguage(type.language) ? 0.1 : 0;
  const words = week.map((date) => weekdayWord(text, date));
  // All seven words get the width of the widest, so that they are shrunk alike and keep one common
  // letter size.
  const ems = Math.max(...words.map(emsOf));
  return (
    <div className={styles.weekdays} style={type.plain(11, { height: 1.3, em })} aria-hidden="true">
      {words.map((word, place) => (
        <Fitted key={place} ems={ems}>
          {word}
        </Fitted>
      ))}
    </div>
  );
}

const stepOfKey: Readonly<Record<string, number>> = {
  ArrowLeft: -1,
  ArrowRight: 1,
  ArrowUp: -7,
  ArrowDown: 7,
};

/** One stop for the Tab key; the arrows lead from day to day. */
function Days({ name, ...props }: SealMonthCardProps & { readonly name: string }) {
  const { year, month, today, seals, clock, selectedDay, onDay } = props;
  const text = useText();
  const type = useType();
  const beginnings = useMemo(() => beginningsIn({ year, month }, clock), [year, month, clock]);
  const yellow = useMemo(() => yellowPathDays(clock, year, month), [year, month, clock]);
  // Where the text runs from right to left the next day stands on the left, so ArrowLeft has to
  // lead forward there. Up and down stay as they are.
  const towardEnd = useIsRightToLeft() ? -1 : 1;
  const [reached, setReached] = useState<number>();
  // The day that last had the focus comes first, then the one selected, then today, then the 1st.
  // Some day is thus the stop from the start, before anything was focused.
  const stop = reached ?? selectedDay ?? (isSameMonth(props, today) ? today.day : 1);

  // The day a key leads to, or undefined for a key that means nothing here. From Wednesday 18
  // November 2026, column 3, Home gives 15 and End gives 21. Both are held within the month: from
  // Monday the 30th, End would give 35 and stays at 30. The arrows are not held, so ArrowUp from
  // the 3rd gives -4.
  const dayBy = (key: string): number | undefined => {
    const column = weekdayOf({ year, month, day: stop });
    if (key === 'Home') return Math.max(1, stop - column);
    if (key === 'End') return Math.min(seals.length, stop + 6 - column);
    const days = stepOfKey[key];
    return days && stop + days * (Math.abs(days) === 1 ? towardEnd : 1);
  };
  const step = (event: KeyboardEvent<HTMLElement>) => {
    const next = dayBy(ownKey(event));
    if (next === undefined) return;
    // Otherwise the arrows, Home and End would scroll the page as well.
    event.preventDefault();
    // A day outside the month has no button, so the focus stays where it is. Where there is one,
    // its onFocus sets the new stop.
    event.currentTarget.querySelector<HTMLElement>(`[data-day="${next}"]`)?.focus();
  };
  return (
    <fieldset
      aria-label={name}
      className={styles.days}
      style={
        {
          ...type.plain(13, { height: 1 }),
          '--first-column': weekdayOf({ year, month, day: 1 }) + 1,
        } as CSSProperties
      }
      onKeyDown={step}
    >
      {Array.from(seals, (ofDay, index) => {
        // The place in the string is the day of the month less one.
        const date = { year, month, day: index + 1 };
        return (
          <Day
            key={date.day}
            date={date}
            seals={ofDay}
            beginning={beginnings.get(date.day)}
            isYellow={yellow.has(date.day)}
            daysAhead={dayNumberOf(date) - dayNumberOf(today)}
            isSelected={selectedDay === date.day}
            isStop={stop === date.day}
            onFocus={setReached}
            onTap={onDay}
            {...{ text, type }}
          />
        );
      })}
    </fieldset>
  );
}

/** From Sunday = 0. */
const weekdayOf = (date: GregorianDate): number => (dayNumberOf(date) + 1) % 7;

interface DayProps {
  readonly date: GregorianDate;
  /** A number, or a dash. */
  readonly seals: string;
  readonly beginning: Beginning | undefined;
  readonly isYellow: boolean;
  /** 0 today. */
  readonly daysAhead: number;
  readonly isSelected: boolean;
  /**
   * True for one day of the month, which alone can be reached with Tab; the others have a tabIndex
   * of -1.
   */
  readonly isStop: boolean;
  readonly onFocus: (day: number) => void;
  readonly onTap: (date: GregorianDate) => void;
  /**
   * Handed down with the type, so that the many days need not call the hooks for themselves.
   */
  readonly text: Text;
  readonly type: Type;
}

/** There are hundreds of them, so that each has as little as it can do with. */
function Day(props: DayProps) {
  const { date, seals, beginning, isYellow, daysAhead, isSelected, isStop } = props;
  const { onFocus, onTap, text, type } = props;
  const { day } = date;
  // Today counts as past here, since it can have seals already. Later days show no dots and speak
  // of no seals.
  const isPast = daysAhead <= 0;
  // A day with signs but no seals says that it has 0; a day without signs, the dash, says nothing
  // of seals.
  const spoken = [
    longDay(text, date),
    ...(beginning ? [beginningName(text, beginning)] : []),
    ...(isPast && seals !== '-' ? [text('countSeals', { count: Number(seals) })] : []),
  ];
  // On a yellow day aria-labelledby names this id first and then the word elsewhere on the page.
  // The button is thus read out with its own aria-label followed by that word, which needs to be
  // in the document only once.
  const id = `seal-calendar-day-${gregorianDateText(date)}`;
  return (
    <button
      type="button"
      id={id}
      className={styles.day}
      aria-label={joinSpokenParts(text, spoken)}
      aria-labelledby={isYellow ? `${id} ${yellowWordId}` : undefined}
      disabled={!hasLunarDate(date)}
      tabIndex={isStop ? 0 : -1}
      aria-current={daysAhead === 0 ? 'date' : undefined}
      aria-pressed={isSelected || undefined}
      data-day={day}
      data-kept={(isPast && seals !== '-') || undefined}
      data-testid={id}
      onFocus={() => onFocus(day)}
      onClick={() => onTap(date)}
    >
      <span className={classNames(styles.number, isYellow && !isSelected && styles.yellow)}>
        {day}
      </span>
      {beginning && (
        <span className={styles.label} style={type.serif(9, { height: 1 })}>
          <Fitted>{labelOf(text, type, beginning)}</Fitted>
        </span>
      )}
      {isPast && <SealDots className={styles.seals} seals={Number(seals) || 0} />}
    </button>
  );
}

const beginningName = (text: Text, beginning: Beginning): string =>
  'term' in beginning
    ? solarTermNameOf(text, beginning.term)
    : lunarMonthWord(text, beginning.lunarMonth);

/** Two or three characters in Chinese; in most languages the names would be too small to read. */
function labelOf(text: Text, { language }: Type, beginning: Beginning): string {
  if (isCjkLanguage(language)) return beginningName(text, beginning);
  // The Chinese name itself, short enough for the cell; the translated one is still in the spoken
  // label.
  if ('term' in beginning) return beginning.term;
  const { month, isLeapMonth } = beginning.lunarMonth;
  return lunarMonthLabel(month, isLeapMonth);
}

/** How wide a letter is, as a share of its size: about so. */
const widthOf = (letter: string): number =>
  letter >= '\u2e80' ? 1 : /[MW]/.test(letter) ? 0.95 : 0.6;

/**
 * Combining marks are dropped first, as they take no width of their own. "Mon" comes to 0.95 + 0.6
 * + 0.6 = 2.15, and two Chinese characters to 2.
 */
const emsOf = (line: string): number =>
  Array.from(line.replace(/\p{M}/gu, ''), widthOf).reduce((sum, width) => sum + width, 0);

interface FittedProps {
  readonly children: string;
  /** Of the widest line that is to have letters of the same size. */
  readonly ems?: number;
}

/**
 * Passes the width on to the stylesheet as a custom property. Without a given width the line is
 * measured by itself.
 */
const Fitted = ({ children, ems = emsOf(children) }: FittedProps) => (
  <span className={styles.fitted} style={{ '--ems': ems } as CSSProperties}>
    <ChineseNames>{children}</ChineseNames>
  </span>
);
