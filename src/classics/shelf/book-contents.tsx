/*
 * Draws the contents of one book: its title and byline, then its chapters in the groups that
 * chapterGroups makes, each with figures for a grid, rows for a list, or both. The set of read
 * chapters comes from the classics service; BookContents turns it into one isRead function and
 * hands it down, so the grid, the rows and the button for reading on agree. All three lead to the
 * reader the same way, by the anchorPrefix of the chapter.
 */
import { useEffect } from 'react';
import { chapterKey } from '#backend/classics/classics-library.ts';
import {
  type ClassicBook,
  type ClassicChapter,
  wordsFor,
} from '#backend/classics/classics-texts.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { pointBetween } from '#l10n/line-breaks.ts';
import { useContentTag, useText } from '#l10n/use-text.tsx';
import { openClassicsReader } from '#services/classics-reader.ts';
import { prepareRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { hexagramLines } from '#signs/tables/hexagram-lines.ts';
import { hexagrams } from '#signs/tables/hexagrams.ts';
import { KeyWalk, keyStop } from '#ui/controls/key-walk.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { HexagramLinesGlyph } from '#ui/icons/hexagram-lines-glyph.tsx';
import { useSize } from '#ui/layout/use-size.ts';
import { Facts } from '#ui/text/facts.tsx';
import { useValue } from '#ui/use-value.ts';
import { groupTitles } from './book-groups.ts';
import { chapterGroups } from './chapter-groups.ts';
import styles from './shelf.module.css';

interface BookContentsProps {
  readonly book: ClassicBook;
  /** Beside the shelf: it also says what kind of book it is, and leads on to where people stopped. */
  readonly isBeside?: boolean;
}

const open = ({ anchorPrefix }: ClassicChapter) =>
  void openClassicsReader(anchorPrefix, (text) => text('classicsTitle'));

/** What a book holds: hexagrams as figures, everything else by its name. */
export function BookContents({ book, isBeside = false }: BookContentsProps) {
  // Runs once after mounting, so the reader's route is prepared before a chapter is tapped.
  useEffect(() => prepareRoute('classicsReader'), []);
  const text = useText();
  const type = useType();
  const languageTag = useContentTag();
  const read = useValue(useServices().classics.read);
  // Chapters are looked up by a key made from the book's id and their own. As the set is read
  // through useValue, the marks follow when it changes.
  const isRead = (chapter: ClassicChapter) =>
    read.has(chapterKey({ book: book.id, chapter: chapter.id }));
  const byline = [book.author, book.era].map((words) => wordsFor(words, languageTag));
  // False unless the book stands beside the shelf, and then no line for the group is drawn.
  const group = isBeside && groupTitles[book.group];
  // A group needs at least one figure or row, since the id of its first chapter is the key of its
  // section; one with neither would throw here.
  return (
    <>
      {group && (
        <p className={styles.groupTitle} style={type.plain(11.5, { em: 0.2 })}>
          {text(group)}
        </p>
      )}
      <h2 className={styles.bookTitle} style={type.serif(24, { height: 1.3 })}>
        {wordsFor(book.title, languageTag)}
      </h2>
      <p className={styles.faint} style={type.plain(12, { height: 1.5 })}>
        <Facts>{joinTexts(text, byline)}</Facts>
      </p>
      {isBeside && <Continue {...{ book, isRead }} />}
      {chapterGroups(book.chapters).map(({ heading, figures, rows }) => (
        <section key={(figures[0] ?? rows[0])!.id}>
          {heading && (
            <h3 className={styles.heading} style={type.plain(11, { em: 0.2 })}>
              {wordsFor(heading, languageTag)}
            </h3>
          )}
          {figures.length > 0 && (
            <HexagramGrid
              label={wordsFor(book.title, languageTag)}
              chapters={figures}
              isRead={isRead}
            />
          )}
          {rows.length > 0 && (
            <KeyWalk label={wordsFor(book.title, languageTag)} className={styles.rows}>
              {rows.map((chapter, place) => (
                <Pressable
                  key={chapter.id}
                  className={styles.row}
                  testId={`classics-toc-${book.id}/${chapter.id}`}
                  onTap={() => open(chapter)}
                  {...keyStop(place === 0)}
                >
                  <span style={type.serif(15.5, { height: 1.3 })}>
                    {wordsFor(chapter.title, languageTag)}
                  </span>
                  <span className={styles.faint} style={type.plain(11)}>
                    {isRead(chapter) && (
                      <span className={styles.readWord}>
                        {text('libraryFilterRead') + pointBetween}
                      </span>
                    )}
                    {text('passageCount', { count: chapter.paragraphs })}
                  </span>
                </Pressable>
              ))}
            </KeyWalk>
          )}
        </section>
      ))}
    </>
  );
}

interface ChaptersProps {
  readonly isRead: (chapter: ClassicChapter) => boolean;
}

function Continue({ book, isRead }: ChaptersProps & { readonly book: ClassicBook }) {
  const text = useText();
  const type = useType();
  const languageTag = useContentTag();
  // Last in the order of the book, not in time: with the first, second and fifth chapters read, it
  // is the fifth, even if the second was read after it. The button names and opens that chapter
  // itself, not the one that follows.
  const last = book.chapters.findLast(isRead);
  // With nothing read the book starts at its first chapter, and a book without chapters gets no
  // button.
  const chapter = last ?? book.chapters[0];
  if (!chapter) return null;
  return (
    <Pressable
      className={styles.continue}
      style={type.plain(14)}
      testId="classics-wide-read"
      onTap={() => open(chapter)}
    >
      {last
        ? text('readerContinueAt', { chapterTitle: wordsFor(last.title, languageTag) })
        : text('readerReadFromStart')}
    </Pressable>
  );
}

interface HexagramGridProps extends ChaptersProps {
  readonly label: string;
  readonly chapters: readonly ClassicChapter[];
}

function HexagramGrid({ label, chapters, isRead }: HexagramGridProps) {
  const text = useText();
  const type = useType();
  const languageTag = useContentTag();
  const [ref, size] = useSize<HTMLDivElement>();
  // Each column takes 50 pixels, and the last may be 2 short: 398 make 8 columns, 397 only 7.
  // Until the size is known, 300 stand in for it and give 6. The lower bound keeps one column even
  // at no width. The CSS variable and KeyWalk have to get this same number, or the keys would walk
  // a different grid from the one on screen.
  const columns = Math.min(8, Math.max(1, Math.floor(((size?.width ?? 300) + 2) / 50)));
  return (
    <div ref={ref} style={{ '--columns': columns } as React.CSSProperties}>
      <KeyWalk label={label} columns={columns} className={styles.grid}>
        {chapters.map((chapter, place) => {
          // The id has to be four characters followed by the hexagram's number, counted from 1,
          // while the table is indexed from 0: a 12 at the end reads entry 11. Any other form of
          // id finds no entry, and the next line would throw.
          const hexagram = hexagrams[Number(chapter.id.slice(4)) - 1]!;
          // Only simplified Chinese gets the simplified name; readers of every other language see
          // the traditional one.
          const name = languageTag === 'zh-Hans' ? hexagram.name : hexagram.traditionalName;
          // Used as the aria-label, this takes the place of the glyph and name inside the button
          // for screen readers, so it must also say that the chapter was read.
          const title = [
            wordsFor(chapter.title, languageTag),
            isRead(chapter) && text('libraryFilterRead'),
          ];
          // For unread chapters data-read is undefined, not false: React leaves an undefined
          // attribute out, but would write false as text, and a selector for the bare attribute
          // would match that too.
          return (
            <Pressable
              key={chapter.id}
              className={styles.cell}
              data-read={isRead(chapter) || undefined}
              aria-label={joinTexts(text, title)}
              testId={`classics-hex-${hexagram.number}`}
              onTap={() => open(chapter)}
              {...keyStop(place === 0)}
            >
              <HexagramLinesGlyph
                lines={hexagramLines(hexagram.number)}
                width={20}
                height={20}
                thickness={2}
              />
              <span lang="zh" style={type.serif(10.5, { height: 1.1 })}>
                {name}
              </span>
            </Pressable>
          );
        })}
      </KeyWalk>
    </div>
  );
}
