import type { Citation } from '#store/confidant/message-view.ts';
import type { AskPick, FeedbackCategory } from '#store/confidant/vocabulary.ts';

/** A suggestion that was tapped. */
export interface TappedSuggestion {
  readonly pick: AskPick;
  /** The list it stood in. */
  readonly suggestions: readonly string[];
  /** Its text in that list, which can lift out of its place. */
  readonly element: HTMLElement;
}

/** What a reader can do in a conversation. */
export interface TurnDeeds {
  readonly ask: (suggestion: TappedSuggestion) => void;
  readonly askAgain: (questionId: string) => void;
  readonly stop: (questionId: string) => void;
  readonly setHelpful: (answerId: string, isHelpful: boolean) => void;
  /** Fails when the service couldn't be told; the sheet with the reasons then stays open. */
  readonly report: (answerId: string, category: FeedbackCategory, note?: string) => Promise<void>;
  readonly toggleStep: (answerId: string) => void;
  readonly openCitation: (citation: Citation) => void;
}
