import {
  type CSSProperties,
  type ReactNode,
  type RefObject,
  useDeferredValue,
  useEffect,
  useLayoutEffect,
  useRef,
} from 'react';
import { clamp, lerp } from '#base/numbers.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { BackButton } from '#ui/controls/icon-button.tsx';
import fadeStyles from '#ui/layout/top-fade.module.css';
import { useIsTabletopPosture } from '#ui/layout/use-device-layout.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useIsSplit } from '../use-is-split.ts';
import { FigureSplit } from './figure-split.tsx';
import styles from './volume-frame.module.css';

/** Somebody wants to see what stands below the ring, at once: once. */
export interface DetailsWish {
  readonly isOpen: boolean;
  readonly onDone: () => void;
}

interface VolumeFrameProps {
  /** The title and the way to the other volumes. */
  readonly header: ReactNode;
  /** The ring, drawn for the side of a square. */
  readonly figure: (side: number) => ReactNode;
  /** What stands below the ring. */
  readonly content: ReactNode;
  /** Beside the ring, where there is room: it ends in the content. */
  readonly detail: (tail: ReactNode) => ReactNode;
  readonly wish: DetailsWish;
}

export const useIsVolumeSplit = (): boolean => {
  const isTabletop = useIsTabletopPosture();
  return useIsSplit() || isTabletop;
};

/** A volume of the atlas: its ring, and below or beside it all that one can look up. */
export function AtlasVolumeFrame(props: VolumeFrameProps) {
  const isTabletop = useIsTabletopPosture();
  const isSplit = useIsVolumeSplit();
  // Nobody sees it before the page has come in, unless that begins with it.
  const hasContent = useDeferredValue(true, props.wish.isOpen);
  // A phone that was turned on its side comes back to where its owner was reading.
  const scrolled = useRef(0);
  if (!isSplit) return <ScrolledVolume {...props} {...{ hasContent, scrolled }} />;
  const { header, figure, content, detail } = props;
  return (
    <FigureSplit header={!isTabletop && header} figure={figure}>
      {isTabletop ? (
        <div className={styles.below}>
          {header}
          <div className={styles.rest}>{detail(content)}</div>
        </div>
      ) : (
        detail(content)
      )}
    </FigureSplit>
  );
}

const widest = 520;

interface ScrolledVolumeProps extends VolumeFrameProps {
  readonly hasContent: boolean;
  readonly scrolled: RefObject<number>;
}

function ScrolledVolume(props: ScrolledVolumeProps) {
  const { header, figure, content, wish, hasContent, scrolled } = props;
  const { size, padding } = useWindowData();
  const scroller = useRef<HTMLDivElement>(null);
  const box = useRef<HTMLDivElement>(null);
  const back = useRef<HTMLDivElement>(null);
  const below = useRef<HTMLDivElement>(null);
  const side = Math.min(size.width * 0.96, widest);
  const smallSide = Math.min(side, clamp(size.height * 0.27, 180, 236));
  const whole = side + 32;
  const least = Math.min(whole, padding.top + 6 + smallSide + 16);

  useLayoutEffect(() => {
    scroller.current!.scrollTop = scrolled.current;
  }, [scrolled]);
  useLayoutEffect(() => {
    if (!wish.isOpen) return;
    scroller.current!.scrollTop = below.current!.offsetTop - least;
    wish.onDone();
  }, [wish, least]);

  // The box keeps its height, or the page would jump: only the ring inside is moved and scaled.
  useEffect(() => {
    const element = scroller.current!;
    const shrink = () => {
      scrolled.current = element.scrollTop;
      const { style } = box.current!;
      // Of the box itself that can't be told: it moves along.
      const top0 = below.current!.offsetTop - whole;
      const gone = clamp(element.scrollTop - top0, 0, whole - least);
      const share = whole > least ? gone / (whole - least) : 0;
      const top = lerp(16, padding.top + 6, share);
      const shown = Math.max(0, whole - gone - top - 16);
      style.setProperty('--gone', `${gone}px`);
      style.setProperty('--top', `${gone + top}px`);
      style.setProperty('--scale', `${shown / side}`);
      style.setProperty('--back', `${clamp((share - 0.4) / 0.6, 0, 1)}`);
      style.setProperty('--ring-details', `${clamp(1 - 2.5 * share, 0, 1)}`);
      back.current!.inert = share < 0.6;
    };
    shrink();
    element.addEventListener('scroll', shrink, { passive: true });
    return () => element.removeEventListener('scroll', shrink);
  }, [whole, least, side, padding.top, scrolled]);

  return (
    <div ref={scroller} className={styles.scroller} data-testid="atlas-scroll">
      {header}
      <div
        ref={box}
        className={styles.box}
        style={{ blockSize: whole, insetBlockStart: least - whole } as CSSProperties}
      >
        <div className={classNames(fadeStyles.fade, styles.ground)} />
        <div className={styles.figure} style={{ inlineSize: side }}>
          {figure(side)}
        </div>
        <div ref={back} className={styles.back}>
          <BackButton />
        </div>
      </div>
      <div
        ref={below}
        className={styles.content}
        style={{ minBlockSize: `calc(100% - ${least}px)` }}
      >
        {hasContent && content}
      </div>
    </div>
  );
}
