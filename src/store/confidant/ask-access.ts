import {
  fetchCapabilities,
  type ServerCapabilities,
} from '#backend/account/client/server-capabilities.ts';
import { type JsonObject, objectIn } from '#base/json.ts';
import { ValueNotifier } from '#base/notifier.ts';
import { getMeta, putMeta } from '../records/record-meta.ts';
import { guestScope } from '../records/user-scope.ts';
import { type AccessSnapshot, accessSnapshot, lastingBlock } from './access-snapshot.ts';
import type { ConfidantGround } from './confidant-ground.ts';
import type { AccessBlock } from './failures.ts';

/** What the access check says before a question is sent. */
export type AiAccess = 'granted' | 'needsLogin' | 'needsConsent' | 'unavailable';

const consentKey = 'ai-consent';
const longestTimerMs = 3_600_000;
const pauseWhileShutMs = 30_000;

/** Whether the person who is signed in may ask, and has agreed to what that means. */
export class AskAccess {
  readonly snapshot: ValueNotifier<AccessSnapshot>;
  readonly #ground: ConfidantGround;
  /** Completes when the stored consent is known. */
  readonly firstLoad: Promise<void>;
  #consent: JsonObject | undefined;
  #capabilities: ServerCapabilities | undefined;
  #block: AccessBlock | undefined;
  #refreshing: Promise<void> | undefined;
  #resetTimer: ReturnType<typeof setTimeout> | undefined;
  #isStopped = false;

  constructor(ground: ConfidantGround) {
    this.#ground = ground;
    this.snapshot = new ValueNotifier(this.#compute());
    this.firstLoad = ground.run(() => this.#load()).catch(() => {});
  }

  /** What the service is shown with each request. */
  get consentReceipt(): JsonObject | undefined {
    return this.#consent;
  }

  async #load(): Promise<void> {
    const token = this.#ground.token();
    const { database } = this.#ground.store;
    const stored = objectIn(await token.during(getMeta(database, token.recordScope, consentKey)));
    if (stored?.ageConfirmed === true) this.#consent = stored;
    this.update();
  }

  /** May one ask? `recordConsent` says that the person has just agreed. */
  async check({ recordConsent = false } = {}): Promise<AiAccess> {
    const token = this.#ground.token();
    if (token.recordScope === guestScope) return 'needsLogin';
    await token.during(this.firstLoad);
    this.update();
    if (this.#consent && this.snapshot.value.isAllowed) return 'granted';
    await token.during(this.refresh());
    if (this.snapshot.value.gate === 'unavailable') return 'unavailable';
    if (!this.#consent) {
      if (!recordConsent) return 'needsConsent';
      await token.during(this.recordConsent());
    }
    return this.snapshot.value.isAllowed ? 'granted' : 'unavailable';
  }

  /** Keeps that this person has agreed and is old enough. */
  recordConsent(): Promise<void> {
    return this.#ground.run(async () => {
      await this.firstLoad;
      const token = this.#ground.token();
      const { store } = this.#ground;
      store.refuseIfClosed(token.recordScope);
      const consent = { version: 'ai-v1', acceptedAt: this.#ground.now(), ageConfirmed: true };
      await token.during(putMeta(store.database, token.recordScope, consentKey, consent));
      this.#consent = consent;
      this.update();
    });
  }

  /** Asks the service what it offers; without an answer all stays as it was, and this never fails. */
  refresh(): Promise<void> {
    if (this.#refreshing) return this.#refreshing;
    const refreshing = this.#ground
      .run(async () => {
        const token = this.#ground.token();
        if (token.recordScope === guestScope) return;
        const { api } = this.#ground;
        const capabilities = await this.#ground.call(token, (accessToken) =>
          fetchCapabilities(api, accessToken),
        );
        // A newer refusal knows better.
        if (this.#refreshing !== refreshing) return;
        this.#capabilities = capabilities;
        this.#block = lastingBlock(this.#block);
        this.update();
      })
      .catch(() => {})
      .finally(() => {
        if (this.#refreshing === refreshing) this.#refreshing = undefined;
      });
    this.#refreshing = refreshing;
    return refreshing;
  }

  /** For whoever wants to ask: looks whether what speaks against it is over, until the call it gives. */
  watch(): () => void {
    const look = () => {
      if (this.snapshot.value.gate === 'unavailable') void this.refresh();
    };
    look();
    const looking = setInterval(look, pauseWhileShutMs);
    return () => clearInterval(looking);
  }

  /** The service has taken a question, whatever it said before. */
  noteTaken(): void {
    this.#block = lastingBlock(this.#block);
    this.update();
    if (this.snapshot.value.gate === 'unavailable') void this.refresh();
  }

  publishBlock(block: AccessBlock): void {
    if (this.#isStopped) return;
    this.#refreshing = undefined;
    this.#block = block;
    this.update();
  }

  /** Looks whether the time has changed anything. */
  update(): void {
    const next = this.#compute();
    // Views follow it, and most of what is heard changes nothing.
    if (JSON.stringify(next) !== JSON.stringify(this.snapshot.value)) this.snapshot.value = next;
    clearTimeout(this.#resetTimer);
    const resetAtMs = next.limit?.resetAtMs;
    if (resetAtMs === undefined || this.#isStopped) return;
    const delayMs = Math.min(resetAtMs - this.#ground.now(), longestTimerMs);
    this.#resetTimer = setTimeout(() => this.update(), Math.max(delayMs, 0) + 1);
  }

  stop(): void {
    this.#isStopped = true;
    clearTimeout(this.#resetTimer);
  }

  #compute(): AccessSnapshot {
    const isGuest = this.#ground.session.recordScope() === guestScope;
    const facts = {
      isGuest,
      hasConsent: this.#consent !== undefined,
      capabilities: this.#capabilities,
      block: this.#block,
    };
    return accessSnapshot(facts, this.#ground.now());
  }
}
