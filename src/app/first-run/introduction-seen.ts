import { instantInText, instantText } from '#calendar/instant-text.ts';
import type { PreferencesStore } from '#platform/preferences.ts';
import type { AppServices } from '#services/services.ts';

const doneAtKey = 'tessavel_onboarding_done_at';
const versionKey = 'tessavel_onboarding_version';
const version = 2;
const seenSetting = 'introSeenAt';

type Stores = Pick<AppServices, 'settings' | 'readings'>;

export const isOnboardingDone = (preferences: PreferencesStore): boolean =>
  instantInText(preferences.get(doneAtKey)) !== undefined;

const isSeenByAccount = ({ settings }: Pick<Stores, 'settings'>): boolean =>
  instantInText(settings.settingValue(seenSetting)) !== undefined;

/** Only somebody who is new needs it: not on this device, not with this account, without a sign. */
export const shouldShowIntro = ({ settings, readings }: Stores): boolean =>
  !isOnboardingDone(settings.preferences) &&
  !isSeenByAccount({ settings }) &&
  readings.current.shelfSignsWithoutExamples.length === 0;

/** What an earlier introduction has left stays as it is. */
export async function markIntroSeen(
  { settings }: Pick<Stores, 'settings'>,
  nowMs: number,
): Promise<void> {
  const now = instantText(Math.floor(nowMs));
  if (!isOnboardingDone(settings.preferences))
    await Promise.all([
      settings.preferences.set(doneAtKey, now),
      settings.preferences.set(versionKey, version),
    ]);
  if (!isSeenByAccount({ settings })) await settings.putSetting(seenSetting, now);
}
