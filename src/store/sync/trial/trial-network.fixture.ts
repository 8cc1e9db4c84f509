/*
 * Stands between devices and backend and holds each request until a trial moves it. `connect`
 * replaces the `send` of a device, so that a request becomes an exchange; `move` takes one
 * exchange a step further as chance decides, and `calm` ends one well. Whether an exchange has its
 * answer yet tells which way it goes next. Requests that the device has given up on, or that come
 * twice, wait as strays and reach the server later, out of order.
 */
import { type JsonObject, objectIn, valueInBytes } from '#base/json.ts';
import { utf8Bytes } from '#base/utf8-bytes.ts';
import type { Http, HttpRequest, HttpResponse } from '#platform/http.ts';
import type { TrialChance } from './trial-chance.fixture.ts';

interface Exchange {
  readonly device: string;
  readonly ask: () => Promise<HttpResponse>;
  readonly request: HttpRequest;
  readonly resolve: (answer: HttpResponse) => void;
  readonly reject: (error: unknown) => void;
  /** On its way back. */
  answer?: HttpResponse;
}

const failure = () => new TypeError('Failed to fetch');

const answerWith = (status: number, type: string, text: string): HttpResponse => ({
  status,
  header: (name) => (name === 'content-type' ? type : undefined),
  body: utf8Bytes(text),
});

/** Of some office's filter, a firewall or a bad deploy. */
const page = (status: number) => answerWith(status, 'text/html', '<html>Not what you asked for');

const refusal = (status: number, code: string, retryable: boolean) =>
  answerWith(status, 'application/json', JSON.stringify({ error: { code, retryable } }));

const unavailable = () => refusal(503, 'unavailable', true);

interface SentCommand {
  readonly operationId?: unknown;
  readonly command?: unknown;
  readonly baseRevision?: unknown;
  readonly payload: JsonObject;
}

function commandIn({ url, body }: HttpRequest): SentCommand | undefined {
  const command = url.endsWith('/commands') ? objectIn(JSON.parse(String(body))) : undefined;
  return command && { ...command, payload: objectIn(command.payload) ?? {} };
}

/** Notes, photos and names. */
const isText = ({ command, payload }: SentCommand): boolean =>
  /_note|_attachment/.test(String(command)) ||
  (command === 'update_entry' && payload.title !== undefined);

/**
 * Weights, not percentages: they add up to 23, so a request arrives without incident in 14 of 23
 * cases.
 */
const wayThere = {
  arrives: 14,
  isLost: 2,
  comesLate: 2,
  comesTwice: 2,
  findsNobody: 1,
  findsPage: 1,
  isRefused: 1,
};
const wayBack = { arrives: 12, isLost: 2, isHalf: 1 };

/** Between the devices and the backend: nothing moves but for what a step of the trial moves. */
export class TrialNetwork {
  readonly log: (line: string) => void;
  readonly #offline = new Set<string>();
  /** The server remembers what it has said of an operation. */
  readonly #refused = new Set<unknown>();
  #exchanges: Exchange[] = [];
  /** Requests that nobody waits for any more, and that arrive all the same. */
  #strays: (() => Promise<unknown>)[] = [];

  constructor(log: (line: string) => void) {
    this.log = log;
  }

