/*
 * Turns the text of a pack into a typed value and offers strict readers for its fields. Both entry
 * points parse the JSON, check version and language or digest, then call `build`. The field
 * readers throw on a wrong type, and the entry points catch that and return undefined, so a
 * builder needs no error handling of its own as long as it runs inside one of them.
 */
import { isObject, type JsonObject } from '#base/json.ts';
import { verifyPackDigest } from '../content/pack-digest.ts';

/** The pack of a text, or nothing: a document is taken whole or not at all. */
export function readPack<Pack>(
  text: string,
  schemaVersions: readonly number[],
  build: (document: JsonObject) => Pack,
): Pack | undefined {
  try {
    const document: unknown = JSON.parse(text);
    if (!isObject(document) || !schemaVersions.includes(document.schemaVersion as number))
      return undefined;
    // Checked before `build` sees the document, so a pack that fails here is never built.
    return verifyPackDigest(text, document) ? build(document) : undefined;
  } catch {
    return undefined;
  }
}

/** The same for a pack with a file for each language: it must be written in that of its file. */
export function readLanguagePack<Pack>(
  text: string,
  languageTag: string,
  build: (document: JsonObject) => Pack,
): Pack | 'tooNew' | undefined {
  try {
    const document: unknown = JSON.parse(text);
    // A file that names no language counts as 'zh-Hans'.
    if (!isObject(document) || (document.locale ?? 'zh-Hans') !== languageTag) return undefined;
    const { schemaVersion } = document;
    // Keeps a newer file apart from a damaged one: version 2 gives 'tooNew', while 0, 1.5 and '2'
    // end as undefined.
    if (Number.isInteger(schemaVersion) && Number(schemaVersion) > 1) return 'tooNew';
    return schemaVersion === 1 ? build(document) : undefined;
  } catch {
    return undefined;
  }
}

const wrongType = (name: string): TypeError => new TypeError(`"${name}" has the wrong type`);

export function textAt(object: JsonObject, name: string, otherwise?: string): string {
  // Null falls back as well, and without a fallback it throws like a missing text.
  const value = object[name] ?? otherwise;
  if (typeof value !== 'string') throw wrongType(name);
  return value;
}

export function numberAt(object: JsonObject, name: string): number {
  const value = object[name];
  if (typeof value !== 'number') throw wrongType(name);
  // Cuts off a fraction: 3.7 becomes 3.
  return Math.trunc(value);
}

export function textsAt(
  object: JsonObject,
  name: string,
  otherwise?: readonly string[],
): readonly string[] {
  const value = object[name] ?? otherwise;
  if (!Array.isArray(value) || !value.every((each) => typeof each === 'string'))
    throw wrongType(name);
  // The document's own list, not a copy.
  return value;
}

export function objectsAt(
  object: JsonObject,
  name: string,
  otherwise?: readonly JsonObject[],
): readonly JsonObject[] {
  const value = object[name] ?? otherwise;
  if (!Array.isArray(value) || !value.every(isObject)) throw wrongType(name);
  return value;
}

export function translationsAt(object: JsonObject, name: string): Readonly<Record<string, string>> {
  const value = object[name];
  if (!isObject(value) || !Object.values(value).every((each) => typeof each === 'string'))
    throw wrongType(name);
  return value as Record<string, string>;
}
