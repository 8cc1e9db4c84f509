import {
  filledTextOf,
  integerOf,
  type JsonObject,
  numberOf,
  objectIn,
  objectInText,
  textOf,
  valueInText,
} from '#base/json.ts';
import { isUuidV4 } from '#base/uuid.ts';
import { ensureTimeZoneDatabase, isKnownTimeZone } from '#calendar/time-zones.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { computeNatalChart } from '../birth/natal-chart.ts';
import { type NatalEntry, parseNatalEntry } from '../birth/natal-entry.ts';
import {
  dayPolicyIn,
  photoIn,
  readingMarksIn,
  skinNumbered,
  type Tick,
  tickIn,
} from '../earlier/stored-forms.ts';
import type { SignPhotoRef } from '../photos/photo-ref.ts';
import type { RecordRepository } from '../readings/record-repository.ts';
import type { BackedUpSetting } from '../settings/shared-settings.ts';
import { unhurried } from '../unhurried.ts';
import { backupVersion } from './backup-stores.ts';

export interface BackupReading {
  readonly id: string;
  /** Nothing when the backup doesn't tell. */
  readonly savedAtMs: number | undefined;
  readonly sign: SignResult;
}

export interface BackupSignMeta {
  readonly title: string | undefined;
  readonly heading: number | undefined;
  readonly seen: boolean;
}

/** What a backup holds. Members that it lacks leave the device's own as they are. */
export type ParsedBackup = Awaited<ReturnType<typeof readBackup>>;

/** Gives back what it can make of a value, or nothing for one that must not stand there. */
type Reader<T> = (value: unknown) => T | undefined;

function member<T>(json: JsonObject, name: string, read: Reader<T>): T | undefined {
  const value = json[name] ?? undefined;
  if (value === undefined) return undefined;
  const found = read(value);
  if (found === undefined) throw new TypeError(`"${name}" can't be read`);
  return found;
}

const flag: Reader<boolean> = (value) => (typeof value === 'boolean' ? value : undefined);
const texts: Reader<readonly string[]> = (value) =>
  Array.isArray(value) && value.every((text) => typeof text === 'string') ? value : undefined;

/** A tick that names no sign or no action is of no use to anybody. */
const ticks: Reader<readonly Tick[]> = (value) =>
  texts(value)?.flatMap((text) => tickIn(text) ?? []);

const knownZone: Reader<string> = (value) => {
  const id = filledTextOf(value);
  return id !== undefined && isKnownTimeZone(id) ? id : undefined;
};

const observerMode: Reader<string> = (value) => {
  const mode = filledTextOf(value);
  return mode === 'device' || mode === 'city' ? mode : undefined;
};

const seed: Reader<string> = (value) =>
  typeof value === 'string' && isUuidV4(value) ? value : undefined;

const birth: Reader<NatalEntry> = (value) => {
  const entry = objectIn(value) && parseNatalEntry(JSON.stringify(value));
  // Throws for a birth that can't have been.
  if (entry) computeNatalChart(entry);
  return entry && { ...entry, sync: false };
};

/** A map by the ids of signs, as it is or as a text that holds it. */
const bySign =
  <T>(read: Reader<T>): Reader<ReadonlyMap<string, T>> =>
  (value) => {
    const members = typeof value === 'string' ? objectInText(value) : objectIn(value);
    const pairs = Object.entries(members ?? {}).map(([id, each]) => [id, read(each)] as const);
    const found = pairs.filter((pair): pair is [string, T] => pair[1] !== undefined);
    return members && found.length === pairs.length ? new Map(found) : undefined;
  };

const finite: Reader<number> = (value) => (Number.isFinite(value) ? (value as number) : undefined);

const signMeta: Reader<BackupSignMeta> = (value) => {
  const meta = objectIn(value);
  return (
    meta && {
      title: member(meta, 'title', textOf),
      heading: member(meta, 'heading', finite),
      seen: member(meta, 'seen', flag) ?? false,
    }
  );
};

const photoList: Reader<readonly SignPhotoRef[]> = (value) => {
  if (!Array.isArray(value)) return undefined;
  const places = value.map((item, place) => numberOf(objectIn(item)?.position) ?? place);
  const photos = value.map((item, place) => ({
    photo: photoIn(item),
    position: places[place]!,
  }));
  const refs = photos.sort((a, b) => a.position - b.position).flatMap(({ photo }) => photo ?? []);
  return refs.length === value.length ? refs : undefined;
};

