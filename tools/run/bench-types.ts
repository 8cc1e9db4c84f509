import type { Page } from 'playwright';
import type { BuildKind } from './serve.ts';

export interface Benchmark {
  readonly name: string;
  /** What we want to stay under, as people read it: "5 ms". */
  readonly aim?: string;
  /** Runs once in each of a few fresh processes, as the first thing that they do. */
  readonly cold?: boolean;
  readonly run: () => void | Promise<void>;
}

export interface BenchRow {
  readonly name: string;
  readonly median: string;
  readonly aim?: string;
}

export interface BrowserBench {
  /**
   * A fresh page at phone size, the processor slowed four times: of the built catalogue, or of the
   * app as people get it, by somebody who knows it unless they are new.
   */
  open(path: string, build?: BuildKind, who?: { readonly isNew?: boolean }): Promise<Page>;
  /** The same for the app's start, which nothing disturbs: the page is only asked at the end. */
  start<T>(restMs: number, read: () => Promise<T>): Promise<T>;
}
