import { useEffect, useState } from 'react';
import { useServices } from '#services/use-services.ts';
import type { WallpaperMoment } from '../wallpaper/wallpaper-request.ts';
import { nowMoment } from './live-request.ts';

/**
 * When the page was opened or has last come back to the front: pictures don't change under somebody's
 * eyes, but what is called the present is of this day.
 */
export function usePresent(atFirst?: WallpaperMoment): WallpaperMoment {
  const { platform } = useServices();
  const [moment, setMoment] = useState(() => atFirst ?? nowMoment(platform));
  useEffect(() => {
    const { state } = platform.lifecycle;
    return state.listen(() => {
      if (state.value === 'resumed') setMoment(nowMoment(platform));
    });
  }, [platform]);
  return moment;
}
