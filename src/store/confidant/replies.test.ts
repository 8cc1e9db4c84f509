/*
 * Pins down how a failed request, a failed send, a cancel and an access block are each turned into
 * a verdict or state. The tests share no state: small builders make the error, the failure or the
 * job status, and tables pair each with its expected outcome. An error passes first through the
 * classifier and the code reader, and the same pair then feeds the step that decides whether a
 * question is queued again or has failed. Time is handed in as a plain number, so no clock is
 * needed.
 */
import { expect, test } from 'vitest';
import { ApiException } from '#backend/account/client/api-exception.ts';
import type { JobStatus } from '#backend/answers/job-status.ts';
import { SyncStateError } from '../sync/sync-errors.ts';
import { accessSnapshot } from './access-snapshot.ts';
import { faultOfCode } from './ask-faults.ts';
import { readIntent } from './ask-intent.ts';
import { afterCancel } from './cancel-question.ts';
import {
  accessBlockOf,
  classifyConfidantFailure,
  errorCodeOf,
  shouldRetryWithoutEnsure,
} from './failures.ts';
import { afterFailedTurn } from './turn-outcome.ts';

/**
 * Without a code the exception is marked as having none from the server, so refusal(409) is a bare
 * status while refusal(409, 'conflict') is a reason the server gave.
 */
const refusal = (status: number, code?: string, details = {}) =>
  new ApiException({ status, code, details, codeFromServer: code !== undefined });

// Each error is judged twice, as the failure of a turn and of a job. A 409 with the code conflict
// is a refusal for a turn but leaves a job uncertain; without a code both are uncertain.
test.each([
  [refusal(409), 'uncertain', 'uncertain'],
  [refusal(409, 'conflict'), 'refused', 'uncertain'],
  [refusal(409, 'turn_in_progress'), 'notAccepted', 'uncertain'],
  [refusal(500, 'busy'), 'uncertain', 'uncertain'],
  [refusal(503, 'policy_unavailable'), 'notAccepted', 'uncertain'],
  [refusal(404, 'not_found'), 'refused', 'refused'],
  [refusal(403, 'source_withheld'), 'refused', 'refused'],
  [new SyncStateError('conflict'), 'refused', 'uncertain'],
  [new TypeError('Failed to fetch'), 'uncertain', 'uncertain'],
])('%s is judged by what was asked for', (error, turn, job) => {
  expect([classifyConfidantFailure(error, 'turn'), classifyConfidantFailure(error, 'job')]).toEqual(
    [turn, job],
  );
});

test('what is told of a failure comes from its code', () => {
  // The second code has text after its name and must still count as a network fault; the last is
  // one that nobody knows and has to fall to unknown.
  const codes = ['QUOTA_EXHAUSTED', 'SocketException: gone', 'lease_expired', 'whatever'];
  expect(codes.map(faultOfCode)).toEqual(['quotaExhausted', 'network', 'busy', 'unknown']);
  expect(errorCodeOf(new DOMException('', 'TimeoutError'))).toBe('timeout');
});

const failed = (error: unknown, intent = {}, mayHaveArrived = false) => {
  const failure = {
    code: errorCodeOf(error),
    verdict: classifyConfidantFailure(error, 'turn'),
    mayHaveArrived,
    isOfRecords: error instanceof SyncStateError,
  };
  // The verdict, the error code and whether the request may have arrived go in together, since the
  // next state depends on more than the error.
  const { change, needsHead } = afterFailedTurn(readIntent(intent), failure);
  // This looks for the key, not its value: a dispatchedAt that is present but undefined still
  // counts as anew, which reading the value could not tell from a missing one.
  const isAnew = 'dispatchedAt' in change.members!;
  return { ...change.members, state: change.state, isAnew, needsHead };
};

// The head rows differ in the retries already made: from none it goes to 1 and stays queued, from
// 2 it reaches 3 and fails. The two rows with a failed fetch differ only in mayHaveArrived, and
// only the one that never began is sent anew.
test.each([
  [
    'a moved head',
    failed(refusal(409, 'head_changed')),
    { state: 'queued', isAnew: true, needsHead: true, headRetries: 1 },
  ],
  [
    'a head that moved three times',
    failed(refusal(409, 'head_changed'), { headRetries: 2 }),
    { state: 'failed', headRetries: 3 },
  ],
  [
    'a refusal',
    failed(refusal(402, 'quota_exhausted')),
    { state: 'failed', error: 'quota_exhausted' },
  ],
  [
    'another question on its way',
    failed(refusal(409, 'turn_in_progress')),
    { state: 'queued', isAnew: true },
  ],
  [
    'a lost answer',
    failed(new TypeError('Failed to fetch'), {}, true),
    { state: 'queued', isAnew: false },
  ],
  [
    'a request that never began',
    failed(new TypeError('Failed to fetch')),
    { state: 'queued', isAnew: true },
  ],
  [
    'a missing record',
    failed(new SyncStateError('record_unavailable')),
    { state: 'failed', failureStage: 'records' },
  ],
])('after %s a question goes on or ends', (_, outcome, expected) => {
  // Members that a row doesn't name are not compared.
  expect(outcome).toMatchObject(expected);
});

const job = (state: string, result?: object): JobStatus => ({
  id: 'job',
  state,
  result: result as JobStatus['result'],
  error: undefined,
});

// A job that succeeded with a result wins over an earlier cancel, and one that failed leaves the
// state as it was.
test.each([
  ['accepted', job('canceled'), 'cancelled', undefined],
  ['cancelled', job('succeeded', {}), 'accepted', undefined],
  ['cancelled', job('failed'), 'cancelled', undefined],
  ['accepted', job('failed'), 'accepted', undefined],
  // The service goes on for now.
  ['accepted', job('running'), 'cancelled', true],
  ['cancelled', job('running'), 'cancelled', true],
] as const)('stopped while %s, with %o', (before, status, state, cancelPending) => {
  expect(afterCancel(before, status)).toEqual({ state, members: { cancelPending } });
});

test('a limit leaves the gate open, and ends when the service said', () => {
  const capabilities = { aiUnavailableReason: undefined, features: {} };
  const facts = { isGuest: false, hasConsent: true, capabilities, block: undefined };
  const limited = { ...facts, block: accessBlockOf(refusal(402, undefined, { resetAt: 500.7 })) };
  expect(accessSnapshot(limited, 499)).toMatchObject({
    gate: 'none',
    isAllowed: false,
    limit: { code: 'quota_exhausted', resetAtMs: 500 },
  });
  // The reset time 500.7 is cut to 500. At 499 the limit still holds; at 500 the snapshot equals
  // one without a block.
  expect(accessSnapshot(limited, 500)).toEqual(accessSnapshot(facts, 500));
  const closed = { ...facts, block: accessBlockOf(refusal(403, 'region_unavailable')) };
  expect(accessSnapshot(closed, 0)).toMatchObject({ gate: 'unavailable', isAllowed: false });
  expect(accessSnapshot({ ...closed, isGuest: true }, 0).gate).toBe('loginRequired');
  const off = { ...capabilities, features: { ask: false, images: false } };
  expect(accessSnapshot({ ...facts, capabilities: off }, 0)).toMatchObject({
    gate: 'unavailable',
    allowsImages: false,
  });
  expect([403, 402, 500].map((status) => shouldRetryWithoutEnsure(refusal(status, 'x')))).toEqual([
    true,
    false,
    true,
  ]);
});
