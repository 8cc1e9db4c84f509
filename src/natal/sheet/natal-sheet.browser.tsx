/*
 * Tests the birth sheet in a real browser, from opening its route to the entry in the store. Each
 * test builds its own store and stage, opens the sheet, moves the sliders by keyboard and presses
 * Save. The promise from opening the route ends with the sheet's answer, so the tests hold on to
 * it and await it after saving.
 */
import { beforeAll, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { openRoute, setRoutePages } from '#services/routes.ts';
import type { AppServices } from '#services/services.ts';
import { openStage } from '#services/stage.fixture.tsx';
import { natalEntry } from '#store/birth/natal-entry.ts';
import { NatalStore } from '#store/birth/natal-store.ts';
import { memoryDevice } from '#store/stores.fixture.ts';
import { sharedSound } from '#ui/sound/sound-service.ts';
import { NatalSheet } from './natal-sheet.tsx';
import { NatalSheetFrame } from './natal-sheet-frame.tsx';

// Shared by the tests: sound is off, the time zones are loaded, and the route table knows just
// this sheet, with its page given directly.
beforeAll(async () => {
  sharedSound.soundsEnabled = false;
  await ensureTimeZoneDatabase();
  setRoutePages({
    natalSheet: {
      screen: 'natalSheet',
      load: async () => ({ default: NatalSheet, frameFor: () => NatalSheetFrame }),
    },
  });
});

/**
 * Prepares the stage but leaves the sheet closed, so that a test can first store an entry or
 * replace a method.
 */
async function openSheet() {
  const { platform, start } = await memoryDevice();
  const { settings } = await start();
  const natal = new NatalStore(settings);
  const services = { natal, settings, platform, sound: sharedSound } as AppServices;
  await openStage(services);
  return { natal, open: () => openRoute('natalSheet', {}) };
}

const slider = (name: string) => page.getByRole('slider', { name });

/**
 * The wait for the slider matters because the tests do not await the opening itself.
 */
async function press(name: string, ...keys: string[]): Promise<void> {
  await expect.element(slider(name)).toBeVisible();
  (slider(name).element() as HTMLElement).focus();
  for (const key of keys) await userEvent.keyboard(`{${key}}`);
}

test('a birth is set and saved by keys alone', async () => {
  const { natal, open } = await openSheet();
  // Awaiting this here would hang, since the promise resolves only once the sheet has answered.
  const saved = open();
  await expect.element(slider('Birth year')).toHaveAttribute('aria-valuetext', 'Not set');
  // The date expected below fits Home leading to January 1, two PageUps adding two months and the
  // last ArrowRight adding a day.
  await press('Birth date', 'ArrowRight', 'Home', 'PageUp', 'PageUp', 'ArrowRight');
  await press('Birth double-hour', 'ArrowRight');
  await expect
    .element(slider('Birth date'))
    .toHaveAttribute('aria-valuetext', expect.stringMatching(/^Mar 2, 1990, .*Horse hour$/));
  await press('Birth double-hour', 'Delete');
  await expect.element(slider('Birth double-hour')).toHaveAttribute('aria-valuetext', 'Not set');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(saved).resolves.toBe(true);
  expect(natal.entry).toMatchObject({ year: 1990, month: 3, day: 2 });
  // The key itself must be missing; an hour that is present but undefined would not pass.
  expect(natal.entry).not.toHaveProperty('hour');
});

test('what the dial does not show stays as it was', async () => {
  const { natal, open } = await openSheet();
  const birthplace = { cityId: 7, lonE2: 10407 };
  // The dial knows double-hours only, so 7:25 comes through because the draft takes the kept hour
  // and minute while the double-hour is the same. Moving the day by one must not touch them, nor
  // the zone or the birthplace.
  const time = { hour: 7, minute: 25, timezone: 'Asia/Shanghai', birthplace };
  await natal.setEntry(natalEntry({ year: 1990, month: 5, day: 12, ...time }));
  const saved = open();
  await press('Birth date', 'ArrowRight');
  await page.getByRole('button', { name: 'Save' }).click();
  await saved;
  expect(natal.entry).toMatchObject({ month: 5, day: 13, ...time });
});

test('a birth that can’t be kept leaves the sheet open, and can be saved again', async () => {
  const { natal, open } = await openSheet();
  // Bound to the store, so that the real method still works when it is put back below.
  const keep = natal.setEntry.bind(natal);
  natal.setEntry = () => Promise.reject(new Error('full'));
  const saved = open();
  await press('Birth date', 'ArrowRight');
  const save = page.getByRole('button', { name: 'Save' });
  await save.click();
  await expect.element(page.getByText('That couldn’t be saved. Try again.')).toBeVisible();
  natal.setEntry = keep;
  await save.click();
  // This is the promise of the first opening: the failed attempt neither answered it nor closed
  // the sheet.
  await expect(saved).resolves.toBe(true);
});
