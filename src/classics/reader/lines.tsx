import { type ClassicChapterText, wordsFor } from '#backend/classics/classics-texts.ts';
import { KeyWalk } from '#ui/controls/key-walk.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Paragraph } from './paragraph.tsx';
import styles from './reader.module.css';
import type { ReadingMode } from './reading-modes.ts';

/** How a chapter is shown, in lines as in columns. */
export interface ChapterTextProps {
  readonly chapter: ClassicChapterText;
  readonly mode: ReadingMode;
  /** In which the old text is set: "zh-Hans" or another language, whose readers get Traditional. */
  readonly languageTag: string;
  readonly translationLanguage: string;
  /** Anchors of the paragraphs that people came for. */
  readonly marked: readonly string[];
  /** Paragraphs have moved, as when a page of columns is filled anew. */
  readonly onLaidOut: () => void;
}

/** A chapter's sections and paragraphs, set in lines across. */
export function Lines({ chapter, marked, onLaidOut: _, ...look }: ChapterTextProps) {
  const type = useType();
  const first = marked[0] ?? chapter.sections[0]?.paragraphs[0]?.anchor;
  return (
    <KeyWalk label={wordsFor(chapter.title, look.languageTag)}>
      {chapter.sections.map(({ id, title, paragraphs }) => (
        <section key={id}>
          {title && (
            <h2 className={styles.heading} style={type.plain(11.5, { em: 0.18 })}>
              {wordsFor(title, look.languageTag)}
            </h2>
          )}
          {paragraphs.map((paragraph) => (
            <Paragraph
              key={paragraph.anchor}
              paragraph={paragraph}
              isMarked={marked.includes(paragraph.anchor)}
              isStop={paragraph.anchor === first}
              {...look}
            />
          ))}
        </section>
      ))}
    </KeyWalk>
  );
}
