/*
 * Brings the app from an opened platform to a view that can be shown, in three phases: the device,
 * the user's data, then the services over both. What takes long is begun early and kept as a
 * promise, and a later stage waits for it under its own name; the time zones, for instance, are
 * begun in the first phase and awaited in the second. Parts that the app can do without may come
 * out undefined, and what follows them has to allow for that. The order matters: settings come
 * before the account, and the account's scope is set before the services that read those settings.
 */
import type { ReactNode } from 'react';
import { TokenStore } from '#backend/account/session/token-store.ts';
import type { LegalInfo } from '#backend/manifest/legal-info.ts';
import { regionFeaturesFor } from '#backend/region-features.ts';
import { ValueNotifier } from '#base/notifier.ts';
import { heedOwnClock } from '#calendar/own-clock.ts';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { guidanceOf } from '#guidance/guidance-engine.ts';
import { appLanguageNotifier } from '#l10n/app-language.ts';
import { languageTagOf } from '#l10n/locales.ts';
import { NotificationService } from '#notify/reminders/notification-service.ts';
import { HeadingService } from '#place/compass/heading-service.ts';
import { LocationService } from '#place/location/location-service.ts';
import { resolveCurrentFix } from '#place/location/solar-observer.ts';
import type { LinkSource } from '#platform/app-links.ts';
import { deviceTimeZone, refreshDeviceTimeZone } from '#platform/device-time-zone.ts';
import { loadPart } from '#platform/load-part.ts';
import type { Platform } from '#platform/platform.ts';
import { belongsToStart } from '#platform/spare-time.ts';
import { AppShell } from '#services/app-shell.ts';
import { Appearance } from '#services/appearance.ts';
import type { AppServices } from '#services/services.ts';
import { countSession, isReturningUser } from '#services/touchpoints/first-seen.ts';
import { NatalStore } from '#store/birth/natal-store.ts';
import { initLocalStores, type LocalStores } from '#store/local-stores.ts';
import { loadAppLanguage, localeNameFor } from '#store/settings/app-language-setting.ts';
import { applySoundSettings } from '#ui/sound/sound-choices.ts';
import { sharedSound } from '#ui/sound/sound-service.ts';
import { AppRoot } from '../app-root.tsx';
import { loadIntroduction } from '../first-run/follow-introduction.ts';
import { isOnboardingDone } from '../first-run/introduction-seen.ts';
import { Providers } from '../providers.tsx';
import { createClassicsLibrary, createContentPacks, wordSignsBy } from './content-host.ts';
import { createAccount, createAccountScope } from './create-account.ts';
import { createFeedback, startFeedbackOutbox } from './create-feedback.ts';
import { createTelemetry, createTouchpointStats } from './create-telemetry.ts';
import { createTouchpoints } from './create-touchpoints.ts';
import { loadFirstTexts } from './first-texts.ts';
import { ahead, type Launch } from './launch.ts';
import { awaitTurn, leaveWhenAsked } from './sole-use.ts';
import { startSettingsSync } from './start-settings-sync.ts';
import { StartupNotices } from './startup-notices.tsx';

/** On a weak signal the code of the database takes long to come. */
const longestMakingMs = 15_000;

/** Everything that happens between the first frame and the app, one after the other. */
export async function startApp(launch: Launch): Promise<StartedApp> {
  // Each phase takes what the one before it returned, so they can't run side by side. What may
  // overlap travels between them as promises.
  const device = await openDevice(launch);
  const data = await openData(launch, device);
  return openServices(launch, { ...device, ...data });
}

/**
 * What the caller gets once the last stage is over.
 */
export interface StartedApp {
  /** On a new device it is still being made. */
  readonly database: Promise<unknown>;
  /**
   * Carries taps on reminders too, if the notification service could be made.
   */
  readonly links: LinkSource;
  readonly services: AppServices;
  readonly view: ReactNode;
}

/**
 * Taken from what the phases return, so a field added there reaches the next phase without being
 * declared again.
 */
type Device = Awaited<ReturnType<typeof openDevice>>;
type Data = Awaited<ReturnType<typeof openData>>;

/** What another tab may change as long as it has the app. */
async function lookAround(launch: Launch) {
  const { platform } = launch;
  // Begun before the preferences are opened, so that the two overlap. openData hands this same
  // promise to the stores.
  const hasDatabases = ahead(platform.hasDatabases());
  const preferences = await launch.stage('preferences', () => platform.openPreferences());
  // Whoever is new begins with it.
  if (!isReturningUser(preferences) && !isOnboardingDone(preferences))
    loadPart(loadIntroduction).catch(() => {});
  await launch.step('language', () => loadAppLanguage(preferences));
  return { preferences, hasDatabases, texts: ahead(loadFirstTexts(platform)) };
}

