/*
 * Lays out a long scrolling sheet with controls floating over its edges, and a reading pane beside
 * it where the device has room. PaperPage picks the layout and passes its choice to PaperSheet,
 * which shows either a floating header or a larger heading inside the text. Scrolling feeds the
 * look of that header, and the measured height of the foot feeds an empty block that ends the
 * text. useWayBack keeps a short-lived offer whose take has the shape of onWayBack, and the return
 * chip is there only while onWayBack is set.
 */
import {
  type ReactNode,
  type Ref,
  type RefObject,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { useText } from '#l10n/use-text.tsx';
import { classNames } from '#ui/controls/class-names.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import {
  useIsTabletopPosture,
  useIsWideLandscapeView,
  useTabBarMetrics,
} from '#ui/layout/use-device-layout.tsx';
import { AnimatedText } from '#ui/motion/animated-text.tsx';
import readerStyles from '#ui/text/for-readers.module.css';
import { isGlassSmooth, watchGlass } from '#ui/texture/frosted-glass.ts';
import { useValue } from '#ui/use-value.ts';
import { PaperLayer } from './paper-layer.tsx';
import styles from './paper-page.module.css';

interface PaperPageProps {
  readonly title: string;
  /** The part that is being read, named in the title's place. */
  readonly section: string | undefined;
  /**
   * Receives the element that scrolls. PaperScroll is written for this structure: it reads the
   * first child as the column of text and finds the foot by data-paper-foot under the parent, so
   * moving either one breaks its measuring.
   */
  readonly scrollerRef: Ref<HTMLDivElement>;
  readonly onBack: () => void;
  readonly onMore: (() => void) | undefined;
  /** Lies on the paper, below all that is written. */
  readonly shade: ReactNode;
  /** Floats over the lower edge; the paper leaves the room that it takes. */
  readonly foot: ReactNode;
  /** Stands beside the paper where there is room. */
  readonly readingPane: ReactNode;
  /** While there is a way back to where the reader was. */
  readonly onWayBack: (() => void) | undefined;
  readonly children: ReactNode;
}

/** A long sheet to read, with what floats over its edges. */
export function PaperPage({ readingPane, ...sheet }: PaperPageProps) {
  const isTabletop = useIsTabletopPosture();
  const isWide = useIsWideLandscapeView();
  // One answer drives both the split and the sheet, so they cannot disagree. In a pane the sheet
  // drops its header, and with it the back button, which the reading pane brings itself; the
  // options button moves next to the heading.
  const isInPane = isTabletop || isWide;
  return (
    <AdaptiveSplit
      kind="reading"
      first={readingPane}
      second={<PaperSheet {...sheet} isInPane={isInPane} />}
      isAlone={!isInPane}
    />
  );
}

interface PaperSheetProps extends Omit<PaperPageProps, 'readingPane'> {
  readonly isInPane: boolean;
}

function PaperSheet(props: PaperSheetProps) {
  const { title, section, scrollerRef, onBack, onMore, onWayBack, isInPane, children } = props;
  const { shade, foot } = props;
  const type = useType();
  const { sideInset } = useTabBarMetrics();
  const [isScrolled, setScrolled] = useState(false);
  // The foot's element is rendered even when there is no foot to show, because the return chip can
  // appear in it alone and useRoomFor needs something to measure.
  const footRef = useRef<HTMLDivElement>(null);
  const roomRef = useRef<HTMLDivElement>(null);
  useRoomFor(footRef, roomRef);
  return (
    <div
      className={classNames(styles.sheet, isInPane && styles.inPane)}
      style={{ '--side': `${sideInset}px` } as React.CSSProperties}
    >
      {shade && (
        <PaperLayer kind="shade" className={styles.shade}>
          {shade}
        </PaperLayer>
      )}
      {!isInPane && <PaperHeader {...{ onBack, onMore, isScrolled }} title={section ?? title} />}
      <div
        ref={scrollerRef}
        className={styles.scroller}
        data-testid="paper-scroll"
        onScroll={({ currentTarget }) => {
          // Half a pixel still counts as the top: at 0.4 the header keeps its resting look, at 1
          // it changes. Further scrolling with the same answer leaves the state as it is.
          setScrolled(currentTarget.scrollTop > 0.5);
          watchGlass();
        }}
      >
        <div className={styles.column}>
          <div className={isInPane ? styles.paneHead : undefined}>
            <h1
              className={isInPane ? styles.paneTitle : readerStyles.forReaders}
              style={isInPane ? type.plain(22, { height: 1.2 }) : undefined}
              data-first-focus
            >
              {title}
            </h1>
            {isInPane && onMore && <MoreButton onTap={onMore} />}
          </div>
          {children}
          <div ref={roomRef} />
        </div>
      </div>
      {foot && <PaperLayer kind="shade" className={styles.footShade} />}
      <div ref={footRef} className={styles.foot} data-paper-foot>
        <ReturnChip onTap={onWayBack} />
        {foot && <PaperLayer kind="foot">{foot}</PaperLayer>}
      </div>
    </div>
  );
}

