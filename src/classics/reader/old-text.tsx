import { type ClassicParagraph, oldText } from '#backend/classics/classics-texts.ts';
import { useType } from '#ui/controls/use-type.ts';
import styles from './reader.module.css';

interface OldTextProps {
  readonly paragraph: ClassicParagraph;
  /** "zh-Hans" is set in Simplified characters, everything else in Traditional ones. */
  readonly languageTag: string;
}

export const wordsToCopy = ({ text }: ClassicParagraph, languageTag: string): string =>
  oldText(text, languageTag);

/** The words of a passage itself, in whatever direction the page is read. */
export function OldText({ paragraph, languageTag }: OldTextProps) {
  const type = useType();
  const { label, text } = paragraph;
  return (
    <p
      className={styles.old}
      lang={languageTag === 'zh-Hans' ? 'zh-Hans' : 'zh-Hant'}
      dir="ltr"
      style={type.serif(17, { height: 1.8, em: 0.06 })}
    >
      {label && <span className={styles.label}>{oldText(label, languageTag)} </span>}
      {oldText(text, languageTag)}
    </p>
  );
}
