/*
 * Logs a session at the start and after a long absence, logs the first opening of each local day,
 * and has the queue sent on leaving and on coming back. Leaving stores the time in the preferences
 * for the next cold start, while a return to the same page uses the time in memory. The work of a
 * day goes through one chain of turns and depends on what the logger allows.
 */
import { turns } from '#base/turns.ts';
import type { UsageWord } from '#base/usage-log.ts';
import type { Lifecycle } from '#platform/lifecycle.ts';
import { numberIn, type PreferencesStore, textIn } from '#platform/preferences.ts';
import type { EventUploader } from './event-uploader.ts';
import { dayTextNow, type ReportClock } from './local-day.ts';
import type { TelemetryLogger } from './telemetry-logger.ts';

const leftAtKey = 'tessavel.telemetry.background.at.v1';
const openDayKey = 'tessavel.telemetry.foreground.day.v1';

const minuteMs = 60_000;
const hourMs = 60 * minuteMs;
const dayMs = 24 * hourMs;

/**
 * The limits rise and are exclusive, and the first one above the time away wins. 45 minutes give
 * "30m", exactly 2 hours give "2h", and 7 days or more find no entry and give "7d".
 */
const buckets = [
  [30 * minuteMs, '0'],
  [2 * hourMs, '30m'],
  [8 * hourMs, '2h'],
  [dayMs, '8h'],
  [7 * dayMs, '1d'],
] as const;

const awayBucket = (awayMs: number): UsageWord<'app_session', 'away'> =>
  buckets.find(([limitMs]) => awayMs < limitMs)?.[1] ?? '7d';

interface SessionObserverParts {
  readonly preferences: PreferencesStore;
  readonly device: ReportClock;
  readonly lifecycle: Lifecycle;
  readonly logger: TelemetryLogger;
  readonly uploader: EventUploader;
  /** Completes when the network is free for what nobody waits for. */
  readonly whenQuiet?: () => Promise<void>;
}

/** Tells when the app is opened and come back to, and sends what waits when it is left. */
export class TelemetrySessionObserver {
  readonly #parts: SessionObserverParts;
  readonly #inTurn = turns();
  #pausedAtMs: number | undefined;

  constructor(parts: SessionObserverParts) {
    this.#parts = parts;
  }

  start(): () => void {
    const { preferences, lifecycle, logger } = this.#parts;
    // Takes the time that the last visit stored when it was left; it has to be read before a pause
    // of this visit writes over it.
    this.#logSession({ isCold: true, sinceMs: numberIn(preferences, leftAtKey) });
    this.#resume();
    const stops = [
      lifecycle.state.listen(() => {
        if (lifecycle.state.value === 'paused') this.#pause();
        else this.#comeBack();
      }),
      logger.listen(() => {
        // Allowing analytics in the middle of a visit tells the day then, since the attempt at the
        // start had returned early.
        if (logger.analyticsAllowed && lifecycle.state.value === 'resumed') this.#resume();
      }),
    ];
    return () => {
      for (const stop of stops) stop();
    };
  }

  /** A page that is hidden may never be heard of again. */
  #pause(): void {
    const { preferences, device, logger, uploader } = this.#parts;
    this.#pausedAtMs = Math.floor(device.clock.now());
    void preferences.set(leftAtKey, this.#pausedAtMs);
    void logger.quota.flush();
    void uploader.uploadNow({ outlivesPage: true });
  }

  #comeBack(): void {
    const sinceMs = this.#pausedAtMs;
    this.#pausedAtMs = undefined;
    // Any state but "paused" leads here, even with no pause before it; then no time is known and
    // no session is logged. An absence of less than 30 minutes belongs to the same session.
    if (sinceMs !== undefined && this.#parts.device.clock.now() - sinceMs >= 30 * minuteMs)
      this.#logSession({ isCold: false, sinceMs });
    this.#resume();
  }

  #logSession({
    isCold,
    sinceMs,
  }: {
    readonly isCold: boolean;
    readonly sinceMs: number | undefined;
  }): void {
    // -1 stands for an unknown time. A clock that was set back gives a negative one as well, and
    // in both cases "away" is left out.
    const awayMs = sinceMs === undefined ? -1 : this.#parts.device.clock.now() - sinceMs;
    const away = awayMs < 0 ? {} : { away: awayBucket(awayMs) };
    this.#parts.logger.log('app_session', { cold: isCold, ...away });
  }

  #resume(): void {
    this.#inTurn(() => this.#tellDay()).catch(() => {});
  }

  async #tellDay(): Promise<void> {
    const { preferences, device, logger, uploader, whenQuiet } = this.#parts;
    if (!logger.isAllowed || !logger.analyticsAllowed) return;
    await logger.applyCollectionSettings();
    // Asked a second time because the setting can change during the wait.
    if (!logger.analyticsAllowed) return;
    const today = dayTextNow(device);
    const lastDay = textIn(preferences, openDayKey);
    // Later resumes of the same day find it stored and log nothing, but they still go on to the
    // upload.
    if (lastDay !== today) {
      logger.log('app_open', { first: lastDay === undefined });
      await preferences.set(openDayKey, today);
    }
    await logger.applyCollectionSettings();
    await whenQuiet?.();
    await uploader.uploadNow();
  }
}
