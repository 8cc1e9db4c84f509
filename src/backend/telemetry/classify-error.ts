/*
 * Turns a thrown value into a domain, a code and, for an answer of the backend, its status. The
 * tests run from the special classes down to plain Error, and the first that fits decides. An
 * Error that none of them knows is judged by its cause, or else by whether its message is itself a
 * listed code. A message that isn't listed is never passed on; it ends as "other".
 */
import { ArgumentError } from '#base/argument-error.ts';
import { isTimeout } from '#platform/http.ts';
import { browserNetwork } from '#platform/network.ts';
import { StoreError } from '#platform/store-error.ts';
import { ApiTimeoutError } from '../account/client/api-client.ts';
import { ApiException } from '../account/client/api-exception.ts';
import { ScopeClosedException } from '../account/client/request-scope.ts';
import { RequestCancelledException } from '../account/scope/session-scope.ts';
import { type ErrorDomain, errorCodes } from './error-codes.ts';

export interface ClassifiedError {
  readonly domain: ErrorDomain;
  readonly code: string;
  /**
   * Set only for an ApiException; an api code that was found in a message comes without one.
   */
  readonly status?: number;
}

/** A failed request; why, a browser only tells by whether the device has a network. */
const isFailedFetch = (error: unknown): boolean =>
  error instanceof TypeError && /fetch|network|load failed/i.test(error.message);

const app = (code: string): ClassifiedError => ({ domain: 'app', code });
const net = (code: string): ClassifiedError => ({ domain: 'net', code });

/** Says of any failure where it came from and what it was, in words that may be told. */
export function classifyError(
  error: unknown,
  isOnline = browserNetwork.isThere.value,
): ClassifiedError {
  if (error instanceof ApiException)
    return { domain: 'api', code: error.code, status: error.status };
  if (error instanceof ApiTimeoutError || isTimeout(error)) return net('timeout');
  // Has to stand before the test for TypeError, since a failed fetch is one too and would be told
  // as type_error.
  if (isFailedFetch(error)) return net(isOnline ? 'other' : 'offline');
  if (error instanceof RequestCancelledException) return app('request_cancelled');
  if (error instanceof ScopeClosedException) return app('state_error');
  if (error instanceof StoreError) return app(error.kind === 'files' ? 'file_system' : 'database');
  if (error instanceof SyntaxError || error instanceof ArgumentError) return app('format_error');
  if (error instanceof TypeError) return app('type_error');
  // A DOMException is an Error as well, so behind the next test it would be judged by its message.
  if (error instanceof DOMException) return app('file_system');
  if (error instanceof Error) {
    const { cause, message } = error;
    // A wrapper is told as what it wraps: an Error whose cause is a SyntaxError gives
    // format_error. The same isOnline goes along, so one reading of the network holds for the
    // whole chain.
    if (cause !== undefined) return classifyError(cause, isOnline);
    if (errorCodes.api.has(message)) return { domain: 'api', code: message };
    if (errorCodes.app.has(message)) return app(message);
  }
  return app('other');
}
