/**
 * Runs before the app in a new browser, which then holds what an earlier introduction has left: the
 * app would otherwise begin with it. Requests for one database are answered in their order, so that
 * the app, which opens it later, reads this already.
 */
export const introducedScript = `{
  const open = () => {
    const request = indexedDB.open('tessavel-preferences', 1);
    request.onupgradeneeded = () => {
      request.result
        .createObjectStore('values')
        .put('2026-01-01T00:00:00.000Z', 'tessavel_onboarding_done_at');
    };
    request.onsuccess = () => request.result.close();
  };
  try {
    if (top === window) open();
  } catch {
    // Some pages may keep nothing.
  }
}`;
