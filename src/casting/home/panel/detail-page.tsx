/*
 * Shows the page that lies over the home panel and ties it to the panel's steps, drags and focus.
 * The panel's stage progress slides or fades the card, while a step value of the page's own sets
 * the CSS property --level and is handed down through PageStepContext. That value follows the
 * panel's step tracker in the narrow layout and is fixed for facts and the wide layout. The page
 * reports its measured heights back to the panel. The card must follow the step before the column
 * is measured, because measuring moves the step and reads the result.
 */
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import type { CastMethod } from '#signs/engine/casting-request.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { followHand } from '#ui/gestures/follow-hand.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { isShortWindow } from '#ui/layout/device-layout.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { SwitchingContent } from '#ui/motion/switching-content.tsx';
import { useFollowed } from '#ui/motion/use-followed.ts';
import { ScreenFrame } from '#ui/pages/screen-frame.tsx';
import type { HomeDialState } from '../state/home-dial-state.ts';
import { cornerOfFact, type DetailKey, factOf } from '../state/home-view.ts';
import styles from './detail-page.module.css';
import { FactPage } from './fact-page.tsx';
import { useHome, useHomeView } from './home-context.ts';
import type { HomeLayout } from './home-layout.ts';
import { MethodFooter } from './method-footer.tsx';
import { MethodPage } from './method-page.tsx';
import { PageStepContext } from './page-step.ts';
import { pulledPage } from './panel-drag.ts';
import { handleMark, PanelHandle } from './panel-handle.tsx';

/**
 * Keys not starting with 'fact:' are taken for methods. Their name is what follows the seven
 * characters of 'method:', and the cast to CastMethod checks nothing at run time.
 */
const isFact = (key: DetailKey): boolean => key.startsWith('fact:');

interface DetailPageProps {
  readonly detailKey: DetailKey;
  readonly layout: HomeLayout;
}

/** A page over the day's panel: that of a method, or facts about the moment. */
export function DetailPage({ detailKey, layout }: DetailPageProps) {
  const home = useHome();
  const { stepIndex } = useHomeView();
  const text = useText();
  const type = useType();
  const { panel } = home;
  // Until the panel has a layout the page counts as narrow.
  const isWide = panel.layout?.isSideBySide ?? false;
  // Over the keyboard of a lying phone there is room for the field and no more.
  const isCramped =
    useWindowData().keyboardHeight > 0 && isWide && isShortWindow(panel.layout!.device);
  const step = usePageStepOf(home, detailKey, isWide);
  const scroller = useRef<HTMLDivElement>(null);

  // Narrow, the card slides: at a progress of 0.8, 0.2 is hidden and the card stands 21% of its
  // height lower. The 105% takes it a little past its own height when fully hidden. Wide, it stays
  // in place and its opacity is 0.8. The unused style is cleared each time, so nothing is left
  // over after a change of layout.
  const card = useFollowed<HTMLDivElement>([panel.stageProgress, step], ({ style }) => {
    const hidden = 1 - panel.stageProgress.value;
    style.translate = hidden > 0 && !isWide ? `0 ${hidden * 105}%` : '';
    style.opacity = isWide ? `${1 - hidden}` : '';
    style.setProperty('--level', `${step.value}`);
  });
  // After the card follows its steps, so that they can be tried out.
  const column = useMeasuredColumn(home, detailKey, step);
  useEffect(() => {
    const { value } = panel.stepTracker;
    // The content scrolls only when the panel rests on a step, the content is more than a pixel
    // too high, and the touch didn't begin on the handle. At a step value of 1.4 the rest is 0.4,
    // so the panel is between steps and the drag goes to the page.
    const scrolls = (target: Element) => {
      const { scrollHeight, clientHeight } = scroller.current!;
      const isAtRest = !value.isAnimating && Math.abs(value.value % 1) < 0.001;
      return isAtRest && scrollHeight > clientHeight + 1 && !target.closest(`[${handleMark}]`);
    };
    return followHand(card.current!, {
      // Side by side there are no steps to pull the page through, so the hand is not followed
      // there.
      mayDrag: () => panel.isAtMethodOrFact && !panel.layout?.isSideBySide,
      scroller: ({ target }) => (scrolls(target) ? scroller.current! : undefined),
      pulled: pulledPage(home, () => layout.isKeyboardUp),
    });
  }, [home, panel, card, layout]);

  useReturnedFocus(home, detailKey, card);
  // Both layouts' buttons collapse the panel; the focus is then returned by the hook above when
  // the page goes.
  const close = () => home.collapsePanel();
  return (
    <ScreenFrame screen={isFact(detailKey) ? 'homeDetail' : 'homeMethod'}>
      <div
        ref={card}
        className={styles.card}
        data-wide={isWide || undefined}
        data-cramped={isCramped || undefined}
        data-home-page
        data-testid="home-detail-card"
      >
        {isWide ? (
          <Pressable
            data-back
            className={styles.back}
            style={type.plain(13)}
            testId="home-detail-close"
            onTap={close}
          >
            <Icon name="back" size={16} />
            {text('backAction')}
          </Pressable>
        ) : (
          <>
            <PanelHandle
              stops={panel.stepTracker.allowedDetents}
              current={stepIndex}
              height={24}
              onMove={(next) => panel.chooseStep(next)}
              testId="home-page-handle"
            />
            <Pressable
              className={styles.close}
              press={{ scale: 0.9 }}
              aria-label={text('closeAction')}
              testId="home-detail-close"
              onTap={close}
            >
              <span>
                <Icon name="close" size={16} />
              </span>
            </Pressable>
          </>
        )}
        <div ref={scroller} className={styles.scroller} data-home-page-scroller>
          <PageStepContext value={step}>
            <div ref={column} className={styles.column}>
              <SwitchingContent
                identity={detailKey}
                className={styles.content}
                style={{ placeItems: 'stretch' }}
                slide={8}
                inMs={160}
                outMs={80}
                inTurn
              >
                {isFact(detailKey) ? (
                  <FactPage kind={factOf(detailKey)} />
                ) : (
                  <MethodPage method={detailKey.slice('method:'.length) as CastMethod} />
                )}
              </SwitchingContent>
              {!isFact(detailKey) && <MethodFooter />}
            </div>
          </PageStepContext>
        </div>
      </div>
    </ScreenFrame>
  );
}

