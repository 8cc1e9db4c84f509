/*
 * Stands in for a chapter with the line statements of its hexagram, taken from tables and a text
 * set instead of the library. The number in the chapter's name picks the hexagram; if that or its
 * statements are missing, a failure message shows instead. Either way people can retry or open a
 * chapter that is on the device.
 */
import { useEffect, useState } from 'react';
import type { ClassicPlace, ListedChapter } from '#backend/classics/classics-library.ts';
import { useText } from '#l10n/use-text.tsx';
import { useTextSet } from '#l10n/use-text-set.ts';
import { useServices } from '#services/use-services.ts';
import { hexagrams } from '#signs/tables/hexagrams.ts';
import { lineStatementText } from '#signs/tables/line-statements.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ChapterRows } from './chapter-rows.tsx';
import styles from './reader.module.css';

/** What came with the app: of each hexagram its six lines. */
export function OfflineEdition({
  place,
  onRetry,
}: {
  readonly place: ClassicPlace;
  readonly onRetry: () => void;
}) {
  const text = useText();
  const type = useType();
  const lines = useTextSet('lines');
  // "hex-12" gives 12 and so the entry at index 11. Another kind of name gives NaN, "hex-0" gives
  // index -1, and both leave `hexagram` undefined.
  const number = Number(/^hex-(\d+)$/.exec(place.chapter)?.[1]);
  const hexagram = hexagrams[number - 1];
  const statements = [1, 2, 3, 4, 5, 6].map((line) =>
    lines && hexagram ? lineStatementText(lines, hexagram, line) : '',
  );
  // One statement with words in it is enough; six empty strings count as nothing known.
  const isKnown = hexagram && statements.some(Boolean);
  return (
    <>
      <h1 className={styles.title} style={type.display(26)}>
        {hexagram?.traditionalName}
      </h1>
      <p className={styles.notice} style={type.plain(13, { height: 1.6 })}>
        {text(isKnown ? 'classicsOfflineEdition' : 'readerLoadFailed')}
      </p>
      {isKnown &&
        statements.map((statement, place) => (
          <p
            key={place}
            className={styles.statement}
            dir="auto"
            style={type.serif(16, { height: 1.8 })}
          >
            {statement}
          </p>
        ))}
      <Pressable
        className={styles.action}
        style={type.plain(14)}
        testId="classics-retry"
        onTap={onRetry}
      >
        {text('tryAgainButton')}
      </Pressable>
      <ChapterRows title={text('libraryOnDevice')} chapters={useChaptersOnDevice()} />
    </>
  );
}

/**
 * Empty until the answer comes, and still empty if it fails. It is called within the markup above,
 * so an early return before that would change the order of hooks.
 */
function useChaptersOnDevice(): readonly ListedChapter[] {
  const { classics } = useServices();
  const [chapters, setChapters] = useState<readonly ListedChapter[]>([]);
  useEffect(() => {
    // A device that can't tell has none.
    classics.chaptersOnDevice().then(setChapters, () => {});
  }, [classics]);
  return chapters;
}
