import { Notifier } from '#base/notifier.ts';
import { turns } from '#base/turns.ts';
import type { UsageEvent, UsageFields } from '#base/usage-log.ts';
import { flagIn, type PreferencesStore } from '#platform/preferences.ts';
import { type CheckedFields, isStrictEvent, openFields, strictFields } from './checked-fields.ts';
import { DailyCounts } from './daily-counts.ts';
import { type ErrorDomain, isErrorDomain, isKnownCode, unknownCodeKey } from './error-codes.ts';
import { ExposureQuota } from './exposure-quota.ts';
import type { ReportClock } from './local-day.ts';
import { RecentErrorLog } from './recent-error-log.ts';
import type { TelemetrySink } from './telemetry-sink.ts';
import { type UserProperty, userProperties } from './usage-vocabulary.ts';

export const analyticsKey = 'tessavel.telemetry.analytics.v1';
const crashesKey = 'tessavel.telemetry.crashes.v1';

/** An error code that the app doesn't know, told by its type to who mends it. */
class TelemetryCodeError extends Error {
  override readonly name = 'TelemetryCodeError';
}

interface TelemetryLoggerParts {
  readonly preferences: PreferencesStore;
  readonly device: ReportClock;
  readonly sink: TelemetrySink;
  /** False where nothing may ever be told. */
  readonly isAllowed: boolean;
}

const syncEvents: readonly string[] = ['sync_pass', 'sync_fail', 'sync_stall', 'sync_recovered'];

/**
 * Everything that the app tells its makers passes here: what isn't in the vocabulary stays behind,
 * and so does all of it for whoever wants none. No failure ever reaches the caller.
 */
export class TelemetryLogger extends Notifier {
  readonly isAllowed: boolean;
  readonly recentErrors: RecentErrorLog;
  readonly quota: ExposureQuota;
  readonly #preferences: PreferencesStore;
  readonly #sink: TelemetrySink;
  readonly #syncCounts: DailyCounts;
  readonly #unknownCodes: DailyCounts;
  readonly #sentProperties = new Map<UserProperty, string>();
  #analyticsAllowed: boolean;
  #crashReportsAllowed: boolean;
  #isSinkReady = false;
  /** They rise with each switch, so that what was logged before it is never sent. */
  #analyticsGeneration = 0;
  #crashGeneration = 0;
  readonly #takeTurn = turns();

  constructor({ preferences, device, sink, isAllowed }: TelemetryLoggerParts) {
    super();
    this.#preferences = preferences;
    this.#sink = sink;
    this.isAllowed = isAllowed;
    this.#analyticsAllowed = flagIn(preferences, analyticsKey) ?? true;
    this.#crashReportsAllowed = flagIn(preferences, crashesKey) ?? true;
    this.recentErrors = new RecentErrorLog(preferences, device.clock);
    this.quota = new ExposureQuota(preferences, device);
    const counts = (key: string, limit: number) =>
      new DailyCounts(preferences, device, { key, limit });
    this.#syncCounts = counts('telemetry-sync-daily', 100);
    this.#unknownCodes = counts('tessavel.telemetry.unknown_codes.v1', 5);
  }

  get analyticsAllowed(): boolean {
    return this.#analyticsAllowed;
  }

  get crashReportsAllowed(): boolean {
    return this.#crashReportsAllowed;
  }

  /** Whether the makers may learn how the app is used. */
  get tellsUsage(): boolean {
    return this.isAllowed && this.#analyticsAllowed;
  }

  /** Whether anybody takes reports of errors. */
  get takesErrors(): boolean {
    return this.#sink.takesErrors ?? false;
  }

