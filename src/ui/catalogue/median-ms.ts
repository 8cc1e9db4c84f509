/** How long work takes that is done again and again, each time with the number of the run. */
export function medianMs(runs: number, work: (run: number) => unknown): number {
  const times = Array.from({ length: runs }, (_, run) => {
    const startMs = performance.now();
    work(run);
    return performance.now() - startMs;
  });
  return times.toSorted((a, b) => a - b)[runs >> 1]!;
}
