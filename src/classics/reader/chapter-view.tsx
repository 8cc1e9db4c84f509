import { type ReactNode, type RefObject, useEffect, useRef } from 'react';
import type { ClassicPlace } from '#backend/classics/classics-library.ts';
import type { ClassicChapterText } from '#backend/classics/classics-texts.ts';
import { useServices } from '#services/use-services.ts';
import { useValue } from '#ui/use-value.ts';
import { LeafChapter } from '../vertical/leaf-chapter.tsx';
import { PageGrain } from './page-grain.tsx';
import styles from './reader.module.css';
import { ScrolledChapter } from './scrolled-chapter.tsx';
import { useChapter } from './use-chapter.tsx';
import { useChapterReading } from './use-chapter-reading.ts';

interface ChapterViewProps {
  readonly place: ClassicPlace;
  readonly back: ReactNode;
  readonly onChapter: (chapter: string) => void;
  readonly chaptersTop: RefObject<number | undefined>;
  /** People came from the chapter before, and go on where it begins. */
  readonly isReadOn: boolean;
}

export function ChapterView(props: ChapterViewProps) {
  const { chapter, standIn, ways } = useChapter(props.place);
  if (chapter) return <Chapter {...props} {...{ chapter, ways }} />;
  return (
    <div className={styles.scroller}>
      <div className={styles.column}>
        {props.back}
        {standIn}
      </div>
    </div>
  );
}

interface ChapterProps extends ChapterViewProps {
  readonly chapter: ClassicChapterText;
  readonly ways: ReactNode;
}

function Chapter(props: ChapterProps) {
  const { place, back, onChapter, isReadOn, chaptersTop, chapter, ways } = props;
  const { classics } = useServices();
  const scroller = useRef<HTMLDivElement>(null);
  const title = useRef<HTMLHeadingElement>(null);
  const reading = useChapterReading({ place, chapter, scroller });
  useEffect(() => {
    // Whichever layout is shown must have attached the title's ref by now, or this throws. Focus
    // alone would scroll the title into view; preventScroll leaves the page where it is.
    if (isReadOn) title.current!.focus({ preventScroll: true });
  }, [isReadOn]);

  // Until the catalogue has a value, book is undefined, and the layouts must do without it.
  const books = useValue(classics.catalogue.current)?.allBooks;
  const book = books?.find(({ id }) => id === place.book);
  const frame = { reading, scroller, title, back, book, onChapter, chaptersTop, ways };
  // Leaves need both: measures without isLeaves still give the scrolled page.
  const { metrics, isLeaves } = reading.columns;
  return (
    <>
      {metrics && isLeaves ? (
        <LeafChapter {...frame} metrics={metrics} />
      ) : (
        <ScrolledChapter {...frame} />
      )}
      <PageGrain />
    </>
  );
}
