import { type ReactNode, useEffect, useState } from 'react';
import type { ListedChapter } from '#backend/classics/classics-library.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ChapterRows } from './chapter-rows.tsx';
import styles from './reader.module.css';

/** Where a chapter couldn't be had: to ask for it again, or to read what is on the device. */
export function OfflineWays({ onRetry }: { readonly onRetry: () => void }) {
  const text = useText();
  const type = useType();
  return (
    <>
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

/** In place of a chapter of which nothing is at hand. */
export function LoadFailed({ ways }: { readonly ways: ReactNode }) {
  const text = useText();
  const type = useType();
  return (
    <>
      <p className={styles.notice} role="alert" style={type.plain(13, { height: 1.6 })}>
        {text('readerLoadFailed')}
      </p>
      {ways}
    </>
  );
}

function useChaptersOnDevice(): readonly ListedChapter[] {
  const { classics } = useServices();
  const [chapters, setChapters] = useState<readonly ListedChapter[]>([]);
  useEffect(() => {
    // A device that can't tell has none.
    classics.chaptersOnDevice().then(setChapters, () => {});
  }, [classics]);
  return chapters;
}
