import type { SyncError } from '../../sync/sync-states.ts';

interface RefusalDetails {
  /** The place of the record that was refused, in what was sent. */
  readonly index?: number | undefined;
  readonly retryAfterMs?: number | undefined;
}

/** Settings and birth could not be exchanged. */
export class SettingsRefusal extends Error {
  override readonly name = 'SettingsRefusal';
  readonly reason: SyncError;
  readonly index: number | undefined;
  readonly retryAfterMs: number | undefined;

  constructor(reason: SyncError, { index, retryAfterMs }: RefusalDetails = {}) {
    super(reason);
    this.reason = reason;
    this.index = index;
    this.retryAfterMs = retryAfterMs;
  }
}
