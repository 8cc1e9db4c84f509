import { prepareWallpaperPainter } from './prepare-wallpaper.ts';
import { haveLetters, writtenIn } from './wallpaper-letters.ts';
import type { PixelSize, WallpaperRenderRequest } from './wallpaper-request.ts';
import { type WallpaperPainter, wallpaperWidth } from './wallpaper-scene.ts';

export interface WallpaperImage {
  readonly bitmap: ImageBitmap;
  /** Without, some letters came from a face of the device: such a picture isn't to be kept. */
  readonly hasAllLetters: boolean;
}

/** Paints a picture of exactly these pixels. */
export function rasterizeWallpaper(
  paint: WallpaperPainter,
  { width, height }: PixelSize,
): ImageBitmap {
  const canvas = new OffscreenCanvas(width, height);
  const pen = canvas.getContext('2d')!;
  const sharpness = width / wallpaperWidth;
  pen.scale(sharpness, sharpness);
  paint(pen, { width: wallpaperWidth, height: height / sharpness }, sharpness);
  return canvas.transferToImageBitmap();
}

export async function renderWallpaperImage(
  request: WallpaperRenderRequest,
  size: PixelSize,
): Promise<WallpaperImage> {
  const paint = await prepareWallpaperPainter(request);
  const height = (size.height / size.width) * wallpaperWidth;
  const written = writtenIn((pen) => paint(pen, { width: wallpaperWidth, height }, 1));
  const hasAllLetters = await haveLetters(written);
  return { bitmap: rasterizeWallpaper(paint, size), hasAllLetters };
}
