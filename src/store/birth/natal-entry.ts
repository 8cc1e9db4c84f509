import { type JsonObject, objectIn, objectInText } from '#base/json.ts';
import { type PreferencesStore, textIn } from '#platform/preferences.ts';
import { scopedKeyFor } from '../records/user-scope.ts';

export const natalEntryKey = 'tessavel_natal';

/** The city somebody was born in. */
export interface Birthplace {
  readonly cityId: number;
  /** In hundredths of a degree, east positive. */
  readonly lonE2: number;
}

/**
 * When somebody was born, as far as they know it: each field needs the coarser ones. Date and time
 * are those of the clocks at the birthplace.
 */
export interface NatalEntry {
  readonly version: string;
  readonly year: number;
  readonly month?: number | undefined;
  readonly day?: number | undefined;
  readonly hour?: number | undefined;
  readonly minute?: number | undefined;
  /** An IANA id, needed from the day on. */
  readonly timezone?: string | undefined;
  readonly enteredAs: string;
  readonly lunarLeap?: boolean | undefined;
  readonly birthplace?: Birthplace | undefined;
  /** Milliseconds since the epoch. */
  readonly updatedAt: number;
  /** Whether it has come from an account's server. */
  readonly sync: boolean;
}

const plainEntry = {
  version: 'natal-key/1',
  enteredAs: 'gregorian',
  updatedAt: 0,
  sync: false,
} as const;

export const natalEntry = (fields: Pick<NatalEntry, 'year'> & Partial<NatalEntry>): NatalEntry => ({
  ...plainEntry,
  ...fields,
});

/** The form in which a birth is kept. What is unknown is left out. */
export function natalEntryText(entry: NatalEntry): string {
  const { version, year, month, day, hour, minute, timezone, enteredAs } = entry;
  const { lunarLeap, birthplace, updatedAt, sync } = entry;
  return JSON.stringify({
    version,
    year,
    month,
    day,
    hour,
    minute,
    timezone: timezone || undefined,
    enteredAs,
    lunarLeap,
    birthplace: birthplace && { cityId: birthplace.cityId, lonE2: birthplace.lonE2 },
    updatedAt,
    sync,
  });
}

/** The birth that a scope has, as far as it can be read. */
export const readNatalEntry = (
  preferences: PreferencesStore,
  scope: string,
): NatalEntry | undefined =>
  parseNatalEntry(textIn(preferences, scopedKeyFor(scope, natalEntryKey)));

/** The form in which devices exchange a birth. */
export function syncPayloadOf(entry: NatalEntry): JsonObject {
  const { version, sync, ...payload } = JSON.parse(natalEntryText(entry));
  return payload;
}

/** Reads what the server has of a birth. */
export const natalEntryFromPayload = (
  payload: JsonObject,
  updatedAt: number,
): NatalEntry | undefined =>
  parseNatalEntry(
    JSON.stringify({ updatedAt, ...payload, version: plainEntry.version, sync: true }),
  );

const isText = (value: unknown) => typeof value === 'string';
const isFlag = (value: unknown) => typeof value === 'boolean';

/** What may stand under each name; anything else makes the whole text unreadable. */
const readable = new Map<string, (value: unknown) => boolean>([
  ['version', isText],
  ['year', Number.isInteger],
  ['month', Number.isInteger],
  ['day', Number.isInteger],
  ['hour', Number.isInteger],
  ['minute', Number.isInteger],
  ['timezone', isText],
  ['enteredAs', isText],
  ['lunarLeap', isFlag],
  ['updatedAt', Number.isFinite],
  ['sync', isFlag],
]);

/** Reads a kept birth. Whether it is a possible one isn't asked here. */
export function parseNatalEntry(text: string | undefined): NatalEntry | undefined {
  const stored = objectInText(text) ?? {};
  const fields = Object.entries(stored).filter(
    ([key, value]) => readable.has(key) && value !== null,
  );
  if (!fields.every(([key, value]) => readable.get(key)!(value))) return undefined;
  const known: Partial<NatalEntry> = Object.fromEntries(fields);
  const { year, updatedAt = 0 } = known;
  if (year === undefined) return undefined;
  const birthplace = birthplaceIn(stored.birthplace);
  return natalEntry({ ...known, year, birthplace, updatedAt: Math.trunc(updatedAt) });
}

function birthplaceIn(value: unknown): Birthplace | undefined {
  const { cityId, lonE2 } = objectIn(value) ?? {};
  return typeof cityId === 'number' && typeof lonE2 === 'number'
    ? { cityId: Math.trunc(cityId), lonE2: Math.trunc(lonE2) }
    : undefined;
}
