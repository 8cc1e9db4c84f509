import { canonicalJsonSha256 } from '#base/digests.ts';
import type { GuestCarry } from './guest-carry.ts';
import { claimKind } from './guest-claims.ts';
import type { ItemRecord } from './item-record.ts';
import type { ItemStore } from './item-store.ts';
import type { ItemTable } from './item-table.ts';
import type { ItemChange } from './setting-items.ts';
import { guestScope } from './user-scope.ts';

const carriedKind = 'local.carried';
const carriedKinds = ['setting', 'local.seen'];

const idOf = ({ kind, recordId }: ItemRecord): string => `${kind}/${recordId}`;
const versionOf = ({ updatedAt, payload }: ItemRecord): string =>
  canonicalJsonSha256({ updatedAt, payload });

/**
 * Gives an account the settings that the guest had chosen and the account hasn't, and keeps the claims
 * of all that was carried before. Readers see it at once.
 */
export function carryGuestItems(items: ItemStore, carry: GuestCarry): Promise<void> {
  const { accountId } = carry;
  const own = items.itemTableOf(accountId);
  const taken = carriedKinds
    .flatMap((kind) => items.itemTableOf(guestScope).liveItemsOfKind(kind))
    .filter(
      (item) => !isSettled(items, item, accountId) && carry.take(idOf(item), versionOf(item)),
    );
  const copies = taken
    .filter(({ kind, recordId }) => !own.find(kind, recordId))
    .map((item) => ({ ...item, dirty: item.kind === 'setting', serverSeq: undefined }));
  const marks = copies
    .filter(({ dirty }) => dirty)
    .map((item): ItemChange => {
      return { kind: carriedKind, id: idOf(item), payload: { at: item.updatedAt } };
    });
  return items.carryFromGuest(accountId, { copies, marks, claims: carry.claims });
}

/** Hundreds of digests would hold up a start, and what was claimed after its last change is done with. */
function isSettled(items: ItemStore, item: ItemRecord, accountId: string): boolean {
  const claim = items.itemTableOf(guestScope).findLive(claimKind, idOf(item));
  if (!claim || claim.updatedAt <= item.updatedAt) return false;
  return claim.payload?.accountId !== accountId || claim.payload.carried === true;
}

/** Whether a setting was the guest's and nobody has changed it since: the account's own is better. */
export function isCarriedUnchanged(table: ItemTable, item: ItemRecord): boolean {
  const mark = table.findLive(carriedKind, idOf(item));
  return item.dirty && mark?.payload?.at === item.updatedAt;
}
