/*
 * Keeps the memory of the hints as text in the app's preferences store: rules shown and dismissed
 * by day, lifetime counts, single marked days, an event log and the times of opening. Each read
 * parses the stored text again and falls back to empty values where it does not fit, so no copy is
 * held here. Changes read the present state, merge into it and write the whole entry back. Day
 * lists and events are trimmed as new ones are added.
 */
import {
  integerOf,
  type JsonObject,
  objectIn,
  objectInText,
  objectsInText,
  textOf,
} from '#base/json.ts';
import { instantText } from '#calendar/instant-text.ts';
import { type PreferencesStore, textIn } from '#platform/preferences.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';
import { daysBetweenIsoDates } from './iso-days.ts';

/** How often a hint was shown and sent away, over all days. */
export interface GuidanceRuleStats {
  readonly shown: number;
  readonly dismissed: number;
  readonly lastShownDay?: string | undefined;
  readonly lastDismissedDay?: string | undefined;
  /** It has reached its goal, and never comes again. */
  readonly completed: boolean;
  /** Further showings after a long absence. */
  readonly reopenBonus: number;
}

/**
 * Stands in for a rule without a record; changes are spread into a new object and leave this one
 * as it is.
 */
export const noRuleStats: GuidanceRuleStats = {
  shown: 0,
  dismissed: 0,
  completed: false,
  reopenBonus: 0,
};

export interface GuidanceEvent {
  readonly dayKey: string;
  readonly ruleId: string;
  readonly variant?: string;
  readonly event: 'impression' | 'tap' | 'complete' | 'dismiss';
  readonly source: string;
  readonly atMs: number;
}

const keptDays = 30;

/**
 * These go through userScopedKey, while the two opening times below are stored under their plain
 * names.
 */
const keys = {
  events: 'tessavel_guidance_events',
  impressions: 'tessavel_guidance_impressions',
  dismissals: 'tessavel_guidance_dismissals',
  lifetime: 'tessavel_guidance_lifetime',
  lastInviteGroupDay: 'tessavel_guidance_last_invite_group_day',
  r3DismissedDay: 'tessavel_guidance_r3_dismissed_day',
  reopenReturnDay: 'tessavel_guidance_reopen_return_day',
} as const;

const firstOpenKey = 'tessavel_guidance_first_open_at';
const lastOpenKey = 'tessavel_guidance_last_open_at';

type DayMap = 'impressions' | 'dismissals';
type DayText = 'lastInviteGroupDay' | 'r3DismissedDay' | 'reopenReturnDay';

/**
 * A day that cannot be read counts as old, so a broken key disappears at the next write. A day 29
 * days back stays, one 30 days back goes.
 */
const isOld = (day: string, today: string): boolean => {
  const days = daysBetweenIsoDates(day, today);
  return Number.isNaN(days) || days >= keptDays;
};

/**
 * Each field is checked separately, so one damaged value falls back to its default and the rest of
 * the record survives.
 */
function statsIn(value: JsonObject): GuidanceRuleStats {
  return {
    shown: integerOf(value.shown) ?? 0,
    dismissed: integerOf(value.dismissed) ?? 0,
    lastShownDay: textOf(value.lastShownDay),
    lastDismissedDay: textOf(value.lastDismissedDay),
    completed: value.completed === true,
    reopenBonus: integerOf(value.reopenBonus) ?? 0,
  };
}

/** In the stored text only what says something. */
const statsJson = ({ completed, reopenBonus, ...stats }: GuidanceRuleStats) => ({
  ...stats,
  ...(completed && { completed }),
  ...(reopenBonus > 0 && { reopenBonus }),
});

/** What the home screen's hints remember: what was shown, followed and sent away. */
export class GuidancePrefs {
  readonly #settings: AppSettings;

  constructor(settings: AppSettings) {
    this.#settings = settings;
  }

