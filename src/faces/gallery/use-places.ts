import { useText } from '#l10n/use-text.tsx';
import { useCityIndex } from '#place/location/use-city-index.ts';
import { useServices } from '#services/use-services.ts';
import type { BirthWallpaperItem } from '#services/wallpaper-args.ts';
import { useListenable } from '#ui/use-value.ts';
import type { WallpaperMoment, WallpaperPlace } from '../wallpaper/wallpaper-request.ts';
import {
  observerPlaceIn,
  type WallpaperBirthCity,
  wallpaperBirthCity,
  wallpaperPlaceOf,
} from './places.ts';

/** Nothing while the cities are being read, and `unknown` where there is none. */
export type Found<Thing> = Thing | 'unknown' | undefined;

export const foundIn = <Thing>(found: Found<Thing>): Thing | undefined =>
  found === 'unknown' ? undefined : found;

/** Where the user is, named in the language on screen. */
export function useObserverPlace({ offsetMinutes }: WallpaperMoment): Found<WallpaperPlace> {
  const { location } = useServices();
  const text = useText();
  const index = useCityIndex(location);
  useListenable(location);
  if (index === undefined) return undefined;
  const place = index === 'failed' ? undefined : observerPlaceIn(index, location);
  return place ? wallpaperPlaceOf(text, place, offsetMinutes) : 'unknown';
}

/** Where a birth was; it follows the choice of another city. */
export function useBirthCity(birth: BirthWallpaperItem | undefined): Found<WallpaperBirthCity> {
  const { location, settings } = useServices();
  const index = useCityIndex(location);
  useListenable(settings.preferences.changes);
  if (index === undefined) return undefined;
  const city = birth && index !== 'failed' && wallpaperBirthCity(index, birth, location);
  return city || 'unknown';
}
