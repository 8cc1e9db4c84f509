import {
  type ClassicBook,
  type ClassicChapterText,
  wordsFor,
} from '#backend/classics/classics-texts.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import styles from './reader.module.css';

interface NextChapterProps {
  readonly book: ClassicBook | undefined;
  readonly chapter: ClassicChapterText;
  readonly languageTag: string;
  readonly onChapter: (chapter: string) => void;
}

/** The way on, where a chapter ends; the book's last one has none. */
export function NextChapter({ book, chapter, languageTag, onChapter }: NextChapterProps) {
  const type = useType();
  const next = book?.chapters.find(({ id }) => id === chapter.next);
  if (!next) return null;
  return (
    <Pressable
      className={styles.action}
      style={type.plain(15)}
      testId="classics-next"
      onTap={() => onChapter(next.id)}
    >
      {wordsFor(next.title, languageTag)} <ForwardChevron />
    </Pressable>
  );
}
