/*
 * Plays through the edit page in a browser as a user would: by keys, by clicks and by touch. Each
 * test opens the page on a fresh store that holds one birth, then looks at the store, the page or
 * the sheet. The list of cities is out of reach throughout, so the tests also show that the page
 * works without it.
 */
import { beforeAll, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { pause } from '#base/pause.ts';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { openRoute, setRoutePages } from '#services/routes.ts';
import { openStage } from '#services/stage.fixture.tsx';
import { natalEntry } from '#store/birth/natal-entry.ts';
import { NatalStore } from '#store/birth/natal-store.ts';
import { memoryDevice } from '#store/stores.fixture.ts';
import { sharedSound } from '#ui/sound/sound-service.ts';
import { NatalEditPage } from './natal-edit-page.tsx';

beforeAll(async () => {
  sharedSound.soundsEnabled = false;
  await ensureTimeZoneDatabase();
  setRoutePages({
    natalEdit: { screen: 'natalEdit', load: async () => ({ default: NatalEditPage }) },
  });
});

/**
 * Both ways to the cities fail as they would offline: one answers with nothing, the other rejects.
 */
const location = {
  cityIndexOrNothing: async () => undefined,
  loadCityIndex: () => Promise.reject(new Error('offline')),
};
/**
 * The hour is kept without a minute, so the page opens on a double-hour and the first test has to
 * switch to exact times.
 */
const birth = natalEntry({
  ...{ year: 1990, month: 5, day: 12, hour: 12, timezone: 'Asia/Shanghai' },
  birthplace: { cityId: 7, lonE2: 10407 },
});

async function openEditPage() {
  const { platform, start } = await memoryDevice();
  const { settings } = await start();
  const natal = new NatalStore(settings);
  // The entry must be stored before the page opens, because the page reads it only once.
  await natal.setEntry(birth);
  const services = {
    natal,
    settings,
    location,
    platform: { ...platform, sharing: { takesPictures: () => false } },
    sound: sharedSound,
  };
  await openStage(services);
  // The promise is wrapped in an object. Returned bare from an async function it would be awaited
  // along with it, and openEditPage would not finish until the page had closed.
  return { natal, closed: openRoute('natalEdit', { editExisting: true }) };
}

const button = (name: string | RegExp) => page.getByRole('button', { name });

async function press(target: ReturnType<typeof button>, ...keys: string[]): Promise<void> {
  await expect.element(target).toBeVisible();
  // Focus is set by hand so that the keys reach this very control, without a pointer taking part.
  (target.element() as HTMLElement).focus();
  for (const key of keys) await userEvent.keyboard(`{${key}}`);
}

test('an exact time is set by keys, and a city taken away without the list of cities', async () => {
  const { natal, closed } = await openEditPage();
  await press(button(/^Shanghai time/), 'Enter');
  await press(page.getByRole('radio', { name: 'Double-hour' }), 'ArrowRight');
  await press(button(/^12:00/), 'Enter');
  // One PageUp takes the hour from 12 back to 7, and five times PageDown takes the minute from 0
  // to 25, five at a time. Together they give the 07:25 expected below.
  await press(page.getByRole('spinbutton', { name: 'Hour' }), 'PageUp');
  await press(page.getByRole('spinbutton', { name: 'Minute' }), ...Array(5).fill('PageDown'));
  await expect.element(button(/^07:25/)).toBeVisible();
  await press(button(/^Birth city/), 'Enter');
  await expect.element(page.getByText(/^The list of cities couldn’t be loaded/)).toBeVisible();
  await press(button('Clear birth city'), 'Enter');
  await press(button('Done'), 'Enter');
  await press(button('Save'), 'Enter');
  // The store is looked at only after the page has closed, when the save is done.
  await closed;
  expect(natal.entry).toMatchObject({ month: 5, day: 12, hour: 7, minute: 25 });
  expect(natal.entry!.birthplace).toBeUndefined();
});

test('a birth that can’t be kept leaves the page open, and can be saved again', async () => {
  const { natal, closed } = await openEditPage();
  // Bound to the store, so that the kept function works by itself while the failing one stands in
  // its place.
  const keep = natal.setEntry.bind(natal);
  natal.setEntry = () => Promise.reject(new Error('full'));
  await button('Save').click();
  await expect.element(page.getByText('That couldn’t be saved. Try again.')).toBeVisible();
  natal.setEntry = keep;
  await button('Save').click();
  await closed;
});

test('a finger pulls the sheet with the picture away, but doesn’t lose it by a slip', async () => {
  await openEditPage();
  await button('Share').click();
  const sheet = page.getByRole('heading', { name: 'Share birth details' });
  await expect.element(sheet).toBeVisible();
  // The heading can still be in the document while the sheet leaves, so an inert ancestor is what
  // counts as closed.
  const isOpen = () => !sheet.element().closest('[inert]');
  // Moves the finger in two steps, 20 ms apart and the second only one pixel long, then leaves it
  // on the glass. The caller decides when to let go, which makes a slow release possible.
  const pull = async (pixels: number) => {
    const target = sheet.element();
    const touch = (type: string, clientY: number) => {
      const touches = [new Touch({ identifier: 1, target, clientX: 100, clientY })];
      const change = { touches, changedTouches: touches, bubbles: true, cancelable: true };
      target.dispatchEvent(new TouchEvent(type, change));
    };
    touch('touchstart', 50);
    touch('touchmove', 50 + pixels);
    await pause(20);
    touch('touchmove', 51 + pixels);
    return { letGo: () => touch('touchend', 51 + pixels) };
  };
  (await pull(40)).letGo();
  // Gives the sheet time to close, so that still being open means something.
  await pause(50);
  expect(isOpen()).toBe(true);
  const { letGo } = await pull(120);
  // A finger that rests flings nothing.
  await pause(150);
  letGo();
  await expect.poll(isOpen).toBe(false);
});
