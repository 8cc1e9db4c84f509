import { verifyPackDigest } from '../content/pack-digest.ts';

export type PackObject = Readonly<Record<string, unknown>>;

const isObject = (value: unknown): value is PackObject =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** The pack of a text, or nothing: a document is taken whole or not at all. */
export function readPack<Pack>(
  text: string,
  schemaVersions: readonly number[],
  build: (document: PackObject) => Pack,
): Pack | undefined {
  try {
    const document: unknown = JSON.parse(text);
    if (!isObject(document) || !schemaVersions.includes(document.schemaVersion as number))
      return undefined;
    return verifyPackDigest(text, document) ? build(document) : undefined;
  } catch {
    return undefined;
  }
}

/** The same for a pack with a file for each language: it must be written in that of its file. */
export function readLanguagePack<Pack>(
  text: string,
  languageTag: string,
  build: (document: PackObject) => Pack,
): Pack | 'tooNew' | undefined {
  try {
    const document: unknown = JSON.parse(text);
    if (!isObject(document) || (document.locale ?? 'zh-Hans') !== languageTag) return undefined;
    const { schemaVersion } = document;
    if (Number.isInteger(schemaVersion) && Number(schemaVersion) > 1) return 'tooNew';
    return schemaVersion === 1 ? build(document) : undefined;
  } catch {
    return undefined;
  }
}

const wrongType = (name: string): TypeError => new TypeError(`"${name}" has the wrong type`);

export function textAt(object: PackObject, name: string, otherwise?: string): string {
  const value = object[name] ?? otherwise;
  if (typeof value !== 'string') throw wrongType(name);
  return value;
}

export function numberAt(object: PackObject, name: string): number {
  const value = object[name];
  if (typeof value !== 'number') throw wrongType(name);
  return Math.trunc(value);
}

export function textsAt(
  object: PackObject,
  name: string,
  otherwise?: readonly string[],
): readonly string[] {
  const value = object[name] ?? otherwise;
  if (!Array.isArray(value) || !value.every((each) => typeof each === 'string'))
    throw wrongType(name);
  return value;
}

export function objectsAt(
  object: PackObject,
  name: string,
  otherwise?: readonly PackObject[],
): readonly PackObject[] {
  const value = object[name] ?? otherwise;
  if (!Array.isArray(value) || !value.every(isObject)) throw wrongType(name);
  return value;
}

export function translationsAt(object: PackObject, name: string): Readonly<Record<string, string>> {
  const value = object[name];
  if (!isObject(value) || !Object.values(value).every((each) => typeof each === 'string'))
    throw wrongType(name);
  return value as Record<string, string>;
}
