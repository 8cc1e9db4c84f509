import { type Listenable, type Listener, Notifier } from '#base/notifier.ts';
import { turns } from '#base/turns.ts';
import { setOrRestore, textIn } from '#platform/preferences.ts';
import { StoreError } from '#platform/store-error.ts';
import { deriveNatalToken } from '#signs/engine/natal-token.ts';
import type { AppSettings } from '../settings/app-settings.ts';
import { type NatalChart, rememberedChart } from './natal-chart.ts';
import { type NatalEntry, natalEntryText, parseNatalEntry } from './natal-entry.ts';
import { natalKey } from './natal-key.ts';

const preferenceKey = 'tessavel_natal';

/** The user's birth, one for each account scope. Tells when it or its chart has changed. */
export class NatalStore implements Listenable {
  readonly #settings: AppSettings;
  readonly #chartOf = rememberedChart();
  readonly #takeTurn = turns();
  readonly #changes = new Notifier();
  #entry: NatalEntry | undefined;

  constructor(settings: AppSettings) {
    this.#settings = settings;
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
    return this.#entry && this.#chartOf(this.#entry, this.#settings.dayPolicy);
  }

  /** Fails where the device doesn't keep it; the former birth then stays. */
  setEntry(entry: NatalEntry): Promise<void> {
    return this.#keep(natalEntryText(entry));
  }

  /** Fails where the device doesn't let go of it; the birth then stays. */
  clear(): Promise<void> {
    return this.#keep(undefined);
  }

  /** Stands for the birth in a cast. */
  natalTokenOf(seedId: string): string | undefined {
    try {
      return this.#entry && deriveNatalToken(seedId, natalKey(this.#entry));
    } catch {
      return undefined;
    }
  }

  #read(): NatalEntry | undefined {
    const { preferences } = this.#settings;
    return parseNatalEntry(textIn(preferences, this.#settings.userScopedKey(preferenceKey)));
  }

  #reload(): void {
    this.#entry = this.#read();
    this.#changes.notify();
  }

  #keep(text: string | undefined): Promise<void> {
    const { preferences } = this.#settings;
    const key = this.#settings.userScopedKey(preferenceKey);
    return this.#takeTurn(async () => {
      if (!(await setOrRestore(preferences, key, text)))
        throw new StoreError('database', 'failed', 'preferences');
      this.#reload();
    });
  }
}
