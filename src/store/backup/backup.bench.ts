/*
 * Times writing, checking and restoring a backup of 2,000 made-up readings. The filled device and
 * its backup text are made once, when the module loads, and the runs share them.
 */
import type { Benchmark } from '../../../tools/run/bench-types.ts';
import { NatalStore } from '../birth/natal-store.ts';
import { keepMadeUpReadings, madeUpReadings } from '../readings/made-up-readings.ts';
import { memoryDevice } from '../stores.fixture.ts';
import { buildBackupDocument } from './build-backup-document.ts';
import { previewBackup } from './preview-backup.ts';
import { restoreBackup } from './restore-backup.ts';

async function openDevice(readingCount: number) {
  const device = await memoryDevice();
  const { settings, readings } = await device.start();
  const changes = madeUpReadings({ count: readingCount });
  // A count of 0 stores nothing, which gives the empty device for the restore.
  if (readingCount > 0) await keepMadeUpReadings(readings.repository.store, 'guest', changes);
  return { settings, readings, natal: new NatalStore(settings) };
}

const used = await openDevice(2000);
const text = await buildBackupDocument(used);

// On a phone four times as slow these take 1 s, 3 s and 10 s.
export default [
  {
    name: 'Write a backup of 2,000 readings',
    aim: '250 ms',
    run: async () => {
      await buildBackupDocument(used);
    },
  },
  {
    name: '  check it',
    aim: '750 ms',
    run: async () => {
      await previewBackup(used, text);
    },
  },
  {
    name: '  bring it to an empty device',
    aim: '2.5 s',
    run: async () => {
      // A restore fills its device, so each run opens a new one; that and the preview are part of
      // the run.
      const empty = await openDevice(0);
      const preview = await previewBackup(empty, text);
      // A refused text has a reason and ends the run here.
      if (preview.reason) throw new Error(preview.reason);
      await restoreBackup(empty, preview.backup, { seed: 'backup', natal: 'backup' });
    },
  },
] satisfies Benchmark[];
