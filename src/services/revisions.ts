import { ValueNotifier } from '#base/notifier.ts';
import { type TabName, tabNames } from './tabs.ts';

/** Rises when what the home page shows may have changed: place, dial, guidance. */
export const sharedRevision = new ValueNotifier(0);
/** The shelf's. */
export const dataRevision = new ValueNotifier(0);
export const hallRecordsRevision = new ValueNotifier(0);
export const meReloadCounter = new ValueNotifier(0);

/** One counter for each main page; when it rises, the page reads its data anew. */
export const tabRevisions: Readonly<Record<TabName, ValueNotifier<number>>> = {
  home: sharedRevision,
  shelf: dataRevision,
  hall: hallRecordsRevision,
  me: meReloadCounter,
};

function raise(...revisions: readonly ValueNotifier<number>[]): void {
  for (const revision of revisions) revision.value += 1;
}

export const bumpSharedRevision = (): void => raise(sharedRevision);
export const bumpDataRevision = (): void => raise(dataRevision);

/** After a change of the records, on this device or from elsewhere. */
export const bumpRecordRevisions = (): void =>
  raise(dataRevision, hallRecordsRevision, meReloadCounter);

/** After a change of the account or of a setting that every page follows. */
export const bumpAllRevisions = (): void => raise(...tabNames.map((tab) => tabRevisions[tab]));
