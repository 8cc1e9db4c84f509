import { textOf, textsOf } from '#base/json.ts';
import {
  areCarried,
  digestRecords,
  givenOf,
  headOf,
  withoutClaims,
} from '../records/guest-claims.ts';
import { isPurged, type RecordEntity } from '../records/record-entity.ts';
import { getMeta } from '../records/record-meta.ts';
import { rejectedKey } from '../records/settle-command.ts';
import { guestScope } from '../records/user-scope.ts';
import { photosLeft, type Readings } from './readings.ts';
import { flagKind, readingsTouched } from './sample-signs.ts';

/** A reading, then all that was ever put to it. */
type GuestCard = readonly [entry: RecordEntity, ...others: RecordEntity[]];

/**
 * The guest keeps what an account was given, and would still have it once the account has deleted it: such
 * cards go as well. One that the guest has gone on with since then stays, or has brought back from a
 * backup, and so does what another account was promised.
 */
export async function deleteGuestCopies(readings: Readings, accountId: string): Promise<void> {
  if (!readings.repository.store.isScopeWritable(guestScope)) return;
  const isLess = await readings.inTurn(async () => {
    const cards = await copiesOf(readings, accountId);
    if (cards.length > 0) await deleteCards(readings, cards);
    await spendIds(readings, accountId);
    return cards.length > 0;
  });
  if (isLess) await readings.sweepUnreferencedPhotos();
}

/** The guest's cards that the account has deleted, and had as they are now. */
async function copiesOf(
  { repository: { store }, items }: Readings,
  accountId: string,
): Promise<readonly GuestCard[]> {
  const records = store.loadedRecords(guestScope);
  const found = new Map<RecordEntity, [RecordEntity, ...RecordEntity[]]>();
  for (const record of records.values()) {
    const own = record.kind === 'entry' && store.loadedRecordInScope(accountId, record.id);
    if (own && record.lifecycle === 'active' && isPurged(own)) found.set(record, [record]);
  }
  if (found.size === 0) return [];
  for (const record of records.values())
    if (!found.has(record)) found.get(headOf(records, record))?.push(record);
  const cards = [...found.values()];
  const standing = (card: GuestCard) =>
    card.filter(({ kind, lifecycle }) => lifecycle === 'active' && kind !== 'sign_snapshot');
  await digestRecords(store, cards.flatMap(standing));
  const rejected = new Set(textsOf(await getMeta(store.database, accountId, rejectedKey)));
  return cards.filter(
    (card) =>
      givenOf(items, card[0]) !== undefined &&
      !card.some(({ id }) => rejected.has(id)) &&
      areCarried(store, items, standing(card), accountId),
  );
}

const assetsOf = (records: Iterable<RecordEntity>): ReadonlySet<string> =>
  new Set(
    [...records]
      .filter(({ kind }) => kind === 'attachment' || kind === 'message')
      .flatMap(({ payload }) => [textOf(payload.assetId) ?? [], textsOf(payload.assetIds)].flat()),
  );

/** What is left of a reading keeps its id from being taken again. */
const emptied = (entry: RecordEntity): RecordEntity => ({
  ...entry,
  revision: 0,
  lifecycle: 'purged',
  payload: {},
});

/** No account takes a reading back that it has deleted: a guest who casts the same anew has another. */
async function spendIds({ repository: { store } }: Readings, accountId: string): Promise<void> {
  const guests = store.loadedRecords(guestScope);
  const spent = [...store.loadedRecords(accountId).values()].filter(
    (record) => record.kind === 'entry' && isPurged(record) && !guests.has(record.id),
  );
  if (spent.length > 0) await store.writeRecords(guestScope, ({ put }) => put(spent.map(emptied)));
}

async function deleteCards(
  { repository: { store }, items }: Readings,
  cards: readonly GuestCard[],
): Promise<void> {
  const entries = cards.map(([entry]) => emptied(entry));
  const records = store.loadedRecords(guestScope);
  const going = new Set(cards.flat());
  const staying = assetsOf([...records.values()].filter((record) => !going.has(record)));
  const assets = [...assetsOf(going)].filter((id) => !staying.has(id)).map((id) => ({ id }));
  const others = [...cards.flatMap(([, ...rest]) => rest), ...assets];
  const changes = [
    // No examples take the place of what goes.
    { kind: flagKind, id: readingsTouched, payload: {} },
    ...withoutClaims([...going]),
  ];
  await items.setAlongside(guestScope, changes, (rows) =>
    store.changeRecords(
      'deleteCards',
      guestScope,
      { entries, ids: others.map(({ id }) => id), alongside: [...rows, photosLeft] },
      { mayGo: others },
    ),
  );
}