  connect(device: string, http: Http): void {
    // Changes the given object in place, so clients that already hold it are held up too. The
    // former `send` runs only once the exchange is moved; `open` stays as it was and goes straight
    // through.
    const { send } = http;
    const own: Http['send'] = (request) => {
      if (this.#offline.has(device)) return Promise.reject(failure());
      return new Promise((resolve, reject) => {
        const ask = () => send(request);
        this.#exchanges.push({ device, ask, request, resolve, reject });
      });
    };
    Object.assign(http, { send: own });
  }

  get isBusy(): boolean {
    return this.#exchanges.length > 0;
  }

  isOffline(device: string): boolean {
    return this.#offline.has(device);
  }

  switchOff(device: string): void {
    this.#offline.add(device);
    this.forget(device);
  }

  switchOn(device: string): void {
    this.#offline.delete(device);
  }

  /** The device hears no more of what it has asked; some of that arrives later. */
  forget(device: string): void {
    const [own, others] = [true, false].map((isOwn) =>
      this.#exchanges.filter((exchange) => (exchange.device === device) === isOwn),
    );
    this.#exchanges = others!;
    for (const { ask, reject, answer } of own!) {
      // Where there is an answer, the server has already had the request, so only unanswered ones
      // are kept to arrive later.
      if (!answer) this.#strays.push(ask);
      reject(failure());
    }
  }

  /** Moves one request or answer, as the weather has it. */
  async move(chance: TrialChance): Promise<void> {
    if (this.#strays.length > 0 && chance.is(0.2)) {
      const [stray] = this.#strays.splice(chance.upTo(this.#strays.length), 1);
      await stray!();
      return;
    }
    // Unless a stray was moved, there must be an exchange: `oneOf` gives undefined for an empty
    // list, and the next line would throw. Check `isBusy` before calling.
    const exchange = chance.oneOf(this.#exchanges);
    if (exchange.answer) this.#bringBack(exchange, exchange.answer, chance.weighted(wayBack));
    else await this.#bringThere(exchange, chance);
  }

  /** Lets one exchange after the other come to a good end. */
  async calm(): Promise<void> {
    // Settles only the first one in each call. The answer may lead the device to ask again, so
    // repeat until `isBusy` is false.
    const [exchange] = this.#exchanges;
    if (exchange)
      this.#bringBack(exchange, exchange.answer ?? (await this.#ask(exchange)), 'arrives');
  }

  async bringStrays(): Promise<void> {
    for (const stray of this.#strays.splice(0)) await stray();
  }

  async #ask({ device, ask, request }: Exchange): Promise<HttpResponse> {
    const command = commandIn(request);
    // An operation refused before is refused again without asking the server, so a retry that
    // comes through here gets the same answer.
    const isRefused = this.#refused.has(command?.operationId);
    const answer = isRefused ? refusal(400, 'invalid_field', false) : await ask();
    if (command) this.log(`  ${device} ${toldCommand(command, answer)}`);
    return answer;
  }

  async #bringThere(exchange: Exchange, chance: TrialChance): Promise<void> {
    const way = chance.weighted(wayThere);
    if (way === 'findsNobody') return this.#bringBack(exchange, unavailable(), 'arrives');
    if (way === 'findsPage') {
      const status = chance.oneOf([200, 401, 403, 404, 502]);
      return this.#bringBack(exchange, page(status), 'arrives');
    }
    // Both look alike to the device, which hears of a failure at once; a late request still
    // reaches the server afterwards as a stray. The answer passed along is not used.
    if (way === 'isLost' || way === 'comesLate') {
      if (way === 'comesLate') this.#strays.push(() => this.#ask(exchange));
      return this.#bringBack(exchange, unavailable(), 'isLost');
    }
    const command = commandIn(exchange.request);
    if (way === 'isRefused' && command && isText(command)) this.#refused.add(command.operationId);
    // The answer waits on the exchange until a later move brings it back, so the server may have
    // acted long before the device hears of it.
    exchange.answer = await this.#ask(exchange);
    if (way === 'comesTwice') this.#strays.push(() => this.#ask(exchange));
  }

  #bringBack(exchange: Exchange, answer: HttpResponse, way: keyof typeof wayBack): void {
    this.#exchanges = this.#exchanges.filter((other) => other !== exchange);
    const { resolve, reject } = exchange;
    // The server may have done the work all the same. A half answer keeps its status and header,
    // but its body stops midway: of 7 bytes 3 are left.
    if (way === 'isLost') reject(failure());
    else if (way === 'arrives') resolve(answer);
    else resolve({ ...answer, body: answer.body.slice(0, answer.body.length / 2) });
  }
}

/** A command and what became of it, in one line. */
function toldCommand(
  { command, payload, baseRevision }: SentCommand,
  { body }: HttpResponse,
): string {
  const { id, title, body: text, signShelfHidden } = payload;
  const said = objectIn(valueInBytes(body));
  // Stringifying drops undefined members, so the line shows only what the command sets.
  const words = JSON.stringify({ title, text, signShelfHidden });
  const what = said?.status ?? JSON.stringify(said?.error);
  return `${command} ${String(id).slice(0, 8)} ${words} on ${baseRevision}: ${what}`;
}
