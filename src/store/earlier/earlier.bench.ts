/*
 * Times two starts: one that has to take over a thousand readings of the first versions, and the
 * routine check for earlier data on a device that is already open. The second uses one device
 * prepared outside the measurement, while the first builds its own in each run.
 */
import { memoryPreferences } from '#platform/memory-preferences.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import type { Benchmark } from '../../../tools/run/bench-types.ts';
import { openStores } from '../local-stores.ts';
import { castOn, memoryDevice } from '../stores.fixture.ts';
import { importEarlierPreferences, migrateEarlierRecords } from './earlier-data.ts';

const signs = Array.from({ length: 1000 }, (_, day) => castOn(day));
/**
 * Each reading gets a note and one ticked action, so that the items tied to readings are measured
 * too.
 */
const preferences = {
  tessavel_saved_readings: JSON.stringify(
    signs.map(({ id, input }) => ({ id, input: SignEngine.toJson(input) })),
  ),
  tessavel_reflections: JSON.stringify(Object.fromEntries(signs.map(({ id }) => [id, 'Rain']))),
  tessavel_checkins: signs.map(({ id, content }) => `${id}:${content.actions[0]!.id}`),
};

const { platform, start } = await memoryDevice();
const present = await start();
const { storage, readings, settings } = present;
const { repository, photos } = readings;
const { zone: deviceZone, files } = platform;
const { deviceId } = settings;
const now = () => 1;

// On a phone four times as slow these take 10 s and 5 ms.
export default [
  {
    name: 'First start with 1,000 readings of an earlier version',
    aim: '2.5 s',
    // Needs a new device each time: on a used one the stored hash would match and the import would
    // be skipped.
    run: async () => {
      const device = await memoryDevice();
      const openPreferences = async () => memoryPreferences(preferences);
      await openStores({ platform: { ...device.platform, openPreferences } });
    },
  },
  {
    name: '  what others pay for it at a start',
    aim: '1.25 ms',
    // Where the preferences hold no earlier keys, the import returns at once and what remains is
    // mainly the single query of the migration.
    run: async () => {
      const parts = { preferences: settings.preferences, storage, deviceId, deviceZone, now };
      await importEarlierPreferences(parts);
      await migrateEarlierRecords({ repository, photos, files, deviceId }, settings.preferences);
    },
  },
] satisfies Benchmark[];
