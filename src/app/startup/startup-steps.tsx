import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { appLanguageNotifier } from '#l10n/app-language.ts';
import { languageTagOf } from '#l10n/locales.ts';
import { HeadingService } from '#place/compass/heading-service.ts';
import { LocationService } from '#place/location/location-service.ts';
import { resolveCurrentFix } from '#place/location/solar-observer.ts';
import type { LinkSource } from '#platform/app-links.ts';
import { refreshDeviceTimeZone } from '#platform/device-time-zone.ts';
import { AppShell } from '#services/app-shell.ts';
import { Appearance } from '#services/appearance.ts';
import { NatalStore } from '#store/birth/natal-store.ts';
import { initLocalStores, type LocalStores } from '#store/local-stores.ts';
import { loadAppLanguage, localeNameFor, textsOn } from '#store/settings/app-language-setting.ts';
import { applySoundSettings } from '#ui/sound/sound-choices.ts';
import { sharedSound } from '#ui/sound/sound-service.ts';
import { AppRoot } from '../app-root.tsx';
import { Providers } from '../providers.tsx';
import { createContentPacks, wordSignsBy } from './content-host.ts';
import type { Launch } from './launch.ts';
import { countReviewSession, isReturningUser } from './review-sessions.ts';
import { awaitSoleUse, leaveWhenAsked } from './sole-use.ts';
import { StartupNotices } from './startup-notices.tsx';
import type { StartupStep } from './startup-step.ts';

/** Everything that happens between the first frame and the app, one after the other. */
export const startupSteps: readonly StartupStep[] = [
  {
    name: 'links',
    how: 'await',
    run: (launch) => {
      launch.links = launch.platform.links;
    },
  },
  {
    stage: 'preferences',
    how: 'await',
    run: async (launch) => {
      launch.preferences = await launch.platform.openPreferences();
    },
  },
  {
    name: 'language',
    how: 'await',
    run: (launch) => {
      loadAppLanguage(launch.preferences);
      launch.texts = loadFirstTexts(launch);
      // Whoever needs them hears of a failure; meanwhile it isn't an unhandled one.
      launch.texts.catch(() => {});
    },
  },
  {
    name: 'soleUse',
    how: 'await',
    run: ({ platform, progress }) => awaitSoleUse(platform, progress),
  },
  { name: 'ahead', how: 'await', run: beginAhead },
  {
    name: 'localStores',
    how: 'await',
    run: async (launch) => {
      const { platform, preferences, progress } = launch;
      const runStage: Launch['runStage'] = (stage, work) => launch.runStage(stage, work);
      const stores = initLocalStores({ platform, preferences, runStage });
      leaveWhenAsked(platform, progress, stores);
      launch.stores = await stores;
      launch.settings = launch.stores.settings;
      if (launch.blockScopes) blockUsedScopes(launch.stores);
    },
  },
  {
    name: 'returningUser',
    how: 'await',
    run: (launch) => {
      launch.returningUser = isReturningUser(launch.preferences);
    },
  },
  {
    name: 'reviewSession',
    how: 'start',
    run: ({ preferences, platform }) => countReviewSession(preferences, platform.clock),
  },
  {
    name: 'natalStore',
    how: 'await',
    run: (launch) => {
      launch.natal = new NatalStore(launch.settings);
    },
  },
  {
    name: 'touchpoints',
    how: 'await',
    guard: 'touchpoints init failed: ',
    run: async (launch) => {
      const touchpoints = await launch.later.setUpTouchpoints(launch);
      launch.touchpointFollowUp = touchpoints.followUp();
    },
  },
  {
    name: 'notifications',
    how: 'await',
    guard: 'notifications init failed: ',
    run: async (launch) => {
      const notifications = await launch.later.openNotifications(launch);
      launch.links = mergeLinks(launch.links, notifications.taps);
      notifications.start(launch.touchpointFollowUp);
    },
  },
  {
    stage: 'timezone',
    how: 'await',
    run: ({ timeZones }) => timeZones,
  },
  {
    name: 'location',
    how: 'await',
    run: (launch) => {
      launch.location = new LocationService(launch.settings, launch.platform);
      if (launch.zone === 'cn') launch.location.consentPresenter = askLocationConsent;
    },
  },
  {
    stage: 'actions',
    how: 'await',
    run: async (launch) => {
      await launch.libraries;
      wordSignsBy(launch.packs, launch.readings.repository);
    },
  },
  { name: 'hexagramNotes', how: 'await', run: ({ notes }) => notes },
  {
    name: 'actionTexts',
    how: 'await',
    run: ({ packs, platform }) =>
      packs.actionTexts.load(
        languageTagOf(localeNameFor(appLanguageNotifier.value, platform.locale)),
      ),
  },
  {
    name: 'accountService',
    how: 'await',
    run: (launch) => {
      launch.account = launch.createAccount(launch.preferences);
    },
  },
  { stage: 'account', how: 'await', run: ({ account }) => account.ensureSessionRestored() },
  {
    name: 'accountScope',
    how: 'await',
    run: ({ account, settings }) => {
      if (account.accountId !== undefined) settings.setCurrentScope(account.accountId);
    },
  },
  {
    name: 'eventUploader',
    how: 'await',
    guard: '',
    outsideChina: true,
    run: ({ later, account }) => later.createEventUploader(account),
  },
  { name: 'telemetry', how: 'await', run: ({ later }) => later.startTelemetry() },
  { name: 'installReferrer', how: 'start', run: ({ later }) => later.reportInstallReferrer() },
  { name: 'uploadCompanion', how: 'await', run: ({ later }) => later.startUploadCompanion() },
  { name: 'locationRefresh', how: 'start', run: ({ location }) => location.currentLocation() },
  { stage: 'photos', how: 'await', run: ({ readings }) => readings.photos.ensureReady() },
  {
    name: 'feedback',
    how: 'start',
    guard: 'feedback start failed: ',
    outsideChina: true,
    run: ({ later, touchpointFollowUp }) => later.startFeedbackOutbox(touchpointFollowUp),
  },
  {
    name: 'scopeServices',
    how: 'await',
    run: (launch) => {
      launch.scopeServices = launch.later.createScopeServices(launch.account, launch.settings);
    },
  },
  {
    name: 'sound',
    how: 'start',
    run: ({ settings }) => {
      applySoundSettings(sharedSound, settings);
      return sharedSound.initAndPreload();
    },
  },
  {
    name: 'guidance',
    how: 'await',
    run: (launch) => launch.later.createGuidancePreferences(launch),
  },
  { name: 'signInConfig', how: 'start', run: ({ account }) => account.loadSignInConfig() },
  { name: 'natalSync', how: 'await', run: ({ later, settings }) => later.startNatalSync(settings) },
  { name: 'scopeServicesResume', how: 'await', run: (launch) => launch.scopeServices.resume() },
  {
    name: 'profile',
    how: 'start',
    run: ({ account }) => account.accountId !== undefined && account.refreshProfile(),
  },
  {
    name: 'root',
    how: 'await',
    run: (launch) => {
      const { platform, zone, settings, readings, natal, packs, account, location } = launch;
      launch.services = {
        platform,
        zone,
        settings,
        readings,
        natal,
        packs,
        account,
        appearance: new Appearance(settings),
        shell: new AppShell({
          beforeSwitch() {
            sharedSound.fadeLastBell();
            void readings.flushPendingSignPurge();
          },
        }),
        sound: sharedSound,
        location,
        heading: new HeadingService(platform, () => resolveCurrentFix(location)),
      };
    },
  },
  {
    stage: 'ready',
    how: 'await',
    run: async (launch) => {
      await launch.texts;
      const { services, stores } = launch;
      launch.view = (
        <Providers services={services}>
          <AppRoot />
          <StartupNotices storage={stores.storage} />
        </Providers>
      );
    },
  },
];

