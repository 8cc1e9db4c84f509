import { expect, test } from 'vitest';
import { castingRequest } from '#casting/engine/casting-request.ts';
import { SignEngine } from '#casting/engine/sign-engine.ts';
import { browserPlatform } from '#platform/platform.ts';
import { openStores } from '../settings/local-stores.ts';

test('keeps', async () => {
  const stores = await openStores({ platform: browserPlatform });
  const { readings, storage } = stores;
  const sign = SignEngine.compute(castingRequest({ instantMs: Date.UTC(2025, 1, 3, 4, 5) }));
  const own = readings.current;
  expect(own.shelfSignsOrSamples.length).toBe(3);
  await own.restoreSignEntry(sign);
  await own.saveSignNote(sign.id, 'A note about the moon 月亮');
  await own.toggleSignAction(sign.id, sign.content.actions[0]!.id);
  expect(own.shelfSigns.map((s) => s.id)).toEqual([sign.id]);
  console.log(await own.search('月'), await own.search('moon'), await own.search('entryId'));
  await storage.release();
  const again = await openStores({ platform: browserPlatform });
  expect(again.readings.current.entryNoteBody(sign.id)).toContain('moon');
  await again.storage.release();
});
