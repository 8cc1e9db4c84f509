import type { Messages } from '../message.ts';

/** The day page. */
export const day = {
  // Title and ways to other days
  dayDateWeekday: {
    args: { date: 'text', weekday: 'text' },
    en: '{date} · {weekday}',
    zh: '{date} · 周{weekday}',
  },
  thisDay: { en: 'This day', zh: '这一天' },
  dayTomorrowLabel: { en: 'Tomorrow', zh: '明日' },
  dayNextDayLabel: { en: 'Next day', zh: '次日' },
  dayRelativeTime: {
    args: { relativeDay: 'text', time: 'text' },
    en: '{relativeDay, select, previous{Previous day} next{Next day} other{This day}} {time}',
    zh: '{relativeDay, select, previous{前一日} next{次日} other{当日}} {time}',
  },
  dayDateSkipped: { en: 'This date was skipped in this time zone.', zh: '当地历法跳过了这一天' },
  calendarYearMonth: {
    args: { year: 'text', month: 'text' },
    en: 'Year {year} · Month {month}',
    zh: '{year}年 · {month}月',
  },

  // Sun and moon
  daySeasonTitle: { en: 'Season', zh: '天时' },
  daySunriseLabel: { en: 'Sunrise', zh: '日出' },
  daySunsetLabel: { en: 'Sunset', zh: '日落' },
  dayLengthLabel: { en: 'Day length', zh: '昼长' },
  dayMoonriseLabel: { en: 'Moonrise', zh: '月出' },
  dayMoonsetLabel: { en: 'Moonset', zh: '月落' },
  dayNoSunrise: { en: 'No sunrise on this date', zh: '本日无日出' },
  dayNoSunset: { en: 'No sunset on this date', zh: '本日无日落' },
  dayNoMoonrise: { en: 'No moonrise on this date', zh: '本日无月出' },
  dayNoMoonset: { en: 'No moonset on this date', zh: '本日无月落' },
  dayMoonAge: { args: { age: 'text' }, en: 'Moon age {age} days', zh: '月龄 {age} 天' },
  skyMeridianLabel: { en: 'Meridian', zh: '中天' },

  // The solar term
  dayTermBeginsAt: {
    args: { termName: 'text', time: 'text' },
    en: '{termName} · {time}',
    zh: '{termName} · {time} 交节',
  },
  dayTermCountdown: {
    args: { termName: 'text', days: 'int', date: 'text' },
    en: '{termName} in {days, plural, one{1 day} other{{days} days}} · {date}',
    zh: '距{termName} {days} 日 · {date}',
  },

  // Double-hours
  dayDoubleHoursTitle: { en: 'Double-hours', zh: '十二时辰' },
  dayPhaseEarly: { en: 'Early', zh: '未半', note: 'Of a double-hour: its first half' },
  dayPhasePastHalfway: { en: 'Past halfway', zh: '过半' },
  dayPhaseNearlyOver: { en: 'Nearly over', zh: '将尽' },
  dayStandardTimeInDst: {
    en: 'Double-hours follow standard time during daylight saving time',
    zh: '夏令时期间，时辰按标准时排',
  },
  dayNoPlaceStandardTime: {
    en: 'No location set. Using standard time.',
    zh: '未设所在地，时辰按标准时排',
  },

  // Almanac notes
  dayAlmanacNotesTitle: { en: 'Almanac notes', zh: '历注' },
  dayJianchuLabel: { en: 'Jianchu', zh: '建除' },
  dayYellowPathLabel: { en: 'Yellow path', zh: '黄道' },
  dayBlackPathLabel: { en: 'Black path', zh: '黑道' },
  dayClashLabel: { en: 'Clashes with', zh: '日冲' },
  dayLunarLodgeLabel: { en: 'Lunar lodge', zh: '宿' },
  daySourcesLabel: { en: 'Sources', zh: '出处' },

  // Observances and one's own days
  dayObservancesTitle: { en: 'Observances', zh: '节俗' },
  observanceName: {
    args: { observance: 'text' },
    en: '{observance, select, spring_festival{Chūnjié · 春节} lantern{Yuánxiāo · 元宵} dragon_boat{Duānwǔ · 端午} qixi{Qīxī · 七夕} zhongyuan{Zhōngyuán · 中元} mid_autumn{Zhōngqiū · 中秋} double_ninth{Chóngyáng · 重阳} laba{Làbā · 腊八} little_new_year_north{Xiǎonián · 小年} little_new_year_south{Xiǎonián · 小年} new_years_eve{Chúxī · 除夕} qingming{Qīngmíng · 清明} jinjitsu{Jinjitsu · 人日} joshi{Jōshi · 上巳} tango{Tango · 端午} tanabata{Tanabata · 七夕} choyo{Chōyō · 重陽} obon{Obon · 盂蘭盆} tensha{Tensha · 天赦日} ichiryu_manbai{Ichiryūmanbai · 一粒万倍日} setsubun{Setsubun · 節分} hachijuhachiya{Hachijūhachiya · 八十八夜} nihyakutoka{Nihyakutōka · 二百十日} nihyakuhatsuka{Nihyakuhatsuka · 二百二十日} nyubai{Nyūbai · 入梅} hangesho{Hangeshō · 半夏生} ru_mei{Rùméi · 入梅} chu_mei{Chūméi · 出梅} sanfu_first{Chūfú · 初伏} sanfu_middle{Zhōngfú · 中伏} sanfu_last{Mòfú · 末伏} doyo_enter_spring{Doyō · 土用} doyo_enter_summer{Doyō · 土用} doyo_enter_autumn{Doyō · 土用} doyo_enter_winter{Doyō · 土用} higan_spring{Higan · 彼岸} shanichi_spring{Shanichi · 社日} she_spring{Shèrì · 社日} higan_autumn{Higan · 彼岸} shanichi_autumn{Shanichi · 社日} she_autumn{Shèrì · 社日} shujiu_1{Shǔjiǔ · 数九} shujiu_2{Shǔjiǔ · 数九} shujiu_3{Shǔjiǔ · 数九} shujiu_4{Shǔjiǔ · 数九} shujiu_5{Shǔjiǔ · 数九} shujiu_6{Shǔjiǔ · 数九} shujiu_7{Shǔjiǔ · 数九} shujiu_8{Shǔjiǔ · 数九} shujiu_9{Shǔjiǔ · 数九} other{}}',
    zh: '{observance, select, spring_festival{春节} lantern{元宵} dragon_boat{端午} qixi{七夕} zhongyuan{中元} mid_autumn{中秋} double_ninth{重阳} laba{腊八} little_new_year_north{小年（北）} little_new_year_south{小年（南）} new_years_eve{除夕} qingming{清明} jinjitsu{人日} joshi{上巳} tango{端午} tanabata{七夕} choyo{重阳} obon{盆节} tensha{天赦日} ichiryu_manbai{一粒万倍日} setsubun{节分} hachijuhachiya{八十八夜} nihyakutoka{二百十日} nihyakuhatsuka{二百二十日} nyubai{入梅} hangesho{半夏生} ru_mei{入梅} chu_mei{出梅} sanfu_first{初伏} sanfu_middle{中伏} sanfu_last{末伏} doyo_enter_spring{春土用} doyo_enter_summer{夏土用} doyo_enter_autumn{秋土用} doyo_enter_winter{冬土用} higan_spring{春彼岸} shanichi_spring{春社日} she_spring{春社} higan_autumn{秋彼岸} shanichi_autumn{秋社日} she_autumn{秋社} shujiu_1{一九} shujiu_2{二九} shujiu_3{三九} shujiu_4{四九} shujiu_5{五九} shujiu_6{六九} shujiu_7{七九} shujiu_8{八九} shujiu_9{九九} other{}}',
  },
  dayBirthdayBadge: { en: 'Birthday', zh: '生日' },
  dayBirthPillarBadge: { en: 'Your birth pillar day', zh: '本命日' },
  dayZodiacYearBadge: { en: 'Your zodiac year', zh: '本命年' },

  // What was kept
  dayKeptTitle: { en: 'What you kept', zh: '这一天留下的' },
  dayCastOnDialLink: { en: 'Cast a card on the Dial ›', zh: '去心盘起签 ›' },
  dayOnThisDayTitle: { en: 'On this day', zh: '往年此日' },
  dayHideThisDay: { en: 'Hide this day', zh: '隐藏这一天' },
} as const satisfies Messages;
