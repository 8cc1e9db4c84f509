/*
 * Runs the atlas page in a real browser, on in-memory storage and with a silent sound service.
 * openAtlas prepares the services and the stage and then pushes the page without waiting for it,
 * so the tests poll for what they expect. They cover how a request to the atlas is carried out and
 * when the table of pairs starts open.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { atlasWish } from '#services/atlas.ts';
import { openStage } from '#services/stage.fixture.tsx';
import { NatalStore } from '#store/birth/natal-store.ts';
import { memoryDevice } from '#store/stores.fixture.ts';
import { pushAppPage } from '#ui/pages/page-routes.tsx';
import { AtlasPage } from './atlas-page.tsx';

/**
 * Whatever property is read gives a function that does nothing, so sound calls succeed without
 * naming them here.
 */
const silence = new Proxy({}, { get: () => () => {} });

async function openAtlas(args: Parameters<typeof AtlasPage>[0]): Promise<void> {
  await ensureTimeZoneDatabase();
  const device = await memoryDevice();
  const started = await device.start();
  const natal = new NatalStore(started.settings);
  const services = { ...started, platform: device.platform, natal, sound: silence };
  await openStage(services);
  void pushAppPage(<AtlasPage {...args} />, { screen: 'atlas', name: 'atlas' });
}

test('what the atlas is asked for is done at once, and once', async () => {
  await page.viewport(390, 844);
  await openAtlas({ pair: 6, showsDetails: true });
  const ring = page.getByTestId('atlas-natal-ring').getByRole('slider');
  // Pairs count from 0 and the slider from 1: pair 6 reads as 7, and the End key leads to 60.
  await expect.element(ring).toHaveAttribute('aria-valuenow', '7');
  const scroller = page.getByTestId('atlas-scroll');
  await expect.poll(() => scroller.element().scrollTop).toBeGreaterThan(100);
  scroller.element().scrollTop = 0;
  // The resize makes the page lay itself out anew. The scroll position must stay at 0, which shows
  // that the request for details is not carried out a second time.
  await page.viewport(380, 800);
  expect(scroller.element().scrollTop).toBe(0);

  (ring.element() as HTMLElement).focus();
  await userEvent.keyboard('{End}');
  await expect.element(ring).toHaveAttribute('aria-valuenow', '60');
  // This wish asks for a pair without details, so the ring turns back from 60 to 7 while the page
  // stays where it is scrolled.
  atlasWish.value = { pair: 6 };
  await expect.element(ring).toHaveAttribute('aria-valuenow', '7');
  expect(scroller.element().scrollTop).toBe(0);
});

test('the table of pairs is open from the start where it has room beside the ring', async () => {
  await page.viewport(1180, 820);
  await openAtlas({ pair: 6 });
  const table = page.getByTestId('atlas-natal-table-toggle');
  await expect.element(table).toHaveAttribute('aria-expanded', 'true');
  await table.click();
  await expect.element(table).toHaveAttribute('aria-expanded', 'false');
});
