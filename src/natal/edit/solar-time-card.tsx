/*
 * Shows a birth's time by the Sun beside its pillars, and repeats the same in one spoken sentence.
 * The comparison comes in ready made; two helpers turn it into words, one for the time and its
 * day, one for the pillars now and before. The time travels through the translations as a mark,
 * which the card fills with a styled element and the spoken text with plain characters. Without a
 * comparison no card is drawn.
 */
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { withOwnClockMark } from '#l10n/names/date-words.ts';
import { withPieces } from '#l10n/rich-text.tsx';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { pillarName } from '#l10n/words/calendar-names.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import type { SolarTimeComparison } from './solar-comparison.ts';
import styles from './solar-time-card.module.css';

/**
 * A character that translations have no use for, so that it can be found again in the finished
 * sentence wherever a language puts the time.
 */
const timeMark = '\u0000';

/** "About Previous day 23:12", with a mark in place of the time. */
function aroundTime(text: Text, { dayShift, isEstimate }: SolarTimeComparison): string {
  // Day 0 has no key, and the mark then stands alone without any word for the day.
  const key = { [-1]: 'natalPreviousDayAt', 0: undefined, 1: 'natalNextDayAt' } as const;
  const dayKey = key[dayShift];
  const onDay = dayKey ? text(dayKey, { time: timeMark }) : timeMark;
  // Wraps the day as well as the time, so that an estimate on the day before reads as "about" the
  // whole of it. The result holds the mark exactly where the time belongs, provided that both
  // translations use their argument once.
  return isEstimate ? text('natalApproximately', { value: onDay }) : onDay;
}

/** What the Sun makes of the pillars, and what the clock had made of them. */
function pillarWords(text: Text, { bySun, byClock }: SolarTimeComparison) {
  // Compared by identity, which relies on equal pairs being the same value.
  const isDayOther = bySun.day !== byClock.day;
  const isHourOther = bySun.hour !== byClock.hour;
  // Both sides go through this one function with the same isDayOther, so they name the same parts.
  // If just the hour differs, each side shows an hour pillar; if the day differs, each shows day
  // and hour, even where the hours agree.
  const words = ({ day, hour }: SolarTimeComparison['bySun']) => {
    const hourText = pillarName(text, hour);
    return isDayOther
      ? text('dayHourCompact', { dayText: pillarName(text, day), hourText })
      : hourText;
  };
  const isOther = isDayOther || isHourOther;
  return {
    isDayOther,
    isOther,
    label: text(isDayOther ? 'natalDayAndHourPillars' : 'hourPillarLabel'),
    pillars: words(bySun),
    was: isOther ? text('byClockNote', { time: words(byClock) }) : text('natalHourPillarUnchanged'),
  };
}

interface SolarTimeCardProps {
  readonly comparison: SolarTimeComparison | undefined;
  /** "07:25" */
  readonly clockTime: string;
}

/** Sets the time by the Sun at the birthplace against the time of the clock. */
export function SolarTimeCard({ comparison, clockTime }: SolarTimeCardProps) {
  const text = useText();
  const type = useType();
  // Must stay below the hooks, since React needs them called in the same order whether or not
  // there is a comparison.
  if (!comparison) return <SpokenStatus>{undefined}</SpokenStatus>;
  const { isEstimate } = comparison;
  const time = withOwnClockMark(text, comparison.time);
  const around = aroundTime(text, comparison);
  // An estimate has no minute by the clock to show. The empty text is dropped from the spoken
  // sentence by the filter at the end.
  const clock = isEstimate ? '' : text('clockTimeLabel', { time: clockTime });
  const { isDayOther, isOther, label, pillars, was } = pillarWords(text, comparison);
  const spoken = [
    `${text('natalSolarTime')} ${around.replace(timeMark, time)}`,
    clock,
    `${label} ${pillars}`,
    was,
  ];
  const small = type.plain(12, { height: 1.4 });
  // The data attributes turn false into undefined because React would write out "false", and a
  // style that asks whether the attribute is there would still apply. The time's 2em doubles the
  // 14 of its line, which makes the 28 given to type.serif and keeps the proportion if the line's
  // size changes.
  return (
    <>
      <div className={styles.card} data-testid="natal-city-solar">
        <div className={styles.sides} data-wide-pillars={isDayOther || undefined}>
          <div className={styles.side}>
            <span className={styles.label} style={small}>
              {text('natalSolarTime')}
            </span>
            <span style={type.plain(14, { height: 2.2 })} data-testid="natal-solar-time">
              <FittedText>
                {withPieces(around, [
                  <bdi
                    key="time"
                    className={styles.time}
                    style={{ ...type.serif(28, { height: 1.14 }), fontSize: '2em' }}
                  >
                    {time}
                  </bdi>,
                ])}
              </FittedText>
            </span>
            <span style={small}>{clock}</span>
          </div>
          <div className={styles.side}>
            <span className={styles.label} style={small}>
              {label}
            </span>
            <span
              className={styles.pillars}
              style={type.serif(isDayOther ? 19 : 23, {
                height: isDayOther ? 1.62 : 1.34,
                em: 0.04,
              })}
              data-changed={isOther || undefined}
              data-testid="natal-solar-pillar"
            >
              <FittedText>
                <ChineseNames>{pillars}</ChineseNames>
              </FittedText>
            </span>
            <span style={small} data-testid="natal-solar-was">
              <ChineseNames>{was}</ChineseNames>
            </span>
          </div>
        </div>
      </div>
      <SpokenStatus>{spoken.filter(Boolean).join('. ')}</SpokenStatus>
    </>
  );
}
