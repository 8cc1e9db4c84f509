import { type ReactNode, useEffect } from 'react';
import { useMotionSettings } from '../motion/activity.tsx';
import { logScreenOpen, type ScreenId } from './screen-id.ts';

interface ScreenFrameProps {
  readonly screen: ScreenId;
  readonly tracking?: boolean;
  readonly children: ReactNode;
}

/** Reports a screen each time it comes into view with nothing over it. */
export function ScreenFrame({ screen, tracking = true, children }: ScreenFrameProps) {
  const { active, onTop } = useMotionSettings();
  const isVisible = tracking && active && onTop;
  useEffect(() => {
    if (isVisible) logScreenOpen(screen);
  }, [isVisible, screen]);
  return children;
}