/**
 * Begins what later steps wait for. The database takes its time to open, and the page would have
 * nothing else to do.
 */
function beginAhead(launch: Launch): void {
  const { platform, zone } = launch;
  const packs = createContentPacks(platform, zone);
  launch.packs = packs;
  launch.timeZones = ensureTimeZoneDatabase().then(() => refreshDeviceTimeZone(platform.locale));
  launch.libraries = Promise.all([packs.actions.load(), packs.questions.load()]);
  launch.notes = packs.notes.load();
  // The steps that wait for them hear of a failure; meanwhile it isn't an unhandled one.
  for (const work of [launch.timeZones, launch.libraries, launch.notes]) work.catch(() => {});
}

/** As if the earlier records of whoever uses the app could not be brought over. */
function blockUsedScopes({ settings, readings }: LocalStores): void {
  const block = () => readings.repository.store.readOnlyScopes.add(settings.scope);
  block();
  settings.scopeListeners.listen(block);
}

/** The question is rarely asked, so its code comes only then. */
async function askLocationConsent(): Promise<boolean> {
  const { showLocationConsent } = await import('#place/location/location-consent.tsx');
  return showLocationConsent();
}

/** The chosen language's texts or, where they can't be had, the English ones. */
async function loadFirstTexts({ platform }: Launch): Promise<void> {
  const texts = textsOn(platform.locale);
  try {
    await texts.load(appLanguageNotifier.value);
  } catch {
    await texts.load('en');
  }
}

function mergeLinks(...sources: readonly LinkSource[]): LinkSource {
  return {
    listen(onLink) {
      const stops = sources.map((source) => source.listen(onLink));
      return () => {
        for (const stop of stops) stop();
      };
    },
  };
}
