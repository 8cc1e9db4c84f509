import type { ItemStore } from '../records/item-store.ts';
import { readAs } from '../records/record-kinds.ts';
import type { RecordRepository } from './record-repository.ts';
import { actionCompletion, toggleActionRecord } from './sign-actions.ts';
import { setEntryTitle, setSignFavorite, setSignHeading } from './sign-entries.ts';
import { saveEntryNote } from './sign-notes.ts';
import { setSignPhotos } from './sign-photos.ts';

/** Marks of single signs that older versions kept as items. */
const signItemKinds = ['note', 'favorite', 'sign_meta', 'local.seen'];

/** Clears all that the user has put to a sign. Its entry and its snapshot stay. */
export async function clearSignUserData(
  repository: RecordRepository,
  items: ItemStore,
  scope: string,
  signId: string,
): Promise<void> {
  await setSignFavorite(repository, scope, signId, false);
  await saveEntryNote(repository, scope, signId, '');
  await setEntryTitle(repository, scope, signId, undefined);
  await setSignHeading(repository, scope, signId, undefined);
  await setSignPhotos(repository, scope, signId, []);
  for (const key of completedActionsOf(repository, scope, signId))
    await toggleActionRecord(repository, scope, signId, key);

  const checkins = items
    .itemTableOf(scope)
    .liveItemsOfKind('checkin')
    .filter(({ recordId }) => recordId.startsWith(`${signId}:`));
  await items.setItemValues(scope, [
    ...signItemKinds.map((kind) => ({ kind, id: signId, payload: undefined })),
    ...checkins.map(({ kind, recordId }) => ({ kind, id: recordId, payload: undefined })),
  ]);
}

function completedActionsOf(
  repository: RecordRepository,
  scope: string,
  signId: string,
): readonly string[] {
  const entry = repository.entryBySignId(scope, signId);
  if (!entry) return [];
  const actions = [...repository.store.loadedRecords(scope).values()].filter(
    ({ id, kind, lifecycle, payload }) =>
      kind === 'action' &&
      lifecycle === 'active' &&
      (payload.entryId === entry.id || id.includes(entry.id)),
  );
  const keys = actions.map(
    (action) => readAs('action', action).legacyActionId ?? readAs('action', action).actionId,
  );
  return keys.filter(
    (key) => key !== undefined && actionCompletion(repository, scope, signId, key).completed,
  ) as string[];
}
