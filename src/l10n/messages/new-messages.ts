import type { Messages } from '../message.ts';

/**
 * Messages that a feature adds. Look with `npm run texts -- WORDS` first: there may be one already.
 * Each feature keeps its own group, headed by a comment. Nothing has to be built again by hand:
 * `text('yourKey', { count: 2 })` knows the key at once, and the language files are put together
 * when the app is built or served.
 *
 *   photoCopies: {
 *     args: { count: 'int', place: 'text' },
 *     en: '{count, plural, one{1 copy} other{{count} copies}} in {place}',
 *     zh: '{place}有 {count} 份',
 *   },
 *
 * The forms of a plural are zero, one, two, few, many and other; zero is for exactly 0.
 */
export const newMessages = {
  // Ways out of pages and sheets
  backAction: { en: 'Back', zh: '返回' },
  closeAction: { en: 'Close', zh: '关闭' },
  pageLoadFailed: { en: "This page couldn't be loaded.", zh: '页面没能载入。' },

  // The app in two tabs
  openElsewhere: {
    en: 'Tessavel is already open in another tab or window.',
    zh: 'Tessavel 已在另一个标签页或窗口中打开。',
  },
  useHereAction: { en: 'Use it here', zh: '在此使用' },
  otherTabSilent: {
    en: "The other one isn't answering. Close it, then try again.",
    zh: '另一处没有回应。请把它关闭后再试。',
  },

  // Sound settings
  soundGroupDialLabel: { en: 'Dial', zh: '转盘' },

  // Keeping readings
  storageFull: {
    en: 'Storage is full. What you wrote is still here; free up some space and save again.',
    zh: '存储空间已满。你写的还在这里，腾出一些空间后再保存。',
  },

  // The home screen's panel
  panelHeightLabel: { en: 'Panel height', zh: '面板高度' },
  panelSizeSmall: { en: 'Low', zh: '收起' },
  panelSizeMedium: { en: 'Half', zh: '半开' },
  panelSizeFull: { en: 'Full', zh: '全开' },

  // Choosing a place or a time zone
  searchHitCount: {
    args: { count: 'int' },
    en: '{count, plural, zero{No results} one{1 result} other{{count} results}}',
    zh: '{count, plural, zero{没有结果} other{{count} 个结果}}',
  },
  cityListUnavailable: {
    en: "The list of cities couldn't be loaded. Open this again to retry.",
    zh: '城市列表没能载入，重新打开可重试。',
  },
  locationBlocked: {
    en: "Location is blocked for this site. You can allow it in your browser's site settings.",
    zh: '浏览器已禁止本站使用位置。可在浏览器的网站设置中允许。',
  },

  // Sign cards
  cardFrontLabel: { en: 'Front', zh: '正面' },
  revealAgain: {
    args: { hexagram: 'text' },
    en: 'Show the change of {hexagram} again',
    zh: '再看一遍{hexagram}的变化',
  },
  noteNotKept: {
    en: "The note couldn't be saved. It's still here; try again.",
    zh: '这一句没能保存，内容还在，请再试一次。',
  },
  changeNotKept: { en: "That couldn't be saved. Try again.", zh: '没能保存，请再试一次。' },
  cardStayed: {
    en: "The card couldn't be washed away. It's still in the Daybook.",
    zh: '这支签没能洗去，还在签架上。',
  },
  deleteAction: { en: 'Delete', zh: '删除' },
  previousPhotoAction: { en: 'Previous photo', zh: '上一张' },
  nextPhotoAction: { en: 'Next photo', zh: '下一张' },

  // The Daybook
  washCardAction: { en: 'Wash away', zh: '洗去' },
  shelfFilterLabel: { en: 'Filter', zh: '筛选' },
} as const satisfies Messages;
