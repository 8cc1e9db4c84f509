import { deviceTimeZone } from './device-time-zone.ts';

/** The zone that the device's own clock is set to, as it is at the moment. */
export interface DeviceClockZone {
  /** Its IANA id; empty while it hasn't been asked for. */
  readonly id: string;
  readonly offsetMinutesAt: (instantMs: number) => number;
  readonly abbreviationAt: (instantMs: number) => string;
}

export const browserZone: DeviceClockZone = {
  get id() {
    return deviceTimeZone.value;
  },
  offsetMinutesAt: (instantMs) => -new Date(instantMs).getTimezoneOffset(),
  abbreviationAt(instantMs) {
    const parts = new Intl.DateTimeFormat('en', { timeZoneName: 'short' }).formatToParts(instantMs);
    return parts.find(({ type }) => type === 'timeZoneName')?.value ?? '';
  },
};
