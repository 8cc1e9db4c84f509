import type { Messages } from '../message.ts';

/** Casting a sign: the methods and what they ask for. */
export const casting = {
  // Names of the methods
  castMethodTime: {
    en: 'Moment',
    zh: '此刻',
    room: 'method',
    note: 'Way to cast: from the present moment',
  },
  castMethodText: {
    en: 'Question',
    zh: '写问',
    room: 'method',
    note: 'Way to cast: from a written question',
  },
  castMethodDial: {
    en: 'Turn',
    zh: '转盘',
    room: 'method',
    note: 'Way to cast: by turning a dial; a noun or a verb',
  },
  castMethodDaily: {
    en: 'Daily',
    zh: '晨签',
    room: 'method',
    note: 'Way to cast: the one card of the day',
  },
  castMethodCoins: {
    en: 'Coins',
    zh: '铜钱',
    room: 'method',
    note: 'Way to cast: by tossing three coins',
  },
  castMethodObserved: {
    en: 'Observed',
    zh: '端物',
    room: 'method',
    note: 'Way to cast: from something seen, and its direction',
  },
  castMethodNumbers: {
    en: 'Numbers',
    zh: '报数',
    room: 'method',
    note: 'Way to cast: from numbers that come to mind',
  },

  // Casting
  castCardAction: { en: 'Cast', zh: '起签', note: 'Button, a verb: cast a card' },
  castACard: { en: 'Cast a card', zh: '起一支签' },
  castByMethod: { args: { method: 'text' }, en: 'Method: {method}', zh: '{method}起卦' },
  castFailedRetry: { en: 'Couldn’t cast. Try again later.', zh: '未能起签，稍后重试' },
  dateOutOfRange: { en: 'This date is out of range.', zh: '所选日期超出历法范围' },

  // Moment
  castFromThisMoment: { en: 'Cast from this moment and from you', zh: '以此刻与你立局' },
  castFromChosenHour: { en: 'Cast from the chosen hour and from you', zh: '以所择时辰与你立局' },
  chooseAnotherHour: { en: 'Another hour', zh: '另择时辰' },
  pickerTimeLabel: { en: 'Time', zh: '时刻' },
  nearHourBoundaryBadge: { en: 'Near the boundary', zh: '近交界' },
  hourNearBoundaryShort: { en: 'Near boundary', zh: '近交界' },
  hourPillarByClock: {
    en: 'Hour pillar by clock time · Phone time zone',
    zh: '时柱按钟表时 · 手机时区',
  },
  hourPillarBySolarCity: {
    en: 'Hour pillar by apparent solar time · Place from the chosen city',
    zh: '时柱按真太阳时 · 所在地按所选城市',
  },
  hourPillarBySolarDevice: {
    en: 'Hour pillar by apparent solar time · Place from location',
    zh: '时柱按真太阳时 · 所在地来自定位',
  },
  hourPillarByChosenHour: { en: 'Hour pillar from the chosen hour', zh: '时柱按所择时辰' },
  dayTurnsAtMidnight: { en: 'Day turns at 00:00', zh: '00:00 换日' },
  dayTurnsAtZiHour: { en: 'Day turns at 23:00, start of the Zǐ hour', zh: '23:00 子初换日' },
  clockTimeLabel: { args: { time: 'text' }, en: 'Clock {time}', zh: '钟表 {time}' },
  byClockNote: { args: { time: 'text' }, en: 'By clock: {time}', zh: '原按钟表为{time}' },

  // Choosing another hour
  pickerDateLabel: { en: 'Date', zh: '日期' },
  pickerMonthLabel: {
    args: { month: 'text' },
    en: '{month, select, 1{January} 2{February} 3{March} 4{April} 5{May} 6{June} 7{July} 8{August} 9{September} 10{October} 11{November} 12{December} other{{month}}}',
    zh: '{month}月',
  },
  pickerNowLabel: { en: 'Now', zh: '现在' },
  pickerDone: { en: 'Done', zh: '完成' },

  // Question
  questionWritePrompt: { en: 'Write your question', zh: '写下要问的事' },
  questionMindHint: { en: 'Write a line about what’s on your mind.', zh: '写一句心里的事。' },
  exampleQuestionPrefix: { en: 'For example: ', zh: '比如：' },
  exampleQuestionReachOut: { en: 'Should I reach out to him first?', zh: '我要不要主动联系他？' },
  exampleQuestionPurchase: { en: 'Is now the time to buy this?', zh: '现在适合买这个东西吗？' },
  exampleQuestionWeekGoal: {
    en: 'What do I want to finish this week?',
    zh: '这周想把哪件事做完？',
  },
  exampleQuestionInterview: {
    en: 'How should I prepare for tomorrow’s interview?',
    zh: '明天的面试，该怎么准备？',
  },
  exampleQuestionChangeJobs: { en: 'Should I change jobs?', zh: '要不要换一份工作？' },
  exampleQuestionTripTiming: {
    en: 'Is the end of the month right for this trip?',
    zh: '这次旅行定在月底合适吗？',
  },

  // Scene, company and situation
  sceneFieldLabel: { en: 'Scene', zh: '场景' },
  sceneParentChild: { en: 'Parent and child', zh: '亲子' },
  sceneOutings: { en: 'Outings', zh: '出游' },
  sceneBooks: { en: 'Books', zh: '学习', note: 'What the question is about: learning, reading' },
  sceneWork: { en: 'Work', zh: '工作' },
  sceneDaily: { en: 'Daily', zh: '日常', note: 'What the question is about: everyday life' },
  sceneReviewLabel: { en: 'Review', zh: '复盘', note: 'What the question is about: looking back' },
  sceneCreateLabel: { en: 'Creation', zh: '创作' },
  sceneChatLabel: { en: 'Conversation', zh: '沟通' },
  companionTitle: { en: 'With', zh: '同伴', note: 'Label: with whom' },
  companionAlone: { en: 'Alone', zh: '一人' },
  companionTwo: { en: 'The two of us', zh: '两人' },
  companionFamily: { en: 'Family', zh: '家人' },
  companionFriends: { en: 'Friends', zh: '朋友' },
  companionColleagues: { en: 'Colleagues', zh: '同事' },
  situationGoodStart: { en: 'A good start to the day', zh: '今天想有个好开头' },
  situationGoingOut: {
    en: 'Heading out for a walk and a change of scene',
    zh: '想出门走走，换个方向',
  },
  situationWithChildren: {
    en: 'Time with your children on an outing',
    zh: '带孩子出门，想好好陪伴',
  },
  situationUndecided: { en: 'Clarify an uncertain decision', zh: '拿不定主意，想理清头绪' },
  situationBeforeMessage: {
    en: 'Before an important message or a meeting',
    zh: '准备发一条重要消息或见一个人',
  },
  situationHardToFocus: { en: 'Difficulty focusing on learning', zh: '想学点东西但难以专注' },
  situationNeedIdeas: { en: 'Short on ideas, looking for a spark', zh: '缺少灵感，想找点新意' },
  situationDayDone: { en: 'The day is done; keep something of it', zh: '一天结束了，沉淀一点东西' },

  // Dial
  dialHoldTurnHint: { en: 'Hold the dial and turn it clockwise', zh: '按住盘面顺时针转' },
  dialOuterRingHint: {
    en: 'At one and a half turns, the outer ring lights',
    zh: '转满一圈半，外圈全亮',
  },
  dialReleaseHint: { en: 'Release the dial to cast where it stops', zh: '松手，盘停处落签' },

  // Daily card
  dailyCardOnePerDay: { en: 'One card a day', zh: '一日一签' },
  dailyCardBasisNote: {
    en: 'Today’s date, your home time zone, and you determine today’s Image',
    zh: '以今天的日期、家乡时区与你，定下今日之象',
  },
  dailyCardRecentTitle: { en: 'Recent Daily cards', zh: '最近的晨签' },
  dailyCardOpenToday: { en: 'Open today’s Daily card', zh: '打开今日晨签' },

  // Coins
  coinsSixTossesHint: {
    en: 'Six tosses · the hexagram builds upward',
    zh: '摇六次 · 自下而上成卦',
  },
  coinShakeHint: {
    en: 'Hold your phone and shake it a few times; stop, and the coins fall',
    zh: '握住手机上下摇几下，停住即落',
  },
  castShakeToTossCoins: { en: 'Shake to toss coins', zh: '摇动手机掷钱' },
  coinsStartTossing: { en: 'Start tossing', zh: '开始摇' },
  coinTossLinePrompt: {
    args: { lineNumeral: 'text', lineNumber: 'int' },
    en: 'Toss for line {lineNumber}',
    zh: '摇第{lineNumeral}爻',
  },
  coinsKeepTossing: { en: 'Keep tossing', zh: '继续摇' },
  coinsTossAgain: { en: 'Toss again', zh: '再摇一次' },
  coinsLinesCast: {
    args: { countText: 'text', count: 'int' },
    en: '{count, plural, one{1 line cast} other{{count} lines cast}}',
    zh: '已摇{countText}爻',
  },
  coinsSixLinesCast: {
    args: { hexagramName: 'text' },
    en: 'Six lines cast · {hexagramName}',
    zh: '六爻已成 · {hexagramName}',
  },
  coinLineThrown: {
    args: { lineName: 'text', line: 'text' },
    en: '{lineName}: {line, select, 6{broken, changing} 7{whole} 8{broken} other{whole, changing}}',
    zh: '{lineName}：{line, select, 6{阴，动} 7{阳} 8{阴} other{阳，动}}',
  },
  coinsFormHexagram: { en: 'Form the hexagram', zh: '成卦' },

  // Numbers to name
  numbersPrompt: { en: 'Name three numbers', zh: '随口报三个数' },
  upperTrigramShort: { en: 'Upper', zh: '上卦' },
  lowerTrigramShort: { en: 'Lower', zh: '下卦' },
  lowerTrigramNamed: {
    args: { trigramName: 'text' },
    en: 'Lower {trigramName}',
    zh: '下卦{trigramName}',
  },
  movingLineLabel: { en: 'Changing', zh: '动爻', note: 'Label above the changing line' },
  hexagramLineLabel: {
    args: { lineTitle: 'text', lineNumber: 'int' },
    en: 'Line {lineNumber}',
    zh: '{lineTitle}爻',
  },
  eraseAction: { en: 'Erase', zh: '擦去', note: 'Button: takes the last coin line away' },
  stepNextAction: { en: 'Next', zh: '下一个', note: 'Button: on to the next field' },

  // Observed
  observePrompt: { en: 'Choose what first draws your attention', zh: '选择最先注意到的事物' },
  observedObjectUpperTrigram: { en: 'Object · Upper trigram', zh: '物象 · 上卦' },
  observedDirectionLowerTrigram: { en: 'Direction · Lower trigram', zh: '方位 · 下卦' },
  observationObject: { en: 'Object', zh: '物象', note: 'Label: the thing that was seen' },
  compassDirection: { en: 'Direction', zh: '方位' },
  observedThingsQian: { en: 'Sky, circles, metal, clocks', zh: '天空、圆形、金属、钟表' },
  observedThingsDui: {
    en: 'Lakes, ponds, still water, chipped vessels',
    zh: '湖、池塘、静水、有缺口的器物',
  },
  observedThingsLi: { en: 'Fire, lamps, the sun, screens', zh: '火、灯、太阳、屏幕' },
  observedThingsZhen: {
    en: 'Thunder, trees and bamboo, moving vehicles',
    zh: '雷声、树木竹子、行驶的车',
  },
  observedThingsXun: {
    en: 'Wind, grass, cord and thread, long things',
    zh: '风、草、绳线、长条形的东西',
  },
  observedThingsKan: { en: 'Rivers, rain, flowing water', zh: '河、雨、流动的水' },
  observedThingsGen: { en: 'Mountains, stones, walls, gates', zh: '山、石头、墙、门' },
  observedThingsKun: {
    en: 'Earth, cloth, pottery, square things',
    zh: '土地、布、陶器、方形的东西',
  },
} as const satisfies Messages;
