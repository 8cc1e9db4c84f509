/*
 * Turns a snapshot of the user's situation into the next hint, keeping no state of its own. The
 * first rule in the configured order that is switched on and whose test holds is picked; a
 * dismissal or the daily cap can then turn it into the plain R0. Method, modifiers and target are
 * worked out from the final rule. The invitations R13, R14 and R15 also pass through a common
 * check of how often and how recently they came, so the caller must record showings and dismissals
 * for the next snapshot.
 */
import { bucketAt } from '#almanac/picks/day-facts.ts';
import type { GuidanceContext } from './guidance-context.ts';
import { noRuleStats } from './guidance-prefs.ts';
import type { GuidanceRules } from './guidance-rules.ts';
import { daysBetweenIsoDates } from './iso-days.ts';

export type GuidanceAction = 'cast' | 'openSign' | 'writeNote';
/** Where a tap on the hint leads. */
export type GuidanceTarget =
  'none' | 'textQuestion' | 'natalView' | 'natalEdit' | 'signs' | 'signBack';

/** What the home screen says next, before it has words. */
export interface GuidanceChoice {
  /** "R0" is the plain hint. */
  readonly rule: string;
  readonly modifiers: readonly string[];
  readonly action: GuidanceAction;
  /** The method of casting that it suggests. */
  readonly method?: string | undefined;
  readonly target: GuidanceTarget;
}

const targets: Readonly<Record<string, GuidanceTarget>> = {
  R6: 'textQuestion',
  R7: 'signBack',
  R11: 'signs',
  R12: 'signBack',
  R13: 'textQuestion',
  R14: 'natalEdit',
  R15: 'natalView',
};

function targetOf(rule: string, { history: { today } }: GuidanceContext): GuidanceTarget {
  // It says only that all is done then.
  const asksNothing = rule === 'R12' && today?.hasPhoto;
  // Rules without an entry in the table lead nowhere.
  return asksNothing ? 'none' : (targets[rule] ?? 'none');
}

/**
 * A rule that the map does not mention counts as switched on.
 */
const isOn = ({ enabled }: GuidanceRules, id: string): boolean => enabled.get(id) ?? true;

/** An invitation comes a few times at most, with days between, and stays for the day it came. */
function mayInvite(
  id: string,
  allowance: number,
  context: GuidanceContext,
  rules: GuidanceRules,
): boolean {
  const stats = context.lifetimeStats.get(id) ?? noRuleStats;
  // A day that was never recorded is infinitely long ago, so it passes each of the waits below.
  const daysSince = (day: string | undefined) =>
    day === undefined ? Number.POSITIVE_INFINITY : daysBetweenIsoDates(day, context.todayKey);
  if (stats.completed) return false;
  // R15 has a single chance: one showing or one dismissal ends it, whatever the allowance says.
  if (id === 'R15' && (stats.dismissed >= 1 || stats.shown >= 1)) return false;
  if (stats.dismissed >= 2 || context.dismissedToday.has(id)) return false;
  // Must come before the counts and waits below. The showing that made this the pick of the day
  // has already raised its count and set its last day to today, so R13 or R14 would otherwise
  // vanish at the next evaluation.
  if (context.rememberedPick === id) return true;
  // An allowance of 3 with a bonus of 1 permits four showings and refuses the fifth.
  if (stats.shown >= allowance + stats.reopenBonus) return false;
  if (daysSince(stats.lastShownDay) < rules.inviteSelfCooldownDays) return false;
  if (daysSince(stats.lastDismissedDay) < rules.inviteDismissCooldownDays) return false;
  // This one includes its last day.
  return id === 'R15' || daysSince(context.lastInviteGroupDay) > rules.inviteCooldownDays;
}

type Test = (context: GuidanceContext, rules: GuidanceRules) => boolean;

const isNight: Test = ({ minuteOfDay }, rules) => bucketAt(minuteOfDay, rules) === 'night';
const isDawn: Test = ({ minuteOfDay }, rules) => bucketAt(minuteOfDay, rules) === 'dawn';
const isUncast: Test = ({ history }) => !history.today;

/**
 * Checks the switch of R15 itself because R6 asks this test directly. Otherwise a switched-off R15
 * could still hold R6 back. A birth counts as new on the day it was saved and the day after.
 */
const mayMeetBirth: Test = (context, rules) =>
  isOn(rules, 'R15') &&
  isUncast(context, rules) &&
  context.natalPresent &&
  (context.natalSavedDay === undefined ||
    daysBetweenIsoDates(context.natalSavedDay, context.todayKey) < 2) &&
  mayInvite('R15', 1, context, rules);

/**
 * Invitations wait until nothing else is going on: no card today, not night, and no method chosen
 * for the day.
 */
const isIdle: Test = (context, rules) =>
  isUncast(context, rules) && !isNight(context, rules) && context.methodChosenToday === undefined;

