import { type ReactNode, useEffect, useState } from 'react';
import type { ClassicPlace } from '#backend/classics/classics-library.ts';
import {
  type ClassicChapterText,
  chapterLanguages,
  wordsFor,
} from '#backend/classics/classics-texts.ts';
import { useContentTag, useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { useType } from '#ui/controls/use-type.ts';
import { useRetry } from '#ui/use-retry.ts';
import { useValue } from '#ui/use-value.ts';
import { useBuiltinChapter } from './builtin-chapter.ts';
import { LoadFailed, OfflineWays } from './offline-ways.tsx';
import styles from './reader.module.css';

interface Loading {
  readonly chapter: ClassicChapterText | undefined;
  /** What there is to see until the chapter comes. */
  readonly standIn: ReactNode;
  /** What else one can do where only a part of the chapter is at hand. */
  readonly ways: ReactNode;
}

/** Loads a chapter, and follows the host when it has a newer one. */
export function useChapter(place: ClassicPlace): Loading {
  const { classics } = useServices();
  const [service] = useState(() => classics.chapter(place));
  const chapter = useTranslated(useValue(service.current));
  const [hasFailed, setFailed] = useState(false);
  const load = () => {
    setFailed(false);
    void service.load().then((loaded) => setFailed(!loaded));
  };
  useEffect(load, [service]);
  const isOffline = hasFailed && !chapter;
  // What is read meanwhile stays until then.
  useRetry(isOffline, () => void service.load());
  const builtin = useBuiltinChapter(place, isOffline);
  const ways = isOffline && <OfflineWays onRetry={load} />;
  const standIn = isOffline ? <LoadFailed ways={ways} /> : <LoadingNotice place={place} />;
  return { chapter: chapter ?? builtin, standIn, ways };
}

/** Where the reader's language has a file of its own, the chapter comes together with it. */
function useTranslated(chapter: ClassicChapterText | undefined): ClassicChapterText | undefined {
  const { classics } = useServices();
  const languageTag = useContentTag();
  const [shown, setShown] = useState<ClassicChapterText>();
  const isWhole = chapterLanguages.includes(languageTag);
  useEffect(() => {
    if (!chapter) return;
    if (isWhole) return setShown(chapter);
    let isWanted = true;
    void classics.translated(chapter, languageTag).then((translated) => {
      if (isWanted) setShown(translated);
    });
    return () => {
      isWanted = false;
    };
  }, [classics, chapter, languageTag, isWhole]);
  return isWhole ? chapter : shown;
}

/** Ruled paper over which a drop of ink wanders; what it waits for is said when it takes long. */
function LoadingNotice({ place }: { readonly place: ClassicPlace }) {
  const text = useText();
  const type = useType();
  const books = useValue(useServices().classics.catalogue.current)?.allBooks;
  const book = books?.find(({ id }) => id === place.book);
  const chapter = book?.chapters.find(({ id }) => id === place.chapter);
  const title = wordsFor(chapter?.title, useContentTag());
  return (
    <>
      <p className={styles.loading} style={type.plain(13, { height: 1.6 })}>
        {title && text('readerLoadingTitle', { title })}
      </p>
      <div className={styles.waiting}>
        <span className={styles.inkSpot} />
      </div>
    </>
  );
}
