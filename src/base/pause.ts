/** Without a time, until whatever else waits has had its turn. */
export const pause = (durationMs = 0): Promise<void> =>
  new Promise((resolve) => {
    setTimeout(resolve, durationMs);
  });
