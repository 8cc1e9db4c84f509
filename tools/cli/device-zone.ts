/*
 * Tells the zone of the running process, with offset and abbreviation by instant.
 */
import type { DeviceZone } from '../../src/calendar/zone-clock.ts';

const abbreviation = new Intl.DateTimeFormat('en', { timeZoneName: 'short' });

/** The zone this process runs in. */
export const deviceZone: DeviceZone = {
  id: Intl.DateTimeFormat().resolvedOptions().timeZone,
  // `getTimezoneOffset` is positive west of UTC, so UTC+8 gives -480, here 480.
  offsetMinutesAt: (instantMs) => -new Date(instantMs).getTimezoneOffset(),
  abbreviationAt: (instantMs) =>
    abbreviation.formatToParts(instantMs).find(({ type }) => type === 'timeZoneName')?.value ?? '',
};
