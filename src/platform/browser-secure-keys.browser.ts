/*
 * Tries the store for secrets on the browser's own database. Secrets are read back through a store
 * opened anew under the same name, and the raw table is searched for anything readable. The last
 * test lets several stores write their first secret at once.
 */
import { expect, test } from 'vitest';
import { openBrowserSecureKeys } from './browser-secure-keys.ts';
import { openIndexedValues, valuesTable } from './indexed-values.ts';

test('a secret is there after the next start, and lies nowhere in the clear', async () => {
  const name = `test-${crypto.randomUUID()}`;
  const keys = openBrowserSecureKeys(name);
  expect(await keys.read('token')).toBeUndefined();
  await keys.write('token', 'a secret');
  await keys.write('other', 'another');
  expect(await openBrowserSecureKeys(name).read('token')).toBe('a secret');

  const database = await openIndexedValues(name);
  const request = database.transaction(valuesTable).objectStore(valuesTable).getAll();
  await new Promise((resolve) => {
    request.onsuccess = resolve;
  });
  // `getAll` sorts by key, and the entry with the crypto key comes before those of the two
  // secrets.
  const [key, ...locked] = request.result;
  // A key that can't be extracted still locks and unlocks, but its bytes are never handed out.
  await expect(crypto.subtle.exportKey('raw', key)).rejects.toThrow();
  const text = locked.map(({ bytes }) => new TextDecoder().decode(bytes)).join();
  expect(text).not.toContain('secret');
  database.close();

  await keys.remove('token');
  expect(await keys.read('token')).toBeUndefined();
  expect(await keys.read('other')).toBe('another');
});

test('secrets that are the first at the same moment can all be read again', async () => {
  const name = `test-${crypto.randomUUID()}`;
  const secrets = ['one', 'two', 'three', 'four'];
  // Each secret has a store of its own, and none finds a crypto key yet. If each store kept the
  // one it made, the last would replace the others, and what they had locked would be lost.
  await Promise.all(secrets.map((secret) => openBrowserSecureKeys(name).write(secret, secret)));
  const read = secrets.map((secret) => openBrowserSecureKeys(name).read(secret));
  expect(await Promise.all(read)).toEqual(secrets);
});
