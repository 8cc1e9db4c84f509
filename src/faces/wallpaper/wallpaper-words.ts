/*
 * Turns a scene's time, a place or a whole request into short texts in the language of the given
 * Text. The painters' lines take the scene time as already worked out, whereas spokenWallpaper
 * starts from the request and reads the clock itself. Nothing is kept between calls.
 */
import { readingAt } from '#calendar/clock-reading.ts';
import { doubleHours } from '#calendar/double-hours.ts';
import { dayNumberOf } from '#calendar/gregorian.ts';
import { moonPhaseName } from '#calendar/moon.ts';
import { yearPairOf } from '#calendar/sexagenary.ts';
import { localDateOfTerm } from '#calendar/solar-terms.ts';
import { oneDecimal } from '#l10n/decimals.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { clockText, longDate, tightDay, withOwnClockMark } from '#l10n/names/date-words.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import {
  doubleHourOfBranch,
  languageOfText,
  localizedMoonPhase,
  pillarName,
} from '#l10n/words/calendar-names.ts';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { doubleHourIndex, type WallpaperSceneTime } from '../painting/scene-time.ts';
import type { WallpaperPlace, WallpaperRenderRequest } from './wallpaper-request.ts';
import { wallpaperStyleTraits } from './wallpaper-style.ts';

/** In English only its name tells it from another date. */
export function lunarDateLine(text: Text, { lunar }: WallpaperSceneTime): string {
  const lunarDate = lunarDateText(text, lunar);
  return languageOfText(text) === 'en' ? text('lunarDateCaption', { lunarDate }) : lunarDate;
}

/**
 * The branch comes from the same doubleHourIndex that picks the range in doubleHourSpanText, so
 * the name and the span beside it agree.
 */
export const doubleHourName = (text: Text, time: WallpaperSceneTime): string =>
  doubleHourOfBranch(text, doubleHourIndex(time));

/** 15:00–17:00, in one piece. */
export const doubleHourSpanText = (text: Text, time: WallpaperSceneTime): string =>
  withOwnClockMark(text, doubleHours[doubleHourIndex(time)]!.range).replace('–', '\u2060–\u2060');

/** Of the lunar year, beside whose dates it stands. */
export const yearLabel = (text: Text, { lunar }: WallpaperSceneTime): string =>
  text('yearOfName', { yearName: pillarName(text, yearPairOf(lunar.year)) });

/** "Spring Equinox · Day 6" */
export const termDayText = (text: Text, { term, local }: WallpaperSceneTime): string =>
  text('termDayOrdinal', {
    termName: solarTermNameOf(text, term.name),
    day: dayNumberOf(local) - dayNumberOf(localDateOfTerm(term)) + 1,
  });

export const moonPhaseLabel = (text: Text, elongation: number): string =>
  localizedMoonPhase(text, moonPhaseName(elongation));

/**
 * The sign goes into the choice of message and only the size into the number: -33.87 is written
 * from 33.87 with the southern message. The equator itself counts as north.
 */
function latitudeText(text: Text, degrees: number): string {
  const latitude = oneDecimal(text, Math.abs(degrees));
  return text(degrees < 0 ? 'latitudeSouth' : 'latitudeNorth', { latitude });
}

/** "Shanghai · 31.2° N" */
export const placeLine = (text: Text, { name, latitude }: WallpaperPlace): string =>
  joinTexts(text, [name, latitudeText(text, latitude)]);

/** What a picture is, for those who hear it. */
export function spokenWallpaper(
  text: Text,
  { style, moment, me, place, caption }: WallpaperRenderRequest,
): string {
  // Style g is described by the moment and the place even when the request carries a birth.
  const shown = style === 'g' ? undefined : me;
  // A birth already holds its local date and hour, so only the moment has to be converted with its
  // offset.
  const local = shown ?? readingAt(moment.instantMs, moment.offsetMinutes);
  // A birth names its year only when showsYear is true; left undefined, it gives the date without
  // a year. A moment is always given with its year.
  const showsYear = !shown || shown.showsYear;
  // A missing caption or place goes in as undefined and an unknown hour as false. A birth without
  // a birthplace doesn't fall back to the request's place.
  return joinTexts(text, [
    text(wallpaperStyleTraits[style].title),
    caption,
    showsYear ? longDate(text, local) : tightDay(text, local),
    (!shown || shown.isHourKnown) && clockText(text, local),
    (shown ? shown.birthplace : place)?.name,
  ]);
}
