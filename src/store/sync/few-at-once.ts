interface Waiting {
  readonly begin: () => void;
  readonly fail: (reason: unknown) => void;
}

/** Lets a few pieces of work run at a time. Of those that wait, the one asked for last comes first. */
export class FewAtOnce {
  readonly #most: number;
  readonly #waiting = new Map<string, Waiting>();
  #running = 0;

  constructor(most: number) {
    this.#most = most;
  }

  async run<T>(name: string, work: () => Promise<T>): Promise<T> {
    if (this.#running < this.#most) this.#running += 1;
    else
      await new Promise<void>((begin, fail) => {
        this.#waiting.set(name, { begin, fail });
      });
    try {
      return await work();
    } finally {
      const next = [...this.#waiting].at(-1);
      if (next) this.#take(next[0])?.begin();
      else this.#running -= 1;
    }
  }

  /** Somebody asks for it once more. */
  prefer(name: string): void {
    const waiting = this.#take(name);
    if (waiting) this.#waiting.set(name, waiting);
  }

  /** What waits would fare no better. */
  callOff(reason: unknown): void {
    for (const name of [...this.#waiting.keys()]) this.#take(name)?.fail(reason);
  }

  #take(name: string): Waiting | undefined {
    const waiting = this.#waiting.get(name);
    this.#waiting.delete(name);
    return waiting;
  }
}
