import type { Messages } from '../message.ts';

/** The old texts: their shelf and the reader. */
export const classics = {
  // The shelf
  classicsTitle: { en: 'Classics', zh: '原典' },
  classicsCanon: { en: 'Canon', zh: '经传' },
  classicsWorksCount: {
    args: { workCount: 'int' },
    en: '{workCount, plural, one{1 work} other{{workCount} works}}',
    zh: '{workCount} 部',
  },
  classicsMarksLegend: {
    en: 'Red tag: cited in your answers · Gold mark: read',
    zh: '朱签：你的问答里引过 · 书签痕：读过',
  },
  classicsCitedBadge: { en: 'Cited', zh: '引过', note: 'Mark on a passage that an answer quoted' },
  classicsCitedInAnswers: { en: 'Cited in your answers', zh: '你的问答里引过' },
  classicsCollapse: { en: 'Collapse', zh: '收起' },
  classicsLoadFailed: { en: 'Couldn’t load the library', zh: '未能加载书目' },
  libraryOnDevice: { en: 'On this device', zh: '本机已有' },

  // Filters
  libraryFilterAll: { en: 'All', zh: '全部' },
  libraryFilterRead: { en: 'Read', zh: '读过', note: 'Filter: books that have been read' },
  libraryFilterSolarTerms: { en: 'Solar terms', zh: '节气' },
  libraryFilterInstruments: {
    en: 'Instruments',
    zh: '器数',
    note: 'Filter: old instruments and numbers',
  },
  libraryFilterMethods: { en: 'Methods', zh: '占法', note: 'Filter: ways to cast' },

  // A chapter
  readerLoadingTitle: { args: { title: 'text' }, en: 'Loading {title}', zh: '正在加载《{title}》' },
  readerLoadFailed: { en: 'Couldn’t load this text', zh: '未能加载这一篇' },
  readerPassageNeedsUpdate: {
    en: 'Update the app to open this passage.',
    zh: '更新 App 后可打开这一段',
  },
  classicsOfflineEdition: {
    en: 'Offline edition · Connect to see the full text',
    zh: '离线简本 · 联网后阅读全文',
  },
  passageCount: {
    args: { count: 'int' },
    en: '{count, plural, one{1 passage} other{{count} passages}}',
    zh: '{count} 段',
  },
  readerContents: { en: 'Contents', zh: '目录' },
  readerFullText: { en: 'Full text', zh: '展开整篇' },
  readerReadFromStart: { en: 'Read from the start', zh: '从头读' },
  readerContinueAt: {
    args: { chapterTitle: 'text' },
    en: 'Continue · {chapterTitle}',
    zh: '继续读 · {chapterTitle}',
  },
  readerSeeLineOnCard: { en: 'See this line on your card', zh: '看原签这一爻' },

  // How it is shown
  readerModeSourceText: { en: 'Original', zh: '原文' },
  readerModeWithTranslation: { en: 'With translation', zh: '附译' },
  readerModeInLanguage: {
    args: { mode: 'text', language: 'text' },
    en: '{mode} · {language}',
    zh: '{mode} · {language}',
  },
  // One sign on a round button or in a column, also where the language has none of its own.
  readerTranslationShort: { en: '譯', zh: '译' },
  readerVerticalShort: { en: '豎', zh: '竖' },
  readerHorizontalShort: { en: '橫', zh: '横' },
  readerSwitchToVertical: { en: 'Switch to vertical', zh: '切换为竖排' },
  readerSwitchToHorizontal: { en: 'Switch to horizontal', zh: '切换为横排' },
  readerLargeTextHorizontalNote: {
    en: 'Shown horizontally at large text sizes',
    zh: '大字号下用横排',
  },

  // Notes on the text
  readerAppTranslationLabel: { en: 'Tessavel translation', zh: '霁川译' },
  readerAppGuideLabel: { en: 'Tessavel note', zh: '霁川导读' },
  classicsPunctuationLegend: {
    en: 'Red dot: source or reviewed punctuation · Gray dot: machine punctuation',
    zh: '朱点：底本或人核句读 · 灰点：机器句读',
  },
  classicsSourceCharacterMissing: { en: 'Character missing in the source text', zh: '底本缺字' },
  classicsMissingCharacter: { en: 'missing character', zh: '缺字' },

  // A passage
  readSourceAction: { en: 'Read the source', zh: '读原文' },
  copySourceTextAction: { en: 'Copy original text', zh: '复制原文' },
  openSourceInBrowser: { en: 'Open source text in browser', zh: '在浏览器中查看原文' },

  // Sources of quotations
  classicRitesYuelingQuote: {
    args: { quote: 'text' },
    en: 'Book of Rites · Yueling: “{quote}”',
    zh: '礼记·月令 「{quote}」',
  },
  classicRitesMonthSection: {
    args: { month: 'int', section: 'int' },
    en: 'Book of Rites · Monthly ordinances · Month {month} · Section {section}',
    zh: '礼记·月令 · 第 {month} 月 · 第 {section} 节',
  },
  classicIChingHexagramImage: {
    args: { hexagram: 'int' },
    en: 'I Ching · Image of hexagram {hexagram}',
    zh: '周易 · 第 {hexagram} 卦大象',
  },
  classicChineseSourceText: { en: 'Chinese source text', zh: '汉文原典' },
} as const satisfies Messages;
