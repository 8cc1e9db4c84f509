import type { CheckedFields } from './checked-fields.ts';

export interface ErrorReport {
  /** The error's type; its message may quote what somebody wrote. */
  readonly type: string;
  readonly stack: string;
  readonly isFatal: boolean;
  readonly reason?: string | undefined;
}

/** Where reports go. */
export interface TelemetrySink {
  readonly takesErrors?: boolean;
  /** Once, before anything else. */
  initialise(): Promise<void>;
  logEvent(name: string, fields: CheckedFields): Promise<void>;
  recordError(report: ErrorReport): Promise<void>;
  setUserProperty(name: string, value: string): Promise<void>;
  setAnalyticsCollection(isOn: boolean): Promise<void>;
  setCrashCollection(isOn: boolean): Promise<void>;
}

/** Hands everything to all of them; what one can't take keeps nobody else from it. */
export function telemetryFanout(sinks: readonly TelemetrySink[]): TelemetrySink {
  const toAll = async (hand: (sink: TelemetrySink) => Promise<void>) => {
    await Promise.allSettled(sinks.map(async (sink) => hand(sink)));
  };
  return {
    takesErrors: sinks.some(({ takesErrors }) => takesErrors),
    initialise: () => toAll((sink) => sink.initialise()),
    logEvent: (name, fields) => toAll((sink) => sink.logEvent(name, fields)),
    recordError: (report) => toAll((sink) => sink.recordError(report)),
    setUserProperty: (name, value) => toAll((sink) => sink.setUserProperty(name, value)),
    setAnalyticsCollection: (isOn) => toAll((sink) => sink.setAnalyticsCollection(isOn)),
    setCrashCollection: (isOn) => toAll((sink) => sink.setCrashCollection(isOn)),
  };
}

/** The place for a vendor's analytics and crash reporter. This build has none. */
export const noVendorSink: TelemetrySink = {
  async initialise() {},
  async logEvent() {},
  async recordError() {},
  async setUserProperty() {},
  async setAnalyticsCollection() {},
  async setCrashCollection() {},
};
