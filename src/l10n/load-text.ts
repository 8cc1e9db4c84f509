import { setUrls, textUrls } from 'virtual:text-files';
import type { LocaleName } from './locales.ts';
import { createText, type Text } from './text.ts';
import type { TextSetName, TextSets } from './text-sets.ts';

/** Loads each thing once. One that doesn't come is an error, and may be asked again. */
class Loader<Key, Value> {
  readonly #fetch: (key: Key) => Promise<Value>;
  readonly #loaded = new Map<Key, Value>();
  readonly #loading = new Map<Key, Promise<Value>>();

  constructor(fetch: (key: Key) => Promise<Value>) {
    this.#fetch = fetch;
  }

  loaded(key: Key): Value | undefined {
    return this.#loaded.get(key);
  }

  load(key: Key): Promise<Value> {
    const value = this.#loaded.get(key);
    if (value !== undefined) return Promise.resolve(value);
    const request = this.#loading.get(key) ?? this.#start(key);
    this.#loading.set(key, request);
    return request;
  }

  async #start(key: Key): Promise<Value> {
    try {
      const value = await this.#fetch(key);
      this.#loaded.set(key, value);
      return value;
    } finally {
      this.#loading.delete(key);
    }
  }
}

async function readFile(url: string) {
  const response = await fetch(url);
  if (!response.ok) throw new Error(`No texts at ${url}: status ${response.status}`);
  return response.json();
}

const texts = new Loader<LocaleName, Text>(async (localeName) =>
  createText(localeName, await readFile(textUrls[localeName])),
);
const sets = new Loader<string, TextSets[TextSetName]>(readFile);

/** The texts of a locale if they have been loaded. */
export const loadedText = (localeName: LocaleName): Text | undefined => texts.loaded(localeName);

/** Loads the one file of a locale that every page needs. */
export const loadText = (localeName: LocaleName): Promise<Text> => texts.load(localeName);

export const loadedTextSet = <Name extends TextSetName>(
  name: Name,
  localeName: LocaleName,
): TextSets[Name] | undefined => sets.loaded(setUrls[name][localeName]) as TextSets[Name];

/** Loads texts that only some pages need. */
export const loadTextSet = <Name extends TextSetName>(
  name: Name,
  localeName: LocaleName,
): Promise<TextSets[Name]> => sets.load(setUrls[name][localeName]) as Promise<TextSets[Name]>;