/** When each rule holds, besides being switched on. */
const tests: Readonly<Record<string, Test>> = {
  R1: (context, rules) => isUncast(context, rules) && context.firstRun,
  R2: (context, rules) => isUncast(context, rules) && context.terms.termToday !== undefined,
  // Without any past cast the days count as -1, so someone who has never cast is not taken for one
  // who was away. If R3 is limited to once a day, a showing from an earlier run blocks it, but one
  // from this run does not, so the hint stays in place while the app is open.
  R3: (context, rules) =>
    isUncast(context, rules) &&
    (context.history.daysSinceLastCast ?? -1) >= rules.awayDays &&
    !context.r3DismissedRecently &&
    !(
      rules.oncePerDay.has('R3') &&
      context.shownToday.has('R3') &&
      !context.shownThisRun.has('R3')
    ),
  R4: (context, rules) =>
    isUncast(context, rules) && isDawn(context, rules) && !context.history.dailyDrawnToday,
  R5: isUncast,
  // Gives way to R15, so that a new birth can be met in the evening too.
  R6: (context, rules) =>
    isUncast(context, rules) && isNight(context, rules) && !mayMeetBirth(context, rules),
  R7: ({ history }) => history.today?.done === 0,
  // Holds for any card of today, so R7, R9, R10, R11 and R12 can win only if they stand before it
  // in the order.
  R8: ({ history }) => history.today !== undefined,
  R9: (context, rules) => isNight(context, rules) && context.history.today?.hasNote === false,
  R10: (context, rules) => isNight(context, rules) && context.history.today?.hasNote === true,
  R11: ({ history }) => history.today !== undefined && history.castsToday >= 2,
  // The check of the total keeps a card with nothing to do, 0 of 0, from counting as finished.
  R12: ({ history: { today } }) =>
    today !== undefined && today.total > 0 && today.done >= today.total,
  R13: (context, rules) =>
    isIdle(context, rules) &&
    !context.history.hasQuestion &&
    context.history.knowsSigns &&
    mayInvite('R13', 2, context, rules),
  R14: (context, rules) =>
    isIdle(context, rules) &&
    !context.natalPresent &&
    context.history.totalSigns > 2 &&
    context.history.hasSeveralDays &&
    mayInvite('R14', 3, context, rules),
  R15: mayMeetBirth,
};

function pickRule(context: GuidanceContext, rules: GuidanceRules): string {
  if (!context.enabled) return 'R0';
  // An id in the order that has no test is passed over.
  const picked = rules.order.find((id) => isOn(rules, id) && tests[id]?.(context, rules));
  // What was sent away makes room for the plain hint, not for the next one.
  if (picked === undefined || context.dismissedToday.has(picked)) return 'R0';
  const { variantRules, dailyVariantCap } = rules;
  const { shownToday } = context;
  // A rule already shown today does not use up the cap again. If R2 and R4 were shown, both are
  // capped rules and the cap is 2, a capped R6 becomes R0 while R4 may still return.
  if (!variantRules.has(picked) || shownToday.has(picked)) return picked;
  const others = [...shownToday].filter((id) => variantRules.has(id)).length;
  return others >= dailyVariantCap ? 'R0' : picked;
}

function methodFor(rule: string, context: GuidanceContext, rules: GuidanceRules) {
  // A method is suggested only while there is no card today and the user has not chosen one.
  if (!isUncast(context, rules) || context.methodChosenToday !== undefined) return undefined;
  const drawsAtDawn =
    rules.termDayPrefersDaily && isDawn(context, rules) && !context.history.dailyDrawnToday;
  return rules.methods.get(rule === 'R2' && drawsAtDawn ? 'R2Dawn' : rule);
}

function modifiersOf(rule: string, { terms }: GuidanceContext, rules: GuidanceRules) {
  // Missing days count as 0 and fail the lower bound, as does a term that falls on the day itself.
  const { nextTerm, daysToNextTerm = 0 } = terms;
  const isSoon =
    nextTerm !== undefined && daysToNextTerm >= 1 && daysToNextTerm <= rules.termAheadDays;
  // The configured order decides which modifiers survive when more fit than the maximum allows.
  return rules.modifierOrder
    .filter((id) => isSoon && isOn(rules, id) && !rules.exclude.get(id)?.has(rule))
    .slice(0, rules.modifierMax);
}

/** What the home screen says next, by the rules and nothing else. */
export function chooseGuidance(context: GuidanceContext, rules: GuidanceRules): GuidanceChoice {
  const rule = pickRule(context, rules);
  const action = context.history.today ? 'openSign' : 'cast';
  // The plain hint carries no modifiers, method or target, but its action still depends on whether
  // there is a card today.
  if (rule === 'R0') return { rule, modifiers: [], action, target: 'none' };
  return {
    rule,
    modifiers: modifiersOf(rule, context, rules),
    action: rule === 'R9' ? 'writeNote' : action,
    method: methodFor(rule, context, rules),
    target: targetOf(rule, context),
  };
}
