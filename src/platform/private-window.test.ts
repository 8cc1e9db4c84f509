/*
 * Runs the private-window check through combinations of file access and stored preferences. Only
 * refused files together with preferences that hold nothing but a consent count as private.
 */
import { expect, test } from 'vitest';
import { memoryPreferences } from './memory-preferences.ts';
import { isPrivateWindow } from './private-window.ts';
import { giveConsent } from './zone-consent.ts';

test.each([
  { files: 'kept', preferences: 'empty', isPrivate: false },
  { files: 'refused', preferences: 'empty', isPrivate: true },
  { files: 'refused', preferences: 'in use', isPrivate: false },
  { files: 'refused', preferences: 'only a consent', isPrivate: true },
  { files: 'refused', preferences: 'refused', isPrivate: false },
])('files $files and preferences $preferences: private is $isPrivate', async (window) => {
  const openPreferences = async () => {
    // A rejected opening counts as "not new", so the last row gives false although there is no
    // documents folder either.
    if (window.preferences === 'refused') throw new DOMException('', 'SecurityError');
    const preferences = memoryPreferences(window.preferences === 'in use' ? { seed: 'a' } : {});
    // Leaves one entry, under the key that the check ignores.
    if (window.preferences === 'only a consent') await giveConsent(preferences);
    return preferences;
  };
  const documentsFolder = async () => (window.files === 'kept' ? '/documents' : undefined);
  expect(await isPrivateWindow({ documentsFolder }, openPreferences)).toBe(window.isPrivate);
});
