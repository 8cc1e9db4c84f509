/*
 * Prints the matches between the shown day and the stored birth as one joined line, and renders
 * nothing when there are none.
 */
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { useListenable } from '#ui/use-value.ts';
import { type DaySectionProps, useDay } from './day-context.ts';
import { DayLine } from './day-line.tsx';
import styles from './natal-line.module.css';
import { natalMatches, natalMatchWords } from './natal-matches.ts';

/** What the day has to do with the user's own birth, if anything. */
export function NatalLine({ timeline }: DaySectionProps) {
  const { natal } = useServices();
  const { date } = useDay();
  const text = useText();
  // The fields of natal are read straight from the object below, so this subscription is what
  // redraws the line when the birth data changes.
  useListenable(natal);
  const { entry, chart } = natal;
  // Without both an entry and a chart there is nothing to compare, and the empty list ends in
  // null.
  const matches = entry && chart ? natalMatches({ entry, chart }, date, timeline) : [];
  if (matches.length === 0) return null;
  return (
    <div className={styles.line} data-testid="day-natal">
      <DayLine tone="ink">
        {joinTexts(
          text,
          matches.map((match) => text(natalMatchWords[match])),
        )}
      </DayLine>
    </div>
  );
}
