import type { Messages } from '../message.ts';

/** Dial faces, standby desk, widgets and watch. */
export const faces = {
  // Choosing a face
  chooseDisplay: { en: 'Choose display', zh: '切换形态' },
  faceDefaultForm: { en: 'Default form', zh: '默认形态' },

  deskShowControls: { en: 'Show the home screen', zh: '显示起卦界面' },

  // Faces
  faceSundialName: { en: 'Sundial', zh: '日晷' },
  faceHourWheelTitle: { en: 'Hour wheel', zh: '辰轮盘' },
  faceArrowPointsNorth: { en: 'The arrow points north', zh: '箭头指北' },
  faceThreadBoundBookTitle: { en: 'Thread-bound book', zh: '线装书' },
  facePentadsScrollTitle: { en: '72 pentads scroll', zh: '七十二候长卷' },
  faceIncenseClockTitle: { en: 'Incense clock', zh: '香篆钟' },
  faceWaterClockTitle: { en: 'Water clock', zh: '刻漏' },
  faceHundredKeSystem: { en: '100-ke system · 14.4 min/ke', zh: '百刻制 · 每刻 14.4 分' },
  faceKeNumber: { args: { ke: 'text' }, en: 'Ke {ke}', zh: '第 {ke} 刻' },
  faceMoondialTitle: { en: 'Moondial (indicative)', zh: '月晷 · 示意' },
  faceStarAltitude: { en: 'Altitude', zh: '高度' },
  faceStarAzimuth: { en: 'Azimuth', zh: '方位' },
  faceNightSkyTitle: { en: 'Night sky', zh: '星宿夜图' },
  faceInkWashSkyTitle: { en: 'Ink-wash sky', zh: '水墨天光' },
  faceTermBeginsAt: { args: { time: 'text' }, en: 'begins at {time}', zh: '{time} 交节' },
  faceDateRangeTwoMonths: {
    args: { startMonth: 'text', startDay: 'text', endMonth: 'text', endDay: 'text' },
    en: '{startMonth}/{startDay}–{endMonth}/{endDay}',
    zh: '{startMonth}月{startDay}日–{endMonth}月{endDay}日',
  },
  faceDateRangeSameMonth: {
    args: { month: 'text', startDay: 'text', endDay: 'text' },
    en: '{month}/{startDay}–{month}/{endDay}',
    zh: '{month}月{startDay}日–{endDay}日',
  },
  facePillarsOfDay: {
    args: { year: 'text', month: 'text', day: 'text' },
    en: 'Year {year} · Month {month} · Day {day}',
    zh: '{year}年 · {month}月 · {day}日',
  },
  faceIncenseSealTitle: { en: 'Incense seal', zh: '香篆' },
  faceIncenseSealSegments: {
    en: 'Eight 15-minute segments per double-hour',
    zh: '一时辰八节，每节 15 分钟',
  },
  faceIncenseSealMinutesLeft: {
    args: { minutes: 'int' },
    en: '{minutes} min left',
    zh: '还有 {minutes} 分',
  },
  faceSundialMinutesLeft: {
    args: { minutes: 'int' },
    en: '{minutes} min left',
    zh: '还有 {minutes} 分',
  },
  faceSundialTimeZoneEstimate: { en: 'Sundial · time zone estimate', zh: '日晷 · 时区示意' },

  // Keeping the display awake
  displayWakeEndsSoon: { en: 'Display wake ends in 60 seconds', zh: '60 秒后结束常亮' },
  displayWakeEnded: { en: 'Display wake ended', zh: '常亮已结束' },
  displayWakeKeepAwake: { en: 'Keep display awake', zh: '屏幕常亮' },

  // Standby and desk
  standbyAndDesk: { en: 'StandBy and desk', zh: '待机与桌面' },
  standbyWidgets: { en: 'StandBy widgets', zh: 'StandBy 小组件' },
  standbyCellLeft: { en: 'Left', zh: '左格' },
  standbyCellRight: { en: 'Right', zh: '右格' },
  standbyRotateDaily: { en: 'Rotate daily', zh: '按日轮换' },
  standbyFormsInRotation: { en: 'Forms in rotation', zh: '参与轮换' },
  standbyTearOffCalendar: { en: 'Tear-off calendar', zh: '撕页历' },
  standbyMicroseasons: { en: '72 microseasons', zh: '七十二候' },
  standbyMoonPhase: { en: 'Moon phase', zh: '月相' },
  standbyTraditionalHours: { en: 'Traditional double-hours', zh: '十二时辰古名' },
  standbyClassicCard: { en: 'Classic card', zh: '古籍签条' },
  standbyBookPage: { en: 'Book page', zh: '竖排书页' },
  standbyLunarMansions: { en: 'Lunar mansion', zh: '二十八宿' },
  standbyTermCountdown: { en: 'Solar term countdown', zh: '节气交接倒计时' },
  standbyTargetHourCountdown: { en: 'Target double-hour countdown', zh: '所择时辰倒计时' },
  standbyTargetHour: { en: 'Target double-hour', zh: '所择时辰' },
  standbyReadingTimer: { en: 'Reading timer', zh: '读书计时' },
  standbyReadingDuration: { en: 'Reading duration', zh: '读书时长' },
  tentModeDeskDial: { en: 'Tent-mode desk dial', zh: '帐篷态立案盘' },
  liveActivitiesTitle: { en: 'Live Activities', zh: '实时活动' },

  // Watch
  appleWatchTitle: { en: 'Apple Watch', zh: '手表' },
  watchAppInstalled: { en: 'Tessavel is on Apple Watch', zh: '手表上已安装霁川' },
  watchAppNotInstalled: { en: 'Not installed on Apple Watch', zh: '手表上未安装霁川' },
  watchInstallHint: {
    en: 'Install it from the Apple Watch app on iPhone',
    zh: '在 iPhone 上的 Apple Watch App 中安装',
  },
  watchComplicationOnFace: { en: 'Complication on a watch face', zh: '复杂功能已在表盘上' },
  watchComplicationNotAdded: { en: 'No complication added', zh: '复杂功能未添加' },
  watchUpdatedAt: { args: { time: 'text' }, en: 'Updated {time}', zh: '上次更新 {time}' },
  watchComplicationsTitle: { en: 'Complications', zh: '复杂功能' },
  watchAddComplicationHint: {
    en: 'Touch and hold the watch face, tap Edit, then choose a complication',
    zh: '按住表盘，轻点「编辑」，再选复杂功能',
  },
  complicationTimeTitle: { en: 'Hour and solar term', zh: '时辰与节气' },
  complicationTimeDescription: {
    en: 'The current hour, solar term and pentad',
    zh: '当前时辰、节气与候',
  },
  complicationSignTitle: { en: 'Today’s card', zh: '今日之签' },
  complicationSignDescription: {
    en: 'Today’s card and its theme line',
    zh: '今日所起之签与主题句',
  },
  complicationActionsDescription: { en: 'The three actions and their seals', zh: '三事与落印进度' },
} as const satisfies Messages;
