import type { ReportClock } from '#backend/telemetry/local-day.ts';
import type { TouchpointOutcome, TouchpointStats } from '#backend/telemetry/touchpoint-stats.ts';
import { Notifier } from '#base/notifier.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import { type PreferencesStore, textIn, textsIn } from '#platform/preferences.ts';
import { daysSinceFirstSeen } from './first-seen.ts';
import {
  emptyRecord,
  type Refusal,
  refusalOf,
  type TouchpointKind,
  type TouchpointMoment,
} from './interruption-rules.ts';
import { recordAfter, type TouchpointRecord, touchpointRecordIn } from './kind-records.ts';

/** What must not be broken into while it lasts. */
export type HoldKey =
  | 'home_cast'
  | 'seal_stamp'
  | 'sign_flip'
  | 'ask_paper'
  | 'feedback-input'
  | 'onboarding'
  | 'whats_new';

interface TouchpointParts {
  readonly preferences: PreferencesStore;
  readonly device: ReportClock;
  readonly version: string;
  readonly stats: TouchpointStats;
  /** The user's own day: 2026-12-31 */
  readonly dayKeyAt: (instantMs: number) => string;
}

const stateKey = 'tessavel_tp_state';
const frictionKey = 'tessavel_tp_friction';
const frictionMs = 7 * msPerDay;

/** Lets people be interrupted, rarely, and remembers what came of it. */
export class TouchpointService {
  /** Tells when something begins or ceases to hold the screen. */
  readonly holdChanges = new Notifier();
  readonly #parts: TouchpointParts;
  readonly #holds = new Map<string, number>();
  #isSessionUsed = false;
  #record: TouchpointRecord;

  constructor(parts: TouchpointParts) {
    this.#parts = parts;
    this.#record = touchpointRecordIn(textIn(parts.preferences, stateKey));
  }

  get heldBy(): readonly string[] {
    return [...this.#holds.keys()];
  }

  acquireHold(key: HoldKey): void {
    this.#holds.set(key, (this.#holds.get(key) ?? 0) + 1);
    this.holdChanges.notify();
  }

  releaseHold(key: HoldKey): void {
    const count = this.#holds.get(key) ?? 0;
    if (count > 1) this.#holds.set(key, count - 1);
    else this.#holds.delete(key);
    this.holdChanges.notify();
  }

  /** The call that comes back lets go; it counts once. */
  hold(key: HoldKey): () => void {
    let isHeld = true;
    this.acquireHold(key);
    return () => {
      if (isHeld) this.releaseHold(key);
      isHeld = false;
    };
  }

  /** Holds the screen until the work has ended, however it ends. */
  withHold<Result>(key: HoldKey, work: () => Promise<Result>): Promise<Result> {
    return work().finally(this.hold(key));
  }

  /** Completes as soon as nothing holds the screen. */
  whenFree(): Promise<void> {
    return new Promise((resolve) => {
      const stop = this.holdChanges.listen(() => look());
      const look = () => {
        if (this.#holds.size > 0) return;
        stop();
        resolve();
      };
      look();
    });
  }

  /** Something went wrong for the user, who is in no mood for a question. */
  recordFriction(): void {
    const { preferences, device } = this.#parts;
    const nowMs = device.clock.now();
    const times = [...this.recentFrictionTimes(nowMs), Math.floor(nowMs)];
    void preferences.set(frictionKey, times.map(String));
  }

  recentFrictionTimes(nowMs: number): readonly number[] {
    return (textsIn(this.#parts.preferences, frictionKey) ?? [])
      .filter((text) => /^\d+$/.test(text))
      .map(Number)
      .filter((timeMs) => timeMs <= nowMs && nowMs - timeMs < frictionMs);
  }

  /** The home screen has shown an invitation of its own, which is enough for a day. */
  markGuidanceDay(): void {
    this.#change({ guidanceDay: this.#today });
  }

  /** Why people may not be interrupted now; nothing when they may. */
  refusal(kind: TouchpointKind, moment: TouchpointMoment): Refusal | undefined {
    const { preferences, device, version } = this.#parts;
    const { guidanceDay, lastTouchDay, kinds } = this.#record;
    return refusalOf(kind, moment, {
      nowMs: device.clock.now(),
      today: this.#today,
      version,
      daysSinceFirstSeen: daysSinceFirstSeen(preferences, device),
      isHeld: this.#holds.size > 0,
      isSessionUsed: this.#isSessionUsed,
      guidanceDay,
      lastTouchDay,
      record: kinds[kind] ?? emptyRecord,
    });
  }

  /** True lets the caller interrupt now; the day is then used up, whatever the caller does. */
  tryClaimSlot(kind: TouchpointKind, moment: TouchpointMoment): boolean {
    if (this.refusal(kind, moment) !== undefined) return false;
    if (kind === 'mustUpdate') return true;
    this.#isSessionUsed = true;
    this.#change({ lastTouchDay: this.#today });
    return true;
  }

  recordOutcome(kind: TouchpointKind, outcome: TouchpointOutcome): void {
    const { stats, version, device } = this.#parts;
    stats.countOutcome(kind, outcome);
    if (kind === 'mustUpdate') return;
    const { kinds } = this.#record;
    const next = recordAfter(kinds[kind], outcome, {
      version,
      nowMs: Math.floor(device.clock.now()),
    });
    this.#change({ kinds: { ...kinds, [kind]: next } });
  }

  get #today(): string {
    return this.#parts.dayKeyAt(this.#parts.device.clock.now());
  }

  #change(changed: Partial<TouchpointRecord>): void {
    this.#record = { ...this.#record, ...changed };
    void this.#parts.preferences.set(stateKey, JSON.stringify(this.#record));
  }
}
