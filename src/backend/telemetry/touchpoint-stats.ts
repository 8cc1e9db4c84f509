/*
 * Tallies what people do with each touchpoint and posts the tallies once their day has ended.
 * countOutcome raises a number in a map nested by day, by version and language, and by name and
 * outcome, then writes the whole map to preferences as JSON. A later upload posts the finished
 * days, takes out what the backend accepted and writes the rest back. The logger given to follow
 * governs it all: when usage may not be told, the map and its stored copy are cleared.
 */
import { integerOf, objectIn, objectInText } from '#base/json.ts';
import { clamp } from '#base/numbers.ts';
import { logFeatureUse } from '#base/usage-log.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import { contentLocaleCode } from '#l10n/request-language.ts';
import { type AppPackage, reportedPlatform } from '#platform/app-package.ts';
import type { Http } from '#platform/http.ts';
import type { PreferencesStore } from '#platform/preferences.ts';
import { toBackend } from '../to-backend.ts';
import { dayTextAt, dayTextNow, type ReportClock } from './local-day.ts';
import type { TelemetryLogger } from './telemetry-logger.ts';
import { featureActions } from './usage-vocabulary.ts';

export type TouchpointOutcome = 'shown' | 'tapped' | 'dismissed' | 'granted' | 'denied';

/** Counts of one day by app version and language, and in these by what happened. */
type Buckets = Record<string, Record<string, number>>;

interface TouchpointStatsParts {
  readonly address: string;
  readonly http: Http;
  readonly preferences: PreferencesStore;
  readonly device: ReportClock;
  readonly app: AppPackage;
  /** The language in which the app asks for texts. */
  readonly languageTag: () => string;
}

const key = 'tessavel_tp_metrics';
/**
 * The most counts in one request: 120 of them go out as 50, 50 and 20.
 */
const mostEntries = 50;
const mostCounted = 10_000;
const weekMs = 7 * msPerDay;
const answerMs = 10_000;

/**
 * Names the outcomes as featureActions does. Granted and denied have no entry, so they are tallied
 * but not logged as feature use.
 */
const toldActions = { shown: 'view', tapped: 'open', dismissed: 'dismiss' } as const;

/**
 * Keeps the counts above zero: of {a: 3, b: 0, c: -1} only a stays. What integerOf can't read
 * counts as 0 and goes, too.
 */
function countsIn(value: unknown): Record<string, number> {
  const counts = Object.entries(objectIn(value) ?? {});
  return Object.fromEntries(
    counts.flatMap(([name, count]) =>
      (integerOf(count) ?? 0) > 0 ? [[name, count as number]] : [],
    ),
  );
}

/**
 * Text that is absent or holds no object gives an empty map, so a first start and a damaged store
 * both begin from nothing.
 */
function storedDays(text: unknown): Map<string, Buckets> {
  const days = Object.entries(objectInText(text) ?? {});
  return new Map(
    days.map(([day, buckets]) => [
      day,
      Object.fromEntries(
        Object.entries(objectIn(buckets) ?? {}).map(([name, counts]) => [name, countsIn(counts)]),
      ),
    ]),
  );
}

/** Counts what comes of each interruption, without account or device, and tells it a day later. */
export class TouchpointStats {
  readonly #parts: TouchpointStatsParts;
  /**
   * Read once from preferences; after that this map leads and the stored text is a copy of it.
   */
  readonly #days: Map<string, Buckets>;
  #isUploading = false;
  #logger: TelemetryLogger | undefined;

  constructor(parts: TouchpointStatsParts) {
    this.#parts = parts;
    this.#days = storedDays(parts.preferences.get(key));
  }

  /** The logger, which comes later, decides whether anything is counted or goes on waiting. */
  follow(logger: TelemetryLogger): void {
    this.#logger = logger;
    const heed = () => {
      if (!this.#mayTell) this.#forget();
    };
    heed();
    logger.listen(heed);
  }

  /**
   * True until a logger is followed, so early outcomes are counted; follow then clears them at
   * once if usage may not be told.
   */
  get #mayTell(): boolean {
    return this.#logger?.tellsUsage ?? true;
  }

  #forget(): void {
    // The logger notifies on other changes as well, and with nothing counted there is nothing to
    // remove.
    if (this.#days.size === 0) return;
    this.#days.clear();
    void this.#parts.preferences.remove(key);
  }

