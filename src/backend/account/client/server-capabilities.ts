/*
 * Asks the backend what it offers and checks the answer before any of it is used. A refusal, an
 * answer that is no object and a checked member of the wrong kind all throw.
 */
import { type JsonObject, numberOf, objectIn, textOf } from '#base/json.ts';
import type { ApiClient } from './api-client.ts';
import { decodeApiResponse } from './api-exception.ts';

export interface ServerCapabilities {
  /** Why no questions are answered at present. */
  readonly aiUnavailableReason: string | undefined;
  readonly features: JsonObject;
}

const timeoutMs = 30_000;

/** Some members may be missing, but not be of another kind. */
function optional<T>(value: unknown, read: (value: unknown) => T | undefined): T | undefined {
  // Null counts as missing: it gives undefined, while a number where a text belongs throws.
  const known = read(value);
  if (known === undefined && value !== undefined && value !== null)
    throw new TypeError('The capabilities are of another kind');
  return known;
}

export async function fetchCapabilities(
  client: ApiClient,
  accessToken: string,
): Promise<ServerCapabilities> {
  const path = '/api/v3/capabilities';
  const request = { method: 'GET', path, accessToken, timeoutMs } as const;
  const answer = objectIn(decodeApiResponse(await client.send(request)));
  if (!answer) throw new TypeError('The capabilities are no object');
  // These two results are dropped on purpose of the check alone: a wrong kind throws, though the
  // values aren't handed on.
  optional(answer.recordProtocol, numberOf);
  optional(answer.dataVersion, textOf);
  return {
    aiUnavailableReason: optional(answer.aiUnavailableReason, textOf),
    features: objectIn(answer.features) ?? {},
  };
}
