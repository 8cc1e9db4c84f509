import { useCallback, useSyncExternalStore } from 'react';
import type { TimeScrubController } from '../day-sky/time-scrub-controller.ts';

/** Something about the moment on show; the view is drawn again only when that changes. */
export function useScrubbed<Value extends string | number | boolean | undefined>(
  scrub: TimeScrubController,
  read: () => Value,
): Value {
  const listen = useCallback((listener: () => void) => scrub.listen(listener), [scrub]);
  return useSyncExternalStore(listen, read);
}
