/*
 * Holds the table of samples for each style, and the small helpers that write its rows. A preset
 * names a row by its position, counted from 1, and the same number becomes part of the preset id.
 * So a new row belongs at the end: one put in between shifts the meaning of each number after it.
 * Hours and terms are stored without a day and get one only when a request is made, while dates
 * and births are fixed.
 */
import type { FixedMessageKey } from '#l10n/text.ts';
import { type SkinType, skinTypes } from '#ui/skin/skins.ts';
import type { WallpaperStyle } from '../wallpaper/wallpaper-style.ts';

export interface SampleCity {
  readonly name: FixedMessageKey;
  /**
   * In degrees, north positive: Sydney has -33.87.
   */
  readonly latitude: number;
  /**
   * In degrees, east positive: New York has -74.01.
   */
  readonly longitude: number;
  /**
   * Minutes ahead of UTC, negative to the west. It is one fixed number, so a city keeps it through
   * the whole year.
   */
  readonly offsetMinutes: number;
}

/**
 * Day first, time last: readers split it after the third number.
 */
type DateAndTime = readonly [
  year: number,
  month: number,
  day: number,
  hour: number,
  minute: number,
];

interface SampleBirth {
  /**
   * As the clocks at the birth showed it, to be read together with `offsetMinutes`.
   */
  readonly at: DateAndTime;
  /**
   * Stored with the birth itself, since a birth may come without a city to take it from.
   */
  readonly offsetMinutes: number;
  readonly sealText?: string;
  readonly showsYear: boolean;
}

/** What a sample shows: of its times it has one, or shows the present. */
export interface WallpaperSample {
  /**
   * Set in each row, by `inSkins` or by the row itself.
   */
  readonly skin: SkinType;
  /** Of today. */
  readonly hour?: number;
  /** Half an hour after it begins this year. */
  readonly term?: string;
  /**
   * In the Gregorian calendar, read on the user's clocks.
   */
  readonly date?: DateAndTime;
  /**
   * Year, month and day are lunar and are converted before use; hour and minute are plain clock
   * time. So [2026, 8, 15, 20, 0] is the fifteenth day of the eighth lunar month, at 20:00.
   */
  readonly lunarDate?: DateAndTime;
  /**
   * Comes before place and time in the spoken name of a tile.
   */
  readonly caption?: FixedMessageKey;
  /**
   * Alone it sets the clocks and the place of the picture. Beside a birth it is the birthplace,
   * and the moment stays the present.
   */
  readonly city?: SampleCity;
  readonly birth?: SampleBirth;
}

const city = (
  name: FixedMessageKey,
  latitude: number,
  longitude: number,
  offsetMinutes: number,
): SampleCity => ({ name, latitude, longitude, offsetMinutes });

/**
 * These six appear both as places of their own and as birthplaces, so a change here reaches two
 * styles.
 */
const singapore = city('citySingapore', 1.35, 103.82, 480);
const hongKong = city('cityHongKong', 22.32, 114.17, 480);
const shanghai = city('cityShanghai', 31.23, 121.47, 480);
const osaka = city('cityOsaka', 34.69, 135.5, 540);
const beijing = city('cityBeijing', 39.9, 116.4, 480);
const sydney = city('citySydney', -33.87, 151.21, 600);

/**
 * A row before `inSkins` has given it a skin by its position. With two skins, rows 1 and 3 get the
 * first and row 2 the second. The list of skins must not be empty, or there is nothing to take
 * turns with.
 */
type Shown = Omit<WallpaperSample, 'skin'>;

/** The skins take turns. */
const inSkins = (skins: readonly SkinType[], shown: readonly Shown[]): readonly WallpaperSample[] =>
  shown.map((sample, place) => ({ ...sample, skin: skins[place % skins.length]! }));

const hours = (...all: readonly number[]): readonly Shown[] => all.map((hour) => ({ hour }));
/**
 * The names are parted by exactly one space; a second one would make a row with an empty term.
 * Each must be a name that `solarTermIndexOf` knows.
 */
const terms = (all: string): readonly Shown[] => all.split(' ').map((term) => ({ term }));

/**
 * For births without a city the offset is given by hand. The year stays hidden unless a row asks
 * for it.
 */
const birth = (
  at: DateAndTime,
  offsetMinutes: number,
  skin: SkinType,
  { showsYear = false, ...rest }: Partial<SampleBirth> & Pick<WallpaperSample, 'city'> = {},
): WallpaperSample => {
  // The city is taken out here because it belongs to the sample, next to the birth and not inside
  // it.
  const { city: birthplace, ...named } = rest;
  return {
    skin,
    birth: { at, offsetMinutes, showsYear, ...named },
    ...(birthplace && { city: birthplace }),
  };
};

/**
 * Takes the offset from the birthplace, so the two can't disagree: a birth in Osaka is read at 540
 * minutes.
 */
