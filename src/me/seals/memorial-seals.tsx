/*
 * Draws a headed section with a small seal for each progress it is given, in the order given. It
 * neither filters nor sorts, and an empty list would still show the heading, which is why the
 * calendar page leaves the section out when there is nothing to show.
 */
import { challengeIdText } from '#backend/manifest/challenge-schedule.ts';
import type { TermChallengeProgress } from '#days/term-challenge-progress.ts';
import { useText } from '#l10n/use-text.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { TermSeal } from '../challenge/term-seal.tsx';
import styles from './seals.module.css';

/** The terms whose seal was earned. */
export function MemorialSeals({ sealed }: { readonly sealed: readonly TermChallengeProgress[] }) {
  const text = useText();
  const type = useType();
  return (
    <section className={styles.memorial} data-testid="seal-calendar-memorial">
      <h2 className={styles.heading} style={type.plain(11.5, { height: 1.5, em: 0.22 })}>
        {text('sealCalendarCommemorative')}
      </h2>
      <div className={styles.tiles}>
        {sealed.map((progress) => (
          <TermSeal key={challengeIdText(progress.challenge)} progress={progress} size={40} />
        ))}
      </div>
    </section>
  );
}
