/*
 * Queues events, keeps the queue in the preferences and posts it to the backend in batches. A
 * logged event starts a timer, and the timer or an outside call begins a pass, which sends from
 * the head of the queue until it is empty, a send fails or the pass is called off. A batch counts
 * as sent only on a 204; after a lost answer it is still queued and goes out again with the same
 * ids. A generation number ties a pass to the account and the setting it began with.
 */
import { clamp } from '#base/numbers.ts';
import { randomUuidV4 } from '#base/uuid.ts';
import { type AppPackage, reportedPlatform } from '#platform/app-package.ts';
import { browserAppStore } from '#platform/app-store.ts';
import type { Http } from '#platform/http.ts';
import { flagIn, type PreferencesStore } from '#platform/preferences.ts';
import { toBackend } from '../to-backend.ts';
import type { CheckedFields } from './checked-fields.ts';
import { DebouncedTask } from './debounced-task.ts';
import { batchBody, nextBatch } from './event-batch.ts';
import { EventQueue, type QueuedEvent } from './event-queue.ts';
import type { InstallInfo } from './install-info.ts';
import { dayTextAt, type ReportClock } from './local-day.ts';
import { analyticsKey } from './telemetry-logger.ts';
import type { TelemetrySink } from './telemetry-sink.ts';

interface EventUploaderParts {
  /** Of the backend. */
  readonly address: string;
  readonly http: Http;
  readonly preferences: PreferencesStore;
  readonly device: ReportClock;
  readonly app: AppPackage;
  readonly install: InstallInfo;
  readonly installId: string;
  readonly locale: () => string;
  readonly accountId: () => string | undefined;
  /** Renewed when it has to be. */
  readonly accessToken: () => Promise<string | undefined>;
  /** Completes when nothing moves on the screen. */
  readonly whenQuiet?: () => Promise<void>;
}

const soonMs = 5000;
const pauseMs = 30_000;
const answerMs = 15_000;

/** Keeps events until the backend has them, each under the account that it belongs to. */
export class EventUploader implements TelemetrySink {
  readonly #parts: EventUploaderParts;
  readonly #queue: EventQueue;
  readonly #writer: DebouncedTask;
  #timer: ReturnType<typeof setTimeout> | undefined;
  #call: AbortController | undefined;
  #isEnabled: boolean;
  #isUploading = false;
  #isDisposed = false;
  /** Rises when what is under way no longer holds. */
  #generation = 0;
  #failures = 0;
  #lastAccountId: string | undefined;

  constructor(parts: EventUploaderParts) {
    this.#parts = parts;
    // A choice that was never stored counts as consent to collect.
    this.#isEnabled = flagIn(parts.preferences, analyticsKey) ?? true;
    this.#queue = new EventQueue(parts.preferences);
    this.#queue.prune(parts.device.clock.now());
    // Events of an earlier visit go too when collection is off; initialise then brings the stored
    // text into line.
    if (!this.#isEnabled) this.#queue.clear();
    this.#writer = new DebouncedTask(() => this.#queue.store());
    this.#lastAccountId = parts.accountId();
  }

  async initialise(): Promise<void> {
    await this.#storeNow();
    this.#uploadIn(soonMs);
  }

  async logEvent(name: string, fields: CheckedFields): Promise<void> {
    if (!this.#isEnabled || this.#isDisposed) return;
    this.#queue.add(this.#eventOf(name, fields));
    this.#queue.prune(this.#parts.device.clock.now());
    this.#uploadIn(soonMs);
    // Nobody waits for the disk: the next event of this moment goes into the same text.
    void this.#storeWhenQuiet();
  }

  async #storeWhenQuiet(): Promise<void> {
    await this.#parts.whenQuiet?.();
    // A failed write stays owed in the writer, so the next store makes up for it.
    await this.#writer.schedule().catch(() => {});
  }

  #eventOf(name: string, props: CheckedFields): QueuedEvent {
    const { device, app, install, locale, accountId } = this.#parts;
    const atMs = Math.floor(device.clock.now());
    const account = accountId();
    const day = dayTextAt(device, atMs);
    const event = { id: randomUuidV4(), name, ts: atMs, day, signed_in: !!account, props };
    // Events share a batch only if this text is the same to the letter. A new locale or offset
    // therefore starts another batch, and the order of the members has to stay fixed.
    const context = {
      appVersion: app.version,
      platform: reportedPlatform,
      locale: locale(),
      channel: browserAppStore.channel,
      tzOffset: Math.trunc(device.zone.offsetMinutesAt(atMs)),
      ...install,
    };
    return {
      name,
      atMs,
      accountId: account ?? null,
      text: JSON.stringify(event),
      context: JSON.stringify(context),
    };
  }

  async setAnalyticsCollection(isOn: boolean): Promise<void> {
    this.#isEnabled = isOn;
    if (isOn) this.#uploadIn(soonMs);
    else {
      // The flag alone wouldn't do: turned off and quickly on again, it would let a pass from
      // before go on.
      this.#generation += 1;
      this.#stopTimer();
      this.#call?.abort();
      this.#queue.clear();
    }
    await this.#storeNow();
  }

