/*
 * Wires up what may interrupt people or bring them news: the manifest, touchpoints, review
 * prompts, app updates and letters. The parts are created at once, but the chain of network steps
 * in `refresh` is held back by a promise that `begin` resolves. From there it goes in a fixed
 * order: fallback manifest, letters, fetched manifest, letters again, then statistics outside
 * 'cn'. The result carries `refreshed`, which settles when that chain ends, so others can wait for
 * it.
 */
import { AppManifestService } from '#backend/manifest/app-manifest-service.ts';
import type { LegalInfo } from '#backend/manifest/legal-info.ts';
import type { RegionFeatures } from '#backend/region-features.ts';
import type { TouchpointStats } from '#backend/telemetry/touchpoint-stats.ts';
import { ValueNotifier } from '#base/notifier.ts';
import { dayKeyForSettings } from '#calendar/day-keys.ts';
import { activeDays } from '#days/active-days.ts';
import type { ReadingServices } from '#days/day-index.ts';
import { activeTermChallengeProgress } from '#days/term-challenge-progress.ts';
import { appLanguageNotifier } from '#l10n/app-language.ts';
import { contentLocaleCode } from '#l10n/request-language.ts';
import { deviceRegionCode } from '#place/location/zone-city.ts';
import { pageAddress } from '#platform/page-address.ts';
import type { Platform } from '#platform/platform.ts';
import type { PreferencesStore } from '#platform/preferences.ts';
import type { ServiceZone } from '#platform/service-zone.ts';
import { AppUpdate } from '#services/touchpoints/app-update.ts';
import { ReviewPrompter, type UserActivity } from '#services/touchpoints/review-prompter.ts';
import { SeenVersionStore } from '#services/touchpoints/seen-versions.ts';
import { syncManifestInbox } from '#services/touchpoints/sync-manifest-inbox.ts';
import { TouchpointService } from '#services/touchpoints/touchpoint-service.ts';
import type { Touchpoints } from '#services/touchpoints/touchpoints.ts';
import type { InboxStore } from '#store/inbox/inbox-store.ts';
import type { Readings } from '#store/readings/readings.ts';
import { localesInUse } from '#store/settings/app-language-setting.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';
import fallbackUrl from '../../../assets/touchpoints/manifest_fallback.json?url';
import { startAnewAt } from '../links/start-anew-at.tsx';
import { apiAddress } from './create-account.ts';
import { requestedLanguage, whenQuiet } from './create-telemetry.ts';

interface TouchpointsParts {
  readonly platform: Platform;
  readonly zone: ServiceZone;
  readonly preferences: PreferencesStore;
  readonly settings: AppSettings;
  readonly readings: Readings;
  /** Where letters about it all arrive; left out, none are written. */
  readonly inbox?: InboxStore;
  readonly stats: TouchpointStats;
  readonly regionFeatures: ValueNotifier<RegionFeatures>;
  readonly legalInfo: ValueNotifier<LegalInfo>;
  /**
   * Left out, it is worked out from the readings by `activityIn`.
   */
  readonly activity?: UserActivity;
}

/** How the user has cast lately, as the readings tell. */
const activityIn = (services: ReadingServices): UserActivity => {
  // Only the clock is taken here; the time itself is read on each call below, so the answers move
  // on with the day.
  const { clock } = services.platform;
  return {
    days: () => activeDays(services, clock.now()),
    // One challenge without a completion time is enough: with one completed and one still open,
    // this is true.
    isChallengeRunning: () =>
      activeTermChallengeProgress(services, clock.now()).some(
        ({ completedAtMs }) => completedAtMs === undefined,
      ),
  };
};

/**
 * How long the server has to answer the question whether it is there.
 */
const answerMs = 5000;

async function readFallback(): Promise<string> {
  const response = await fetch(fallbackUrl);
  return response.text();
}

/** What the page itself has to come from, when it is loaded anew. */
async function isServerThere({ http }: Platform): Promise<boolean> {
  // The origin of the page is asked, not the address of the backend, because a restart loads from
  // there.
  const { origin } = pageAddress();
  const { status } = await http.send({ url: origin, method: 'HEAD', timeoutMs: answerMs });
  // Any status below 500 counts as an answer: a 404 still shows a server at work, a 503 doesn't.
  return status < 500;
}

