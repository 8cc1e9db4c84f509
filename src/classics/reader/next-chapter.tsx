/*
 * Looks up a chapter's neighbours in its book and offers them as buttons. The `next` and
 * `previous` ids come from the chapter itself, the titles from the book's list, and a tap hands
 * the found id to `onChapter`; moving there is left to the caller. `ChapterLinks` passes its own
 * props on to `NextChapter`, whose `isStop` then falls back to true.
 */
import {
  type ClassicBook,
  type ClassicChapterText,
  wordsFor,
} from '#backend/classics/classics-texts.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { BackChevron, ForwardChevron } from '#ui/text/chevrons.tsx';
import styles from './reader.module.css';

interface NextChapterProps {
  readonly book: ClassicBook | undefined;
  readonly chapter: ClassicChapterText;
  readonly languageTag: string;
  readonly onChapter: (chapter: string) => void;
  /** Whether the Tab key stops here. */
  readonly isStop?: boolean;
}

/** The way on, where a chapter ends; the book's last one has none. */
export function NextChapter(props: NextChapterProps) {
  const { book, chapter, languageTag, onChapter, isStop = true } = props;
  const type = useType();
  // Without a book, or with an id that its list lacks, this is undefined and nothing is drawn, so
  // a button has both a title and a chapter to lead to.
  const next = book?.chapters.find(({ id }) => id === chapter.next);
  if (!next) return null;
  return (
    <Pressable
      className={styles.action}
      style={type.plain(15)}
      tabIndex={isStop ? 0 : -1}
      testId="classics-next"
      onTap={() => onChapter(next.id)}
    >
      {wordsFor(next.title, languageTag)} <ForwardChevron />
    </Pressable>
  );
}

/** The ways back and on below a chapter. */
export function ChapterLinks(props: Omit<NextChapterProps, 'isStop'>) {
  const { book, chapter, languageTag, onChapter } = props;
  const type = useType();
  // Judged apart from the next one: a first chapter shows the way on alone.
  const previous = book?.chapters.find(({ id }) => id === chapter.previous);
  return (
    <nav className={styles.links}>
      {previous && (
        <Pressable
          className={styles.action}
          style={type.plain(15)}
          testId="classics-prev"
          onTap={() => onChapter(previous.id)}
        >
          <BackChevron /> {wordsFor(previous.title, languageTag)}
        </Pressable>
      )}
      <NextChapter {...props} />
    </nav>
  );
}
