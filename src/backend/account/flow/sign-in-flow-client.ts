/*
 * Posts one step of a sign-in to the backend and sorts the outcome in two: an object with status
 * 200 is returned, and the rest is thrown as an AuthFlowException. A failed request and an answer
 * that isn't an object both get the code 'network'.
 */
import { integerOf, type JsonObject, objectIn, textOf, valueInBytes } from '#base/json.ts';
import type { Http } from '#platform/http.ts';
import { toBackend } from '../../to-backend.ts';
import { authHeaders } from '../session/auth-api.ts';
import { AuthFlowException } from './auth-flow-exception.ts';

const limitMs = 25_000;

export type FlowAction =
  | 'start'
  | 'status'
  | 'cancel'
  | 'reset'
  | 'reauth'
  | 'finalize'
  | 'oauth'
  | 'wechat/start'
  | 'wechat'
  | 'request-email'
  | 'verify-email'
  | 'choose-existing';

/** Sends the steps of a sign-in; each answer is the whole state of it. */
export class SignInFlowClient {
  readonly #address: string;
  readonly #http: Http;

  constructor(address: string, http: Http) {
    this.#address = address;
    this.#http = http;
  }

  async post(action: FlowAction, body: object, accessToken?: string): Promise<JsonObject> {
    // Only the request itself is caught here, so the exceptions thrown below keep their own codes.
    const { status, answer } = await this.#ask(action, body, accessToken).catch(() => {
      throw new AuthFlowException('network');
    });
    if (!answer) throw new AuthFlowException('network');
    if (status === 200) return answer;
    // The server's error text becomes the code: 'resend_cooldown' with status 429 is thrown as
    // just that, along with the times the caller needs for its countdown.
    throw new AuthFlowException(textOf(answer.error) ?? 'network', {
      status,
      retryAt: integerOf(answer.retryAt),
      serverTime: integerOf(answer.serverTime),
    });
  }

  async #ask(action: FlowAction, body: object, accessToken: string | undefined) {
    const request = {
      method: 'POST',
      path: `/api/v2/auth/flows/${action}`,
      headers: authHeaders,
      accessToken,
      body: JSON.stringify(body),
      timeoutMs: limitMs,
    };
    const answer = await this.#http.open(toBackend(this.#address, request));
    return { status: answer.status, answer: objectIn(valueInBytes(await answer.read(limitMs))) };
  }
}
