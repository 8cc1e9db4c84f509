/*
 * Gathers what one scope has kept into a single JSON text. Settings, markers and birth are read at
 * once, then the seed is ensured and marked as exported, and last the shelf is walked cast by
 * cast. The walk files notes, photos and titles under the id of their sign, by which the import
 * matches them to a reading again. The restore also uses the list of favourites from here.
 */
import { type JsonObject, numberOf } from '#base/json.ts';
import { instantText } from '#calendar/instant-text.ts';
import { flagIn, numberIn, textIn, textsIn } from '#platform/preferences.ts';
import { skinTypes } from '#ui/skin/skins.ts';
import { natalEntryText } from '../birth/natal-entry.ts';
import type { SignPhotoRef } from '../photos/photo-ref.ts';
import { childrenOfKind } from '../readings/entry-index.ts';
import { signIdOf } from '../readings/kept-entry.ts';
import type { Readings } from '../readings/readings.ts';
import { completedActions, isActionCompleted } from '../readings/sign-actions.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { ensureSeedId, markSeedExported } from '../settings/seed-id.ts';
import type { NameInBackup } from '../settings/shared-settings.ts';
import { unhurried } from '../unhurried.ts';
import { type BackupStores, backupVersion, markerKeys, settingKeys } from './backup-stores.ts';

/** Shown to whoever opens a backup: the photos themselves don't travel in it. */
const photoNote = '本地照片路径仅记录本地文件索引引用，跨设备迁移不包含照片文件实体。';

/** All that the current scope has kept, as one text that another device can take in. */
export async function buildBackupDocument(stores: BackupStores): Promise<string> {
  const { settings, readings, natal } = stores;
  const { scope, preferences } = settings;
  const { now } = readings.repository.store;
  const nowMs = now();
  // Settings and markers are looked up through the keys of the scope that `settings` is in at the
  // moment. They have to be read before the first `await`: after it somebody may have signed in or
  // out, and they would no longer belong to `scope`.
  const chosen = settingsOf(stores);
  const markers = markersOf(stores);
  // Parsed back so that the birth stands as an object and not as a text within the text. Without a
  // birth this stays undefined and `JSON.stringify` drops the member, which leaves the importing
  // device's own birth alone.
  const birth = natal.entry && JSON.parse(natalEntryText({ ...natal.entry, sync: false }));
  delete birth?.sync;
  // `isSeedlessV3` refuses a backup of the current version that has no seed id, so one must exist
  // before the text is made.
  const seedId = await ensureSeedId({ preferences, items: readings.items, now }, scope);
  await markSeedExported(preferences, scope, Math.floor(nowMs / 1000) * 1000);
  const kept = await keptReadings(readings, scope);
  return JSON.stringify({
    version: backupVersion,
    exportedAt: instantText(nowMs),
    scope,
    settings: { ...chosen, seedId },
    natal: birth,
    signMeta: JSON.stringify(kept.signMeta),
    favorites: favoriteSignIds(readings, scope),
    checkins: kept.checkins,
    reflections: JSON.stringify(kept.reflections),
    photos: JSON.stringify(kept.photos),
    readings: JSON.stringify(kept.readings),
    ...markers,
    photoNote,
  });
}

/**
 * A text or number that was never set is written as null, which `member` treats as absent on
 * import. Flags have no such state: an unset `soundEnabled` is written as true, and a restore then
 * stores true.
 */
function settingsOf({ settings }: BackupStores): JsonObject {
  const { preferences } = settings;
  const flag = (name: keyof typeof settingKeys, unset: boolean) =>
    flagIn(preferences, settings.userScopedKey(settingKeys[name])) ?? unset;
  const text = (name: keyof typeof settingKeys) =>
    textIn(preferences, settings.userScopedKey(settingKeys[name])) ?? null;
  // The skin travels as its place in `skinTypes`, so reordering that list changes the numbers
  // written here. `satisfies` fails the type check when a name of `NameInBackup` is left out.
  const shared = {
    skin: skinTypes.indexOf(settings.skinKind),
    homeTimezone: settings.storedHomeTimezone ?? null,
    civilMidnight: settings.civilMidnight,
    defaultMethod: settings.defaultMethod,
    defaultScene: settings.defaultScene,
  } satisfies Readonly<Record<NameInBackup, unknown>>;
  return {
    ...shared,
    trueSolarTime: flag('trueSolarTime', false),
    solarObserverMode: text('solarObserverMode'),
    solarCityId: numberIn(preferences, settings.userScopedKey(settingKeys.solarCityId)) ?? null,
    soundEnabled: flag('soundEnabled', true),
    soundDial: text('soundDial'),
    soundCast: text('soundCast'),
    soundFlip: text('soundFlip'),
    soundCard: text('soundCard'),
    soundCoin: text('soundCoin'),
    soundSeal: text('soundSeal'),
    hapticEnabled: flag('hapticEnabled', true),
  };
}

