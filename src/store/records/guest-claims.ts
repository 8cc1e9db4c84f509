import { type JsonObject, textOf } from '#base/json.ts';
import type { ItemRecord } from './item-record.ts';
import type { ItemStore } from './item-store.ts';
import { glanceAt } from './late-payload.ts';
import { type RecordDigest, recordDigest } from './record-digests.ts';
import type { RecordEntity } from './record-entity.ts';
import type { RecordStore } from './record-store.ts';
import type { RecordMap } from './scope-records.ts';
import type { ItemChange } from './setting-items.ts';
import { guestScope } from './user-scope.ts';

export const claimKind = 'local.guest_claim';

/**
 * What a guest has made belongs to the account that signed in next. A claim says so for one piece. A
 * reading stays with its account when the guest goes on with it; anything else that has changed since
 * may go to another one.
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
export async function digestRecords(
  store: RecordStore,
  records: readonly RecordEntity[],
): Promise<void> {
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

const claimOn = (items: ItemStore, record: RecordEntity) =>
  items.findLive(guestScope, claimKind, guestClaimIdOf(record));

/** Whether an account has got all that the guest has put to these records. */
export const areCarried = (
  store: RecordStore,
  items: ItemStore,
  records: readonly RecordEntity[],
  accountId: string,
): boolean =>
  records.every((record) => {
    const subject = guestClaimSubject(store, record);
    const claim = claimOn(items, subject);
    const isCarried = claim?.accountId === accountId && claim.carried === true;
    return isCarried && claim.version === guestClaimVersionOf(subject);
  });

/** The account to which a record of the guest was promised. */
export const promisedTo = (items: ItemStore, record: RecordEntity): string | undefined =>
  textOf(claimOn(items, record)?.accountId);

/** Of a record, what its account was given of it at the last time; nothing if that isn't known. */
export const givenOf = (items: ItemStore, record: RecordEntity): unknown =>
  claimOn(items, record)?.given;

/** What an account has got from an earlier version, which didn't note what that was like. */
export function carriedUnnoted(
  store: RecordStore,
  items: ItemStore,
  accountId: string,
): readonly RecordEntity[] {
  return [...store.loadedRecords(guestScope).values()].filter((record) => {
    const claim = record.lifecycle === 'active' ? claimOn(items, record) : undefined;
    return claim?.accountId === accountId && claim.carried === true && claim.given === undefined;
  });
}

/** Says that the account has these records now, and what it was given of them. */
export function carriedClaims(
  store: RecordStore,
  items: ItemStore,
  records: readonly RecordEntity[],
  givenNow: (record: RecordEntity) => JsonObject,
): readonly ItemChange[] {
  const subjects = new Set(records.map((record) => guestClaimSubject(store, record)));
  return [...subjects].map((subject) => {
    const payload = { ...claimOn(items, subject), carried: true, given: givenNow(subject) };
    return { kind: claimKind, id: guestClaimIdOf(subject), payload };
  });
}

const isLater = (item: ItemRecord | undefined, other: ItemRecord | undefined): boolean =>
  (item?.updatedAt ?? 0) > (other?.updatedAt ?? 0);

/** The reading to which something was put, or whatever else it belongs to. */
export function headOf(records: RecordMap, record: RecordEntity): RecordEntity {
  const { entryId, conversationId, noteId } = glanceAt(record);
  const owner = [entryId, conversationId, noteId]
    .map((id) => records.get(String(id)))
    .find((other) => other !== undefined);
  return (owner && records.get(String(glanceAt(owner).entryId))) ?? owner ?? record;
}

/**
 * Promises all that the guest keeps to an account, but for what another one was promised before. What
 * is put to a reading goes where that went: nobody else could have it.
 */
export async function claimGuestRecords(
  store: RecordStore,
  items: ItemStore,
  accountId: string,
): Promise<void> {
  // Digests of thousands of records take their time.
  if (store.isClaimed(guestScope)) return;
  const revision = store.revision.value;
  const records = store.loadedRecords(guestScope);
  const claimed = [...records.values()].filter(
    ({ lifecycle, kind }) => lifecycle === 'active' && kind !== 'asset' && kind !== 'sign_snapshot',
  );
  await digestRecords(store, claimed);
  const table = items.itemTableOf(guestScope);
  const claimOf = (record: RecordEntity) => table.findLive(claimKind, guestClaimIdOf(record));
  const changes = claimed.flatMap((record): ItemChange | [] => {
    const [known, head] = [record, headOf(records, record)].map(claimOf);
    const claim = known?.payload;
    const owner = textOf(head?.payload?.accountId ?? claim?.accountId) ?? accountId;
    const version = guestClaimVersionOf(record);
    // Earlier versions promised what came to a reading later to whoever signed in next.
    const isStray = claim?.accountId !== owner && claim?.carried !== true && isLater(known, head);
    if (claim?.version === version && !isStray) return [];
    const given = claim?.accountId === owner ? claim.given : undefined;
    const payload = { accountId: owner, version, carried: false, ...(given != null && { given }) };
    return { kind: claimKind, id: guestClaimIdOf(record), payload };
  });
  await items.setItemValues(guestScope, changes);
  await store.markClaimed(guestScope, revision);
}

/** Takes the claims on records back that are no more. */
export const withoutClaims = (records: readonly RecordEntity[]): readonly ItemChange[] =>
  records.map((record) => ({ kind: claimKind, id: guestClaimIdOf(record), payload: undefined }));

/** Forgets what accounts were given, since the guest's readings are others now. */
export function forgetGiven(items: ItemStore): Promise<void> {
  const claims = items.itemTableOf(guestScope).liveItemsOfKind(claimKind);
  return items.setItemValues(
    guestScope,
    claims.map(({ kind, recordId, payload: { given, ...payload } = {} }) => {
      return { kind, id: recordId, payload };
    }),
  );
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
