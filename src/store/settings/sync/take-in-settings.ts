/*
 * Settles, record by record, what the server says against what this device holds, before and after
 * sending. `takeInSettings` stores pulled records unless an unsent change here is to stay, and
 * `noteSentSettings` clears the mark of what got through. Both write to the given account's items.
 */
import { isCarriedUnchanged } from '../../records/carry-guest-items.ts';
import type { ItemRecord } from '../../records/item-record.ts';
import type { ItemStore } from '../../records/item-store.ts';
import { isNewerRevision, isSameRevision } from './newer-revision.ts';

/** Settings as the server has them, apart from those that are newer here. Tells whether any differs. */
export async function takeInSettings(
  items: ItemStore,
  accountId: string,
  pulled: readonly ItemRecord[],
): Promise<boolean> {
  const table = items.itemTableOf(accountId);
  const changed: ItemRecord[] = [];
  const renumbered: ItemRecord[] = [];
  for (const item of pulled) {
    const own = table.find('setting', item.recordId);
    // A guest's choice that was merely carried into the account is unsent too, but gives way to
    // the server's even if it is newer.
    const mayStay = own?.dirty && !isCarriedUnchanged(table, own);
    if (mayStay && !isNewerRevision(item, own)) continue;
    // A record with the same revision is not stored again and doesn't count as a change; at most
    // its server number is brought up to date.
    if (!own || own.dirty || !isSameRevision(item, own)) changed.push(item);
    else if (own.serverSeq !== item.serverSeq)
      renumbered.push({ ...own, serverSeq: item.serverSeq });
  }
  await Promise.all([items.takeIn(accountId, changed), items.noteSent(accountId, renumbered)]);
  return changed.length > 0;
}

export interface SentSetting {
  readonly item: ItemRecord;
  readonly isAccepted: boolean;
  readonly serverSeq: number;
}

/** What was changed again while it was on its way is sent once more. */
export function noteSentSettings(
  items: ItemStore,
  accountId: string,
  sent: readonly SentSetting[],
): Promise<void> {
  const table = items.itemTableOf(accountId);
  const noted = sent.flatMap(({ item, isAccepted, serverSeq }) => {
    const own = table.find(item.kind, item.recordId);
    // If the time differs, the record was changed after it was sent, and stays dirty. One sent at
    // 7 and changed at 8 is therefore sent again, and so is one that wasn't accepted. A record
    // that is gone by now is left out.
    const isThrough = isAccepted && own?.updatedAt === item.updatedAt;
    return own ? [{ ...own, serverSeq, dirty: own.dirty && !isThrough }] : [];
  });
  return items.noteSent(accountId, noted);
}