/**
 * Unset markers are written as false or an empty list, not null. Both count as values on import
 * and replace what the device had.
 */
function markersOf({ settings }: BackupStores): JsonObject {
  const { preferences } = settings;
  const flag = (key: string) => flagIn(preferences, settings.userScopedKey(key)) ?? false;
  const texts = (key: string) => textsIn(preferences, settings.userScopedKey(key)) ?? [];
  return {
    locationPermissionRequested: flag(markerKeys.locationPermissionRequested),
    warnedTzMismatches: texts(markerKeys.warnedTzMismatches),
    solarPromptDismissed: flag(markerKeys.solarPromptDismissed),
    warnedCitiesAway: texts(markerKeys.warnedCitiesAway),
  };
}

/** The one marked first comes first. */
export function favoriteSignIds({ repository }: Readings, scope: string): readonly string[] {
  const favorites = repository
    .entryIndexOf(scope)
    .list.entries.map(({ entry }) => entry)
    .filter((entry) => entry.lifecycle === 'active' && readAs('entry', entry).favorite)
    .sort((a, b) => a.updatedAt - b.updatedAt);
  return [...new Set(favorites.map(signIdOf))];
}

/** What stands on the shelf, read from what is stored: no sign has to be computed. */
async function keptReadings(all: Readings, scope: string) {
  const { repository } = all;
  const own = all.ofScope(scope);
  const signMeta = new Map<string, JsonObject>();
  const reflections = new Map<string, string>();
  const photos = new Map<string, readonly unknown[]>();
  const readings = new Map<string, JsonObject>();
  const checkins: string[] = [];
  for await (const { entry, input } of unhurried(repository.shelfCasts(scope, () => true))) {
    const id = signIdOf(entry);
    // The first cast of an id stands for it; going on here also keeps its ticks from being listed
    // twice.
    if (readings.has(id)) continue;
    const savedAt = instantText(Math.floor(entry.createdAt / 1000) * 1000);
    readings.set(id, { id, savedAt, input });
    const meta = {
      title: own.customEntryTitle(id),
      heading: numberOf(entry.payload.heading),
      seen: all.items.findLive(scope, 'local.seen', id) && true,
    };
    if (Object.values(meta).some((value) => value !== undefined)) signMeta.set(id, meta);
    const note = own.entryNoteBody(id);
    if (note !== '') reflections.set(id, note);
    const refs = own.signPhotoRefs(id);
    if (refs.length > 0) photos.set(id, refs.map(photoItem));
    for (const action of completedActionIds(all, scope, entry)) checkins.push(`${id}:${action}`);
  }
  return {
    signMeta: Object.fromEntries(signMeta),
    reflections: Object.fromEntries(reflections),
    photos: Object.fromEntries(photos),
    readings: [...readings.values()],
    checkins,
  };
}

/**
 * Without an id a photo is just its path, which can't carry a position. The reader then takes its
 * place in the list: of three photos with a path in the middle, the positions are 0, 1 and 2
 * again.
 */
function photoItem(photo: SignPhotoRef, position: number): unknown {
  const { photoId, storedPath, width, height, bytes, createdAt } = photo;
  if (photoId === undefined) return storedPath;
  return { sha256: photoId, width, height, bytes, created_at: createdAt, position };
}

function completedActionIds(
  { repository }: Readings,
  scope: string,
  entry: RecordEntity,
): readonly string[] {
  const index = repository.entryIndexOf(scope);
  const done = childrenOfKind(index, entry.id, 'action').filter(isActionCompleted);
  const ids = done.flatMap((action) => readAs('action', action).legacyActionId ?? []);
  // Each record that names its action gives one id. Three done but two ids means that one doesn't
  // say, so the sign is asked; with none done, 0 equals 0 and the empty list goes back at once.
  if (ids.length === done.length) return ids;
  // Older records don't say which action they are of; the sign knows.
  const sign = repository.signOfEntry(scope, entry);
  return sign ? completedActions(repository, scope, sign).map(({ action }) => action.id) : ids;
}
