import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import type { SignSource } from './sign-viewer-args.ts';

export interface SignPaperOptions {
  readonly source?: SignSource | undefined;
  /** Whose sign it is; left out, it belongs to whoever uses the app now. */
  readonly readings?: ScopeReadings | undefined;
  /** The card as it looks now: the paper unfolds from it. Without one it comes like any page. */
  readonly picture?: HTMLCanvasElement | undefined;
}

/** What the page of the paper is opened with. */
export interface SignPaperArgs extends SignPaperOptions {
  readonly sign: SignResult;
}
