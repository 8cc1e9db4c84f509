/*
 * Shows the date, pillar, nayin and year of the day that the sky is on. It listens to the scrub
 * itself, so it changes while the sky is still moving. The joined wording of the labels serves as
 * the identity by which SwitchingContent tells one day's lines from another's.
 */
import { useMemo } from 'react';
import { gregorianFromDayNumber } from '#calendar/gregorian.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { useText } from '#l10n/use-text.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { SwitchingContent } from '#ui/motion/switching-content.tsx';
import { Facts } from '#ui/text/facts.tsx';
import { useValue } from '#ui/use-value.ts';
import type { TimeScrubController } from '../day-sky/time-scrub-controller.ts';
import type { DayAlmanac } from './day-almanac.ts';
import styles from './day-readout.module.css';
import { buildDayReadoutLabels, longestNayinLine } from './readout-labels.ts';

interface DayReadoutProps {
  readonly scrub: TimeScrubController;
  readonly almanac: DayAlmanac;
}

/** The day on show in four lines, which give way to those of the next. */
export function DayReadout({ scrub, almanac }: DayReadoutProps) {
  const dayNumber = useValue(scrub.dayNumber);
  const text = useText();
  const type = useType();
  // The almanac is among the dependencies because its clock goes into the labels; a new almanac
  // must rebuild them even when the day stays the same.
  const labels = useMemo(
    () => buildDayReadoutLabels(text, gregorianFromDayNumber(dayNumber), almanac.clock),
    [text, dayNumber, almanac],
  );
  // This line depends on the language alone, so it outlasts changes of day. It is rendered beside
  // the day's own nayin line and hidden from screen readers, which would otherwise read out both.
  const longestLine = useMemo(() => longestNayinLine(text), [text]);
  // The identity is joined from all values of labels, not just these four, so a field added there
  // would set off a switch when it changes, even if it isn't shown.
  const { dateLine, dayPillar, nayinLine, yearLine } = labels;
  return (
    <SwitchingContent
      className={styles.readout}
      identity={Object.values(labels).join('\n')}
      alignment="start center"
      slide={0}
      sink={6}
      inMs={160}
      outMs={160}
    >
      <div className={styles.lines} data-testid="day-sky-readout">
        <p className={styles.quiet} style={type.plain(13, { em: 0.04 })}>
          <Facts>{dateLine}</Facts>
        </p>
        <p className={styles.pillar} style={type.serif(44, { height: 1.15, em: 0.06 })}>
          <ChineseNames>{dayPillar}</ChineseNames>
        </p>
        <p className={styles.nayin} style={type.serif(15, { height: 1.3, em: 0.08 })}>
          <span className={styles.longest} aria-hidden="true">
            <Facts>{longestLine}</Facts>
          </span>
          <span>
            <Facts>{nayinLine}</Facts>
          </span>
        </p>
        <p className={styles.quiet} style={type.plain(12.5, { em: 0.06 })}>
          <Facts>{yearLine}</Facts>
        </p>
      </div>
    </SwitchingContent>
  );
}
