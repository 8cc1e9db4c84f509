import { useCallback, useSyncExternalStore } from 'react';
import { msPerMinute } from '#calendar/clock-reading.ts';
import { deviceTimeZone } from '#platform/device-time-zone.ts';
import { useServices } from './use-services.ts';

/**
 * What the clock decides, such as the day or whether something has begun: read anew with each
 * minute, in another time zone and whenever the app comes back. The view is drawn again only when it
 * has changed.
 */
export function useByClock<T extends string | number | boolean>(read: (nowMs: number) => T): T {
  const { clock, lifecycle } = useServices().platform;
  const listen = useCallback(
    (tell: () => void) => {
      let timer: ReturnType<typeof setTimeout>;
      const waitForMinute = () => {
        timer = setTimeout(
          () => {
            tell();
            waitForMinute();
          },
          msPerMinute - (clock.now() % msPerMinute),
        );
      };
      waitForMinute();
      const stops = [lifecycle.state, deviceTimeZone].map((source) => source.listen(tell));
      return () => {
        clearTimeout(timer);
        for (const stop of stops) stop();
      };
    },
    [clock, lifecycle],
  );
  return useSyncExternalStore(listen, () => read(clock.now()));
}
