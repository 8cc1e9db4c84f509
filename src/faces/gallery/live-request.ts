/*
 * Reads the device's clock into a moment and makes of it the request for a style's picture of the
 * present. Only the styles g and n depend on a place, and both the refusal without one and the
 * place in the request follow from `needsPlace`.
 */
import type { DeviceZone } from '#calendar/zone-clock.ts';
import type { Text } from '#l10n/text.ts';
import type { Clock } from '#platform/clock.ts';
import type { SkinType } from '#ui/skin/skins.ts';
import type {
  WallpaperMoment,
  WallpaperPlace,
  WallpaperRenderRequest,
} from '../wallpaper/wallpaper-request.ts';
import { skinForStyle, type WallpaperStyle } from '../wallpaper/wallpaper-style.ts';

interface DeviceTime {
  readonly clock: Clock;
  readonly zone: DeviceZone;
}

export function nowMoment({ clock, zone }: DeviceTime): WallpaperMoment {
  const instantMs = clock.now();
  // Zones can have offsets with a fraction of a minute; it is cut off towards zero, so -75.5
  // becomes -75.
  const offsetAt = (atMs: number) => Math.trunc(zone.offsetMinutesAt(atMs));
  // `offsetMinutes` holds for this instant only. The function goes along for other instants, which
  // may lie beyond a change of the clocks.
  return { instantMs, offsetMinutes: offsetAt(instantMs), offsetAt };
}

interface Surroundings {
  readonly text: Text;
  readonly moment: WallpaperMoment;
  readonly skin: SkinType;
  readonly place: WallpaperPlace | undefined;
}

export const needsPlace = (style: WallpaperStyle): boolean => style === 'g' || style === 'n';

/** The present in a style; nothing while the place is missing that it needs. */
export function liveRequestOf(
  style: WallpaperStyle,
  { text, moment, skin, place }: Surroundings,
): WallpaperRenderRequest | undefined {
  if (needsPlace(style) && !place) return undefined;
  const shown = { style, moment, skin: skinForStyle(style, skin), locale: text.localeName };
  // For other styles the place is left out even if it is known, so their requests don't change
  // when it is found.
  return { ...shown, screen: 'lock', ...(needsPlace(style) && { place }) };
}
