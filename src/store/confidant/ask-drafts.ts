import { integerOf, type JsonObject, numberOf, objectIn, textOf } from '#base/json.ts';
import { Notifier } from '#base/notifier.ts';
import type { Statement } from '#platform/database.ts';
import { askDraftPrefix } from '../records/intents.ts';
import { getMeta, metaRow, putMeta } from '../records/record-meta.ts';
import { guestScope } from '../records/user-scope.ts';
import type { ConfidantGround } from './confidant-ground.ts';

/** A question that is being written, and where its writer was on the paper. */
export interface AskDraft {
  readonly text: string;
  readonly cursor?: number | undefined;
  readonly scroll?: number | undefined;
}

const noDraft: AskDraft = { text: '' };

const restMs = 300;

/** Questions that are being written, by sign. They are stored whenever the writer pauses. */
export class AskDrafts {
  /** An open paper reads its draft again. */
  readonly broughtBack = new Notifier();
  readonly #ground: ConfidantGround;
  readonly #scope: string;
  readonly #onStored: (signId: string) => void;
  readonly #pending = new Map<string, AskDraft>();
  /** Questions that are being stored, by sign. */
  readonly #settling = new Map<string, string>();
  #resting: ReturnType<typeof setTimeout> | undefined;
  #isStopped = false;

  constructor(ground: ConfidantGround, onStored: (signId: string) => void) {
    this.#ground = ground;
    this.#scope = ground.session.recordScope();
    this.#onStored = onStored;
  }

  put(signId: string, draft: AskDraft): void {
    // Whoever leaves the paper now leaves a question behind, and no draft.
    if (this.#settling.get(signId) === draft.text.trim()) return;
    this.#pending.set(signId, draft);
    clearTimeout(this.#resting);
    if (this.#isStopped) void this.flush();
    else this.#resting = setTimeout(() => void this.flush(), restMs);
  }

  /** Stores at once what is being written. */
  flush(): Promise<void> {
    clearTimeout(this.#resting);
    const drafts = [...this.#pending];
    return this.#ground
      .run(async () => {
        for (const [signId, draft] of drafts) {
          // It may have been cleared, or gone on with, meanwhile.
          if (this.#pending.get(signId) !== draft) continue;
          await this.#write(signId, draft);
          if (this.#pending.get(signId) === draft) this.#pending.delete(signId);
        }
      })
      .catch((error) => console.warn(`A draft still waits to be kept: ${error}`));
  }

  async read(signId: string): Promise<AskDraft> {
    const pending = this.#pending.get(signId);
    if (pending) return pending;
    const { database } = this.#ground.store;
    const key = askDraftPrefix + signId;
    const own = objectIn(await getMeta(database, this.#scope, key));
    const stored = own ?? (await this.#takeGuestDraft(key));
    return {
      text: textOf(stored?.text) ?? '',
      cursor: integerOf(stored?.cursor),
      scroll: numberOf(stored?.scroll),
    };
  }

  /** What a guest was writing goes to the account in which somebody goes on with it. */
  async #takeGuestDraft(key: string): Promise<JsonObject | undefined> {
    if (this.#scope === guestScope) return undefined;
    const { database } = this.#ground.store;
    const draft = objectIn(await getMeta(database, guestScope, key));
    if (draft)
      await database.batch([metaRow(this.#scope, key, draft), metaRow(guestScope, key, null)]);
    return draft;
  }

  async clear(signId: string): Promise<void> {
    this.#pending.delete(signId);
    await this.#write(signId, noDraft);
  }

  /** What was thrown away is there again, unless something new was begun meanwhile. */
  async bringBack(signId: string, draft: AskDraft): Promise<void> {
    if ((await this.read(signId)).text !== '') return;
    this.put(signId, draft);
    this.broughtBack.notify();
  }

  /** Whether what is being written about a sign is this very question. */
  async holds(signId: string, question: string): Promise<boolean> {
    return (await this.read(signId)).text.trim() === question;
  }

  /** Ends the draft of a sign together with the question that it has become. */
  async settle(
    signId: string,
    question: string,
    keep: (row: Statement) => Promise<void>,
  ): Promise<void> {
    const pending = this.#pending.get(signId);
    this.#pending.delete(signId);
    this.#settling.set(signId, question);
    try {
      await keep(metaRow(this.#scope, askDraftPrefix + signId, null));
    } catch (error) {
      this.#settling.delete(signId);
      if (pending && !this.#pending.has(signId)) this.put(signId, pending);
      throw error;
    }
    this.#settling.delete(signId);
    this.#onStored(signId);
  }

  /** The signs for which something was begun. */
  async signIds(): Promise<ReadonlySet<string>> {
    const rows = await this.#ground.store.database.query(
      "SELECT key FROM records_v3_meta WHERE scope=? AND key LIKE ? AND value<>'null'",
      [this.#scope, `${askDraftPrefix}%`],
    );
    return new Set(rows.map(({ key }) => String(key).slice(askDraftPrefix.length)));
  }

  /** What was typed until now is kept: its writer may come back to this account. */
  stop(): void {
    this.#isStopped = true;
    if (this.#pending.size > 0) void this.flush();
  }

  async #write(signId: string, draft: AskDraft): Promise<void> {
    const value = draft.text.trim() === '' ? null : draft;
    await putMeta(this.#ground.store.database, this.#scope, askDraftPrefix + signId, value);
    this.#onStored(signId);
  }
}
