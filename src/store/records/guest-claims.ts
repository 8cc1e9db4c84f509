import { textOf } from '#base/json.ts';
import type { ItemRecord } from './item-record.ts';
import type { ItemStore } from './item-store.ts';
import { glanceAt } from './late-payload.ts';
import { type RecordDigest, recordDigest } from './record-digests.ts';
import type { RecordEntity } from './record-entity.ts';
import type { RecordStore } from './record-store.ts';
import { guestScope } from './user-scope.ts';

export const claimKind = 'local.guest_claim';

/**
 * What a guest has made belongs to the account that signed in next. A claim says so for one piece,
 * as it was then: changed since, it may go to another account.
 */
export type GuestClaim = ItemRecord;

/** A sign snapshot goes with its entry. */
function guestClaimSubject(store: RecordStore, record: RecordEntity): RecordEntity {
  const entryId = record.kind === 'sign_snapshot' ? textOf(glanceAt(record).entryId) : undefined;
  return (entryId && store.loadedRecordInScope(guestScope, entryId)) || record;
}

function guestClaimIdOf({ kind, id }: RecordEntity): string {
  return `unified/${kind}/${id}`;
}

/** A digest takes its time, and a record is asked for its own again and again while it moves. */
const versions = new WeakMap<RecordEntity, string>();

function guestClaimVersionOf(record: RecordEntity): string {
  const version = versions.get(record) ?? recordDigest(record);
  versions.set(record, version);
  return version;
}

/** Has the digests of many records made beside the page, but for those that are known. */
async function digestRecords(store: RecordStore, records: readonly RecordEntity[]): Promise<void> {
  const ids = records.filter((record) => !versions.has(record)).map(({ id }) => id);
  const digests = await store.database.ask<readonly RecordDigest[]>(
    'recordDigests',
    guestScope,
    ids,
  );
  for (const [id, updatedAt, digest] of digests) {
    const record = store.loadedRecordInScope(guestScope, id);
    if (record?.updatedAt === updatedAt) versions.set(record, digest);
  }
}

function isGuestClaimOpenFor(claim: GuestClaim, accountId: string): boolean {
  return claim.payload?.accountId === accountId && claim.payload.carried !== true;
}

export function isGuestRecordClaimOpenFor(
  store: RecordStore,
  items: ItemStore,
  record: RecordEntity,
  accountId: string,
): boolean {
  const subject = guestClaimSubject(store, record);
  const claim = items.itemTableOf(guestScope).findLive(claimKind, guestClaimIdOf(subject));
  // A digest takes its time, and most claims are settled.
  return (
    claim !== undefined &&
    isGuestClaimOpenFor(claim, accountId) &&
    claim.payload?.version === guestClaimVersionOf(subject)
  );
}

/** Notes that the account has these records now, as far as they were promised to it. */
export function markGuestClaimsCarried(
  store: RecordStore,
  items: ItemStore,
  records: readonly RecordEntity[],
  accountId: string,
): Promise<void> {
  const subjects = new Map(
    records
      .filter((record) => isGuestRecordClaimOpenFor(store, items, record, accountId))
      .map((record) => guestClaimIdOf(guestClaimSubject(store, record)))
      .map((id) => [id, items.findLive(guestScope, claimKind, id)]),
  );
  return items.setItemValues(
    guestScope,
    [...subjects].map(([id, payload]) => ({
      kind: claimKind,
      id,
      payload: { ...payload, carried: true },
    })),
  );
}

/** Promises all that the guest keeps to an account, but for what another one was promised before. */
export async function claimGuestRecords(
  store: RecordStore,
  items: ItemStore,
  accountId: string,
): Promise<void> {
  // Digests of thousands of records take their time.
  if (store.isClaimed(guestScope)) return;
  const revision = store.revision.value;
  const claimed = [...store.loadedRecords(guestScope).values()].filter(
    ({ lifecycle, kind }) => lifecycle === 'active' && kind !== 'asset' && kind !== 'sign_snapshot',
  );
  await digestRecords(store, claimed);
  await ensureGuestClaims(
    items,
    accountId,
    claimed.map((record) => ({ id: guestClaimIdOf(record), version: guestClaimVersionOf(record) })),
  );
  await store.markClaimed(guestScope, revision);
}

/** What was promised to an account that is no more may go to another one. */
export async function releaseGuestClaims(
  store: RecordStore,
  items: ItemStore,
  accountId: string,
): Promise<void> {
  const claims = items
    .itemTableOf(guestScope)
    .liveItemsOfKind(claimKind)
    .filter(({ payload }) => payload?.accountId === accountId);
  if (claims.length === 0) return;
  await items.setItemValues(
    guestScope,
    claims.map(({ kind, recordId }) => ({ kind, id: recordId, payload: undefined })),
  );
  await store.markUnclaimed(guestScope);
}

interface ClaimSubject {
  readonly id: string;
  /** A digest of the content. */
  readonly version: string;
}

/** A claim stays with its account while the content is the same. */
export function ensureGuestClaims(
  items: ItemStore,
  accountId: string,
  subjects: readonly ClaimSubject[],
): Promise<void> {
  const table = items.itemTableOf(guestScope);
  const changed = subjects.filter(
    ({ id, version }) => table.findLive(claimKind, id)?.payload?.version !== version,
  );
  return items.setItemValues(
    guestScope,
    changed.map(({ id, version }) => ({
      kind: claimKind,
      id,
      payload: { accountId, version, carried: false },
    })),
  );
}
