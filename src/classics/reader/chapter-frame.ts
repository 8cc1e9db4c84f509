import type { ReactNode, RefObject } from 'react';
import type { ClassicBook } from '#backend/classics/classics-texts.ts';
import type { ChapterReading } from './use-chapter-reading.ts';

/** What the reader has around a chapter, however it is laid out. */
export interface ChapterFrameProps {
  readonly reading: ChapterReading;
  readonly scroller: RefObject<HTMLDivElement | null>;
  readonly title: RefObject<HTMLHeadingElement | null>;
  readonly back: ReactNode;
  readonly book: ClassicBook | undefined;
  readonly onChapter: (chapter: string) => void;
  /** Of the book's contents beside the text, from one chapter to the next. */
  readonly chaptersTop: RefObject<number | undefined>;
  /** What stands below the ways back and on. */
  readonly ways: ReactNode;
}
