export const valuesTable = 'values';

/** A database of the browser that holds one table of values by key. */
export function openIndexedValues(name: string): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const request = indexedDB.open(name, 1);
    request.onupgradeneeded = () => request.result.createObjectStore(valuesTable);
    request.onsuccess = () => {
      // Another tab may want to upgrade or delete the store; holding on would block it for good.
      request.result.onversionchange = () => request.result.close();
      resolve(request.result);
    };
    request.onerror = () => reject(request.error);
  });
}
