/*
 * Gathers the short remarks that stand above a chapter, from its paragraphs and from the state of
 * the columns. Plain remarks become a list of strings; the one on gaps is drawn apart because it
 * holds a `Lacuna` as well as words.
 */
import { type ClassicChapterText, oldText } from '#backend/classics/classics-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { useType } from '#ui/controls/use-type.ts';
import type { ColumnChoice } from '../vertical/use-column-choice.ts';
import { Lacuna } from './old-text.tsx';
import styles from './reader.module.css';

interface NoticesProps {
  readonly chapter: ClassicChapterText;
  readonly columns: ColumnChoice;
  /** The passage that people came for isn't there. */
  readonly isMissing: boolean;
}

/** What to know of a chapter's text before reading it; in columns some of it stands among them. */
export function Notices({ chapter, columns, isMissing }: NoticesProps) {
  const text = useText();
  const type = useType();
  // Metrics are there when the text is set in columns. The remarks on punctuation and gaps are
  // then left out here.
  const isInLines = !columns.metrics;
  const paragraphs = chapter.sections.flatMap((section) => section.paragraphs);
  const isPunctuatedByMachine = paragraphs.some((paragraph) => paragraph.isMachinePunctuated);
  const hasGaps = paragraphs.some((paragraph) => oldText(paragraph.text, 'zh-Hant').includes('□'));
  // The filter drops false and nothing else, so `=== true` matters: an absent flag would get
  // through as an empty paragraph. The words themselves serve as keys and have to differ.
  const notices = [
    chapter.isBuiltin === true && text('classicsOfflineEdition'),
    columns.isChosen && !columns.isPossible && text('readerLargeTextHorizontalNote'),
    isInLines && isPunctuatedByMachine && text('classicsPunctuationLegend'),
    isMissing && text('readerPassageNeedsUpdate'),
  ].filter((notice) => notice !== false);
  const look = { className: styles.notice, style: type.plain(12, { height: 1.6 }) };
  return (
    <>
      {notices.map((notice) => (
        <p key={notice} {...look}>
          {notice}
        </p>
      ))}
      {isInLines && hasGaps && (
        <p {...look}>
          <Lacuna /> {text('classicsSourceCharacterMissing')}
        </p>
      )}
    </>
  );
}
