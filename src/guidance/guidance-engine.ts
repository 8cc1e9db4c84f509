/*
 * Gathers stored preferences, kept signs, solar terms, the clock and natal data into one context
 * and has the rules choose a hint from it. The caller evaluates, shows the result and reports back
 * what was seen, tapped, dismissed or completed; those reports shape the next context. Most of
 * this memory lies in the preferences, while the pick of the day and the hints shown in this run
 * live in the engine. For that reason one engine is shared for each settings object.
 */
import { dayKeyForSettings, dayStamp, homeTimeZoneOf } from '#calendar/day-keys.ts';
import { gregorianDateText } from '#calendar/gregorian.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import { readingsFingerprint } from '#services/readings-fingerprint.ts';
import { bumpSharedRevision } from '#services/revisions.ts';
import type { AppServices } from '#services/services.ts';
import { chooseGuidance, type GuidanceChoice } from './choose-guidance.ts';
import type { GuidanceContext, GuidanceHistory, TermDayFacts } from './guidance-context.ts';
import { GuidancePrefs } from './guidance-prefs.ts';
import { builtinGuidanceRules } from './guidance-rules.ts';
import { addDaysToIsoDate, daysBetweenIsoDates } from './iso-days.ts';
import { methodChoiceForDay } from './method-choice.ts';
import { signHistoryAt } from './sign-history.ts';
import { termDayFacts } from './term-day-facts.ts';

export type GuidanceServices = Pick<AppServices, 'readings' | 'settings' | 'natal' | 'platform'> &
  Partial<Pick<AppServices, 'touchpoints'>>;

/** What the home screen says, and what it was made from. */
export interface Guidance {
  readonly choice: GuidanceChoice;
  readonly context: GuidanceContext;
}

/** Whether both read the same. */
export function isSameGuidance(a: Guidance, b: Guidance): boolean {
  // Parts are compared by identity. This works for history and terms because the engine returns
  // the same objects while their keys are unchanged, whereas modifiers are a fresh array each time
  // and must be joined first. The target need not be listed, as it follows from the rule and the
  // history.
  const madeOf = ({ choice: { rule, modifiers, action, method }, context }: Guidance) => [
    ...[rule, modifiers.join(), action, method],
    ...[context.history, context.terms, context.nineStar, context.methodChosenToday],
  ];
  const others = madeOf(b);
  return madeOf(a).every((part, place) => part === others[place]);
}

/** Chooses the home screen's hints, and remembers what became of them. */
export class GuidanceEngine {
  readonly #services: GuidanceServices;
  readonly #prefs: GuidancePrefs;
  /**
   * Rules and modifiers seen since the start, by day key. R3 needs this to tell a showing of this
   * run from one of an earlier run on the same day.
   */
  readonly #shownThisRun = new Map<string, Set<string>>();
  readonly #isFirstRun: boolean;
  /** The invitation that stays for its day. */
  #pick: { readonly day: string; readonly rule: string } | undefined;
  /** What passes with the records and the day, but not with the minutes. */
  readonly #history = keptWhile<GuidanceHistory>();
  readonly #terms = keptWhile<TermDayFacts>();

  constructor(services: GuidanceServices) {
    this.#services = services;
    this.#prefs = new GuidancePrefs(services.settings);
    // Asked once and kept, because recording the opening also stores it: a second call would no
    // longer report a first run.
    this.#isFirstRun = this.#prefs.recordOpen(services.platform.clock.now()).isFirst;
    services.natal.listen(() => this.#onNatalChanged());
  }

  get #nowMs(): number {
    return this.#services.platform.clock.now();
  }

