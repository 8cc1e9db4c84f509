import type { TelemetryLogger } from './telemetry-logger.ts';

/** Tells of failures that nothing in the app has caught. */
export function reportPageErrors(logger: TelemetryLogger, page: EventTarget): void {
  page.addEventListener('error', (event) => {
    const { error } = event as ErrorEvent;
    // A picture or script that didn't load is no failure of the app's code.
    if (error) logger.recordError(error, { isFatal: false });
  });
  page.addEventListener('unhandledrejection', (event) => {
    logger.recordError((event as PromiseRejectionEvent).reason, { isFatal: true });
  });
}
