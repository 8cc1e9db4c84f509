import type { Messages } from '../message.ts';

/** Reading a sign in depth: the paper behind "Read". */
export const paper = {
  // Titles and openers
  commentaryTitle: { en: 'Commentary', zh: '解读' },
  sixLines: { en: 'Six lines', zh: '六爻' },
  cardOpenHexagram: { args: { hexagram: 'text' }, en: 'Open {hexagram}', zh: '看{hexagram}卦' },
  cardOpenSixLines: {
    args: { hexagram: 'text' },
    en: 'Six lines · Open the lines of {hexagram}',
    zh: '六爻 · 看{hexagram}卦的爻位',
  },

  // How the sign came about
  cardYourQuestion: {
    args: { question: 'text' },
    en: 'Your question: {question}',
    zh: '所问：{question}',
  },
  cardQuestionLabel: { en: 'Question', zh: '问' },
  cardFromLabel: { en: 'From', zh: '起点', note: 'Label before the hexagram that changes' },

  // Time and place of the cast
  placeSourceCity: { en: 'Selected city', zh: '所选城市' },
  placeSourceDevice: { en: 'Device location', zh: '设备位置' },
  headingSourceDevice: { en: 'Device compass', zh: '设备罗盘' },
  placeFacingLabel: { en: 'Facing', zh: '朝向' },

  // Lines that change
  cardChangingLine: { args: { line: 'text' }, en: 'Changing line · {line}', zh: '动爻 · {line}' },
  cardLineChanging: { args: { line: 'text' }, en: '{line} · Changing', zh: '{line} · 动' },
  cardRelatingHexagram: {
    args: { hexagram: 'text' },
    en: 'Relating hexagram · {hexagram}',
    zh: '变卦 · {hexagram}',
  },
  lineLabelShort: { args: { lineNumber: 'int' }, en: 'L{lineNumber}', zh: '第{lineNumber}爻' },
  hexagramPrimarySuffix: { en: ' · Primary', zh: ' · 主' },
  hexagramSecondarySuffix: { en: ' · Secondary', zh: ' · 次' },
  hexagramAlsoConsiderSuffix: { en: ' · Also consider', zh: ' · 参看' },

  // Which text to read first
  movingRuleTwo: {
    args: { line: 'int' },
    en: 'Two lines change: consider both, with the upper changing line (Line {line}) as primary.',
    zh: '二爻同动，两爻兼看，以上位动爻（第{line}爻）为主。',
  },
  movingRuleThree: {
    en: 'Three lines change: consider both hexagrams, taking the primary hexagram as Zhen and relating hexagram as Hui (refer to both Judgments).',
    zh: '三爻俱动，本卦变卦兼看，以本卦为贞、变卦为悔（参看两卦彖辞）。',
  },
  movingRuleFour: {
    args: { lowerQuietLine: 'text' },
    en: 'Four lines change: look to the quiet lines of the relating hexagram, taking the lower quiet line{lowerQuietLine} as primary.',
    zh: '四爻俱动，转观变卦静爻，以下位静爻{lowerQuietLine}为主占。',
  },
  movingRuleFive: {
    args: { line: 'int' },
    en: 'Five lines change: take the single quiet line of the relating hexagram (Line {line}) as primary.',
    zh: '五爻同动，以变卦中唯一静爻（第{line}爻）为主占。',
  },
  movingRuleAllSixQian: {
    en: 'Qian all six lines change · All Nines: “A flock of dragons appearing without a head. Good fortune.” (Image: Heaven’s virtue cannot take the lead.)',
    zh: '乾卦六爻皆动 · 用九：“见群龙无首，吉。”（《象》曰：用九，天德不可为首也。）',
  },
  movingRuleAllSixKun: {
    en: 'Kun all six lines change · All Sixes: “Favorable to be steadfast and upright.” (Image: Steadfast perseverance leads to a great end.)',
    zh: '坤卦六爻皆动 · 用六：“利永贞。”（《象》曰：用六永贞，以大终也。）',
  },
  movingRuleAllSix: {
    en: 'All six lines change: an image of pure transformation; take the Judgment of the relating hexagram as primary.',
    zh: '六爻全动，纯变之象，以变卦彖辞为主占。',
  },
  movingRuleCitation: {
    args: { ruleText: 'text' },
    en: 'Introduction to the Changes · {ruleText}',
    zh: '易学启蒙 · {ruleText}',
  },
  movingRuleQuietLineFocus: {
    args: { lineText: 'text' },
    en: 'Primary focus · Relating quiet line · {lineText}',
    zh: '主占 · 变卦静爻 · {lineText}',
  },
  lineNumberSuffix: { args: { line: 'int' }, en: ' (Line {line})', zh: '（第{line}爻）' },

  // Cards like this one
  cardRelatedCards: { en: 'Related cards', zh: '相关旧签' },
} as const satisfies Messages;
