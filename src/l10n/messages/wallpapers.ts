import type { Messages } from '../message.ts';

/** Wallpapers. */
export const wallpapers = {
  // Choosing, saving and setting
  wallpapersTitle: { en: 'Wallpapers', zh: '壁纸' },
  wallpaperGalleryTitle: { en: 'Tessavel Wallpapers', zh: '霁川壁纸' },
  wallpaperSetFailed: {
    en: 'Couldn’t set the wallpaper. Try again later.',
    zh: '未能设为壁纸，稍后重试',
  },
  wallpaperSetCount: {
    args: { count: 'int' },
    en: '{count, plural, one{1 set} other{{count} sets}}',
    zh: '{count} 套',
  },
  wallpaperSetAsWallpaper: { en: 'Set as wallpaper', zh: '设为壁纸' },
  wallpaperTargetLock: { en: 'Lock screen', zh: '设为锁屏' },
  wallpaperTargetHome: { en: 'Home screen', zh: '设为主屏' },
  wallpaperTargetBoth: { en: 'Both', zh: '两者都设' },
  wallpaperSaveOnly: { en: 'Save to Photos only', zh: '只存入相册' },
  wallpaperSavedToPhotos: {
    args: { detail: 'text' },
    en: 'Picture saved · {detail}',
    zh: '图片已保存 · {detail}',
  },
  wallpaperAppliedLock: { en: 'Set as lock screen', zh: '已设为锁屏' },
  wallpaperAppliedHome: { en: 'Set as home screen', zh: '已设为主屏' },
  wallpaperAppliedBoth: { en: 'Set as lock and home screens', zh: '已设为锁屏和主屏' },
  wallpaperPhotoAccessNeeded: {
    en: 'Allow photo access to save wallpapers.',
    zh: '允许访问相册后，可存入壁纸',
  },
  wallpaperOpenSettings: { en: 'Open Settings', zh: '去设置' },
  wallpapersSaved: { en: 'Both pictures saved', zh: '两张图片已保存' },
  wallpaperLacksPlace: {
    en: 'No place is known for this picture yet.',
    zh: '还不知道这幅图所在的地方',
  },
  wallpaperCurrentTerm: { en: 'Current', zh: '当令' },
  wallpaperOnLockScreen: { en: 'Lock screen', zh: '锁屏' },
  wallpaperOnHomeScreen: { en: 'Home screen', zh: '主屏' },
  skyWindowTitle: { en: 'Sky window', zh: '天窗' },

  // The styles
  wallpaperTermGlyphsTitle: { en: 'Solar term characters', zh: '节气大字' },
  wallpaperTermGlyphsCaption: {
    en: 'The current solar term in large type, with its start time',
    zh: '当下这一气的两个大字与交节读数',
  },
  wallpaperTwelveHoursTitle: { en: 'Twelve double-hours', zh: '十二辰卡' },
  wallpaperTwelveHoursCaption: {
    en: 'The sky of each double-hour, the current one framed in gold',
    zh: '一天十二辰的天色，当值一辰金框',
  },
  wallpaperYearSkyTitle: { en: 'A year of sky', zh: '一年的天色' },
  wallpaperYearSkyCaption: {
    en: 'The sky of every day of the year, at your latitude',
    zh: '一年里每一天的天色，按你所在的纬度',
  },
  wallpaperLockSkyCaption: {
    en: 'The sky right now, framing the lock screen clock',
    zh: '此刻的天，托住锁屏时钟',
  },
  wallpaperDialDetailTitle: { en: 'Dial detail', zh: '心盘局部' },
  wallpaperDialDetailCaption: {
    en: 'This moment’s solar term, day pillar and double-hour under the red needle',
    zh: '此刻的节气、日柱、时辰对在朱针下',
  },
  wallpaperSealTitle: { en: 'Seal and year', zh: '印与岁' },
  wallpaperSealCaption: {
    en: 'A name seal with this moment’s solar term',
    zh: '名章与这一刻的节气读数',
  },
  wallpaperMoonGridTitle: { en: 'Moon grid', zh: '月相点阵' },
  wallpaperMoonGridCaption: {
    en: 'Every night’s moon in a lunar year',
    zh: '农历一年每一夜的月相',
  },
  wallpaperHourColorTitle: { en: 'Double-hour color', zh: '时辰色域' },
  wallpaperHourSkyCaption: {
    en: 'The sky color of the current double-hour',
    zh: '此刻这一辰的天色',
  },
  wallpaperFineScaleTitle: { en: 'Fine scale', zh: '微距刻度' },
  wallpaperFineScaleCaption: {
    en: 'Gregorian and lunisolar scales aligned to this moment',
    zh: '公历与农历两根尺，读数线在此刻',
  },
  birthInfographic: { en: 'Birth infographic', zh: '生辰信息图' },
  birthDateSkySummary: {
    en: 'The sun, solar term, and moon on your birth date',
    zh: '出生那天的日高、节气与月',
  },
  makeItMine: { en: 'Make it mine', zh: '刻上我' },

  // Written on them: a birth
  natalBirthDate: { en: 'Birth date', zh: '出生日期' },
  natalSolarAltitudeThatDay: { en: 'Solar altitude that day', zh: '那一天的日高' },
  natalTermsThatYear: { en: 'Solar terms that year', zh: '那一年的二十四气' },
  natalMoonThatNight: { en: 'Moon that night', zh: '那一夜的月' },
  hourUnrecordedLabel: { en: 'Hour unrecorded', zh: '时辰未记' },

  // Written on them: the sky
  solarAltitudeDegrees: {
    args: { altitude: 'text' },
    en: 'Solar altitude {altitude}°',
    zh: '日高 {altitude}°',
  },
  sunriseAt: { args: { time: 'text' }, en: 'Sunrise {time}', zh: '日出 {time}' },
  sunsetAt: { args: { time: 'text' }, en: 'Sunset {time}', zh: '日落 {time}' },
  latitudeNorth: { args: { latitude: 'text' }, en: '{latitude}° N', zh: '北纬{latitude}°' },
  latitudeSouth: { args: { latitude: 'text' }, en: '{latitude}° S', zh: '南纬{latitude}°' },

  // Written on them: day and year
  dayOrdinal: { args: { day: 'int' }, en: 'Day {day}', zh: '第{day}天' },
  yearDayCount: {
    args: { year: 'int', days: 'int' },
    en: '{year} · {days} days',
    zh: '{year}年 共{days}天',
  },
  daysInYear: { args: { days: 'int' }, en: '{days} days in the year', zh: '全年 {days} 天' },
  dayPillarValue: {
    args: { pillarText: 'text' },
    en: 'Day pillar {pillarText}',
    zh: '{pillarText}日柱',
  },
  gregorianLabel: { en: 'Gregorian', zh: '公历' },

  // Written on them: the solar term
  solarLongitudeLabel: { en: 'Solar longitude', zh: '黄经' },
  termBeginsLabel: {
    en: 'Begins',
    zh: '交节',
    note: 'Label: the moment at which a solar term begins',
  },
  termInYearLabel: { en: 'In the year', zh: '年内' },
  termOrdinal: { args: { index: 'int' }, en: 'Term {index}', zh: '第{index}气' },
  termNextLabel: { en: 'Next term', zh: '下一气' },

  // Days to choose from
  festivalNewYearsDay: { en: 'New Year’s Day', zh: '元旦' },
  festivalLunarNewYearDated: { en: 'Lunar New Year · 1/1', zh: '春节 · 正月初一' },
  festivalLanternDated: { en: 'Lantern Festival · 1/15', zh: '元宵 · 正月十五' },
  festivalDragonBoatDated: { en: 'Dragon Boat Festival · 5/5', zh: '端午 · 五月初五' },
  festivalQixiDated: { en: 'Qixi · 7/7', zh: '七夕 · 七月初七' },
  festivalMidAutumnDated: { en: 'Mid-Autumn Festival · 8/15', zh: '中秋 · 八月十五' },
  festivalLunarNewYearsEve: { en: 'Lunar New Year’s Eve', zh: '除夕' },
  termClearAndBright: { en: 'Clear and Bright', zh: '清明' },
  termColdDew: { en: 'Cold Dew', zh: '寒露' },
  termWinterSolstice: { en: 'Winter Solstice', zh: '冬至' },

  // Places to choose from
  citySingapore: { en: 'Singapore', zh: '新加坡' },
  cityHongKong: { en: 'Hong Kong', zh: '香港' },
  cityShanghai: { en: 'Shanghai', zh: '上海' },
  cityOsaka: { en: 'Osaka', zh: '大阪' },
  cityBeijing: { en: 'Beijing', zh: '北京' },
  cityNewYork: { en: 'New York', zh: '纽约' },
  cityParis: { en: 'Paris', zh: '巴黎' },
  cityLondon: { en: 'London', zh: '伦敦' },
  cityReykjavik: { en: 'Reykjavik', zh: '雷克雅未克' },
  citySydney: { en: 'Sydney', zh: '悉尼' },
  cityTaipei: { en: 'Taipei', zh: '台北' },
  cityHarbin: { en: 'Harbin', zh: '哈尔滨' },
} as const satisfies Messages;
