/** What the sync engine is at; `disabled` for a guest, and until an account is signed in. */
export type SyncPhase = 'disabled' | 'syncing' | 'idle' | 'offline' | 'error';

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

/** Why a backup can't be imported. */
export type ImportInvalidReason = 'malformed' | 'missingSeed' | 'unknownRules';

/** Where a photo is: only here, on its way here, or on the server as well. */
export type PhotoSyncState = 'localOnly' | 'downloading' | 'synced';
