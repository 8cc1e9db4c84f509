/*
 * Checks that the time zone page doesn't claim that nothing matches while zones are still being
 * read. It holds back the timers that read them, searches for a zone that isn't there yet, then
 * lets them run and expects its row.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { openStage } from '#services/stage.fixture.tsx';
import { memoryDevice } from '#store/stores.fixture.ts';
import { pushAppPage } from '#ui/pages/page-routes.tsx';
import { TimeZonePage } from './time-zone-page.tsx';

test('no zone is said to be unknown while some are still to be read', async () => {
  await ensureTimeZoneDatabase();
  const { platform, start } = await memoryDevice();
  const { settings } = await start();
  await openStage({ platform, settings });

  const { setTimeout: later } = window;
  const held: (() => void)[] = [];
  // Holds back timers by the name of their callback, so `readOn` in the page must keep its name.
  // The others run as usual.
  vi.spyOn(window, 'setTimeout').mockImplementation(((call: () => void, ms?: number) =>
    call.name === 'readOn' ? held.push(call) : later(call, ms)) as typeof setTimeout);
  void pushAppPage(<TimeZonePage place="" />, { screen: 'timezonePicker' });
  await page.getByTestId('zone-search').fill('Yakutsk');
  await expect.element(page.getByTestId('zone-device')).not.toBeInTheDocument();
  await expect.poll(() => held).toHaveLength(1);
  expect(page.getByText('No matching time zone').query()).toBeNull();

  // A batch that isn't the last one queues the next, which lands in `held` again; the loop ends
  // when all are read.
  while (held.length > 0) held.pop()!();
  await expect.element(page.getByTestId('Asia/Yakutsk')).toBeVisible();
  vi.restoreAllMocks();
});
