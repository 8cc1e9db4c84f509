import { integerOf, objectInText, textOf } from '#base/json.ts';
import { numberIn, type PreferencesStore, setOrRestore, textIn } from '#platform/preferences.ts';
import type { ItemRecord } from '../records/item-record.ts';
import { scopedKeyFor } from '../records/user-scope.ts';
import { readNatalEntry, syncPayloadOf } from './natal-entry.ts';

const pendingKey = 'tessavel_natal_pending_push';
const countKey = 'tessavel_natal_pending_push_version';
const versionKey = 'tessavel_natal_version';
const deletion = 'tombstone:';

/** The birth that the server last accepted or sent. */
export interface NatalVersion {
  readonly updatedAt: number;
  readonly deviceId: string;
}

interface PendingBirth {
  /** "live" for a birth, "tombstone:" with its time for a deletion; nothing when the server knows. */
  readonly marker: string | undefined;
  /** Another one for each change, so that none is taken for the one that was sent. */
  readonly count: number;
}

export const pendingBirth = (preferences: PreferencesStore, accountId: string): PendingBirth => ({
  marker: textIn(preferences, scopedKeyFor(accountId, pendingKey)),
  count: numberIn(preferences, scopedKeyFor(accountId, countKey)) ?? 0,
});

/** Notes that the server has to hear of a birth, or of its deletion at that time. */
export function markBirthPending(
  preferences: PreferencesStore,
  accountId: string,
  deletedAt?: number,
): Promise<unknown> {
  const { count } = pendingBirth(preferences, accountId);
  const marker = deletedAt === undefined ? 'live' : `${deletion}${deletedAt}`;
  return Promise.all([
    preferences.set(scopedKeyFor(accountId, countKey), count + 1),
    setOrRestore(preferences, scopedKeyFor(accountId, pendingKey), marker),
  ]);
}

export const isDeletionPending = ({ marker }: PendingBirth): boolean =>
  marker?.startsWith(deletion) === true;

/** Nothing more has to be sent, unless the birth has changed since the count was read. */
export async function settlePendingBirth(
  preferences: PreferencesStore,
  accountId: string,
  count: number,
): Promise<void> {
  if (pendingBirth(preferences, accountId).count === count)
    await preferences.remove(scopedKeyFor(accountId, pendingKey));
}

/** What the server has to hear of the account's birth. */
export function natalPushItem(
  preferences: PreferencesStore,
  accountId: string,
  { deviceId, nowMs }: { readonly deviceId: string; readonly nowMs: number },
): ItemRecord | undefined {
  const { marker } = pendingBirth(preferences, accountId);
  const item = {
    kind: 'natal',
    recordId: 'self',
    deviceId,
    dirty: false,
    serverSeq: undefined,
  };
  if (marker?.startsWith(deletion)) {
    const time = marker.slice(deletion.length);
    const updatedAt = /^\d+$/.test(time) ? Number(time) : nowMs;
    return { ...item, updatedAt, payload: undefined, deleted: true };
  }
  const entry = marker === 'live' ? readNatalEntry(preferences, accountId) : undefined;
  const { updatedAt = 0 } = entry ?? {};
  return entry && { ...item, updatedAt, payload: syncPayloadOf(entry), deleted: false };
}

export function natalVersionOf(
  preferences: PreferencesStore,
  accountId: string,
): NatalVersion | undefined {
  const stored = objectInText(textIn(preferences, scopedKeyFor(accountId, versionKey)));
  const updatedAt = integerOf(stored?.updatedAt);
  const deviceId = textOf(stored?.deviceId);
  return updatedAt === undefined || deviceId === undefined ? undefined : { updatedAt, deviceId };
}

export async function writeNatalVersion(
  preferences: PreferencesStore,
  accountId: string,
  { updatedAt, deviceId }: NatalVersion,
): Promise<void> {
  const version = JSON.stringify({ updatedAt, deviceId });
  await preferences.set(scopedKeyFor(accountId, versionKey), version);
}
