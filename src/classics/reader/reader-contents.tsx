/*
 * Draws the side list of a wide window: first the outline of the present chapter, then the
 * chapters of its book. `rowsOf` turns each section into outline rows, whose taps report an
 * anchor; taps on a chapter report its id. Changing chapters may mount a new list, so
 * `useChaptersInPlace` notes in the caller's ref where the book's part stood and scrolls the next
 * list to match. That ref has to outlive this component.
 */
import { type ReactNode, type RefObject, useLayoutEffect, useRef } from 'react';
import {
  type ClassicBook,
  type ClassicChapterText,
  type ClassicSection,
  oldText,
  wordsFor,
} from '#backend/classics/classics-texts.ts';
import { KeyWalk, keyStop } from '#ui/controls/key-walk.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './reader.module.css';

export interface ReaderContentsProps {
  readonly back: ReactNode;
  readonly book: ClassicBook | undefined;
  readonly chapter: ClassicChapterText;
  readonly languageTag: string;
  readonly onAnchor: (anchor: string) => void;
  readonly onChapter: (chapter: string) => void;
  /** How far below the top the book's chapters begin; kept from one chapter to the next. */
  readonly chaptersTop?: RefObject<number | undefined>;
}

interface Row {
  readonly anchor: string;
  readonly name: string;
  /**
   * Also part of the row's key: a heading borrows the anchor of its first paragraph, which may
   * have a row of its own.
   */
  readonly isInner: boolean;
}

/** A section by its title, and below it those of its paragraphs that have names of their own. */
function rowsOf({ title, paragraphs }: ClassicSection, languageTag: string): readonly Row[] {
  // A section with a title needs at least one paragraph, as the heading leads to the first.
  const heading = title && { anchor: paragraphs[0]!.anchor, name: wordsFor(title, languageTag) };
  const labels = paragraphs.map(({ label }) => label && oldText(label, languageTag));
  // With a single paragraph the heading already leads there, so a second row would be idle.
  // Without a title even a lone paragraph may have its row.
  const inner = heading && paragraphs.length < 2 ? [] : paragraphs;
  return [
    ...(heading ? [{ ...heading, isInner: false }] : []),
    ...inner.flatMap(({ anchor }, place) => {
      const name = labels[place];
      // A name that occurs twice in the section tells nothing apart. Of the labels A, B, A only B
      // stays: its first and last index are both 1, while those of A are 0 and 2.
      const isOwn = labels.indexOf(name) === labels.lastIndexOf(name);
      return name && isOwn ? [{ anchor, name, isInner: heading !== undefined }] : [];
    }),
  ];
}

/**
 * Both are measured against the window, so how far the list is scrolled is already counted.
 * Negative means that the element begins above the list's visible top.
 */
const topIn = (list: HTMLElement, inner: Element): number =>
  inner.getBoundingClientRect().top - list.getBoundingClientRect().top;

/** Leaves the book's chapters where they were, as long as the present one is in sight. */
function useChaptersInPlace(
  book: ClassicBook | undefined,
  chaptersTop: ReaderContentsProps['chaptersTop'],
): RefObject<HTMLElement | null> {
  const list = useRef<HTMLElement>(null);
  const isThere = book !== undefined;
  // A layout effect, so that the list is moved before it is painted. It depends on `isThere`
  // because the rows to measure don't exist until the book does.
  useLayoutEffect(() => {
    const element = list.current!;
    const row = isThere && element.querySelector('[aria-current]');
    if (!row) return;
    // The parent of the current row stands for the whole group of chapters, so the rows have to
    // remain its direct children.
    const chapters = row.parentElement!;
    const kept = chaptersTop?.current;
    // If the group stood at 300 and now begins at 420 because this outline is longer, scrolling
    // 120 further brings it back to 300.
    if (kept !== undefined) element.scrollTop += topIn(element, chapters) - kept;
    // Measured after the step above, which may have moved the row.
    const top = topIn(element, row);
    const isInSight = top >= 0 && top + row.clientHeight <= element.clientHeight;
    // Puts the row's top at half height: at 900 in a list 600 high, it scrolls by 600 and lands at
    // 300.
    if (!isInSight) element.scrollTop += top - element.clientHeight / 2;
    // Cleanup of a layout effect runs while the old list is still in the document and before the
    // new one's effect reads the ref. Later there would be nothing left to measure.
    return () => {
      if (chaptersTop) chaptersTop.current = topIn(element, chapters);
    };
  }, [isThere, chaptersTop]);
  return list;
}

/** Beside the text in wide windows: what the chapter holds, and the book's other chapters. */
export function ReaderContents(props: ReaderContentsProps) {
  const { back, book, chapter, languageTag, onAnchor, onChapter, chaptersTop } = props;
  const list = useChaptersInPlace(book, chaptersTop);
  const type = useType();
  const chapterName = wordsFor(chapter.title, languageTag);
  // Empty when no section has a title or a label of its own; the chapter's name is then left out
  // as well.
  const rows = chapter.sections.flatMap((section) => rowsOf(section, languageTag));
  const row = type.plain(14, { height: 1.5 });
  return (
    <nav
      ref={list}
      className={styles.contents}
      data-testid="classics-pane-toc"
      aria-label={chapterName}
    >
      {back}
      {rows.length > 0 && (
        <KeyWalk label={chapterName}>
          <h2 style={type.display(20, { height: 1.3 })}>{chapterName}</h2>
          {rows.map(({ anchor, name, isInner }, place) => (
            <Pressable
              key={`${anchor} ${isInner}`}
              className={styles.contentsRow}
              style={row}
              data-inner={isInner || undefined}
              testId={`classics-outline-${anchor}`}
              onTap={() => onAnchor(anchor)}
              {...keyStop(place === 0)}
            >
              {name}
            </Pressable>
          ))}
        </KeyWalk>
      )}
      {book && (
        <KeyWalk label={wordsFor(book.title, languageTag)}>
          <h2 style={type.display(20, { height: 1.3 })}>{wordsFor(book.title, languageTag)}</h2>
          {book.chapters.map(({ id, title }) => (
            <Pressable
              key={id}
              className={styles.contentsRow}
              style={row}
              aria-current={id === chapter.chapter || undefined}
              testId={`classics-wide-chapter-${id}`}
              onTap={() => onChapter(id)}
              {...keyStop(id === chapter.chapter)}
            >
              {wordsFor(title, languageTag)}
            </Pressable>
          ))}
        </KeyWalk>
      )}
    </nav>
  );
}
