import { useState } from 'react';
import { type DayContext, presentDayContext } from '#days/day-context.ts';
import { useServices } from '#services/use-services.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { useListenable } from '#ui/use-value.ts';

/** The user's day, followed while the page is looked at. */
export function useDay(): DayContext {
  const services = useServices();
  const { active } = useMotionSettings();
  useListenable(services.readings.changes);
  useListenable(services.natal);
  const [shown, setShown] = useState(() => presentDayContext(services));
  const current = active ? presentDayContext(services) : shown;
  if (current !== shown) setShown(current);
  return current;
}
