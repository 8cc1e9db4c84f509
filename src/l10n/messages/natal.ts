import type { Messages } from '../message.ts';

/** Birth details: the natal page and its editor. */
export const natal = {
  // Titles
  natalTitle: {
    en: 'Natal',
    zh: '本命',
    note: 'Title of the page about one’s birth year, month and day',
  },
  natalImagesTitle: { en: 'Natal images', zh: '本命之象' },
  birthSignsTitle: { en: 'Birth signs', zh: '本命之象' },
  natalShortLabel: { en: 'Birth', zh: '生辰', note: 'Short for the page about one’s birth' },
  birthFieldLabel: { en: 'Birth', zh: '生辰' },

  // Summaries
  natalYours: { en: 'Your natal', zh: '你的本命' },
  natalYoursWith: {
    args: { detail: 'text' },
    en: 'Your natal · {detail}',
    zh: '你的本命 · {detail}',
  },
  natalThisYear: { en: 'This year', zh: '今年' },
  natalThisYearSummary: {
    args: { part1: 'text', part2: 'text', part3: 'text' },
    en: 'This year {part1} · {part2} · {part3}',
    zh: '今年 {part1} · {part2} · {part3}',
  },
  natalYearCaption: {
    args: { year: 'text', detail: 'text' },
    en: 'Year of {year} · {detail}',
    zh: '{year}年生 · {detail}',
  },
  natalBornInYear: { args: { year: 'text' }, en: 'Born in {year}', zh: '{year}年生' },
  bornInYear: { args: { year: 'text' }, en: 'Born in {year}', zh: '{year}年生' },
  zodiacYearOf: { args: { animal: 'text' }, en: 'Year of the {animal}', zh: '属{animal}' },
  zodiacAnimalYear: { args: { animalName: 'text' }, en: '{animalName} year', zh: '{animalName}年' },

  // Invitations to fill it in
  natalEnterDetails: { en: 'Enter birth details', zh: '填写本命' },
  addBirthYear: { en: 'Add birth year', zh: '填写出生年份' },
  natalAddBirthYear: { en: 'Add a birth year', zh: '填写出生年份' },
  natalAddBirthYearPrompt: {
    en: 'Add your birth year, and your cards will reflect you.',
    zh: '填写出生年份，签里就有你。',
  },
  natalAddBirthday: { en: 'Add your birthday', zh: '添加生辰' },
  natalAddMonthDay: { en: 'Add month and day', zh: '补全月日' },
  natalBirthYearCardsPrompt: {
    en: 'Add your birth year, and your cards will reflect you.',
    zh: '填写出生年份，签里就有你',
  },

  // The chart
  natalHexagramLabel: { en: 'Natal hexagram', zh: '本命卦' },
  natalHexagramNote: { en: 'From your birth date and hour', zh: '由出生的年月日时起卦' },
  nineStarsTitle: { en: 'Nine Star Ki', zh: '九星' },
  fourPillarsTitle: { en: 'Four Pillars', zh: '四柱' },
  nayinLabel: { en: 'Nayin', zh: '纳音' },
  yearAnimalLabel: { en: 'Animal', zh: '生肖' },
  lunarLodgeLabel: {
    en: 'Lodge',
    zh: '星宿',
    note: 'One of the 28 parts of the sky through which the moon goes',
  },
  hourPillarLabel: { en: 'Hour pillar', zh: '时柱' },
  natalHiddenStems: { en: 'Hidden stems', zh: '藏干' },
  natalAddHourForPillar: { en: 'Add birth hour to view hour pillar ›', zh: '补填时辰可见时柱 ›' },
  natalDayAndHourPillars: { en: 'Day and hour', zh: '日时柱' },
  natalHourPillarUnchanged: { en: 'Hour pillar unchanged', zh: '时柱不变' },
  natalYearPillar: { args: { pillar: 'text' }, en: 'Year pillar {pillar}', zh: '年柱 {pillar}' },
  natalSpringBeginsAnimal: {
    args: { animal: 'text' },
    en: 'Spring Begins: {animal}',
    zh: '立春属{animal}',
  },
  natalLunisolarAnimal: {
    args: { animal: 'text' },
    en: 'Lunisolar: {animal}',
    zh: '农历属{animal}',
  },
  natalAboutNineStarPillarsNayin: {
    en: 'About Nine Star Ki, Four Pillars, and Nayin',
    zh: '了解九星、四柱与纳音',
  },

  // Editing: date and hour
  editBirthDetails: { en: 'Edit birth details', zh: '修改本命' },
  natalBirth: { en: 'Birth', zh: '出生' },
  natalBirthYear: { en: 'Birth year', zh: '出生年' },
  natalOptional: { en: 'Optional', zh: '选填' },
  yearOnly: { en: 'Year only', zh: '只记年' },
  birthDoubleHourLabel: { en: 'Birth double-hour', zh: '出生时辰' },
  natalMinute: { en: 'Minute', zh: '分' },
  exactTimeLabel: { en: 'Exact time', zh: '几点几分' },
  birthYearRangeNote: { en: 'Only years 1900–2100 are supported', zh: '仅支持 1900–2100 年' },
  natalMonthYear: {
    args: { year: 'int', month: 'text' },
    en: '{month, select, 1{Jan} 2{Feb} 3{Mar} 4{Apr} 5{May} 6{Jun} 7{Jul} 8{Aug} 9{Sep} 10{Oct} 11{Nov} 12{Dec} other{{month}}} {year}',
    zh: '{year}年{month}月',
  },
  natalDayMonthYear: {
    args: { year: 'int', month: 'text', day: 'int' },
    en: '{month, select, 1{Jan} 2{Feb} 3{Mar} 4{Apr} 5{May} 6{Jun} 7{Jul} 8{Aug} 9{Sep} 10{Oct} 11{Nov} 12{Dec} other{{month}}} {day}, {year}',
    zh: '{year}年{month}月{day}日',
  },
  natalMore: { en: 'More details', zh: '更多' },
  natalConfirm: { en: 'Confirm', zh: '确认' },
  natalSavedNotice: { en: 'Birth details saved', zh: '本命已保存' },

  // Editing: birthplace and its time
  birthTimePlaceTitle: { en: 'Birth time and place', zh: '出生时间与地点' },
  birthCityLabel: { en: 'Birth city', zh: '出生城市' },
  birthPlaceTimeZone: { en: 'Birthplace time zone', zh: '出生地时区' },
  natalBirthCitySetsHour: {
    en: 'Birth city sets your double-hour by local solar time.',
    zh: '选择出生城市后，时辰按当地太阳时计算。',
  },
  natalSearchCities: { en: 'Search cities', zh: '搜索城市' },
  natalNearestCityHint: {
    en: 'If the city is unlisted, choose the nearest city.',
    zh: '找不到时，选最近的城市。',
  },
  natalClearBirthCity: { en: 'Clear birth city', zh: '清除出生城市' },
  natalCurrentCity: { args: { city: 'text' }, en: 'Current city: {city}', zh: '当前城市：{city}' },
  natalRegionMajorCities: {
    args: { region: 'text' },
    en: '{region} · Major cities',
    zh: '{region} · 常见城市',
  },
  natalLongitudeEast: { args: { degrees: 'text' }, en: '{degrees}° E', zh: '东经 {degrees}°' },
  natalLongitudeWest: { args: { degrees: 'text' }, en: '{degrees}° W', zh: '西经 {degrees}°' },
  natalFromBirthCity: { en: 'From birth city', zh: '随出生城市' },
  natalXinjiangTimeNote: {
    en: 'Xinjiang time (UTC+6) is also used locally. If your birth record uses it, change it here.',
    zh: '当地也用新疆时间（UTC+6），出生证上若写的是新疆时间，可在这里改。',
  },
  natalUseClockTime: {
    en: 'Use the clock time on your birth record',
    zh: '按出生证上的钟表时间填',
  },
  natalSolarTime: { en: 'Solar time', zh: '太阳时' },
  natalApproximately: { args: { value: 'text' }, en: 'About {value}', zh: '约 {value}' },
  natalPreviousDayAt: { args: { time: 'text' }, en: 'Previous day {time}', zh: '前一天 {time}' },
  natalNextDayAt: { args: { time: 'text' }, en: 'Next day {time}', zh: '后一天 {time}' },
  natalNearHourBoundary: {
    args: { fromHour: 'text', toHour: 'text' },
    en: 'Near a double-hour boundary. Add the exact time ›',
    zh: '接近{fromHour}{toHour}之交，填几点几分更准 ›',
  },
  natalAddBirthCityHint: {
    en: 'Add your birth city to use local solar time ›',
    zh: '补上出生城市，时辰可按当地太阳时算 ›',
  },

  // Births near Spring Begins
  natalSpringBeginsJanuaryNote: {
    en: 'Births in January or early February may count toward the previous year, before Spring Begins. Add the full date to determine the year.',
    zh: '生于 1 月至 2 月初的，按立春算可能属上一年。填到日可自动判断。',
  },
  natalSpringBeginsOnBirthDay: {
    en: 'Spring Begins falls on this date. Add your birth hour to determine the year.',
    zh: '这一天正逢立春，时辰会决定属哪一年。可以补填时辰。',
  },
  natalSpringBeginsBornBefore: {
    args: { springBeginsTime: 'text' },
    en: 'Spring Begins is at {springBeginsTime}. You were born before it.',
    zh: '立春在 {springBeginsTime}，你出生在立春之前。',
  },
  natalSpringBeginsBornAfter: {
    args: { springBeginsTime: 'text' },
    en: 'Spring Begins is at {springBeginsTime}. You were born after it.',
    zh: '立春在 {springBeginsTime}，你出生在立春之后。',
  },
  natalSpringBeginsEarlyFebruary: {
    en: 'Spring Begins falls in early February. Births before it count toward the previous year. Add the day to determine the year.',
    zh: '2 月初逢立春交节，生于立春前属上一年。填到日可准确判断。',
  },
  natalSpringBeginsEstimateBefore: {
    args: { springBeginsTime: 'text', hour: 'text' },
    en: 'Spring Begins is at {springBeginsTime}; births before it count toward the previous year. The estimate at {hour}:00 falls before it.',
    zh: '立春 {springBeginsTime} 交节，此前出生属上一年；按 {hour}:00 算在立春前。',
  },
  natalSpringBeginsEstimateAfter: {
    args: { springBeginsTime: 'text', hour: 'text' },
    en: 'Spring Begins is at {springBeginsTime}; births before it count toward the previous year. The estimate at {hour}:00 falls after it.',
    zh: '立春 {springBeginsTime} 交节，此前出生属上一年；按 {hour}:00 算在立春后。',
  },
  natalYearBeforeSpring: {
    args: { yearName: 'text', animal: 'text', nineStar: 'text' },
    en: 'Born before Spring Begins, you count toward the previous year: Year of {yearName}, {animal}, {nineStar}.',
    zh: '这一天在立春之前，按上一年算：{yearName}年，属{animal}，{nineStar}。',
  },
  natalYearBeforeSpringAfterNewYear: {
    args: { yearName: 'text', animal: 'text', nineStar: 'text', lunarAnimal: 'text' },
    en: 'Born before Spring Begins, you count toward the previous year: Year of {yearName}, {animal}, {nineStar}. By the lunisolar calendar, Lunar New Year has passed: Year of the {lunarAnimal}.',
    zh: '这一天在立春之前，按上一年算：{yearName}年，属{animal}，{nineStar}；已过正月初一，按农历算属{lunarAnimal}。',
  },
  natalYearAfterSpringBeforeNewYear: {
    args: { yearName: 'text', animal: 'text', nineStar: 'text', lunarAnimal: 'text' },
    en: 'Born after Spring Begins but before Lunar New Year: Year of {yearName}, {animal}, {nineStar} by the solar term; Year of the {lunarAnimal} by the lunisolar calendar.',
    zh: '这一天在立春之后、正月初一之前，按立春算：{yearName}年，属{animal}，{nineStar}；按农历算属{lunarAnimal}。',
  },

  // Sharing and clearing
  natalShareDetails: { en: 'Share birth details', zh: '分享本命' },
  natalClearConfirmTitle: { en: 'Clear birth details?', zh: '清除本命？' },
  natalClearEffectNote: {
    en: 'Future Moment, Question, and Daily cards will omit your birth details. Existing cards stay as they are.',
    zh: '之后「此刻」「写问」与晨签不再带本命。已有的签不变。',
  },
  natalClear: { en: 'Clear', zh: '清除' },
  natalCleared: { en: 'Cleared', zh: '已清除' },
  natalNotCleared: {
    en: 'Your birth details couldn’t be cleared. They’re still here; try again.',
    zh: '本命没能清除，还在这里，请再试一次。',
  },
  natalClearDetails: { en: 'Clear birth details', zh: '清除本命' },
} as const satisfies Messages;
