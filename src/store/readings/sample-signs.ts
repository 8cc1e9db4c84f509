import { onDemand } from '#base/on-demand.ts';
import { exampleSigns } from '#signs/engine/example-signs.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ItemStore } from '../records/item-store.ts';
import { guestScope } from '../records/user-scope.ts';
import type { RecordRepository } from './record-repository.ts';

export const flagKind = 'local.flag';
export const readingsTouched = 'readings_touched';

export function sampleWashedKey(signId: string): string {
  return `sample-washed/${signId}`;
}

/** Once a guest has cast, kept or removed a sign of their own, no examples come back. */
function guestHasTouchedReadings(repository: RecordRepository, items: ItemStore): boolean {
  const flag = items.itemTableOf(guestScope).find(flagKind, readingsTouched);
  return flag !== undefined || repository.entryIndexOf(guestScope).list.entries.length > 0;
}

export function shouldShowSampleSigns(
  repository: RecordRepository,
  items: ItemStore,
  scope: string,
): boolean {
  return scope === guestScope && !guestHasTouchedReadings(repository, items);
}

/** What stands on the shelf: a new guest finds the example signs that weren't washed away. */
export function shelfSignsOrSamples(
  repository: RecordRepository,
  items: ItemStore,
  scope: string,
): readonly SignResult[] {
  if (!shouldShowSampleSigns(repository, items, scope)) return repository.listShelfSigns(scope);
  const isWashed = ({ id }: SignResult) => items.findLive(scope, flagKind, sampleWashedKey(id));
  return exampleSigns(repository.deviceZone).filter((sign) => !isWashed(sign));
}

/** Tells the user's own signs from the examples. */
export function ownSignTest({ deviceZone }: RecordRepository): (signId: unknown) => boolean {
  const examples = onDemand(() => new Set<unknown>(exampleSigns(deviceZone).map(({ id }) => id)));
  return (signId) => !examples().has(signId);
}

export function withoutExamples(
  repository: RecordRepository,
  signs: readonly SignResult[],
): readonly SignResult[] {
  // A shelf without signs needn't wait for the examples to be computed.
  if (signs.length === 0) return signs;
  const isOwn = ownSignTest(repository);
  return signs.filter(({ id }) => isOwn(id));
}
