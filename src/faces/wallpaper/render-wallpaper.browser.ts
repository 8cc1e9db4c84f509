/*
 * Renders real wallpapers in a browser and compares their pixels by hash. It checks that equal
 * requests give equal pictures, that another moment gives another picture, and that requests
 * lacking something are rejected with a telling message.
 */
import { expect, test } from 'vitest';
import { renderWallpaperImage } from './render-wallpaper.ts';
import type { WallpaperRenderRequest } from './wallpaper-request.ts';
import { wallpaperScreens, wallpaperStyles } from './wallpaper-style.ts';

const shanghai = { name: 'Shanghai', latitude: 31.23, longitude: 121.47, offsetMinutes: 480 };

const request: WallpaperRenderRequest = {
  ...{ style: 'h', screen: 'lock', skin: 'paper', locale: 'en', place: shanghai },
  moment: { instantMs: Date.UTC(2026, 2, 25, 7, 40), offsetMinutes: 480 },
};

async function pixelsOf(wanted: WallpaperRenderRequest, width = 108, height = 240) {
  const { bitmap, hasAllLetters } = await renderWallpaperImage(wanted, { width, height });
  // The pixels of a bitmap can't be read directly, so it is drawn on a canvas first.
  const pen = new OffscreenCanvas(bitmap.width, bitmap.height).getContext('2d')!;
  pen.drawImage(bitmap, 0, 0);
  const { data } = pen.getImageData(0, 0, bitmap.width, bitmap.height);
  // Keeps a failed comparison readable: 1440 by 3200 pixels are over 18 million bytes, the digest
  // is 32.
  const hash = new Uint8Array(await crypto.subtle.digest('SHA-256', data)).join();
  return { width: bitmap.width, height: bitmap.height, hasAllLetters, hash };
}

// Has to stay the first test, as later ones would find the fonts already loaded.
test('the very first picture has its own letters, and exactly the pixels asked for', async () => {
  const first = await pixelsOf(request, 1440, 3200);
  expect(first).toMatchObject({ width: 1440, height: 3200, hasAllLetters: true });
  expect(document.fonts.check('16px "LXGW WenKai"', '春分')).toBe(true);
  expect(await pixelsOf(request, 1440, 3200)).toEqual(first);
});

test.each(wallpaperStyles)('two pictures of one request in style %s are alike', async (style) => {
  for (const screen of wallpaperScreens) {
    const wanted = { ...request, style, screen };
    const first = await pixelsOf(wanted);
    expect(first.hasAllLetters).toBe(true);
    expect(await pixelsOf(wanted)).toEqual(first);
  }
  // Guards against pictures that are alike only because they are blank or ignore the time.
  const later = { ...request, style, moment: { instantMs: 0, offsetMinutes: 0 } };
  expect((await pixelsOf(later)).hash).not.toBe((await pixelsOf({ ...request, style })).hash);
});

const birth = { year: 1990, month: 5, day: 12, hour: 8, minute: 0, offsetMinutes: 480 };

// An undefined place overrides Shanghai from the base request. The third case keeps Shanghai and
// still fails, because a birth needs its own birthplace.
test.each([
  ['g', { place: undefined }, 'G 一年的天色需要 place'],
  ['n', { place: undefined }, 'N 需要 place'],
  ['n', { me: { ...birth, isHourKnown: true } }, 'N 刻上我需要出生地 me.place'],
  ['h', { moment: { instantMs: Date.UTC(1890, 0, 1), offsetMinutes: 0 } }, '农历换算仅覆盖公历'],
] as const)('style %s refuses a request that lacks something', async (style, lacking, reason) => {
  const wanted = renderWallpaperImage(
    { ...request, ...lacking, style },
    { width: 108, height: 240 },
  );
  // A string given to toThrow has only to occur within the message, so the start of a longer one
  // is enough.
  await expect(wanted).rejects.toThrow(reason);
});