  get #store(): PreferencesStore {
    return this.#settings.preferences;
  }

  #keyOf(name: keyof typeof keys): string {
    return this.#settings.userScopedKey(keys[name]);
  }

  /**
   * Callers go on without waiting for the store.
   */
  #write(name: keyof typeof keys, value: string): void {
    void this.#store.set(this.#keyOf(name), value);
  }

  dayOf(name: DayText): string | undefined {
    return textIn(this.#store, this.#keyOf(name));
  }

  setDay(name: DayText, day: string): void {
    this.#write(name, day);
  }

  /**
   * All or nothing: a single entry that is not a list of texts makes the whole map read as empty.
   */
  #readDayMap(name: DayMap): ReadonlyMap<string, ReadonlySet<string>> {
    const stored = Object.entries(objectInText(this.#store.get(this.#keyOf(name))) ?? {});
    const isWhole = stored.every(
      ([, ids]) => Array.isArray(ids) && ids.every((id) => typeof id === 'string'),
    );
    return new Map(isWhole ? stored.map(([day, ids]) => [day, new Set(ids as string[])]) : []);
  }

  rulesOn(name: DayMap, day: string): ReadonlySet<string> {
    return this.#readDayMap(name).get(day) ?? new Set();
  }

  addRules(name: DayMap, day: string, ids: readonly string[]): void {
    const before = this.#readDayMap(name);
    const today = new Set([...(before.get(day) ?? []), ...ids]);
    // Age is measured from the day being written, not from the clock.
    const others = [...before].filter(([key]) => key !== day && !isOld(key, day));
    // Nothing is written if the day was there, gained no new rule and no old day fell away. With
    // two recent days stored and R5 already under this one, adding R5 gives equal sizes and 1
    // other day, which is 2 - 1.
    const isSame = before.get(day)?.size === today.size && others.length === before.size - 1;
    if (isSame) return;
    const entries = [...others, [day, today] as const];
    // Sorted, so the stored text does not depend on the order in which the hints were shown.
    const lists = entries.map(([key, rules]) => [key, [...rules].sort()]);
    this.#write(name, JSON.stringify(Object.fromEntries(lists)));
  }

  get lifetimeStats(): ReadonlyMap<string, GuidanceRuleStats> {
    const stored = objectInText(this.#store.get(this.#keyOf('lifetime'))) ?? {};
    return new Map(
      Object.entries(stored).flatMap(([id, value]) => {
        // An entry that is not an object is left out, and its rule then starts again from no
        // record.
        const stats = objectIn(value);
        return stats ? [[id, statsIn(stats)] as const] : [];
      }),
    );
  }

  changeStats(
    rule: string,
    change: (stats: GuidanceRuleStats) => Partial<GuidanceRuleStats>,
  ): void {
    const all = new Map(this.lifetimeStats);
    const stats = all.get(rule) ?? noRuleStats;
    // The change returns only the fields it alters; an empty object keeps the record as it was.
    all.set(rule, { ...stats, ...change(stats) });
    const entries = [...all].map(([id, each]) => [id, statsJson(each)]);
    this.#write('lifetime', JSON.stringify(Object.fromEntries(entries)));
  }

  markCompleted(rule: string): void {
    // Spares a write when the rule is already completed.
    if (!this.lifetimeStats.get(rule)?.completed)
      this.changeStats(rule, () => ({ completed: true }));
  }

  appendEvent({ variant, atMs, dayKey, ruleId, event, source }: GuidanceEvent): void {
    // Measured from the last recorded opening, so recordOpen has to run first for the time to
    // belong to this run. Without a readable opening the difference is 0 and is left out of the
    // entry.
    const openedMs = Date.parse(textIn(this.#store, lastOpenKey) ?? '');
    const sinceMs = Number.isNaN(openedMs) ? 0 : Math.floor(atMs - openedMs);
    const entry = {
      dayKey,
      ruleId,
      ...(variant && { variant }),
      event,
      source,
      ...(sinceMs > 0 && { ms_since_open: sinceMs }),
      at: instantText(atMs),
    };
    // The negated comparison keeps an event whose day cannot be read, because a comparison with
    // NaN is false. Writing it as less than keptDays would drop such events.
    const recent = objectsInText(this.#store.get(this.#keyOf('events'))).filter((each) => {
      const day = textOf(each.dayKey);
      return day === undefined || !(daysBetweenIsoDates(day, dayKey) >= keptDays);
    });
    this.#write('events', JSON.stringify([...recent, entry]));
  }

  /** Tells whether the app was ever opened before. */
  recordOpen(nowMs: number): { readonly isFirst: boolean } {
    // Must be read before the new time is stored below, or no opening would count as the first.
    const isFirst = textIn(this.#store, lastOpenKey) === undefined;
    const now = instantText(nowMs);
    // The first opening is written once and then left alone, while the last one is replaced each
    // time.
    if (textIn(this.#store, firstOpenKey) === undefined) void this.#store.set(firstOpenKey, now);
    void this.#store.set(lastOpenKey, now);
    return { isFirst };
  }
}
