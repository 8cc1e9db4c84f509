/** 40004: a rule that this version doesn't know or that doesn't fit; 40005: unusable input. */
export type SignEngineErrorCode = 40004 | 40005;

export class SignEngineError extends Error {
  readonly code: SignEngineErrorCode;

  constructor(code: SignEngineErrorCode, message: string) {
    super(message);
    this.name = 'SignEngineError';
    this.code = code;
  }
}

/** Refuses input that nothing can be computed from. */
export function demandInput(condition: boolean, message: string): asserts condition {
  if (!condition) throw new SignEngineError(40005, message);
}
