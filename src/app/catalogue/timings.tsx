import { useState } from 'react';
import { pause } from '#base/pause.ts';
import type { AppServices } from '#services/services.ts';
import { useServices } from '#services/use-services.ts';
import styles from './readings.module.css';

export interface Timing {
  readonly name: string;
  /** Done before the clock starts; `run` gets what it gives. */
  readonly prepare?: (services: AppServices) => Promise<unknown>;
  readonly run: (services: AppServices, prepared: never) => unknown;
}

/** A button for each, which says how long it took. */
export function Timings({ timings }: { readonly timings: readonly Timing[] }) {
  return (
    <main className={styles.page}>
      {timings.map((timing) => (
        <TimingRow key={timing.name} timing={timing} />
      ))}
    </main>
  );
}

/** For how long the page itself was at work, in tasks that one would notice. */
async function blockedMsDuring(work: () => unknown): Promise<number> {
  let blockedMs = 0;
  const add = (entries: PerformanceEntryList) => {
    for (const { duration } of entries) blockedMs += duration;
  };
  const observer = new PerformanceObserver((list) => add(list.getEntries()));
  observer.observe({ type: 'longtask' });
  await work();
  // The task that ended the work is told of after its end.
  await pause(100);
  add(observer.takeRecords());
  observer.disconnect();
  return blockedMs;
}

function TimingRow({ timing }: { readonly timing: Timing }) {
  const services = useServices();
  const [result, setResult] = useState('');

  async function measure(): Promise<void> {
    setResult('');
    const prepared = await timing.prepare?.(services);
    let wholeMs = 0;
    const blockedMs = await blockedMsDuring(async () => {
      const startMs = performance.now();
      await timing.run(services, prepared as never);
      wholeMs = performance.now() - startMs;
    });
    setResult(`${wholeMs.toFixed(1)} ms, the page blocked for ${blockedMs.toFixed(0)} ms`);
  }

  return (
    <div className={styles.row}>
      <button type="button" onClick={measure}>
        {timing.name}
      </button>
      <output aria-label={timing.name}>{result}</output>
    </div>
  );
}
