import { pause } from '#base/pause.ts';
import { prepareWallpaperPainter } from './prepare-wallpaper.ts';
import { haveLetters, writtenIn } from './wallpaper-letters.ts';
import {
  type PixelSize,
  type WallpaperRenderRequest,
  wallpaperRenderKey,
} from './wallpaper-request.ts';
import { type WallpaperPainter, wallpaperWidth } from './wallpaper-scene.ts';

export interface WallpaperImage {
  readonly bitmap: ImageBitmap;
  /** Without, some letters came from a face of the device: such a picture isn't to be kept. */
  readonly hasAllLetters: boolean;
}

/** Paints a picture of exactly these pixels. */
function rasterizeWallpaper(paint: WallpaperPainter, { width, height }: PixelSize): ImageBitmap {
  const canvas = new OffscreenCanvas(width, height);
  const pen = canvas.getContext('2d')!;
  const sharpness = width / wallpaperWidth;
  pen.scale(sharpness, sharpness);
  paint(pen, { width: wallpaperWidth, height: height / sharpness }, sharpness);
  return canvas.transferToImageBitmap();
}

/** Sheets beside the picture are as small as they can be where only the words count. */
const forWordsOnly = 0.1;

/** The words of pictures for which all letters were there. */
const readyWords = new Set<string>();

/** The same words stand on a picture in all skins and sizes, but not in all faces. */
const wordsKey = (request: WallpaperRenderRequest): string =>
  wallpaperRenderKey({ ...request, skin: 'ink' }, { width: 0, height: 0 }) +
  document.documentElement.style.getPropertyValue('--body-font');

/** Lets the page answer a finger in between. */
export async function renderWallpaperImage(
  request: WallpaperRenderRequest,
  size: PixelSize,
): Promise<WallpaperImage> {
  const paint = await prepareWallpaperPainter(request);
  const words = wordsKey(request);
  if (!readyWords.has(words)) {
    await pause();
    const height = (size.height / size.width) * wallpaperWidth;
    const box = { width: wallpaperWidth, height };
    if (await haveLetters(writtenIn((pen) => paint(pen, box, forWordsOnly)))) readyWords.add(words);
    await pause();
  }
  return { bitmap: rasterizeWallpaper(paint, size), hasAllLetters: readyWords.has(words) };
}