const bornIn = (
  birthplace: SampleCity,
  at: DateAndTime,
  skin: SkinType,
  showsYear = false,
): WallpaperSample => birth(at, birthplace.offsetMinutes, skin, { city: birthplace, showsYear });

/** Numbered from 1; the people are made up. */
// biome-ignore format: a table reads by its columns
export const wallpaperSamples: Readonly<Record<WallpaperStyle, readonly WallpaperSample[]>> = {
  a: inSkins(
    ['ink', 'jade', 'azure', 'paper', 'cinnabar'],
    hours(0, 4, 6, 8, 10, 12, 16, 18, 20, 22),
  ),
  b: inSkins(skinTypes, hours(0, 4, 6, 8, 12, 14, 16, 18, 20, 22)),
  d: inSkins(skinTypes, terms('立春 春分 清明 立夏 夏至 立秋 秋分 寒露 立冬 冬至')),
  f: [
    birth([1990, 5, 12, 8, 0], 480, 'paper', { sealText: '景明' }),
    birth([1995, 2, 4, 6, 30], 480, 'ink', { sealText: '安' }),
    birth([1988, 9, 23, 18, 10], 540, 'jade', { sealText: '知微' }),
    birth([1999, 12, 22, 23, 40], 540, 'cinnabar', { sealText: 'Ren' }),
    birth([2001, 7, 7, 12, 0], 480, 'azure', { sealText: '若水' }),
    birth([1993, 4, 5, 3, 20], 480, 'paper', { sealText: '清' }),
    birth([1986, 6, 21, 15, 0], 480, 'ink', { sealText: '一禾', showsYear: true }),
    birth([2003, 3, 20, 5, 50], 540, 'jade', { sealText: '朝' }),
    birth([1997, 11, 7, 20, 30], 540, 'cinnabar', { sealText: 'Mio' }),
    birth([1992, 8, 15, 21, 10], 480, 'azure', { sealText: '山月' }),
  ],
  g: [
    singapore,
    hongKong,
    shanghai,
    osaka,
    beijing,
    city('cityNewYork', 40.71, -74.01, -300),
    city('cityParis', 48.86, 2.35, 60),
    city('cityLondon', 51.51, -0.13, 0),
    city('cityReykjavik', 64.15, -21.94, 0),
    sydney,
  ].map((place) => ({ skin: 'ink', city: place })),
  h: inSkins(['ink', 'paper'], terms('立春 惊蛰 清明 立夏 芒种 夏至 立秋 白露 寒露 冬至')),
  i: inSkins(
    ['azure', 'ink', 'jade', 'cinnabar'],
    Array.from({ length: 10 }, (_, place) => ({ lunarDate: [2026 + place, 8, 15, 21, 0] })),
  ),
  j: inSkins(['ink'], hours(0, 4, 6, 8, 10, 12, 14, 16, 18, 20)),
  l: inSkins(skinTypes, [
    { date: [2026, 1, 1, 0, 20], caption: 'festivalNewYearsDay' },
    { lunarDate: [2026, 1, 1, 7, 10], caption: 'festivalLunarNewYearDated' },
    { lunarDate: [2026, 1, 15, 19, 30], caption: 'festivalLanternDated' },
    { date: [2026, 4, 5, 9, 0], caption: 'termClearAndBright' },
    { lunarDate: [2026, 5, 5, 11, 40], caption: 'festivalDragonBoatDated' },
    { lunarDate: [2026, 7, 7, 21, 0], caption: 'festivalQixiDated' },
    { lunarDate: [2026, 8, 15, 20, 0], caption: 'festivalMidAutumnDated' },
    { date: [2026, 10, 8, 17, 40], caption: 'termColdDew' },
    { date: [2026, 12, 22, 5, 50], caption: 'termWinterSolstice' },
    { date: [2027, 2, 5, 23, 30], caption: 'festivalLunarNewYearsEve' },
  ]),
  n: [
    bornIn(shanghai, [1994, 3, 21, 6, 10], 'azure'),
    bornIn(shanghai, [1990, 5, 12, 8, 0], 'ink', true),
    bornIn(beijing, [1999, 6, 21, 12, 5], 'paper'),
    bornIn(hongKong, [2001, 7, 7, 21, 30], 'jade'),
    bornIn(osaka, [1996, 8, 15, 4, 40], 'cinnabar'),
    bornIn(osaka, [1988, 9, 23, 17, 50], 'azure'),
    bornIn(city('cityTaipei', 25.03, 121.56, 480), [1993, 11, 22, 14, 20], 'ink'),
    bornIn(city('cityHarbin', 45.75, 126.65, 480), [1985, 12, 22, 0, 15], 'paper'),
    bornIn(singapore, [2003, 1, 30, 10, 30], 'jade'),
    bornIn(sydney, [1997, 7, 20, 12, 0], 'cinnabar'),
  ],
};
