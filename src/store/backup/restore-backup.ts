/*
 * Writes a parsed backup into one scope, in a fixed order: preferences, setting items, readings,
 * and at the end seed and birth. Readings are sorted into those the scope lacks, which are written
 * in batches together with their marks, and those it has. For a guest the rest of the shelf is
 * then hidden and the marks of signs already here are replaced; an account stops after the new
 * readings. The scope is taken once at the start and handed down, so that a change of user midway
 * doesn't send readings to another shelf.
 */
import { type PreferenceValue, setOrRestore } from '#platform/preferences.ts';
import { StoreError } from '#platform/store-error.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { attachmentRemoteAssetId, findAssetBySha256 } from '../photos/asset-files.ts';
import type { SignPhotoRef } from '../photos/photo-ref.ts';
import { keepChanges } from '../readings/keep-changes.ts';
import { signIdOf } from '../readings/kept-entry.ts';
import type { Readings } from '../readings/readings.ts';
import { flagKind, readingsTouched } from '../readings/sample-signs.ts';
import { actionCompletion, toggleActionRecord } from '../readings/sign-actions.ts';
import {
  findEntryForInput,
  setEntryTitle,
  setSignFavorite,
  setSignHeading,
} from '../readings/sign-entries.ts';
import { saveEntryNote } from '../readings/sign-notes.ts';
import { setSignPhotos } from '../readings/sign-photos.ts';
import type { RecordCommit } from '../records/commit-records.ts';
import { forgetGiven } from '../records/guest-claims.ts';
import { newCommand } from '../records/record-command.ts';
import { readAs } from '../records/record-kinds.ts';
import type { ItemChange } from '../records/setting-items.ts';
import { guestScope, scopedKeyFor } from '../records/user-scope.ts';
import { readSeedId, writeSeedId } from '../settings/seed-id.ts';
import { unhurried } from '../unhurried.ts';
import { type BackupStores, markerKeys, settingKeys } from './backup-stores.ts';
import { favoriteSignIds } from './build-backup-document.ts';
import type { BackupReading, ParsedBackup } from './parse-backup.ts';
import { restoredReading, type SignMarks, signMarksOf } from './restored-reading.ts';

/** Whose seed or birth holds from now on, where both have one. */
export type BackupChoice = 'local' | 'backup';

interface RestoreChoices {
  readonly seed: BackupChoice;
  readonly natal: BackupChoice;
}

/**
 * Brings a backup into the current scope. A guest's shelf becomes that of the backup; an account only
 * gains what it lacks. Fails with a `StoreError` where something can't be kept.
 */
export async function restoreBackup(
  stores: BackupStores,
  backup: ParsedBackup,
  choices: RestoreChoices,
): Promise<void> {
  const { settings, readings, natal } = stores;
  const { scope, preferences } = settings;
  const { store } = readings.repository;
  store.refuseIfClosed(scope);
  await restorePreferences(stores, scope, backup);
  await restoreItems(readings, scope, backup);
  settings.saveStartupSkin();
  settings.settingsRevision.value += 1;
  await restoreReadings(readings, scope, backup);
  // Whoever signed in or out meanwhile has a seed and a birth of their own.
  if (settings.scope !== scope) return;
  const { seedId } = backup;
  // An equal seed isn't written again, so what is noted of its origin stays. For an account the
  // new seed is flagged for the server, and the push is asked for after the write, when there is
  // something to find.
  if (choices.seed === 'backup' && seedId && seedId !== readSeedId(preferences, scope)) {
    const changedAt = store.now();
    const meta = { createdAt: changedAt, source: 'backup' } as const;
    const isGuest = scope === guestScope;
    const toldMeta = isGuest ? meta : ({ ...meta, needsPush: true, changedAt } as const);
    await writeSeedId(preferences, scope, seedId, toldMeta);
    if (!isGuest) readings.items.pushWanted.notify();
  }
  // A device without a birth takes the backup's whatever was chosen; the choice counts where both
  // have one.
  if (backup.natal && (!natal.entry || choices.natal === 'backup'))
    await natal.setEntry(backup.natal);
}

