import { vi } from 'vitest';
import { ValueNotifier } from '#base/notifier.ts';
import { addUsageSink, type UsageFields } from '#base/usage-log.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import { HeadingService } from '#place/compass/heading-service.ts';
import { CityIndex } from '#place/location/city-index.ts';
import { parseCityTable } from '#place/location/city-table.ts';
import { LocationService } from '#place/location/location-service.ts';
import { resolveCurrentFix } from '#place/location/solar-observer.ts';
import { StandInHeading, StandInLocation } from '#place/stand-ins.ts';
import { browserLocale } from '#platform/device-locale.ts';
import type { LifecycleState } from '#platform/lifecycle.ts';
import { openMemoryDatabase } from '#platform/memory-database.ts';
import { memoryFiles } from '#platform/memory-files.ts';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import type { DeviceMotion, MotionSample } from '#platform/motion.ts';
import type { Platform } from '#platform/platform.ts';
import { AppShell } from '#services/app-shell.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { NatalStore } from '#store/birth/natal-store.ts';
import { openStores } from '#store/local-stores.ts';
import { recordJobs } from '#store/records/record-jobs.ts';
import { SilentBackend } from '#ui/sound/silent-backend.ts';
import { SoundService } from '#ui/sound/sound-service.ts';
import type { HomeServices } from './state/home-core.ts';
import { type HomeDialParts, HomeDialState } from './state/home-dial-state.ts';

/** A phone that is shaken by hand. */
class StandInMotion implements DeviceMotion {
  readonly #listeners = new Set<(sample: MotionSample) => void>();
  /**
   * Gets an "ask" for each request for access, so a test can tell whether and how often the phone
   * was asked.
   */
  readonly calls: string[] = [];

  async requestAccess() {
    this.calls.push('ask');
    return true;
  }

  listen(onSample: (sample: MotionSample) => void): () => void {
    this.#listeners.add(onSample);
    return () => {
      this.#listeners.delete(onSample);
    };
  }

  /**
   * True as long as one listener has not been removed; shows whether the shaking is still being
   * listened to.
   */
  get isHeard(): boolean {
    return this.#listeners.size > 0;
  }

