import { type PointerEvent, useMemo, useRef } from 'react';
import type { DialPoint, MonthLabelBox } from './dial-gesture.ts';
import { gestureDown, gestureEnd, gestureMove } from './dial-gestures.ts';
import type { SceneClock } from './scene-clock.ts';

/** A part of the dial on screen, in the dial's own units. */
export interface DialArea {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

/**
 * Hands one finger on a part of the dial over to the dial; others are ignored meanwhile. Its speed
 * is told by the times of its events: a busy page hears of them late.
 */
export function useDialPointer(
  clock: SceneClock,
  area: DialArea,
  labels: { readonly current: readonly MonthLabelBox[] } = { current: [] },
) {
  const pointer = useRef<number>(undefined);
  const latest = useRef(labels);
  latest.current = labels;
  return useMemo(() => {
    const pointOf = (event: PointerEvent<HTMLElement>): DialPoint => {
      const box = event.currentTarget.getBoundingClientRect();
      const unit = box.width / area.width;
      return {
        x: (event.clientX - box.left) / unit + area.left,
        y: (event.clientY - box.top) / unit + area.top,
      };
    };
    const end = (event: PointerEvent<HTMLElement>, point: DialPoint | undefined) => {
      if (event.pointerId !== pointer.current) return;
      pointer.current = undefined;
      clock.act((dial) => gestureEnd(dial, point, latest.current.current), event.timeStamp);
    };
    return {
      onPointerDown(event: PointerEvent<HTMLElement>) {
        if (event.button !== 0 || clock.dial.gesture) return;
        const point = pointOf(event);
        if (!clock.act((dial) => gestureDown(dial, point), event.timeStamp)) return;
        event.stopPropagation();
        event.currentTarget.setPointerCapture(event.pointerId);
        pointer.current = event.pointerId;
      },
      onPointerMove(event: PointerEvent<HTMLElement>) {
        if (event.pointerId !== pointer.current) return;
        const point = pointOf(event);
        clock.act((dial) => gestureMove(dial, point), event.timeStamp);
      },
      onPointerUp: (event: PointerEvent<HTMLElement>) => end(event, pointOf(event)),
      onPointerCancel: (event: PointerEvent<HTMLElement>) => end(event, undefined),
    };
  }, [clock, area]);
}
