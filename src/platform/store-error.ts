export type StoreErrorCode =
  /** The device has no room left; nothing older was lost. */
  | 'full'
  /** Another tab holds the database. */
  | 'in_use'
  /** The browser keeps nothing for this page, as in some private windows. */
  | 'unavailable'
  /** The database was let go of, for another tab to take. */
  | 'closed'
  /** Nothing may be written there at present. */
  | 'read_only'
  /** The account that it belongs to was deleted. */
  | 'deleted'
  /** The file is damaged; what can be read of it is there after the next start. */
  | 'damaged'
  | 'failed';

/** What the device keeps could not be written or read. */
export class StoreError extends Error {
  readonly kind: 'database' | 'files';
  readonly code: StoreErrorCode;
  readonly detail: string | undefined;

  constructor(kind: 'database' | 'files', code: StoreErrorCode, detail?: string) {
    super(`${kind}:${code}${detail === undefined ? '' : `/${detail}`}`);
    this.name = 'StoreError';
    this.kind = kind;
    this.code = code;
    this.detail = detail;
  }

  override toString(): string {
    return `StoreError(${this.message})`;
  }
}

export function isDatabaseError(error: unknown): error is StoreError {
  return error instanceof StoreError && error.kind === 'database';
}

/** What a browser's refusal means for whoever wanted to keep something. */
export function storeErrorCode(error: unknown): StoreErrorCode {
  const name = error instanceof Error || error instanceof DOMException ? error.name : '';
  if (name === 'QuotaExceededError') return 'full';
  if (name === 'NoModificationAllowedError') return 'in_use';
  if (name === 'SecurityError' || name === 'NotAllowedError') return 'unavailable';
  return 'failed';
}
