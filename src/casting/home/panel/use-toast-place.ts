import { type RefObject, useEffect, useRef } from 'react';
import { navigationStyleOf, pageBottomReserve } from '#ui/layout/device-layout.ts';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { afterNextFrame } from '#ui/motion/frame-loop.ts';
import { liftToasts } from '#ui/sheets/toast.ts';
import { dialBottomLimit, type HomeDialLayout, isSplit } from '../plate/home-dial-layout.ts';
import { type HomeView, panelStageOf } from '../state/home-view.ts';

/** An open page's toasts stand above the button that casts, which is what one presses next. */
export function useToastsAbove(button: RefObject<HTMLElement | null>): void {
  const { onTop } = useMotionSettings();
  const { size } = useDeviceLayout();
  const lower = useRef(() => {});
  useEffect(() => {
    const place = (lowerAgain = () => {}) => {
      lower.current();
      lower.current = lowerAgain;
    };
    if (!onTop) return place();
    // A page that has just opened isn't put in its place before.
    return afterNextFrame(() => {
      const page = button.current?.closest('[data-home-page]');
      if (!page?.parentElement) return;
      // The page itself may still be on its way up.
      const below = size.height - page.parentElement.getBoundingClientRect().bottom;
      const { bottom } = page.getBoundingClientRect();
      place(liftToasts(below + bottom - button.current!.getBoundingClientRect().top));
    });
  });
  useEffect(() => () => lower.current(), []);
}

/** Toasts stand between the plate and the methods, off the words of the day. */
export function useToastPlace(layout: HomeDialLayout, view: HomeView): void {
  const { onTop } = useMotionSettings();
  const { device, smallPanelTop } = layout;
  const stage = panelStageOf(view);
  const hasDock =
    navigationStyleOf(device) === 'bottomBar' && stage !== 'method' && stage !== 'fact';
  const bottom =
    stage === 'small' && !isSplit(layout)
      ? device.size.height - dialBottomLimit(layout, smallPanelTop) + 2
      : pageBottomReserve(device.padding.bottom, 'horizontal');
  useEffect(() => {
    if (onTop && hasDock) return liftToasts(bottom);
  }, [onTop, hasDock, bottom]);
}
