import type { Messages } from '../message.ts';

/** Seals: the term challenge and the seal calendar. */
export const seals = {
  // Pressing a seal
  sealPress: { en: 'Press the seal', zh: '落印' },
  sealLift: { en: 'Lift the seal', zh: '撤印' },
  sealProgressCount: {
    args: { sealedCount: 'int', sealTotal: 'int' },
    en: '{sealedCount} of {sealTotal} seals',
    zh: '已落 {sealedCount} / {sealTotal}',
  },
  sealsStampedCount: {
    args: { sealCount: 'int' },
    en: '{sealCount, plural, one{1 seal} other{{sealCount} seals}}',
    zh: '已落 {sealCount} 印',
  },

  // The challenge of a solar term
  fifteenDaysOfTerm: { args: { term: 'text' }, en: 'Fifteen days of {term}', zh: '{term}十五日' },
  sealTermRule: {
    args: { term: 'text' },
    en: 'Nine seals, at least one in each pentad, for the {term} seal.',
    zh: '三候每候至少一印，累计九印，得一枚{term}印。',
  },
  termBeginsTodaySentence: {
    args: { time: 'text', termName: 'text' },
    en: '{termName} · today at {time}',
    zh: '今日 {time} 交{termName}',
  },
  termFifteenDaysPassed: {
    args: { termName: 'text' },
    en: 'The fifteen days of {termName} have passed',
    zh: '{termName}十五日已过',
  },
  sealCompletedNotice: {
    args: { sealSubject: 'text' },
    en: 'Seal set: {sealSubject}',
    zh: '{sealSubject}印已成',
  },

  // The calendar
  sealRecordTitle: { en: 'Seal record', zh: '印记' },
  sealCalendarCommemorative: { en: 'Commemorative seals', zh: '纪念印' },
  sealCalendarSealOfYear: {
    args: { name: 'text', nameAlt: 'text', year: 'text', yearAlt: 'text' },
    en: '{nameAlt} seal, {yearAlt}',
    zh: '{name}印，{year}年',
  },
  sealCalendarPentadCount: {
    args: { pentad: 'text', name: 'text', seals: 'int' },
    en: '{pentad} pentad, {name}: {seals, plural, one{1 seal} other{{seals} seals}}',
    zh: '{pentad} {name}，已落 {seals} 印',
  },
  sealDayStatus: {
    args: { dayLabel: 'text', sealed: 'text' },
    en: '{dayLabel} · {sealed, select, yes{Sealed} other{Unsealed}}',
    zh: '{dayLabel} · {sealed, select, yes{已落印} other{未落印}}',
  },
  countdownDaysTo: {
    args: { target: 'text', daysText: 'text', days: 'int' },
    en: '{days, plural, one{1 day to {target}} other{{days} days to {target}}}',
    zh: '距{target}{daysText}日',
  },
} as const satisfies Messages;
