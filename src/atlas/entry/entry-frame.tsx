import { type ReactNode, type RefObject, useEffect, useRef, useState } from 'react';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { useText } from '#l10n/use-text.tsx';
import { BackButton } from '#ui/controls/icon-button.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import { useSize } from '#ui/layout/use-size.ts';
import { TimedReveal } from '#ui/motion/timed-reveal.tsx';
import { useIsSplit } from '../use-is-split.ts';
import styles from './entry-frame.module.css';

interface EntryFrameProps {
  /** Shown in the bar once the heading is out of sight. */
  readonly title: string;
  readonly titleAfter?: number;
  /** The picture at the head, drawn for a width. */
  readonly figure: (width: number) => ReactNode;
  readonly onAtlas: () => void;
  readonly atlasTestId: string;
  readonly scroller?: RefObject<HTMLDivElement | null>;
  /** What the volume around an embedded page adds at its end. */
  readonly tail?: ReactNode;
  readonly isEmbedded?: boolean;
  readonly children: ReactNode;
}

function AtlasButton({ onAtlas, atlasTestId }: Pick<EntryFrameProps, 'onAtlas' | 'atlasTestId'>) {
  const text = useText();
  const type = useType();
  return (
    <Pressable
      className={styles.atlas}
      style={type.plain(13, { em: 0.1 })}
      testId={atlasTestId}
      onTap={onAtlas}
    >
      {text('atlasTitle')}
    </Pressable>
  );
}

/** The title comes into the bar when the one on the page has gone. */
function useIsScrolledPast(scroller: RefObject<HTMLElement | null>, distance: number): boolean {
  const [isPast, setPast] = useState(false);
  useEffect(() => {
    const element = scroller.current;
    if (!element) return;
    const note = () => setPast(element.scrollTop > distance);
    element.addEventListener('scroll', note, { passive: true });
    return () => element.removeEventListener('scroll', note);
  }, [scroller, distance]);
  return isPast;
}

function FigurePane({ figure }: Pick<EntryFrameProps, 'figure'>) {
  const [ref, size] = useSize<HTMLDivElement>();
  return (
    <div ref={ref} className={styles.figurePane}>
      {size && figure(Math.min(size.width, size.height * 1.2066, 480))}
    </div>
  );
}

/** A page about one thing: its picture, then all there is to read. */
export function EntryFrame(props: EntryFrameProps) {
  const { title, titleAfter = 330, figure, tail, isEmbedded = false, children } = props;
  const type = useType();
  const own = useRef<HTMLDivElement>(null);
  const scroller = props.scroller ?? own;
  const isSplit = useIsSplit();
  const isPast = useIsScrolledPast(scroller, titleAfter);
  const [column, size] = useSize<HTMLDivElement>();
  const hasFigure = !isSplit && !isEmbedded;
  const body = (
    <div ref={scroller} className={styles.scroller} data-testid="entry-scroll">
      <div ref={column} className={styles.column} data-beside={!hasFigure || undefined}>
        {hasFigure && size && (
          <div className={styles.figure}>{figure(Math.min(size.width - 48, 564))}</div>
        )}
        <TimedReveal>{children}</TimedReveal>
        {tail}
      </div>
    </div>
  );
  if (isEmbedded) return body;
  const atlasButton = <AtlasButton {...props} />;
  if (isSplit)
    return (
      <AdaptiveSplit
        kind="reading"
        first={
          <div className={styles.side}>
            <div className={styles.bar}>
              <BackButton />
              {atlasButton}
            </div>
            <FigurePane figure={figure} />
          </div>
        }
        second={body}
      />
    );
  return (
    <div className={styles.page}>
      <div className={styles.bar}>
        <BackButton />
        <span
          className={styles.title}
          style={type.display(17, { em: 0.14 })}
          data-shown={isPast || undefined}
          aria-hidden="true"
        >
          <ChineseNames>{title}</ChineseNames>
        </span>
        {atlasButton}
      </div>
      {body}
    </div>
  );
}
