/*
 * Shows one wallpaper from a render queue, copied onto a canvas that the component owns. When the
 * queue or the key changes, a layout effect takes a finished image at once or asks for a new one,
 * and show draws it and remembers its key. While that key differs from the current one, the canvas
 * stays hidden and the placeholder stands in its place.
 */
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { paragraphGeneration } from '#ui/text/paragraph.ts';
import type { WallpaperRenderQueue } from './render-queue.ts';
import type { WallpaperImage } from './render-wallpaper.ts';
import {
  type PixelSize,
  type WallpaperRenderRequest,
  wallpaperRenderKey,
} from './wallpaper-request.ts';
import { spokenWallpaper } from './wallpaper-words.ts';

interface RenderedWallpaperImageProps {
  readonly queue: WallpaperRenderQueue;
  readonly request: WallpaperRenderRequest;
  readonly size: PixelSize;
  readonly className?: string | undefined;
  /** Stands there until the picture comes. */
  readonly placeholder?: ReactNode;
}

/** A picture from the queue, on a canvas of its own: the queue may let its copy go. */
export function RenderedWallpaperImage(props: RenderedWallpaperImageProps) {
  const { queue, request, size, className, placeholder } = props;
  const text = useText();
  const canvas = useRef<HTMLCanvasElement>(null);
  const key = wallpaperRenderKey(request, size);
  const [shownKey, setShownKey] = useState<string>();

  // biome-ignore lint/correctness/useExhaustiveDependencies: the key says all of request and size
  useLayoutEffect(() => {
    const wish = new AbortController();
    const { signal } = wish;
    let stopWaiting = () => {};
    const show = (image: WallpaperImage | undefined) => {
      // A render may finish after the effect was cleaned up; without this check it could draw an
      // outdated picture over the newer one.
      if (signal.aborted || !canvas.current) return;
      if (!image) {
        setShownKey(undefined);
        return;
      }
      // Setting width or height clears a canvas, so the size has to come before drawImage.
      Object.assign(canvas.current, size);
      canvas.current.getContext('2d')!.drawImage(image.bitmap, 0, 0);
      setShownKey(key);
      // A picture with borrowed letters is shown all the same, and asked for again when
      // paragraphGeneration speaks; ask drops the old listener first, so they don't pile up.
      if (!image.hasAllLetters) stopWaiting = paragraphGeneration.listen(ask);
    };
    const ask = () => {
      stopWaiting();
      void queue.requestWallpaperRender(request, size, { signal }).then(show);
    };
    const finished = queue.finishedImage(key);
    if (finished) show(finished);
    else ask();
    return () => {
      wish.abort();
      stopWaiting();
    };
  }, [queue, key]);

  const isShown = shownKey === key;
  return (
    <>
      {!isShown && placeholder}
      <canvas
        ref={canvas}
        className={className}
        hidden={!isShown}
        role="img"
        aria-busy={shownKey !== key || undefined}
        aria-label={spokenWallpaper(text, request)}
      />
    </>
  );
}
