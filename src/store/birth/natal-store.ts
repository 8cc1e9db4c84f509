import { type Listenable, type Listener, Notifier } from '#base/notifier.ts';
import { turns } from '#base/turns.ts';
import { systemClock } from '#platform/clock.ts';
import { setOrRestore } from '#platform/preferences.ts';
import { StoreError } from '#platform/store-error.ts';
import { deriveNatalToken } from '#signs/engine/natal-token.ts';
import { guestScope, scopedKeyFor } from '../records/user-scope.ts';
import type { AppSettings } from '../settings/app-settings.ts';
import { markBirthPending, natalVersionOf } from './birth-sync-marks.ts';
import { type NatalChart, rememberedChart } from './natal-chart.ts';
import { type NatalEntry, natalEntryKey, natalEntryText, readNatalEntry } from './natal-entry.ts';
import { natalKey } from './natal-key.ts';

/** The user's birth, one for each account scope. Tells when it or its chart has changed. */
export class NatalStore implements Listenable {
  /** Tells that an account's birth, or its deletion, waits to be sent. */
  readonly pushWanted = new Notifier();
  readonly #settings: AppSettings;
  readonly #now: () => number;
  readonly #chartOf = rememberedChart();
  readonly #takeTurn = turns();
  readonly #changes = new Notifier();
  #entry: NatalEntry | undefined;

  constructor(settings: AppSettings, now: () => number = systemClock.now) {
    this.#settings = settings;
    this.#now = now;
    this.#entry = this.#read();
    settings.scopeListeners.listen(() => this.#reload());
    settings.settingsRevision.listen(() => this.#changes.notify());
  }

  listen(listener: Listener): () => void {
    return this.#changes.listen(listener);
  }

  get entry(): NatalEntry | undefined {
    return this.#entry;
  }

  /** Nothing for a birth that the calendar can make nothing of. */
  get chart(): NatalChart | undefined {
    return this.chartOf(this.#entry);
  }

  chartOf(entry: NatalEntry | undefined): NatalChart | undefined {
    return entry && this.#chartOf(entry, this.#settings.dayPolicy);
  }

  /** The birth that open pages show, which may be that of somebody whose session has ended. */
  get shownEntry(): NatalEntry | undefined {
    const { pageScope } = this.#settings;
    return pageScope === this.#settings.scope ? this.#entry : this.entryIn(pageScope);
  }

  entryIn(scope: string): NatalEntry | undefined {
    return readNatalEntry(this.#settings.preferences, scope);
  }

  /** Fails where the device doesn't keep it; the former birth then stays. */
  setEntry(entry: NatalEntry, scope?: string): Promise<void> {
    return this.#change(entry, scope);
  }

  /** Fails where the device doesn't let go of it; the birth then stays. */
  clear(scope?: string): Promise<void> {
    return this.#change(undefined, scope);
  }

  /** Stands for the birth in a cast. */
  natalTokenOf(seedId: string): string | undefined {
    try {
      return this.#entry && deriveNatalToken(seedId, natalKey(this.#entry));
    } catch {
      return undefined;
    }
  }

  /**
   * Puts what the server has in place of an account's birth. The change of somebody who was quicker
   * stands: that is asked when nobody else can write.
   */
  takeIn(
    accountId: string,
    entry: NatalEntry | undefined,
    isStillGood: () => boolean,
  ): Promise<boolean> {
    return this.#takeTurn(async () => {
      if (!isStillGood()) return false;
      await this.#keep(accountId, entry);
      return true;
    });
  }

  #read(): NatalEntry | undefined {
    return readNatalEntry(this.#settings.preferences, this.#settings.scope);
  }

  #reload(): void {
    this.#entry = this.#read();
    this.#changes.notify();
  }

  #change(entry: NatalEntry | undefined, scope = this.#settings.scope): Promise<void> {
    const { preferences } = this.#settings;
    return this.#takeTurn(async () => {
      const former = readNatalEntry(preferences, scope);
      if (scope === guestScope || textOf(former) === textOf(entry)) return this.#keep(scope, entry);
      const changedAt = this.#laterThan(former, natalVersionOf(preferences, scope));
      // The mark is stored together with the change, so that neither is there without the other.
      await Promise.all([
        this.#keep(scope, entry && { ...entry, updatedAt: changedAt }),
        markBirthPending(preferences, scope, entry ? undefined : changedAt),
      ]);
      this.pushWanted.notify();
    });
  }

  /** What is chosen now counts as later than what it replaces, however the clocks of devices go. */
  #laterThan(...replaced: readonly ({ readonly updatedAt: number } | undefined)[]): number {
    const times = replaced.map((state) => (state?.updatedAt ?? 0) + 1);
    return Math.max(Math.floor(this.#now()), ...times);
  }

  async #keep(scope: string, entry: NatalEntry | undefined): Promise<void> {
    const { preferences } = this.#settings;
    const key = scopedKeyFor(scope, natalEntryKey);
    if (!(await setOrRestore(preferences, key, textOf(entry))))
      throw new StoreError('database', 'full', 'preferences');
    if (scope === this.#settings.scope) this.#reload();
    else if (scope === this.#settings.pageScope) this.#changes.notify();
  }
}

const textOf = (entry: NatalEntry | undefined) => entry && natalEntryText(entry);
