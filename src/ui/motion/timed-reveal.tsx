import { createContext, type ReactNode, useEffect, useMemo, useState } from 'react';
import { useMotionSettings } from './activity.tsx';

/** The time in which entrances may run; whatever comes later is simply there. */
export interface EntranceWindow {
  readonly startMs?: number;
  /** Goes up when the entrances are to play once more. */
  readonly generation: number;
}

export const entranceWindowMs = 700;

export const EntranceWindowScope = createContext<EntranceWindow | undefined>(undefined);

interface TimedRevealProps {
  /** Another value opens the window again. */
  readonly trigger?: string | number;
  readonly children: ReactNode;
}

/** Opens the window for the entrances inside once the page has come in. */
export function TimedReveal({ trigger, children }: TimedRevealProps) {
  const { active } = useMotionSettings();
  const [opened, setOpened] = useState<{ startMs?: number; generation: number; for?: unknown }>({
    generation: 0,
  });
  useEffect(() => {
    setOpened((before) => {
      if (before.startMs === undefined)
        return active ? { ...before, startMs: performance.now(), for: trigger } : before;
      if (before.for === trigger) return before;
      return { startMs: performance.now(), generation: before.generation + 1, for: trigger };
    });
  }, [active, trigger]);
  const { startMs, generation } = opened;
  const value = useMemo(() => ({ startMs, generation }), [startMs, generation]);
  return <EntranceWindowScope value={value}>{children}</EntranceWindowScope>;
}
