import { type RefObject, useLayoutEffect, useRef } from 'react';
import { browserWindow } from '#platform/window.ts';
import { isShown } from '#ui/layout/is-shown.ts';
import { flight } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { appLayers } from '#ui/pages/layer-stack.ts';
import { useValue } from '#ui/use-value.ts';
import styles from './sign-photo-viewer.module.css';

export const flightMs = { coming: 320, leaving: 240 } as const;

/** Where a photo is seen in small on the page below the viewer. */
function smallPhoto(photoKey: string, viewer: Element): HTMLImageElement | undefined {
  const all = document.querySelectorAll<HTMLImageElement>(
    `img[data-photo="${CSS.escape(photoKey)}"]`,
  );
  return Array.from(all).findLast(
    (photo) =>
      !viewer.contains(photo) &&
      photo.naturalWidth > 0 &&
      isShown(photo, { visibilityProperty: true }),
  );
}

/** The part of a box that a picture fills when all of it is seen. */
function wholeIn(box: DOMRect, { naturalWidth, naturalHeight }: HTMLImageElement): DOMRect {
  const scale = Math.min(box.width / naturalWidth, box.height / naturalHeight);
  const [width, height] = [naturalWidth * scale, naturalHeight * scale];
  const left = box.left + (box.width - width) / 2;
  const top = box.top + (box.height - height) / 2;
  return new DOMRect(left, top, width, height);
}

/** The whole picture laid over a small one, which shows a part of it. */
function laidOver(small: DOMRect, whole: DOMRect): Keyframe {
  const scale = Math.max(small.width / whole.width, small.height / whole.height);
  const x = small.left + small.width / 2 - (whole.left + whole.width / 2);
  const y = small.top + small.height / 2 - (whole.top + whole.height / 2);
  const hidden = [
    (whole.height - small.height / scale) / 2,
    (whole.width - small.width / scale) / 2,
  ].map((pixels) => `${Math.max(0, pixels)}px`);
  return {
    transform: `translate(${x}px, ${y}px) scale(${scale})`,
    clipPath: `inset(${hidden.join(' ')})`,
  };
}

const atRest: Keyframe = { transform: 'translate(0, 0) scale(1)', clipPath: 'inset(0px 0px)' };

/** Flies a copy of the photo over everything; the call that comes back ends it. */
function fly(viewer: HTMLElement, photoKey: string, phase: keyof typeof flightMs): () => void {
  const small = smallPhoto(photoKey, viewer);
  const place = viewer.querySelector('[data-in-middle]');
  if (!small || !place) return () => {};
  const whole = wholeIn(place.getBoundingClientRect(), small);
  const copy = new Image();
  copy.src = small.src;
  copy.alt = '';
  copy.className = styles.flight!;
  const { left, top, width, height } = whole;
  for (const [side, pixels] of Object.entries({ left, top, width, height }))
    copy.style.setProperty(side, `${pixels}px`);
  document.body.append(copy);
  small.style.visibility = 'hidden';
  viewer.toggleAttribute('data-flying', true);

  const way = [laidOver(small.getBoundingClientRect(), whole), atRest];
  const end = () => {
    // Cut short by the way back, which has hidden both photos again.
    if (!copy.isConnected) return;
    copy.remove();
    small.style.visibility = '';
    viewer.toggleAttribute('data-flying', false);
    stopWatching();
  };
  // What it flies between has moved.
  const stopWatching = browserWindow.metrics.listen(end);
  const motion = copy.animate(phase === 'coming' ? way : way.reverse(), {
    duration: flightMs[phase],
    easing: flight.css,
    fill: 'forwards',
  });
  motion.onfinish = async () => {
    // The photo below may still be unpacked.
    if (phase === 'coming')
      await place
        .querySelector('img')
        ?.decode()
        .catch(() => {});
    end();
  };
  return end;
}

/** A photo rises from where it was seen in small, and goes back there. */
export function usePhotoFlight(
  viewer: RefObject<HTMLElement | null>,
  photoKey: string | undefined,
): void {
  const layer = useLayer();
  useValue(appLayers.state);
  const isLeaving = layer?.phase === 'leaving';
  const latest = useRef(photoKey);
  latest.current = photoKey;
  useLayoutEffect(() => {
    if (!viewer.current || !latest.current || prefersReducedMotion()) return;
    return fly(viewer.current, latest.current, isLeaving ? 'leaving' : 'coming');
  }, [viewer, isLeaving]);
}
