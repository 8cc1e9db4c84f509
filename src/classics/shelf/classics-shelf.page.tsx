/*
 * Shows the catalogue of old texts as a shelf of spines and the contents of one chosen book.
 * Catalogue and marks are loaded when the shelf opens, and the spines wait for both. The id in
 * drawnOut is the one shared state: taps on spines set it, and both layouts derive the open book
 * from it. A wide window puts the contents in a second pane beside the shelf; a narrow one raises
 * them on a sheet, which has to be closed before the page itself can be left.
 */
import { type ReactNode, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { ClassicBook } from '#backend/classics/classics-texts.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import type { ClassicsShelfArgs } from '#services/classics-args.ts';
import { useServices } from '#services/use-services.ts';
import { KeyWalk } from '#ui/controls/key-walk.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import { placeOf, returnFocus } from '#ui/pages/focus.ts';
import { useLeaveGuard } from '#ui/pages/layer-host.tsx';
import { Facts } from '#ui/text/facts.tsx';
import { useRetry } from '#ui/use-retry.ts';
import { useValue } from '#ui/use-value.ts';
import { BackLink } from '../back-link.tsx';
import { useIsWide } from '../use-is-wide.ts';
import { BookContents } from './book-contents.tsx';
import { booksByGroup } from './book-groups.ts';
import styles from './shelf.module.css';
import { Spine } from './spine.tsx';

/** The old texts by their spines. The one that is drawn out shows what it holds. */
export default function ClassicsShelf({ book }: ClassicsShelfArgs) {
  const { classics } = useServices();
  const catalogue = useValue(classics.catalogue.current);
  const [hasFailed, setFailed] = useState(false);
  const [hasMarks, setHasMarks] = useState(false);
  // The argument only seeds the state. A different book passed in later does not move the shelf,
  // because React reads an initial value once.
  const [drawnOut, setDrawnOut] = useState(book);
  const isWide = useIsWide();

  // Derived and not stored, so it follows the window: a book chosen in two panes turns into an
  // open sheet as soon as the window gets narrow.
  const isSheetOpen = !isWide && drawnOut !== undefined;
  useLeaveGuard(
    useCallback(() => {
      // The first attempt to leave puts the book back and answers false; the next one finds no
      // sheet and answers true. The callback depends on isSheetOpen, since an older one would
      // answer for a state that has passed.
      if (isSheetOpen) setDrawnOut(undefined);
      return !isSheetOpen;
    }, [isSheetOpen]),
  );

  const load = () => {
    // Clears the last failure first, so that the message and its button go away while a new
    // attempt runs.
    setFailed(false);
    void classics.catalogue.load().then((loaded) => setFailed(!loaded));
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the shelf opens
  useEffect(() => {
    // The two loads run side by side and may end in either order, because the books below wait for
    // both results.
    load();
    void classics.loadMarks().then(() => setHasMarks(true));
  }, [classics]);

  // A failure counts only as long as there is no catalogue. One that is already there stays in use
  // and needs no further attempt.
  useRetry(hasFailed && !catalogue, load);

  const putBack = () => setDrawnOut(undefined);
  // Stays empty until the marks are there too, so spines do not appear first and get their ribbons
  // and tags afterwards. The head takes its count straight from the catalogue and may show it
  // earlier.
  const books = (hasMarks && catalogue?.books) || [];
  // Undefined for an id that the catalogue does not have, and for every id while the books are
  // still empty; the sheet then stays down.
  const shown = books.find(({ id }) => id === drawnOut);
  const head = <Head count={catalogue?.books.length} hasFailed={hasFailed} onRetry={load} />;
  if (isWide && books.length > 0) {
    // The second pane is never empty: with nothing drawn out it shows the first book, which exists
    // because the length was checked. drawnOut itself stays undefined, so narrowing the window
    // then opens no sheet. The pane is keyed by the book's id, so another book gets a new scroller
    // instead of the old scroll position.
    const open = shown ?? books[0]!;
    return (
      <AdaptiveSplit
        kind="list"
        first={
          <Scroller testId="classics-wide-shelf">
            {head}
            <Spines books={books} drawnOut={open.id} scale={0.65} onTap={setDrawnOut} />
            <MarksLegend />
          </Scroller>
        }
        second={
          <Scroller key={open.id} testId={`classics-wide-detail-${open.id}`}>
            <BookContents book={open} isBeside />
          </Scroller>
        }
      />
    );
  }
  // Also taken by a wide window that has no books yet, so the head with its failure message and
  // retry button is there in either case. Here a second tap on the drawn-out spine puts it back,
  // whereas in two panes it changes nothing.
  return (
    <>
      <Scroller>
        {shown && <Beside onTap={putBack} />}
        {head}
        <Spines
          books={books}
          drawnOut={drawnOut}
          onTap={(id) => setDrawnOut(id === drawnOut ? undefined : id)}
        />
        <Groups books={books} />
        {books.length > 0 && <MarksLegend />}
      </Scroller>
      <ContentsSheet book={shown} onClose={putBack} />
    </>
  );
}

/** Around the spines: a tap there puts the book back. */
function Beside({ onTap }: { readonly onTap: () => void }) {
  // Meant for pointers: the negative tabIndex keeps this button out of the tab order. It stands
  // before the head and the spines in the markup.
  const text = useText();
  return (
    <button
      type="button"
      className={styles.beside}
      aria-label={text('classicsCollapse')}
      tabIndex={-1}
      data-testid="classics-shelf-beside"
      onClick={onTap}
    />
  );
}

function Scroller({
  children,
  testId,
}: {
  readonly children: ReactNode;
  readonly testId?: string;
}) {
  return (
    <div className={styles.scroller} data-testid={testId}>
      <div className={styles.column}>{children}</div>
    </div>
  );
}

interface HeadProps {
  /** Unknown until the catalogue is there. */
  readonly count: number | undefined;
  /**
   * Shown only while the count is unknown; a known count wins over a failure.
   */
  readonly hasFailed: boolean;
  readonly onRetry: () => void;
}

/**
 * Has three states below the title: the number of works, the failure with its button, or nothing
 * at all while the first load is still running.
 */
function Head({ count, hasFailed, onRetry }: HeadProps) {
  const text = useText();
  const type = useType();
  return (
    <>
      <BackLink label={(words) => words('libraryTitle')} testId="classics-shelf-back" />
      <h1 className={styles.title} style={type.display(32, { height: 1.25 })}>
        {text('classicsTitle')}
      </h1>
      <div className={styles.faint} style={type.plain(12.5, { height: 1.5 })}>
        {count !== undefined && text('classicsWorksCount', { workCount: count })}
        {count === undefined && hasFailed && (
          <>
            <p role="alert">{text('classicsLoadFailed')}</p>
            <Pressable
              className={styles.retry}
              style={type.plain(14)}
              testId="classics-shelf-retry"
              onTap={onRetry}
            >
              {text('tryAgainButton')}
            </Pressable>
          </>
        )}
      </div>
    </>
  );
}

interface SpinesProps {
  readonly books: readonly ClassicBook[];
  readonly drawnOut: string | undefined;
  /**
   * Given by the two-pane shelf alone. Besides the size it decides two more things: with a scale
   * the groups get their headings, and without one the other spines are dimmed when a book is
   * drawn out.
   */
  readonly scale?: number;
  readonly onTap: (id: string) => void;
}

function Spines({ books, drawnOut, scale, onTap }: SpinesProps) {
  const text = useText();
  const { classics, zone } = useServices();
  // Keys of what was read begin with the book's id and a slash. The slash belongs to the
  // comparison: without it a book "li" would count as read because of a key such as "liji/1".
  const read = useValue(classics.read);
  const cited = useValue(classics.cited);
  const type = useType();
  // Exactly one spine is the stop for the keyboard: the drawn-out one, or the first where none is
  // drawn out or its id is unknown. It is compared by identity below, so it has to come from the
  // same array.
  const stop = books.find(({ id }) => id === drawnOut) ?? books[0];
  return (
    <KeyWalk label={text('classicsTitle')} columns={books.length} className={styles.spines}>
      {booksByGroup(books).map(({ title, books: ofGroup }) => (
        <div key={ofGroup[0]!.id} className={styles.group}>
          {scale !== undefined && title && (
            <h2 className={styles.groupTitle} style={type.plain(11.5, { em: 0.2 })}>
              {text(title)}
            </h2>
          )}
          {ofGroup.map((book) => (
            <Spine
              key={book.id}
              {...{ book, scale }}
              isRead={[...read].some((key) => key.startsWith(`${book.id}/`))}
              isCited={zone !== 'cn' && cited.has(book.id)}
              isDrawnOut={book.id === drawnOut}
              isDimmed={scale === undefined && drawnOut !== undefined && book.id !== drawnOut}
              isStop={book === stop}
              onTap={() => onTap(book.id)}
            />
          ))}
        </div>
      ))}
    </KeyWalk>
  );
}

/** What kinds of books there are. */
function Groups({ books }: { readonly books: readonly ClassicBook[] }) {
  const text = useText();
  const type = useType();
  // Each kind is named once however many books it has, since the grouping gives one entry per
  // kind. A kind without a title yields undefined instead of a text.
  const titles = booksByGroup(books).map(({ title }) => title && text(title));
  return (
    <p className={styles.faint} style={type.plain(10.5, { height: 1.5 })}>
      <Facts>{joinTexts(text, titles)}</Facts>
    </p>
  );
}

/** What the tag and the ribbon on a spine say; where nobody is answered there is no tag. */
function MarksLegend() {
  const { zone } = useServices();
  const text = useText();
  const type = useType();
  if (zone === 'cn') return null;
  return (
    <p className={styles.faint} style={type.plain(10.5, { height: 1.5 })}>
      {text('classicsMarksLegend')}
    </p>
  );
}

interface ContentsSheetProps {
  readonly book: ClassicBook | undefined;
  readonly onClose: () => void;
}

/** Comes up over the lower half of the shelf, and keeps its book while it leaves. */
function ContentsSheet({ book, onClose }: ContentsSheetProps) {
  const text = useText();
  const type = useType();
  // The book shown last. When the prop becomes undefined this one stays, so the sheet still has
  // its contents while it goes down.
  const [last, setLast] = useState(book);
  // Setting state while rendering makes React render again at once, before anything is painted
  // with the old book. The comparison ends this after one extra round.
  if (book && book !== last) setLast(book);

  const sheet = useRef<HTMLDivElement>(null);
  // Runs before the browser paints, when focus is still where the reader opened the book. The
  // cleanup gives focus back when the book changes, is put back, or the shelf goes away.
  useLayoutEffect(() => {
    if (!book) return;
    // Both are taken now because the cleanup runs later, when the ref may already be empty and
    // focus may be inside the sheet.
    const [leaving, spine] = [sheet.current!, placeOf(document.activeElement)];
    return () => returnFocus(leaving, spine);
  }, [book]);
  // The sheet stays mounted when closed, so inert is needed to keep its buttons from focus and
  // taps. A false data attribute would be written out as "false", hence undefined, which removes
  // it.
  return (
    <div
      ref={sheet}
      className={styles.sheet}
      data-open={book !== undefined || undefined}
      inert={!book}
      data-testid={book && 'classics-catalog'}
    >
      <Pressable
        className={styles.close}
        style={type.plain(12)}
        testId="classics-catalog-close"
        onTap={onClose}
      >
        {text('classicsCollapse')}
      </Pressable>
      {last && <BookContents key={last.id} book={last} />}
    </div>
  );
}
