/*
 * Lists the pentads of a solar term, each with its ordinal, name, dates and, where one is found, a
 * gloss. The dates and the present place come from pentadsOf, while the names are looked up by
 * term index and place.
 */
import type { DayContext } from '#days/day-context.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { readsHan } from '#l10n/language-traits.ts';
import { shortDays } from '#l10n/names/date-words.ts';
import { useText } from '#l10n/use-text.tsx';
import { pentadNames, pentadOrdinalLabel, pentadPhenologyName } from '#l10n/words/pentads.ts';
import { useType } from '#ui/controls/use-type.ts';
import { Section } from '../entry/section.tsx';
import styles from './pentads.module.css';
import { pentadsOf, type ShownTerm } from './term-timing.ts';

interface PentadsProps {
  readonly shown: ShownTerm;
  readonly day: DayContext;
  readonly glosses: readonly { readonly name: string; readonly gloss: string }[];
}

/** What happens outside in each third of the term, with the present one marked. */
export function Pentads({ shown, day, glosses }: PentadsProps) {
  const text = useText();
  const type = useType();
  const { term } = shown;
  // Those who do not read Han get the Chinese name after the gloss; for others it is left out. It
  // belongs to the gloss, so a pentad without one shows no old name either.
  const hasOldNames = !readsHan(type.language);
  // If no pentad is the present one, no place matches and no item is marked.
  const { pentads, present } = pentadsOf(shown, day);
  return (
    <Section title={text('threePentads')} name="pentads" testId="term-detail-pentads">
      <ol className={styles.pentads}>
        {pentads.map(({ startMs, firstDate, lastDate }, place) => {
          // The old name is also the key to the gloss: glosses are matched by it and not by place,
          // so they may come in any order, or with some missing.
          const oldName = pentadNames[term.index]![place]!;
          const gloss = glosses.find(({ name }) => name === oldName)?.gloss;
          return (
            <li
              key={startMs}
              aria-current={place === present || undefined}
              data-testid={`term-detail-pentad-${place}`}
            >
              <div className={styles.line}>
                <span className={styles.ordinal} style={type.plain(11, { em: 0.1 })}>
                  {pentadOrdinalLabel(text, place)}
                </span>{' '}
                <span className={styles.name} style={type.serif(15, { em: 0.08 })}>
                  {pentadPhenologyName(text, term.index, place)}
                </span>{' '}
                <span className={styles.dates} style={type.plain(12)}>
                  {shortDays(text, firstDate, lastDate)}
                </span>
              </div>
              {gloss && (
                <p className={styles.gloss} style={type.plain(12.5, { height: 1.55 })}>
                  {gloss}
                  {hasOldNames && (
                    <span className={styles.oldName}>
                      {' '}
                      <ChineseNames>{oldName}</ChineseNames>
                    </span>
                  )}
                </p>
              )}
            </li>
          );
        })}
      </ol>
    </Section>
  );
}