async function restorePreferences(
  { settings: { preferences } }: BackupStores,
  scope: string,
  backup: ParsedBackup,
): Promise<void> {
  const keys: Readonly<Record<string, string>> = { ...settingKeys, ...markerKeys };
  const values: Readonly<Record<string, PreferenceValue | undefined>> = {
    ...backup.preferences,
    ...backup.markers,
  };
  // By whose solar time one goes is one choice: a part of the old one must not stay.
  const goes = (name: string) => name === 'solarObserverMode' || name === 'solarCityId';
  const stored = await Promise.all(
    Object.entries(values).map(([name, value]) => {
      // With most names an absent value means no write. The two solar ones are written even then:
      // a backup with the mode `device` and no city passes undefined for the city, so that the old
      // city doesn't outlive the old mode.
      const isChanged = value !== undefined || goes(name);
      return !isChanged || setOrRestore(preferences, scopedKeyFor(scope, keys[name]!), value);
    }),
  );
  // Checked after all writes have answered. Failing here ends the restore before items and
  // readings are touched.
  if (stored.includes(false)) throw new StoreError('database', 'full', 'preferences');
}

async function restoreItems(
  { items }: Readings,
  scope: string,
  { items: kept, signMeta, readings }: ParsedBackup,
): Promise<void> {
  const changes: ItemChange[] = [
    ...Object.entries(kept).flatMap(([id, value]) =>
      value === undefined ? [] : [{ kind: 'setting', id, payload: { value } }],
    ),
    ...[...(signMeta ?? [])].flatMap(([id, { seen }]) =>
      seen ? [{ kind: 'local.seen', id, payload: {} }] : [],
    ),
  ];
  // An account that has a skin but no default scene takes just the scene from the backup.
  const table = items.itemTableOf(scope);
  // An account never loses its own settings to a backup.
  const taken = changes.filter(({ kind, id }) => scope === guestScope || !table.find(kind, id));
  // Added after the filter, so it is set for an account too. An empty list of readings counts as
  // well: it is still a shelf that the backup has told of.
  const flag = { kind: flagKind, id: readingsTouched, payload: {} };
  await items.setItemValues(scope, readings ? [...taken, flag] : taken);
}

/** How many readings are written as one. */
const batchLength = 25;
/** Screens look at all of them at once. */
const isToldLater = true;

async function restoreReadings(all: Readings, scope: string, backup: ParsedBackup): Promise<void> {
  const { repository } = all;
  const isGuest = scope === guestScope;
  const marksOf = signMarksOf(backup);
  // From the sign id on this device to the id in the backup, which can differ because the input is
  // compared first. If the backup's b1 is found here as a7, the pair a7, b1 later puts the marks
  // of b1 on a7.
  const known = new Map<string, string>();
  const fresh = new Map<string, BackupReading>();
  for await (const reading of unhurried(backup.readings ?? [])) {
    const input = SignEngine.toJson(reading.sign.input);
    const entry =
      findEntryForInput(repository, scope, reading.id, input) ??
      repository.entryIndexOf(scope).list.entryBySignId.get(reading.id);
    // An entry that exists but isn't active goes into neither map, so its reading isn't written a
    // second time.
    if (!entry) fresh.set(reading.id, reading);
    else if (entry.lifecycle === 'active') known.set(signIdOf(entry), reading.id);
  }
  await all.photos.ensureReady();
  // Taken before the new readings are written. They aren't in `known`, so `hideOthers` would hide
  // them again if their entries were in this list.
  const earlier = repository.entryIndexOf(scope).list.entries.map(({ entry }) => entry.id);

  try {
    for (const batch of batchesOf([...fresh.values()]))
      await all.inTurn(() => keepReadings(all, scope, batch, marksOf));
    // Only now: an import that is cut off must not leave an empty shelf.
    if (isGuest && backup.readings) await hideOthers(all, scope, earlier, known);
  } finally {
    // The batches are committed without telling the screens. This has to run after a failure too,
    // or the batches that did get in would go unannounced.
    repository.store.tellWaitingNews();
  }
  if (!isGuest) return;
  // An account has newer ones than these, and nobody has gone on from what it was given.
  await forgetGiven(all.items);

  // Marks may name signs for which the backup has no reading; those are queued below under their
  // own id. New readings are left out because they were written with their marks.
  const placed = new Set([...fresh.keys(), ...known.values()]);
  const named = [backup.reflections, backup.signMeta, backup.photos].flatMap((marks) => [
    ...(marks?.keys() ?? []),
  ]);
  const ticked = (backup.checkins ?? []).map(({ signId }) => signId);
  // The device's own favourites are visited too, so that they can lose the mark. With a and b here
  // and b and c in the backup, `marksOf` says false for a.
  const favorites = backup.favorites ? [...backup.favorites, ...favoriteSignIds(all, scope)] : [];
  for (const id of [...named, ...ticked, ...favorites]) if (!placed.has(id)) known.set(id, id);
  for await (const [signId, backupId] of unhurried(known))
    await all.inTurn(() => putMarks(all, scope, signId, marksOf(backupId)));
}

