import type { Messages } from '../message.ts';

/** The knowledge base, called Compendium. */
export const knowledge = {
  // Its home
  compendiumTitle: { en: 'Compendium', zh: '知识库' },
  knowledgeHome: { en: 'Compendium home', zh: '知识库首页' },
  knowledgeEssayCount: {
    args: { count: 'int' },
    en: '{count, plural, one{1 essay} other{{count} essays}}',
    zh: '{count} 篇',
  },
  knowledgeMethodCount: {
    args: { count: 'int' },
    en: '{count, plural, one{1 method} other{{count} methods}}',
    zh: '{count} 种',
  },
  knowledgeEntryCount: {
    args: { count: 'int' },
    en: '{count, plural, one{1 entry} other{{count} entries}}',
    zh: '{count} 条',
  },
  knowledgeQuestionCount: {
    args: { count: 'int' },
    en: '{count, plural, one{1 question} other{{count} questions}}',
    zh: '{count} 问',
  },
  knowledgeUpdatedNextOpen: {
    en: 'Updated. Takes effect next time you open it.',
    zh: '已更新，下次打开生效',
  },

  // A method
  knowledgeMethodSpirit: { en: 'The spirit', zh: '用意' },
  knowledgeMethodWhenToUse: { en: 'When to use it', zh: '何时用' },
  knowledgeMethodSteps: { en: 'Steps', zh: '步骤' },
  knowledgePreviousMethod: { en: 'Previous method', zh: '上一法' },
  knowledgeNextMethod: { en: 'Next method', zh: '下一法' },

  // An entry
  knowledgeFromTheClassics: { en: 'From the classics', zh: '古籍' },
  knowledgeGoToNatalPage: { en: 'Go to your natal page', zh: '去本命页' },
  knowledgeNatalPage: { en: 'Natal page', zh: '本命页' },
  knowledgeInTheClassics: { en: 'In the classics', zh: '古籍中' },
  knowledgeOnTheDial: { en: 'On the dial', zh: '盘面上' },
  knowledgeSmallAct: { en: 'A small act', zh: '微行动' },
  knowledgeSeeFullTable: { en: 'See the full table', zh: '查看完整表格' },
  knowledgeViewInAtlas: { en: 'View in the Atlas', zh: '在图谱里看' },
  knowledgePreviousEntry: { en: 'Previous entry', zh: '上一条' },
  knowledgeNextEntry: { en: 'Next entry', zh: '下一条' },
  knowledgeNumberLabel: { args: { number: 'int' }, en: '{number}', zh: '{number}' },

  // Above what must not be missed
  knowledgeGoodToKnow: { en: 'Good to know', zh: '要紧的一句' },

  // Nothing to read yet
  knowledgeReadNeedsUpdate: { en: 'Update the app to read.', zh: '更新 App 后可阅读' },
  knowledgeReadNeedsNetwork: { en: 'Connect to the internet to read.', zh: '联网后可阅读' },
} as const satisfies Messages;
