/*
 * Runs the place picker, stores the choice as the observer and logs each step with the time since
 * the tap.
 */
import { logUsage, type UsageWord } from '#base/usage-log.ts';
import type { LocationService } from '../location/location-service.ts';
import { observerPlaceRevision, setObserver } from '../location/solar-observer.ts';
import { showPlacePicker } from './place-picker.tsx';

/**
 * Lets the user choose whose solar time counts, and remembers it. False when nothing was chosen.
 * The entry says where in the app this began.
 */
export async function pickSolarPlace(
  service: LocationService,
  entry: UsageWord<'location_step', 'entry'>,
): Promise<boolean> {
  const { settings } = service;
  const startMs = performance.now();
  const elapsedMs = () => Math.round(performance.now() - startMs);
  logUsage('location_step', { entry, step: 'tap' });
  logUsage('location_step', { entry, step: 'choose', outcome: 'shown' });

  // Kept to notice a change of scope during either wait: a choice made under one scope must not be
  // saved or reported under another.
  const { scope } = settings;
  const result = await showPlacePicker({ service, cityOnly: true });
  if (settings.scope !== scope) return false;
  if (!result) {
    logUsage('location_step', { entry, step: 'result', outcome: 'cancelled', ms: elapsedMs() });
    return false;
  }
  const isCity = result.kind === 'city' && result.value !== undefined;
  // A city without a value is turned down here, as it would otherwise be stored like a choice of
  // the device.
  if (!isCity && result.kind !== 'auto') return false;
  // Undefined stands for the device's own place.
  await setObserver(settings, isCity ? result.value : undefined);
  if (settings.scope !== scope) return false;
  // Raised only after the observer is stored, so that whoever reacts to it reads the new choice.
  observerPlaceRevision.value += 1;
  const via = isCity ? 'city' : 'device';
  logUsage('location_step', { entry, step: 'result', outcome: 'success', via, ms: elapsedMs() });
  return true;
}
