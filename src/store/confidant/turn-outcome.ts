import type { AskIntent, IntentChange } from './ask-intent.ts';
import type { AskVerdict } from './failures.ts';

/** Why a question did not get to the service, or not for sure. */
export interface TurnFailure {
  readonly code: string;
  readonly verdict: AskVerdict;
  /** No request for it has begun since it was last certain that the service doesn't have it. */
  readonly isUnsent: boolean;
  /** What is kept here stood in the way. */
  readonly isOfRecords: boolean;
}

interface TurnOutcome {
  readonly state: 'queued' | 'failed';
  /** The next attempt begins as if there had been none. */
  readonly isAnew: boolean;
  /** The conversation has gone on somewhere else, and that has to be fetched first. */
  readonly needsHead?: boolean;
}

const headRetryLimit = 3;

/** What follows from a failure: the first row that fits. */
const outcomes: readonly (readonly [
  fits: (failure: TurnFailure, headRetries: number) => boolean,
  outcome: TurnOutcome,
])[] = [
  [
    (failure, headRetries) => isHeadChanged(failure) && headRetries < headRetryLimit,
    { state: 'queued', isAnew: true, needsHead: true },
  ],
  [({ verdict }) => verdict === 'refused', { state: 'failed', isAnew: true }],
  [({ verdict }) => verdict === 'notAccepted', { state: 'queued', isAnew: true }],
  [({ isUnsent }) => isUnsent, { state: 'queued', isAnew: true }],
  // The service may have it: the next attempt must be the same request.
  [() => true, { state: 'queued', isAnew: false }],
];

const isHeadChanged = ({ verdict, code }: TurnFailure): boolean =>
  verdict === 'refused' && code === 'head_changed';

export interface FailedTurn {
  readonly change: IntentChange;
  readonly needsHead: boolean;
}

/**
 * What becomes of a question that could not be handed over. When it goes out again is for
 * `PendingQuestions` to say.
 */
export function afterFailedTurn(intent: AskIntent, failure: TurnFailure): FailedTurn {
  const headRetries = (intent.headRetries ?? 0) + (isHeadChanged(failure) ? 1 : 0);
  const [, outcome] = outcomes.find(([fits]) => fits(failure, headRetries))!;
  return {
    change: {
      state: outcome.state,
      members: {
        ...(outcome.isAnew && { dispatchedAt: undefined, expectedHead: undefined }),
        ...(headRetries > 0 && { headRetries }),
        error: failure.code,
        failureStage: failure.isOfRecords ? 'records' : undefined,
      },
    },
    needsHead: outcome.needsHead ?? false,
  };
}
