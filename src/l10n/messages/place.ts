import type { Messages } from '../message.ts';

/** Places, time zones, solar time and the compass. */
export const place = {
  // Choosing a place
  placeTitle: { en: 'Place', zh: '地点' },
  chooseCity: { en: 'Choose a city', zh: '选择城市' },
  placeSearchHint: { en: 'Search for a city or enter a place', zh: '搜索城市或手填地点' },
  placeSearchClear: { en: 'Clear', zh: '清空' },
  searchHitCount: {
    args: { count: 'int' },
    en: '{count, plural, zero{No results} one{1 result} other{{count} results}}',
    zh: '{count, plural, zero{没有结果} other{{count} 个结果}}',
  },
  cityListUnavailable: {
    en: 'The list of cities couldn’t be loaded. Open this again to retry.',
    zh: '城市列表没能载入，重新打开可重试。',
  },
  placeUseTyped: { args: { typed: 'text' }, en: 'Use “{typed}”', zh: '使用「{typed}」' },
  placeTypedTag: { en: 'Typed', zh: '手填', note: 'Beside a place whose name was typed in' },
  useCurrentLocation: { en: 'Use current location', zh: '用当前位置' },
  changeCity: { en: 'Change city', zh: '换城市' },
  nearPlace: { args: { placeName: 'text' }, en: 'Near {placeName}', zh: '{placeName}附近' },
  placeFromLocation: { en: 'From location', zh: '来自定位' },
  placeSetLocation: { en: 'Set location', zh: '设置所在地' },
  placeDaylightFollows: {
    args: { cityName: 'text' },
    en: 'Daylight follows {cityName} · Use current location',
    zh: '天光按{cityName}推算 · 用当前位置',
  },

  // Finding where one is
  locationTitle: { en: 'Location', zh: '所在地' },
  locationBlocked: {
    en: 'Location is blocked for this site. You can allow it in your browser’s site settings.',
    zh: '浏览器已禁止本站使用位置。可在浏览器的网站设置中允许。',
  },
  locationNotFound: {
    en: 'Couldn’t find your location. Try again or search for a city.',
    zh: '未能定位。重试，或搜索城市',
  },
  locationServicesOff: { en: 'Location services are off', zh: '定位服务未开启' },
  locationCurrent: { en: 'Current location', zh: '当前位置' },
  locationCurrentWithPlace: {
    args: { place: 'text' },
    en: 'Current location · {place}',
    zh: '当前位置 · {place}',
  },
  locationChoose: { en: 'Choose location', zh: '选择所在地' },
  locatingProgress: { en: 'Locating…', zh: '正在定位…' },
  allowLocationInSettings: { en: 'Allow location in Settings', zh: '去设置开启定位' },

  // Notices about a cast's time and place
  awayFromCityNotice: {
    args: { cityName: 'text' },
    en: 'You seem to be away from {cityName}',
    zh: '你似乎已不在 {cityName}',
  },
  doubleHourByPhoneZone: {
    en: 'The double-hour follows your phone’s time zone.',
    zh: '时辰按手机时区计算',
  },
  locationFailedClockTime: {
    en: 'Couldn’t get your location. Using clock time.',
    zh: '未能定位，本次按钟表时',
  },
  solarTimeAheadBy: {
    args: { minutes: 'int' },
    en: 'Solar time here runs {minutes} min ahead of the clock · ',
    zh: '此地太阳时比钟表快 {minutes} 分钟 · ',
  },
  solarTimeBehindBy: {
    args: { minutes: 'int' },
    en: 'Solar time here runs {minutes} min behind the clock · ',
    zh: '此地太阳时比钟表慢 {minutes} 分钟 · ',
  },
  hintUseAction: { en: 'Use it', zh: '使用' },
  hintDeclineAction: { en: 'No thanks', zh: '不用' },

  // Solar time
  bySolarTime: { en: 'Solar time', zh: '按太阳时' },
  apparentSolarTimeLabel: { en: 'Apparent solar time', zh: '真太阳时' },
  solarClockTime: { en: 'Clock time', zh: '按钟表时' },
  solarSetLocalDoubleHour: { en: 'Set local double-hour', zh: '按所在地校正时辰' },
  solarExplainer: {
    en: 'The double-hour follows the sun and can differ from clock time by tens of minutes to two hours. Your city sets the local solar time used for the hour and day pillars on your cards.',
    zh: '时辰按太阳的位置来定，和钟表时间可能差几十分钟到一个时辰。知道你在哪座城市，签上的时柱与日柱就按当地太阳时取。',
  },
  solarAppliesExistingStay: {
    en: 'Applies from your next card. Existing cards stay as they are.',
    zh: '从下一支签起生效，已有的签不变。',
  },
  solarSetTo: { args: { city: 'text' }, en: 'Set to {city}', zh: '已按{city}校正' },
  solarFromNextCard: {
    args: { city: 'text' },
    en: 'From your next card, the double-hour follows solar time in {city}. This card stays on clock time.',
    zh: '从下一支签起，时辰按{city}的太阳时取。这支签照旧按钟表时。',
  },
  solarChangeIn: {
    args: { screen: 'text' },
    en: 'Change it in {screen}.',
    zh: '可在{screen}里调整',
  },
  solarYouAreIn: {
    args: { city: 'text' },
    en: 'You’re in {city}. The hour and day pillars on your cards can follow local solar time.',
    zh: '你在{city}，签上的时柱与日柱可按当地太阳时取。',
  },
  solarUseCity: { args: { city: 'text' }, en: 'Use {city}', zh: '按{city}校正' },
  solarCardCityTime: {
    args: { city: 'text' },
    en: 'Solar time in {city}',
    zh: '这支签按{city}的太阳时',
  },
  solarCardBehind: {
    args: { offset: 'text' },
    en: 'When this card was cast, local solar time ran {offset} behind the clock.',
    zh: '起签时，当地太阳时比钟表慢 {offset}。',
  },
  solarCardAhead: {
    args: { offset: 'text' },
    en: 'When this card was cast, local solar time ran {offset} ahead of the clock.',
    zh: '起签时，当地太阳时比钟表快 {offset}。',
  },
  solarCardWithinMinute: {
    en: 'When this card was cast, local solar time was within a minute of the clock.',
    zh: '起签时，当地太阳时与钟表相差不到 1 分钟。',
  },
  solarCityFromLocation: { en: 'City from your location', zh: '城市来自定位' },
  solarCityChosen: { en: 'City you chose', zh: '城市为手选' },
  solarBehindClock: {
    args: { offset: 'text' },
    en: 'Solar time here runs about {offset} behind the clock',
    zh: '此地太阳时比钟表慢约 {offset}',
  },
  solarAheadOfClock: {
    args: { offset: 'text' },
    en: 'Solar time here runs about {offset} ahead of the clock',
    zh: '此地太阳时比钟表快约 {offset}',
  },
  solarUseLocation: { en: 'Adjust by location', zh: '按所在地校正' },
  solarOffsetHours: {
    args: { count: 'int' },
    en: '{count, plural, one{1 hour} other{{count} hours}}',
    zh: '{count} 小时',
  },
  solarOpenTarget: { args: { target: 'text' }, en: 'Open {target}', zh: '打开{target}' },
  solarAppliesFromNextCard: { en: 'Applies from your next card.', zh: '从下一支签起生效' },

  // Time zones
  homeTimeZoneTitle: { en: 'Home time zone', zh: '家乡时区' },
  timeZoneMatchDevice: { en: 'Match device', zh: '跟随设备' },
  timeZoneInputHint: { en: 'City or UTC+8', zh: '城市或 UTC+8' },
  timeZoneNoMatch: { en: 'No matching time zone', zh: '没有匹配的时区' },
  timeZoneUtcName: { en: 'Coordinated Universal Time', zh: '协调世界时' },
  deviceTimeZone: { en: 'device time zone', zh: '本机时区' },
  zoneTimeUtcCaption: {
    args: { placeName: 'text', utcOffset: 'text' },
    en: '{placeName} time · UTC{utcOffset}',
    zh: '{placeName}时间 · UTC{utcOffset}',
  },
  zoneTimeCaption: {
    args: { placeName: 'text', zoneText: 'text' },
    en: '{placeName} time · {zoneText}',
    zh: '{placeName}时间 · {zoneText}',
  },
  placeTimeLabel: { args: { place: 'text' }, en: '{place} time', zh: '{place}时间' },

  // The compass
  compassTitle: { en: 'Compass', zh: '指南针' },
  compassTrueNorth: { en: 'True north', zh: '真北' },
  compassMagneticNorth: { en: 'Magnetic north', zh: '磁北' },
  compassCalibrateHint: {
    en: 'Wave the phone in a figure 8 to calibrate',
    zh: '晃动手机画 8 字校准',
  },
  compassLowAccuracy: { en: 'Low accuracy', zh: '精度低' },
  compassSourceLine: {
    args: { reading: 'text' },
    en: 'From the compass · {reading}',
    zh: '来自指南针 · {reading}',
  },
  compassUnavailable: { en: 'The compass is unavailable here', zh: '此处指南针不可用' },

  // Directions
  compassNorth: { en: 'North', zh: '北' },
  compassNortheast: { en: 'Northeast', zh: '东北' },
  compassEast: { en: 'East', zh: '东' },
  compassSoutheast: { en: 'Southeast', zh: '东南' },
  compassSouth: { en: 'South', zh: '南' },
  compassSouthwest: { en: 'Southwest', zh: '西南' },
  compassWest: { en: 'West', zh: '西' },
  compassNorthwest: { en: 'Northwest', zh: '西北' },
  compassAbbrNorth: { en: 'N', zh: '北' },
  compassAbbrNortheast: { en: 'NE', zh: '东北' },
  compassAbbrEast: { en: 'E', zh: '东' },
  compassAbbrSoutheast: { en: 'SE', zh: '东南' },
  compassAbbrSouth: { en: 'S', zh: '南' },
  compassAbbrSouthwest: { en: 'SW', zh: '西南' },
  compassAbbrWest: { en: 'W', zh: '西' },
  compassAbbrNorthwest: { en: 'NW', zh: '西北' },
} as const satisfies Messages;
