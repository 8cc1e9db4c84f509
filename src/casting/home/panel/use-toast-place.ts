import { useEffect } from 'react';
import { navigationStyleOf, pageBottomReserve } from '#ui/layout/device-layout.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { liftToasts } from '#ui/sheets/toast.ts';
import { dialBottomLimit, type HomeDialLayout, isSplit } from '../plate/home-dial-layout.ts';
import { type HomeView, panelStageOf } from '../state/home-view.ts';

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
