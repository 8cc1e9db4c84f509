import type { CSSProperties } from 'react';
import type { ChallengeDay } from '#days/term-challenge-progress.ts';
import { useType } from '#ui/controls/use-type.ts';
import { SealDots } from '../seals/seal-dots.tsx';
import styles from './day-strip.module.css';

interface ChallengeDayStripProps {
  readonly days: readonly ChallengeDay[];
  readonly todayKey: string;
  readonly cellHeight: number;
  /** The term doesn't run now. */
  readonly dimmed: boolean;
}

/** So many days at least share the width. */
const leastPlaces = 6;

/** The days of a pentad with their seals; whatever is around them tells of it in words. */
export function ChallengeDayStrip({ days, todayKey, cellHeight, dimmed }: ChallengeDayStripProps) {
  const type = useType();
  const places = Math.max(leastPlaces, days.length);
  return (
    <span
      className={styles.strip}
      style={{ '--places': places, '--cell-height': `${cellHeight / 16}rem` } as CSSProperties}
      aria-hidden="true"
    >
      {days.map(({ key, date, seals }) => (
        <span
          key={key}
          className={styles.cell}
          data-today={key === todayKey || undefined}
          data-dimmed={dimmed || key > todayKey || undefined}
          data-testid={`challenge-day-${key}`}
        >
          <span className={styles.day} style={type.plain(11.5, { height: 1 })}>
            <span className={styles.number}>{date.day}</span>
          </span>
          <SealDots seals={seals} />
        </span>
      ))}
    </span>
  );
}
