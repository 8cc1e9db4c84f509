/*
 * Keeps the place in a strip of photos and moves its pages by finger, key or button. Three
 * animated values hold the movement, and a draw function writes them straight to the pages'
 * styles, so a drag needs no render for each step. React state holds just the wanted index. Drags
 * leave a zoomed or pinched photo to PhotoZoom, and a change of the keys moves the index along
 * with the photo in the middle.
 */
import { type RefObject, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { clamp } from '#base/numbers.ts';
import { useServices } from '#services/use-services.ts';
import { trackDrag } from '#ui/gestures/track-drag.ts';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { easeInOut } from '#ui/motion/curves.ts';
import { drawThisFrame } from '#ui/motion/frame-loop.ts';
import { motionDuration, prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import type { PhotoZoom } from './photo-zoom.ts';

const closePixels = 110;
const flingPixelsPerSecond = 800;
const spring = { mass: 1, stiffness: 260, damping: 30 };

interface PhotoPagesOptions {
  /** Learns how far the photo is pulled down. */
  readonly view: RefObject<HTMLElement | null>;
  readonly keys: readonly string[];
  readonly startIndex: number;
  readonly zoom: PhotoZoom;
}

interface PhotoPages {
  /** The photo in the middle. */
  readonly index: number;
  /** Where the next photo is: 1 on the right, -1 on the left. */
  readonly way: number;
  /** Of the element that has all pages. */
  readonly pages: RefObject<HTMLDivElement | null>;
  goTo(index: number): Promise<boolean>;
}

/** Photos side by side, which a finger pages through, and pulls down to close them. */
export function usePhotoPages({ view, keys, startIndex, zoom }: PhotoPagesOptions): PhotoPages {
  const { sound } = useServices();
  const layer = useLayer();
  const way = useIsRightToLeft() ? -1 : 1;
  const count = keys.length;
  const [wanted, setWanted] = useState(startIndex);
  // The list can shrink below the wanted place; an empty one gives 0.
  const index = clamp(wanted, 0, Math.max(0, count - 1));
  // Counted in pages rather than pixels, hence the small tolerances. At 1.5 the strip stands
  // halfway between places 1 and 2.
  const [page] = useState(
    () =>
      new AnimatedValue({
        value: startIndex,
        spring,
        tolerance: { distance: 0.001, velocity: 0.01 },
      }),
  );
  const [pull] = useState(() => new AnimatedValue({ spring }));
  const [sideways] = useState(() => new AnimatedValue({ spring }));
  const pages = useRef<HTMLDivElement>(null);

  // Jumps without a glide, because the photo stays the same and only its number changes.
  const stayAt = useCallback(
    (place: number) => {
      setWanted(place);
      page.jumpTo(place);
    },
    [page],
  );
  // Its layout effect has to come before the one that draws, so that the strip is drawn at the
  // corrected place.
  useSamePhoto(keys, index, stayAt);

  const goTo = useCallback(
    (next: number) => {
      // Set before the glide ends, so the pages around the new place are rendered while the strip
      // moves.
      setWanted(next);
      zoom.reset();
      return page.animateTo(next, { durationMs: motionDuration(240), curve: easeInOut });
    },
    [page, zoom],
  );

  // Runs after each render, without a list of dependencies, since newly rendered pages have no
  // transform yet and the index may be another.
  useLayoutEffect(() => {
    const draw = () => {
      const pulled = clamp(pull.value / 400, 0, 1);
      view.current?.style.setProperty('--pulled', `${pulled}`);
      const strip = pages.current;
      if (!strip) return;
      for (const element of strip.children as HTMLCollectionOf<HTMLElement>) {
        const place = Number(element.dataset.page);
        // With the strip at 1.5 and 400 pixels wide, place 2 is drawn 200 pixels to the right, or
        // to the left where the way is -1.
        const x = (place - page.value) * way * strip.clientWidth;
        const isHeld = place === index;
        const [dx, dy] = isHeld ? [sideways.value, pull.value] : [0, 0];
        // A pull of 200 pixels gives 0.5 and so a scale of 0.825; from 400 on it stays at 0.65.
        const scale = isHeld ? 1 - 0.35 * pulled : 1;
        element.style.transform = `translate(${x + dx}px, ${dy}px) scale(${scale})`;
      }
    };
    draw();
    const redraw = () => drawThisFrame(draw);
    const stops = [page, pull, sideways].map((value) => value.listen(redraw));
    return () => {
      for (const stop of stops) stop();
    };
  });

  // A photo may come or go while a finger is on the page.
  const latest = useRef({ way, count, index });
  // The drag handlers read from here, so a changed list doesn't make the effect below run again
  // and cut off a drag.
  latest.current = { way, count, index };
  useEffect(() => {
    const element = pages.current;
    if (!element) return;
    let isVertical = false;
    let isPinched = false;
    let from = 0;

    const putBack = (speed = 0) => {
      const instant = prefersReducedMotion();
      void pull.springTo(0, { instant, velocity: speed });
      void sideways.springTo(0, { instant });
    };
    const letGo = (speed: number) => {
      // Either a long pull or a quick fling is enough. The photo isn't put back then, so it leaves
      // from where the finger let go.
      if (pull.value > closePixels || speed > flingPixelsPerSecond) {
        layer?.dismiss();
        return;
      }
      putBack(speed);
    };
    const turn = (speed: number) => {
      const { way, count, index } = latest.current;
      // A fling counts from the place where the drag began, so it turns one page at most. From 2,
      // a speed of -500 leads to 3 where the way is 1. A slower release goes to the nearest place,
      // 2.4 to 2 and 2.6 to 3.
      const flung = Math.abs(speed) > 300 ? -Math.sign(speed) * way : 0;
      const next = clamp(
        flung ? Math.round(from) + flung : Math.round(page.value),
        0,
        Math.max(0, count - 1),
      );
      if (next !== index) sound.selectionHaptic();
      setWanted(next);
      void page.springTo(next, { instant: prefersReducedMotion() });
    };

    return trackDrag(element, {
      accept: (offset) => {
        if (zoom.isZoomed || zoom.isPinching) return false;
        // Settled once when the drag is accepted, so a drag can't change from paging to pulling
        // midway.
        isVertical = Math.abs(offset.y) > Math.abs(offset.x);
        isPinched = false;
        from = page.value;
        return true;
      },
      onMove({ x, y }) {
        // After a pinch the rest of this drag is ignored, even when one finger is lifted.
        if (isPinched) return;
        if (zoom.isPinching) {
          // The first of the two fingers had already moved a little.
          isPinched = true;
          putBack();
          turn(0);
        } else if (isVertical) {
          pull.jumpTo(Math.max(0, y));
          sideways.jumpTo(x);
        } else {
          const { way, count } = latest.current;
          // Lets the strip go a fifth of a page beyond either end, so three photos allow -0.2 to
          // 2.2.
          page.jumpTo(clamp(from - (x * way) / element.clientWidth, -0.2, count - 0.8));
        }
      },
      onEnd({ velocity, dragged }) {
        // A pinch has already put the photo back and settled the page in onMove.
        if (!dragged || isPinched) return;
        if (isVertical) letGo(velocity.y);
        else turn(velocity.x);
      },
    });
  }, [page, pull, sideways, zoom, layer, sound]);

  return { index, way, pages, goTo };
}

/** Keeps the photo in the middle while others come and go, on this device or on another. */
function useSamePhoto(
  keys: readonly string[],
  index: number,
  stayAt: (place: number) => void,
): void {
  const last = useRef({ all: keys.join(), middle: keys[index] });
  useLayoutEffect(() => {
    const all = keys.join();
    // When the keys change, the photo that was in the middle is looked up anew. If one is added
    // before a, b, c while b is shown, b moves from 1 to 2 and the index follows.
    const place = all === last.current.all ? index : keys.indexOf(last.current.middle ?? '');
    // If the middle photo itself is gone, the index stays and shows whichever photo now has that
    // place.
    const next = place < 0 ? index : place;
    if (all !== last.current.all) stayAt(next);
    last.current = { all, middle: keys[next] };
  });
}
