/*
 * Keeps one small JSON record in the preferences under a key of the user's scope: the method
 * picked last and the instant of the pick. Recording overwrites it, and reading gives the method
 * back only for an instant on the same day. Nothing is deleted when a day ends; the old record
 * simply stops matching.
 */
import { objectInText } from '#base/json.ts';
import { dayKeyForSettings } from '#calendar/day-keys.ts';
import { instantInText, instantText } from '#calendar/instant-text.ts';
import type { DeviceZone } from '#calendar/zone-clock.ts';
import { textIn } from '#platform/preferences.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';

const choiceKey = 'tessavel_guidance_method_choice';

/** Remembers the casting method that the user has picked last. */
export async function recordMethodChoice(
  settings: AppSettings,
  method: string,
  atMs: number,
): Promise<void> {
  const choice = JSON.stringify({ key: method, at: instantText(atMs) });
  await settings.preferences.set(settings.userScopedKey(choiceKey), choice);
}

/** The method that the user has picked on the day of the instant. */
export function methodChoiceForDay(
  settings: AppSettings,
  instantMs: number,
  device: DeviceZone,
): string | undefined {
  const stored = textIn(settings.preferences, settings.userScopedKey(choiceKey));
  const { key, at } = objectInText(stored) ?? {};
  const atMs = instantInText(at);
  // A record that is absent, unreadable or without a method or an instant counts as no choice, not
  // as an error.
  if (typeof key !== 'string' || key === '' || atMs === undefined) return undefined;
  // Both instants go through the same settings and device, so the two keys are comparable and the
  // user's own notion of a day decides.
  const dayOf = (ms: number) => dayKeyForSettings(settings, ms, device);
  return dayOf(atMs) === dayOf(instantMs) ? key : undefined;
}
