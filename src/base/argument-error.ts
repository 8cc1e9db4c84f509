export interface ArgumentDetails {
  readonly name?: string;
  readonly value?: unknown;
}

/** The caller handed in something that can't be computed; nothing was done. */
export class ArgumentError extends Error {
  /** Which argument, where the text doesn't say it. */
  readonly argument: string | undefined;
  readonly value: unknown;

  constructor(message: string, details: ArgumentDetails = {}) {
    super(message);
    this.name = 'ArgumentError';
    this.argument = details.name;
    this.value = details.value;
  }
}
