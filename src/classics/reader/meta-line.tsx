/*
 * Renders the title of a chapter's book and, where it is known, the number of passages.
 */
import {
  type ClassicBook,
  type ClassicChapterText,
  wordsFor,
} from '#backend/classics/classics-texts.ts';
import { pointBetween } from '#l10n/line-breaks.ts';
import { useText } from '#l10n/use-text.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './reader.module.css';

interface MetaLineProps {
  readonly book: ClassicBook;
  readonly chapter: ClassicChapterText;
  readonly languageTag: string;
}

/** From which book a chapter is, and how long. */
export function MetaLine({ book, chapter, languageTag }: MetaLineProps) {
  const text = useText();
  const type = useType();
  // The number comes from the book's list, not from the chapter's text. A chapter that isn't
  // listed counts as 0, and then the point and the number are left out.
  const count = book.chapters.find(({ id }) => id === chapter.chapter)?.paragraphs ?? 0;
  return (
    <p className={styles.meta} style={type.plain(12, { height: 1.5, em: 0.08 })}>
      <span className={styles.label}>{wordsFor(book.title, languageTag)}</span>
      {count > 0 && pointBetween + text('passageCount', { count })}
    </p>
  );
}
