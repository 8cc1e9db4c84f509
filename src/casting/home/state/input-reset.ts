interface InputResetParts {
  /** Somebody looks at the inputs, or a cast is made from them. */
  readonly isInUse: () => boolean;
  readonly clear: () => void;
}

/** Takes back what was put in on an earlier day, as soon as it is in nobody's way. */
export class InputReset {
  readonly #parts: InputResetParts;
  #isDue = false;

  constructor(parts: InputResetParts) {
    this.#parts = parts;
  }

  /** The inputs are yesterday's. */
  ask(): void {
    this.#isDue = true;
    this.retry();
  }

  /** To be called when a page was closed or a cast has come to its end. */
  retry(): void {
    if (!this.#isDue || this.#parts.isInUse()) return;
    this.#isDue = false;
    this.#parts.clear();
  }

  /** Somebody goes on with them, or they have become a sign. */
  drop(): void {
    this.#isDue = false;
  }
}