const objects: Reader<readonly JsonObject[]> = (value) => {
  const list = typeof value === 'string' ? valueInText(value) : value;
  return Array.isArray(list) && list.every(objectIn) ? list : undefined;
};

/** What signs are computed with. */
type Signs = Pick<RecordRepository, 'deviceZone' | 'libraries'>;

const knownRules: readonly unknown[] = ['now/1', 'daily-seed/2'];

/** Signs are computed here, so that one that can't be stops an import before it has begun. */
async function readReadings(list: readonly JsonObject[], { deviceZone, libraries }: Signs) {
  const readings = new Map<string, BackupReading>();
  const unknownRules = new Set<string>();
  for await (const element of unhurried(list)) {
    const request = objectIn(element.input);
    if (!request) throw new TypeError('A reading lacks its "input"');
    const rule = request.rule ?? undefined;
    if (rule !== undefined && !knownRules.includes(rule)) {
      unknownRules.add(String(rule));
      continue;
    }
    const sign = SignEngine.compute(SignEngine.fromJson(request, deviceZone), libraries.value);
    const { id = sign.id, savedAtMs } = readingMarksIn(element);
    // Of two that are called the same, the newer one stands first in its list.
    if (!readings.has(id)) readings.set(id, { id, savedAtMs, sign });
  }
  return { readings: [...readings.values()], unknownRules };
}

async function readBackup(json: JsonObject, signs: Signs) {
  const settings = member(json, 'settings', objectIn);
  // Early backups had a few settings beside all else.
  const flat = settings ?? json;
  const more = settings ?? {};
  const sounds = ['soundDial', 'soundCast', 'soundFlip', 'soundCard', 'soundCoin', 'soundSeal'];
  const list = member(json, 'readings', objects);
  return {
    version: textOf(json.version) ?? 'legacy',
    seedId: member(more, 'seedId', seed),
    items: {
      skin: member(flat, 'skin', skinNumbered),
      homeTimezone: member(flat, 'homeTimezone', knownZone),
      pillarDayPolicy: member(flat, 'civilMidnight', dayPolicyIn),
      defaultMethod: member(more, 'defaultMethod', filledTextOf),
      defaultScene: member(more, 'defaultScene', filledTextOf),
    } satisfies Readonly<Record<BackedUpSetting, unknown>>,
    preferences: {
      trueSolarTime: member(flat, 'trueSolarTime', flag),
      solarObserverMode: member(flat, 'solarObserverMode', observerMode),
      solarCityId: member(flat, 'solarCityId', integerOf),
      soundEnabled: member(more, 'soundEnabled', flag),
      hapticEnabled: member(more, 'hapticEnabled', flag),
      ...Object.fromEntries(sounds.map((name) => [name, textOf(more[name])])),
    },
    markers: {
      locationPermissionRequested: member(json, 'locationPermissionRequested', flag),
      warnedTzMismatches: member(json, 'warnedTzMismatches', texts),
      solarPromptDismissed: member(json, 'solarPromptDismissed', flag),
      warnedCitiesAway: member(json, 'warnedCitiesAway', texts),
    },
    natal: member(json, 'natal', birth),
    favorites: member(json, 'favorites', texts),
    checkins: member(json, 'checkins', ticks),
    reflections: member(json, 'reflections', bySign(textOf)),
    signMeta: member(json, 'signMeta', bySign(signMeta)),
    photos: member(json, 'photos', bySign(photoList)),
    ...(list ? await readReadings(list, signs) : { readings: undefined, unknownRules: undefined }),
  };
}

/** Nothing for a text that is no backup, or that is broken anywhere: none is taken in by halves. */
export async function parseBackup(text: string, signs: Signs): Promise<ParsedBackup | undefined> {
  const json = objectInText(text);
  if (!json) return undefined;
  await ensureTimeZoneDatabase();
  try {
    return await readBackup(json, signs);
  } catch {
    return undefined;
  }
}

/** Every backup of this form has a seed id; without one it was tampered with or cut. */
export const isSeedlessV3 = ({ version, seedId }: ParsedBackup): boolean =>
  version === backupVersion && seedId === undefined;