  log(event: UsageEvent, fields: UsageFields): void {
    if (isStrictEvent(event)) {
      const checked = this.tellsUsage && strictFields(event, fields);
      if (checked) this.#emit(event, checked);
      return;
    }
    const domain = isErrorDomain(fields.error_domain) ? fields.error_domain : undefined;
    const code = fields.error_code;
    const errorCode = typeof code === 'string' ? this.#normalizeErrorCode(domain, code) : undefined;
    if (errorCode !== undefined) this.recentErrors.record(event, domain ?? 'app', errorCode);
    if (!this.tellsUsage) return;
    if (syncEvents.includes(event) && !this.#syncCounts.admit(event)) return;
    const checked = openFields(event, fields, errorCode);
    if (event === 'screen_open' && checked.screen === undefined) return;
    this.#emit(event, checked);
  }

  #emit(event: UsageEvent, fields: CheckedFields): void {
    if (!this.quota.admit(event, fields)) return;
    const generation = this.#analyticsGeneration;
    const forward = this.#isSinkReady ? this.#sink.logEvent(event, fields) : undefined;
    void this.#inTurn(async () => {
      if (forward) return forward;
      const isWanted = this.#analyticsAllowed && this.#analyticsGeneration === generation;
      if (this.#isSinkReady && isWanted) await this.#sink.logEvent(event, fields);
    });
  }

  /** An unknown code is told as "other", and its name to who can add it. */
  #normalizeErrorCode(domain: ErrorDomain | undefined, code: string): string {
    if (domain && isKnownCode(domain, code)) return code;
    const key = unknownCodeKey(domain, code);
    if (this.#unknownCodes.admit(key)) this.recordError(new TelemetryCodeError(), { reason: key });
    return 'other';
  }

  /** True when a report was made of it. */
  recordError(
    error: unknown,
    { isFatal = false, reason }: { readonly isFatal?: boolean; readonly reason?: string } = {},
  ): boolean {
    if (!this.isAllowed || !this.#crashReportsAllowed) return false;
    const type = error instanceof Error ? error.name : typeof error;
    const stack = stackWithoutMessage(error);
    const generation = this.#crashGeneration;
    void this.#inTurn(async () => {
      const isWanted = this.#crashReportsAllowed && this.#crashGeneration === generation;
      if (this.#isSinkReady && isWanted)
        await this.#sink.recordError({ type, stack, isFatal, reason });
    });
    return true;
  }

  setUserProperty(property: UserProperty, value: string): void {
    const allowed: readonly string[] = userProperties[property];
    if (!this.tellsUsage || !allowed.includes(value)) return;
    if (this.#sentProperties.get(property) === value) return;
    this.#sentProperties.set(property, value);
    const generation = this.#analyticsGeneration;
    void this.#inTurn(async () => {
      const isWanted = this.#analyticsAllowed && this.#analyticsGeneration === generation;
      if (this.#isSinkReady && isWanted) await this.#sink.setUserProperty(property, value);
      else if (this.#sentProperties.get(property) === value) this.#sentProperties.delete(property);
    });
  }

  /** True when the choice was stored. What was switched off stays off until the app is closed. */
  async setAnalyticsEnabled(isOn: boolean): Promise<boolean> {
    this.#analyticsAllowed = isOn;
    this.#analyticsGeneration += 1;
    this.#sentProperties.clear();
    this.notify();
    const stopped =
      !isOn && this.isAllowed ? this.#sink.setAnalyticsCollection(false) : Promise.resolve();
    return this.#storeAndApply(analyticsKey, isOn, stopped);
  }

  async setCrashReporting(isOn: boolean): Promise<boolean> {
    this.#crashReportsAllowed = isOn;
    this.#crashGeneration += 1;
    this.notify();
    return this.#storeAndApply(crashesKey, isOn, Promise.resolve());
  }

  async #storeAndApply(key: string, isOn: boolean, before: Promise<void>): Promise<boolean> {
    let isStored = false;
    await this.#inTurn(async () => {
      await before.catch(() => {});
      isStored = await this.#preferences.set(key, isOn);
      await this.#apply();
    });
    return isStored;
  }

  /** Tells the sinks what may be collected; the first time it makes them ready. */
  applyCollectionSettings(): Promise<void> {
    return this.#inTurn(() => this.#apply());
  }

  async #apply(): Promise<void> {
    if (!this.isAllowed) return;
    if (!this.#isSinkReady) {
      await this.#sink.initialise();
      this.#isSinkReady = true;
    }
    await this.#sink.setAnalyticsCollection(this.#analyticsAllowed);
    await this.#sink.setCrashCollection(this.#crashReportsAllowed);
  }

  #inTurn(task: () => Promise<void>): Promise<void> {
    return this.#takeTurn(task).catch(() => {});
  }
}

/** Some browsers begin a stack with the message, which may quote what somebody wrote. */
function stackWithoutMessage(error: unknown): string {
  const stack = (error instanceof Error && error.stack) || new Error().stack || '';
  const frames = stack.split('\n').filter((line) => /^\s+at .*\d/.test(line));
  return frames.length > 0 ? frames.join('\n') : stack;
}
