/**
 * Asks the browser to keep what this site has stored; left alone, some clear it when space runs
 * short or nobody came by for weeks. Tells whether it will.
 */
export async function askForLastingStorage(): Promise<boolean> {
  try {
    return (await navigator.storage.persisted()) || (await navigator.storage.persist());
  } catch {
    return false;
  }
}
