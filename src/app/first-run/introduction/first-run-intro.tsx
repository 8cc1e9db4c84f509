/*
 * Draws the pages of the introduction and turns buttons, keys, swipes and the way back into calls
 * of next, goToPage and finish on one IntroPages object. That object holds the current page; its
 * view comes back through useValue and decides what is drawn, so the component keeps no page
 * number of its own. A frame loop advances the object and then tells the timelines of the pages
 * through its ticks. The end comes back through onDone.
 */
import { type KeyboardEvent, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { logUsage } from '#base/usage-log.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { ownKey } from '#ui/controls/own-key.ts';
import { horizontalDragRecognizer } from '#ui/gestures/drag-recognizers.ts';
import { trackDrag } from '#ui/gestures/track-drag.ts';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { afterNextFrame, everyFrame } from '#ui/motion/frame-loop.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { useFollowed } from '#ui/motion/use-followed.ts';
import type { BackLevel } from '#ui/pages/back-levels.ts';
import { appBackLevels } from '#ui/pages/layer-stack.ts';
import { ScreenFrame } from '#ui/pages/screen-frame.tsx';
import type { ScreenId } from '#ui/pages/screen-id.ts';
import { useValue } from '#ui/use-value.ts';
import styles from './first-run-intro.module.css';
import { IntroControls } from './intro-controls.tsx';
import { IntroPage } from './intro-page.tsx';
import { IntroPages, type IntroStep, pagesTurned } from './intro-pages.ts';
import { prepareScenes } from './scenes.tsx';

const screens: Readonly<Record<IntroStep, ScreenId>> = {
  cast: 'onboardingCast',
  read_ask: 'onboardingReadAsk',
  record: 'onboardingRecord',
};

interface FirstRunIntroProps {
  /** Seen once more by somebody who knows it already, which nobody needs to hear of. */
  readonly isReplay?: boolean;
  /** Nothing moves until somebody goes on. */
  readonly onRest?: () => void;
  readonly onDone: () => void;
}

/** Shows in a few scenes how a card is cast, read and kept. */
export function FirstRunIntro({ isReplay = false, onRest, onDone }: FirstRunIntroProps) {
  const { zone, shell, touchpoints } = useServices();
  const text = useText();
  // IntroPages takes the steps once, on the first drawing. In the zone cn the middle page is left
  // out, so the last place is 1 instead of 2.
  const steps: readonly IntroStep[] =
    zone === 'cn' ? ['cast', 'record'] : ['cast', 'read_ask', 'record'];
  // IntroPages is made only once, while the callbacks may be new with every drawing. Through the
  // ref it reaches the latest ones.
  const latest = useRef({ onRest, onDone });
  latest.current = { onRest, onDone };
  const [pages] = useState(
    () =>
      new IntroPages({
        steps,
        now: () => performance.now(),
        isReduced: prefersReducedMotion,
        onRest: () => latest.current.onRest?.(),
        onDone: () => latest.current.onDone(),
        ...(!isReplay && {
          // A replay gets no tell at all. A dwell time of 0 is still logged; only an undefined one
          // is left out.
          tell: (page, action, seconds) =>
            logUsage('onboarding_step', {
              page,
              action,
              ...(seconds !== undefined && { dwell_s: seconds }),
            }),
        }),
      }),
  );
  const view = useValue(pages.view);
  // Only the first builtCount steps are drawn as pages, and page is the place of the one in front.
  const { page, builtCount, hasControls } = view;
  // What hold returns ends the hold, and the effect runs it when the introduction goes.
  useEffect(() => touchpoints?.service.hold('onboarding'), [touchpoints]);
  useFrames(pages);
  useBackToPages(pages, shell.pendingLink.value === undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the steps stay the same
  useEffect(() => prepareScenes(steps), []);
  const [area, drag] = useSwipes(pages);
  const isLast = page === steps.length - 1;

  // The pages follow the direction of the text: from right to left, ArrowLeft goes on and
  // ArrowRight goes back.
  const towardEnd = useIsRightToLeft() ? 'ArrowLeft' : 'ArrowRight';
  const onKeyDown = (event: KeyboardEvent) => {
    const key = ownKey(event);
    // A focused button answers Enter by itself, so without this check one press would count twice.
    // Repeats of a held Enter are passed over too, or they would run through the pages and out at
    // the end.
    const isOnButton = event.target instanceof HTMLButtonElement;
    // The arrow toward the end does nothing on the last page; arrows never finish the
    // introduction.
    if (key === 'ArrowLeft' || key === 'ArrowRight') {
      if (key !== towardEnd) pages.goToPage(page - 1);
      else if (!isLast) pages.next();
    } else if (key === 'Enter' && !isOnButton && !event.repeat) {
      if (isLast) pages.finish('entered');
      else pages.next();
    } else return;
    // Only keys that were handled get here; the others keep what the browser does with them.
    event.preventDefault();
  };

  return (
    <ScreenFrame screen={screens[steps[page]!]} tracking={!isReplay}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: keys do what its buttons do */}
      <div className={styles.intro} data-testid="intro" onKeyDown={onKeyDown}>
        <div ref={area} className={styles.area} data-testid="intro-pages">
          <div ref={drag} className={styles.stack}>
            {steps.slice(0, builtCount).map((step, place) => (
              <IntroPage
                key={step}
                {...{ step, place, pages, view }}
                onStart={place === steps.length - 1 ? () => pages.finish('entered') : undefined}
              />
            ))}
          </div>
        </div>
        <IntroControls
          count={steps.length}
          current={page}
          isShown={hasControls}
          skipLabel={text('onboardingSkip')}
          nextLabel={text('onboardingNextPage')}
          onSkip={() => pages.finish('skipped')}
          onNext={() => pages.next()}
        />
      </div>
    </ScreenFrame>
  );
}

/** One loop for all of it, which rests when nothing is to come. */
function useFrames(pages: IntroPages): void {
  const { active } = useMotionSettings();
  useEffect(() => {
    if (!active) return;
    let stop = () => {};
    let isRunning = false;
    // Every change of the view calls this, and isRunning keeps a second loop from starting beside
    // the first. Once advance has returned false, the next change starts the loop again.
    const run = () => {
      if (isRunning) return;
      isRunning = true;
      stop = everyFrame(() => {
        // The pages advance before the ticks are told, so that listeners read them as this frame
        // has left them.
        isRunning = pages.advance();
        pages.ticks.notify();
        return isRunning;
      });
    };
    // Comes again each time active returns, so begin has to bear more than one call.
    const stopBegin = afterNextFrame(() => pages.begin());
    const stopListening = pages.view.listen(run);
    run();
    return () => {
      stopBegin();
      stopListening();
      stop();
    };
  }, [pages, active]);
}

/**
 * Back leads to the page before, and leaves the app only from the first. The address of a link that
 * waits for the end must not get entries above it: it is cleared where it stands.
 */
function useBackToPages(pages: IntroPages, isWanted: boolean): void {
  useEffect(() => {
    if (!isWanted) return;
    const levels = appBackLevels();
    const passed: BackLevel[] = [];
    // At once, and not with the next drawing: what opens after the last page counts what is open.
    const follow = () => {
      const { page, isFinished } = pages.view.value;
      // One level for each page that lies behind: page 2 wants two, and the upper one leads to
      // page 1. At the end none may stay open, though page still has its last value.
      const wanted = isFinished ? 0 : page;
      while (passed.length > wanted) levels.remove(passed.pop()!);
      while (passed.length < wanted) {
        // The number of levels below this one is also the page it leads to: the first level goes
        // to 0, the second to 1. It has to be fixed here, because passed.length goes on changing.
        const before = passed.length;
        const level = {
          // The level doesn't take itself away: the changed view makes follow remove it.
          leave() {
            pages.goToPage(before);
            return true;
          },
        };
        passed.push(level);
        levels.open(level);
      }
    };
    // Once by hand for the page that is there already; listen brings the later changes.
    follow();
    const stop = pages.view.listen(follow);
    return () => {
      stop();
      for (const level of passed) levels.remove(level);
    };
  }, [pages, isWanted]);
}

/**
 * Critical damping is 2 × √(600 × 1) ≈ 48.99, so with 49 the pages come to rest without swinging
 * past their place.
 */
const settling = { mass: 1, stiffness: 600, damping: 49 };

/** The pages give way a little to a finger that turns them. */
function useSwipes(pages: IntroPages) {
  const area = useRef<HTMLDivElement>(null);
  const [way] = useState(() => new AnimatedValue({ spring: settling }));
  const isRightToLeft = useIsRightToLeft();
  useLayoutEffect(
    () =>
      trackDrag(area.current!, {
        accept: horizontalDragRecognizer(),
        onMove: ({ x }) => way.jumpTo(x),
        onEnd({ velocity, dragged }) {
          // A touch that never became a drag ends here as well and must turn nothing.
          if (!dragged) return;
          // The way is read before the spring sets out for 0, since its length helps to decide
          // about the turn.
          const turned = pagesTurned({ way: way.value, velocity: velocity.x }, isRightToLeft);
          void way.springTo(0, { velocity: 0 });
          const { page, pressed } = pages.view.value;
          // Once a control is pressed the page is already being left, so a swipe springs back but
          // doesn't turn a second time.
          if (turned !== 0 && pressed === undefined) pages.goToPage(page + turned);
        },
      }),
    [pages, way, isRightToLeft],
  );
  useEffect(() => () => way.dispose(), [way]);
  const drag = useFollowed<HTMLDivElement>([way], ({ style }) => {
    // At 28 px the share is 0.5, which gives an opacity of 0.95 and a shift of 7 px. The shift
    // stops growing at 12 px, reached after 48 px, and the opacity stays at 0.9 from 56 px on.
    const share = Math.min(1, Math.abs(way.value) / 56);
    const shift = Math.max(-12, Math.min(12, way.value / 4));
    // At rest both styles are emptied, so that the stylesheet holds again. With reduced motion the
    // pages only fade.
    style.translate = share > 0 && !prefersReducedMotion() ? `${shift}px` : '';
    style.opacity = share > 0 ? `${1 - 0.1 * share}` : '';
  });
  return [area, drag] as const;
}
