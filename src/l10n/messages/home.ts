import type { Messages } from '../message.ts';

/** The Dial tab: hints, the dial and its panel. */
export const home = {
  // The line above the dial
  todayUncastSummary: { en: 'Today · Uncast', zh: '今日 · 未起签' },
  dayUncastSummary: {
    args: { dayLabel: 'text' },
    en: '{dayLabel} · Uncast',
    zh: '{dayLabel} · 未起签',
  },
  todayWithTitle: {
    args: { cardTitle: 'text' },
    en: 'Today · {cardTitle}',
    zh: '今日 · {cardTitle}',
  },
  todayCardSummary: {
    args: { cardNumber: 'text', cardTitle: 'text' },
    en: 'Today · Card {cardNumber} · {cardTitle}',
    zh: '今日 · 第{cardNumber}签 {cardTitle}',
  },
  castAction: {
    en: 'Cast',
    zh: '起',
    room: 'roundButton',
    note: 'Round button, a verb: cast a card',
  },
  recordAction: {
    en: 'Note',
    zh: '记',
    room: 'roundButton',
    note: 'Round button, a verb: write a line about today’s card',
  },
  homeHintHoldOrTurn540: { en: 'Long press center or turn 540°', zh: '长按天心，或转满 540°' },
  homeHintTwoPart: {
    args: { first: 'text', second: 'text' },
    en: '{second} · {first}',
    zh: '{second} · {first}',
  },
  homeHintFirstCard: { en: 'First card · Cast from this moment', zh: '第一签 · 以此刻的时辰起' },
  homeHintTermArrives: {
    args: { termName: 'text', time: 'text' },
    en: '{termName} arrives at {time} today · Cast a card to mark the day',
    zh: '今日交节 {time} · 起一签记下这一天',
  },
  homeHintLastCardOn: {
    args: { when: 'text' },
    en: 'Last card on {when} · Continue from this moment',
    zh: '上一签在 {when} · 从此刻接上',
  },
  homeHintDailyOneCard: { en: 'Daily · One card each day', zh: '晨签 · 一日一支' },
  homeHintHoldOrFullTurn: {
    en: 'Long press center or complete a full turn',
    zh: '长按天心，或转满一圈',
  },
  homeHintWriteTodayQuestion: {
    en: 'Write a question for today · It will be kept on the card',
    zh: '写下今日的一问 · 所问会写在签上',
  },
  homeHintThreeForToday: { en: 'Three for today · Tap to view', zh: '今日三事 · 点开看看' },
  homeHintSealedCount: {
    args: { sealedCount: 'text', sealedCountZh: 'text' },
    en: '{sealedCount} done',
    zh: '已印{sealedCountZh}事',
  },
  homeHintThreeProgressNoted: {
    args: { done: 'text', total: 'text' },
    en: 'Three for today {done}/{total} · Note written',
    zh: '三事 {done}/{total} · 一句已记',
  },
  homeHintCardsToday: {
    args: { count: 'text' },
    en: 'Cards today: {count} · View cards',
    zh: '今日已起 {count} 签 · 去翻签',
  },
  homeHintThreeSealed: { en: 'Three for today sealed', zh: '三事已印' },
  homeHintThreeSealedAddPhoto: {
    en: 'Three for today sealed · Attach a photo on the back',
    zh: '三事已印 · 背面可贴一张照片',
  },
  homeHintWriteQuestion: {
    en: 'Write a question · It will be kept on the card',
    zh: '写下一问 · 所问会写在签上',
  },
  homeHintAddBirthYear: {
    en: 'Add a birth year to personalize your cards',
    zh: '填一个出生年份 · 签里就有你',
  },
  homeHintCastFromCard: {
    args: { label: 'text' },
    en: '{label} · Cast from this card',
    zh: '{label} · 从这一签起',
  },
  homeHintTomorrowIs: { args: { name: 'text' }, en: 'Tomorrow is {name}', zh: '明日{name}' },
  castFormIncomplete: {
    args: { methodName: 'text' },
    en: '{methodName} · Complete the form to cast',
    zh: '{methodName} · 填好后起签',
  },
  dialHoldCenterHint: {
    args: { methodName: 'text' },
    en: '{methodName} · Hold the center to cast',
    zh: '长按天心 · 以{methodName}起',
  },
  ringDialTurnHint: { en: 'Turn 1½ times · Release to cast', zh: '转满一圈半 · 松手停处落签' },
  dailyCastToday: { en: 'Cast today’s card', zh: '今日起签' },
  hideForToday: { en: 'Hide for today', zh: '今天不提示' },
  hideForTodayTwoLines: { en: 'Hide\nfor today', zh: '今天\n不提示' },

  // The panel
  panelHeightLabel: { en: 'Panel height', zh: '面板高度' },
  panelSizeSmall: { en: 'Low', zh: '收起', note: 'Only spoken: how high the panel stands' },
  panelSizeMedium: { en: 'Half', zh: '半开', note: 'Only spoken: how high the panel stands' },
  panelSizeFull: { en: 'Full', zh: '全开', note: 'Only spoken: how high the panel stands' },

  // Today's card and the day's three things
  noCardYet: { en: 'No card yet', zh: '还没起签' },
  viewThisCardAction: { en: 'View this card', zh: '查看本签' },
  threeForToday: { en: 'Three for today', zh: '今日三事' },

  // This moment
  thisMomentLabel: { en: 'This moment', zh: '此刻' },
  momentNowLabel: { en: 'Now', zh: '此刻' },
  fourPillarsHeading: { en: 'Four Pillars', zh: '四柱' },
  fourPillarsNowTitle: { en: 'Four Pillars now', zh: '此刻四柱' },
  dayPillarNayinLabel: { en: 'Day pillar Nayin', zh: '日柱纳音' },
  previousSolarTermLabel: { en: 'Previous term', zh: '上一节气' },
  nextSolarTermLabel: { en: 'Next term', zh: '下一节气' },
  momentMoonPhaseLabel: { en: 'Moon phase', zh: '月相' },
  timeAndPlaceTitle: { en: 'Time and place', zh: '时空' },
  dayHourCaption: {
    args: { dayText: 'text', hourText: 'text' },
    en: 'Day {dayText} · Hour {hourText}',
    zh: '{dayText}日 · {hourText}时',
  },

  // You
  castYouLabel: { en: 'You', zh: '与你', note: 'Label before the reader’s own sign' },
  natalYouSummary: {
    args: { natalSummary: 'text', zodiacAnimal: 'text' },
    en: 'You: {natalSummary}, {zodiacAnimal} year',
    zh: '与你：{natalSummary}，属{zodiacAnimal}',
  },
  natalPageOpenHint: { en: 'Opens your natal page', zh: '打开本命' },
  natalFormOpenHint: { en: 'Opens the natal form', zh: '填写本命' },
  aboutYouTitle: { en: 'About you', zh: '关于你' },

  homeOpenTodaysCard: { en: 'Open today’s card', zh: '看今天的签' },

  // Recent cards
  recentCardsTitle: { en: 'Recent cards', zh: '最近的签' },
  cardsInAll: {
    args: { count: 'int' },
    en: '{count, plural, one{1 in all} other{{count} in all}}',
    zh: '共 {count}',
  },
  noCardsYet: { en: 'No cards yet', zh: '还没有签' },
  daybookLink: { en: 'To the Daybook →', zh: '去签架 →' },
} as const satisfies Messages;
