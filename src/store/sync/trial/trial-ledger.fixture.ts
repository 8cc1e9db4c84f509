import { sha256Hex } from '#base/digests.ts';
import { utf8Bytes } from '#base/utf8-bytes.ts';

/** Something that somebody has typed or photographed. No two are alike. */
export interface Written {
  readonly word: string;
  readonly kind: 'note' | 'title' | 'photo';
  /** Who may have done away with it, having had it on the screen. */
  readonly ends: Set<string>;
}

/** The picture that a word stands for. */
export const pictureOf = (word: string) => utf8Bytes(word);
export const photoIdOf = (word: string): string => sha256Hex(pictureOf(word));

/** Remembers all that was ever written, and what of it may be gone. */
export class TrialLedger {
  readonly #written = new Map<string, Written>();

  write(kind: Written['kind'], word: string): void {
    this.#written.set(word, { word, kind, ends: new Set() });
  }

  /** Somebody has written over these or washed them away. */
  end(words: readonly string[], by: string): void {
    for (const word of words) this.#written.get(word)?.ends.add(by);
  }

  /** They have taken it back. */
  takeBack(by: string): void {
    for (const { ends } of this.#written.values()) ends.delete(by);
  }

  get words(): readonly string[] {
    return [...this.#written.keys()];
  }

  /** What should stand somewhere. */
  get kept(): readonly Written[] {
    return [...this.#written.values()].filter(({ ends }) => ends.size === 0);
  }
}
