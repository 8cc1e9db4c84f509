/*
 * Lays out a page about one thing in one of three ways: embedded without a bar, split with the
 * picture beside the text, or as a single column under a bar. In each of them the same scrolling
 * body holds the text, and its `isBeside` flag says whether it must draw the picture itself. The
 * body reports when it is scrolled past the heading, and the frame then shows the title in the bar
 * of the single column.
 */
import { type ReactNode, useRef, useState } from 'react';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { BackButton } from '#ui/controls/icon-button.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import { TopFade } from '#ui/layout/top-fade.tsx';
import { useSize } from '#ui/layout/use-size.ts';
import { TimedReveal } from '#ui/motion/timed-reveal.tsx';
import { useIsSplit } from '../use-is-split.ts';
import styles from './entry-frame.module.css';
import { useStartAt } from './use-start-at.ts';

interface EntryFrameProps {
  /** Shown in the bar once the heading is out of sight. */
  readonly title: string;
  /**
   * Pixels of scroll after which the heading counts as out of sight; 330 if left out.
   */
  readonly titleAfter?: number;
  /** The picture at the head, or beside the text, drawn for a width. */
  readonly figure: (width: number, isBeside: boolean) => ReactNode;
  readonly onAtlas: () => void;
  readonly atlasTestId: string;
  /** The part at which it begins, and what may still come and move that. */
  readonly section?: string | undefined;
  readonly arrived?: unknown;
  /** What the volume around an embedded page adds at its end. */
  readonly tail?: ReactNode;
  /**
   * Leaves out the bar with both its buttons and the figure too, so `title`, `figure` and
   * `onAtlas` have no effect.
   */
  readonly isEmbedded?: boolean;
  readonly children: ReactNode;
}

function AtlasButton({ onAtlas, atlasTestId }: Pick<EntryFrameProps, 'onAtlas' | 'atlasTestId'>) {
  const text = useText();
  const type = useType();
  const { sound } = useServices();
  return (
    <Pressable
      className={styles.atlas}
      style={type.plain(13, { em: 0.1 })}
      testId={atlasTestId}
      onTap={() => {
        sound.selectionHaptic();
        onAtlas();
      }}
    >
      {text('atlasTitle')}
    </Pressable>
  );
}

function FigurePane({ figure }: Pick<EntryFrameProps, 'figure'>) {
  // There is no size before the first measurement, and nothing is drawn until then. The width is
  // the least of the pane's width, 1.2066 times its height, and 480: a pane of 600 by 350 gives
  // about 422, so its height sets the limit.
  const [ref, size] = useSize<HTMLDivElement>();
  return (
    <div ref={ref} className={styles.figurePane}>
      {size && figure(Math.min(size.width, size.height * 1.2066, 480), true)}
    </div>
  );
}

interface EntryBodyProps extends Omit<EntryFrameProps, 'title' | 'onAtlas' | 'atlasTestId'> {
  /** Has no figure of its own. */
  readonly isBeside: boolean;
  /** Told when the heading goes out of sight, and when it is back. */
  readonly onPast: (isPast: boolean) => void;
}

function EntryBody(props: EntryBodyProps) {
  // Without a pane beside it the body draws the figure 48 pixels narrower than the column, but
  // never wider than 564: a column of 390 gives 342, one of 700 gives 564.
  const { figure, section, arrived, tail, isBeside, titleAfter = 330, onPast, children } = props;
  const scroller = useRef<HTMLDivElement>(null);
  const [column, size] = useSize<HTMLDivElement>();
  // Gets the same element that scrolls, with the section to begin at and the value whose change
  // may move it.
  useStartAt(scroller, section, arrived);
  return (
    <div
      ref={scroller}
      className={styles.scroller}
      data-testid="entry-scroll"
      onScroll={({ currentTarget }) => onPast(currentTarget.scrollTop > titleAfter)}
    >
      <TopFade underStatusBar={isBeside} />
      <div ref={column} className={styles.column} data-beside={isBeside || undefined}>
        {!isBeside && size && (
          <div className={styles.figure}>{figure(Math.min(size.width - 48, 564), false)}</div>
        )}
        <TimedReveal>{children}</TimedReveal>
        {tail && <div className={styles.tail}>{tail}</div>}
      </div>
    </div>
  );
}

/** A page about one thing: its picture, then all there is to read. */
export function EntryFrame({ title, onAtlas, atlasTestId, ...body }: EntryFrameProps) {
  const type = useType();
  const isSplit = useIsSplit();
  // Set on each scroll event, but React renders again only when the answer changes.
  const [isPast, setPast] = useState(false);
  // Shared by all three layouts, so that section, tail and scrolling work alike in them.
  const content = (isBeside: boolean) => (
    <EntryBody {...body} isBeside={isBeside} onPast={setPast} />
  );
  // Stands after the hooks, which have to run in the same order on every render.
  if (body.isEmbedded) return content(true);
  const atlasButton = <AtlasButton {...{ onAtlas, atlasTestId }} />;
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
            <FigurePane figure={body.figure} />
          </div>
        }
        second={content(true)}
      />
    );
  // The title in the bar is hidden from screen readers, as it repeats the heading of the entry.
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
          <FittedText>
            <ChineseNames>{title}</ChineseNames>
          </FittedText>
        </span>
        {atlasButton}
      </div>
      {content(false)}
    </div>
  );
}
