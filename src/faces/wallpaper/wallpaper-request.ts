import { type LocaleName, languageTagOf } from '#l10n/locales.ts';
import type { SkinType } from '#ui/skin/skins.ts';
import type { ClockMoment } from '../painting/scene-time.ts';
import type { WallpaperScreen, WallpaperStyle } from './wallpaper-style.ts';

/** By the clocks of the zone that the picture is drawn for. */
export type WallpaperMoment = ClockMoment;

export interface WallpaperPlace {
  /** As the reader reads it; empty where it has none. */
  readonly name: string;
  /** In degrees, north and east positive. */
  readonly latitude: number;
  readonly longitude: number;
  readonly offsetMinutes: number;
}

/** A birth, which the picture shows in place of the moment. */
export interface WallpaperMeData extends Omit<ClockMoment, 'instantMs'> {
  readonly year: number;
  readonly month: number;
  readonly day: number;
  readonly hour: number;
  readonly minute: number;
  readonly isHourKnown: boolean;
  readonly sealText?: string | undefined;
  readonly birthplace?: WallpaperPlace | undefined;
  readonly showsYear?: boolean | undefined;
  readonly hasBadge?: boolean | undefined;
}

/** Names one picture. */
export interface WallpaperRenderRequest {
  readonly style: WallpaperStyle;
  readonly screen: WallpaperScreen;
  readonly moment: WallpaperMoment;
  readonly skin: SkinType;
  readonly locale: LocaleName;
  readonly place?: WallpaperPlace | undefined;
  readonly me?: WallpaperMeData | undefined;
  readonly presetId?: string | undefined;
  /** An occasion, in the reader's words. */
  readonly caption?: string | undefined;
}

export interface PixelSize {
  readonly width: number;
  readonly height: number;
}

const meKey = (me: WallpaperMeData): string =>
  JSON.stringify([
    [me.year, me.month, me.day, me.hour, me.minute, me.isHourKnown, me.offsetMinutes],
    [me.showsYear, me.hasBadge, me.sealText],
    [me.birthplace?.name, me.birthplace?.latitude, me.birthplace?.longitude],
  ]);

/** The same for requests of the same picture. */
export function wallpaperRenderKey(request: WallpaperRenderRequest, size: PixelSize): string {
  const { style, screen, moment, skin, locale, place, me, presetId = '', caption = '' } = request;
  return [
    ...[style, languageTagOf(locale), screen, skin],
    ...[Math.floor(moment.instantMs), moment.offsetMinutes, presetId, caption],
    place && `${place.name}@${place.latitude},${place.longitude},${place.offsetMinutes}`,
    me && `me${meKey(me)}`,
    `${size.width}x${size.height}`,
  ].join('|');
}