/** Lets the paper end above what floats over its edge, however high that is. */
function useRoomFor(foot: RefObject<HTMLElement | null>, room: RefObject<HTMLElement | null>) {
  // A ResizeObserver also reports once when it starts to observe, so the first height needs no
  // separate measuring. A foot 84 pixels high gives the empty block 84 pixels, and the last line
  // can then scroll clear of it. Both elements must be rendered whenever this hook is used, since
  // the refs are read without a check.
  useLayoutEffect(() => {
    const observer = new ResizeObserver(() => {
      room.current!.style.blockSize = `${foot.current!.offsetHeight}px`;
    });
    observer.observe(foot.current!);
    return () => observer.disconnect();
  }, [foot, room]);
}

function MoreButton({ onTap }: { readonly onTap: () => void }) {
  const text = useText();
  return (
    <Pressable
      className={styles.more}
      aria-label={text('askOptions')}
      testId="paper-more"
      onTap={onTap}
    >
      <Icon name="more" size={22} />
    </Pressable>
  );
}

interface PaperHeaderProps extends Pick<PaperPageProps, 'title' | 'onBack' | 'onMore'> {
  readonly isScrolled: boolean;
}

function PaperHeader({ title, isScrolled, onBack, onMore }: PaperHeaderProps) {
  const text = useText();
  const type = useType();
  // A change of this value renders the header again; while it is false, data-plain is set so that
  // the style sheet can tell the two looks apart.
  const isSmooth = useValue(isGlassSmooth);
  return (
    <PaperLayer kind="header" className={styles.headerPlace}>
      <div
        className={styles.header}
        data-scrolled={isScrolled || undefined}
        data-plain={!isSmooth || undefined}
        data-testid="paper-header"
      >
        <Pressable
          className={styles.back}
          style={type.plain(13)}
          testId="paper-back"
          onTap={onBack}
        >
          <Icon name="back" size={16} />
          {text('backAction')}
        </Pressable>
        <div className={styles.title} aria-hidden="true" data-testid="paper-header-title">
          <AnimatedText
            text={title}
            alignment="center center"
            slide={0}
            inMs={160}
            outMs={160}
            maxLines={1}
            style={type.plain(13, { height: 1.2, em: 0.12 })}
          />
        </div>
        {onMore && <MoreButton onTap={onMore} />}
      </div>
    </PaperLayer>
  );
}

const wayBackMs = 4000;

function ReturnChip({ onTap }: { readonly onTap: (() => void) | undefined }) {
  const text = useText();
  const type = useType();
  const isSmooth = useValue(isGlassSmooth);
  // This return has to stay below the hooks: the offer comes and goes while the chip stays
  // mounted, and React needs the same hooks on every render.
  if (!onTap) return null;
  return (
    <Pressable
      className={styles.return}
      style={type.plain(12, { em: 0.06 })}
      radius={16}
      data-plain={!isSmooth || undefined}
      testId="paper-return"
      onTap={onTap}
    >
      {text('askBackToPlace')}
      <span aria-hidden="true"> ↓</span>
    </Pressable>
  );
}

/** A place to go back to, for four seconds. */
export function useWayBack() {
  // The function is wrapped in an object because React would call a bare function as a state
  // updater. The wrapper is also new for each offer, so offering the same function twice starts
  // the time afresh.
  const [wayBack, setWayBack] = useState<{ readonly go: () => void }>();
  useEffect(() => {
    if (!wayBack) return;
    // A newer offer, a taken one or an unmount clears this timer first, so an old timer cannot end
    // a later offer early.
    const timer = setTimeout(() => setWayBack(undefined), wayBackMs);
    return () => clearTimeout(timer);
  }, [wayBack]);
  return {
    offer: (go: () => void) => setWayBack({ go }),
    take:
      wayBack &&
      (() => {
        // The offer is withdrawn before going, so if going makes a new offer, that one is set last
        // and stays.
        setWayBack(undefined);
        wayBack.go();
      }),
  };
}
