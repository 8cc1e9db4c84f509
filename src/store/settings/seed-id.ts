import { canonicalJsonSha256 } from '#base/digests.ts';
import { numberOf, objectInText } from '#base/json.ts';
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

/** Where a seed id comes from. Members that aren't set are not written. */
export interface SeedMeta {
  readonly createdAt: number;
  readonly source: SeedOrigin;
  /** Made here, while the server may already know another one. */
  readonly pending?: true;
  /** When a backup last took it along, in milliseconds. */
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

function readSeedMeta(preferences: PreferencesStore, scope: string): SeedMeta {
  const stored = objectInText(textIn(preferences, scopedKeyFor(scope, metaKey)));
  const { createdAt, source, pending, exportedAt } = stored ?? {};
  return {
    createdAt: numberOf(createdAt) ?? 0,
    source: source === 'backup' || source === 'account' ? source : 'generated',
    ...(pending === true && { pending }),
    ...(typeof exportedAt === 'number' && { exportedAt }),
  };
}

/** Notes that the id of the scope now stands in a backup, too. */
export async function markSeedExported(
  preferences: PreferencesStore,
  scope: string,
  exportedAt: number,
): Promise<void> {
  const meta = { ...readSeedMeta(preferences, scope), exportedAt };
  await preferences.set(scopedKeyFor(scope, metaKey), JSON.stringify(meta));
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
    preferences.set(scopedKeyFor(scope, metaKey), JSON.stringify(meta)),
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

  const guestSeed = await ensureSeedId(stores, guestScope);
  const version = canonicalJsonSha256({ seedId: guestSeed });
  await ensureGuestClaims(items, scope, [{ id: claimId, version }]);
  const claim = items.findLive(guestScope, claimKind, claimId);
  if (claim?.accountId !== scope)
    return writeSeedId(preferences, scope, randomUuidV4(), { ...made, pending: true });

  const { createdAt, source } = readSeedMeta(preferences, guestScope);
  await writeSeedId(preferences, scope, guestSeed, { createdAt, source, pending: true });
  const payload = { ...claim, carried: true };
  await items.setItemValues(guestScope, [{ kind: claimKind, id: claimId, payload }]);
  return guestSeed;
}
