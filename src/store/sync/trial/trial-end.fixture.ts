/*
 * Looks for whatever devices, server and ledger disagree about once a trial is over, without
 * changing any of it. Some checks query the database tables directly, others go through the
 * readings and the loaded records. The names that `namesInQuarrel` returns fit the `quarrels` of
 * `differencesOn`, so that a title still in conflict does not count as a difference. The checks
 * that return lists give an empty one when they find nothing.
 */
import { isDeepStrictEqual } from 'node:util';
import type { JsonObject } from '#base/json.ts';
import { isPurged, type RecordEntity, recordToJson } from '../../records/record-entity.ts';
import type { SyncedDevice } from '../synced-devices.fixture.ts';
import type { Written } from './trial-ledger.fixture.ts';

/** The names of cards about which the device and the account disagree: its own and the other. */
export async function namesInQuarrel({ database }: SyncedDevice): Promise<readonly string[]> {
  const rows = await database.query(
    `SELECT payload ->> 'title' AS own,
        (SELECT value ->> '$.payload.title' FROM records_v3_shadow AS shadow
          WHERE shadow.scope=outbox.scope AND id=payload ->> 'id') AS other
      FROM records_v3_outbox AS outbox WHERE state='conflict' AND own IS NOT NULL`,
  );
  return rows.flatMap(({ own, other }) => [String(own), String(other)]);
}

/** Whether a command or a removal has yet to come to its end. */
export async function isWaiting({ database, readings }: SyncedDevice): Promise<boolean> {
  // Only queued commands count, so one in conflict is not waited for. The limit covers both halves
  // of the union, since a single row is enough to know.
  const rows = await database.query(
    `SELECT 1 FROM records_v3_outbox WHERE scope=?1 AND state='queued'
      UNION ALL SELECT 1 FROM records_v3_meta WHERE scope=?1 AND key GLOB 'removal:*' LIMIT 1`,
    [readings.scope],
  );
  return rows.length > 0;
}

/** Whether something stands on a card on the shelf. */
export function isShown({ readings }: SyncedDevice, { kind, word }: Written): boolean {
  const isOn = {
    // Compares whole words, so `append-A1` is not found in a note that has only `append-A12`. For
    // a photo the word is its id.
    note: (signId: string) => readings.entryNoteBody(signId).split(/\s+/).includes(word),
    title: (signId: string) => readings.customEntryTitle(signId) === word,
    photo: (signId: string) =>
      readings.signPhotoRefs(signId).some(({ photoId }) => photoId === word),
  }[kind];
  return readings.shelfSigns.some(({ id }) => isOn(id));
}

/** Those of the words that can still be read in the database. */
export async function storedWords(
  { database }: SyncedDevice,
  words: readonly string[],
): Promise<readonly string[]> {
  const tables = await database.query(
    "SELECT name FROM sqlite_schema WHERE type='table' AND name NOT GLOB 'records_v3_search_*'",
  );
  const found = new Set<string>();
  for (const { name } of tables) {
    const rows = JSON.stringify(await database.query(`SELECT * FROM ${name}`));
    // Finds words such as `rewrite-A12` or `removePhoto-B3`: letters, a hyphen, A or B, digits.
    // Anything of another shape, a photo id for one, is never reported.
    for (const word of rows.match(/[a-z]+-[AB]\d+/gi) ?? []) found.add(word);
  }
  return words.filter((word) => found.has(word));
}

/** Words of somebody that another account has. */
export function strayWords(
  { allReadings }: SyncedDevice,
  isOfScope: (scope: string) => boolean,
  words: readonly string[],
): readonly string[] {
  const { store } = allReadings.repository;
  const records = store.scopes
    .filter(isOfScope)
    .flatMap((scope) => [...store.loadedRecords(scope).values()]);
  const text = JSON.stringify(records.map(({ payload }) => payload));
  const theirs = new Set(text.match(/[\w-]+/g));
  return words.filter((word) => theirs.has(word)).map((word) => `${word} came to somebody else`);
}

const ownMembers = new Set(['localPath', 'thumbnailPath', 'legacyActionId', 'remoteAssetId']);

function comparable(record: RecordEntity, quarrels: readonly string[]): JsonObject {
  // When `name-A3` here stands against `name-B5` there, both are in the list, so both sides lose
  // title and `updatedAt` and the rest is still compared. Undefined members go too, as strict
  // equality tells them from absent ones.
  const isInQuarrel = quarrels.includes(String(record.payload.title));
  const members = Object.entries(record.payload).filter(
    ([name, value]) =>
      value !== undefined && !ownMembers.has(name) && !(isInQuarrel && name === 'title'),
  );
  const { updatedAt, ...head } = recordToJson(record);
  return { ...head, ...(!isInQuarrel && { updatedAt }), payload: Object.fromEntries(members) };
}

/** What the device has otherwise than the server. */
export function differencesOn(
  { allReadings, readings }: SyncedDevice,
  server: readonly RecordEntity[],
  quarrels: readonly string[],
): readonly string[] {
  const own = allReadings.repository.store.loadedRecords(readings.scope);
  const known = new Set(server.map(({ id }) => id));
  // Assets and purged records may exist on the device alone.
  const extra = [...own.values()].filter(
    (record) => !known.has(record.id) && record.kind !== 'asset' && !isPurged(record),
  );
  const different = server.flatMap((record) => {
    const copy = own.get(record.id);
    // A record that the device lacks stays undefined here, so it differs from the server's and is
    // reported.
    const [here, there] = [copy, record].map((one) => one && comparable(one, quarrels));
    if (isDeepStrictEqual(here, there)) return [];
    return `${JSON.stringify(here)} is ${JSON.stringify(there)} at the server`;
  });
  return [...extra.map((record) => `${JSON.stringify(record)} is nowhere else`), ...different];
}
