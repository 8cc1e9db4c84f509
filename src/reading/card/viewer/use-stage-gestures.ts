/*
 * Turns the movements of one finger on the stage into closing, turning, paging or washing. The
 * drag tracker picks one kind when it accepts a movement and keeps it until the finger lifts,
 * while the hold tracker feeds the wash. Both read the newest props through a ref and share the
 * pull value in the stage motion, which also keeps a hold from starting on a card that is already
 * pulled down.
 */
import { type RefObject, useEffect, useRef } from 'react';
import { canScrollUp, trackDrag } from '#ui/gestures/track-drag.ts';
import { trackHold } from '#ui/gestures/track-hold.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { cardSize } from './full-sign-layout.ts';
import { pageDrag } from './page-drag.ts';
import type { StageMotion } from './stage-motion.ts';
import type { SignWash } from './use-sign-wash.ts';

interface StageGestures {
  readonly stage: RefObject<HTMLElement | null>;
  readonly motion: StageMotion;
  readonly way: 1 | -1;
  readonly current: number;
  readonly count: number;
  readonly isBlocked: () => boolean;
  readonly isOnCard: (target: Element) => boolean;
  readonly onTurn: (toBack: boolean) => void;
  readonly onPage: (index: number, velocity: number) => void;
  readonly onClose: () => void;
  readonly wash: SignWash;
}

const scroller = '[data-scrolls-in-card]';
const turnPixels = 24;
const turnPixelsPerSecond = 200;
const closePixels = 110;
const closePixelsPerSecond = 800;
const washSlackPixels = 20;

/**
 * One finger on the stage: down it pulls the view away; sideways it turns the card where it began
 * on it, and pages where it began elsewhere; at rest it washes the card.
 */
export function useStageGestures(gestures: StageGestures): void {
  // The listeners are attached once for each stage and motion; through this ref they still see the
  // props of the last render.
  const latest = useRef(gestures);
  latest.current = gestures;
  const { stage, motion } = gestures;

  useEffect(() => {
    const element = stage.current;
    if (!element) return;
    let kind: 'pull' | 'turn' | 'page' = 'pull';
    let from = 0;
    let way = 0;
    const paging = pageDrag(() => ({
      ...latest.current,
      page: motion.page,
      pagePixels: motion.pagePixels,
    }));
    const stopDrag = trackDrag(element, {
      accept({ x, y }, { target }) {
        const { isBlocked, isOnCard } = latest.current;
        if (isBlocked() || target.closest('textarea')) return false;
        const isSideways = Math.abs(x) > Math.abs(y);
        // A finger moving up needs a scroller under it, one moving down needs something that can
        // still scroll back. In either case the vertical movement is left to the scrolling
        // content.
        const scrolls = y < 0 ? target.closest(scroller) : canScrollUp(target, element);
        if (!isSideways && scrolls) return false;
        kind = !isSideways ? 'pull' : isOnCard(target) ? 'turn' : 'page';
        return true;
      },
      onStart() {
        way = 0;
        if (kind === 'page') paging.start();
        if (kind !== 'pull') return;
        // A card caught on its way back is pulled on from where it is, with no jump.
        from = motion.pull.value;
        motion.settle.stop();
      },
      onMove({ x, y }) {
        way = x;
        // The card never rises above its rest: from 30, a movement of -50 gives 0.
        if (kind === 'pull') motion.pull.jumpTo(Math.max(0, from + y));
        if (kind === 'page') paging.move(x);
      },
      onEnd({ velocity, dragged }) {
        if (!dragged) return;
        const { onTurn, onClose } = latest.current;
        if (kind === 'turn') {
          // Distance or speed is enough, and left is tested first: 30 pixels to the left turn to
          // the back, while 10 pixels at 100 a second do nothing.
          if (way < -turnPixels || velocity.x < -turnPixelsPerSecond) onTurn(true);
          else if (way > turnPixels || velocity.x > turnPixelsPerSecond) onTurn(false);
        } else if (kind === 'page') {
          paging.end(velocity.x);
        } else if (motion.pull.value > closePixels || velocity.y > closePixelsPerSecond) {
          onClose();
        } else {
          const instant = prefersReducedMotion();
          void motion.pull
            .springTo(0, { instant, velocity: velocity.y })
            .then((arrived) => arrived && !motion.isClosing && motion.land());
        }
      },
    });

    const stopHold = trackHold(element, {
      onHold({ x, y, target }) {
        const { isBlocked, isOnCard, wash } = latest.current;
        const isTaken = target.closest('textarea, [data-held-alone]') !== null;
        const card = element.querySelector('[data-card="current"]');
        if (!card || !isOnCard(target) || isTaken || isBlocked() || motion.pull.value > 0)
          return false;
        const { left, top, width } = card.getBoundingClientRect();
        // The touch is converted to the card's own units: at half size, 60 pixels from the left
        // edge become 120.
        const scale = width / cardSize.width;
        wash.begin({ x: (x - left) / scale, y: (y - top) / scale });
        return true;
      },
      onMove(distance) {
        // A finger that wanders further than the slack is no longer holding still, so the soak is
        // called off.
        if (distance > washSlackPixels) latest.current.wash.cancel();
      },
      onEnd: () => latest.current.wash.cancel(),
    });
    const refuseMenu = (event: Event) => {
      if (!(event.target as Element).closest('textarea')) event.preventDefault();
    };
    element.addEventListener('contextmenu', refuseMenu);
    return () => {
      stopDrag();
      stopHold();
      element.removeEventListener('contextmenu', refuseMenu);
    };
  }, [stage, motion]);
}
