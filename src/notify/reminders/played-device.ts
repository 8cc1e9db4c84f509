/** A made-up device, for tests and for the development catalogue. */
import { Notifier, ValueNotifier } from '#base/notifier.ts';
import { floorMod } from '#base/numbers.ts';
import { formatHourMinute } from '#calendar/clock-reading.ts';
import { gregorianDateText } from '#calendar/gregorian.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import type { LifecycleState } from '#platform/lifecycle.ts';
import type { NoticePermission } from '#platform/notice-permission.ts';
import { type Notifications, noNotifications } from '#platform/notifications.ts';
import {
  type NoticeTable,
  noNotices,
  type PlannedNotice,
  replacePlanned,
  takeDue,
} from '#platform/planned-notices.ts';

/** What a browser can do for notifications at given times, the best first. */
export const noticeWays = ['keeps time', 'wakes the app', 'while open'] as const;
export type NoticeWay = (typeof noticeWays)[number];

interface ShownNotice extends PlannedNotice {
  /** By the device's clock. */
  readonly shownAt: string;
}

/**
 * Left out, the app opens in front. False opens it with the lifecycle still paused, yet isOpen is
 * true and it plans all the same.
 */
export interface OpenedLook {
  readonly isInFront?: boolean;
}

/**
 * The clock moves in steps of this length with one look after each, so a notice may be shown up to
 * five minutes after its time.
 */
const stepMs = 5 * 60_000;
/**
 * With the offset below, the wakings fall at 10:00 and 22:00 UTC, whatever zone the device is in.
 */
const wakeEveryMs = 12 * 60 * 60_000;
/** Of those hours by UTC. */
const wakesAtMs = 10 * 60 * 60_000;
export const noDevice = { id: '', offsetMinutesAt: () => 0, abbreviationAt: () => '' };

/** Lives by a clock that is put forward by hand, on which the app is open or closed. */
export class PlayedDevice {
  readonly changes = new Notifier();
  shown: readonly ShownNotice[] = [];
  permission: NoticePermission = 'granted';
  readonly #way: NoticeWay;
  #clock: ZoneClock;
  #plan = noNotices;
  #nowMs: number;
  /**
   * Kept while the app is open and undefined once it is closed; isOpen reads nothing else.
   */
  #planAnew: (() => Promise<void>) | undefined;

  constructor({ way, zoneId, nowMs }: { way: NoticeWay; zoneId: string; nowMs: number }) {
    this.#way = way;
    this.#clock = new ZoneClock(zoneId, noDevice);
    this.#nowMs = nowMs;
  }

  /**
   * A function, because field initializers run before the constructor has set #nowMs, and because
   * the time moves on.
   */
  readonly clock = { now: () => this.#nowMs };
  readonly lifecycle = { state: new ValueNotifier<LifecycleState>('paused'), restart() {} };

  /** Takes the device to another zone. */
  fly(zoneId: string): void {
    this.#clock = new ZoneClock(zoneId, noDevice);
  }

  get planned(): readonly PlannedNotice[] {
    return this.#plan.planned;
  }

  get zone() {
    return {
      id: this.#clock.zoneId,
      offsetMinutesAt: (instantMs: number) => this.#clock.offsetMinutesAt(instantMs),
      abbreviationAt: () => '',
    };
  }

  get clockText(): string {
    const reading = this.#clock.toLocal(this.#nowMs);
    return `${gregorianDateText(reading)}T${formatHourMinute(reading)}`;
  }

  get isOpen(): boolean {
    return this.#planAnew !== undefined;
  }

  /**
   * The work gets the current plan and hands back the next one with its answer. Nothing is awaited
   * between reading and storing the plan, so two changes can not overwrite each other.
   */
  readonly #table: NoticeTable = {
    change: async (work) => {
      const [next, answer] = work(this.#plan);
      this.#plan = next;
      return answer;
    },
  };

  #show(notice: PlannedNotice): void {
    this.shown = [...this.shown, { ...notice, shownAt: this.clockText }];
  }

  readonly notifications: Notifications = {
    ...noNotifications,
    permission: () => this.permission,
    comesWhileClosed: () => this.#way === 'keeps time',
    plan: async (notices) => {
      const due = await replacePlanned(this.#table, notices, this.clockText);
      this.changes.notify();
      // A device that keeps time hands nothing back to the app, since #look shows its planned
      // notices; the other ways return what is due.
      return this.#way === 'keeps time' ? [] : due;
    },
    show: async (notice) => {
      this.#show(notice);
      this.changes.notify();
    },
  };

  /** Opens the app, which then plans anew by the call whenever something is due. */
  async open(planAnew: () => Promise<void>, { isInFront = true }: OpenedLook = {}): Promise<void> {
    // Set before the first planning is awaited, so that the app already counts as open during it.
    this.#planAnew = planAnew;
    this.lifecycle.state.value = isInFront ? 'resumed' : 'paused';
    await planAnew();
    this.changes.notify();
  }

  close(): void {
    this.#planAnew = undefined;
    this.lifecycle.state.value = 'paused';
    this.changes.notify();
  }

  /** Lets the clock run on. */
  async run(durationMs: number): Promise<void> {
    const endMs = this.#nowMs + durationMs;
    while (this.#nowMs < endMs) {
      // The last step is cut to end exactly on time: 12 minutes run as 5, 5 and 2.
      this.#nowMs = Math.min(endMs, this.#nowMs + stepMs);
      await this.#look();
    }
    this.changes.notify();
  }

  async #look(): Promise<void> {
    // Compared as text, which needs both sides in the same form with the largest unit first.
    const isDue = this.planned.some(({ when }) => when <= this.clockText);
    // At 22:03 UTC this is 3 minutes, within the step, so the device is woken; at 09:58 it is 11
    // hours 58 minutes, so it is not.
    const sinceWakingMs = floorMod(this.#nowMs - wakesAtMs, wakeEveryMs);
    const isWoken = this.#way === 'wakes the app' && sinceWakingMs < stepMs;
    if (!isDue) return;
    // A device that keeps time shows its notices whether the app is open or closed, a woken one if
    // it is closed. Otherwise an open app plans anew, and with a closed one the notices stay
    // planned until a later look.
    if (this.#way === 'keeps time' || (isWoken && !this.isOpen))
      for (const notice of await takeDue(this.#table, this.clockText)) this.#show(notice);
    else await this.#planAnew?.();
  }
}