/** What is there before anything of the user's is opened, and what takes its time to come. */
async function openDevice(launch: Launch) {
  const { platform, progress, zone } = launch;
  // Asked at once but awaited only at the 'soleUse' step, so the first look around doesn't wait
  // for the answer.
  const isAlone = ahead(platform.soleUse.begin());
  // Whoever asks for the session later finds the place of secrets open.
  ahead(new TokenStore(platform.secureKeys).readRefreshToken());
  // A first look on the guess that no other tab has the app. If that proves wrong, the result is
  // replaced as a whole after the wait, since preferences and databases may have changed
  // meanwhile.
  let found = await lookAround(launch);
  if (!(await launch.step('soleUse', () => isAlone))) {
    await awaitTurn(platform, progress);
    found = await lookAround(launch);
  }
  // Awaited before the return, which begins to fetch two of these packs.
  const packs = await launch.step('ahead', () => createContentPacks(platform, zone));
  return {
    ...found,
    packs,
    timeZones: ahead(openTimeZones(platform)),
    libraries: ahead(Promise.all([packs.actions.atHand(), packs.questions.atHand()])),
  };
}

/**
 * openDevice begins this without waiting; the 'timezone' stage in openData waits for its end and
 * meets its failure.
 */
async function openTimeZones({ clock, locale, zone }: Platform): Promise<void> {
  await ensureTimeZoneDatabase();
  // Before anyone else hears of a new zone.
  deviceTimeZone.listen(() => heedOwnClock(zone, clock.now()));
  // Comes after the listener, so that a zone changed by this very refresh is heard too.
  await refreshDeviceTimeZone(locale);
}

/** The user's records and settings, and who has them. */
async function openData(launch: Launch, { preferences, packs, ...coming }: Device) {
  const { platform, progress, zone } = launch;
  const stores = await launch.step('localStores', () => {
    // The arrow keeps the call on the launch; the bare method handed over would lose its `this`.
    const runStage: Launch['stage'] = (stage, work) => launch.stage(stage, work);
    // The platform is copied with one answer replaced, so the question asked in lookAround isn't
    // put a second time. firstScreen uses allSettled because it only marks a moment: a text that
    // fails to load still lets it come.
    const opening = initLocalStores({
      platform: { ...platform, hasDatabases: () => coming.hasDatabases },
      preferences,
      runStage,
      firstScreen: Promise.allSettled([launch.firstPage, coming.texts, coming.libraries]),
    });
    // Gets the opening while it is still under way, not only the finished stores.
    leaveWhenAsked(platform, progress, opening);
    return opening;
  });
  const { settings, readings, inbox, storage } = stores;
  // Set only if a database is still being made. The start doesn't wait for it: a failure is put
  // down in the progress, and the promise itself goes on to the caller as StartedApp.database.
  if (storage.making) {
    storage.making.catch((error) => progress.recordFailure(error));
    // Whoever casts at once waits for it, and what can come later is to leave it the network.
    belongsToStart(storage.making, longestMakingMs);
  }
  // Set up before openServices can move the settings to an account's scope.
  if (launch.blockScopes) blockUsedScopes(stores);

  // Read before this session is counted on the next line, so the answer can't depend on what the
  // counting changes.
  const returningUser = isReturningUser(preferences);
  launch.start('reviewSession', () => countSession(preferences, platform.clock.now()));
  const natal = new NatalStore(settings, platform.clock.now);
  const shared = { preferences, settings, inbox };
  const regionFeatures = regionFeaturesFor(zone);
  // Empty at first. Touchpoints, notifications and the services share this one notifier, so a
  // value set later reaches them all.
  const legalInfo = new ValueNotifier<LegalInfo>({});
  // Made before there is any telemetry; openServices connects the two.
  const touchpointStats = createTouchpointStats({ platform, settings });
  // Undefined after a failure, hence the optional access further on. Somebody without a trace in
  // the preferences still counts as known if they have signs of their own.
  const touchpoints = await launch.attempt('touchpoints', 'touchpoints init failed: ', async () => {
    const isKnownUser = returningUser || readings.current.hasOwnSigns;
    const parts = { platform, zone, regionFeatures, legalInfo, stats: touchpointStats };
    const made = createTouchpoints({ ...shared, ...parts, readings });
    void made.seenVersions.prepare(made.version, { isKnownUser });
    return made;
  });
  const news = { regionFeatures, legalInfo, touchpointStats, touchpoints };
  // Comes after the touchpoints because it starts on their refreshed signal, which is undefined if
  // they failed.
  const reminders = await launch.attempt('notifications', 'notifications init failed: ', () => {
    const made = new NotificationService({ ...news, platform, settings, readings, inbox });
    made.start(touchpoints?.refreshed);
    return made;
  });
  const links = reminders ? mergeLinks(platform.links, reminders.taps) : platform.links;

  // Begun in openDevice; only what is left of the work is waited for here.
  await launch.stage('timezone', () => coming.timeZones);
  const location = new LocationService(settings, platform);
  // Set before anything below can ask for a location.
  if (zone === 'cn') location.consentPresenter = askLocationConsent;
  // With them at hand the first picture has its sky, and needn't be drawn again for it.
  launch.start('zoneCities', () => location.loadZoneCities());
  // The actions and questions that openDevice began to fetch have to be there before the signs are
  // worded from the packs.
  await launch.stage('actions', () => coming.libraries);
  const wordSigns = wordSignsBy(packs, readings.repository);
  launch.later('hexagramNotes', () => packs.notes.atHand());
  // The signs are worded again only once the texts are in. The language is read at each call, so a
  // run after a change fetches the texts of the new one.
  const loadActionTexts = async () => {
    await packs.actionTexts.load(languageTag(platform));
    wordSigns();
  };
  await launch.step('actionTexts', loadActionTexts);
  // Later changes of language aren't awaited by anyone; the first load above is part of the start.
  appLanguageNotifier.listen(() => void loadActionTexts());
  return { stores, settings, readings, natal, news: { ...news, reminders }, links, location };
}

