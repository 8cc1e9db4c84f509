import { openBrowserPreferences } from './browser-preferences.ts';
import { type PreferencesStore, textIn } from './preferences.ts';

/** In the China zone nothing runs before people have agreed to this version of the documents. */
const policyVersion = '2026-10-30';
export const consentKey = 'tessavel.cn.consent.v1';

export const isConsentGiven = (preferences: PreferencesStore): boolean =>
  textIn(preferences, consentKey) === policyVersion;

export const giveConsent = (preferences: PreferencesStore): Promise<boolean> =>
  preferences.set(consentKey, policyVersion);

/** Where it was given: the app's own preferences may be others, as in a private window. */
export const withdrawConsent = async (): Promise<boolean> =>
  (await openBrowserPreferences()).remove(consentKey);
