import { ValueNotifier } from '#base/notifier.ts';
import { withinMs } from '#base/time-limit.ts';
import type { DeviceLocale } from './device-locale.ts';

/** The IANA id of the device's zone; empty until it has been asked for. */
export const deviceTimeZone = new ValueNotifier('');

/** Asks for the zone again. Without an answer in time it stays as it was; this never fails. */
export async function refreshDeviceTimeZone(device: DeviceLocale, limitMs = 2000): Promise<void> {
  const id = await withinMs(device.timeZoneId(), limitMs).catch(() => undefined);
  if (id) deviceTimeZone.value = id;
}