  /** In g, along one axis. */
  send(g: number): void {
    // Goes through a copy, so a listener that leaves or joins while a sample is handed out doesn't
    // change who gets this one. `send(2)` gives x = 19.6133 in m/s².
    for (const listener of [...this.#listeners]) listener({ x: g * 9.80665, y: 0, z: 0 });
  }
}

/**
 * Rows as `parseCityTable` reads them, split by tabs. Empty columns keep their tabs; dropping one
 * would shift those after it.
 */
const cities = [
  '7\t48.137\t11.575\tEurope/Berlin\tDE\tBavaria\t1260391\tMunich\t\t慕尼黑\t\t',
  '8\t52.52\t13.405\tEurope/Berlin\tDE\tBerlin\t3426354\tBerlin\t\t柏林\t\t',
].join('\n');

interface HomeFixtureOptions {
  readonly zoneId?: string;
  readonly nowMs?: number;
  /**
   * Spread last into the state's parts, so it wins over the fixture's own. With another
   * `openSignViewer`, `opened` stays empty and `closeSign` has nothing to close.
   */
  readonly parts?: Partial<HomeDialParts>;
}

/**
 * The home screen's state on a made-up phone, with a real store in memory. Time stands still but for
 * `pass`, which also lets animations run.
 */
export async function openHome({
  zoneId = 'Europe/Berlin',
  nowMs = Date.UTC(2026, 2, 10, 9),
  parts,
}: HomeFixtureOptions = {}) {
  // Comes before anything is built, so the services never see the real time. Months count from 0:
  // the default is 10 March 2026, 09:00 UTC, which is 10:00 in Berlin.
  vi.useFakeTimers({ now: nowMs });
  // Frames become faked timers 16 ms apart, so `pass(1000)` runs about 62 of them.
  vi.stubGlobal('requestAnimationFrame', (call: FrameRequestCallback) =>
    setTimeout(() => call(performance.now()), 16),
  );
  const motion = new StandInMotion();
  const compass = new StandInHeading();
  const position = new StandInLocation();
  const zoneClock = new ZoneClock(zoneId, {
    id: '',
    offsetMinutesAt: () => 0,
    abbreviationAt: () => '',
  });
  // One object for the platform, the sound and the test: a state set by the test reaches both.
  const lifecycle = { state: new ValueNotifier<LifecycleState>('resumed'), restart() {} };
  const preferences = memoryPreferences();
  const database = await openMemoryDatabase({ jobs: recordJobs });
  // Holds just what the home screen's state has needed so far. The casts to `Platform` below hide
  // that from the type check, so code that reaches for another member finds undefined and the
  // member has to be added here.
  const platform: Partial<Platform> = {
    clock: { now: () => Date.now() },
    hasDatabases: async () => true,
    // The same database at every opening, so what was written can be read again as long as the
    // fixture lives.
    openDatabase: async () => database,
    openPreferences: async () => preferences,
    startupTexts: { read: () => undefined, write: () => true },
    files: memoryFiles(),
    zone: {
      id: zoneId,
      // Asked for each instant, so the offset follows the zone's summer time; the abbreviation
      // beside it is fixed.
      offsetMinutesAt: (instantMs) => zoneClock.offsetMinutesAt(instantMs),
      abbreviationAt: () => 'CET',
    },
    locale: { ...browserLocale, languageTags: () => ['de-DE'], timeZoneId: async () => zoneId },
    lifecycle,
    location: position,
    geocoder: { isPresent: async () => false, placemarks: async () => [] },
    motion,
    heading: compass,
  };
  // Settings and readings come first, since the location service and the birth data are built on
  // the settings.
  const { settings, readings } = await openStores({ platform: platform as Platform });
  const location = new LocationService(
    settings,
    platform as Platform,
    async () => new CityIndex(parseCityTable(cities, '')),
  );
  const services: HomeServices = {
    platform: platform as Platform,
    settings,
    readings,
    natal: new NatalStore(settings),
    location,
    shell: new AppShell(),
    heading: new HeadingService(platform as Platform, () => resolveCurrentFix(location)),
    sound: new SoundService({
      haptics: { pulse() {} },
      clock: { now: () => Date.now() },
      lifecycle,
      hasBeenTouched: () => true,
      // Fixed, so that runs repeat exactly.
      random: () => 0.5,
      backends: [() => new SilentBackend('test')],
    }),
  };
  // `steps` makes a line of each cast event here; without an action the event's name takes its
  // place, so a `draw_sign` by coins with no reason reads "coins draw_sign".
  const log: (UsageFields & { readonly event: string })[] = [];
  const stopLog = addUsageSink((event, fields) => log.push({ event, ...fields }));

  const opened: SignResult[] = [];
  // Holds the resolve function of each sign still open, in the order they were opened.
  const closing: (() => void)[] = [];
  const home = new HomeDialState({
    services,
    // The promise stays pending until `closeSign`, as if the person were still reading the sign.
    openSignViewer: (sign) => {
      opened.push(sign);
      return new Promise((resolve) => closing.push(resolve));
    },
    ...parts,
  });
  // The async form also lets promises settle between timers, which the stores and the opening of a
  // sign need.
  const pass = (durationMs: number) => vi.advanceTimersByTimeAsync(durationMs);
  const stop = home.start();
  home.life.setActive(true);
  // What `start` set going can finish before the test begins; the clock then stands one second
  // after `nowMs`.
  await pass(1000);
  return {
    home,
    services,
    device: services.platform.zone,
    motion,
    compass,
    position,
    lifecycle,
    pass,
    /** The signs that were shown, the last one last. */
    opened,
    // Closes the sign that was opened first and gives the state a second to react. With none open,
    // just the second passes.
    async closeSign() {
      closing.shift()?.();
      await pass(1000);
    },
    /** What was noted of casts: method, action and reason. */
    steps: () =>
      log
        .filter(({ event }) => event === 'cast_step' || event === 'draw_sign')
        .map(({ event, cast_method, action = event, reason = '' }) =>
          [cast_method, action, reason].join(' ').trim(),
        ),
    log,
    /** The screen goes; time goes on. */
    leave: stop,
    async close() {
      // Runs a second time when the test has already called `leave`.
      stop();
      stopLog();
      // The app's one frame loop outlives the screen, so what moves comes to rest first.
      await pass(5000);
      // Has to follow the last `pass`, which works on faked timers alone.
      vi.useRealTimers();
      vi.unstubAllGlobals();
    },
  };
}

export type HomeFixture = Awaited<ReturnType<typeof openHome>>;
