import { ValueNotifier } from '#base/notifier.ts';
import { clamp } from '#base/numbers.ts';
import type { AskDraft } from '#store/confidant/ask-drafts.ts';
import type { ConfidantClient } from '#store/confidant/confidant-client.ts';

/** Where questions are kept that are still being written. */
export type QuestionDrafts = Pick<
  ConfidantClient,
  'readDraft' | 'putDraft' | 'clearDraft' | 'flushDrafts'
>;

interface QuestionFieldParts {
  readonly signId: string;
  /** Where the writer is on the paper. */
  readonly scrollTop: () => number | undefined;
}

/** The question that is being written about a sign; each letter of it is kept. */
export class QuestionField {
  readonly text = new ValueNotifier('');
  /** The keyboard is still looking for a word, which isn't part of the text yet. */
  readonly isHalfWritten = new ValueNotifier(false);
  caret: number | undefined;
  readonly #parts: QuestionFieldParts;
  #drafts: QuestionDrafts | undefined;
  /** Before that, the empty field says nothing about what was kept. */
  #isKnown = false;
  #before = '';

  constructor(parts: QuestionFieldParts) {
    this.#parts = parts;
  }

  /** Goes on with what was written, and gives it; nothing when the writer was faster. */
  async open(drafts: QuestionDrafts): Promise<AskDraft | undefined> {
    this.#drafts = drafts;
    this.#isKnown = this.text.value !== '';
    if (this.#isKnown) this.save();
    const draft = await drafts.readDraft(this.#parts.signId);
    if (this.#drafts !== drafts || this.#isKnown) return undefined;
    this.#isKnown = true;
    this.#before = draft.text;
    this.caret = clamp(draft.cursor ?? draft.text.length, 0, draft.text.length);
    this.text.value = draft.text;
    return draft;
  }

  /** Somebody signs in or out: what is written goes on, and an account keeps it, too. */
  close({ keepsCopy }: { readonly keepsCopy: boolean }): void {
    const drafts = this.#drafts;
    this.leave();
    this.#drafts = undefined;
    if (!keepsCopy && this.text.value !== '')
      void drafts?.clearDraft(this.#parts.signId).catch(() => {});
  }

  write(text: string, caret: number): void {
    this.#isKnown = true;
    this.caret = caret;
    this.text.value = text;
    this.save();
  }

  moveCaret(caret: number): void {
    if (caret === this.caret) return;
    this.caret = caret;
    this.save();
  }

  /** It was sent, or thrown away. */
  clear(): void {
    this.#isKnown = true;
    this.#before = '';
    this.caret = undefined;
    this.text.value = '';
  }

  save(): void {
    if (!this.#isKnown) return;
    const draft = { text: this.text.value, cursor: this.caret, scroll: this.#parts.scrollTop() };
    this.#drafts?.putDraft(this.#parts.signId, draft);
  }

  /** Stores all at once; tells whether something new was left unsent. */
  leave(): boolean {
    this.save();
    void this.#drafts?.flushDrafts();
    return this.text.value.trim() !== '' && this.text.value !== this.#before;
  }
}
