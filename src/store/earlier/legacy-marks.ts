import { objectIn, textOf } from '#base/json.ts';
import { uuidV5 } from '#base/uuid.ts';
import type { Statement } from '#platform/database.ts';
import type { ItemRecord } from '../records/item-record.ts';

/** In the meta of a scope: what is left to bring over of it. */
export const versionKey = 'migration_version';
export const additionsKey = 'legacy-prefs-additions';
export const quarantineKey = 'migration_quarantine';
export const deletesKey = 'legacy-deletes';

/** Items that are records by now, in the order in which they are brought over. */
export const migratedKinds = [
  'reading',
  'note',
  'photo',
  'checkin',
  'favorite',
  'sign_meta',
  'ai_thread',
  'ai_turn',
  'ai_action',
  'ai_memory',
  'ai_progress',
  'ai_part',
] as const;

/** Deletes what earlier versions kept of a scope's readings. */
export const withoutLegacyItems = (scope: string): Statement => ({
  sql: `DELETE FROM records WHERE scope=? AND kind IN (${migratedKinds.map(() => '?').join(',')})`,
  args: [scope, ...migratedKinds],
});

export const itemKey = ({ kind, recordId }: ItemRecord): string => `${kind}/${recordId}`;

/** Which sign an item was put to. */
export function signIdOfItem({ kind, recordId, payload }: ItemRecord): string | undefined {
  if (kind === 'photo') return textOf(payload?.signId);
  const signId = textOf(payload?.snapshotId);
  return kind === 'checkin' ? signId : (signId ?? recordId);
}

/** A step has the same id each time, so that one that was cut off does nothing twice. */
export const migrationId = (scope: string, step: string): string =>
  uuidV5(`migrate:${scope}:${step}`);

/** What went wrong with a photo in an earlier version, and may go well at another start. */
export const passingErrors = [
  'FileSystemException',
  'PathAccessException',
  'PathNotFoundException',
  'PhotoStoreException: documents directory unavailable',
];

export function isPhotoToRetry(entry: unknown): boolean {
  const { kind, error } = objectIn(entry) ?? {};
  return kind === 'photo' && passingErrors.some((text) => textOf(error)?.startsWith(text));
}
