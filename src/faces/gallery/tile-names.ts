/*
 * Makes the names that screen readers hear for the tiles, joining the title of the style with what
 * sets one picture apart. The words for the present also stand on the visible badge.
 */
import { readingAt } from '#calendar/clock-reading.ts';
import { hourBranchOf } from '#calendar/double-hours.ts';
import { solarTermOccurrenceAt } from '#calendar/solar-terms.ts';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import { doubleHourOfBranch } from '#l10n/words/calendar-names.ts';
import type { WallpaperRenderRequest } from '../wallpaper/wallpaper-request.ts';
import { type WallpaperStyle, wallpaperStyleTraits } from '../wallpaper/wallpaper-style.ts';

/** Marks the picture of the present among its samples. */
export const presentName = (text: Text, style: WallpaperStyle): string =>
  text(style === 'h' ? 'wallpaperCurrentTerm' : 'momentNowLabel');

/** What a sample shows that the others of its style don't. */
function whatIsShown(text: Text, request: WallpaperRenderRequest): string {
  const { style, moment, caption, place } = request;
  // The caption comes first, then the place, and the time only if there is neither. So a birth
  // sample with a city is named after its birthplace.
  if (caption) return caption;
  if (place) return place.name;
  const { instantMs, offsetMinutes } = moment;
  // Styles that don't repeat by solar term are all named by their double-hour: a sample at 12:00
  // gives the Horse hour.
  return wallpaperStyleTraits[style].repeatsWithin === 'solarTerm'
    ? solarTermNameOf(text, solarTermOccurrenceAt(instantMs, offsetMinutes).name)
    : doubleHourOfBranch(text, hourBranchOf(readingAt(instantMs, offsetMinutes).hour));
}

/** "Twelve double-hours, Horse hour" */
export const sampleName = (text: Text, request: WallpaperRenderRequest): string =>
  joinSpokenParts(text, [
    text(wallpaperStyleTraits[request.style].title),
    whatIsShown(text, request),
  ]);

/** "Twelve double-hours, Now" */
export const liveName = (text: Text, style: WallpaperStyle): string =>
  joinSpokenParts(text, [text(wallpaperStyleTraits[style].title), presentName(text, style)]);
