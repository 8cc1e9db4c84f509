import type { StartupTexts } from '#platform/startup-texts.ts';
import { objectsInText } from '../records/json.ts';

const textName = 'tessavel_note_drafts';

export interface NoteDraft {
  readonly scope: string;
  readonly signId: string;
  readonly text: string;
}

/**
 * Notes that are being typed. They stand in the storage that is written at once: a page may be gone
 * before the database has heard of its last words.
 */
export class NoteDrafts {
  readonly #texts: StartupTexts;

  constructor(texts: StartupTexts) {
    this.#texts = texts;
  }

  get all(): readonly NoteDraft[] {
    const text = this.#texts.read(textName);
    return text ? draftsIn(text) : [];
  }

  find(scope: string, signId: string): string | undefined {
    return this.all.find((draft) => draft.scope === scope && draft.signId === signId)?.text;
  }

  put(draft: NoteDraft): void {
    this.#write([...this.#without(draft.scope, draft.signId), draft]);
  }

  drop(scope: string, signId: string): void {
    this.#write(this.#without(scope, signId));
  }

  #without(scope: string, signId: string): readonly NoteDraft[] {
    return this.all.filter((draft) => draft.scope !== scope || draft.signId !== signId);
  }

  forgetScope(scope: string): void {
    this.#write(this.all.filter((draft) => draft.scope !== scope));
  }

  #write(drafts: readonly NoteDraft[]): void {
    if (drafts.length > 0 || this.#texts.read(textName))
      this.#texts.write(textName, drafts.length > 0 ? JSON.stringify(drafts) : '');
  }
}

function draftsIn(text: string): readonly NoteDraft[] {
  return objectsInText(text).flatMap(({ scope, signId, text: typed }) =>
    typeof scope === 'string' && typeof signId === 'string' && typeof typed === 'string'
      ? [{ scope, signId, text: typed }]
      : [],
  );
}
