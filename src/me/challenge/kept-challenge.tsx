/*
 * Shows the current challenge on the Me tab in two sizes, a panel with the days of each pentad and
 * a plain row. Both take their title, status and spoken label from useWords and open the challenge
 * page on a tap. The panel also lets a newly earned seal come down and remembers that in a flag of
 * its own, while the row shows the seal at rest.
 */
import { pentadHasSeal, type TermChallengeProgress } from '#days/term-challenge-progress.ts';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { pentadOrdinalLabel } from '#l10n/words/pentads.ts';
import { openRoute } from '#services/routes.ts';
import { useReadings } from '#services/use-readings.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { challengeTermName, termChallengeStatusLine } from './challenge-texts.ts';
import { ChallengeDayStrip } from './day-strip.tsx';
import styles from './kept-challenge.module.css';
import { challengeSeenCardFlagId } from './seen-flags.ts';
import { TermSeal } from './term-seal.tsx';

interface KeptChallengeProps {
  readonly progress: TermChallengeProgress;
}

/**
 * Places counted from 0, as the days and the seal checks expect them.
 */
const pentads = [0, 1, 2];

/** "1st ✓ 2nd 3rd ✓" */
const pentadTickLine = (text: Text, progress: TermChallengeProgress): string =>
  pentads
    .map((place) => pentadOrdinalLabel(text, place) + (pentadHasSeal(progress, place) ? ' ✓' : ''))
    .join(' ');

/**
 * Gathers the texts of both sizes, so that what is seen and what is spoken stay in step. The
 * caller shows the title, status and rule as it has room; spoken joins them into one label for the
 * whole button.
 */
function useWords(progress: TermChallengeProgress) {
  const text = useText();
  const { challenge, phase, completedAtMs } = progress;
  const term = challengeTermName(text, challenge);
  const title = text('fifteenDaysOfTerm', { term });
  const status = termChallengeStatusLine(text, progress);
  // Left undefined while the term runs, which both hides the rule on the panel and lets the
  // outcome take its place in the spoken label.
  const rule = phase === 'active' ? undefined : text('sealTermRule', { term });
  // Heard only in the active phase: the ticks of the three pentads until the seal is earned, then
  // the notice that it is complete.
  const outcome =
    completedAtMs === undefined
      ? pentadTickLine(text, progress)
      : text('sealCompletedNotice', { sealSubject: term });
  // The label replaces the content of the button for screen readers, and the strips of days are
  // hidden from them, so progress by pentad has to be told here. Before the term the third part is
  // the rule; with seals in the first and last pentads of a running term it is the line of ticks.
  return { title, status, rule, spoken: joinSpokenParts(text, [title, status, rule ?? outcome]) };
}

/** The term that runs or is near, with all its days; leads to its page. */
export function KeptChallengePanel({ progress }: KeptChallengeProps) {
  const text = useText();
  const type = useType();
  const readings = useReadings();
  const { challenge, phase, days, todayKey, completedAtMs } = progress;
  // The title is followed by a no-break space and the chevron, so the chevron can't wrap to a line
  // by itself.
  const { title, status, rule, spoken } = useWords(progress);
  // The flag of the card, not of the page: a stamp that came down here leaves the page free to
  // show it once more. The flag is set as the stamp starts, so a seal that isn't earned yet leaves
  // it unset.
  const seenFlag = challengeSeenCardFlagId(challenge);
  return (
    <Pressable
      className={styles.panel}
      press={{ scale: 1, opacity: 1 }}
      aria-label={spoken}
      testId="hall-kept-challenge"
      onTap={() => void openRoute('challenge', challenge)}
    >
      <span className={styles.head}>
        <span className={styles.words}>
          <span className={styles.title} style={type.display(17, { height: 1.4, em: 0.1 })}>
            <FittedText lines={4} wholeWords>
              {title}
              {'\u00a0'}
              <span className={styles.chevron} style={type.plain(12)}>
                <ForwardChevron />
              </span>
            </FittedText>
          </span>
          <span
            className={styles.status}
            style={type.plain(12, { height: 1.5, em: 0.06 })}
            data-completed={completedAtMs !== undefined || undefined}
          >
            {status}
          </span>
          {rule && (
            <span className={styles.status} style={type.plain(12, { height: 1.6, em: 0.08 })}>
              {rule}
            </span>
          )}
        </span>
        <TermSeal
          progress={progress}
          size={56}
          fresh={!readings.hasFlag(seenFlag)}
          delayMs={200}
          onStampStart={() => readings.setFlag(seenFlag)}
        />
      </span>
      {pentads.map((place) => {
        // One seal in the pentad is enough for the tick; how many there are can be seen from the
        // dots of its days.
        const isCounted = pentadHasSeal(progress, place);
        return (
          <span key={place} className={styles.pentad}>
            <span
              className={styles.ordinal}
              style={type.plain(10.5, { em: 0.06 })}
              data-counted={isCounted || undefined}
            >
              {pentadOrdinalLabel(text, place)}
              {isCounted && '✓'}
            </span>
            <ChallengeDayStrip
              days={days[place]!}
              todayKey={todayKey}
              cellHeight={38}
              dimmed={phase !== 'active'}
            />
          </span>
        );
      })}
    </Pressable>
  );
}

/** The same in a line, where there is no room for the days. */
export function KeptChallengeRow({ progress }: KeptChallengeProps) {
  // The rule has no place in the row but is still part of the spoken label.
  const type = useType();
  // The seal below gets no fresh, so it doesn't come down here and no flag is set; the panel or
  // the page can still show that moment later.
  const { title, status, spoken } = useWords(progress);
  return (
    <Pressable
      className={styles.row}
      press={{ scale: 1, opacity: 1 }}
      aria-label={spoken}
      testId="hall-kept-challenge"
      onTap={() => void openRoute('challenge', progress.challenge)}
    >
      <TermSeal progress={progress} size={40} />
      <span className={styles.words}>
        <span style={type.display(15, { height: 1.4 })}>{title}</span>
        <span className={styles.status} style={type.plain(12, { height: 1.5 })}>
          {status}
        </span>
      </span>
      <Icon name="forward" size={18} className={styles.chevron} />
    </Pressable>
  );
}
