import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import { appLayers } from '#ui/pages/layer-stack.ts';
import { UiRoot } from '#ui/pages/ui-root.tsx';
import { loadCityIndex } from '../location/load-city-index.ts';
import { LocationService } from '../location/location-service.ts';
import { memorySettings, StandInLocation, standInPlatform } from '../stand-ins.ts';
import { type PlacePickerOptions, showPlacePicker } from './place-picker.tsx';

/**
 * One promise for the whole file, so the index is loaded once; what a test changes in it stays
 * changed for the next.
 */
const cities = loadCityIndex();

/**
 * The returned promise settles only when the sheet closes, so a test must keep it and act first.
 * Awaiting it at once would wait for a pick that nobody makes.
 */
async function openPicker(device: StandInLocation, options: Partial<PlacePickerOptions> = {}) {
  const text = await loadText('en');
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(
    <TextProvider text={text}>
      <UiRoot>{null}</UiRoot>
    </TextProvider>,
  );
  // The root is unmounted only once the layers are gone. A layer left over would also upset the
  // test that counts exactly one.
  onTestFinished(async () => {
    appLayers.closeAll();
    await expect.poll(() => appLayers.layers.length).toBe(0);
    root.unmount();
  });
  const service = new LocationService(memorySettings(), standInPlatform(device), () => cities);
  return showPlacePicker({ service, ...options });
}

const field = page.getByRole('combobox');
const option = (name: RegExp) => page.getByRole('option', { name });

test('a city is found and taken by keyboard alone', async () => {
  const picked = openPicker(new StandInLocation());
  await field.fill('munich');
  await expect.element(option(/^Munich/)).toBeVisible();
  await expect.element(page.getByText('1 result')).toBeInTheDocument();
  // The first step marks the row for the typed text, the second marks Munich. The count above says
  // 1 because that first row is not a hit.
  await userEvent.keyboard('{ArrowDown}{ArrowDown}');
  await expect.element(field).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  expect(await picked).toEqual({ label: 'Munich', value: 2867714, kind: 'city', near: false });
});

test('no city is said to be missing while its names in the typed script are being read', async () => {
  // Taken out of the shared index so that these names have to be read during this test, whatever
  // ran before it.
  (await cities).moreNames.delete('cyrillic');
  void openPicker(new StandInLocation(), { cityOnly: true });
  await expect.element(field).toBeVisible();
  // Keeps the page's text at each change, since a message that came and went would be missed by a
  // look at the end.
  const said: (string | null)[] = [];
  const watcher = new MutationObserver(() => said.push(document.body.textContent));
  watcher.observe(document.body, { subtree: true, childList: true, characterData: true });
  await field.fill('Мытищи');
  await expect.element(option(/^Mytishchi/)).toBeVisible();
  watcher.disconnect();
  expect(said.filter((words) => words?.includes('nearest'))).toEqual([]);
});

test('Enter takes what was typed, but not while it is still being composed', async () => {
  const picked = openPicker(new StandInLocation());
  await field.fill('外婆家');
  // React listens at the root, so the event has to bubble to reach the field's handler.
  const enter = { key: 'Enter', bubbles: true, cancelable: true };
  // Enter here would only confirm the characters being composed, so the sheet must stay open.
  field.element().dispatchEvent(new KeyboardEvent('keydown', { ...enter, isComposing: true }));
  await expect.element(field).toBeVisible();
  expect(appLayers.layers).toHaveLength(1);
  field.element().dispatchEvent(new KeyboardEvent('keydown', enter));
  expect(await picked).toEqual({ label: '外婆家', kind: 'manual', near: false });
});

test('a blocked location is told of, and used as soon as it is allowed', async () => {
  const device = new StandInLocation();
  device.answer = 'deniedForever';
  const picked = openPicker(device, { cityOnly: true });
  await expect.element(page.getByText('Location is blocked')).toBeVisible();
  // The sheet is not opened again: the row has to notice the new permission by itself and turn
  // from the notice back into a button.
  device.changePermission('granted');
  await page.getByRole('button', { name: 'Use current location' }).click();
  expect(await picked).toMatchObject({ label: 'Munich', kind: 'auto' });
});
