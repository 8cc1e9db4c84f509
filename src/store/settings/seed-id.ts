import { canonicalJsonSha256 } from '#base/digests.ts';
import { integerOf, objectInText } from '#base/json.ts';
import { isUuidV4, randomUuidV4 } from '#base/uuid.ts';
import { type PreferencesStore, textIn } from '#platform/preferences.ts';
import { claimKind, ensureGuestClaims } from '../records/guest-claims.ts';
import type { ItemStore } from '../records/item-store.ts';
import { guestScope, scopedKeyFor } from '../records/user-scope.ts';

const seedKey = 'tessavel_seed_id';
const metaKey = 'tessavel_seed_meta';
const claimId = 'seed/self';

/** Made on this device, restored from a backup, or taken from the server. */
export type SeedOrigin = 'generated' | 'backup' | 'account';

/** Where a seed id comes from, and whether the server has it. Members that aren't set are not written. */
export interface SeedMeta {
  readonly createdAt: number;
  readonly source: SeedOrigin;
  /** Made here, while the server may already know another one. */
  readonly pending?: true;
  /** Chosen here, and to be told to the server. */
  readonly needsPush?: true;
  /** When it was chosen here, in milliseconds. */
  readonly changedAt?: number;
  /** When the server last had the same one. */
  readonly syncedAt?: number;
  /** When a backup last took it along. */
  readonly exportedAt?: number;
}

interface SeedStores {
  readonly preferences: PreferencesStore;
  readonly items: ItemStore;
  readonly now: () => number;
}

export function readSeedId(preferences: PreferencesStore, scope: string): string | undefined {
  const stored = textIn(preferences, scopedKeyFor(scope, seedKey));
  return stored !== undefined && isUuidV4(stored) ? stored : undefined;
}

export function readSeedMeta(preferences: PreferencesStore, scope: string): SeedMeta {
  const stored = objectInText(textIn(preferences, scopedKeyFor(scope, metaKey)));
  const { createdAt, source, pending, needsPush } = stored ?? {};
  const times = ['changedAt', 'syncedAt', 'exportedAt'].flatMap((name) => {
    const time = integerOf(stored?.[name]);
    return time === undefined ? [] : [[name, time] as const];
  });
  return {
    createdAt: integerOf(createdAt) ?? 0,
    source: source === 'backup' || source === 'account' ? source : 'generated',
    ...(pending === true && { pending }),
    ...(needsPush === true && { needsPush }),
    ...Object.fromEntries(times),
  };
}

const writeMeta = (preferences: PreferencesStore, scope: string, meta: SeedMeta) =>
  preferences.set(scopedKeyFor(scope, metaKey), JSON.stringify(meta));

/** Notes that the id of the scope now stands in a backup, too. */
export async function markSeedExported(
  preferences: PreferencesStore,
  scope: string,
  exportedAt: number,
): Promise<void> {
  await writeMeta(preferences, scope, { ...readSeedMeta(preferences, scope), exportedAt });
}

/** Notes that the server has the id of the account. */
export async function markSeedSent(
  preferences: PreferencesStore,
  accountId: string,
  syncedAt: number,
): Promise<void> {
  const { pending, needsPush, ...meta } = readSeedMeta(preferences, accountId);
  await writeMeta(preferences, accountId, { ...meta, syncedAt });
}

/** Notes that the server wants to keep its own id, which the next full pull brings. */
export async function markSeedRefused(
  preferences: PreferencesStore,
  accountId: string,
): Promise<void> {
  const { needsPush, ...meta } = readSeedMeta(preferences, accountId);
  await writeMeta(preferences, accountId, { ...meta, pending: true });
}

/** Takes over the id that the server has for the account. */
export async function adoptServerSeed(
  preferences: PreferencesStore,
  accountId: string,
  seedId: string,
  nowMs: number,
): Promise<void> {
  const { createdAt, source, pending } = readSeedMeta(preferences, accountId);
  const isSame = readSeedId(preferences, accountId) === seedId;
  await writeSeedId(preferences, accountId, seedId, {
    createdAt: isSame ? createdAt : nowMs,
    source: isSame && !pending ? source : 'account',
    syncedAt: nowMs,
  });
}

/** The id is there for readers at once; whoever asks meanwhile gets the same one. */
export async function writeSeedId(
  preferences: PreferencesStore,
  scope: string,
  seedId: string,
  meta: SeedMeta,
): Promise<string> {
  await Promise.all([
    preferences.set(scopedKeyFor(scope, seedKey), seedId),
    writeMeta(preferences, scope, meta),
  ]);
  return seedId;
}

/**
 * The id by which a user's casts differ from everybody else's; made when it is first needed. The
 * first account that signs in on a device takes over that of its guest.
 */
export async function ensureSeedId(stores: SeedStores, scope: string): Promise<string> {
  const { preferences, items, now } = stores;
  const own = readSeedId(preferences, scope);
  if (own !== undefined) return own;
  const made = { createdAt: now(), source: 'generated' } as const;
  if (scope === guestScope) return writeSeedId(preferences, scope, randomUuidV4(), made);

  // Whoever asks meanwhile gets the same one: nothing is waited for before it stands there.
  const guestKept = ensureSeedId(stores, guestScope);
  const guestSeed = readSeedId(preferences, guestScope)!;
  const version = canonicalJsonSha256({ seedId: guestSeed });
  const claiming = ensureGuestClaims(items, scope, [{ id: claimId, version }]);
  const claim = items.findLive(guestScope, claimKind, claimId);
  if (claim?.accountId !== scope) {
    const seedId = randomUuidV4();
    await Promise.all([
      writeSeedId(preferences, scope, seedId, { ...made, pending: true }),
      claiming,
      guestKept,
    ]);
    return seedId;
  }
  const { createdAt, source } = readSeedMeta(preferences, guestScope);
  const payload = { ...claim, carried: true };
  await Promise.all([
    writeSeedId(preferences, scope, guestSeed, { createdAt, source, pending: true }),
    claiming,
    guestKept,
    items.setItemValues(guestScope, [{ kind: claimKind, id: claimId, payload }]),
  ]);
  return guestSeed;
}
