/*
 * Draws the columns from leadColumns with a span for each character, and gives the stylesheet the
 * number of letters and columns and each letter's turn. The label keeps the text as it came, while
 * the columns have lost its white space.
 */
import type { CSSProperties } from 'react';
import { atMost, useType } from '#ui/controls/use-type.ts';
import { leadColumns } from './lead-columns.ts';
import styles from './reader.module.css';

interface LeadProps {
  readonly text: string;
  readonly languageTag: string;
}

/** A chapter's opening words, written letter by letter in columns. They are read out as one text. */
export function Lead({ text, languageTag }: LeadProps) {
  const type = useType();
  const columns = leadColumns(text);
  const letters = atMost('var(--widest-letter)', type.serif(25, { height: 1.4 }));
  // Counts on through all columns: if the first has five characters, the second begins with 6. It
  // starts from 0 at each render, so a letter keeps its number as long as the text is the same.
  let written = 0;
  return (
    <div className={styles.leadSpace}>
      <div
        className={styles.lead}
        role="img"
        aria-label={text}
        lang={languageTag === 'zh-Hans' ? 'zh-Hans' : 'zh-Hant'}
        style={
          { '--letters': columns.join('').length, '--columns': columns.length } as CSSProperties
        }
        data-testid="classics-lead-card"
      >
        {columns.map((column, place) => (
          <span key={place} className={styles.leadColumn} style={letters}>
            {[...column].map((character, row) => {
              written += 1;
              return (
                <span
                  key={row}
                  className={styles.letter}
                  style={{ '--written': written } as CSSProperties}
                >
                  {character}
                </span>
              );
            })}
          </span>
        ))}
      </div>
    </div>
  );
}
