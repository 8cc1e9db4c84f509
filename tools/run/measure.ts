export function median(values: readonly number[]): number {
  const sorted = values.toSorted((a, b) => a - b);
  const middle = Math.floor(sorted.length / 2);
  return sorted.length % 2 === 1 ? sorted[middle]! : (sorted[middle - 1]! + sorted[middle]!) / 2;
}

/** A duration as people read it: "12 µs", "3.4 ms", "1.25 s". */
export function formatMs(durationMs: number): string {
  const [value, unit] =
    durationMs < 1
      ? [durationMs * 1000, 'µs']
      : durationMs < 1000
        ? [durationMs, 'ms']
        : [durationMs / 1000, 's'];
  return `${Number(value.toPrecision(3))} ${unit}`;
}

const sampleMs = 5;
const budgetMs = 1000;
const fewestSamples = 5;

/** The median time of one run. What is too quick for the clock is timed by many runs at once. */
export async function measureMs(run: () => void | Promise<void>): Promise<number> {
  const timeMs = async (runs: number) => {
    const startedMs = performance.now();
    for (let count = 0; count < runs; count++) {
      const pending = run();
      if (pending) await pending;
    }
    return performance.now() - startedMs;
  };
  await timeMs(1);
  let runs = 1;
  while ((await timeMs(runs)) < sampleMs && runs < 1e6) runs *= 4;
  const samples: number[] = [];
  const endMs = performance.now() + budgetMs;
  while (samples.length < fewestSamples || performance.now() < endMs)
    samples.push((await timeMs(runs)) / runs);
  return median(samples);
}
