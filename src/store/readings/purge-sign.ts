import type { ItemStore } from '../records/item-store.ts';

/** Marks of single signs that older versions kept as items. */
const signItemKinds = ['note', 'favorite', 'sign_meta', 'local.seen'];

/** Clears what older versions had kept of a sign. */
export async function clearSignItems(
  items: ItemStore,
  scope: string,
  signId: string,
): Promise<void> {
  const checkins = items
    .itemTableOf(scope)
    .liveItemsOfKind('checkin')
    .filter(({ recordId }) => recordId.startsWith(`${signId}:`));
  await items.setItemValues(scope, [
    ...signItemKinds.map((kind) => ({ kind, id: signId, payload: undefined })),
    ...checkins.map(({ kind, recordId }) => ({ kind, id: recordId, payload: undefined })),
  ]);
}
