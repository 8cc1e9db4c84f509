/** Why a question failed or can't be asked. */
export type AskFault =
  | 'loginRequired'
  | 'consentRequired'
  | 'fairUse'
  | 'dailyCapacity'
  | 'quotaExhausted'
  | 'headChanged'
  | 'regionUnavailable'
  | 'serviceUnavailable'
  | 'network'
  | 'busy'
  | 'tooLarge'
  | 'crisis'
  | 'unverified'
  | 'withheld'
  | 'recordSyncFailed'
  | 'unknown';

/** A suggestion that became a question, by its place in its list. */
export interface AskPick {
  readonly kind: 'opening' | 'followUp';
  readonly index: number;
}

/** What an answer may draw on beside the question. */
export interface AskContextFlags {
  readonly hasNote: boolean;
  readonly hasPhotos: boolean;
}

/** A question that isn't kept, since it could not be asked. */
export class AskException extends Error {
  override readonly name = 'AskException';
  readonly fault: AskFault;

  constructor(fault: AskFault) {
    super(fault);
    this.fault = fault;
  }

  override toString(): string {
    return `AskException(${this.fault})`;
  }
}

/** What can be wrong with an answer, in the order in which it is offered, as it is sent. */
export const feedbackCategories = {
  misunderstood: 'misunderstood',
  toneUnfit: 'tone_unfit',
  impractical: 'impractical',
  citationIssue: 'citation_issue',
  inappropriate: 'inappropriate',
  other: 'other',
} as const;
export type FeedbackCategory = keyof typeof feedbackCategories;

/** In UTF-16 units. */
export const longestQuestion = 1000;
