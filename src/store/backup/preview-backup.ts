import type { NatalEntry } from '../birth/natal-entry.ts';
import { natalKey } from '../birth/natal-key.ts';
import { ensureSeedId } from '../settings/seed-id.ts';
import type { BackupStores } from './backup-stores.ts';
import { isSeedlessV3, type ParsedBackup, parseBackup } from './parse-backup.ts';

export type ImportInvalidReason = 'malformed' | 'missingSeed' | 'unknownRules';

export type BackupPreview =
  | { readonly reason: ImportInvalidReason }
  | {
      readonly reason?: undefined;
      readonly backup: ParsedBackup;
      /** The backup's casts are made from another seed than those of this device. */
      readonly hasOtherSeed: boolean;
      /** How many signs on the shelf were cast with the seed of this device. */
      readonly ownSeedCount: number;
      readonly hasOtherBirth: boolean;
    };

/** Looks at a text that may be a backup, and at what it would change. */
export async function previewBackup(stores: BackupStores, text: string): Promise<BackupPreview> {
  const { settings, readings, natal } = stores;
  const { repository, items } = readings;
  const { scope, preferences } = settings;
  const backup = await parseBackup(text, repository);
  if (!backup || holdsNothing(backup)) return { reason: 'malformed' };
  if (isSeedlessV3(backup)) return { reason: 'missingSeed' };
  if (backup.unknownRules?.size) return { reason: 'unknownRules' };
  const seedId = await ensureSeedId({ preferences, items, now: repository.store.now }, scope);
  const casts = repository.shelfCasts(scope, () => true);
  return {
    backup,
    hasOtherSeed: backup.seedId !== undefined && backup.seedId !== seedId,
    ownSeedCount: casts.filter(({ input }) => input.seedId === seedId).length,
    hasOtherBirth: differ(natal.entry, backup.natal),
  };
}

/** Many a text is an object without being a backup; to call it imported would be untrue. */
function holdsNothing({ version: _, ...parts }: ParsedBackup): boolean {
  const { items, preferences, markers, ...others } = parts;
  const members = [items, preferences, markers, others].flatMap((part) => Object.values(part));
  return members.every((member) => member === undefined);
}

function differ(own: NatalEntry | undefined, other: NatalEntry | undefined): boolean {
  if (!own || !other) return false;
  const placeOf = ({ birthplace }: NatalEntry) => [birthplace?.cityId, birthplace?.lonE2].join();
  try {
    return (
      natalKey(own) !== natalKey(other) ||
      own.minute !== other.minute ||
      placeOf(own) !== placeOf(other)
    );
  } catch {
    return false;
  }
}
