/*
 * Turns the sample numbers of a preset into requests for at most four pictures. Each number is
 * looked up in the table of its style and given a moment, worked out from the present one. Samples
 * that would look like the present are dropped before the list is cut, and only those left get
 * their place, birth data and caption. Nothing is kept between calls, so the result follows from
 * the preset, the moment and the language.
 */
import { instantOfReading, msPerMinute, readingAt, readingOn } from '#calendar/clock-reading.ts';
import { hourBranchOf } from '#calendar/double-hours.ts';
import { type GregorianDate, twoDigits } from '#calendar/gregorian.ts';
import { gregorianFromLunarDate } from '#calendar/lunar-date.ts';
import {
  solarTermIndexOf,
  solarTermOccurrence,
  solarTermOccurrenceAt,
} from '#calendar/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import type { WallpaperPreset } from '#services/wallpaper-args.ts';
import type {
  WallpaperMeData,
  WallpaperMoment,
  WallpaperPlace,
  WallpaperRenderRequest,
} from '../wallpaper/wallpaper-request.ts';
import { type WallpaperStyle, wallpaperStyleTraits } from '../wallpaper/wallpaper-style.ts';
import { type SampleCity, type WallpaperSample, wallpaperSamples } from './samples.data.ts';

/**
 * Applied after the repeats are gone, so the next sample moves up in place of a dropped one.
 */
const mostVariants = 4;

/** Cities are seen when the sky is about to turn. */
const cityTime = [17, 40] as const;

const momentOn = (
  date: GregorianDate,
  [hour, minute]: readonly [hour: number, minute: number],
  offsetMinutes: number,
): WallpaperMoment => ({
  instantMs: instantOfReading(readingOn(date, hour, minute), offsetMinutes),
  offsetMinutes,
});

/**
 * The term is looked up in the calendar year of the user's today, so it may lie in the past or in
 * the future.
 */
function termMoment(name: string, year: number, now: WallpaperMoment): WallpaperMoment {
  const { startMs } = solarTermOccurrence(year, solarTermIndexOf(name), now.offsetMinutes);
  // Cut down to the whole minute first: a term that begins at 10:02:37 is shown at 10:32:00.
  const instantMs = (Math.floor(startMs / msPerMinute) + 30) * msPerMinute;
  // The clocks may stand differently on the day of the term, so the offset is asked for anew at
  // that instant. Without `offsetAt` the present offset stays.
  return { ...now, instantMs, offsetMinutes: now.offsetAt?.(instantMs) ?? now.offsetMinutes };
}

/** Hours are those of today, terms those of this year, and dates those of the user's clocks. */
function sampleMoment(
  { hour, term, date, lunarDate, city, birth }: WallpaperSample,
  now: WallpaperMoment,
): WallpaperMoment {
  const { offsetMinutes } = now;
  const today = readingAt(now.instantMs, offsetMinutes);
  // Must come before the city, since a birth may have one too. There the city is the birthplace
  // and must not move the moment.
  if (birth) return now;
  // The date is the user's today, but 17:40 is read on the city's clocks.
  if (city) return momentOn(today, cityTime, city.offsetMinutes);
  // Compared with undefined because 0 is a real hour, midnight.
  if (hour !== undefined) return momentOn(today, [hour, 0], offsetMinutes);
  if (term !== undefined) return termMoment(term, today.year, now);
  // A sample that gets here must have a date or a lunar date, or taking it apart throws. The first
  // three numbers are the day, the rest the hour and minute.
  const [year, month, day, ...time] = (date ?? lunarDate)!;
  const onDay = date ? { year, month, day } : gregorianFromLunarDate(year, month, day);
  return momentOn(onDay, time, offsetMinutes);
}

const samplePlace = (text: Text, { name, ...where }: SampleCity): WallpaperPlace => ({
  ...where,
  name: text(name),
});

function sampleBirth(
  { birth }: WallpaperSample,
  birthplace: WallpaperPlace | undefined,
): WallpaperMeData | undefined {
  if (!birth) return undefined;
  // What is left over, the offset, the seal text and the year flag, goes into the result as it is.
  const { at, ...rest } = birth;
  const [year, month, day, hour, minute] = at;
  const when = { year, month, day, hour, minute, isHourKnown: true };
  return { ...when, ...rest, birthplace, hasBadge: true };
}

/** "H09" */
const sampleId = (style: WallpaperStyle, number: number): string =>
  `${style.toUpperCase()}${twoDigits(number)}`;

/** Whether a picture of another moment would look like the present one. */
function repeatsNow(style: WallpaperStyle, moment: WallpaperMoment, now: WallpaperMoment): boolean {
  // Each moment is read on its own clocks, which matters for a city with another offset.
  const branchOf = ({ instantMs, offsetMinutes }: WallpaperMoment) =>
    hourBranchOf(readingAt(instantMs, offsetMinutes).hour);
  const termOf = ({ instantMs, offsetMinutes }: WallpaperMoment) =>
    solarTermOccurrenceAt(instantMs, offsetMinutes).index;
  // With the present at 16:40, a sample of 16:00 falls into the same double-hour, from 15 to 17,
  // and is dropped. A birth sample has the present moment itself, so it stays only in a style that
  // names no span here.
  switch (wallpaperStyleTraits[style].repeatsWithin) {
    case 'doubleHour':
      return branchOf(moment) === branchOf(now);
    case 'solarTerm':
      return termOf(moment) === termOf(now);
    case undefined:
      return false;
  }
}

/** The samples of a style that show something else than the present. */
export function presetVariantsFor(
  { style, samples }: WallpaperPreset,
  now: WallpaperMoment,
  text: Text,
): readonly WallpaperRenderRequest[] {
  return samples
    .map((number) => {
      // Numbers start at 1 and must lie within the table of the style: number 9 reads index 8.
      const sample = wallpaperSamples[style][number - 1]!;
      return { id: sampleId(style, number), sample, moment: sampleMoment(sample, now) };
    })
    .filter(({ moment }) => !repeatsNow(style, moment, now))
    .slice(0, mostVariants)
    .map(({ id, sample, moment }) => {
      // Serves as the place of the picture and, for a birth sample, as the birthplace. Both stay
      // undefined without a city.
      const place = sample.city && samplePlace(text, sample.city);
      return {
        ...{ style, screen: 'lock', moment, skin: sample.skin, locale: text.localeName },
        ...{ place, me: sampleBirth(sample, place), presetId: id },
        caption: sample.caption && text(sample.caption),
      };
    });
}
