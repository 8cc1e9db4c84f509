/*
 * Turns a parsed chapter into the plain texts that the column layout takes, before anything is
 * measured. Title, headings, labels and paragraphs pass through the same conversion to old
 * characters for the reader's language. Sections are flattened into one list in reading order.
 */
import {
  type ClassicBook,
  type ClassicChapterText,
  oldText,
} from '#backend/classics/classics-texts.ts';
import type { Text } from '#l10n/text.ts';
import type { ChapterTextProps } from '../reader/lines.tsx';
import { spokenIn } from '../reader/reading-modes.ts';
import type { VChapter, VNote } from './layout-chapter.ts';

const paragraphsOf = ({ sections }: ClassicChapterText) =>
  sections.flatMap(({ paragraphs }) => paragraphs);

/**
 * Anchors of the paragraphs whose punctuation was set by machine. If there are none, the notes
 * leave out the legend about it.
 */
export const machineAnchorsOf = (chapter: ClassicChapterText): ReadonlySet<string> =>
  new Set(
    paragraphsOf(chapter)
      .filter(({ isMachinePunctuated }) => isMachinePunctuated)
      .map(({ anchor }) => anchor),
  );

function notesOf(chapter: ClassicChapterText, languageTag: string, text: Text): readonly VNote[] {
  // Searched in the converted text, the one that is shown. A single □ anywhere is enough for the
  // note.
  const hasGaps = paragraphsOf(chapter).some((paragraph) =>
    oldText(paragraph.text, languageTag).includes('□'),
  );
  const missing = text('classicsSourceCharacterMissing');
  return [
    ...(machineAnchorsOf(chapter).size > 0 ? [{ text: text('classicsPunctuationLegend') }] : []),
    ...(hasGaps
      ? [{ text: `□${missing}`, fullText: `${text('classicsMissingCharacter')} ${missing}` }]
      : []),
  ];
}

type Shown = Pick<ChapterTextProps, 'chapter' | 'mode' | 'languageTag' | 'translationLanguage'>;

/** What of a chapter goes into columns, in the characters that the reader knows. */
export function chapterInColumns(
  { chapter, mode, languageTag, translationLanguage }: Shown,
  book: ClassicBook | undefined,
  text: Text,
): VChapter {
  // Without a book its title is left empty. A section without a title adds no heading, so its
  // paragraphs follow directly. In the mode "original" no paragraph gets a translation, even where
  // one exists.
  const old = (words: ClassicChapterText['title']) => oldText(words, languageTag);
  return {
    title: old(chapter.title),
    bookTitle: book ? old(book.title) : '',
    about: text('passageCount', { count: paragraphsOf(chapter).length }),
    notes: notesOf(chapter, languageTag, text),
    items: chapter.sections.flatMap(({ title, paragraphs }) => [
      ...(title ? [{ heading: old(title) }] : []),
      ...paragraphs.map(({ anchor, label, text: words, translation }) => ({
        anchor,
        label: label && old(label),
        text: old(words),
        translation:
          mode === 'original' ? undefined : spokenIn(translation, translationLanguage)?.words,
      })),
    ]),
    translationMark: text('readerTranslationShort'),
  };
}
