/*
 * Sets up the usage and error log, and the helpers for language, token and quiet time that other
 * start-up code shares with it. The zone decides how much is connected: in 'cn' there is no
 * uploader, and the function returns before page errors, caught errors, attribution, account
 * changes and sessions are followed. Elsewhere events go to both the uploader and the vendor sink.
 * Language, account id and token are passed as functions, so each upload can read their present
 * values.
 */
import type { AccountService } from '#backend/account/session/account-service.ts';
import { reportAttribution } from '#backend/telemetry/attribution.ts';
import { EventUploader } from '#backend/telemetry/event-uploader.ts';
import { installInfo } from '#backend/telemetry/install-info.ts';
import { reportPageErrors } from '#backend/telemetry/page-errors.ts';
import { TelemetrySessionObserver } from '#backend/telemetry/session-observer.ts';
import { errorsToLookAt } from '#backend/telemetry/shown-errors.ts';
import { TelemetryLogger } from '#backend/telemetry/telemetry-logger.ts';
import { noVendorSink, telemetryFanout } from '#backend/telemetry/telemetry-sink.ts';
import { TouchpointStats } from '#backend/telemetry/touchpoint-stats.ts';
import { listenCaughtErrors } from '#base/caught-errors.ts';
import { addUsageSink } from '#base/usage-log.ts';
import { appLanguageNotifier } from '#l10n/app-language.ts';
import { languageTagOf } from '#l10n/locales.ts';
import { contentLocaleCode, requestLanguageCode } from '#l10n/request-language.ts';
import { browserName } from '#platform/device-system.ts';
import { firstPageAddress } from '#platform/page-address.ts';
import type { Platform } from '#platform/platform.ts';
import type { ServiceZone } from '#platform/service-zone.ts';
import { afterStart } from '#platform/spare-time.ts';
import { localeNameFor } from '#store/settings/app-language-setting.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';
import { apiAddress } from './create-account.ts';

interface TelemetryParts {
  readonly platform: Platform;
  readonly zone: ServiceZone;
  readonly settings: AppSettings;
  readonly account: AccountService;
}

/** Completes once the first screen stands and the page has nothing else to do. */
export const whenQuiet = () => new Promise<void>((resolve) => afterStart(resolve));

/** The language in which the app asks for texts. */
export const requestedLanguage = ({ locale }: Pick<Platform, 'locale'>): string => {
  // The choice is used twice: to find the locale's name, together with the device's own locale,
  // and again beside the resulting tag when the code for requests is made.
  const chosen = appLanguageNotifier.value;
  return requestLanguageCode(languageTagOf(localeNameFor(chosen, locale)), chosen);
};

export async function accessTokenOf(account: AccountService): Promise<string | undefined> {
  // The token is wrapped in an object so that success can be told by its `value` key; an outcome
  // without that key becomes undefined instead of an error.
  const result = await account.withAccessToken(async (value) => ({ value }));
  return 'value' in result ? result.value : undefined;
}

/**
 * Called only when the zone allows uploads.
 */
function createUploader({ platform, settings, account }: TelemetryParts): EventUploader {
  return new EventUploader({
    address: apiAddress(),
    http: platform.http,
    preferences: settings.preferences,
    device: platform,
    app: platform.app,
    install: installInfo(platform.app, browserName()),
    installId: settings.deviceId,
    // Goes through the same requested language as the app's texts, then narrows it to a code for
    // content.
    locale: () => contentLocaleCode(requestedLanguage(platform)),
    accountId: () => account.accountId,
    // Fetched for each use and not stored here, so an uploader that lives as long as the page
    // doesn't hold on to an old token.
    accessToken: () => accessTokenOf(account),
    whenQuiet,
  });
}

/** Counts what comes of interruptions; the days that are over are told at the next start. */
export const createTouchpointStats = ({
  platform,
  settings,
}: Pick<TelemetryParts, 'platform' | 'settings'>) =>
  new TouchpointStats({
    address: apiAddress(),
    http: platform.http,
    preferences: settings.preferences,
    device: platform,
    app: platform.app,
    // Read when needed, so a language chosen after start-up counts as well.
    languageTag: () => requestedLanguage(platform),
  });

/**
 * Settled by a constant of the build, not by the zone: a catalogue build gets `errorsToLookAt`,
 * the others get the sink without a vendor.
 */
const vendorSink = __CATALOGUE__ ? errorsToLookAt : noVendorSink;

/** What the app tells its makers of itself, and of nobody in the China zone. */
export function createTelemetry(parts: TelemetryParts): TelemetryLogger {
  const { platform, zone, settings, account } = parts;
  const { preferences } = settings;
  // The logger is told this as well, since it is created in every zone and callers may log without
  // asking where they are.
  const isAllowed = zone !== 'cn';
  const uploader = isAllowed ? createUploader(parts) : undefined;
  const logger = new TelemetryLogger({
    preferences,
    device: platform,
    sink: telemetryFanout(uploader ? [uploader, vendorSink] : [vendorSink]),
    isAllowed,
  });
  // Not awaited, so the logger is returned while the settings may still be being applied.
  void logger.applyCollectionSettings();
  // Connected in every zone, before the early return, so usage events reach the logger everywhere
  // and its `isAllowed` has to decide about them.
  addUsageSink((event, fields) => logger.log(event, fields));
  // Everything below sends or feeds the uploader, so 'cn' must leave here. A new source of reports
  // belongs below this line unless it may also run there.
  if (!uploader) return logger;
  reportPageErrors(logger, globalThis);
  listenCaughtErrors((error, weight) => logger.recordError(error, weight));
  // A failure here is dropped on purpose: attribution must not disturb the start, nor turn up as
  // an unhandled rejection.
  reportAttribution(preferences, logger, firstPageAddress()).catch(() => {});
  // The uploader reads the account through functions and wouldn't notice a change by itself, so it
  // is told.
  account.listen(() => uploader.onAccountChanged());
  const { lifecycle } = platform;
  // Started last, when the logger and the uploader it works with are both connected.
  new TelemetrySessionObserver({
    preferences,
    device: platform,
    lifecycle,
    logger,
    uploader,
    whenQuiet,
  }).start();
  return logger;
}
