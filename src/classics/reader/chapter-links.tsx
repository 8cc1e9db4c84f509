/*
 * Renders the ways to the previous and the next chapter, each with the name of where it leads.
 * Both go through the same steps: find a name for the id, leave the link out if there is no id or
 * no name, and hand the id to onChapter on a tap. Going there is up to the caller.
 */
import type { ReactNode } from 'react';
import {
  type ClassicBook,
  type ClassicChapterText,
  wordsFor,
} from '#backend/classics/classics-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { BackChevron, ForwardChevron } from '#ui/text/chevrons.tsx';
import { hexagramChapterTitle } from './builtin-chapter.ts';
import styles from './reader.module.css';

interface ChapterLinksProps {
  readonly book: ClassicBook | undefined;
  readonly chapter: ClassicChapterText;
  readonly languageTag: string;
  readonly onChapter: (chapter: string) => void;
  /** Whether the Tab key stops here. */
  readonly isStop?: boolean;
}

/** The ways back and on, where a chapter ends. The names of hexagrams need no catalogue. */
export function ChapterLinks(props: ChapterLinksProps) {
  const { book, chapter, languageTag, onChapter, isStop = true } = props;
  const text = useText();
  const type = useType();
  const nameOf = (id: string | undefined): string => {
    // The catalogue's title comes first. The table of hexagrams helps out where the book isn't
    // there or doesn't list the id, and for the Zhouyi alone.
    const listed = book?.chapters.find((each) => each.id === id);
    const title = chapter.book === 'zhouyi' ? hexagramChapterTitle(text, id) : undefined;
    return wordsFor(listed?.title ?? title, languageTag);
  };
  const link = (id: string | undefined, testId: string, words: (name: string) => ReactNode) => {
    const name = nameOf(id);
    // The first chapter has no previous id and the last no next one, so one side can be missing.
    if (id === undefined || !name) return null;
    // With isStop false, the Tab key passes the link by, but a tap still works.
    return (
      <Pressable
        className={styles.action}
        style={type.plain(15)}
        tabIndex={isStop ? 0 : -1}
        data-leads-on={id === chapter.next || undefined}
        testId={testId}
        onTap={() => onChapter(id)}
      >
        {words(name)}
      </Pressable>
    );
  };
  return (
    <nav className={styles.links}>
      {link(chapter.previous, 'classics-prev', (name) => (
        <>
          <BackChevron /> {name}
        </>
      ))}
      {link(chapter.next, 'classics-next', (name) => (
        <>
          {name} <ForwardChevron />
        </>
      ))}
    </nav>
  );
}
