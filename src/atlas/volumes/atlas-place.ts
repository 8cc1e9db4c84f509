import { numberIn, textIn } from '#platform/preferences.ts';
import { type AtlasArgs, type AtlasVolume, atlasVolumes } from '#services/atlas-args.ts';
import type { AppServices } from '#services/services.ts';

const volumeKey = 'tessavel_atlas_volume';
const hexagramKey = 'tessavel_atlas_hexagram';

type PlaceServices = Pick<AppServices, 'settings'>;

export interface AtlasPlace {
  readonly volume: AtlasVolume;
  /** The one that the user has chosen or asked for. */
  readonly hexagram: number | undefined;
}

/** Where the atlas was left. */
export function keptAtlasPlace({ settings: { preferences } }: PlaceServices): Partial<AtlasPlace> {
  const name = textIn(preferences, volumeKey);
  const number = numberIn(preferences, hexagramKey);
  const isHexagram = Number.isInteger(number) && number! >= 1 && number! <= 64;
  return {
    volume: atlasVolumes.find((volume) => volume === name),
    hexagram: isHexagram ? number : undefined,
  } as Partial<AtlasPlace>;
}

export function keepAtlasPlace(
  { settings }: PlaceServices,
  { volume, hexagram }: AtlasPlace,
): void {
  const { preferences } = settings;
  const kept = keptAtlasPlace({ settings });
  // Nothing is lost if it can't be kept: the atlas then opens at its beginning.
  if (kept.volume !== volume) void preferences.set(volumeKey, volume);
  if (hexagram !== undefined && kept.hexagram !== hexagram)
    void preferences.set(hexagramKey, hexagram);
}

/** The volume that a wish is about, even if it doesn't name one. */
export function volumeWanted({ volume, hexagram, pair }: AtlasArgs): AtlasVolume | undefined {
  if (hexagram !== undefined) return 'hexagrams';
  return pair !== undefined ? 'natal' : volume;
}
