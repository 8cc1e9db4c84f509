/*
 * Runs the birth page in a real browser on a store kept in memory. The helper stores a birth,
 * opens the stage and pushes the page, then hands back the store. The tests change or clear the
 * birth through that store and watch the page follow.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { openStage } from '#services/stage.fixture.tsx';
import { natalEntry } from '#store/birth/natal-entry.ts';
import { NatalStore } from '#store/birth/natal-store.ts';
import { memoryDevice } from '#store/stores.fixture.ts';
import { appLayers } from '#ui/pages/layer-stack.ts';
import { pushAppPage } from '#ui/pages/page-routes.tsx';
import { NatalPage } from './natal-page.tsx';

const birth = natalEntry({ year: 1990, month: 5, day: 12, hour: 8, timezone: 'Asia/Shanghai' });

async function openNatalPage(): Promise<NatalStore> {
  await ensureTimeZoneDatabase();
  const { settings } = await (await memoryDevice()).start();
  const natal = new NatalStore(settings);
  // The birth must be there before the page is pushed, or the page would start out empty.
  await natal.setEntry(birth);
  await openStage({ natal, settings });
  void pushAppPage(<NatalPage />, { screen: 'natal', name: 'natal' });
  return natal;
}

test('each pillar is one text, and a birth known less well has fewer', async () => {
  const natal = await openNatalPage();
  // The digit at the end keeps out the row and the box around the pillars, whose ids begin alike.
  const pillar = page.getByTestId(/^natal-page-pillar-\d$/);
  await expect
    .element(pillar.nth(3))
    .toHaveAccessibleName('Hour Jiǎchén Lamp Fire Hidden stems Wù Yǐ Guǐ');
  // Without the hour, year, month and day remain; a bare year leaves one pillar.
  await natal.setEntry({ ...birth, hour: undefined });
  await expect.poll(() => pillar.elements().length).toBe(3);
  await natal.setEntry(natalEntry({ year: 1990 }));
  await expect.poll(() => pillar.elements().length).toBe(1);
});

test('the page goes with the birth, and leaves what lies over it alone', async () => {
  const natal = await openNatalPage();
  await expect.element(page.getByRole('heading', { name: '1 White Water' })).toBeVisible();
  void pushAppPage(<h1>Something unsaved</h1>, { screen: 'natalEdit', name: 'edit' });
  await expect.element(page.getByRole('heading', { name: 'Something unsaved' })).toBeVisible();
  await natal.clear();
  // Polls because the page closes itself in an effect, after the store has changed.
  await expect.poll(() => appLayers.layers.map(({ options }) => options.name)).toEqual(['edit']);
});
