import { integerOf, type JsonObject, objectIn, objectsInText } from '#base/json.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import type { PreferencesStore } from '#platform/preferences.ts';

export interface QueuedEvent {
  readonly name: string;
  readonly atMs: number;
  /** Whose event it is; nobody's for a guest. */
  readonly accountId: string | null;
  /** As it is sent, without what it shares with its batch. */
  readonly text: string;
  /** What the batch says of the device, as JSON. */
  readonly context: string;
}

const key = 'tessavel.telemetry.events.queue.v1';
const longestMs = 7 * msPerDay;
const mostEvents = 2000;

const rankOf = ({ name }: QueuedEvent): number => {
  if (name === 'screen_open' || name === 'feature_use') return 0;
  return /^(sync_|ask_step$|content_load_fail$)/.test(name) ? 2 : 1;
};

/** In the stored text an event is whole: what it shares stands behind its own members. */
const storedText = ({ text, accountId, context }: QueuedEvent): string =>
  `${text.slice(0, -1)},"_accountId":${JSON.stringify(accountId)},"_context":${context}}`;

function eventIn({ _accountId, _context, ...event }: JsonObject): readonly QueuedEvent[] {
  const atMs = integerOf(event.ts);
  if (atMs === undefined || !objectIn(_context)) return [];
  return [
    {
      name: String(event.name),
      atMs,
      accountId: typeof _accountId === 'string' ? _accountId : null,
      text: JSON.stringify(event),
      context: JSON.stringify(_context),
    },
  ];
}

/** Events that wait to be sent, the oldest first. Each is made into text only once. */
export class EventQueue {
  readonly #preferences: PreferencesStore;
  #events: QueuedEvent[];

  constructor(preferences: PreferencesStore) {
    this.#preferences = preferences;
    this.#events = objectsInText(preferences.get(key)).flatMap(eventIn);
  }

  get events(): readonly QueuedEvent[] {
    return this.#events;
  }

  add(event: QueuedEvent): void {
    this.#events.push(event);
  }

  drop(events: readonly QueuedEvent[]): void {
    const gone = new Set(events);
    this.#events = this.#events.filter((event) => !gone.has(event));
  }

  clear(): void {
    this.#events = [];
  }

  /** Lets go of what is a week old, and of the least telling ones where there are too many. */
  prune(nowMs: number): void {
    if (this.#events[0] && nowMs - this.#events[0].atMs > longestMs)
      this.#events = this.#events.filter(({ atMs }) => nowMs - atMs <= longestMs);
    while (this.#events.length > mostEvents) {
      const least = [0, 1].map((rank) => this.#events.findIndex((each) => rankOf(each) === rank));
      this.#events.splice(least.find((place) => place >= 0) ?? 0, 1);
    }
  }

  async store(): Promise<void> {
    const text = `[${this.#events.map(storedText).join(',')}]`;
    const stored =
      this.#events.length > 0 ? this.#preferences.set(key, text) : this.#preferences.remove(key);
    if (!(await stored)) throw new Error('The events were not stored');
  }
}
