import { dayKeyForSettings, homeTimeZoneOf } from '#calendar/day-keys.ts';
import { guidanceOf, isSameGuidance } from '#guidance/guidance-engine.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { dailyRecordCoversDate, signsAroundDay } from '#store/readings/sign-history.ts';
import { methodIndexOf } from './cast-modes.ts';
import { chosenTimeOf, momentSnapshotFor } from './cast-moment.ts';
import type { HomeCore, HomeServices } from './home-core.ts';
import type { HomeGuidance } from './home-view.ts';

/** The day of an instant, as the user has set where days begin and whose clock counts. */
export const dayKeyAt = ({ settings, platform }: HomeServices, instantMs: number): string =>
  dayKeyForSettings(settings, instantMs, platform.zone);

const longAwayMs = 30 * 60_000;

/** After a long absence nobody remembers what a page was open for, and on another day nothing. */
export function absenceSince(services: HomeServices, sinceMs: number) {
  const nowMs = services.platform.clock.now();
  const isOtherDay = dayKeyAt(services, sinceMs) !== dayKeyAt(services, nowMs);
  return { isOtherDay, isLong: isOtherDay || nowMs - sinceMs >= longAwayMs };
}

export function guidanceAt(services: HomeServices, nowMs: number): HomeGuidance {
  const guidance = guidanceOf(services).evaluate(nowMs);
  return { ...guidance, todaySign: guidance.context.history.today?.sign };
}

export function isTodayCoveredByDaily({ readings, settings, platform }: HomeServices): boolean {
  const { zone, clock } = platform;
  const nowMs = clock.now();
  const signs = signsAroundDay(readings.current, nowMs);
  return dailyRecordCoversDate(signs, homeTimeZoneOf(settings, zone), nowMs, zone);
}

export interface DailyHistory {
  /** The last three, the newest first. */
  readonly recent: readonly SignResult[];
  readonly today: SignResult | undefined;
}

export function dailyHistory(services: HomeServices): DailyHistory {
  const draws = services.readings.current.shelfSignsWithoutExamples
    .filter(({ input }) => input.methodKind === 'daily')
    .toSorted((a, b) => b.input.instantMs - a.input.instantMs);
  return {
    recent: draws.slice(0, 3),
    today: isTodayCoveredByDaily(services) ? draws[0] : undefined,
  };
}

interface HomeDayHooks {
  /** Nothing is open or under way that another method would disturb. */
  readonly maySwitchMethod: () => boolean;
  readonly onNewDay: () => void;
}

interface RefreshOptions {
  /** Chooses the method of the day again, even on the same day. */
  readonly recheckMethod?: boolean;
}

/** Keeps the home screen on the present day and moment. */
export class HomeDay {
  readonly #core: HomeCore;
  readonly #hooks: HomeDayHooks;
  #lastDayKey: string | undefined;
  /** The day has changed while another method would have been in the way. */
  #methodRecheckPending = false;

  constructor(core: HomeCore, hooks: HomeDayHooks) {
    this.#core = core;
    this.#hooks = hooks;
  }

  refreshMomentSnapshot(): void {
    const { platform, settings } = this.#core.services;
    const { castInput, observerFix } = this.#core.now;
    const { key } = this.#core.method;
    const chosenMs = chosenTimeOf(castInput, key);
    const fix = chosenMs === undefined && key !== 'daily' ? observerFix : undefined;
    const momentSnapshot = momentSnapshotFor(chosenMs ?? platform.clock.now(), {
      settings,
      device: platform.zone,
      fix,
    });
    this.#core.change({ momentSnapshot });
  }

  refreshDialSign({ recheckMethod = false }: RefreshOptions = {}): void {
    const core = this.#core;
    const nowMs = core.services.platform.clock.now();
    const dayKey = dayKeyAt(core.services, nowMs);
    const dayChanged = this.#lastDayKey !== undefined && this.#lastDayKey !== dayKey;
    this.#lastDayKey = dayKey;
    if (dayChanged) this.#hooks.onNewDay();

    const guidance = guidanceAt(core.services, nowMs);
    const isDue = dayChanged || this.#methodRecheckPending;
    if (isDue || recheckMethod) {
      const maySwitch = this.#hooks.maySwitchMethod();
      this.#methodRecheckPending = isDue && !maySwitch;
      if (maySwitch) this.#takeMethodOfDay(guidance);
    }
    const { todaySign } = core.now.guidance;
    if (todaySign !== guidance.todaySign || !isSameGuidance(guidance, core.now.guidance))
      core.change({ guidance });
  }

  #takeMethodOfDay({ choice, context }: HomeGuidance): void {
    const key = context.methodChosenToday ?? choice.method ?? 'time';
    const methodIndex = methodIndexOf(key);
    if (methodIndex < 0 || methodIndex === this.#core.now.methodIndex) return;
    this.#core.changeMethod(methodIndex);
    this.refreshMomentSnapshot();
  }
}
