/*
 * Sums up today in a card and opens the day page when it is tapped. Words come from the moment
 * snapshot of the home view: the solar term on one line, the double hour and its clock range on
 * the next. The hook that leads to the day page is shared, so other views can open it the same
 * way.
 */
import { useEffect } from 'react';
import { joinTexts } from '#l10n/join-texts.ts';
import { withOwnClockMark } from '#l10n/names/date-words.ts';
import { useText } from '#l10n/use-text.tsx';
import { doubleHourOfBranch } from '#l10n/words/calendar-names.ts';
import { termDayText } from '#l10n/words/term-status.ts';
import { openRoute, prepareRouteLater } from '#services/routes.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { Facts } from '#ui/text/facts.tsx';
import styles from './day-card.module.css';
import { useHomeView } from './home-context.ts';

/** The way from the home screen to the day. Its page is fetched as soon as the way is in sight. */
export function useWayToToday(): () => void {
  // The empty list makes this run once for each mounted user of the hook, and not again on its
  // later renders.
  useEffect(() => prepareRouteLater('day'), []);
  return openToday;
}

/**
 * Kept outside the hook so that callers get the same function on each render.
 */
const openToday = () => void openRoute('day', { backLabel: (text) => text('dialTitle') });

/** Where today stands in the year, beside the plate. */
export function DayCard() {
  const { momentSnapshot } = useHomeView();
  const { pillars, termStatus } = momentSnapshot;
  // Taken from the hook and not from the constant of the same name, since the hook also prepares
  // the route.
  const openToday = useWayToToday();
  const text = useText();
  const type = useType();
  const hour = doubleHourOfBranch(text, pillars.hourBranch);
  return (
    <Pressable className={styles.card} testId="home-wide-day-summary" onTap={openToday}>
      <span className={styles.words}>
        <span className={styles.heading} style={type.plain(12)}>
          {text('todayWord')}
        </span>
        <span className={styles.term} style={type.plain(14, { height: 1.6 })}>
          {termDayText(text, termStatus)}
        </span>
        <span className={styles.hour} style={type.plain(12.5)}>
          <Facts>{joinTexts(text, [hour, withOwnClockMark(text, pillars.doubleHour.range)])}</Facts>
        </span>
      </span>
      <span className={styles.chevron} style={type.plain(18)}>
        <ForwardChevron />
      </span>
    </Pressable>
  );
}
