import type { Messages } from '../message.ts';

/** Settings. */
export const settings = {
  // The page
  settingsTitle: { en: 'Settings', zh: '设置' },
  settingsSectionAppearance: { en: 'Appearance and language', zh: '外观与语言' },
  settingsSectionSound: { en: 'Sound and haptics', zh: '声音与触感' },
  settingsSectionTime: { en: 'Time and reminders', zh: '时间与提醒' },
  settingsGuides: { en: 'Guides', zh: '引导' },
  settingsHaptics: { en: 'Haptics', zh: '触感反馈' },
  settingsHomeHints: { en: 'Hints', zh: '首页提示' },
  settingsReplayIntro: { en: 'Replay introduction', zh: '重看介绍' },
  settingOptionOff: { en: 'Off', zh: '关', note: 'Choice in a setting: none of it' },
  settingOptionSuggested: { en: 'Suggested', zh: '推荐' },
  settingOptionCustom: { en: 'Custom', zh: '自定义' },

  // Appearance
  skinNameInk: { en: 'Ink Jade', zh: '墨玉' },
  skinNamePaper: { en: 'Paper White', zh: '纸白' },
  skinNamePine: { en: 'Pine', zh: '松青' },
  skinNameCinnabar: { en: 'Vermilion', zh: '朱漆' },
  skinNameAzure: { en: 'Altar Blue', zh: '霁蓝' },
  typefaceTitle: { en: 'Typeface', zh: '字体' },
  fontLettersAndNumerals: { en: 'Letters and numerals', zh: '字母与数字' },
  fontChineseSystemNote: {
    en: 'Chinese characters use the system font. Hexagram names, stems and branches, and card titles keep WenKai.',
    zh: '中文使用系统字体。卦名、干支和签题保留文楷。',
  },
  finishTitle: { en: 'Finish', zh: '材质', note: 'Title: what the dial is made of' },

  // Language
  languageTitle: { en: 'Language', zh: '语言' },
  languageFollowSystem: { en: 'System default', zh: '跟随系统' },
  languageCurrent: {
    args: { languageName: 'text' },
    en: 'Current: {languageName}',
    zh: '当前：{languageName}',
  },
  languageNotHere: {
    args: { languageName: 'text' },
    en: '{languageName} isn’t on this device yet. Connect to a network to change to it.',
    zh: '这台设备上还没有{languageName}，联网后再切换。',
  },
  scriptKeptNote: {
    en: 'Dial inscriptions, hexagram names, and stems and branches stay in the original characters.',
    zh: '盘面刻字、卦名与干支保留原字。',
  },

  // Daylight on the dial
  dialLightTitle: { en: 'Daylight on the dial', zh: '盘上天光' },
  dialLightSunMoonAmbient: { en: 'Sun, moon and ambient light', zh: '日月出没与天光' },
  dialLightFollowsSunIn: {
    args: { place: 'text' },
    en: 'Follows sunrise and sunset in {place}',
    zh: '按{place}的日出日落',
  },
  dialLightEstimatedFromZone: {
    args: { zone: 'text' },
    en: 'Estimated from time zone · {zone}',
    zh: '按时区推算 · {zone}',
  },
  dialLightFollowsClock: { en: 'Follows the clock', zh: '按钟表时间' },

  // Day boundary and solar time
  dayBoundaryTitle: { en: 'Day boundary', zh: '换日时间' },
  dayBoundaryDailyNote: {
    en: 'Daily turns over by your home time zone. Changes take effect the next day.',
    zh: '晨签按家乡时区换日，改动次日生效。',
  },
  calendarTitle: { en: 'Calendar', zh: '历法' },
  dayBoundaryChangesAt: {
    args: { zone: 'text', time: 'text' },
    en: '{zone} · Day changes at {time}',
    zh: '{zone} · {time} 换日',
  },
  dayBoundaryCivilMidnight: { en: '00:00 · Civil midnight', zh: '00:00 · 民用零点' },
  dayBoundaryZiHourStart: { en: '23:00 · Start of the Zǐ hour', zh: '23:00 · 子初' },
  solarTimeCorrectionNote: {
    en: 'Corrects the double-hour and day pillar by your longitude and the equation of time. Existing cards stay as they are.',
    zh: '按所在地经度与均时差校正时辰与日柱。已有的签不变。',
  },
  pillarDayHourNote: {
    en: 'Affects the day and hour pillars. Existing cards stay as they are.',
    zh: '影响日柱与时柱；已有的签不变。',
  },
  solarTimeModeShort: { en: 'Solar time', zh: '太阳时' },

  // Backup
  backupAndRestore: { en: 'Backup and restore', zh: '备份与恢复' },
  backupExport: { en: 'Export backup', zh: '导出备份' },
  backupWithoutPhotos: { en: 'Photos aren’t included', zh: '不含照片' },
  backupIncludesBirthDetails: { en: 'This backup includes birth details', zh: '备份里含出生信息' },
  backupExportAnyway: { en: 'Export anyway', zh: '继续导出' },
  backupCopiedToClipboard: { en: 'Backup copied to the clipboard', zh: '备份已复制到剪贴板' },
  backupSavedAsFile: { en: 'Backup saved as a file', zh: '备份已存为文件' },
  backupImport: { en: 'Import', zh: '导入' },
  backupImportAction: { en: 'Import backup', zh: '导入备份' },
  backupPasteExported: { en: 'Paste the exported backup', zh: '粘贴导出的备份内容' },
  backupChooseFile: { en: 'Choose a backup file', zh: '选择备份文件' },
  backupImportReplacesNote: {
    en: 'Importing replaces the records on this device.',
    zh: '导入会覆盖这台设备上的记录。',
  },
  backupBirthDetailsDiffer: { en: 'Birth details differ', zh: '本命不一致' },
  backupUseBackupData: { en: 'Use backup', zh: '使用备份' },
  backupDialsDiffer: { en: 'Dials differ', zh: '心盘不一致' },
  backupDialMatchNote: {
    en: 'With the backup’s dial, future cards match the device it came from. Existing cards stay as they are.',
    zh: '使用备份后，之后的签与备份来源的设备一致。已有的签不变。',
  },
  backupUseBackup: { en: 'Use the backup', zh: '使用备份' },
  backupImported: { en: 'Imported', zh: '已导入' },
  backupUnreadable: {
    en: 'Couldn’t read the backup. Nothing was imported.',
    zh: '备份格式有误，未导入',
  },
  backupFromNewerVersion: {
    en: 'This backup is from a newer version. Update the app to import it.',
    zh: '这份备份来自新版霁川，更新 App 后导入',
  },

  // Records on this device
  recordsClearLocal: { en: 'Clear local records', zh: '清空本地记录' },
  recordsDeleteAllRecords: { en: 'Delete all records', zh: '删除全部记录' },
  recordsDeleted: { en: 'Deleted', zh: '已删除' },
  recordsCleared: { en: 'Cleared', zh: '已清空' },
  recordsSavedToAccountNote: {
    en: 'Records are saved to your account. Sign in on a new device to restore them.',
    zh: '记录随账号保存，换设备登录即可恢复。',
  },
  recordsSavedOnDeviceNote: {
    en: 'Records are saved on this device. Sign in to sync them to your account and restore them on a new device.',
    zh: '记录保存在这台设备上；登录后随账号同步，换设备即可恢复。',
  },
  recordsDeleteAllTitle: { en: 'Delete all records?', zh: '删除全部记录？' },
  recordsClearLocalTitle: { en: 'Clear local records?', zh: '清空本地记录？' },
  recordsDeleteAccountDataNote: {
    en: 'Cards, journal entries, photos and birth details for this account are deleted on every device. This can’t be undone.',
    zh: '这个账号的签、日记、照片与本命会从所有设备删除。无法撤销。',
  },
  recordsClearLocalNote: {
    en: 'Clears the cards, journal entries, photos and birth details on this device. This can’t be undone.',
    zh: '会清空这台设备上的签、日记、照片与本命。无法撤销。',
  },
  recordsContinue: {
    en: 'Continue',
    zh: '继续',
    note: 'Button: goes on to the last question before records are erased',
  },
  recordsHoldUntilFilled: { en: 'Press and hold until it fills', zh: '按住按钮，直到填满' },
  recordsDeleteAll: { en: 'Delete all', zh: '删除全部' },
  recordsClearAll: { en: 'Clear all', zh: '清空全部' },
  recordsHoldToConfirm: { en: 'Press and hold to confirm', zh: '长按确认' },

  // About and legal
  aboutAppTitle: { en: 'About', zh: '关于' },
  aboutProductTitle: { en: 'About Tessavel', zh: '关于霁川' },
  aboutTagline: { en: 'Everyday life in the Eastern order of time', zh: '东方时序中的日常生活' },
  aboutVersion: { en: 'Version', zh: '版本' },
  aboutOpenSourceLicenses: { en: 'Open Source Licenses', zh: '开源许可' },
  termsOfUseTitle: { en: 'Terms of Use', zh: '使用条款' },
  privacyPolicyTitle: { en: 'Privacy Policy', zh: '《隐私政策》' },
  legalCommercialDisclosure: { en: 'Commercial Disclosure', zh: '特定商取引法标示' },
  documentLoadFailed: {
    en: 'Couldn’t load the document. Try again later.',
    zh: '未能读取文档，稍后重试。',
  },
  openInBrowser: { en: 'Open in browser', zh: '在浏览器中打开' },
  settingsSectionPrivacy: { en: 'Data and privacy', zh: '数据与隐私' },
  privacyUsageNote: {
    en: 'Tells us which parts of the app are used. Never what you write, ask, cast or photograph.',
    zh: '告诉我们用了哪些功能，不包括你写的、问的、起的签和照片。',
  },
  privacyCrashNote: {
    en: 'Tells us where the app failed, and in which version.',
    zh: '告诉我们应用在哪里、哪个版本出了错。',
  },
  privacyUsageAnalytics: { en: 'Usage analytics', zh: '使用统计' },
  privacyCrashReports: { en: 'Crash reports', zh: '崩溃报告' },
  windowDiagnosticsTitle: { en: 'Window diagnostics', zh: 'Window Diagnostics' },
} as const satisfies Messages;
