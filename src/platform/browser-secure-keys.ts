import { utf8Bytes } from '#base/utf8-bytes.ts';
import { openIndexedValues, valuesTable } from './indexed-values.ts';
import type { SecureKeys } from './secure-keys.ts';

const databaseName = 'tessavel-keys';
const cipher = 'AES-GCM';
/** No secret has this name: they all begin with the app's. */
const cipherKeyName = 'cipher-key';

interface Locked {
  readonly iv: Uint8Array<ArrayBuffer>;
  readonly bytes: ArrayBuffer;
}

/**
 * Secrets in IndexedDB, locked with a key that lies there too: scripts can use that one, but never
 * read it out, so what is copied from the browser's files or from its tools opens nothing.
 */
export function openBrowserSecureKeys(name = databaseName): SecureKeys {
  /** Opened each time: phones drop the connections of pages that were away. */
  async function inTable<T>(
    mode: IDBTransactionMode,
    work: (table: IDBObjectStore) => IDBRequest<T>,
  ): Promise<T> {
    const database = await openIndexedValues(name);
    try {
      return await new Promise<T>((resolve, reject) => {
        const transaction = database.transaction(valuesTable, mode);
        const request = work(transaction.objectStore(valuesTable));
        transaction.commit();
        transaction.oncomplete = () => resolve(request.result);
        transaction.onabort = () => reject(transaction.error);
      });
    } finally {
      database.close();
    }
  }

  const readCipherKey = (): Promise<CryptoKey | undefined> =>
    inTable('readonly', (table) => table.get(cipherKeyName));

  /** Of several that are made at the same moment, only the first counts. */
  async function makeCipherKey(): Promise<CryptoKey> {
    const algorithm = { name: cipher, length: 256 };
    const key = await crypto.subtle.generateKey(algorithm, false, ['encrypt', 'decrypt']);
    try {
      await inTable('readwrite', (table) => table.add(key, cipherKeyName));
      return key;
    } catch (error) {
      const first = await readCipherKey();
      if (!first) throw error;
      return first;
    }
  }

  return {
    async read(key) {
      const locked: Locked | undefined = await inTable('readonly', (table) => table.get(key));
      const opener = locked && (await readCipherKey());
      if (!opener) return undefined;
      const { iv, bytes } = locked;
      const text = await crypto.subtle.decrypt({ name: cipher, iv }, opener, bytes);
      return new TextDecoder().decode(text);
    },
    async write(key, secret) {
      const iv = crypto.getRandomValues(new Uint8Array(12));
      const locker = (await readCipherKey()) ?? (await makeCipherKey());
      const text = utf8Bytes(secret);
      const bytes = await crypto.subtle.encrypt({ name: cipher, iv }, locker, text);
      await inTable('readwrite', (table) => table.put({ iv, bytes } satisfies Locked, key));
    },
    async remove(key) {
      await inTable('readwrite', (table) => table.delete(key));
    },
  };
}

export const browserSecureKeys: SecureKeys = openBrowserSecureKeys();
