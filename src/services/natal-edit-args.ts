export interface NatalEditArgs {
  /** Begins with the birth that is kept. */
  readonly editExisting?: boolean;
  /** Asks for the birth city at once. */
  readonly askPlace?: boolean;
}
