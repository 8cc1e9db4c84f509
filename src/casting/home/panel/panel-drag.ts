/*
 * Turns a finger's pull into moves of the day's panel or of an open page. A tracker follows the
 * finger from begin through dragBy; at the end it settles on a detent and a velocity, which go to
 * the panel unless the pull meant something else, such as closing the page.
 */
import type { Pulled } from '#ui/gestures/follow-hand.ts';
import { isSplit } from '../plate/home-dial-layout.ts';
import type { HomeDialState } from '../state/home-dial-state.ts';

const sizes = ['small', 'mid', 'full'] as const;

/** The day's panel has sizes only where it lies under the plate. */
export function canDragPanel({ panel }: HomeDialState): boolean {
  const { layout } = panel;
  return !!layout && !panel.isAtMethodOrFact && !isSplit(layout) && !layout.isCompactSquat;
}

/** The day's panel under a finger. */
export const pulledPanel = ({ panel, core }: HomeDialState): Pulled => ({
  begin() {
    core.dial.release({ keepProgress: true });
    panel.revealMode = 'follow';
    panel.panelTracker.begin();
  },
  dragBy: (dy) => panel.panelTracker.dragBy(dy),
  end(speed) {
    if (!panel.panelTracker.dragging) return;
    const { detent, velocity } = panel.panelTracker.settle(speed);
    panel.setPanelStage(sizes[detent]!, { velocity });
  },
});

const flingPixelsPerSecond = 400;
const pixelsToClose = 24;
const pixelsToPutBack = 32;

/** An open page under a finger. With the keyboard up, a pull downward only puts that away. */
export function pulledPage(home: HomeDialState, isKeyboardUp: () => boolean): Pulled {
  const { panel, core, coins } = home;
  const { stepTracker } = panel;
  let overKeyboard: number | undefined;

  const settle = (speed: number) => {
    const { coinsInHand, stepIndex } = core.now;
    // Read before settle is called, so these describe the drag as the finger left it.
    const past = { low: stepTracker.overshootBeyondFirst, high: stepTracker.overshootBeyondLast };
    const { startedAtFirstDetent, firstDetent, value } = stepTracker;
    const { detent, velocity } = stepTracker.settle(speed);
    // With coins in hand, a pull over 32 pixels past the last step or a quick upward fling
    // (negative speed) puts them back; anything else returns to step 0.
    if (coinsInHand) {
      if (past.high > pixelsToPutBack || speed < -flingPixelsPerSecond)
        coins.putCoinsBack({ step: Math.max(1, stepIndex) });
      else panel.goToStep(0, { velocity });
      return;
    }
    // The 0.1 still counts a page barely above its first detent as lying there.
    const isFlungDown = speed > flingPixelsPerSecond && value.value <= firstDetent + 0.1;
    if (startedAtFirstDetent && (past.low > pixelsToClose || isFlungDown)) {
      home.collapsePanel();
      return;
    }
    panel.chooseStep(detent, { velocity });
  };

  return {
    begin() {
      // Decided once per pull, so a keyboard that closes midway doesn't hand a half-finished drag
      // to the tracker.
      overKeyboard = isKeyboardUp() ? 0 : undefined;
      if (overKeyboard === undefined) stepTracker.begin();
    },
    dragBy(dy) {
      if (overKeyboard === undefined) stepTracker.dragBy(dy);
      else overKeyboard += dy;
    },
    end(speed) {
      if (overKeyboard === undefined) {
        if (stepTracker.dragging) settle(speed);
      } else if (overKeyboard > pixelsToClose || speed > flingPixelsPerSecond) {
        core.screen.dismissKeyboard();
      }
    },
  };
}
