import type { Messages } from '../message.ts';

/** The Me tab: name seal, recent days, notes and photos. */
export const me = {
  // The name seal
  nameSealTitle: { en: 'Name seal', zh: '名章' },
  nameSealValue: {
    args: { sealText: 'text' },
    en: 'Name seal: {sealText}',
    zh: '名章：{sealText}',
  },
  sealNameField: { en: 'Name', zh: '名字' },
  sealTextLabel: { en: 'Seal text', zh: '印文' },
  sealLengthShort: { en: '1–2 characters', zh: '1–2 字' },
  sealLengthLimit: { en: 'Up to 24 characters', zh: '≤ 24 字' },
  sealLayoutHint: { en: 'Chinese characters run down, letters across', zh: '汉字竖排，字母横排' },
  sealCarve: { en: 'Carve', zh: '刻印', note: 'Button: makes the seal with one’s name' },

  // The summary
  meData: { en: 'Data', zh: '数据' },
  meAddNote: { en: 'Add note', zh: '添加随记' },
  meAddPhotos: { en: 'Add photos', zh: '添加照片' },
  meLetterboxUnread: {
    args: { count: 'int' },
    en: '{count, plural, one{Letterbox, 1 unread} other{Letterbox, {count} unread}}',
    zh: '信匣，{count} 封未读',
  },
  meSettingsUpdateAvailable: { en: 'Settings, update available', zh: '设置，有新版本' },
  meOffline: { en: 'Offline', zh: '离线' },
  meSealsCount: { args: { count: 'int' }, en: 'Seals {count}', zh: '印记 {count}' },
  mePhotosCount: { args: { count: 'int' }, en: 'Photos {count}', zh: '影 {count}' },
  meWordsCount: { args: { count: 'int' }, en: 'Words {count}', zh: '言 {count}' },
  meQuestionsCount: { args: { count: 'int' }, en: 'Questions {count}', zh: '提问 {count}' },
  meDoubleHourLine: {
    args: { part1: 'text', hour: 'text', part3: 'text' },
    en: '{part1} · {hour} · {part3}',
    zh: '{part1} · {hour} · {part3}',
  },
  meTimes: {
    args: { count: 'int' },
    en: '{count, plural, one{1 time} other{{count} times}}',
    zh: '{count} 回',
  },
  meSinceCards: {
    args: { since: 'text', count: 'int' },
    en: 'Since {since} · {count, plural, one{1 card} other{{count} cards}}',
    zh: '自 {since} 起 · {count} 支签',
  },
  meQuestionsPerDay: {
    args: { count: 'int' },
    en: '{count, plural, one{1 question} other{{count} questions}} a day',
    zh: '每天 {count} 次提问',
  },

  // Counters
  questionsTitle: { en: 'Questions', zh: '提问' },
  questionsCount: {
    args: { questionCount: 'int' },
    en: '{questionCount, plural, one{1 question} other{{questionCount} questions}}',
    zh: '{questionCount} 次',
  },
  questionsAskedCount: {
    args: { count: 'int' },
    en: '{count, plural, one{1 question} other{{count} questions}}',
    zh: '{count} 次提问',
  },
  notesTitle: { en: 'Notes', zh: '随记' },
  photosTitle: { en: 'Photos', zh: '照片' },
  sealsTitle: { en: 'Seals', zh: '印记' },
  countNotes: {
    args: { count: 'int' },
    en: '{count, plural, one{1 note} other{{count} notes}}',
    zh: '{count} 句',
  },
  countPhotos: {
    args: { count: 'int' },
    en: '{count, plural, one{1 photo} other{{count} photos}}',
    zh: '{count} 张',
  },
  countSealsThisMonthLabel: {
    args: { count: 'int' },
    en: '{count, plural, one{seal this month} other{seals this month}}',
    zh: '本月落印',
  },
  countSeals: {
    args: { count: 'int' },
    en: '{count, plural, one{1 seal} other{{count} seals}}',
    zh: '{count} 枚',
  },

  // Notes
  notesCollectionTitle: { en: 'Notes', zh: '随记' },
  notesEmpty: { en: 'No notes yet', zh: '还没有随记' },

  // Photos
  photoAlbumTitle: { en: 'Photo album', zh: '相册' },
  photosEmpty: { en: 'No photos yet', zh: '还没有照片' },
} as const satisfies Messages;
