/*
 * Decides when settings are exchanged, while `SettingsPass` does the exchange itself. Changes,
 * sign-ins, a return to the app or the network and a single timer all lead to `schedulePush`,
 * which lets one run go at a time and notes whether another pass is wanted. A run repeats until
 * nothing more is asked for, then sets the timer for the next look, or for a retry after a
 * refusal. `start` must be called once for any of this to happen by itself.
 */
import type { Lifecycle } from '#platform/lifecycle.ts';
import type { Network } from '#platform/network.ts';
import { SettingsPass, type SettingsPassParts } from './settings-pass.ts';
import { SettingsRefusal } from './settings-refusal.ts';

const second = 1000;
/** Several changes within this time go out together. */
const debounceMs = 5 * second;
/** While the app is in use, what other devices changed is here within a minute. */
const restMs = 45 * second;
const firstRetryMs = 15 * second;
const longestRetryMs = 900 * second;

interface SettingsSyncParts extends SettingsPassParts {
  /** The account that is signed in. */
  readonly accountId: () => string | undefined;
  readonly lifecycle: Lifecycle;
  readonly network: Network;
}

/**
 * `earlierFailures` leaves out the one just met, so the first retry comes after 15 seconds and the
 * third, with 2, after 60. The exponent stops at 6, where the limit of 900 seconds already holds.
 */
export const retryDelayMs = (earlierFailures: number, askedMs?: number): number =>
  Math.min(askedMs ?? firstRetryMs * 2 ** Math.min(earlierFailures, 6), longestRetryMs);

/** Keeps settings, seed and birth of whoever is signed in the same on all their devices. */
export class SettingsSync {
  readonly #parts: SettingsSyncParts;
  /**
   * The one timer for debounce, rest and retry; setting it for one purpose cancels the others.
   */
  #timer: ReturnType<typeof setTimeout> | undefined;
  #running: Promise<void> | undefined;
  #isRepeatWanted = false;
  #failures = 0;
  /**
   * The account last seen by `#checkAccount`, to tell a real change from a mere notice.
   */
  #account: string | undefined;
  /**
   * Handed to each pass, so it outlasts single passes, and is replaced when the account changes.
   */
  #refused = new Set<string>();

  constructor(parts: SettingsSyncParts) {
    this.#parts = parts;
  }

  start(): void {
    const { settings, readings, natal, lifecycle, network } = this.#parts;
    readings.items.pushWanted.listen(() => {
      if (this.currentAccountId !== undefined) this.#passIn(debounceMs);
    });
    natal.pushWanted.listen(() => this.pushIfSignedIn());
    settings.scopeNotifier.listen(() => this.#checkAccount());
    // Both must hold, whichever of the two changed: a network that returns while the app is in the
    // background starts nothing.
    const returned = () => {
      if (network.isThere.value && lifecycle.state.value === 'resumed') this.pushIfSignedIn();
    };
    lifecycle.state.listen(returned);
    network.isThere.listen(returned);
    // Listeners hear only of later changes, so an account that is signed in already is picked up
    // here.
    this.#checkAccount();
  }

  /** Nothing for a guest, and in the middle of a change of accounts. */
  get currentAccountId(): string | undefined {
    const accountId = this.#parts.accountId();
    return accountId === this.#parts.settings.scope ? accountId : undefined;
  }

  pushIfSignedIn(): void {
    if (this.currentAccountId !== undefined) void this.schedulePush();
  }

  /** Completes when all is exchanged that waits by now, or when that has failed. */
  schedulePush(): Promise<void> {
    // The running pass may have read the stores before this change, so another one has to follow.
    // The caller gets the promise of the whole run, which includes that further pass.
    if (this.#running) this.#isRepeatWanted = true;
    this.#running ??= this.#runPasses().finally(() => {
      this.#running = undefined;
    });
    return this.#running;
  }

  #checkAccount(): void {
    const accountId = this.currentAccountId;
    if (accountId === this.#account) return;
    this.#account = accountId;
    // Failures, refusals and the timer belong to the account before, and must not delay or hold
    // back the new one.
    this.#failures = 0;
    this.#refused = new Set();
    clearTimeout(this.#timer);
    this.pushIfSignedIn();
  }

  #passIn(delayMs: number): void {
    clearTimeout(this.#timer);
    this.#timer = setTimeout(() => void this.schedulePush(), delayMs);
  }

  async #runPasses(): Promise<void> {
    do {
      // Cleared before the pass, not after it, or a request that comes in during the pass would be
      // lost.
      this.#isRepeatWanted = false;
      const accountId = this.currentAccountId;
      if (accountId === undefined) return;
      clearTimeout(this.#timer);
      const refusal = await this.#runPass(accountId);
      // When the account changed meanwhile, the outcome says nothing about the new one: a refusal
      // is dropped and the loop goes round again.
      if (this.currentAccountId !== accountId) this.#isRepeatWanted = true;
      else if (refusal) return this.#retryAfter(refusal);
      else this.#failures = 0;
    } while (this.#isRepeatWanted);
    if (this.#parts.lifecycle.state.value === 'resumed') this.#passIn(restMs);
  }

  async #runPass(accountId: string): Promise<SettingsRefusal | undefined> {
    const isCurrent = () => this.currentAccountId === accountId;
    const pass = new SettingsPass(this.#parts, { accountId, isCurrent, refused: this.#refused });
    try {
      await pass.run();
      // Only ever adds to the wish, as `schedulePush` may have set it during the pass.
      this.#isRepeatWanted ||= pass.isRepeatWanted;
      return undefined;
    } catch (error) {
      if (error instanceof SettingsRefusal) return error;
      console.warn(`SettingsSync: ${error}`);
      return new SettingsRefusal('unavailable');
    }
  }

  #retryAfter({ reason, retryAfterMs }: SettingsRefusal): void {
    // Waiting doesn't help here, so no timer is set; a new sign-in starts the exchange again.
    if (reason === 'signedOut' || reason === 'accountDeleted') return;
    this.#passIn(retryDelayMs(this.#failures, retryAfterMs));
    this.#failures += 1;
  }
}
