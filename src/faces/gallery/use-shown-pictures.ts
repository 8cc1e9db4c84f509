import { useLayoutEffect, useRef, useState } from 'react';
import { pause } from '#base/pause.ts';
import { paragraphGeneration } from '#ui/text/paragraph.ts';
import type { WallpaperRenderQueue } from '../wallpaper/render-queue.ts';
import type { WallpaperImage } from '../wallpaper/render-wallpaper.ts';
import { type PixelSize, wallpaperRenderKey } from '../wallpaper/wallpaper-request.ts';
import { pictureSizeOf } from './frame-size.ts';
import type { ScreenPair } from './wallpaper-saving.ts';

/** The urgent overtake each other in the queue: the lock screen comes before the other. */
const screens = [1, 0] as const;
export type Screen = (typeof screens)[number];

const roughSizeOf = ({ width }: PixelSize): PixelSize =>
  pictureSizeOf(Math.max(Math.trunc(width / 3), 90));

const none: ReadonlySet<Screen> = new Set();

const quietMs = 600;

interface ShownPicturesInput {
  readonly queue: WallpaperRenderQueue;
  /** Nothing where there can be no picture. */
  readonly pair: ScreenPair | undefined;
  readonly size: PixelSize | undefined;
  /** Runs once all is there and nothing has changed for a while; the signal says when it has. */
  readonly onQuiet: (pair: ScreenPair, signal: AbortSignal) => void;
}

/**
 * Puts both pictures on their canvases: roughly at first, then sharp, and never an older one after a
 * newer.
 */
export function useShownPictures({ queue, pair, size, onQuiet }: ShownPicturesInput) {
  const canvases = useRef<(HTMLCanvasElement | null)[]>([]);
  const [shown, setShown] = useState<ReadonlySet<Screen>>(none);
  const quiet = useRef(onQuiet);
  quiet.current = onQuiet;
  const key = pair && size && pair.map((request) => wallpaperRenderKey(request, size)).join('\n');

  // biome-ignore lint/correctness/useExhaustiveDependencies: the key says all of the pair and size
  useLayoutEffect(() => {
    if (!pair || !size) {
      setShown(none);
      return;
    }
    const change = new AbortController();
    const { signal } = change;
    let stopWaiting = () => {};

    const draw = (screen: Screen, { bitmap }: WallpaperImage) => {
      const canvas = canvases.current[screen];
      if (!canvas) return;
      canvas.width = bitmap.width;
      canvas.height = bitmap.height;
      canvas.getContext('2d')!.drawImage(bitmap, 0, 0);
      setShown((known) => (known.has(screen) ? known : new Set([...known, screen])));
    };
    const ask = async (screen: Screen, pixels: PixelSize) => {
      const wish = { isFirst: true, signal };
      const image = await queue.requestWallpaperRender(pair[screen], pixels, wish);
      if (signal.aborted) return undefined;
      if (image) draw(screen, image);
      // What was there is of something else.
      else setShown((known) => new Set([...known].filter((one) => one !== screen)));
      return image;
    };
    const show = async () => {
      stopWaiting();
      const missing = screens.filter((screen) => {
        const finished = queue.finishedImage(wallpaperRenderKey(pair[screen], size));
        if (finished) draw(screen, finished);
        return !finished;
      });
      await Promise.all(missing.map((screen) => ask(screen, roughSizeOf(size))));
      const sharp = await Promise.all(missing.map((screen) => ask(screen, size)));
      if (!signal.aborted && sharp.some((image) => image?.hasAllLetters === false))
        stopWaiting = paragraphGeneration.listen(() => void show());
    };
    void Promise.all([show(), pause(quietMs)]).then(() => {
      if (!signal.aborted) quiet.current(pair, signal);
    });
    return () => {
      change.abort();
      stopWaiting();
    };
  }, [queue, key]);

  const canvasRef = (screen: Screen) => (canvas: HTMLCanvasElement | null) => {
    canvases.current[screen] = canvas;
  };
  return { canvasRef, isShown: (screen: Screen) => shown.has(screen) };
}
