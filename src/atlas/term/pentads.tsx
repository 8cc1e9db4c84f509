import { splitTermIntoPentads } from '#calendar/pentads.ts';
import type { DayContext } from '#days/day-context.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { convertHanScript } from '#l10n/names/han-script.ts';
import { useText } from '#l10n/use-text.tsx';
import { pentadNames, pentadNamesFor, pentadOrdinalLabel } from '#l10n/words/pentads.ts';
import { useType } from '#ui/controls/use-type.ts';
import { monthDayText } from '../entry/dates.ts';
import { Section } from '../entry/section.tsx';
import styles from './pentads.module.css';
import type { ShownTerm } from './term-timing.ts';

interface PentadsProps {
  readonly shown: ShownTerm;
  readonly day: DayContext;
  readonly glosses: readonly { readonly name: string; readonly gloss: string }[];
}

/** What happens outside in each third of the term, with the present one marked. */
export function Pentads({ shown, day, glosses }: PentadsProps) {
  const text = useText();
  const type = useType();
  const { term, next } = shown;
  const names = pentadNamesFor(text, term.index);
  const ranges = splitTermIntoPentads(term, next, (atMs) => day.clock.offsetMinutesAt(atMs));
  return (
    <Section title={text('threePentads')} name="pentads" testId="term-detail-pentads">
      <ol className={styles.pentads}>
        {ranges.map(({ startMs, endMs, firstDate, lastDate }, place) => {
          const isNow = day.instantMs >= startMs && day.instantMs < endMs;
          const gloss = glosses.find(({ name }) => name === pentadNames[term.index]![place])?.gloss;
          return (
            <li
              key={startMs}
              aria-current={isNow || undefined}
              data-testid={`term-detail-pentad-${place}`}
            >
              <div className={styles.line}>
                <span className={styles.ordinal} style={type.plain(11, { em: 0.1 })}>
                  {pentadOrdinalLabel(text, place)}
                </span>{' '}
                <span className={styles.name} style={type.serif(15, { em: 0.08 })}>
                  <ChineseNames>
                    {convertHanScript(contentLanguageOf(type.language), names[place]!)}
                  </ChineseNames>
                </span>{' '}
                <span className={styles.dates} style={type.plain(12)}>
                  {monthDayText(text, firstDate)} – {monthDayText(text, lastDate)}
                </span>
              </div>
              {gloss && (
                <p className={styles.gloss} style={type.plain(12.5, { height: 1.55 })}>
                  {gloss}
                </p>
              )}
            </li>
          );
        })}
      </ol>
    </Section>
  );
}
