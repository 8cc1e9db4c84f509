/*
 * Clears one account's feedback from the device: waiting and sent messages, pictures, draft and
 * the time of its latest reply. The pictures go first, because their folders are found through the
 * pending records that are filtered out afterwards.
 */
import type { Files } from '#platform/files.ts';
import type { PreferencesStore } from '#platform/preferences.ts';
import { dropFeedbackDraft } from './feedback-draft.ts';
import { pendingRecords, repliesSinceKey, sentRecords } from './feedback-records.ts';
import { removeOutboxImages } from './outbox-images.ts';

interface WriterStores {
  readonly preferences: PreferencesStore;
  readonly files: Files;
}

/** Removes all that somebody with an account has written to the makers, sent or not. */
export async function forgetWriter(
  { preferences, files }: WriterStores,
  accountId: string,
): Promise<void> {
  // A guest's record has null here, which equals no account id, so it stays.
  const isOthers = (record: { readonly accountId: string | null }) =>
    record.accountId !== accountId;
  const pending = pendingRecords(preferences);
  for (const record of pending.read())
    if (!isOthers(record) && record.imagePaths.length > 0)
      await removeOutboxImages(files, record.clientOpId);
  const isDone = await Promise.all([
    pending.change((records) => records.filter(isOthers)),
    sentRecords(preferences).change((records) => records.filter(isOthers)),
    preferences.remove(repliesSinceKey(accountId)),
    dropFeedbackDraft(preferences, accountId),
  ]);
  // The stores report failure as false.
  if (isDone.includes(false)) throw new Error('The preferences could not be stored');
}