/** Whoever uses keys finds himself where the page was opened when it has gone. */
function useReturnedFocus(
  home: HomeDialState,
  detailKey: DetailKey,
  card: RefObject<HTMLElement | null>,
): void {
  // Holds the latest key for the cleanup below. Were the key a dependency instead, going from one
  // fact to another would run the cleanup and throw the focus back to the opener while a page is
  // still open.
  const shown = useRef(detailKey);
  shown.current = detailKey;
  useLayoutEffect(() => {
    const page = card.current!;
    // Looked up while the page is in place, so the cleanup needn't search upwards from a page that
    // is going.
    const root = page.closest('[data-home-stage]');
    return () => {
      const focused = document.activeElement;
      // Focus on some other element means that the user has moved on, and it is left there. Focus
      // on the body counts as lost.
      if (focused !== document.body && !page.contains(focused)) return;
      // A fact was opened from its corner of the plate, a method from its own button. The method
      // is read from home at that moment, so it is the one then chosen.
      const opener = isFact(shown.current)
        ? `[data-corner="${cornerOfFact[factOf(shown.current)]}"]`
        : `[data-method="${home.core.method.key}"]`;
      root?.querySelector<HTMLElement>(opener)?.focus();
    };
  }, [home, card]);
}

/** Beside the plate a page is always open in full, as far as the window is high enough. */
function usePageStepOf(home: HomeDialState, key: DetailKey, isWide: boolean): AnimatedValue {
  const { stepTracker, layout } = home.panel;
  // A short window gets step 1 and others step 2. A missing layout counts as high enough.
  const besidePlate = layout && isShortWindow(layout.device) ? 1 : 2;
  const wanted = () => (isFact(key) ? 1 : isWide ? besidePlate : stepTracker.clampedValue);
  // Made once per mounted page, so those who follow it keep the same object when the key or layout
  // changes.
  const [step] = useState(() => new AnimatedValue({ value: wanted() }));
  // There is no dependency list on purpose of wanted, which closes over the key and the width:
  // after each render the listener is replaced by one that sees the current ones. A step already
  // right is not jumped to again.
  useLayoutEffect(() => {
    const follow = () => {
      const next = wanted();
      if (next !== step.value) step.jumpTo(next);
    };
    follow();
    return stepTracker.value.listen(follow);
  });
  return step;
}

/**
 * Tells the panel how high the page is at each of its steps, so that each fits it: whenever it is
 * another page or something on it takes another room.
 */
function useMeasuredColumn(home: HomeDialState, key: DetailKey, step: AnimatedValue) {
  const ref = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const column = ref.current!;
    const { panel } = home;
    const { stepTracker } = panel;
    // Set when something has changed its size and cleared once measured. A measurement that falls
    // into a drag or an animation stays due, and the listener on the step tracker tries it again
    // as the value changes.
    let isDue = true;
    const measure = () => {
      const isMoving = stepTracker.dragging || stepTracker.value.isAnimating;
      if (!isDue || isMoving || panel.layout?.isSideBySide) return;
      isDue = false;
      // Facts pass no steps to try, since their page stands at step 1 throughout.
      panel.rememberDetailHeights(key, heightsOf(column, step, isFact(key) ? [] : [0, 1, 2]));
    };
    const watcher = new ResizeObserver(() => {
      isDue = true;
      measure();
    });
    measure();
    // The column's parts are watched, not the column. A new key runs the whole effect again and so
    // measures the new page.
    for (const part of column.children) watcher.observe(part);
    const stopSteps = stepTracker.value.listen(measure);
    return () => {
      watcher.disconnect();
      stopSteps();
    };
  }, [home, key, step]);
  return ref;
}

/** The steps are tried out between two frames, which nobody sees. */
function heightsOf(column: HTMLElement, step: AnimatedValue, steps: readonly number[]): number[] {
  const shown = step.value;
  const focused = document.activeElement;
  // With the least height off, offsetHeight tells what the content itself needs. Clearing the
  // inline value afterwards gives the stylesheet its say again.
  column.style.minBlockSize = '0';
  // Reading offsetHeight makes the browser lay out at once, so each height belongs to the step
  // just jumped to.
  const heights = steps.map((each) => {
    step.jumpTo(each);
    return column.offsetHeight;
  });
  const { offsetHeight } = column;
  column.style.minBlockSize = '';
  // Trying 0, 1 and 2 ends on 2, so a page shown at 1 is put back. One shown at 2 is already
  // there.
  if (step.value !== shown) step.jumpTo(shown);
  // What stands on a single step has lost the focus with it.
  if (focused !== document.activeElement && focused instanceof HTMLElement)
    focused.focus({ preventScroll: true });
  // Three heights come back either way: a fact page 320 high gives 320, 320, 320.
  return steps.length > 0 ? heights : [offsetHeight, offsetHeight, offsetHeight];
}
