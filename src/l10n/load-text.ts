import fileUrls from 'virtual:text-files';
import type { LocaleName } from './locales.ts';
import { createText, type Text } from './text.ts';

const texts = new Map<LocaleName, Text>();
const loading = new Map<LocaleName, Promise<Text>>();

/** The texts of a locale if they have been loaded. */
export const loadedText = (localeName: LocaleName): Text | undefined => texts.get(localeName);

async function fetchText(localeName: LocaleName): Promise<Text> {
  const response = await fetch(fileUrls[localeName]);
  if (!response.ok) throw new Error(`No texts for ${localeName}: status ${response.status}`);
  const text = createText(localeName, await response.json());
  texts.set(localeName, text);
  return text;
}

/** Loads the one file of a locale. A file that doesn't come is an error, and may be asked again. */
export function loadText(localeName: LocaleName): Promise<Text> {
  const text = texts.get(localeName);
  if (text !== undefined) return Promise.resolve(text);
  let request = loading.get(localeName);
  if (request === undefined) {
    request = fetchText(localeName).finally(() => loading.delete(localeName));
    loading.set(localeName, request);
  }
  return request;
}
