/*
 * Draws the home screen's panel as one scrolling card whose look follows how far the panel is
 * raised. The tracker's value drives the backdrop blur and the fade of the context block through
 * followed styles, while the stage taken from the view decides which blocks are inert or inactive.
 * Measured blocks report their heights back to the panel, and drags that start on the card are
 * handed to it as well. A compact squat layout keeps only the top block, with an empty strip in
 * place of the handle.
 */
import { type ReactNode, useEffect, useLayoutEffect, useRef } from 'react';
import { clamp } from '#base/numbers.ts';
import { followHand } from '#ui/gestures/follow-hand.ts';
import { ActivityScope } from '#ui/motion/activity.tsx';
import { easeOut } from '#ui/motion/curves.ts';
import { zeroIfReducedMotion } from '#ui/motion/reduced-motion.ts';
import { useFollowed } from '#ui/motion/use-followed.ts';
import type { HomePanel } from '../state/home-panel.ts';
import { panelStageOf } from '../state/home-view.ts';
import { QuestionContextRows } from './context-rows.tsx';
import { FullExtras } from './full-extras.tsx';
import { GuidanceCard } from './guidance-card.tsx';
import { useHome, useHomeView } from './home-context.ts';
import { HomeNews } from './home-news.tsx';
import { canDragPanel, pulledPanel } from './panel-drag.ts';
import { handleMark, PanelHandle } from './panel-handle.tsx';
import styles from './today-card.module.css';

/**
 * The order matters: the handle's stops 0, 1 and 2 are used as indexes here, so stop 1 sets the
 * stage 'mid'.
 */
const sizes = ['small', 'mid', 'full'] as const;
/**
 * The squat layout's strip has this height too, so the top block carries it with or without a
 * handle. Measured takes the same 30 off as a literal, so the two must change together.
 */
const handleHeight = 30;

/** In pixels: what lies behind the panel blurs as it rises from its middle size to the full one. */
function backdropBlur({ panelTracker, revealAnimation, revealMode }: HomePanel): number {
  // At a tracker value of 1.5 this gives 0.5 and so a blur of 7 pixels; at 1 or below there is
  // none. While the reveal mode is 'out', the reveal's own value scales it further.
  const risen = clamp(panelTracker.value.value - 1, 0, 1);
  return 14 * risen * (revealMode === 'out' ? revealAnimation.value : 1);
}

/** The day's panel: what there is today, then what a question is about, then the day at large. */
export function TodayCard() {
  const home = useHome();
  const view = useHomeView();
  const { panel } = home;
  const stage = panelStageOf(view);
  const card = useFollowed<HTMLDivElement>(
    [panel.panelTracker.value, panel.revealAnimation],
    ({ style }) => {
      const blur = backdropBlur(panel);
      // An empty string removes the inline filter, so a blur of 0.05 pixels or less leaves no
      // filter on the element.
      style.backdropFilter = blur > 0.05 ? `blur(${blur}px)` : '';
    },
  );
  const scroller = useRef<HTMLDivElement>(null);

  useEffect(() => {
    // At the full stage a touch outside the handle belongs to the scroller; on the handle, or at a
    // smaller stage, no scroller is named. The stage is read from the panel at the moment of
    // asking, so the effect needn't run again when it changes.
    const isScrolled = (target: Element) =>
      panel.stage === 'full' && !target.closest(`[${handleMark}]`);
    return followHand(card.current!, {
      mayDrag: () => canDragPanel(home),
      scroller: ({ target }) => (isScrolled(target) ? scroller.current! : undefined),
      pulled: pulledPanel(home),
    });
  }, [home, panel, card]);

  useEffect(() => {
    const element = scroller.current!;
    const tell = () => element.toggleAttribute('data-at-top', element.scrollTop <= 0);
    // No scroll event comes before the first scroll, so the mark has to be set once by hand.
    tell();
    element.addEventListener('scroll', tell);
    return () => element.removeEventListener('scroll', tell);
  }, []);

  // Without a layout this is undefined, and the full set of blocks is drawn.
  const isSquat = panel.layout?.isCompactSquat;
  return (
    <div ref={card} className={styles.card} data-stage={stage}>
      <div ref={scroller} className={styles.scroller} data-home-scroller>
        <Measured block="topBlock">
          {isSquat ? (
            <div style={{ blockSize: handleHeight }} />
          ) : (
            <PanelHandle
              stops={[0, 1, 2]}
              current={view.panelSize}
              height={handleHeight}
              onMove={(size) => panel.setPanelStage(sizes[size]!)}
              testId="home-panel-handle"
            />
          )}
          <GuidanceCard />
          <HomeNews />
        </Measured>
        {!isSquat && (
          <>
            <Measured block="middleBlock">
              <ContextBlock open={stage === 'mid' || stage === 'full'} />
            </Measured>
            <Measured block="lowerBlock">
              <div className={styles.block} inert={stage !== 'full'}>
                <ActivityScope active={stage === 'full'}>
                  <FullExtras />
                </ActivityScope>
              </div>
            </Measured>
            <div className={styles.end} />
          </>
        )}
      </div>
      <div className={styles.underDock} style={isSquat ? { blockSize: 26 } : undefined} />
    </div>
  );
}

/** Comes in as the panel rises from its lowest place. */
function ContextBlock({ open }: { readonly open: boolean }) {
  const { panelTracker } = useHome().panel;
  const ref = useFollowed<HTMLDivElement>([panelTracker.value], ({ style }) => {
    // Nothing shows up to 0.25, and all of it from 1 on; 0.625 lies halfway, at 0.5 before easing.
    const shown = easeOut(clamp((panelTracker.value.value - 0.25) / 0.75, 0, 1));
    style.opacity = shown < 1 ? `${shown}` : '';
    style.translate = shown < 1 ? `0 ${zeroIfReducedMotion((1 - shown) * 12)}px` : '';
  });
  return (
    <div ref={ref} className={styles.block} inert={!open}>
      <ActivityScope active={open}>
        <QuestionContextRows />
      </ActivityScope>
    </div>
  );
}

interface MeasuredProps {
  readonly block: 'topBlock' | 'middleBlock' | 'lowerBlock';
  readonly children: ReactNode;
}

/** Tells the panel how high a block has come out: its sizes hang on that. */
function Measured({ block, children }: MeasuredProps) {
  const { panel } = useHome();
  const ref = useRef<HTMLDivElement>(null);
  // A layout effect measures before the browser paints; the observer then reports later changes in
  // height.
  useLayoutEffect(() => {
    const measure = () => {
      const height = ref.current!.offsetHeight;
      // An element that isn't laid out measures 0, which must not replace a height remembered
      // before.
      if (height > 0)
        panel.rememberBlocks({ [block]: block === 'topBlock' ? height - 30 : height });
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(ref.current!);
    return () => observer.disconnect();
  }, [panel, block]);
  return <div ref={ref}>{children}</div>;
}
