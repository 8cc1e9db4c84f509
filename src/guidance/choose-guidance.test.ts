/*
 * Checks which rule wins for a given situation, and which method, modifiers and target come with
 * it. The cases start from one plain context at noon without a card and change only the parts they
 * are about, then run through chooseGuidance with the built-in rules. They depend on the order and
 * limits of those rules, so a change there can move an expected id here.
 */
import { expect, test } from 'vitest';
import { chooseGuidance } from './choose-guidance.ts';
import type { GuidanceContext, GuidanceHistory, TodaySign } from './guidance-context.ts';
import { noRuleStats } from './guidance-prefs.ts';
import { builtinGuidanceRules } from './guidance-rules.ts';

const todayKey = '2026-03-25';

const history: GuidanceHistory = {
  today: undefined,
  castsToday: 0,
  totalSigns: 0,
  hasSeveralDays: false,
  hasQuestion: false,
  knowsSigns: false,
  dailyDrawnToday: false,
  lastCastDate: undefined,
  daysSinceLastCast: undefined,
};

/**
 * By itself this context leads to R5, the rule that asks for no more than a day without a card. A
 * case that expects R5 therefore shows that a more particular rule has stood back.
 */
const plain: GuidanceContext = {
  history,
  terms: {
    termToday: undefined,
    termTimeToday: undefined,
    nextTerm: undefined,
    daysToNextTerm: undefined,
  },
  enabled: true,
  minuteOfDay: 12 * 60,
  firstRun: false,
  methodChosenToday: undefined,
  dismissedToday: new Set(),
  r3DismissedRecently: false,
  shownToday: new Set(),
  shownThisRun: new Set(),
  natalPresent: false,
  natalSavedDay: undefined,
  nineStar: undefined,
  lifetimeStats: new Map(),
  lastInviteGroupDay: undefined,
  rememberedPick: undefined,
  todayKey,
};

const ruleOf = (context: Partial<GuidanceContext>) =>
  chooseGuidance({ ...plain, ...context }, builtinGuidanceRules).rule;

/**
 * The cast allows the sign itself to be left out, since the rules read only the counts and the two
 * flags.
 */
const today = (done: number, more: Partial<TodaySign> = {}): Partial<GuidanceHistory> => ({
  castsToday: 1,
  today: { done, total: 3, hasNote: false, hasPhoto: false, ...more } as TodaySign,
});
/**
 * Merges into the base history. Spreading a bare history part into the context would replace the
 * whole history and lose its other fields.
 */
const withHistory = (part: Partial<GuidanceHistory>, more: Partial<GuidanceContext> = {}) => ({
  history: { ...history, ...part },
  ...more,
});
const night = { minuteOfDay: 20 * 60 };
/**
 * Meets what R14 asks of the history, while hasQuestion keeps R13 from holding.
 */
const regular = { totalSigns: 3, hasSeveralDays: true, hasQuestion: true, knowsSigns: true };
const hasTerm = { terms: { ...plain.terms, termToday: '春分', termTimeToday: '22:46' } };
/**
 * Sets only R14's own record and not the day of the last invitation of the group. A refusal then
 * comes from R14's own limits: its wait after 2026-03-23, or its allowance of three with the last
 * showing long past.
 */
const invited = (shown: number, lastShownDay: string) =>
  new Map([['R14', { ...noRuleStats, shown, lastShownDay }]]);

test.each<[string, Partial<GuidanceContext>, string]>([
  ['the very first start', { firstRun: true }, 'R1'],
  ['a term begins', hasTerm, 'R2'],
  ['a fortnight away', withHistory({ daysSinceLastCast: 14 }), 'R3'],
  ['a day less', withHistory({ daysSinceLastCast: 13 }), 'R5'],
  ['early morning', { minuteOfDay: 6 * 60 }, 'R4'],
  ['noon', {}, 'R5'],
  ['evening', night, 'R6'],
  ['a card today', withHistory(today(0)), 'R7'],
  ['one thing done', withHistory(today(1)), 'R8'],
  ['all done', withHistory(today(3)), 'R12'],
  ['two cards', withHistory({ ...today(0), castsToday: 2 }), 'R11'],
  ['an evening with a card', withHistory(today(0), night), 'R9'],
  ['and a note', withHistory(today(0, { hasNote: true }), night), 'R10'],
  ['a regular without a birth', withHistory(regular), 'R14'],
  ['who never asked anything', withHistory({ knowsSigns: true }), 'R13'],
  ['a new birth', { natalPresent: true, natalSavedDay: todayKey }, 'R15'],
  ['a birth of last week', { natalPresent: true, natalSavedDay: '2026-03-18' }, 'R5'],
  ['hints switched off', { firstRun: true, enabled: false }, 'R0'],
  // Not the next one that fits.
  ['sent away', { ...hasTerm, dismissedToday: new Set(['R2']) }, 'R0'],
  ['a third hint of a day', { ...night, shownToday: new Set(['R2', 'R4']) }, 'R0'],
  ['invited yesterday', withHistory(regular, { lastInviteGroupDay: '2026-03-24' }), 'R5'],
  ['asked two days ago', withHistory(regular, { lifetimeStats: invited(1, '2026-03-23') }), 'R5'],
  ['asked three times', withHistory(regular, { lifetimeStats: invited(3, '2026-01-01') }), 'R5'],
  [
    'the invitation of this day',
    withHistory(regular, {
      lifetimeStats: invited(3, todayKey),
      lastInviteGroupDay: todayKey,
      rememberedPick: 'R14',
    }),
    'R14',
  ],
])('%s', (_, context, rule) => {
  expect(ruleOf(context)).toBe(rule);
});

test('a term day begins with the daily draw', () => {
  // On the same term day R2 takes its method from the dawn entry at 6:00 and from its usual entry
  // at 10:00.
  const methodAt = (hour: number) =>
    chooseGuidance({ ...plain, ...hasTerm, minuteOfDay: 60 * hour }, builtinGuidanceRules).method;
  expect([methodAt(6), methodAt(10)]).toEqual(['daily', 'time']);
});

test('the day before a term says so', () => {
  const terms = { ...plain.terms, nextTerm: '清明', daysToNextTerm: 1 };
  // Knowing signs turns the rule from R5 to R13, and R13 is one that excludes M1. The term is
  // equally near in both cases.
  const modifiersOf = (context: Partial<GuidanceContext>) =>
    chooseGuidance({ ...plain, terms, ...context }, builtinGuidanceRules).modifiers;
  expect(modifiersOf({})).toEqual(['M1']);
  expect(modifiersOf(withHistory({ knowsSigns: true }))).toEqual([]);
});

test('a hint that speaks of the back of today’s card leads there', () => {
  const targetOf = (part: Partial<GuidanceHistory>) =>
    chooseGuidance({ ...plain, ...withHistory(part) }, builtinGuidanceRules).target;
  // Nothing done gives R7 and all done gives R12, which both lead to the back of the card. With a
  // photo R12 leads nowhere.
  const cards = [today(0), today(3), today(3, { hasPhoto: true })];
  expect(cards.map(targetOf)).toEqual(['signBack', 'signBack', 'none']);
});
