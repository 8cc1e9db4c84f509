/*
 * Lists the timings of the readings store, from making up data to search, photos, import and sync.
 * An entry's `prepare` does the work that should stay out of the figure, and its result becomes
 * the second argument of `run`. The entries build on one another through the store: most need the
 * made-up guest readings, and the pulled page needs the imported account. Running them from top to
 * bottom meets these needs.
 */
import { msPerDay } from '#calendar/clock-reading.ts';
import type { AppServices } from '#services/services.ts';
import { keepMadeUpReadings, madeUpReadings } from '#store/readings/made-up-readings.ts';
import { applyPulledPage } from '#store/records/pulled-records.ts';
import { newCommand } from '#store/records/record-command.ts';
import { type RecordEntity, recordToJson } from '#store/records/record-entity.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { type Timing, Timings } from './timings.tsx';

const scope = 'guest';
/**
 * Kept apart from the guest's scope, so the imported records do not swell the shelf that the other
 * timings read.
 */
const account = 'timings';
/**
 * Lives as long as the module, so successive notes go to successive signs: the first to index 1,
 * the hundredth to index 0.
 */
let count = 0;

function writeNote({ readings }: AppServices): Promise<void> {
  count += 1;
  const own = readings.ofScope(scope);
  // Needs at least 100 signs on the shelf, or the index can miss. The time in the text makes a
  // note differ from earlier ones, and "moon" is the word that the search looks for.
  return own.saveSignNote(own.shelfSigns[count % 100]!.id, `Note of ${Date.now()} under the moon`);
}

/** A photo of 12 megapixels with as much in it as a garden. */
async function largePhoto(): Promise<Blob> {
  // 4032 × 3024 is about 12.2 million pixels. The many small rectangles give the JPEG encoder
  // detail to keep; a plain area would shrink to a far smaller file than a real photo.
  const canvas = new OffscreenCanvas(4032, 3024);
  const context = canvas.getContext('2d')!;
  for (let index = 0; index < 20_000; index++) {
    context.fillStyle = `hsl(${(index * 47) % 360} 60% ${30 + (index % 50)}%)`;
    context.fillRect((index * 211) % 4032, (index * 97) % 3024, 20 + (index % 60), 30);
  }
  return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.92 });
}

const timings: readonly Timing[] = [
  {
    name: 'Make up 2,000 readings',
    run: ({ readings }) =>
      keepMadeUpReadings(readings.repository.store, scope, madeUpReadings({ scope })),
  },
  { name: 'Load all records', run: ({ readings }) => readings.repository.store.loadAllRecords() },
  {
    name: 'Compute what the home screen needs',
    // Reads the three values together, as one figure. The span reaches back two days from now.
    run: ({ readings, platform }) => {
      const own = readings.ofScope(scope);
      const daysAgoMs = platform.clock.now() - 2 * msPerDay;
      return [own.newestOwnSigns(3), own.ownSignsSince(daysAgoMs), own.ownSignCount];
    },
  },
  { name: 'Compute the shelf', run: ({ readings }) => readings.ofScope(scope).shelfSigns },
  { name: 'Keep a note', run: writeNote },
  {
    name: 'Search',
    // The set of ids is built beforehand, so the figure covers opening the search and finding the
    // word.
    prepare: async ({ readings }) =>
      new Set(readings.ofScope(scope).shelfSigns.map(({ id }) => id)),
    run: ({ readings }, signs: Set<string>) =>
      readings.ofScope(scope).openSearch(signs).find('moon'),
  },
  {
    name: 'List the shelf after a write',
    prepare: writeNote,
    // The note is written in `prepare`, so this times the first reading of the shelf after a
    // change and not the write.
    run: ({ readings }) => readings.ofScope(scope).shelfSigns,
  },
  {
    name: 'Prepare a photo',
    prepare: largePhoto,
    run: ({ readings }, photo: Blob) => readings.photos.storeSignPhoto(photo),
  },
  { name: 'Queue an import of 4,300 records', run: queueImport },
  {
    name: 'Take in a page of 200 records',
    // Takes up to 200 records from the end of the account's loaded ones and raises each revision
    // by one, say from 1 to 2, as if they had been changed elsewhere. An account without records
    // gives an empty page, so the import comes first.
    prepare: async ({ readings }) =>
      [...readings.repository.store.loadedRecords(account).values()]
        .slice(-200)
        .map((record) => ({ ...record, revision: record.revision + 1 })),
    run: ({ readings }, page: readonly RecordEntity[]) =>
      applyPulledPage(readings.repository.store, account, page, ''),
  },
];

/** What a guest has made, on its way into an account. */
async function queueImport({ readings }: AppServices): Promise<void> {
  // 860 readings for the 4,300 records in the timing's name makes five records to a reading.
  const changes = madeUpReadings({ scope: account, count: 860 });
  const records = changes.flatMap((change): readonly RecordEntity[] => change.records);
  // The command carries the same records as JSON and is committed in one call with them, so what
  // is kept and what is queued match.
  const command = newCommand('import_guest', { records: records.map(recordToJson) });
  await readings.repository.store.commitRecords(account, { records, command });
}

export default {
  id: 'readings-timings',
  title: 'Readings: how long things take',
  Component: () => <Timings timings={timings} />,
} satisfies CataloguePage;
