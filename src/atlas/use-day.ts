import { useState } from 'react';
import { msPerMinute } from '#calendar/clock-reading.ts';
import { type DayContext, dayContextAt, presentDayContext } from '#days/day-context.ts';
import type { AppServices } from '#services/services.ts';
import { useByClock } from '#services/use-by-clock.ts';
import { useServices } from '#services/use-services.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { useListenable, useValue } from '#ui/use-value.ts';

interface Look {
  readonly isSeen: boolean;
  /** What all pages have in common. */
  readonly shared: DayContext;
  readonly day: DayContext;
}

function lookAtDay(services: AppServices, isSeen: boolean): Look {
  const shared = presentDayContext(services);
  return { isSeen, shared, day: dayContextAt(shared, services.platform.clock.now()) };
}

/** The last look still holds, unless something has changed or the page comes back after a while. */
function lookAgain(services: AppServices, last: Look, isSeen: boolean): Look {
  const agoMs = Math.abs(services.platform.clock.now() - last.day.instantMs);
  const isBack = isSeen && !last.isSeen && agoMs >= msPerMinute;
  if (isBack || (isSeen && presentDayContext(services) !== last.shared))
    return lookAtDay(services, isSeen);
  return isSeen === last.isSeen ? last : { ...last, isSeen };
}

/**
 * The user's day, followed while the page is looked at. Its moment is the one at which the page was
 * opened or seen again: nothing moves under a reader's eyes.
 */
export function useDay(): DayContext {
  const services = useServices();
  const { active } = useMotionSettings();
  const isSeen = useValue(services.platform.lifecycle.state) === 'resumed' && active;
  useListenable(services.readings.changes);
  useListenable(services.natal);
  useByClock(() => (isSeen ? presentDayContext(services).instantMs : 0));
  const [last, setLast] = useState(() => lookAtDay(services, isSeen));
  const current = lookAgain(services, last, isSeen);
  if (current !== last) setLast(current);
  return current.day;
}
