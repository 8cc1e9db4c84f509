import type { AskIntent, IntentChange } from './ask-intent.ts';
import type { AskVerdict } from './failures.ts';

/** Why a question did not get to the service, or not for sure. */
export interface TurnFailure {
  readonly code: string;
  readonly verdict: AskVerdict;
  /** The service may have it all the same, from this send or one before it. */
  readonly mayHaveArrived: boolean;
  /** What is kept here stood in the way. */
  readonly isOfRecords: boolean;
}

const headRetryLimit = 3;

const isHeadChanged = ({ verdict, code }: TurnFailure): boolean =>
  verdict === 'refused' && code === 'head_changed';

export interface FailedTurn {
  readonly change: IntentChange;
  /** The conversation has gone on somewhere else, and that has to be fetched first. */
  readonly needsHead: boolean;
}

/**
 * What becomes of a question that could not be handed over. When it goes out again is for
 * `PendingQuestions` to say.
 */
export function afterFailedTurn(intent: AskIntent, failure: TurnFailure): FailedTurn {
  const headRetries = (intent.headRetries ?? 0) + (isHeadChanged(failure) ? 1 : 0);
  const needsHead = isHeadChanged(failure) && headRetries < headRetryLimit;
  return {
    change: {
      state: failure.verdict === 'refused' && !needsHead ? 'failed' : 'queued',
      members: {
        // What the service may have can only be sent as the very same request.
        ...(!failure.mayHaveArrived && { dispatchedAt: undefined, expectedHead: undefined }),
        ...(headRetries > 0 && { headRetries }),
        error: failure.code,
        failureStage: failure.isOfRecords ? 'records' : undefined,
      },
    },
    needsHead,
  };
}
