import type { Messages } from '../message.ts';

/** Notifications, the letterbox, new versions and feedback. */
export const notify = {
  // Turning notifications on
  notificationsTitle: { en: 'Notifications', zh: '通知' },
  notificationsOff: { en: 'Off', zh: '未开启', note: 'State of a setting' },
  notifyInviteDailyQuestion: {
    en: 'Remind you at the Dragon hour each day to cast today’s card?',
    zh: '每天辰时，提醒你起签？',
  },
  notifyInviteTermAlso: { en: 'Also when a solar term begins', zh: '节气交节当天也会提醒' },
  notifyInviteTermQuestion: {
    en: 'Remind you when the term begins and 3 days before it ends?',
    zh: '交节当天与结束前 3 天提醒你？',
  },
  notifyInviteNotNow: { en: 'Not now', zh: '稍后' },
  notifyInviteConfirm: { en: 'Turn on', zh: '开启' },
  notifyInviteBody: {
    en: 'Receive letters for solar term transitions and chosen double-hours',
    zh: '节气交节与所择时辰来信及时送达',
  },
  notifyTurnOnNotifications: { en: 'Turn on notifications', zh: '开启通知' },
  systemNotificationsTitle: { en: 'System notifications', zh: '系统通知' },
  systemNotificationsOff: { en: 'Off · Open Settings', zh: '未开启 · 去系统设置' },
  notificationsFromHomeScreen: {
    en: 'Add Tessavel to your home screen and open it there: then it can remind you.',
    zh: '把霁川添加到主屏幕，从那里打开，就可以提醒你。',
  },
  notificationsNotAvailable: {
    en: 'This browser can’t show notifications.',
    zh: '这个浏览器不能显示通知。',
  },
  notificationsInPhoneSettings: {
    en: 'Open your device’s Settings, then Notifications, then Tessavel.',
    zh: '打开设备的「设置」，进入「通知」，选择霁川。',
  },
  notificationsInAppInfo: {
    en: 'Touch and hold Tessavel’s icon on your home screen, then open App info and Notifications.',
    zh: '在主屏幕长按霁川的图标，打开「应用信息」，进入「通知」。',
  },
  notificationsInBrowserSettings: {
    en: 'Open your browser’s Settings, then Websites, then Notifications.',
    zh: '打开浏览器的「设置」，进入「网站」，选择「通知」。',
  },
  notificationsBesideAddress: {
    en: 'Tap the icon beside the address of this page, and look for Notifications under its permissions.',
    zh: '点按本页网址旁的图标，在权限里找到「通知」。',
  },

  // Reminders
  remindersTitle: { en: 'Reminders', zh: '提醒' },
  reminderKindDailyCard: { en: 'Daily card', zh: '每日起签' },
  reminderKindDoubleHour: { en: 'Double-hour', zh: '时辰' },
  reminderKindSolarTerms: { en: 'Solar term transitions', zh: '节气交节' },
  reminderKindEvents: { en: 'Events and challenges', zh: '活动与挑战' },
  reminderKindNewVersions: { en: 'New versions', zh: '新版本' },
  reminderNeedsSystemNotifications: {
    en: 'Takes effect once system notifications are turned on.',
    zh: '开启系统通知后生效。',
  },
  remindersWhileClosed: {
    en: 'Reminders come also while Tessavel is closed.',
    zh: '关闭霁川后，提醒也会送达。',
  },
  remindersWhileOpen: {
    en: 'Reminders come while Tessavel is open.',
    zh: '霁川打开时，提醒才会送达。',
  },
  reminderCustomTime: { en: 'Custom time', zh: '自定义时刻' },
  reminderLocalTimeNote: { en: 'Uses your local time.', zh: '按当地时间提醒。' },
  reminderAfterQuietHours: {
    args: { time: 'text' },
    en: 'With quiet hours on, it comes at {time} in the morning.',
    zh: '勿扰开启时，早上 {time} 提醒。',
  },
  notifyKindDailyLabel: { en: 'Daily', zh: '每日' },
  notifyKindTermsLabel: { en: 'Terms', zh: '节气', note: 'Reminders of solar terms' },
  notifyKindEventsLabel: { en: 'Events', zh: '活动' },
  quietHoursTitle: { en: 'Quiet hours', zh: '勿扰' },
  quietHoursOvernight: { en: 'Overnight', zh: '夜间' },
  quietHoursOvernightSpan: { en: '21:00–07:00', zh: '亥时至卯时' },

  // What notifications say
  notifyDailyCardTurnDial: {
    en: 'Turn the dial and cast today’s card.',
    zh: '转动心盘，起今天的签。',
  },
  notifyDailyCardReady: { en: 'Today’s card is ready to cast.', zh: '今天的签，可以起了。' },
  notifyDailyCardOnDial: { en: 'Today’s card rests on the dial.', zh: '盘上有今天的一支签。' },
  notifyDoubleHourCard: { en: 'In this double-hour, cast a card.', zh: '这个时辰，起一支签。' },
  notifyPentadToday: {
    args: { pentad: 'text', phenomenon: 'text' },
    en: 'Today is {pentad}: {phenomenon}. The Library has the story of this pentad.',
    zh: '今日{pentad}，{phenomenon}。书阁里有这一候的来历。',
  },
  notifyEventEndsIn3Days: {
    args: { endDate: 'text' },
    en: '3 days left. Ends {endDate}.',
    zh: '还剩 3 天，{endDate}结束。',
  },
  notifyOccasionToday: {
    args: { occasion: 'text', detail: 'text' },
    en: '{occasion} today · {detail}',
    zh: '今日{occasion} · {detail}',
  },

  // The letterbox
  inboxLetterbox: { en: 'Letterbox', zh: '信匣' },
  letterboxEmpty: { en: 'No letters yet', zh: '还没有来信' },
  inboxMarkAllRead: { en: 'Mark all read', zh: '全部已读' },
  inboxThisWeek: { en: 'This week', zh: '本周' },
  inboxEarlier: { en: 'Earlier', zh: '更早' },
  letterKindRelease: { en: 'New version', zh: '新版' },
  letterKindTerm: { en: 'Solar term', zh: '节气' },
  letterKindEvent: { en: 'Event', zh: '活动' },
  letterKindNotice: { en: 'Notice', zh: '告示' },
  letterUnread: { en: 'Unread', zh: '未读' },
  letterDeleted: { args: { title: 'text' }, en: 'Deleted: {title}', zh: '已删除：{title}' },
  kindMarkVersion: { en: 'V', zh: '版' },
  kindMarkTerm: { en: 'T', zh: '节' },
  kindMarkEvent: { en: 'E', zh: '事' },
  kindMarkNotice: { en: 'N', zh: '告' },
  kindMarkReply: { en: 'R', zh: '复' },
  pentadLibraryLink: { en: 'View pentad in the Library ›', zh: '去书阁看这一候 ›' },
  todayHeading: { en: 'Today', zh: '今日' },

  // Release notes
  releaseNotesTitle: { en: 'Release notes', zh: '更新记录' },
  releaseNotesNewIn: { args: { version: 'text' }, en: 'New in {version}', zh: '新得 · {version}' },
  releaseNotesFindAgain: {
    en: 'Find this again in Settings › Release notes',
    zh: '可在「设置 › 更新记录」再看',
  },
  releaseLatestBadge: { en: 'Latest', zh: '最新' },
  whatsNewVersionRange: {
    args: { fromVersion: 'text', toVersion: 'text' },
    en: 'New in {fromVersion}–{toVersion}',
    zh: '新得 · {fromVersion} 至 {toVersion}',
  },
  whatsNewAdditionsThisRelease: {
    args: { count: 'text' },
    en: '{count, select, 1{1 addition} other{{count} additions}} in this release',
    zh: '这一版，你多了{count}样',
  },
  whatsNewAdditionsAcrossReleases: {
    args: { count: 'text' },
    en: '{count, select, 1{1 addition} other{{count} additions}} across these releases',
    zh: '这几版，你多了{count}样',
  },
  acknowledgeGotIt: { en: 'Got it', zh: '收下' },

  // A new version of the app
  updateRequired: { en: 'Update to continue', zh: '更新后继续使用' },
  updateNow: { en: 'Update', zh: '更新' },
  updateStartFailed: {
    en: 'Couldn’t start the update. Check your connection and try again.',
    zh: '未能开始更新，联网后重试',
  },
  updateNewVersion: { en: 'New version', zh: '新版本' },
  updateReadyVersion: {
    args: { version: 'text' },
    en: 'New version ready · {version}',
    zh: '新版 · {version}',
  },
  updateAction: { en: 'Update ›', zh: '更新 ›' },
  updateDownloading: { en: 'Downloading update', zh: '正在下载新版' },
  updateDownloaded: { en: 'Update downloaded', zh: '新版已下载' },
  updateRestartAction: { en: 'Restart ›', zh: '重启 ›' },
  updateToVersion: {
    args: { version: 'text' },
    en: 'Update to {version}',
    zh: '可更新到 {version}',
  },
  dataKeptNotice: { en: 'Your cards, photos, and notes are kept.', zh: '签、照片和随记都会保留。' },

  // Feedback
  feedbackTitle: { en: 'Feedback', zh: '意见反馈' },
  feedbackYouWrote: { en: 'You wrote: ', zh: '你写道：' },
  feedbackSignature: { en: '— Tessavel', zh: '—— 霁川' },
  feedbackWriteAnother: { en: 'Write another', zh: '再写一封' },
  feedbackBodyHint: { en: 'Describe an issue or suggest a feature', zh: '遇到的问题或想要的功能' },
  feedbackIncludeDiagnostics: { en: 'Include version and device info', zh: '附上版本与设备信息' },
  feedbackEmailLabel: { en: 'Email', zh: '邮箱' },
  feedbackOptional: { en: 'Optional', zh: '选填' },
  feedbackRepliesNote: { en: 'Replies arrive in your letterbox.', zh: '回信会送到信匣。' },
  feedbackSend: { en: 'Send', zh: '寄出', note: 'Button on a letter to the makers' },
  feedbackOnAndroid: {
    args: { version: 'text' },
    en: 'Android {version}',
    zh: 'Android {version}',
  },
  feedbackOnIos: { args: { version: 'text' }, en: 'iOS {version}', zh: 'iOS {version}' },
  feedbackSent: { en: 'Sent', zh: '已寄出' },
  feedbackOpenLetterbox: { en: 'Open letterbox', zh: '打开信匣' },
  feedbackDailyLimit: {
    en: 'Daily limit reached. Try again tomorrow.',
    zh: '今天已达寄送上限，明天再寄',
  },
  feedbackSendFailed: {
    en: 'Couldn’t send. Edit your message and try again.',
    zh: '未能寄出，修改内容后重试',
  },
  feedbackImageAdd: { en: 'Add image', zh: '添加图片' },
  feedbackImageRemove: {
    args: { number: 'int' },
    en: 'Remove image {number}',
    zh: '移除第 {number} 张图片',
  },
  feedbackImageUnreadable: {
    en: 'Couldn’t load this image. Choose another.',
    zh: '未能读取这张图片，换一张',
  },
  replyLabel: { en: 'Reply', zh: '回信' },

  // Reviews
  reviewWriteAction: { en: 'Write a review', zh: '写评价' },
  reviewStoreName: { en: 'Google Play', zh: 'Google Play' },
  reviewStoreOpenFailed: {
    en: 'Couldn’t open the store. Try again later.',
    zh: '未能打开商店页，稍后重试',
  },
} as const satisfies Messages;
