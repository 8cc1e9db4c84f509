/*
 * Sends session and account requests to the backend and turns the outcome into a value or an
 * AuthFailure. The request methods turn away blank tokens with badRequest before anything is sent,
 * then give call a path, the accepted statuses and a parser. call opens the exchange, reads the
 * body, and either runs the parser or derives the failure from the status and the body's error.
 * Nothing changes here between calls, so keeping tokens and acting on a failure are left to the
 * caller.
 */
import { filledTextOf, integerOf, objectIn, textOf, valueInBytes } from '#base/json.ts';
import type { Http } from '#platform/http.ts';
import { toBackend } from '../../to-backend.ts';
import {
  type AccountProfile,
  type AuthProvider,
  parseAccountProfile,
  parseAuthProviders,
} from './account-profile.ts';
import {
  type AccountResult,
  type AuthFailure,
  accountErrorForStatus,
  failed,
} from './auth-failure.ts';
import type { DeviceInfo } from './device-info.ts';

/**
 * Given to the request and again to the reading of its body, rather than once for the whole call.
 */
const limitMs = 15_000;

export interface AuthCall<T> {
  readonly method: 'GET' | 'POST' | 'DELETE';
  readonly path: string;
  /**
   * Statuses whose body may go to parse. Another one becomes a failure through
   * authErrorFromResponse, even if it is a 2xx.
   */
  readonly accepted: readonly number[];
  /** What a good answer says; nothing when it can't be understood. */
  readonly parse: (body: unknown, status: number) => T | undefined;
  readonly body?: object;
  readonly accessToken?: string;
}

export interface TokenPair {
  readonly accessToken: string;
  readonly accessLifetimeSeconds: number;
  readonly refreshToken: string;
}

/** The ways into the account that its owner has to close over there. */
export interface AccountDeletionResult {
  readonly providers: readonly AuthProvider[];
}

export const authHeaders = { Accept: 'application/json', 'x-tessavel-auth-protocol': '2' };

/** Asks the backend about sessions and accounts. Every failure is a value; nothing is repeated. */
export class AuthApi {
  readonly address: string;
  readonly #http: Http;

  constructor(address: string, http: Http) {
    this.address = address;
    this.#http = http;
  }

  async call<T>({ method, path, accepted, parse, body, accessToken }: AuthCall<T>) {
    const request = {
      method,
      path,
      headers: authHeaders,
      accessToken,
      body: body && JSON.stringify(body),
      timeoutMs: limitMs,
    };
    const opening = this.#http.open(toBackend(this.address, request));
    const answer = await opening.catch(() => undefined);
    if (!answer) return failed('unavailable');
    const isAccepted = accepted.includes(answer.status);
    // The body is read before a refusal is reported, since its error tells session_revoked from a
    // plain 401. If it breaks off, a 410 ends as unavailable, because nothing confirms
    // account_deleted.
    const read = await answer.read(limitMs).catch(() => undefined);
    if (!isAccepted) return failed(authErrorFromResponse(answer.status, read));
    // An empty byte array is still truthy and so reaches parse, which the 204 answers to logout
    // and deletion rely on. A parser has to return undefined for a bad answer, as null or false
    // would count as a value.
    const value = read && parse(valueInBytes(read), answer.status);
    return value === undefined ? failed('unavailable') : { value };
  }

  async requestTokenRefresh(
    refreshToken: string,
    device: DeviceInfo,
  ): Promise<AccountResult<TokenPair>> {
    if (!refreshToken.trim()) return failed('badRequest');
    return this.call({
      method: 'POST',
      path: '/api/v2/auth/refresh',
      accepted: [200],
      parse: parseTokenPair,
      body: { refreshToken, device },
    });
  }

  async fetchMe(accessToken: string): Promise<AccountResult<AccountProfile>> {
    if (!accessToken.trim()) return failed('badRequest');
    return this.call({
      method: 'GET',
      path: '/api/v2/me',
      accepted: [200],
      parse: parseMeResponse,
      accessToken,
    });
  }

  async requestAccountDeletion(
    accessToken: string,
    refreshToken: string,
  ): Promise<AccountResult<AccountDeletionResult>> {
    if (!accessToken.trim() || !refreshToken.trim()) return failed('badRequest');
    return this.call({
      method: 'DELETE',
      path: '/api/v2/me',
      accepted: [202, 204],
      parse: parseAccountDeletion,
      body: { refreshToken },
      accessToken,
    });
  }

  async postLogout(refreshToken: string): Promise<AccountResult<true>> {
    if (!refreshToken.trim()) return failed('badRequest');
    return this.call({
      method: 'POST',
      path: '/api/v2/auth/logout',
      accepted: [204],
      parse: () => true as const,
      body: { refreshToken },
    });
  }
}

/** Why a call for an account was refused; the body is missing if it never came whole. */
export function authErrorFromResponse(status: number, body: Uint8Array | undefined): AuthFailure {
  // Without a usable body the status alone decides: 429 stays rateLimited, while 401 becomes
  // unavailable rather than invalidToken.
  const answer = objectIn(body && valueInBytes(body));
  // Some network's own page knows nothing of the session.
  if (status === 401 && answer?.error == null) return 'unavailable';
  return accountErrorForStatus(status, textOf(answer?.error));
}

function parseTokenPair(body: unknown): TokenPair | undefined {
  const pair = objectIn(body);
  const accessToken = filledTextOf(pair?.accessToken);
  const refreshToken = filledTextOf(pair?.refreshToken);
  // A missing lifetime counts as 0 and fails the check below, so a pair with accessExpiresIn 900
  // but no refreshExpiresIn is refused whole.
  const accessLifetimeSeconds = integerOf(pair?.accessExpiresIn) ?? 0;
  const refreshLifetimeSeconds = integerOf(pair?.refreshExpiresIn) ?? 0;
  if (!accessToken || !refreshToken) return undefined;
  if (accessLifetimeSeconds < 1 || refreshLifetimeSeconds < 1) return undefined;
  return { accessToken, accessLifetimeSeconds, refreshToken };
}

function parseMeResponse(body: unknown): AccountProfile | undefined {
  const me = objectIn(body);
  // A missing count becomes -1 and is refused, whereas 0 passes.
  return (integerOf(me?.activeSessions) ?? -1) < 0 ? undefined : parseAccountProfile(me?.user);
}

function parseAccountDeletion(body: unknown, status: number): AccountDeletionResult | undefined {
  // Decided by the status before the body is looked at, as a 204 carries none.
  if (status === 204) return { providers: [] };
  const answer = objectIn(body);
  if (answer?.deleted !== true || answer.providerRevocation !== 'manual_required') return undefined;
  const providers = parseAuthProviders(answer.providers);
  return providers && { providers };
}
