/*
 * SyncPass works with these parts plus its own callbacks, and createSyncMembers gives the same
 * ones to the engine and the photo sync.
 */
import type { ApiClient } from '#backend/account/client/api-client.ts';
import type { Files } from '#platform/files.ts';
import type { PhotoStore } from '../photos/photo-store.ts';
import type { RecordStore } from '../records/record-store.ts';

/** What everything here works with. */
export interface SyncParts {
  readonly store: RecordStore;
  readonly client: ApiClient;
  readonly photos: PhotoStore;
  readonly files: Files;
  readonly deviceId: string;
}
