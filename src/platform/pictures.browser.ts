import { expect, test, vi } from 'vitest';
import { browserPictures } from './pictures.ts';

test('two quick taps save a picture once, and a later one saves it again', () => {
  vi.useFakeTimers();
  const begun: string[] = [];
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (
    this: HTMLAnchorElement,
  ) {
    begun.push(this.download);
  });
  const picture = new Blob(['sky']);
  const tap = () => {
    for (const name of ['lock.png', 'home.png']) browserPictures.save(picture, name);
  };
  tap();
  vi.advanceTimersByTime(300);
  tap();
  expect(begun).toEqual(['lock.png', 'home.png']);
  vi.advanceTimersByTime(700);
  tap();
  expect(begun).toHaveLength(4);
  vi.useRealTimers();
  vi.restoreAllMocks();
});