/** The account and what belongs to it, then the view of it all. */
async function openServices(launch: Launch, opened: Device & Data): Promise<StartedApp> {
  const { platform, zone } = launch;
  const { stores, natal, packs, location, news, links } = opened;
  const { settings, readings, inbox } = stores;
  const account = createAccount(platform, stores);
  // Has to end before accountId is read below, or someone with a stored session would be taken for
  // a guest.
  await launch.stage('account', () => account.ensureSessionRestored());
  // A guest has no account id and keeps the present scope. For anybody else it changes here,
  // before telemetry, feedback, sound and guidance are given the settings.
  if (account.accountId !== undefined) settings.setCurrentScope(account.accountId);

  const reporting = { platform, zone, settings, account };
  const telemetry = await launch.step('telemetry', () => createTelemetry(reporting));
  news.touchpointStats.follow(telemetry);
  launch.start('locationPermission', () => location.refreshPermissionStatus());
  launch.later('locationRefresh', () => location.currentLocation());
  await launch.stage('photos', () => readings.photos.ensureReady());
  // Undefined in the China zone, and so it stays in the services: whoever uses it has to check.
  const feedback =
    zone === 'cn' ? undefined : createFeedback({ platform, settings, account, telemetry, inbox });
  // Runs beside the start; the steps below don't wait for the outbox.
  if (feedback)
    void launch.attempt('feedback', 'feedback start failed: ', () =>
      startFeedbackOutbox(feedback, platform, news.touchpoints?.refreshed),
    );
  const accountScope = createAccountScope(platform, stores, account);
  // The settings are applied before the preloading, which is left for later.
  applySoundSettings(sharedSound, settings);
  launch.later('sound', () => sharedSound.initAndPreload());
  await launch.step('guidance', () =>
    guidanceOf({ platform, settings, readings, natal, touchpoints: news.touchpoints }),
  );
  launch.later('signInConfig', () => account.loadAuthConfig());
  // Needs the restored account, and the natal store made in openData.
  await launch.step('natalSync', () => startSettingsSync({ platform, stores, natal, account }));
  launch.later('accountScope', () => {
    // In the background it rests; whoever comes back wakes it.
    if (platform.lifecycle.state.value === 'resumed') accountScope.resume();
  });
  if (account.accountId !== undefined) launch.later('profile', () => account.refreshProfile());

  const services: AppServices = {
    platform,
    zone,
    ...news,
    settings,
    readings,
    inbox,
    natal,
    packs,
    classics: createClassicsLibrary(platform, zone),
    account,
    accountScope,
    telemetry,
    feedback,
    appearance: new Appearance(settings),
    shell: new AppShell({
      // The purge is only set going, so the switch doesn't wait for it.
      beforeSwitch() {
        sharedSound.fadeLastBell();
        void readings.flushPendingSignPurge();
      },
    }),
    sound: sharedSound,
    location,
    heading: new HeadingService(platform, () => resolveCurrentFix(location)),
  };
  for (const pack of [packs.actions, packs.questions, packs.notes])
    launch.later('contentRefresh', () => pack.refreshIfDue());
  // The last stage waits for the texts begun in lookAround, so no view is handed over before them.
  await launch.stage('ready', () => opened.texts);
  // Only describes the view; nothing in it is rendered until the caller does so.
  const view = (
    <Providers services={services}>
      <StartupNotices storage={stores.storage}>
        <AppRoot />
      </StartupNotices>
    </Providers>
  );
  // With no database in the making this resolves at once, so the caller can wait for it in either
  // case.
  return { database: ahead(Promise.resolve(stores.storage.making)), links, services, view };
}

/** As if the earlier records of whoever uses the app could not be brought over. */
function blockUsedScopes({ settings, readings }: LocalStores): void {
  // Reads the scope at each call, so after a change it adds the new one. Scopes added before stay
  // blocked.
  const block = () => readings.repository.store.readOnlyScopes.add(settings.scope);
  // The listener hears only of changes to come, so the present scope is blocked by hand.
  block();
  settings.scopeListeners.listen(block);
}

/** The question is rarely asked, so its code comes only then. */
async function askLocationConsent(): Promise<boolean> {
  const { showLocationConsent } = await import('#place/location/location-consent.tsx');
  return showLocationConsent();
}

/**
 * Worked out anew at each call, so it follows the language chosen at that moment.
 */
const languageTag = ({ locale }: Platform): string =>
  languageTagOf(localeNameFor(appLanguageNotifier.value, locale));

/**
 * One listener hears every source, and the function it gets back stops them all. Nothing is
 * filtered: a link that two sources report is heard twice.
 */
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