  countOutcome(name: string, outcome: TouchpointOutcome): void {
    const feature = `touchpoint_${name}`;
    // A tap on the inbox becomes feature touchpoint_inbox with action open. A name without an
    // entry in featureActions skips this and is still tallied below. The cast picks one touchpoint
    // for all of them, which works because they share the same three actions.
    if (Object.hasOwn(featureActions, feature) && outcome in toldActions)
      logFeatureUse(
        feature as 'touchpoint_inbox',
        toldActions[outcome as keyof typeof toldActions],
      );
    if (!this.#mayTell) return;
    const { device, app, languageTag } = this.#parts;
    const day = dayTextNow(device);
    const buckets = this.#days.get(day) ?? {};
    this.#days.set(day, buckets);
    // Version and language are joined as in "1.2.3|en" and split at the bar again in #send. The
    // language is read at each count, so a change of it during the day starts a second bucket.
    const bucket = `${app.version}|${languageTag()}`;
    buckets[bucket] ??= {};
    const count = `${name}:${outcome}`;
    buckets[bucket][count] = (buckets[bucket][count] ?? 0) + 1;
    this.#save();
  }

  /** Today's counts, for who looks at them on the device. */
  get today(): Buckets {
    // On a day without counts this is a new empty object that isn't put into the map.
    return this.#days.get(dayTextNow(this.#parts.device)) ?? {};
  }

  #save(): void {
    void this.#parts.preferences.set(key, JSON.stringify(Object.fromEntries(this.#days)));
  }

  /** Sends the days that are over, and forgets those of more than a week ago. */
  async upload(): Promise<void> {
    // A second call during an upload returns at once, as it would otherwise post the same counts
    // again.
    if (this.#isUploading) return;
    this.#isUploading = true;
    const { device } = this.#parts;
    const today = dayTextNow(device);
    // Taken from the clock moved back seven days. Days are compared as text here and below, so the
    // order of the texts has to be the order of the days.
    const weekAgo = dayTextAt(device, device.clock.now() - weekMs);
    try {
      // A copy in an array, since the loop deletes from the map; today is left out because it is
      // still being counted.
      const over = [...this.#days].filter(([day]) => day < today);
      for (const [day, buckets] of over) {
        for (const [bucket, counts] of Object.entries(buckets)) {
          // With today the 25th, weekAgo is the 18th: counts of the 17th are dropped unsent, those
          // of the 18th still get a try.
          const isDone = day < weekAgo || (await this.#send(day, bucket, counts));
          if (isDone || Object.keys(counts).length === 0) delete buckets[bucket];
        }
        if (Object.keys(buckets).length === 0) this.#days.delete(day);
      }
      if (over.length > 0) this.#save();
    } finally {
      // In finally, so that an error on the way doesn't block every later upload.
      this.#isUploading = false;
    }
  }

  /** Takes out of the counts what has arrived; true when the rest needs no further try. */
  async #send(day: string, bucket: string, counts: Record<string, number>): Promise<boolean> {
    const [appVersion, language = 'zh'] = bucket.split('|');
    // Only names of the form point:action can be told. Others are passed over here and go when
    // upload deletes the finished bucket.
    const entries = Object.entries(counts).filter(([name]) => name.split(':').length === 2);
    // Whoever switches reports off meanwhile means these, too.
    for (let at = 0; at < entries.length && this.#days.has(day); at += mostEntries) {
      const slice = entries.slice(at, at + mostEntries);
      const body = JSON.stringify({
        schema: 1,
        day,
        appVersion,
        platform: reportedPlatform,
        locale: contentLocaleCode(language),
        counts: slice.map(([name, count]) => {
          const [point, action] = name.split(':');
          return { point, action, n: clamp(count, 1, mostCounted) };
        }),
      });
      const status = await this.#post(body);
      // Too many requests counts as done: upload then deletes the bucket with whatever of it is
      // left, instead of asking again.
      if (status === 429) return true;
      if (status < 200 || status > 299) return false;
      // Taken out slice by slice: if the second request fails, the first fifty aren't sent twice
      // at the next upload.
      for (const [name] of slice) delete counts[name];
    }
    return true;
  }

  /**
   * Any failure to get an answer becomes status 0, which #send treats like a refusal, so the
   * counts stay for the next upload.
   */
  async #post(body: string): Promise<number> {
    const { address, http } = this.#parts;
    try {
      const request = { method: 'POST', path: '/api/v2/app/metrics', body, timeoutMs: answerMs };
      return (await http.send(toBackend(address, request))).status;
    } catch {
      return 0;
    }
  }
}
