/*
 * Drives `setAppLanguage` with text loads that the test settles by hand, so choices and texts can
 * arrive in any order. The language notifier is shared by the whole module, so each test first
 * loads a stored language to get rid of what the former test left. What is then compared is the
 * language shown and, where it matters, the one stored and the log.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { addUsageSink } from '#base/usage-log.ts';
import { type AppLanguage, appLanguageNotifier } from '#l10n/app-language.ts';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import { type LanguageTexts, loadAppLanguage, setAppLanguage } from './app-language-setting.ts';

const log = vi.fn();
addUsageSink(log);
// The sink is added once for all tests, so its calls must be forgotten before each.
beforeEach(() => log.mockClear());

/** Texts that arrive, or fail to, when the test says so. */
function slowTexts() {
  const waiting = new Map<AppLanguage, { arrive: () => void; fail: () => void }>();
  const texts: LanguageTexts = {
    // English alone counts as loaded, so choosing it while it is shown returns without a call of
    // `load`.
    isLoaded: (language) => language === 'en',
    load: (language) =>
      new Promise<void>((resolve, reject) => {
        waiting.set(language, { arrive: resolve, fail: () => reject(new Error('offline')) });
      }),
  };
  // `setAppLanguage` calls `load` before its first await, so an entry is there as soon as the call
  // has returned its promise.
  return { texts, of: (language: AppLanguage) => waiting.get(language)! };
}

function inEnglish() {
  const preferences = memoryPreferences({ tessavel_app_language: 'en' });
  loadAppLanguage(preferences);
  return { preferences, stored: () => preferences.get('tessavel_app_language') };
}

test('of two quick choices the second stays, whichever texts come first', async () => {
  const { preferences, stored } = inEnglish();
  const { texts, of } = slowTexts();
  const french = setAppLanguage('fr', preferences, texts);
  const german = setAppLanguage('de', preferences, texts);
  of('de').arrive();
  await german;
  of('fr').arrive();
  await french;
  expect(appLanguageNotifier.value).toBe('de');
  expect(stored()).toBe('de');
  expect(log.mock.calls).toEqual([['setting_change', { key: 'language', value: 'de' }]]);
});

test('going back to the old language before the new one has come keeps the old one', async () => {
  const { preferences, stored } = inEnglish();
  const { texts, of } = slowTexts();
  const french = setAppLanguage('fr', preferences, texts);
  // Returns early, but has already raised the count of choices, which is what makes French
  // outdated.
  await setAppLanguage('en', preferences, texts);
  of('fr').arrive();
  await french;
  expect(appLanguageNotifier.value).toBe('en');
  expect(stored()).toBe('en');
  expect(log).not.toHaveBeenCalled();
});

test('a language whose texts can not be had is an error, unless another was chosen since', async () => {
  const { preferences, stored } = inEnglish();
  const { texts, of } = slowTexts();
  const french = setAppLanguage('fr', preferences, texts);
  of('fr').fail();
  await expect(french).rejects.toThrow('offline');
  expect(appLanguageNotifier.value).toBe('en');
  expect(stored()).toBe('en');

  const overtaken = setAppLanguage('fr', preferences, texts);
  const german = setAppLanguage('de', preferences, texts);
  of('fr').fail();
  of('de').arrive();
  // Would reject if the failure of the overtaken French choice were still thrown.
  await Promise.all([overtaken, german]);
  expect(appLanguageNotifier.value).toBe('de');
});

test('an unknown stored code follows the device', () => {
  loadAppLanguage(memoryPreferences({ tessavel_app_language: 'xx' }));
  expect(appLanguageNotifier.value).toBe('system');
});
