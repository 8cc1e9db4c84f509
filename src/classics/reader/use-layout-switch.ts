import { useEffect, useRef, useState } from 'react';
import { logFeatureUse } from '#base/usage-log.ts';
import { useServices } from '#services/use-services.ts';
import { classicsVerticalLayout, setClassicsLayout } from '#store/settings/shared-switches.ts';

export const fadeMs = 150;

interface LayoutSwitch {
  /** The old layout is on its way out, and the new one comes when it has gone. */
  readonly isFading: boolean;
  readonly toggle: () => void;
}

/** Exchanges lines and columns, for every book. */
export function useLayoutSwitch(): LayoutSwitch {
  const { settings } = useServices();
  const [isFading, setFading] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const toggle = () => {
    if (isFading) return;
    const isVertical = !classicsVerticalLayout.value;
    logFeatureUse('classic_layout', isVertical ? 'vertical' : 'horizontal');
    setFading(true);
    timer.current = setTimeout(() => {
      setFading(false);
      void setClassicsLayout(settings.preferences, isVertical);
    }, fadeMs);
  };
  return { isFading, toggle };
}
