/*
 * Tries the ways a picture can leave a device, with a fake share sheet and a fake download in
 * place of the browser's.
 */
import { expect, test, vi } from 'vitest';
import type { ShareResult } from './sharing.ts';
import { wallpapersBy } from './wallpapers.ts';

const picture = new File(['sky'], 'sky.png', { type: 'image/png' });

test.each([
  { device: 'a phone', status: 'shared', result: 'savedWithoutAlbum' },
  { device: 'a phone whose owner thinks better of it', status: 'dismissed', result: 'dismissed' },
  { device: 'a phone that shares no pictures', status: 'unavailable', result: 'savedWithoutAlbum' },
  { device: 'a computer', status: undefined, result: 'savedWithoutAlbum' },
] as const)('pictures leave $device by its share sheet, or as downloads', async (on) => {
  const share = vi.fn(async (): Promise<ShareResult> => ({ status: on.status! }));
  const save = vi.fn();
  const wallpapers = wallpapersBy({
    sharing: { takesPictures: () => true, share },
    pictures: { save },
    // A row without a status stands for a computer; its share sheet must not be asked, so the
    // undefined status is never handed out.
    isHandheld: () => on.status !== undefined,
  });
  expect(await wallpapers.saveToGallery([picture], '')).toBe(on.result);
  // A dismissed sheet must not end in a download: the user has just said no.
  const isDownload = on.status === undefined || on.status === 'unavailable';
  expect(save).toHaveBeenCalledTimes(isDownload ? 1 : 0);
  expect(share).toHaveBeenCalledTimes(on.status ? 1 : 0);
});
