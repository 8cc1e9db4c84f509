/*
 * Keeps the texts of actions for app languages outside a fixed set of four, each language read
 * from a file of its own on demand. A load reads the file, checks it as a whole and stores its
 * texts by card id; textOf then answers at once from memory. So load has to settle before textOf
 * can find the texts of a language.
 */
import { appLanguageTags } from '#l10n/app-language.ts';
import { readPack, textAt, translationsAt } from './read-pack.ts';

const ofLibrary: ReadonlySet<string> = new Set(['zh-Hans', 'zh-Hant', 'ja', 'en']);

/** Languages whose action texts come as a file of their own. */
export const actionTextLanguages = appLanguageTags.filter((tag) => !ofLibrary.has(tag));

type Texts = ReadonlyMap<string, string>;

function parseTexts(file: string, languageTag: string): Texts | undefined {
  return readPack(file, [1], (document) => {
    const texts = Object.entries(translationsAt(document, 'texts'));
    // An empty table or a single blank text voids the whole file, as readPack turns the throw
    // below into undefined.
    const isWhole = texts.length > 0 && texts.every(([, text]) => text.trim() !== '');
    if (!isWhole || textAt(document, 'locale') !== languageTag) throw new TypeError('incomplete');
    return new Map(texts);
  });
}

/** The library's actions in languages that the library itself doesn't speak. */
export class ActionTextStore {
  readonly #readPackaged: (languageTag: string) => Promise<string | undefined>;
  readonly #texts = new Map<string, Texts>();
  readonly #loading = new Map<string, Promise<void>>();

  constructor(readPackaged: (languageTag: string) => Promise<string | undefined>) {
    this.#readPackaged = readPackaged;
  }

  textOf(languageTag: string, cardId: string): string | undefined {
    return this.#texts.get(languageTag)?.get(cardId);
  }

  /** A language that isn't translated yet, or whose file is damaged, simply has no texts. */
  load(languageTag: string): Promise<void> {
    const known = this.#texts.has(languageTag) || !isActionTextLanguage(languageTag);
    if (known) return Promise.resolve();
    const running = this.#loading.get(languageTag) ?? this.#load(languageTag);
    // Callers that ask while the file is still being read share this one promise.
    this.#loading.set(languageTag, running);
    return running;
  }

  async #load(languageTag: string): Promise<void> {
    try {
      const file = await this.#readPackaged(languageTag);
      // A damaged file gives undefined here without a warning, since readPack catches what goes
      // wrong in it. A failed read is what ends up in the catch.
      const texts = file === undefined ? undefined : parseTexts(file, languageTag);
      if (texts) this.#texts.set(languageTag, texts);
    } catch (error) {
      console.warn(`preview actions/${languageTag} unreadable:`, error);
    } finally {
      // Failures clear the entry too, so a later load tries the file again.
      this.#loading.delete(languageTag);
    }
  }
}

const isActionTextLanguage = (languageTag: string): boolean =>
  (actionTextLanguages as readonly string[]).includes(languageTag);
