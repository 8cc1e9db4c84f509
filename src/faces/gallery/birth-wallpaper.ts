/*
 * Turns a kept birth into a request for a wallpaper. The clocks come first, since the offset at
 * the birth is needed to describe the birthplace; place and clocks then go into the data about the
 * person.
 */
import { readingOn } from '#calendar/clock-reading.ts';
import { canonicalZoneId, lookupTimeZone } from '#calendar/time-zones.ts';
import { type DeviceZone, ZoneClock } from '#calendar/zone-clock.ts';
import type { Text } from '#l10n/text.ts';
import type { BirthWallpaperItem } from '#services/wallpaper-args.ts';
import { birthClock } from '#store/birth/birth-clock.ts';
import type {
  WallpaperMeData,
  WallpaperPlace,
  WallpaperRenderRequest,
} from '../wallpaper/wallpaper-request.ts';

const noon = 12;

/** The clocks at the birth; the device's own where the zone is unknown. */
function clocksOfBirth(
  birth: BirthWallpaperItem,
  device: DeviceZone,
): Pick<WallpaperMeData, 'offsetMinutes' | 'offsetAt'> {
  // An unknown hour counts as noon, here and in the picture's data.
  const { year, hour = noon, minute, timezone } = birth;
  const clock = lookupTimeZone(canonicalZoneId(timezone))
    ? birthClock(timezone, year)
    : new ZoneClock(timezone, device);
  const offsetAt = (instantMs: number) => clock.offsetMinutesAt(instantMs);
  // The local reading becomes an instant, and the offset is taken at that instant. offsetAt goes
  // along for other instants on the same clock.
  return { offsetMinutes: offsetAt(clock.fromLocal(readingOn(birth, hour, minute))), offsetAt };
}

/**
 * isHourKnown keeps a missing hour apart from a real noon: both give hour 12, but only the second
 * gives true.
 */
const meDataOfBirthItem = (
  { year, month, day, hour, minute = 0 }: BirthWallpaperItem,
  rest: Pick<WallpaperMeData, 'offsetMinutes' | 'offsetAt' | 'birthplace' | 'showsYear'>,
): WallpaperMeData => ({
  ...{ year, month, day, hour: hour ?? noon, minute, isHourKnown: hour !== undefined },
  ...rest,
  hasBadge: false,
});

interface BirthPicture extends Pick<WallpaperRenderRequest, 'moment' | 'skin'> {
  readonly text: Text;
  readonly style: 'a' | 'n';
  readonly showsYear?: boolean;
  readonly device: DeviceZone;
  /** The birthplace by its clocks, if it is known. */
  readonly placeAt: (offsetMinutes: number) => WallpaperPlace | undefined;
}

/** Nothing while the place is missing that the style needs. */
export function birthRequestOf(
  birth: BirthWallpaperItem,
  { text, style, showsYear = false, device, placeAt, ...rest }: BirthPicture,
): WallpaperRenderRequest | undefined {
  const clocks = clocksOfBirth(birth, device);
  // Style 'a' never asks for a place and so gets a request even when the city is unknown.
  const birthplace = style === 'n' ? placeAt(clocks.offsetMinutes) : undefined;
  if (style === 'n' && !birthplace) return undefined;
  const me = meDataOfBirthItem(birth, { ...clocks, birthplace, showsYear });
  return { style, screen: 'lock', locale: text.localeName, place: birthplace, me, ...rest };
}
