/**
 * Gathers calls that come close together into one run of a task and gives each caller a promise
 * for that run. The first call opens an entry and a timer; a flush takes the entry, puts the new
 * run behind the one before and settles the entry with it. A failed run leaves the work owed but
 * sets no timer, so it is tried again only at the next schedule or flush.
 */
interface Waiting {
  readonly done: Promise<void>;
  readonly settle: (run: Promise<void>) => void;
}

function openWaiting(): Waiting {
  let settle: Waiting['settle'] = () => {};
  const done = new Promise<void>((resolve) => {
    settle = resolve;
  });
  done.catch(() => {});
  return { done, settle };
}

/** Runs a piece of work once for all that ask for it within a moment; runs never overlap. */
export class DebouncedTask {
  readonly #task: () => Promise<void>;
  readonly #delayMs: number;
  #currentRun: Promise<void> = Promise.resolve();
  #timer: ReturnType<typeof setTimeout> | undefined;
  #waiting: Waiting | undefined;
  #isPending = false;

  constructor(task: () => Promise<void>, delayMs = 100) {
    this.#task = task;
    this.#delayMs = delayMs;
  }

  schedule(): Promise<void> {
    this.#isPending = true;
    // Later calls join the open entry and don't restart the timer, so the delay counts from the
    // first call.
    if (!this.#waiting) {
      const waiting = openWaiting();
      this.#waiting = waiting;
      this.#timer = setTimeout(() => {
        if (this.#waiting === waiting) this.flushNow().catch(() => {});
      }, this.#delayMs);
    }
    return this.#waiting.done;
  }

  /** Runs now what is owed. What has failed is owed still. */
  flushNow(): Promise<void> {
    clearTimeout(this.#timer);
    if (!this.#isPending) return this.#currentRun;
    const waiting = this.#waiting;
    this.#waiting = undefined;
    this.#isPending = false;
    // The error of the run before is swallowed here, since it would otherwise keep this run from
    // starting.
    const run = this.#currentRun
      .catch(() => {})
      .then(this.#task)
      .catch((error) => {
        this.#isPending = true;
        throw error;
      });
    this.#currentRun = run;
    // Keeps a failure nobody waits for from becoming an unhandled rejection; who holds the run
    // still gets the error.
    run.catch(() => {});
    waiting?.settle(run);
    return run;
  }
}
