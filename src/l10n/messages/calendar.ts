import type { Messages } from '../message.ts';

/** Names and dates of the calendar. */
export const calendar = {
  // Days by name
  todayWord: { en: 'Today', zh: '今天' },
  yesterdayWord: { en: 'yesterday', zh: '昨天' },

  // Units
  yearTitle: { en: 'Year', zh: '年' },
  monthTitle: { en: 'Month', zh: '月' },
  dayUnitLabel: { en: 'Day', zh: '日' },
  yearInitialLabel: { en: 'Y', zh: '年', room: 'mark' },
  monthInitialLabel: { en: 'M', zh: '月', room: 'mark' },
  dayInitialLabel: { en: 'D', zh: '日', room: 'mark' },
  pillarHourShort: { en: 'Hour', zh: '时' },

  // Dates
  yearNumberLabel: { args: { year: 'int' }, en: '{year}', zh: '{year}年' },
  yearOfName: { args: { yearName: 'text' }, en: 'Year of {yearName}', zh: '{yearName}年' },
  monthName: {
    args: { month: 'text' },
    en: '{month, select, 1{Jan} 2{Feb} 3{Mar} 4{Apr} 5{May} 6{Jun} 7{Jul} 8{Aug} 9{Sep} 10{Oct} 11{Nov} 12{Dec} other{{month}}}',
    zh: '{month}月',
  },
  monthAbbreviation: {
    args: { month: 'text' },
    en: '{month, select, 1{Jan} 2{Feb} 3{Mar} 4{Apr} 5{May} 6{Jun} 7{Jul} 8{Aug} 9{Sep} 10{Oct} 11{Nov} 12{Dec} other{{month}}}',
    zh: '{month}月',
  },
  dateMonthName: {
    args: { monthKey: 'text', month: 'int' },
    en: '{monthKey, select, m1{January} m2{February} m3{March} m4{April} m5{May} m6{June} m7{July} m8{August} m9{September} m10{October} m11{November} m12{December} other{{monthKey}}}',
    zh: '{month} 月',
  },
  dateMonthYear: {
    args: { year: 'int', monthKey: 'text', month: 'int' },
    en: '{monthKey, select, m1{January} m2{February} m3{March} m4{April} m5{May} m6{June} m7{July} m8{August} m9{September} m10{October} m11{November} m12{December} other{{monthKey}}} {year}',
    zh: '{year} · {month} 月',
  },
  dateMonthDay: {
    args: { month: 'text', day: 'int' },
    en: '{month, select, 1{January} 2{February} 3{March} 4{April} 5{May} 6{June} 7{July} 8{August} 9{September} 10{October} 11{November} 12{December} other{{month}}} {day}',
    zh: '{month} 月 {day} 日',
  },
  dateDayMonth: {
    args: { month: 'text', day: 'int' },
    en: '{month, select, 1{Jan} 2{Feb} 3{Mar} 4{Apr} 5{May} 6{Jun} 7{Jul} 8{Aug} 9{Sep} 10{Oct} 11{Nov} 12{Dec} other{{month}}} {day}',
    zh: '{month}月{day}日',
  },
  dateDayMonthYearShort: {
    args: { year: 'int', month: 'text', day: 'int' },
    en: '{month, select, 1{Jan} 2{Feb} 3{Mar} 4{Apr} 5{May} 6{Jun} 7{Jul} 8{Aug} 9{Sep} 10{Oct} 11{Nov} 12{Dec} other{{month}}} {day}, {year}',
    zh: '{year}年{month}月{day}日',
  },
  dateDayMonthYear: {
    args: { year: 'int', month: 'text', day: 'int' },
    en: '{month, select, 1{January} 2{February} 3{March} 4{April} 5{May} 6{June} 7{July} 8{August} 9{September} 10{October} 11{November} 12{December} other{{month}}} {day}, {year}',
    zh: '{year}年{month}月{day}日',
  },
  dayOfMonthNumber: { args: { day: 'int' }, en: '{day}', zh: '{day}日' },

  // Weekdays
  weekdaySundayShort: { en: 'Su', zh: '日' },
  weekdayMondayShort: { en: 'Mo', zh: '一' },
  weekdayTuesdayShort: { en: 'Tu', zh: '二' },
  weekdayWednesdayShort: { en: 'We', zh: '三' },
  weekdayThursdayShort: { en: 'Th', zh: '四' },
  weekdayFridayShort: { en: 'Fr', zh: '五' },
  weekdaySaturdayShort: { en: 'Sa', zh: '六' },

  // The lunisolar calendar
  calendarLunisolar: { en: 'Lunisolar', zh: '农历' },
  lunisolarCalendarLabel: { en: 'Lunisolar calendar', zh: '农历' },
  lunarDateCaption: { args: { lunarDate: 'text' }, en: 'Lunar {lunarDate}', zh: '农历{lunarDate}' },
  lunarMonthCaption: {
    args: { leapFlag: 'text' },
    en: '{leapFlag, select, true{Leap month} other{Lunar}}',
    zh: '{leapFlag, select, true{闰月} other{农历}}',
  },

  // Counting days
  lunarDayLabel: {
    args: { day: 'int', dayText: 'text' },
    en: 'Day {day}',
    zh: '{dayText}',
  },
  dayOrdinalLabel: { args: { dayNumber: 'int' }, en: 'Day {dayNumber}', zh: '第 {dayNumber} 日' },
  dayOrdinalShort: { args: { dayNumber: 'int' }, en: 'Day {dayNumber}', zh: '第 {dayNumber} 日' },

  // Double-hours
  doubleHourLabel: { en: 'Double-hour', zh: '时辰' },
  lateZiHour: { en: 'Late Rat hour', zh: '夜子' },
  doubleHourName: {
    args: { branch: 'text' },
    en: '{branch, select, zi{Rat} chou{Ox} yin{Tiger} mao{Rabbit} chen{Dragon} si{Snake} wu{Horse} wei{Goat} shen{Monkey} you{Rooster} xu{Dog} hai{Boar} other{}} hour',
    zh: '{branch, select, zi{子} chou{丑} yin{寅} mao{卯} chen{辰} si{巳} wu{午} wei{未} shen{申} you{酉} xu{戌} hai{亥} other{}}时',
  },
  doubleHourCommonName: {
    args: { branchKey: 'text' },
    en: '{branchKey, select, zi{Midnight} chou{Cockcrow} yin{Daybreak} mao{Sunrise} chen{Breakfast} si{Mid-morning} wu{Midday} wei{Sun westward} shen{Late afternoon} you{Sunset} xu{Dusk} hai{Nightfall} other{}}',
    zh: '{branchKey, select, zi{夜半} chou{鸡鸣} yin{平旦} mao{日出} chen{食时} si{隅中} wu{日中} wei{日昳} shen{晡时} you{日入} xu{黄昏} hai{人定} other{}}',
  },
  doubleHourFolkName: {
    args: { index: 'text' },
    en: '{index, select, 0{Midnight} 1{Cockcrow} 2{Dawn} 3{Sunrise} 4{Breakfast} 5{Late morning} 6{Noon} 7{Early afternoon} 8{Late afternoon} 9{Sunset} 10{Dusk} 11{Nightfall} other{}}',
    zh: '{index, select, 0{夜半} 1{鸡鸣} 2{平旦} 3{日出} 4{食时} 5{隅中} 6{日中} 7{日昳} 8{晡时} 9{日入} 10{黄昏} 11{人定} other{}}',
  },
  doubleHourNameZi: { en: 'Midnight', zh: '夜半' },
  doubleHourNameChou: { en: 'Cockcrow', zh: '鸡鸣' },
  doubleHourNameYin: { en: 'Daybreak', zh: '平旦' },
  doubleHourNameMao: { en: 'Sunrise', zh: '日出' },
  doubleHourNameChen: { en: 'Morning meal', zh: '食时' },
  doubleHourNameSi: { en: 'Before noon', zh: '隅中' },
  doubleHourNameWu: { en: 'Midday', zh: '日中' },
  doubleHourNameWei: { en: 'After noon', zh: '日昳' },
  doubleHourNameShen: { en: 'Afternoon meal', zh: '晡时' },
  doubleHourNameYou: { en: 'Sunset', zh: '日入' },
  doubleHourNameXu: { en: 'Dusk', zh: '黄昏' },
  doubleHourNameHai: { en: 'Settling for the night', zh: '人定' },
  doubleHourPlainNameZi: { en: 'Midnight', zh: '夜半' },
  doubleHourPlainNameChou: { en: 'Cockcrow', zh: '鸡鸣' },
  doubleHourPlainNameYin: { en: 'Daybreak', zh: '平旦' },
  doubleHourPlainNameMao: { en: 'Sunrise', zh: '日出' },
  doubleHourPlainNameChen: { en: 'Breakfast', zh: '食时' },
  doubleHourPlainNameSi: { en: 'Mid-morning', zh: '隅中' },
  doubleHourPlainNameWu: { en: 'Midday', zh: '日中' },
  doubleHourPlainNameWei: { en: 'Sun westward', zh: '日昳' },
  doubleHourPlainNameShen: { en: 'Late afternoon', zh: '晡时' },
  doubleHourPlainNameYou: { en: 'Sunset', zh: '日入' },
  doubleHourPlainNameXu: { en: 'Dusk', zh: '黄昏' },
  doubleHourPlainNameHai: { en: 'Nightfall', zh: '人定' },

  // Moon phases
  moonPhaseName: {
    args: { phase: 'text' },
    en: '{phase, select, new{New moon} waxingCrescent{Waxing crescent} firstQuarter{First quarter} waxingGibbous{Waxing gibbous} full{Full moon} waningGibbous{Waning gibbous} lastQuarter{Last quarter} waningCrescent{Waning crescent} other{Moon phase}}',
    zh: '{phase, select, new{新月} waxingCrescent{娥眉月} firstQuarter{上弦月} waxingGibbous{盈凸月} full{满月} waningGibbous{亏凸月} lastQuarter{下弦月} waningCrescent{残月} other{月相}}',
  },
  moonPhaseLabel: {
    args: { phase: 'text' },
    en: '{phase, select, 0{New moon} 1{Waxing crescent} 2{First quarter} 3{Waxing gibbous} 4{Full moon} 5{Waning gibbous} 6{Last quarter} 7{Waning crescent} other{}}',
    zh: '{phase, select, 0{朔月} 1{娥眉月} 2{上弦月} 3{盈凸月} 4{望月} 5{亏凸月} 6{下弦月} 7{残月} other{}}',
  },

  // Solar terms
  solarTermLabel: { en: 'Solar term', zh: '节气' },
  solarTermFieldLabel: { en: 'Solar term', zh: '节气' },
  termDayOrdinal: {
    args: { termName: 'text', day: 'int' },
    en: '{termName} · Day {day}',
    zh: '{termName}第{day}日',
  },
  daysAfterTerm: {
    args: { termName: 'text', days: 'int', daysText: 'text' },
    en: '{days, plural, zero{Day of {termName}} one{1 day after {termName}} other{{days} days after {termName}}}',
    zh: '{days, plural, zero{{termName}当日} other{{termName}后{daysText}日}}',
  },
  termBeginsTodayDotted: {
    args: { termName: 'text', time: 'text' },
    en: '{termName} · today at {time}',
    zh: '{termName} · 今日 {time} 交节',
  },
  periodNearing: {
    args: { periodName: 'text' },
    en: 'Nearing {periodName}',
    zh: '{periodName}将至',
  },
  periodDayNumber: {
    args: { periodName: 'text', daysAfter: 'text', dayNumber: 'int' },
    en: 'Day {dayNumber} of {periodName}',
    zh: '{periodName}后{daysAfter}日',
  },
  labelToday: { args: { label: 'text' }, en: '{label} today', zh: '{label}·今日' },

  // A line for each solar term
  termTaglineSpringBegins: {
    en: 'Sunshine warms, the year begins here.',
    zh: '日照回暖，一年从这里起头',
  },
  termTaglineRainWater: { en: 'Snow turns to rain, the soil loosens.', zh: '雪化成雨，土地开始松' },
  termTaglineInsectsAwaken: { en: 'Spring thunder stirs, insects awaken.', zh: '春雷动，虫醒了' },
  termTaglineSpringEquinox: {
    en: 'Day and night in balance, days grow longer.',
    zh: '昼夜等长，此后昼渐长',
  },
  termTaglineClearAndBright: {
    en: 'Sky clear, earth bright, tender greens flourish.',
    zh: '天清地明，草木见绿',
  },
  termTaglineGrainRain: {
    en: 'Rain nourishes the grains; season for sowing.',
    zh: '雨生百谷，播种的时候',
  },
  termTaglineSummerBegins: {
    en: 'All life expands; summer begins here.',
    zh: '万物长大，夏从这里起',
  },
  termTaglineGrainBuds: {
    en: 'Grains begin to fill, still short of fullness.',
    zh: '籽粒渐满，未到最满',
  },
  termTaglineGrainInEar: {
    en: 'Reap the awned wheat, sow the awned rice.',
    zh: '有芒的麦要收，有芒的稻要种',
  },
  termTaglineSummerSolstice: {
    en: 'Daylight reaches its peak; the sun stands high.',
    zh: '白天最长，太阳最高',
  },
  termTaglineSlightHeat: { en: 'Warmth builds, yet not at its peak.', zh: '热起来了，还不是最热' },
  termTaglineGreatHeat: {
    en: 'Peak summer heat, sudden torrential showers.',
    zh: '一年最热，大雨时行',
  },
  termTaglineAutumnBegins: {
    en: 'Cool breeze first arrives; autumn begins here.',
    zh: '凉风初至，秋从这里起',
  },
  termTaglineEndOfHeat: { en: 'Summer heat retreats and halts here.', zh: '暑气到此为止' },
  termTaglineWhiteDew: {
    en: 'Nights turn cool; dew beads upon the grass.',
    zh: '夜凉了，草上有露',
  },
  termTaglineAutumnEquinox: {
    en: 'Day and night in balance, days grow shorter.',
    zh: '昼夜等长，此后昼渐短',
  },
  termTaglineColdDew: { en: 'Dew turns cold; chrysanthemums bloom.', zh: '露水凉了，菊花开' },
  termTaglineFrostDescends: {
    en: 'First frost falls, leaves turn golden amber.',
    zh: '初霜落下，草木黄',
  },
  termTaglineWinterBegins: {
    en: 'All harvests stored away; winter begins here.',
    zh: '万物收藏，冬从这里起',
  },
  termTaglineSlightSnow: {
    en: 'Snow begins to fall, light and scattered.',
    zh: '开始下雪，雪还不大',
  },
  termTaglineGreatSnow: {
    en: 'Heavy snow falls, sealing heaven and earth.',
    zh: '雪大了，天地闭塞',
  },
  termTaglineWinterSolstice: {
    en: 'Daylight reaches its low point, then lengthens.',
    zh: '白天最短，此后日渐长',
  },
  termTaglineSlightCold: {
    en: 'Cold sets in hard, yet not at its extremes.',
    zh: '冷起来了，还不是最冷',
  },
  termTaglineGreatCold: { en: 'Peak winter cold, ice at its thickest.', zh: '一年最冷，冰最厚' },

  // Day and hour together
  dayHourSummary: {
    args: { dateText: 'text', branchName: 'text', detailText: 'text' },
    en: '{dateText} · hour of {branchName} · {detailText}',
    zh: '{dateText} · {branchName}时 · {detailText}',
  },
  dayHourCompact: {
    args: { dayText: 'text', hourText: 'text' },
    en: 'Day {dayText}, hour {hourText}',
    zh: '{dayText}日 {hourText}时',
  },
} as const satisfies Messages;
