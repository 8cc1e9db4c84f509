/*
 * Collects the error reports it is handed in a list in memory, oldest first, and lets all other
 * telemetry end in noVendorSink's empty methods.
 */
import { ValueNotifier } from '#base/notifier.ts';
import { type ErrorReport, noVendorSink, type TelemetrySink } from './telemetry-sink.ts';

/** In development, what a crash reporter would get. */
export const shownErrors = new ValueNotifier<readonly ErrorReport[]>([]);

export const errorsToLookAt: TelemetrySink = {
  ...noVendorSink,
  takesErrors: true,
  async recordError(report) {
    // A new array takes the old one's place, so a list that somebody already holds doesn't change
    // under them.
    shownErrors.value = [...shownErrors.value, report];
  },
};
