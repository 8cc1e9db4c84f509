import { createContext, useContext, useEffect, useState } from 'react';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { WallpaperRenderQueue } from './render-queue.ts';
import { renderWallpaperImage } from './render-wallpaper.ts';

/** How pictures are made; the catalogue plays others. */
export const WallpaperRendering = createContext(renderWallpaperImage);

/** The queue of a page: it rests while something lies over the page, and ends with it. */
export function useRenderQueue(): WallpaperRenderQueue {
  const render = useContext(WallpaperRendering);
  const { onTop } = useMotionSettings();
  const [queue] = useState(() => new WallpaperRenderQueue({ render }));
  useEffect(() => {
    queue.isPaused = !onTop;
  }, [queue, onTop]);
  useEffect(() => () => queue.dispose(), [queue]);
  return queue;
}
