/*
 * Tests saving and choosing pictures with fake timers and a replaced click, so that neither a
 * download nor a file picker opens.
 */
import { expect, test, vi } from 'vitest';
import { browserPictures } from './pictures.ts';

test('two quick taps save a picture once, and a later one saves it again', () => {
  vi.useFakeTimers();
  const begun: string[] = [];
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (
    this: HTMLAnchorElement,
  ) {
    // Notes the name under which each download would be stored.
    begun.push(this.download);
  });
  const picture = new Blob(['sky']);
  const tap = () => {
    for (const name of ['lock.png', 'home.png']) browserPictures.save(picture, name);
  };
  tap();
  vi.advanceTimersByTime(300);
  // Only 300 ms after the first tap, both names are passed over.
  tap();
  expect(begun).toEqual(['lock.png', 'home.png']);
  // Now 1000 ms have gone by since the first tap, so both are saved again: four in all.
  vi.advanceTimersByTime(700);
  tap();
  expect(begun).toHaveLength(4);
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('a photo that takes its time is taken, though a question of the phone came before it', async () => {
  vi.useFakeTimers();
  let field: HTMLInputElement | undefined;
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (
    this: HTMLInputElement,
  ) {
    // Keeps hold of the field that choose made, to answer in the user's place.
    field = this;
  });
  const chosen = browserPictures.choose({ from: 'camera' });
  // Focus comes back without a file, as after a permission question; this must not settle the
  // choice as empty.
  dispatchEvent(new Event('focus'));
  vi.advanceTimersByTime(60_000);
  const shot = new DataTransfer();
  shot.items.add(new File(['sky'], 'sky.jpg'));
  field!.files = shot.files;
  field!.dispatchEvent(new Event('change'));
  expect(await chosen).toHaveLength(1);
  vi.useRealTimers();
  vi.restoreAllMocks();
});
