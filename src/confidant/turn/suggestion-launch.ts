import type { ReactNode } from 'react';
import type { AskPick } from '#store/confidant/vocabulary.ts';

/** A suggestion on its way to becoming a question. */
export interface SuggestionLaunch {
  readonly pick: AskPick;
  readonly suggestions: readonly string[];
  readonly startedAtMs: number;
  /** The question that it became, once that is stored. */
  readonly questionId: string | undefined;
}

export const launchMs = 690;

/**
 * What a launch leads from and to. Inside an element with `data-launch` both play their own part in it,
 * from the moment they stand there: the source fades, the target appears where the flying text lands.
 */
export interface LaunchParts {
  /** The suggestions as they were; the text of the tapped one has `data-launch-from`. */
  readonly source: ReactNode;
  /** The new turn with the room above it; the text of its question has `data-launch-to`. */
  readonly target: ReactNode;
}
