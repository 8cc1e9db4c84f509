import { useText } from '#l10n/use-text.tsx';
import { useByClock } from '#services/use-by-clock.ts';
import { useServices } from '#services/use-services.ts';
import { useType } from '#ui/controls/use-type.ts';
import { dayDividerLabel, daysBetween, localReading } from './asked-days.ts';
import styles from './day-divider.module.css';

interface NewDayProps {
  readonly atMs: number;
  /** When the question before was asked. */
  readonly afterMs: number;
}

/** Tells the day of a question, if the one before was asked on another. */
export function NewDay({ atMs, afterMs }: NewDayProps) {
  const text = useText();
  const type = useType();
  const { zone } = useServices().platform;
  const day = localReading(zone, atMs);
  const daysAgo = useByClock((nowMs) => daysBetween(day, localReading(zone, nowMs)));
  if (daysBetween(localReading(zone, afterMs), day) === 0) return null;
  return (
    <div className={styles.divider}>
      <span className={styles.label} style={type.plain(11, { em: 0.14 })}>
        {dayDividerLabel(text, day, daysAgo)}
      </span>
    </div>
  );
}
