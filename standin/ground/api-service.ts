import type { Clock } from '../../src/platform/clock.ts';
import type { People, Person } from '../accounts/people.ts';
import type { KeptValue } from './kept-value.ts';
import type { Switch } from './switch.ts';

type Json = Readonly<Record<string, unknown>>;

export interface ApiRequest {
  readonly url: URL;
  readonly headers: Headers;
  /** What stands in the path where the route has a name: `:id`. */
  readonly parts: Readonly<Record<string, string>>;
  /** The object in the body; empty when there is none. */
  readonly body: Json;
  readonly bytes: Uint8Array<ArrayBuffer>;
  /** Tells that the app no longer listens. */
  readonly signal: AbortSignal;
}

/** An object goes out as JSON, nothing as 204. */
type Answer = object | undefined;

/** By method and path: "PUT /api/v3/media/uploads/:id/parts/:number". */
type Routes<Call> = Readonly<Record<`${'GET' | 'POST' | 'PUT' | 'DELETE'} /${string}`, Call>>;

/** One service of the backend. It has a switch of its name, by which it misbehaves. */
export interface ApiService {
  readonly name: string;
  /** For people who are signed in; who asks is settled before. */
  readonly routes?: Routes<(person: Person, request: ApiRequest) => Answer | Promise<Answer>>;
  readonly openRoutes?: Routes<(request: ApiRequest) => Answer | Promise<Answer>>;
  readonly switches?: Readonly<Record<string, Switch>>;
  /** Its part of the page /standin, as HTML. */
  readonly panel?: () => string;
  /** Their account was deleted. */
  readonly forget?: (personId: string) => void;
}

/** What services stand on. */
export interface BackendGround {
  readonly clock: Clock;
  /** Where files may be kept that no kept value can hold. */
  readonly folder: string;
  readonly people: People;
  readonly keep: <T>(name: string, initial: T) => KeptValue<T>;
  /** Says something in the terminal. */
  readonly tell: (line: string) => void;
}

export type MakeApiService = (ground: BackendGround) => ApiService;

/** Thrown by a service in place of an answer. */
export class Refusal extends Error {
  readonly status: number;
  readonly code: string;
  readonly details: Json;
  readonly headers: Readonly<Record<string, string>>;

  constructor(status: number, code: string, details: Json = {}, headers = {}) {
    super(code);
    this.headers = headers;
    this.status = status;
    this.code = code;
    this.details = details;
  }

  /** The two protocols say it in their own ways. */
  answerTo({ pathname }: URL): Response {
    const { status, headers, code, details } = this;
    const error = pathname.startsWith('/api/v3/') ? { code, message: code, ...details } : code;
    return Response.json({ ...(error === code && details), error }, { status, headers });
  }
}
