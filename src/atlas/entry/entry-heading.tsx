/*
 * Draws the head of an entry: a quiet line above, the name as the page's main heading, and up to
 * three optional lines below. The size and typeface of the name depend on whether it is Chinese
 * and on the reader's language.
 */
import type { ReactNode } from 'react';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { atMost, useType } from '#ui/controls/use-type.ts';
import { Facts } from '#ui/text/facts.tsx';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import styles from './entry-heading.module.css';

interface EntryHeadingProps {
  readonly above: string;
  readonly name: string;
  /** The name for a voice, where it isn't one of the reader's own language. */
  readonly spokenName?: string;
  /** A Chinese name in every language. */
  readonly isChinese?: boolean;
  /**
   * An empty string is left out just like a missing one, which also holds for `note`.
   */
  readonly below?: string;
  /** What the entry has to do with the user. */
  readonly note?: string | undefined;
  readonly motto?: ReactNode;
}

export function EntryHeading(props: EntryHeadingProps) {
  const { above, name, spokenName, isChinese, below, note, motto } = props;
  const type = useType();
  // Chinese names are large in every language, others only for readers of a CJK language.
  const isLarge = isChinese || isCjkLanguage(type.language);
  // A Chinese name on an English page is set in the serif at 40, an English name there in the
  // display face at 32; a reader of a CJK language gets the display face at 40 for a name not
  // marked Chinese.
  const letters = isChinese ? type.serif : type.display;
  const nameStyle = letters(isLarge ? 40 : 32, { height: 1.2, em: 0.14 });
  return (
    <header className={styles.heading}>
      <p className={styles.quiet} style={type.plain(11, { em: 0.2 })}>
        <ChineseNames>{above}</ChineseNames>
      </p>
      <h1
        className={styles.name}
        style={atMost('15cqi', nameStyle)}
        aria-label={spokenName}
        data-first-focus
      >
        <ChineseNames>{name}</ChineseNames>
      </h1>
      {below && (
        <p className={styles.quiet} style={type.display(14, { height: 1.5, em: 0.1 })}>
          <Facts>{below}</Facts>
        </p>
      )}
      {note && (
        <p className={styles.note} style={type.plain(12)}>
          {note}
        </p>
      )}
      {motto && (
        <p className={styles.note} style={type.display(17, { height: 1.5, em: 0.06 })}>
          {motto}
        </p>
      )}
    </header>
  );
}
