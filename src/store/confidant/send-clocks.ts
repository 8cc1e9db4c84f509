import type { Clock } from '#platform/clock.ts';

/** The sends of one question since its time began to run. */
export interface SendTracker {
  readonly firstSendAt: number;
  sends: number;
  /** Those that came to nothing, and not because another question was being answered. */
  failures: number;
}

type TimerName = 'retry' | 'deadline';

interface Timer {
  readonly handle: ReturnType<typeof setTimeout>;
  readonly dueAtMs: number;
}

/** Browsers hold back the timers of pages that nobody sees by up to a minute, or for good. */
const lateAfterMs = 5000;

/**
 * The times that run while a question is on its way to the service. They live in memory alone: after
 * a start, and when a timer rings late, what is stored decides.
 */
export class SendClocks {
  /** Why a question goes out again, for the usage log. */
  readonly reasons = new Map<string, 'resume' | 'retry'>();
  readonly #clock: Clock;
  readonly #timers = new Map<string, Timer>();
  readonly #trackers = new Map<string, SendTracker>();
  readonly #blocks = new Map<string, Set<string>>();
  #isStopped = false;

  constructor(clock: Clock) {
    this.#clock = clock;
  }

  tracker(id: string): SendTracker | undefined {
    return this.#trackers.get(id);
  }

  /** Lets the time of a question run from now on. */
  track(id: string): SendTracker {
    const tracker = { firstSendAt: this.#clock.now(), sends: 0, failures: 0 };
    this.#trackers.set(id, tracker);
    return tracker;
  }

  /** Rings once, in place of the timer that has this name already. */
  set(name: TimerName, id: string, delayMs: number, ring: (isLate: boolean) => void): void {
    this.#clear(name, id);
    if (this.#isStopped) return;
    const key = `${name}:${id}`;
    const dueAtMs = this.#clock.now() + delayMs;
    const handle = setTimeout(() => {
      this.#timers.delete(key);
      ring(this.#clock.now() > dueAtMs + lateAfterMs);
    }, delayMs);
    this.#timers.set(key, { handle, dueAtMs });
  }

  /** The questions whose time is up, though nothing has rung yet. */
  get overdue(): readonly string[] {
    const nowMs = this.#clock.now();
    return [...this.#trackers.keys()].filter(
      (id) => (this.#timers.get(`deadline:${id}`)?.dueAtMs ?? nowMs) < nowMs - lateAfterMs,
    );
  }

  /** Whether this is the first time that we hear of what keeps the question back. */
  noteBlock(id: string, blocker: string): boolean {
    const known = this.#blocks.get(id) ?? new Set();
    this.#blocks.set(id, known);
    return !known.has(blocker) && known.add(blocker).has(blocker);
  }

  disarm(id: string): void {
    this.#clear('retry', id);
    this.#clear('deadline', id);
    this.#trackers.delete(id);
    this.#blocks.delete(id);
  }

  stop(): void {
    this.#isStopped = true;
    for (const { handle } of this.#timers.values()) clearTimeout(handle);
    this.#timers.clear();
  }

  #clear(name: TimerName, id: string): void {
    clearTimeout(this.#timers.get(`${name}:${id}`)?.handle);
    this.#timers.delete(`${name}:${id}`);
  }
}
