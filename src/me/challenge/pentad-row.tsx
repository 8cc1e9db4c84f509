/*
 * Renders one pentad of a term as a list item with its name, dates, gloss and strip of days. The
 * place picks the matching entry from the names, the pentads and the days, so these three have to
 * be in the same order. Sighted users and screen readers get different versions: a hidden sentence
 * tells the ordinal, name and number of seals, while the visible ordinal, name and tick are kept
 * from being read out as well.
 */
import {
  pentadHasSeal,
  pentadSeals,
  type TermChallengeProgress,
} from '#days/term-challenge-progress.ts';
import { readsHan } from '#l10n/language-traits.ts';
import { shortDays } from '#l10n/names/date-words.ts';
import { hanVariant } from '#l10n/names/han-script.ts';
import { useText } from '#l10n/use-text.tsx';
import { pentadNames, pentadOrdinalLabel, pentadPhenologyName } from '#l10n/words/pentads.ts';
import { useType } from '#ui/controls/use-type.ts';
import readerStyles from '#ui/text/for-readers.module.css';
import styles from './challenge.module.css';
import { ChallengeDayStrip } from './day-strip.tsx';

/**
 * What sets one row apart from the next; the progress is the same for the whole term.
 */
interface PentadRowProps {
  readonly progress: TermChallengeProgress;
  /**
   * Counted from 0 within the term. It has to be a valid index, as the lookups below don't check
   * it.
   */
  readonly place: number;
  /**
   * Undefined while the atlas pack isn't there or has no match; the paragraph is then left out.
   */
  readonly gloss: string | undefined;
}

/** A third of the term: its days with their seals, and what happens outside meanwhile. */
export function PentadRow({ progress, place, gloss }: PentadRowProps) {
  const text = useText();
  const type = useType();
  const { challenge, phase, pentads, days, todayKey } = progress;
  // Always used for the hidden sentence, even where the visible name is the Chinese one.
  const spokenName = pentadPhenologyName(text, challenge.termIndex, place);
  // Readers of Chinese characters see the name from the table, in the variant for their language;
  // others see the same localized name that is spoken.
  const name = readsHan(type.language)
    ? hanVariant(type.language, pentadNames[challenge.termIndex]![place]!)
    : spokenName;
  // The last of these days closes the range of dates, so the list must hold at least one. The
  // range opens with firstDate of the pentad, and with five days it ends on the date of the fifth.
  const ownDays = days[place]!;
  return (
    <li className={styles.pentad} data-testid={`term-challenge-pentad-${place}`}>
      <span className={readerStyles.forReaders}>
        {text('sealCalendarPentadCount', {
          pentad: pentadOrdinalLabel(text, place),
          name: spokenName,
          seals: pentadSeals(progress, place),
        })}
      </span>
      <span
        className={styles.ordinal}
        style={type.plain(11, { height: 1.6, em: 0.2 })}
        aria-hidden="true"
      >
        {pentadOrdinalLabel(text, place)}
      </span>
      <div>
        <div className={styles.pentadLine}>
          <span
            className={styles.pentadName}
            style={type.serif(15, { height: 1.2 })}
            aria-hidden="true"
          >
            {name}
            {pentadHasSeal(progress, place) && (
              <span className={styles.tick} style={type.plain(13)}>
                ✓
              </span>
            )}
          </span>
          <span className={styles.dates} style={type.plain(11.5, { height: 1.5 })}>
            {shortDays(text, pentads[place]!.firstDate, ownDays.at(-1)!.date)}
          </span>
        </div>
        {gloss && (
          <p className={styles.gloss} style={type.plain(11.5, { height: 1.5 })}>
            {gloss}
          </p>
        )}
        <div className={styles.strip}>
          <ChallengeDayStrip
            days={ownDays}
            todayKey={todayKey}
            cellHeight={44}
            dimmed={phase !== 'active'}
          />
        </div>
      </div>
    </li>
  );
}
