/*
 * Draws the small tag with the names of book and chapter, hidden from screen readers. Until the
 * catalogue holds the book, the chapter's title stands alone.
 */
import { type ClassicChapterText, oldText } from '#backend/classics/classics-texts.ts';
import { useServices } from '#services/use-services.ts';
import { useType } from '#ui/controls/use-type.ts';
import { useValue } from '#ui/use-value.ts';
import styles from './vertical.module.css';

interface TitleTagProps {
  readonly chapter: ClassicChapterText;
  readonly languageTag: string;
}

/**
 * Counts whole characters, the dot between the names included: a book of two letters leaves seven
 * for the title. Spreading the string keeps a surrogate pair from being cut in half.
 */
const longest = 10;

/** The names of book and chapter on a ribbon in the margin. */
export function TitleTag({ chapter, languageTag }: TitleTagProps) {
  const type = useType();
  const books = useValue(useServices().classics.catalogue.current)?.allBooks;
  const book = books?.find(({ id }) => id === chapter.book);
  const spine = book ? oldText(book.spine, languageTag) : '';
  const title = oldText(chapter.title, languageTag);
  // Equal names are written once, and an empty one leaves no dot behind.
  const names = [...new Set([spine, title])].filter(Boolean).join('·');
  return (
    <div className={styles.tag} aria-hidden="true" data-testid="classics-title-tag">
      <span
        // The margin is as wide for large letters.
        style={{ ...type.serif(10.5, { height: 1.25 }), fontSize: 10.5 }}
      >
        {[...names].slice(0, longest).join('')}
      </span>
    </div>
  );
}