/**
 * Sixty items come as 25, 25 and 10; an empty list gives no batch.
 */
function* batchesOf<T>(items: readonly T[]): Generator<readonly T[]> {
  for (let start = 0; start < items.length; start += batchLength)
    yield items.slice(start, start + batchLength);
}

/** Takes off the shelf what the backup doesn't have, and puts back what it has. */
async function hideOthers(
  all: Readings,
  scope: string,
  entryIds: readonly string[],
  kept: ReadonlyMap<string, string>,
): Promise<void> {
  const { store } = all.repository;
  // Works in both directions: an entry missing from `kept` is hidden, a hidden one found there is
  // shown again. One that already stands right gives no commit. The command carries the revision
  // that the change was based on.
  const hiding = (id: string): RecordCommit[] => {
    const entry = store.loadedRecordInScope(scope, id);
    if (entry?.lifecycle !== 'active') return [];
    const signShelfHidden = !kept.has(signIdOf(entry));
    if (readAs('entry', entry).signShelfHidden === signShelfHidden) return [];
    const payload = { ...entry.payload, signShelfHidden };
    const command = newCommand('update_entry', { id, signShelfHidden }, entry.revision);
    return [{ records: [{ ...entry, payload, updatedAt: store.now() }], command }];
  };
  for (const batch of batchesOf(entryIds))
    await all.inTurn(async () => {
      // Worked out within the turn, so that entry and revision are those left by the work before
      // it.
      const commits = batch.flatMap(hiding);
      if (commits.length > 0) await store.commitAll(scope, commits, { isToldLater });
    });
}

async function keepReadings(
  { repository: { store }, photos }: Readings,
  scope: string,
  readings: readonly BackupReading[],
  marksOf: (signId: string) => SignMarks,
): Promise<void> {
  const known = store.loadedRecords(scope);
  const isAtServer = ({ photoId = '' }: SignPhotoRef) => {
    const asset = findAssetBySha256(known, photoId);
    return asset !== undefined && attachmentRemoteAssetId(asset) !== undefined;
  };
  // For an account a photo counts when its file is here or its asset has an id at the server. For
  // a guest each one counts.
  const hasPhoto = (photo: SignPhotoRef) =>
    scope === guestScope || photos.hasPhoto(photo) || isAtServer(photo);
  const place = { scope, nowMs: store.now(), known, hasPhoto };
  const restored = readings
    .map((reading) => restoredReading(reading, marksOf(reading.id), place))
    // The sync may have brought some of them meanwhile.
    .filter(({ changes: [entry] }) => !known.has(entry!.records[0].id));
  // Assets are named by scope and photo id, so another reading may have brought the same one
  // already. The stored record is kept then.
  const quiet = restored
    .flatMap(({ quietRecords }) => quietRecords)
    .filter(({ id }) => !store.loadedRecordInScope(scope, id));
  const changes = restored.flatMap((reading) => reading.changes);
  await keepChanges(store, scope, changes, quiet, { isToldLater });
  if (scope !== guestScope) store.pushWanted.notify();
}

/** Gives a sign that is here already what the backup says of it. */
async function putMarks(
  { repository }: Readings,
  scope: string,
  signId: string,
  { favorite, note, meta, photos, actionIds }: SignMarks,
): Promise<void> {
  if (favorite !== undefined) await setSignFavorite(repository, scope, signId, favorite);
  if (note !== undefined)
    await saveEntryNote(repository, scope, signId, note, { isRestored: true });
  // Title and heading go together: a meta with just a heading still passes its undefined title on.
  if (meta) {
    await setEntryTitle(repository, scope, signId, meta.title);
    await setSignHeading(repository, scope, signId, meta.heading);
  }
  if (photos) await setSignPhotos(repository, scope, signId, photos);
  // Toggling would undo an action that is done already, hence the look before it. Ticks that the
  // backup lacks are not taken away.
  for (const action of actionIds)
    if (!actionCompletion(repository, scope, signId, action).completed)
      await toggleActionRecord(repository, scope, signId, action);
}
