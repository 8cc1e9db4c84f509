/*
 * Sends an account's changed records to the backend and fetches pages of changed ones, both by way
 * of `#call`, which gets an access token from the account service and hands it to `#send`. What
 * comes back is checked field by field before it leaves as typed records. Whatever keeps an answer
 * from being used ends as a `SettingsRefusal`, whose reason tells the caller how to go on.
 */
import type { AccountService } from '#backend/account/session/account-service.ts';
import { authErrorFromResponse } from '#backend/account/session/auth-api.ts';
import type { AccountResult, AuthFailure } from '#backend/account/session/auth-failure.ts';
import { type BackendRequest, toBackend } from '#backend/to-backend.ts';
import { integerOf, type JsonObject, objectIn, textOf, valueInBytes } from '#base/json.ts';
import { type Http, type HttpResponse, retryAfterMsOf } from '#platform/http.ts';
import type { ItemRecord } from '../../records/item-record.ts';
import type { SyncError } from '../../sync/sync-states.ts';
import { SettingsRefusal } from './settings-refusal.ts';

const limitMs = 30_000;

export interface PushResultEntry {
  readonly kind: string;
  readonly recordId: string;
  readonly isAccepted: boolean;
  readonly serverSeq: number;
}

export interface PullPage {
  readonly records: readonly ItemRecord[];
  readonly next: number;
  readonly hasMore: boolean;
}

interface RemoteParts {
  readonly address: string;
  readonly http: Http;
  readonly account: AccountService;
}

type SettingsRequest = Pick<BackendRequest, 'method' | 'path' | 'query' | 'body'>;

/** Asks the backend for settings and birth of an account. Whatever else than an answer comes is thrown. */
export class SettingsSyncRemote {
  readonly #parts: RemoteParts;

  constructor(parts: RemoteParts) {
    this.#parts = parts;
  }

  async pushItems(
    accountId: string,
    deviceId: string,
    items: readonly ItemRecord[],
  ): Promise<readonly PushResultEntry[]> {
    // The device is named once for the whole request, so the records go without `deviceId`,
    // `dirty` and `serverSeq`. A deleted record carries no payload at all, while a live one
    // without a payload says `null`, since `JSON.stringify` would drop an undefined field.
    const records = items.map(({ kind, recordId, updatedAt, deleted, payload }) => {
      const record = { kind, recordId, updatedAt, deleted };
      return deleted ? record : { ...record, payload: payload ?? null };
    });
    const { results } = await this.#call(accountId, {
      method: 'POST',
      path: '/api/v2/sync/push',
      body: JSON.stringify({ deviceId, records }),
    });
    return listOf(results, (result) => ({
      kind: known(textOf(result.kind)),
      recordId: known(textOf(result.recordId)),
      isAccepted: known(textOf(result.status)) === 'accepted',
      serverSeq: known(integerOf(result.serverSeq)),
    }));
  }

  async pullPage(accountId: string, cursor: number, limit: number): Promise<PullPage> {
    const page = await this.#call(accountId, {
      method: 'GET',
      path: '/api/v2/sync/pull',
      query: { since: cursor, limit },
    });
    return {
      records: listOf(page.records, pulledItem),
      next: known(integerOf(page.next)),
      hasMore: page.hasMore === true,
    };
  }

  /**
   * Throws for each failure, so that callers deal with nothing but a JSON object. The account is
   * compared before a token is asked for, because after a change of accounts the records would
   * otherwise go out under someone else's token.
   */
  async #call(accountId: string, request: SettingsRequest): Promise<JsonObject> {
    const { account } = this.#parts;
    if (account.accountId !== accountId) throw new SettingsRefusal('signedOut');
    const result = await account.withAccessToken((token) => this.#send(request, token));
    // A failure that `reasonOf` has no entry for is taken as being signed out.
    if (result.failure) throw new SettingsRefusal(reasonOf[result.failure] ?? 'signedOut');
    const { status } = result.value;
    if (status > 299 && status !== 304) throw refusalIn(result.value, request);
    return known(objectIn(valueInBytes(result.value.body)));
  }

  /**
   * Gives failures back instead of throwing them, as `withAccessToken` expects a result. Reading
   * the body stands inside the `try` too, so a connection that breaks halfway through the answer
   * also counts as offline. Only 401 and 410 become failures here; other statuses go back as
   * values and are judged in `#call`.
   */
  async #send(request: SettingsRequest, token: string): Promise<AccountResult<HttpResponse>> {
    const { address, http } = this.#parts;
    const headers = { Accept: 'application/json' };
    const made = { ...request, headers, accessToken: token, timeoutMs: limitMs };
    try {
      const answer = await http.open(toBackend(address, made));
      const { status, header } = answer;
      const response = { status, header, body: await answer.read(limitMs) };
      if (status !== 401 && status !== 410) return { value: response };
      return { failure: authErrorFromResponse(status, response.body) };
    } catch {
      return { failure: 'offline' };
    }
  }
}

const reasonOf: Readonly<Partial<Record<AuthFailure, SyncError>>> = {
  offline: 'offline',
  accountDeleted: 'accountDeleted',
  rateLimited: 'rateLimited',
  unavailable: 'unavailable',
};

const codeIn = ({ body }: HttpResponse): string | undefined =>
  textOf(objectIn(valueInBytes(body))?.error);

/** A page that isn't as agreed is no better than none. */
function known<T>(value: T | undefined): T {
  if (value === undefined) throw new SettingsRefusal('unavailable');
  return value;
}

/**
 * One element that isn't an object, or that `read` can't use, discards the whole list, so a page
 * is never taken in by halves.
 */
function listOf<T>(value: unknown, read: (json: JsonObject) => T): readonly T[] {
  if (!Array.isArray(value)) throw new SettingsRefusal('unavailable');
  return value.map((element) => read(known(objectIn(element))));
}

function pulledItem(json: JsonObject): ItemRecord {
  const deleted = json.deleted === true;
  // A payload sent along with a deletion is ignored, and `null` becomes undefined. Any other
  // payload has to be an object.
  const payload = deleted ? undefined : (json.payload ?? undefined);
  return {
    kind: known(textOf(json.kind)),
    recordId: known(textOf(json.recordId)),
    payload: payload === undefined ? undefined : known(objectIn(payload)),
    updatedAt: known(integerOf(json.updatedAt)),
    deviceId: known(textOf(json.deviceId)),
    deleted,
    dirty: false,
    serverSeq: known(integerOf(json.serverSeq)),
  };
}

/**
 * The code counts only together with its status: 413 with "quota_exceeded" gives `quotaExceeded`,
 * but 413 with another code falls through to `rejected`. Of the rest, 404, 409 and 429 have
 * reasons of their own, and 500 and above is `unavailable`.
 */
function reasonOfStatus(status: number, code: string | undefined): SyncError {
  if (status === 413 && code === 'quota_exceeded') return 'quotaExceeded';
  if (status === 400 && code === 'invalid_record') return 'invalidRecord';
  const known = { 404: 'notFound', 409: 'busy', 429: 'rateLimited' } as const;
  if (status in known) return known[status as keyof typeof known];
  return status < 500 ? 'rejected' : 'unavailable';
}

function refusalIn(response: HttpResponse, { method }: SettingsRequest): SettingsRefusal {
  const { status, body } = response;
  return new SettingsRefusal(reasonOfStatus(status, codeIn(response)), {
    index: integerOf(objectIn(valueInBytes(body))?.index),
    // Only who asks for news is told when to come back.
    retryAfterMs: method === 'GET' ? retryAfterMsOf(response) : undefined,
  });
}
