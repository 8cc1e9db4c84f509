import { Fragment } from 'react';
import { type ClassicParagraph, oldText } from '#backend/classics/classics-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './reader.module.css';

interface OldTextProps {
  readonly paragraph: ClassicParagraph;
  /** "zh-Hans" is set in Simplified characters, everything else in Traditional ones. */
  readonly languageTag: string;
  /** It stands on lines, as on writing paper. */
  readonly isRuled?: boolean;
}

export const wordsToCopy = ({ text }: ClassicParagraph, languageTag: string): string =>
  oldText(text, languageTag);

/** A square in the place of a character that nobody can read any more. */
export function Lacuna() {
  const text = useText();
  return (
    <span className={styles.lacuna} role="img" aria-label={text('classicsMissingCharacter')} />
  );
}

/** The words of a passage itself, in whatever direction the page is read. */
export function OldText({ paragraph, languageTag, isRuled }: OldTextProps) {
  const type = useType();
  const { label, text } = paragraph;
  const look = type.serif(17, { height: 1.8, em: 0.06 });
  return (
    <p
      className={styles.old}
      lang={languageTag === 'zh-Hans' ? 'zh-Hans' : 'zh-Hant'}
      dir="ltr"
      style={isRuled ? { ...look, lineHeight: 'var(--line-height)' } : look}
      data-ruled={isRuled || undefined}
    >
      {label && <span className={styles.label}>{oldText(label, languageTag)} </span>}
      {oldText(text, languageTag)
        .split('□')
        .map((words, place) => (
          <Fragment key={place}>
            {place > 0 && <Lacuna />}
            {words}
          </Fragment>
        ))}
    </p>
  );
}
