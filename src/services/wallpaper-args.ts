import type { OffsetAt } from '#calendar/solar-terms.ts';
import type { NatalEntry } from '#store/birth/natal-entry.ts';

/** A style of wallpapers, with the numbers of the samples that are offered beside the present one. */
export const wallpaperPresets = [
  { style: 'h', isShown: true, samples: [9, 10, 1, 6, 3] },
  { style: 'b', isShown: true, samples: [9, 3, 5, 1, 7] },
  { style: 'g', isShown: true, samples: [4, 9, 1, 10, 6] },
  { style: 'a', isShown: true, samples: [1, 4, 8, 9, 3] },
  { style: 'd', isShown: true, samples: [8, 2, 5, 10, 1] },
  { style: 'f', isShown: false, samples: [1, 2, 4, 5, 10] },
  { style: 'i', isShown: false, samples: [1, 2, 3, 4, 5] },
  { style: 'j', isShown: false, samples: [3, 6, 9, 10, 1] },
  { style: 'l', isShown: false, samples: [2, 7, 8, 10, 1] },
] as const;

export type WallpaperPreset = (typeof wallpaperPresets)[number];

/** In the order of the gallery. */
export const shownPresets: readonly WallpaperPreset[] = wallpaperPresets.filter(
  ({ isShown }) => isShown,
);

/** A birth to be shown on a wallpaper. */
export interface BirthWallpaperItem {
  readonly year: number;
  readonly month: number;
  readonly day: number;
  readonly hour?: number | undefined;
  readonly minute?: number | undefined;
  /** An IANA id; empty where it isn't known. */
  readonly timezone: string;
  /** The city of the birth, as far as it was told. */
  readonly cityId?: number | undefined;
}

type KnownOfBirth = Partial<
  Pick<NatalEntry, 'year' | 'month' | 'day' | 'hour' | 'minute' | 'timezone' | 'birthplace'>
>;

/** Nothing for a birth whose day isn't known. */
export function birthWallpaperItemOf(birth: KnownOfBirth = {}): BirthWallpaperItem | undefined {
  const { year, month, day, hour, minute, timezone = '', birthplace } = birth;
  if (year === undefined || month === undefined || day === undefined) return undefined;
  return { year, month, day, hour, minute, timezone, cityId: birthplace?.cityId };
}

export interface PresetPreviewArgs {
  readonly preset: WallpaperPreset;
  /** The id of a sample; the present picture has none. */
  readonly presetId?: string | undefined;
  /** The present, and how many minutes its clocks are ahead of UTC, then and at other times. */
  readonly moment: {
    readonly instantMs: number;
    readonly offsetMinutes: number;
    readonly offsetAt?: OffsetAt | undefined;
  };
}

export interface BirthPreviewArgs {
  /** The one that is kept follows every change of it. */
  readonly birth: BirthWallpaperItem | 'kept';
}

export type WallpaperPreviewArgs = PresetPreviewArgs | BirthPreviewArgs;
