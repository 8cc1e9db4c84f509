import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import type { SignSource } from './sign-viewer-args.ts';

/** Where the reader of a paper begins: with the text, or with what is asked about the sign. */
export type SignPaperAnchor = 'read' | 'ask';

export interface PaperPlace {
  readonly anchor?: SignPaperAnchor | undefined;
  /** A question or an answer that is to be seen; the reader then begins there. */
  readonly messageId?: string | undefined;
}

export interface SignPaperOptions extends PaperPlace {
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
