import { type ReactNode, type RefObject, useLayoutEffect, useRef, useState } from 'react';
import type { ClassicPlace } from '#backend/classics/classics-library.ts';
import { type ClassicChapterText, wordsFor } from '#backend/classics/classics-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import type { ClassicsDrawerArgs } from '#services/classics-args.ts';
import { useType } from '#ui/controls/use-type.ts';
import { useFollowed } from '#ui/motion/use-followed.ts';
import unseenStyles from '#ui/text/for-readers.module.css';
import { ChapterText } from '../reader/chapter-text.tsx';
import { Notices } from '../reader/notices.tsx';
import readerStyles from '../reader/reader.module.css';
import { ReaderTools } from '../reader/reader-tools.tsx';
import { useChapter } from '../reader/use-chapter.tsx';
import { useChapterReading } from '../reader/use-chapter-reading.ts';
import { useClassicPlace } from '../reader/use-classic-place.ts';
import type { ArrivalTop } from '../reader/use-reading-place.ts';
import { useColumnChoice } from '../vertical/use-column-choice.ts';
import styles from './drawer.module.css';
import { useDrawerMotion } from './drawer-frame.tsx';
import { DrawerHeader } from './drawer-header.tsx';

/** A passage of the old texts, in sight of what quotes it. */
export function ClassicsDrawer({ anchor, title, backToSign }: ClassicsDrawerArgs) {
  // Undefined until the search has answered; a place without a chapter means that the anchor was
  // not found.
  const place = useClassicPlace(anchor);
  return (
    <>
      <DrawerHeader title={title} backToSign={backToSign} />
      {place?.chapter !== undefined ? (
        <Passage place={place} />
      ) : (
        <UnknownPassage isSearched={place !== undefined} />
      )}
    </>
  );
}

/**
 * Stays blank while the search runs, so the notice doesn't flash up before a passage that is
 * found.
 */
function UnknownPassage({ isSearched }: { readonly isSearched: boolean }) {
  const text = useText();
  const type = useType();
  const scroller = useRef<HTMLDivElement>(null);
  return (
    <TextScroller scroller={scroller}>
      {isSearched && (
        <p className={readerStyles.notice} style={type.plain(14, { height: 1.6 })}>
          {text('readerPassageNeedsUpdate')}
        </p>
      )}
    </TextScroller>
  );
}

function Passage({ place }: { readonly place: ClassicPlace }) {
  const { chapter, standIn, ways } = useChapter(place);
  const scroller = useRef<HTMLDivElement>(null);
  // Chapter is a component of its own because its hooks need a loaded text and hooks can't be
  // called conditionally.
  if (chapter) return <Chapter {...{ place, chapter, ways }} />;
  return <TextScroller scroller={scroller}>{standIn}</TextScroller>;
}

/** Below the header and a little of what comes before; in low windows there is no room for that. */
const topOfLines: ArrivalTop = (height) => Math.min(186, 0.35 * height);
/**
 * The cap holds from a height of about 394; at 300 the passage arrives at 0.35 * 300 = 105.
 */
const topOfColumns: ArrivalTop = (height) => Math.min(138, 0.35 * height);

interface ChapterProps {
  readonly place: ClassicPlace;
  readonly chapter: ClassicChapterText;
  readonly ways: ReactNode;
}

function Chapter({ place, chapter, ways }: ChapterProps) {
  const type = useType();
  const motion = useDrawerMotion();
  const scroller = useRef<HTMLDivElement>(null);
  const { metrics } = useColumnChoice(true);
  // Chosen once on mounting and kept, so a later switch between lines and columns doesn't change
  // where the passage arrives. The outer arrow is the initialiser; without it React would call the
  // chosen function itself.
  const [arrivalTop] = useState(() => (metrics ? topOfColumns : topOfLines));
  const options = { place, chapter, scroller, arrivalTop, isInDrawer: true };
  const reading = useChapterReading(options);
  const { shown, columns, layoutSwitch, isMissing } = reading;
  // Fades as the drawer grows: at an expansion of 0.25 the opacity is 0.75. It is written straight
  // to the element, so following the motion needs no render.
  const veil = useFollowed<HTMLDivElement>([motion.offset], ({ style }) => {
    style.opacity = `${1 - motion.expansion}`;
  });
  return (
    <TextScroller scroller={scroller} isFading={layoutSwitch.isFading}>
      <h2
        // On a page of columns it stands in the first one.
        className={metrics ? unseenStyles.forReaders : readerStyles.title}
        style={type.display(26, { height: 1.3 })}
      >
        {wordsFor(chapter.title, shown.languageTag)}
      </h2>
      <Notices {...{ chapter, columns, isMissing }} />
      <div className={styles.tools}>
        <ReaderTools reading={reading} />
      </div>
      <div className={styles.passages}>
        <ChapterText metrics={metrics} {...shown} />
        {shown.marked.length > 0 && <div ref={veil} className={styles.veil} />}
      </div>
      {ways}
    </TextScroller>
  );
}

interface TextScrollerProps {
  readonly scroller: RefObject<HTMLDivElement | null>;
  readonly isFading?: boolean;
  readonly children: ReactNode;
}

function TextScroller({ scroller, isFading, children }: TextScrollerProps) {
  const motion = useDrawerMotion();
  useLayoutEffect(() => {
    motion.text = scroller.current;
    return () => {
      motion.text = null;
    };
  }, [motion, scroller]);
  return (
    <div
      ref={scroller}
      className={styles.text}
      data-fading={isFading || undefined}
      data-testid="classics-drawer-text"
    >
      <article className={styles.column}>{children}</article>
    </div>
  );
}
