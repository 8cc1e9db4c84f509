import { ApiException } from '#backend/account/client/api-exception.ts';
import { classifyError } from '#backend/telemetry/classify-error.ts';
import { instantOf } from '#base/json.ts';
import { MediaUnavailableError, SyncStateError } from '../sync/sync-errors.ts';

/** What was asked of the service: an answer, or something about one that it is working on. */
export type AskRequest = 'job' | 'turn';

/** Whether the service turned it down for good, may take it later, or may even have taken it. */
export type AskVerdict = 'refused' | 'notAccepted' | 'uncertain';

/** Something that a question rests on couldn't be sent before it. */
export class SourcePushFailed extends Error {
  override readonly name = 'SourcePushFailed';

  constructor(cause: unknown) {
    super('source_push_failed', { cause });
  }
}

/** What is kept here doesn't allow the request. */
export const isStateError = (error: unknown): error is Error =>
  error instanceof SyncStateError || error instanceof MediaUnavailableError;

const refusedJobs: ReadonlySet<string> = new Set([
  '404 not_found',
  '404 source_unavailable',
  '403 source_withheld',
  '403 ai_authorization_revoked',
]);

const unreadyService: ReadonlySet<string> = new Set([
  '503 provider_unconfigured',
  '503 provider_identity_unconfigured',
  '503 policy_unavailable',
]);

const refusingStatuses: ReadonlySet<number> = new Set([400, 402, 403, 404, 409, 410, 422]);

export function classifyConfidantFailure(error: unknown, request: AskRequest): AskVerdict {
  if (request === 'turn' && isStateError(error)) return 'refused';
  if (!(error instanceof ApiException)) return 'uncertain';
  const { status, code } = error;
  const reply = `${status} ${code}`;
  if (request === 'job') return refusedJobs.has(reply) ? 'refused' : 'uncertain';
  if (code === 'turn_in_progress' || unreadyService.has(reply)) return 'notAccepted';
  const isOwnCode = code !== '' && !code.startsWith('HTTP_');
  return isOwnCode && refusingStatuses.has(status) ? 'refused' : 'uncertain';
}

export const isServerError = (error: unknown): error is ApiException =>
  error instanceof ApiException && error.status >= 500;

/** Under which code a failure is kept with its question. */
export function errorCodeOf(error: unknown): string {
  if (error instanceof SourcePushFailed) return errorCodeOf(error.cause);
  if (error instanceof ApiException) return error.code;
  if (isStateError(error)) return error.message;
  const { domain, code } = classifyError(error);
  if (domain === 'net') return code === 'timeout' ? 'timeout' : 'offline';
  return error instanceof Error ? error.message : String(error);
}

/** The service says that one can't ask at all at present. */
export interface AccessBlock {
  readonly code: string;
  /** A limit is used up, and asking goes on when it is renewed. */
  readonly isLimit: boolean;
  readonly resetAtMs: number | undefined;
}

const blockingReplies: ReadonlySet<string> = new Set([
  '403 region_unavailable',
  '503 policy_unavailable',
]);

export function accessBlockOf(error: unknown): AccessBlock | undefined {
  if (!(error instanceof ApiException)) return undefined;
  const { status, code, details } = error;
  if (status === 402) {
    const isNamed = code !== '' && !code.startsWith('HTTP_');
    const resetAtMs = instantOf(details?.resetAt);
    return {
      code: isNamed ? code : 'quota_exhausted',
      isLimit: true,
      resetAtMs: resetAtMs && Math.trunc(resetAtMs),
    };
  }
  if (!blockingReplies.has(`${status} ${code}`)) return undefined;
  return { code, isLimit: false, resetAtMs: undefined };
}

/**
 * The service has looked at this very question, and doesn't have it. What it says of itself, or of
 * whoever asks, tells nothing of one that it may have taken before.
 */
export const isTurnedDown = (error: unknown): boolean =>
  error instanceof ApiException &&
  !accessBlockOf(error) &&
  classifyConfidantFailure(error, 'turn') === 'refused';

/** Whether the records that went along with a question may be what the service didn't like. */
export function shouldRetryWithoutEnsure(error: unknown): boolean {
  if (!(error instanceof ApiException) || accessBlockOf(error)) return false;
  if (error.status >= 500) return true;
  return classifyConfidantFailure(error, 'turn') === 'refused' && error.code !== 'daily_capacity';
}

const second = 1000;

/** How long to leave the service alone after it has failed so many times, at least once. */
export const serverFailureBackoffMs = (failures: number): number =>
  Math.min(30 * second * 2 ** (failures - 1), 300 * second);

/** How long to wait before a stream that broke off is opened for the nth time. */
export const jobStreamBackoffMs = (attempt: number): number =>
  Math.min(2 * second * 2 ** (attempt - 1), 15 * second);
