/*
 * Shows chapters as rows to tap, each with the titles of its book and chapter and the number of
 * its passages. A tap opens the reader at the chapter's anchor prefix and names the present layer
 * as the one to replace. The prefix is also the row's key, so it has to differ between all
 * chapters in the list, also across books.
 */
import type { ListedChapter } from '#backend/classics/classics-library.ts';
import { wordsFor } from '#backend/classics/classics-texts.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { useContentTag, useText } from '#l10n/use-text.tsx';
import { openRoute } from '#services/routes.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { Facts } from '#ui/text/facts.tsx';
import styles from './reader.module.css';

interface ChapterRowsProps {
  readonly title?: string;
  readonly chapters: readonly ListedChapter[];
}

/** What else there is to read, where a passage can't be had. It opens in the place of this page. */
export function ChapterRows({ title, chapters }: ChapterRowsProps) {
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const languageTag = useContentTag();
  // Without chapters the heading goes too, so that no title stands over an empty list. This return
  // has to stay below the hooks, which React needs in the same order at every render.
  if (chapters.length === 0) return null;
  return (
    <section className={styles.others}>
      {title && (
        <h2 className={styles.heading} style={type.plain(11.5, { em: 0.14 })}>
          {title}
        </h2>
      )}
      {chapters.map(({ book, chapter }) => (
        <Pressable
          key={chapter.anchorPrefix}
          className={styles.other}
          testId={`classics-cached-${book.id}/${chapter.id}`}
          onTap={() =>
            void openRoute(
              'classicsReader',
              { anchor: chapter.anchorPrefix, backLabel: '' },
              { replaces: layer },
            )
          }
        >
          <span style={type.serif(15, { height: 1.3 })}>
            <Facts>
              {joinTexts(text, [
                wordsFor(book.title, languageTag),
                wordsFor(chapter.title, languageTag),
              ])}
            </Facts>
          </span>{' '}
          <span className={styles.credit} style={type.plain(11)}>
            {text('passageCount', { count: chapter.paragraphs })}
          </span>
        </Pressable>
      ))}
    </section>
  );
}
