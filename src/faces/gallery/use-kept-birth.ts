import { useMemo } from 'react';
import { useServices } from '#services/use-services.ts';
import { type BirthWallpaperItem, birthWallpaperItemOf } from '#services/wallpaper-args.ts';
import { useListenable } from '#ui/use-value.ts';

/** The user's birth as a wallpaper shows it; nothing while its day isn't known. */
export function useKeptBirth(): BirthWallpaperItem | undefined {
  const { natal } = useServices();
  useListenable(natal);
  const { entry } = natal;
  return useMemo(() => birthWallpaperItemOf(entry), [entry]);
}
