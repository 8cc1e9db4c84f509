/*
 * Finds the place that an anchor points to and shows its chapter, or what can be done without one.
 * While there is no place, the way back stands alone. A place with a book but no chapter is passed
 * on to the shelf; one with neither gets a message and, if the catalogue knows the book, its
 * chapters. Reading on replaces the place in state, without a new route.
 */
import { useEffect, useRef, useState } from 'react';
import type { ClassicPlace } from '#backend/classics/classics-library.ts';
import { useText } from '#l10n/use-text.tsx';
import type { ReaderArgs } from '#services/classics-args.ts';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { useType } from '#ui/controls/use-type.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { useValue } from '#ui/use-value.ts';
import { BackLink } from '../back-link.tsx';
import { ChapterRows } from './chapter-rows.tsx';
import { ChapterView } from './chapter-view.tsx';
import styles from './reader.module.css';
import { useClassicPlace } from './use-classic-place.ts';

/** The old texts at a passage; from there one can read on. */
export default function ReaderPage({ anchor, backLabel = '' }: ReaderArgs) {
  const { classics } = useServices();
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const found = useClassicPlace(anchor);
  const [next, setNext] = useState<ClassicPlace>();
  // Held here because `ChapterView` has a key made of book and chapter and starts afresh with
  // each; a ref inside it would be lost.
  const chaptersTop = useRef<number>(undefined);
  // Once someone has read on, their choice outweighs what the anchor led to.
  const place = next ?? found;
  // Set only for a place without a chapter, so the effect below stays idle while a chapter is
  // shown.
  const book = place?.chapter === undefined ? place?.book : undefined;
  useEffect(() => {
    if (book !== undefined) void openRoute('classicsShelf', { book }, { replaces: layer });
  }, [book, layer]);

  const books = useValue(classics.catalogue.current)?.allBooks;
  // The part before the first dot is taken as the book's id: "a.b.c" looks for "a".
  const named = books?.find(({ id }) => id === anchor.split('.')[0]);
  const back = <BackLink label={backLabel} testId="classics-page-back" />;
  // A place set by `onChapter` has no anchor and so counts as reading on.
  if (place?.chapter !== undefined)
    return (
      <ChapterView
        key={`${place.book}/${place.chapter}`}
        place={place}
        back={back}
        chaptersTop={chaptersTop}
        isReadOn={place.anchor === undefined}
        onChapter={(chapter) => setNext({ book: place.book, chapter })}
      />
    );
  return (
    // Who comes by a link would see a frame around the way back until there is a title.
    <div className={styles.scroller} data-first-focus={!place || undefined}>
      <div className={styles.column}>
        {back}
        {place && book === undefined && (
          <>
            <h1 className={styles.notice} style={type.plain(14, { height: 1.6 })}>
              {text(books ? 'readerPassageNeedsUpdate' : 'readerLoadFailed')}
            </h1>
            {named && (
              <ChapterRows chapters={named.chapters.map((chapter) => ({ book: named, chapter }))} />
            )}
          </>
        )}
      </div>
    </div>
  );
}