  /**
   * The sink has these methods for others; here they do nothing.
   */
  async recordError(): Promise<void> {}
  async setUserProperty(): Promise<void> {}
  async setCrashCollection(): Promise<void> {}

  /** What belongs to an account that is no longer signed in is never sent. */
  onAccountChanged(): void {
    const accountId = this.#parts.accountId();
    if (accountId === this.#lastAccountId) return;
    this.#lastAccountId = accountId;
    this.#generation += 1;
    this.#call?.abort();
    // Events of a guest stay, as they are nobody's and go out without a token. When account a
    // gives way to b, only those of a are dropped.
    const others = this.#queue.events.filter(
      (event) => event.accountId !== null && event.accountId !== accountId,
    );
    this.#queue.drop(others);
    this.#storeNow().catch(() => {});
    this.#uploadIn(soonMs);
  }

  dispose(): void {
    this.#isDisposed = true;
    this.#stopTimer();
    this.#call?.abort();
    // Writes at once what the delay of the writer still holds back; being disposed stops uploads,
    // not this.
    this.#writer.flushNow().catch(() => {});
  }

  #stopTimer(): void {
    clearTimeout(this.#timer);
    this.#timer = undefined;
  }

  #uploadIn(delayMs: number): void {
    const isIdle = this.#isDisposed || !this.#isEnabled || this.#queue.events.length === 0;
    // A timer that runs is left alone. So a stream of events doesn't push the upload away, and a
    // new event doesn't cut short the pause after a failure.
    if (isIdle || this.#timer !== undefined) return;
    this.#timer = setTimeout(async () => {
      this.#timer = undefined;
      await this.#parts.whenQuiet?.();
      void this.uploadNow();
    }, delayMs);
  }

  #storeNow(): Promise<void> {
    // Marks the queue as changed, without which the flush would find nothing owed and write
    // nothing. An error reaches the caller through the flush, so it is swallowed here.
    this.#writer.schedule().catch(() => {});
    return this.#writer.flushNow();
  }

  /** Sends what waits, batch after batch. The page may go while the first is on its way. */
  async uploadNow({ outlivesPage = false } = {}): Promise<void> {
    if (this.#isUploading || !this.#isEnabled || this.#isDisposed) return;
    this.#isUploading = true;
    this.#stopTimer();
    const generation = this.#generation;
    const isCurrent = () => this.#isEnabled && !this.#isDisposed && this.#generation === generation;
    try {
      this.#queue.prune(this.#parts.device.clock.now());
      // While the page stays, a failed store ends the pass before anything is sent and counts as a
      // failure.
      const stored = this.#storeNow();
      // A page that is being left gets no second chance to send.
      if (!outlivesPage) await stored;
      else stored.catch(() => {});
      while (this.#queue.events.length > 0 && isCurrent())
        if (!(await this.#sendNext(isCurrent, outlivesPage))) break;
    } catch {
      // A call aborted by a new account, by opting out or by disposal says nothing about the
      // backend, so it doesn't lengthen the pause.
      if (isCurrent()) this.#failures += 1;
    } finally {
      this.#call = undefined;
      this.#isUploading = false;
      // Sets a timer only if events are left. The pause doubles with each failure in a row: 30 s
      // after none, 60 s after one, 120 s after two, and 960 s from the fifth on.
      this.#uploadIn(pauseMs * 2 ** clamp(this.#failures, 0, 5));
    }
  }

  /** False when the pass is over for now. */
  async #sendNext(isCurrent: () => boolean, outlivesPage: boolean): Promise<boolean> {
    const { accountId, accessToken, installId, address, http } = this.#parts;
    const head = this.#queue.events[0]!;
    const isForeign = head.accountId !== null && head.accountId !== accountId();
    const batch = isForeign ? [] : nextBatch(installId, this.#queue.events);
    // Nothing to send means that the head belongs to another account or is too large even alone.
    // It is dropped, or it would block all that stand behind it, and the pass goes on.
    if (batch.length === 0) {
      this.#queue.drop([head]);
      await this.#storeNow();
      return true;
    }
    const token = head.accountId === null ? undefined : await accessToken();
    // Getting the token takes time in which the account can change, so both are checked again.
    // Without a token the events of an account stay queued.
    if (!isCurrent() || (head.accountId !== null && (!token || head.accountId !== accountId())))
      return false;
    this.#call = new AbortController();
    const request = {
      method: 'POST',
      path: '/api/v2/app/events',
      accessToken: token,
      body: batchBody(installId, batch),
      timeoutMs: answerMs,
      signals: [this.#call.signal],
      outlivesPage,
    };
    const { status } = await http.send(toBackend(address, request));
    // A pass called off during the call leaves the queue as it is, even after a good answer; what
    // is still in it goes out again later.
    if (!isCurrent()) return false;
    // Any other status, even 200, throws into the catch of uploadNow: the batch stays and the
    // failure is counted.
    if (status !== 204) throw new Error(`event upload: ${status}`);
    this.#failures = 0;
    // Takes out just the events of this batch; those logged during the call remain.
    this.#queue.drop(batch);
    await this.#storeNow();
    return true;
  }
}
