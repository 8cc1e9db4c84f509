import type { Messages } from '../message.ts';

/** The Library tab: three rings, and ways on below them. */
export const hall = {
  // Beside the rings
  atlasHexagramsMet: { args: { count: 'int' }, en: '{count} encountered', zh: '遇过 {count} 卦' },
  atlasTodaySuffix: { en: ' · Today ', zh: ' · 今日 ' },
  natalYearAnimalLine: {
    args: { yearName: 'text', animal: 'text', detail: 'text' },
    en: '{yearName} · {animal} · {detail}',
    zh: '{yearName} · 属{animal} · {detail}',
  },
  meInThisTerm: { en: 'In this term', zh: '这节气里' },
  meCardsCast: {
    args: { count: 'int' },
    en: '{count, plural, one{1 card cast} other{{count} cards cast}}',
    zh: '你起过 {count} 支签',
  },
  latestWithDate: { args: { dateText: 'text' }, en: 'Latest {dateText}', zh: '最近 {dateText}' },

  // Ways on
  knowledgeSectionsLine: {
    en: 'Philosophy · Methods · Glossary · Q&A',
    zh: '理念 · 七法 · 词典 · 问答',
  },
  classicsWorkCount: {
    args: { count: 'int' },
    en: '{count, plural, one{1 work} other{{count} works}} · I Ching · Yueling · Lunheng · Sanming Tonghui',
    zh: '周易 · 月令 · 论衡 · 三命通会 … 共 {count} 部',
  },
  classicsWorksLine: {
    en: 'I Ching · Yueling · Lunheng · Sanming Tonghui',
    zh: '周易 · 月令 · 论衡 · 三命通会',
  },
} as const satisfies Messages;
