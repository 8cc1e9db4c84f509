import type { Messages } from '../message.ts';

/** The Daybook: the shelf of cast signs. */
export const shelf = {
  // Captions
  shelfShownOfTotal: {
    args: { shown: 'int', total: 'int' },
    en: '{shown} shown · {total, plural, one{1 card} other{{total} cards}}',
    zh: '显示 {shown} 支 · 共 {total} 支',
  },
  shelfLabelledCount: {
    args: { label: 'text', count: 'int' },
    en: '{label} · {count, plural, one{1 card} other{{count} cards}}',
    zh: '{label} · 共 {count} 支',
  },
  yearGroupHeader: {
    args: { relativeYear: 'text', year: 'text', detail: 'text' },
    en: '{relativeYear, select, this{This year {detail}} last{Last year {detail}} other{{year} {detail}}}',
    zh: '{relativeYear, select, this{今年 {detail}} last{去年 {detail}} other{{year}年 {detail}}}',
  },
  cardCountLabel: {
    args: { cardCount: 'int' },
    en: '{cardCount, plural, one{1 card} other{{cardCount} cards}}',
    zh: '{cardCount} 签',
  },

  // Search and filters
  shelfSearchAction: { en: 'Search', zh: '搜索' },
  shelfSearchHint: {
    en: 'Search hexagrams, questions, notes, or conversations',
    zh: '搜索卦名、所问、随记或问答',
  },
  shelfSearchNoResult: {
    args: { query: 'text' },
    en: 'Nothing found for “{query}”',
    zh: '没有找到「{query}」',
  },
  shelfFilterLabel: { en: 'Filter', zh: '筛选' },
  shelfFilterNatal: { en: 'Natal', zh: '本命' },
  shelfFilterKept: { en: 'Kept', zh: '收藏', note: 'Filter: cards among the favorites' },
  shelfFilterMethod: { en: 'Method', zh: '方法' },
  shelfFilterMethodLabel: {
    args: { method: 'text' },
    en: 'Method: {method}',
    zh: '方法：{method}',
  },
  shelfFilterAllMethods: { en: 'All methods', zh: '全部方法' },
  shelfFilterSceneLabel: { args: { scene: 'text' }, en: 'Scene: {scene}', zh: '场景：{scene}' },
  shelfFilterAllScenes: { en: 'All scenes', zh: '全部场景' },
  shelfFilterAsked: {
    en: 'Asked',
    zh: '有提问',
    note: 'Filter: cards about which something was asked',
  },

  // Nothing to show
  shelfEmptyMethod: {
    args: { method: 'text' },
    en: 'No cards cast with “{method}” yet',
    zh: '还没有以「{method}」起的签',
  },
  shelfEmptyMethodInScene: {
    args: { method: 'text' },
    en: 'No cards cast with “{method}” here yet',
    zh: '这里还没有以「{method}」起的签',
  },
  shelfEmptyKept: { en: 'No kept cards yet', zh: '还没有收藏的签' },
  shelfEmptyAsked: { en: 'No cards with a question yet', zh: '还没有写过所问的签' },
  shelfEmptyNatal: { en: 'No cards with your birth details yet', zh: '还没有带本命的签' },
  shelfEmptyScene: { en: 'No cards in this scene yet', zh: '这个场景下还没有签' },
  shelfEmptyAll: { en: 'No cards yet · Cast a card', zh: '还没有签 · 起一支签' },
  cardsEmpty: { en: 'No cards yet', zh: '还没有签' },

  // A slip
  washCardAction: { en: 'Wash away', zh: '洗去' },
  askAskedBadge: {
    en: 'Asked',
    zh: '问过',
    note: 'Mark on a card about which something was asked',
  },
} as const satisfies Messages;
