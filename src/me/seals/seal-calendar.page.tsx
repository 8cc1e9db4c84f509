/*
 * Shows the months of the seal calendar one below the other, and in a wide landscape view the
 * signs of one day beside them. On a narrow screen a tapped day opens its own page; on a wide one
 * it becomes the selected day, which is today until something is tapped. The months are not all
 * built at once: a first visit starts with one and adds more frame by frame, while a return with a
 * kept month starts with all of them.
 */
import { startTransition, useCallback, useEffect, useRef, useState } from 'react';
import { logFeatureUse } from '#base/usage-log.ts';
import { type GregorianDate, gregorianDateText } from '#calendar/gregorian.ts';
import { useText } from '#l10n/use-text.tsx';
import { openRoute } from '#services/routes.ts';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import { useIsWideLandscapeView } from '#ui/layout/use-device-layout.tsx';
import { useAfterRouteSettled } from '#ui/motion/activity.tsx';
import { afterNextFrame } from '#ui/motion/frame-loop.ts';
import { isSameMonth, type Month, sealsOfMonth } from './calendar-months.ts';
import { MemorialSeals } from './memorial-seals.tsx';
import { SealMonthCard } from './month-card.tsx';
import { SealDayDetail } from './seal-day-detail.tsx';
import styles from './seals.module.css';
import { type KeptMonth, useKeptMonth } from './use-kept-month.ts';
import { type SealCalendar, useSealCalendar } from './use-seal-calendar.ts';
import { YellowPath } from './yellow-path.tsx';

/**
 * Stands outside the component so that it stays the same function and the remembered month cards
 * need not render again.
 */
const openDay = (date: GregorianDate): void => {
  logFeatureUse('seal_calendar', 'open_day');
  void openRoute('day', { date, backLabel: (text) => text('sealRecordTitle') });
};

/** Every day with its seals; where there is room, the signs of one day stand beside them. */
export default function SealCalendarPage() {
  const calendar = useSealCalendar();
  const isWide = useIsWideLandscapeView();
  const [selected, setSelected] = useState<GregorianDate>();
  useEffect(() => logFeatureUse('seal_calendar', 'view'), []);
  // Kept the same between renders for the memo of the cards: after a tap only the selectedDay of
  // the months concerned changes.
  const select = useCallback((date: GregorianDate) => {
    logFeatureUse('seal_calendar', 'select_day');
    setSelected(date);
  }, []);
  // The ref belongs to the page and not to Calendar, which is mounted anew when the view turns
  // from narrow to wide; the kept month outlasts that.
  const shared = { calendar, keptMonth: useRef<number>(undefined) };
  if (!isWide) return <Calendar {...shared} onDay={openDay} />;
  const shown = selected ?? calendar.today;
  return (
    <div className={styles.wide}>
      <AdaptiveSplit
        kind="list"
        first={<Calendar {...shared} selected={shown} onDay={select} />}
        second={
          <SealDayDetail
            key={gregorianDateText(shown)}
            date={shown}
            calendar={calendar}
            onOpenDay={openDay}
          />
        }
      />
    </div>
  );
}

/** As many as can be in sight while the page comes in: one with the page, the next right after it. */
const monthsInSight = 2;
/** The others follow by and by: with all their days at once the page would stand still. */
const monthsAtOnce = 2;

/** How many of the months are there by now. */
function useBuiltMonths(atFirst: number, all: number): number {
  const [built, setBuilt] = useState(atFirst);
  const [isSettled, setSettled] = useState(false);
  useAfterRouteSettled(() => setSettled(true));
  // With 15 months and a start at 1 this gives 2, and once the route has settled 4, 6 and so on up
  // to 16. Until then next equals built and the effect rests. Going past the end does no harm, as
  // slice stops at the last month.
  const next = built < monthsInSight ? monthsInSight : isSettled ? built + monthsAtOnce : built;
  useEffect(() => {
    if (built >= all || next === built) return;
    // What afterNextFrame returns serves as the cleanup of the effect. As a transition, the new
    // months can be interrupted by more urgent updates such as a tap.
    return afterNextFrame(() => startTransition(() => setBuilt(next)));
  }, [built, next, all]);
  return built;
}

interface CalendarProps {
  readonly calendar: SealCalendar;
  readonly keptMonth: KeptMonth;
  readonly selected?: GregorianDate;
  readonly onDay: (date: GregorianDate) => void;
}

function Calendar({ calendar, keptMonth, selected, onDay }: CalendarProps) {
  const { months, today, index, clock, sealed } = calendar;
  const text = useText();
  // With a month to return to, all are built at once, since it may be any of them.
  const atFirst = keptMonth.current === undefined ? 1 : months.length;
  const built = useBuiltMonths(atFirst, months.length);
  const list = useKeptMonth(keptMonth);
  // The result is a string, which memo compares by its value, so a month with unchanged seals is
  // not rendered again.
  const sealsOf = (month: Month) => sealsOfMonth(index, month);
  const card = (month: Month) => (
    <SealMonthCard
      key={`${month.year}-${month.month}`}
      {...month}
      {...{ today, clock, onDay }}
      seals={sealsOf(month)}
      selectedDay={selected && isSameMonth(month, selected) ? selected.day : undefined}
    />
  );
  return (
    <SettingsPage title={text('sealRecordTitle')} backLabel={selected && text('backAction')}>
      {sealed.length > 0 && <MemorialSeals sealed={sealed} />}
      <YellowPath
        seals={sealsOf(today)}
        list={list}
        near={months.slice(0, Math.min(built, monthsInSight)).map(card)}
        far={months.slice(monthsInSight, built).map(card)}
      />
    </SettingsPage>
  );
}
