/** What the sync engine is at; `disabled` for a guest, and until an account is signed in. */
export type SyncPhase = 'disabled' | 'syncing' | 'idle' | 'offline' | 'error';

/** How things stand between this device and the account. */
export interface SyncStatus {
  readonly phase: SyncPhase;
  readonly lastSyncedAt: number | undefined;
  /** Changes that wait to be sent. */
  readonly queued: number;
  /** Changes that the account didn't take. */
  readonly conflicts: number;
}

export const noSync: SyncStatus = {
  phase: 'disabled',
  lastSyncedAt: undefined,
  queued: 0,
  conflicts: 0,
};

/** Why settings or birth data could not be synced. */
export type SyncError =
  | 'rateLimited'
  | 'quotaExceeded'
  | 'invalidRecord'
  | 'notFound'
  | 'busy'
  | 'rejected'
  | 'unavailable'
  | 'offline'
  | 'signedOut'
  | 'accountDeleted';

/** Where a photo is: only here, on its way here, or on the server as well. */
export type PhotoSyncState = 'localOnly' | 'downloading' | 'synced';
