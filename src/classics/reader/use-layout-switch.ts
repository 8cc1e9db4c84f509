import { useCallback, useEffect, useRef, useState } from 'react';
import { logFeatureUse } from '#base/usage-log.ts';
import { useServices } from '#services/use-services.ts';
import { classicsVerticalLayout, setClassicsLayout } from '#store/settings/classics-layout.ts';

const fadeMs = 150;

export interface LayoutSwitch {
  /** The old layout is on its way out, and the new one comes when it has gone. */
  readonly isFading: boolean;
  readonly toggle: () => void;
  /** True once for the new layout's button, which then takes the focus over from the old one's. */
  readonly takeFocus: () => boolean;
}

/** Exchanges lines and columns, for every book. */
export function useLayoutSwitch(): LayoutSwitch {
  const { settings } = useServices();
  const [isFading, setFading] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  /** Until the new layout has come in, a second tap changes nothing. */
  const isSwitching = useRef(false);
  const isHandingOver = useRef(false);
  const takeFocus = useCallback(() => {
    const isTaken = isHandingOver.current;
    isHandingOver.current = false;
    return isTaken;
  }, []);
  const toggle = () => {
    if (isSwitching.current) return;
    isSwitching.current = true;
    const isVertical = !classicsVerticalLayout.value;
    logFeatureUse('classic_layout', isVertical ? 'vertical' : 'horizontal');
    setFading(true);
    timer.current = setTimeout(() => {
      setFading(false);
      isHandingOver.current = true;
      // Where the button stays the same one, nobody takes it.
      timer.current = setTimeout(() => {
        takeFocus();
        isSwitching.current = false;
      }, fadeMs);
      void setClassicsLayout(settings.preferences, isVertical);
    }, fadeMs);
  };
  return { isFading, toggle, takeFocus };
}