/**
 * All parts are spread first and the named fields follow, so where a name occurs twice, the one
 * written out here wins.
 */
function createManifest(parts: TouchpointsParts): AppManifestService {
  const { platform, settings } = parts;
  const manifest = new AppManifestService({
    ...parts,
    address: apiAddress(),
    http: platform.http,
    clock: platform.clock,
    version: platform.app.version,
    deviceId: settings.deviceId,
    // Undefined when the device's languages lead to no region; otherwise in lower case.
    region: () => deviceRegionCode(platform.locale.languageTags())?.toLowerCase(),
    languageTag: () => contentLocaleCode(requestedLanguage(platform)),
    readFallback,
  });
  // What was stored is loaded before anyone gets the manifest, so they needn't wait for the
  // network to read it.
  manifest.loadStored();
  // The status depends on the language, so it is worked out again when another is chosen.
  appLanguageNotifier.listen(() => manifest.refreshStatus());
  return manifest;
}

/** Goes on once `begin` is called: nothing is asked of the network before people see the app. */
export function createTouchpoints(parts: TouchpointsParts): Touchpoints {
  const { platform, zone, preferences, settings, readings, stats, regionFeatures, inbox } = parts;
  const { app, clock, lifecycle, store } = platform;
  const { version } = app;
  // The caller's own activity comes first; the readings are used only if none was given.
  const { activity = activityIn({ platform, settings, readings }) } = parts;
  const manifest = createManifest(parts);
  const seenVersions = new SeenVersionStore(preferences);
  const service = new TouchpointService({
    preferences,
    device: platform,
    version,
    stats,
    // Day keys follow the settings and the device's zone at the time of the call, so a changed
    // setting also changes where a day ends.
    dayKeyAt: (instantMs) => dayKeyForSettings(settings, instantMs, platform.zone),
  });
  const reviews = new ReviewPrompter({
    preferences,
    clock,
    lifecycle,
    version,
    service,
    manifest,
    seenVersions,
    reviews: store.reviews,
    // Asked on each call, since the region's features can change after this is built. The features
    // say what is allowed, hence the negation.
    isBlocked: () => !regionFeatures.value.inAppReview,
    activity,
  });
  const update = new AppUpdate({
    store,
    offlineWorker: platform.offlineWorker,
    locales: () => localesInUse(platform.locale),
    isBlocked: () => !regionFeatures.value.inAppUpdate,
    isServerThere: () => isServerThere(platform),
    // No page is named here, unlike when a route's page sends people to start anew.
    restart: () => void startAnewAt(undefined, platform),
    whenFree: () => service.whenFree(),
  });

  // A promise runs its function at once, so `begin` is already the real resolver when this
  // function returns. Calling it a second time has no effect.
  let begin = () => {};
  const begun = new Promise<void>((resolve) => {
    begin = resolve;
  });
  // Does nothing without an inbox. A failure is only logged, because the steps after it in
  // `refresh` must still run.
  const syncLetters = async () => {
    if (!inbox) return;
    await syncManifestInbox(inbox, { manifest, seenVersions, version }, platform).catch((error) =>
      console.warn(`The letters could not be written: ${error}`),
    );
  };
  const refresh = async () => {
    // `refresh` is called while the result is being built, but it stops here until `begin` is
    // called.
    await begun;
    await whenQuiet();
    // The inbox is read afresh before letters are written into it; if that fails, the letters are
    // tried all the same.
    await inbox?.reload().catch(() => {});
    await manifest.loadFallback();
    // Written once from what is at hand, so letters don't depend on the fetch, and again below for
    // what the fetch brought.
    await syncLetters();
    await manifest.fetchOnce();
    await syncLetters();
    // Added only after both rounds, so a change of language writes the letters again without
    // running into them.
    appLanguageNotifier.listen(() => void syncLetters());
    // Last, and with its failure dropped, so `refreshed` doesn't reject because of the statistics.
    if (zone !== 'cn') await stats.upload().catch(() => {});
  };
  return {
    service,
    manifest,
    seenVersions,
    reviews,
    update,
    channel: store.channel,
    version,
    isHomeAtRest: new ValueNotifier(false),
    isNudging: new ValueNotifier(false),
    begin: () => begin(),
    refreshed: refresh(),
  };
}
