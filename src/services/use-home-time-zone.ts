import { homeTimeZoneOf } from '#calendar/day-keys.ts';
import { deviceTimeZone } from '#platform/device-time-zone.ts';
import { useValue } from '#ui/use-value.ts';
import { useServices } from './use-services.ts';

/** The zone whose days the user lives by: the one set, or that of the phone, wherever it goes. */
export function useHomeTimeZone(): string {
  const { settings, platform } = useServices();
  useValue(settings.settingsRevision);
  useValue(settings.scopeNotifier);
  useValue(deviceTimeZone);
  return homeTimeZoneOf(settings, platform.zone);
}
