/*
 * Names the saved picture by style, subject and screen.
 */
import { readingAt } from '#calendar/clock-reading.ts';
import { twoDigits } from '#calendar/gregorian.ts';
import type { WallpaperRenderRequest } from '../wallpaper/wallpaper-request.ts';

/** Whether the picture is of the user's own birth. */
const isPersonalRequest = ({ me, style }: WallpaperRenderRequest): boolean =>
  me !== undefined && !me.hasBadge && style !== 'g';

/**
 * Read at the moment's own offset, not the device's: 5 March 2026, 09:07 gives "20260305-0907".
 */
function stampOf({ moment }: WallpaperRenderRequest): string {
  const { year, month, day, hour, minute } = readingAt(moment.instantMs, moment.offsetMinutes);
  return `${year}${twoDigits(month)}${twoDigits(day)}-${twoDigits(hour)}${twoDigits(minute)}`;
}

/** "tessavel-h-h09-lock.png" */
export function wallpaperExportFileName(request: WallpaperRenderRequest): string {
  const { style, presetId, screen } = request;
  // A personal picture is "me" even if it has a preset; the time stamp serves only where neither
  // applies.
  const tag = isPersonalRequest(request) ? 'me' : (presetId?.toLowerCase() ?? stampOf(request));
  return `tessavel-${style}-${tag}-${screen}.png`;
}