  /**
   * The day by the user's settings. Stored days and the context's todayKey both come from here, so
   * they can be compared with each other.
   */
  #dayAt(instantMs: number): string {
    const { settings, platform } = this.#services;
    return dayKeyForSettings(settings, instantMs, platform.zone);
  }

  #contextAt(nowMs: number): GuidanceContext {
    const { settings, platform, natal, readings } = this.#services;
    const { zone } = platform;
    const prefs = this.#prefs;
    const todayKey = this.#dayAt(nowMs);
    const zoneId = homeTimeZoneOf(settings, zone);
    // The history is read again only when the records or the day change, not at each evaluation.
    const historyKey = `${readingsFingerprint(readings)} ${dayStamp(settings, nowMs, zone)}`;
    const history = this.#history(historyKey, () =>
      signHistoryAt(nowMs, readings.current, settings, zone),
    );
    const clock = new ZoneClock(zoneId, zone);
    const now = clock.toLocal(nowMs);
    const r3Day = prefs.dayOf('r3DismissedDay');
    // Zero stands for no dismissal as well as for one made today. The range below starts at 1,
    // since today's dismissal is already among dismissedToday. With a cooldown of 3 days, days 1
    // and 2 would count as recent.
    const r3Days = r3Day === undefined ? 0 : daysBetweenIsoDates(r3Day, todayKey);
    // The first run ends for the rules as soon as one sign is kept. A pick left over from another
    // day is passed on as none.
    return {
      history,
      terms: this.#terms(`${gregorianDateText(now)} ${zoneId}`, () => termDayFacts(nowMs, clock)),
      enabled: settings.switches.guidance.isOn,
      minuteOfDay: 60 * now.hour + now.minute,
      firstRun: this.#isFirstRun && history.totalSigns === 0,
      methodChosenToday: methodChoiceForDay(settings, nowMs, zone),
      dismissedToday: prefs.rulesOn('dismissals', todayKey),
      r3DismissedRecently: r3Days >= 1 && r3Days < builtinGuidanceRules.r3DismissCooldownDays,
      shownToday: prefs.rulesOn('impressions', todayKey),
      shownThisRun: this.#shownThisRun.get(todayKey) ?? new Set(),
      natalPresent: natal.entry !== undefined,
      natalSavedDay: natal.entry && this.#dayAt(natal.entry.updatedAt),
      nineStar: natal.chart?.nineStarName,
      lifetimeStats: prefs.lifetimeStats,
      lastInviteGroupDay: prefs.dayOf('lastInviteGroupDay'),
      rememberedPick: this.#pick?.day === todayKey ? this.#pick.rule : undefined,
      todayKey,
    };
  }

  /**
   * More than a query: it may drop the pick of the day and grant invitations a further showing. It
   * does not count the hint as shown, which is left to recordImpression.
   */
  evaluate(nowMs = this.#nowMs): Guidance {
    const context = this.#contextAt(nowMs);
    const choice = chooseGuidance(context, builtinGuidanceRules);
    // Once another rule wins, the pick is given up and must pass the usual limits to come back.
    // This also clears a pick from an earlier day.
    if (context.rememberedPick !== choice.rule) this.forgetPick();
    this.#noteReopen(context, choice);
    return { choice, context };
  }

  /** Each long absence lets the invitations come once more. */
  #noteReopen(context: GuidanceContext, { rule }: GuidanceChoice): void {
    const { lastInviteGroupDay, todayKey } = context;
    const away = context.history.daysSinceLastCast ?? -1;
    const { awayReopenDays } = builtinGuidanceRules;
    if (rule !== 'R3' || away < awayReopenDays) return;
    // An invitation shown within the same span puts the bonus off; a later evaluation may still
    // grant it.
    if (lastInviteGroupDay && daysBetweenIsoDates(lastInviteGroupDay, todayKey) < awayReopenDays)
      return;
    // The day of the last cast identifies the absence. On 2026-03-25 after 30 days it is
    // 2026-02-23, and a day later, after 31 days, it is the same, so repeated evaluations grant
    // only one bonus.
    const lastCastDay = addDaysToIsoDate(todayKey, -away);
    if (this.#prefs.dayOf('reopenReturnDay') === lastCastDay) return;
    this.#prefs.setDay('reopenReturnDay', lastCastDay);
    // An invitation dismissed twice gets no bonus, since the rules refuse it from then on anyway.
    for (const invitation of ['R13', 'R14'])
      this.#prefs.changeStats(invitation, ({ dismissed, reopenBonus }) =>
        dismissed < 2 ? { reopenBonus: reopenBonus + 1 } : {},
      );
  }

  /** The hint was seen; with `isHidden` something else stood in its place. */
  recordImpression({ rule, modifiers }: GuidanceChoice, { isHidden = false } = {}): void {
    const isInvitation = builtinGuidanceRules.inviteRules.has(rule);
    // An invitation that nobody saw must not use up its allowance. Other hints are recorded even
    // when hidden.
    if (isInvitation && isHidden) return;
    const atMs = this.#nowMs;
    const dayKey = this.#dayAt(atMs);
    const parts = [rule, ...modifiers];
    // Makes a new set instead of adding to the old one, which contexts already handed out may
    // still hold.
    this.#shownThisRun.set(dayKey, new Set([...(this.#shownThisRun.get(dayKey) ?? []), ...parts]));
    this.#prefs.addRules('impressions', dayKey, parts);
    // The pick lets an invitation outlast the count it raises here. R6 is no invitation, yet it
    // sets the group's day too, so that R13 and R14 keep their distance from it.
    if (isInvitation) {
      this.#pick = { day: dayKey, rule };
      this.#noteInviteShown(rule, dayKey);
    } else if (rule === 'R6') this.#prefs.setDay('lastInviteGroupDay', dayKey);
    this.#log('impression', rule, modifiers.join('+'));
  }

  /** A showing counts once a day. */
  #noteInviteShown(rule: string, day: string): void {
    // Without this check, showing the same invitation repeatedly in one day would use up its whole
    // allowance.
    if (this.#prefs.lifetimeStats.get(rule)?.lastShownDay === day) return;
    this.#prefs.changeStats(rule, ({ shown }) => ({ shown: shown + 1, lastShownDay: day }));
    this.#prefs.setDay('lastInviteGroupDay', day);
    this.#services.touchpoints?.service.markGuidanceDay();
  }

  recordDismiss(rule: string): void {
    // The plain hint cannot be sent away.
    if (rule === '' || rule === 'R0') return;
    const day = this.#dayAt(this.#nowMs);
    this.#forget(rule);
    this.#prefs.addRules('dismissals', day, [rule]);
    if (rule === 'R3') this.#prefs.setDay('r3DismissedDay', day);
    if (builtinGuidanceRules.inviteRules.has(rule)) {
      // A dismissal implies a showing, so one is counted if today's was not recorded yet.
      this.#noteInviteShown(rule, day);
      // One dismissal ends R15 for good; R13 and R14 bear a first one and end with the second.
      this.#prefs.changeStats(rule, ({ dismissed, completed }) => ({
        dismissed: dismissed + 1,
        lastDismissedDay: day,
        completed: completed || rule === 'R15',
      }));
    }
    this.#log('dismiss', rule);
  }

  /**
   * A tap frees the place of the day but changes neither the counts nor the dismissals.
   */
  recordTap(rule: string): void {
    this.#forget(rule);
    this.#log('tap', rule);
  }

  recordComplete(rule: string): void {
    this.#forget(rule);
    this.#prefs.markCompleted(rule);
    this.#log('complete', rule);
  }

  /** The invitation of the day makes room for another one. */
  forgetPick(): void {
    this.#pick = undefined;
  }

  #forget(rule: string): void {
    // Leaves the pick alone if it belongs to another rule.
    if (this.#pick?.rule === rule) this.forgetPick();
  }

  #log(event: 'impression' | 'tap' | 'complete' | 'dismiss', ruleId: string, variant = ''): void {
    const atMs = this.#nowMs;
    const dayKey = this.#dayAt(atMs);
    this.#prefs.appendEvent({ dayKey, ruleId, variant, event, source: `card_${ruleId}`, atMs });
  }

  #onNatalChanged(): void {
    // Any stored birth fulfils R14, whether or not the user came to it through the hint.
    if (this.#services.natal.entry) this.#prefs.markCompleted('R14');
    this.#forget('R14');
    bumpSharedRevision();
  }
}

/** Makes a value once and keeps it as long as its key stays the same. */
function keptWhile<Value>(): (key: string, make: () => Value) => Value {
  // Holds a single value, so going back to an earlier key makes it anew.
  let kept: { readonly key: string; readonly value: Value } | undefined;
  return (key, make) => {
    // Key and value are replaced together, and only after make has returned. If it throws, the
    // former pair stays.
    if (kept?.key !== key) kept = { key, value: make() };
    return kept.value;
  };
}

/**
 * Keyed weakly by the settings object, so an engine can be collected together with its settings.
 */
const engines = new WeakMap<AppServices['settings'], GuidanceEngine>();

/** The one engine of a run of the app. */
export function guidanceOf(services: GuidanceServices): GuidanceEngine {
  // A new engine is built only if there is none yet, since its constructor records an opening of
  // the app and starts listening for natal changes.
  const engine = engines.get(services.settings) ?? new GuidanceEngine(services);
  engines.set(services.settings, engine);
  return engine;
}
