import { numberOf, objectInText, objectsInText, textOf } from '#base/json.ts';
import type { TakeTurn } from '#base/turns.ts';
import type { Database, Statement } from '#platform/database.ts';
import type { StartupTexts } from '#platform/startup-texts.ts';
import { metaRow } from '../records/record-meta.ts';

const textName = 'tessavel_note_drafts';
const keyPrefix = 'note:';
const restMs = 1000;

export interface NoteDraft {
  readonly scope: string;
  readonly signId: string;
  readonly text: string;
  /** The sign's note as it stood there when the typing began. */
  readonly seen: string | undefined;
  /** Higher than that of every draft before it. */
  readonly number: number;
}

/** What the database knows of a sign's last draft: without a text it was settled. */
interface StoredDraft extends Omit<NoteDraft, 'text'> {
  readonly text: string | undefined;
}

interface NoteDraftsParts {
  readonly texts: StartupTexts;
  readonly database: Database;
  readonly inTurn: TakeTurn;
}

/**
 * Notes that are being typed. Each letter goes to the storage that is written at once, since a page
 * may be gone before the database has heard of it. But a crash takes that storage back to what it
 * held a minute ago, so a draft also goes into the database each second, and the higher number holds.
 */
export class NoteDrafts {
  readonly #texts: StartupTexts;
  readonly #database: Database;
  readonly #inTurn: TakeTurn;
  #drafts: readonly NoteDraft[] = [];
  #lastNumber = 0;
  #resting: ReturnType<typeof setTimeout> | undefined;

  constructor({ texts, database, inTurn }: NoteDraftsParts) {
    this.#texts = texts;
    this.#database = database;
    this.#inTurn = inTurn;
  }

  /** Finds what was being typed when the app was last closed. */
  async load(): Promise<void> {
    const rows = await this.#database.query(
      'SELECT scope, key, value FROM records_v3_meta WHERE key LIKE ?',
      [`${keyPrefix}%`],
    );
    const stored = rows.map(({ scope, key, value }): StoredDraft => {
      const stored = objectInText(value) ?? {};
      const signId = String(key).slice(keyPrefix.length);
      const number = numberOf(stored.number) ?? 0;
      const [text, seen] = [textOf(stored.text), textOf(stored.seen)];
      return { scope: String(scope), signId, text, seen, number };
    });
    const newest = new Map<string, StoredDraft>();
    for (const draft of [...stored, ...draftsIn(this.#texts.read(textName))]) {
      const name = `${draft.scope} ${draft.signId}`;
      if (draft.number > (newest.get(name)?.number ?? -1)) newest.set(name, draft);
      this.#lastNumber = Math.max(this.#lastNumber, draft.number);
    }
    this.#hold([...newest.values()].filter((draft) => draft.text !== undefined) as NoteDraft[]);
  }

  get all(): readonly NoteDraft[] {
    return this.#drafts;
  }

  find(scope: string, signId: string): NoteDraft | undefined {
    return this.#drafts.find((draft) => draft.scope === scope && draft.signId === signId);
  }

  /** Takes in what was typed over the text that stood there before. */
  put(scope: string, signId: string, text: string, before: string): void {
    this.#lastNumber += 1;
    const known = this.find(scope, signId);
    const seen = known ? known.seen : before;
    const others = this.#drafts.filter((draft) => draft !== known);
    this.#hold([...others, { scope, signId, text, seen, number: this.#lastNumber }]);
    this.#resting ??= setTimeout(() => this.#store(), restMs);
  }

  /** Lets a draft go on in another scope, unless something is being typed there. */
  move(draft: NoteDraft, scope: string): void {
    if (this.find(scope, draft.signId)) return;
    this.#lastNumber += 1;
    const moved = { ...draft, scope, number: this.#lastNumber };
    this.#hold([...this.#drafts.filter((other) => other !== draft), moved]);
    const rows = [settledRow(draft), draftRow(moved)];
    this.#inTurn(() => this.#database.batch(rows)).catch(() => {});
  }

  #store(): void {
    this.#resting = undefined;
    // In turn, so that it never writes over a draft's end. Where it fails, the letters still stand in
    // the other storage.
    this.#inTurn(() => this.#database.batch(this.#drafts.map(draftRow))).catch(() => {});
  }

  /** Ends a draft that nobody needs any more. */
  async settle(draft: NoteDraft): Promise<void> {
    await this.#database.batch([settledRow(draft)]);
    this.drop(draft);
  }

  /** Forgets a draft whose `settledRow` was written. */
  drop(settled: NoteDraft): void {
    if (this.#drafts.includes(settled))
      this.#hold(this.#drafts.filter((draft) => draft !== settled));
  }

  /** Notes that a draft goes on from what was just kept. */
  goOnFrom(scope: string, signId: string, kept: string): void {
    const known = this.find(scope, signId);
    if (known)
      this.#hold(this.#drafts.map((draft) => (draft === known ? { ...draft, seen: kept } : draft)));
  }

  forgetScope(scope: string): void {
    this.#hold(this.#drafts.filter((draft) => draft.scope !== scope));
  }

  #hold(drafts: readonly NoteDraft[]): void {
    this.#drafts = drafts;
    const text = drafts.length > 0 ? JSON.stringify(drafts) : '';
    if (text || this.#texts.read(textName)) this.#texts.write(textName, text);
  }
}

function draftsIn(text: string | undefined): readonly NoteDraft[] {
  return objectsInText(text).flatMap(({ scope, signId, text: typed, seen, number }) =>
    typeof scope === 'string' && typeof signId === 'string' && typeof typed === 'string'
      ? [{ scope, signId, text: typed, seen: textOf(seen), number: numberOf(number) ?? 0 }]
      : [],
  );
}

/** Keeps a draft as it is by now. */
export const draftRow = ({ scope, signId, number, text, seen }: StoredDraft): Statement =>
  metaRow(scope, keyPrefix + signId, { number, text, seen });

/** Leaves the number of a draft, so that neither it nor one before it comes back. */
export const settledRow = (draft: NoteDraft): Statement =>
  draftRow({ ...draft, text: undefined, seen: undefined });
