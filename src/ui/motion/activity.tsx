import {
  createContext,
  type ReactNode,
  useContext,
  useDeferredValue,
  useEffect,
  useMemo,
  useRef,
} from 'react';

/** How a view stands with the user. */
export interface ActivityFlags {
  /** Its page is shown and has come in. Entrances, timers, ambient sounds and reports wait for it. */
  readonly active: boolean;
  /** Nothing lies over its page, not even a sheet. */
  readonly onTop: boolean;
}

const ActivityContext = createContext<ActivityFlags>({ active: true, onTop: true });

export const useMotionSettings = (): ActivityFlags => useContext(ActivityContext);

interface ActivityScopeProps extends Partial<ActivityFlags> {
  readonly children: ReactNode;
}

/** Around each page, tab and sheet. What is off outside can't be on inside. */
export function ActivityScope({ active = true, onTop = true, children }: ActivityScopeProps) {
  const outer = useMotionSettings();
  const flags = useMemo(
    () => ({ active: active && outer.active, onTop: onTop && outer.onTop }),
    [active, onTop, outer],
  );
  return <ActivityContext value={useLateRest(flags)}>{children}</ActivityContext>;
}

/** What a tap brings shows first, and only then the page behind it comes to rest with all its views. */
function useLateRest(flags: ActivityFlags): ActivityFlags {
  const before = useDeferredValue(flags);
  const comesToRest = (before.active && !flags.active) || (before.onTop && !flags.onTop);
  return comesToRest ? before : flags;
}

/** Runs the callback once, when the page around the view has come in. */
export function useAfterRouteSettled(callback: () => void): void {
  const { active } = useMotionSettings();
  const waiting = useRef<(() => void) | undefined>(callback);
  useEffect(() => {
    if (!active) return;
    const call = waiting.current;
    waiting.current = undefined;
    call?.();
  }, [active]);
}
