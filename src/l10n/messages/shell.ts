import type { Messages } from '../message.ts';

/** The app around its pages: tabs, start-up, introduction. */
export const shell = {
  appDescription: {
    en: 'Cast a hexagram of the Book of Changes, read it, keep it, and live with the days of the Chinese calendar.',
    zh: '起一签，读一卦，留下它，随农历与节气过日子。',
  },

  // Tabs
  dialTitle: {
    en: 'Dial',
    zh: '心盘',
    room: 'dock',
    note: 'The tab with the plate where cards are cast',
  },
  daybookTitle: { en: 'Daybook', zh: '签架', room: 'dock' },
  libraryTitle: { en: 'Library', zh: '书阁', room: 'dock' },
  meTab: { en: 'Me', zh: '我的', room: 'dock', note: 'The tab with one’s own things' },

  // Starting
  startupFailedMessage: {
    en: 'Startup failed. Local records are preserved.\nCopy diagnostic information or reopen the app to retry. Do not clear app data.',
    zh: '启动失败，本机记录已保留。\n请复制诊断信息，或重新打开应用重试。请勿清除应用数据。',
  },
  startupCopyDiagnostics: { en: 'Copy diagnostic information', zh: '复制诊断信息' },
  startupLocalPreferencesLabel: { en: 'Local preferences', zh: '本机偏好' },
  startupLocalDatabaseLabel: { en: 'Local database', zh: '本机数据库' },
  startupStepInstallationInfo: { en: 'Installation information', zh: '安装信息' },
  startupStepPreviousHistory: { en: 'Previous history', zh: '旧历史' },
  startupStepTimeZone: { en: 'Time zone', zh: '时区' },
  startupStepActionLibrary: { en: 'Action library', zh: '行动库' },
  startupStepAccountRestore: { en: 'Account restoration', zh: '账号恢复' },
  startupStepPhotos: { en: 'Photos', zh: '照片' },
  startupStepRecordMigration: { en: 'Record migration', zh: '记录迁移' },
  startupStepReady: { en: 'Ready', zh: '准备完成' },
  startupStepInitializing: { en: 'Startup initialization', zh: '启动初始化' },
  startupStepReadingRecords: { en: 'Reading local records', zh: '正在读取本机记录' },
  startupFileLost: {
    en: 'Tessavel could not be loaded. Check the connection, then try again.',
    zh: '霁川没能载入。请检查网络后再试。',
  },
  browserTooOld: {
    en: 'This browser is too old for Tessavel. An iPhone needs at least iOS 16.4, other devices Chrome 111, Safari 16.4 or Firefox 125.',
    zh: '浏览器版本过旧，打不开霁川。iPhone 至少需要 iOS 16.4，其他设备至少需要 Chrome 111、Safari 16.4 或 Firefox 125。',
  },
  startupStillRunning: {
    en: 'Startup is not finished. Local records are preserved.\nWait or reopen the app to retry. Do not clear app data.',
    zh: '启动尚未完成，本机记录已保留。\n请稍候，或重新打开应用重试。请勿清除应用数据。',
  },

  // Earlier records that couldn't be restored
  startupRestorePartial: {
    en: 'Some earlier records could not be restored this time. The original data is still on this device, and reopening the app tries again.\nUntil then, those records are not shown, and new cards and notes are not saved.',
    zh: '部分旧记录这次没能恢复，原数据仍在本机，重新打开应用会再试。\n在此之前，这部分记录暂时看不到，新的签和随记也不会保存。',
  },

  // How long things are kept
  nothingStaysHere: {
    en: 'This is a private window. What you keep here is gone once you close or reload it.',
    zh: '这是无痕窗口，关闭或刷新后，这里保存的内容就没有了。',
  },
  mayBeCleared: {
    en: 'Your browser may clear what is kept here if you don’t open Tessavel for a while. It spares apps on the home screen.',
    zh: '如果一段时间没有打开霁川，浏览器可能会清除这里保存的内容；添加到主屏幕的应用不受影响。',
  },
  /** Where what the browser keeps doesn't go along. */
  homeScreenBeginsEmpty: {
    en: 'There it starts empty. Sign in here and there, and what you keep comes along.',
    zh: '主屏幕上的霁川从空白开始；在两边都登录，这里保存的内容就会同步过去。',
  },
  hideNoticeAction: { en: 'Hide notice', zh: '收起提示' },

  // The app in two tabs
  openElsewhere: {
    en: 'Tessavel is already open in another tab or window.',
    zh: '霁川已在另一个标签页或窗口中打开。',
  },
  useHereAction: { en: 'Use it here', zh: '在此使用' },
  otherTabSilent: {
    en: 'The other one isn’t answering. Close it, then try again.',
    zh: '另一处没有回应。请把它关闭后再试。',
  },

  // Pages that don't load or show
  pageFailedMessage: {
    en: 'This page ran into a problem. Local records are preserved.\nTry again, or copy diagnostic information. Do not clear app data.',
    zh: '此页出了问题，本机记录已保留。\n请再试一次，或复制诊断信息。请勿清除应用数据。',
  },
  startAnewTitle: { en: 'Start Tessavel again?', zh: '重新启动霁川？' },
  startAnewMessage: {
    en: 'This page only loads after a new start. In a private window, that clears what you have kept here.',
    zh: '重新启动后才能载入此页。在无痕窗口里，这样会清空这里保存的内容。',
  },
  startAnewAction: { en: 'Start again', zh: '重新启动' },
  pageLoadFailed: { en: 'This page couldn’t be loaded.', zh: '页面没能载入。' },

  // Introduction
  onboardingWhenInDoubt: { en: 'When in doubt, cast a card', zh: '遇事不决，起一签' },
  onboardingCastForAnything: {
    en: 'Cast for love, life, work, or travel',
    zh: '感情、生活、工作、出行皆可起签',
  },
  onboardingOfTheBook: {
    en: 'Each card is a hexagram from the I Ching, the Book of Changes',
    zh: '一签一卦，皆出《周易》',
    note: 'Each says it as people there call the book; one name is enough where there is but one',
  },
  onboardingAskAgain: { en: 'Unsure of the card? Ask again', zh: '签意不明，再问一句' },
  onboardingCommentary: {
    en: 'A commentary for each, open to your questions',
    zh: '每签有解读；有事在心，问这支签',
  },
  onboardingDailyRecord: { en: 'A record of every day', zh: '留下每一天的记录' },
  onboardingYearOfCards: {
    en: 'Each card, each thought, gathered into a year',
    zh: '签有所指，人有所思，积而成岁',
  },
  onboardingEnter: { en: 'Enter Tessavel', zh: '进入霁川' },
  onboardingStoryFireworks: {
    en: 'Fireworks over the river. Side by side, I heard my heart.',
    zh: '楼顶风大，我们挨着站。花火在远处河上一朵朵炸开，一声比一声响。我们靠得很近，周围很吵，但是我仍然能听到我的心跳声。',
  },
  onboardingSkip: { en: 'Skip', zh: '跳过', note: 'Button: leaves the introduction' },
  onboardingNextPage: { en: 'Next', zh: '下一页' },
  sampleBadge: { en: 'Sample', zh: '示例' },
  sampleQuestionText: { en: 'Should I tell them how I feel tonight?', zh: '今晚要不要表白？' },
  sampleAnswerText: {
    en: 'The top line of Jìn reads: “Advancing with horns: only to punish one’s own city. Danger, good fortune, no blame.” Tradition takes it as perilous yet favorable, and without blame. Jìn is light rising over the earth, climbing all the way. At the top line it has reached the peak, like a horn: sharp, and apt to wound.\n\nFor tonight, I lean toward speaking, though not with the horn. “Only to punish one’s own city” turns the force back toward yourself: first settle the one thing you want to say, and do not press them for an answer on the spot.\n\nThe relating hexagram is Yù: moving in accord, hearts at ease. After you speak, leave a quiet pause, so they have room to answer.',
    zh: '上九爻辞「晋其角，维用伐邑，厉吉无咎」，传统上作有危而吉、无咎解。晋是明出地上，光一路向上；到了上九已在最高处，像兽角，锋利，也容易顶到人。\n\n放在今晚，我倾向于说出口，只是不必用角去说。「维用伐邑」是把力气收回自己这边：先把想说的那一句理清，不必逼对方当场回答。\n\n之卦为豫，取顺以动、人心和悦。说完之后留一段安静，让对方有余地接话。',
  },
} as const satisfies Messages;
