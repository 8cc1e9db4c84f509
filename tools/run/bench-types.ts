import type { Page } from 'playwright';

export interface Benchmark {
  readonly name: string;
  /** What we want to stay under, as people read it: "5 ms". */
  readonly aim?: string;
  readonly run: () => void | Promise<void>;
}

export interface BenchRow {
  readonly name: string;
  readonly median: string;
  readonly aim?: string;
}

export interface BrowserBench {
  /** A fresh page of the built catalogue at phone size, the processor slowed four times. */
  open(path: string): Promise<Page>;
}
