/*
 * Turns an answer of the backend into its value or into an exception. The body is parsed before
 * the status is judged, since a refusal may explain itself there, either as a text or as an object
 * under "error". What can't be found is left to the defaults of the exception.
 */
import { type JsonObject, objectIn, textOf, valueInBytes } from '#base/json.ts';
import { type HttpResponse, retryAfterMsOf } from '#platform/http.ts';

interface ApiExceptionParts {
  readonly status: number;
  readonly code?: string | undefined;
  readonly message?: string | undefined;
  readonly details?: JsonObject | undefined;
  readonly retryable?: boolean | undefined;
  readonly retryAfterMs?: number | undefined;
  readonly codeFromServer?: boolean;
}

/** The backend refused a call, or the account can't make it. */
export class ApiException extends Error {
  override readonly name = 'ApiException';
  readonly status: number;
  readonly code: string;
  readonly details: JsonObject | undefined;
  readonly codeFromServer: boolean;
  readonly retryable: boolean | undefined;
  readonly retryAfterMs: number | undefined;

  /** Whether the backend itself said it, and not somebody on the way there. */
  get isOfBackend(): boolean {
    // For a decoded refusal, details exist only if the body was an object with a text or an object
    // under "error"; a page of HTML leaves them undefined.
    return this.details !== undefined;
  }

  constructor(parts: ApiExceptionParts) {
    const { status } = parts;
    super(parts.message ?? `Request failed with status ${status}`);
    this.status = status;
    this.code = parts.code ?? `HTTP_${status}`;
    this.details = parts.details;
    this.codeFromServer = parts.codeFromServer ?? false;
    this.retryable = parts.retryable;
    this.retryAfterMs = parts.retryAfterMs;
  }
}

function refusalIn(value: unknown): Partial<ApiExceptionParts> {
  const body = objectIn(value);
  const reason = textOf(body?.error);
  // A bare text brings no code, so the exception falls back to one made from the status, such as
  // HTTP_500.
  if (reason !== undefined) return { message: reason, details: body };
  const error = objectIn(body?.error);
  if (!error) return {};
  const { message, retryable } = error;
  const code = textOf(error.code);
  // An empty code is dropped and the default stands, but an empty message is kept. In the details
  // the error's own keys win over those of the body around it.
  return {
    ...(code && { code, codeFromServer: true }),
    ...(message !== undefined && message !== null && { message: String(message) }),
    ...(typeof retryable === 'boolean' && { retryable }),
    details: { ...body, ...error },
  };
}

/** The value of a good answer, nothing if it has none; throws what a refusal says. */
export function decodeApiResponse(response: HttpResponse): unknown {
  const { status, body } = response;
  const value = valueInBytes(body);
  if (status >= 200 && status < 300) return value;
  throw new ApiException({ status, ...refusalIn(value), retryAfterMs: retryAfterMsOf(response) });
}
