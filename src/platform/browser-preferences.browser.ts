/*
 * Tries the preferences on the browser's own IndexedDB, with a fresh database name for each test
 * so that none finds what another has left.
 */
import { expect, test } from 'vitest';
import { openBrowserPreferences } from './browser-preferences.ts';

const freshName = () => `test-${crypto.randomUUID()}`;

test('what was written is read at once, and is there after the next start', async () => {
  const name = freshName();
  const first = await openBrowserPreferences({ name });
  // Nothing is awaited in between, so all five changes go into one batch. The last change to a key
  // wins there, and `gone` is never stored.
  const writes = [
    first.set('language', 'ar'),
    first.set('starts', 3),
    first.set('gone', true),
    first.remove('gone'),
    first.set('forms', ['moon', 'page']),
  ];
  expect(first.get('language')).toBe('ar');
  expect(await Promise.all(writes)).toEqual([true, true, true, true, true]);

  const second = await openBrowserPreferences({ name });
  expect(second.keys().toSorted()).toEqual(['forms', 'language', 'starts']);
  expect(second.get('forms')).toEqual(['moon', 'page']);
});

test('a write that the browser refuses says so', async () => {
  const name = freshName();
  const store = await openBrowserPreferences({ name });
  // Deleting closes the connection, as clearing the site's data does.
  await new Promise((resolve) => {
    indexedDB.deleteDatabase(name).onsuccess = resolve;
  });
  // On a closed connection no transaction can begin; `set` answers false for that rather than
  // throwing.
  expect(await store.set('language', 'ar')).toBe(false);
});
