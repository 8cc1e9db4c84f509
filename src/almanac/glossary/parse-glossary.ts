/*
 * Turns the glossary file, which holds the texts of its languages side by side, into one lookup
 * table per language. Ids are a prefix and an index for the numbered lists, and the entry's own id
 * for the rest. A missing text passes as undefined, but a wrong shape throws, so one malformed
 * entry rejects the whole file.
 */
import { isObject, type JsonObject } from '#base/json.ts';
import { appLanguageTags } from '#l10n/app-language.ts';

/** What a newcomer is told about a word of the almanac. */
export interface GlossaryEntry {
  readonly name?: string | undefined;
  readonly brief?: string | undefined;
  readonly alias?: string | undefined;
}

type GlossaryTable = ReadonlyMap<string, GlossaryEntry>;

/** By language and by entry. */
export type AlmanacGlossary = ReadonlyMap<string, GlossaryTable>;

/** How the file calls a language. */
const fieldOf = (language: string): string => (language === 'zh-Hans' ? 'zh' : language);

function listIn(file: JsonObject, family: string): readonly JsonObject[] {
  const list = file[family];
  if (Array.isArray(list) && list.every(isObject)) return list;
  throw new TypeError(`The glossary has no readable "${family}"`);
}

function textIn(object: JsonObject, part: string, field: string): string | undefined {
  const texts = object[part] ?? {};
  const text = isObject(texts) ? texts[field] : texts;
  // A missing or null part simply has no text. The last comparison turns away a part that is a
  // bare string instead of an object of texts by language, since both variables then hold that
  // same string.
  if (text === undefined || (typeof text === 'string' && texts !== text)) return text;
  throw new TypeError(`The glossary has no readable "${part}"`);
}

function idIn({ id }: JsonObject): string {
  if (typeof id === 'string') return id;
  throw new TypeError('An entry of the glossary has no id');
}

/**
 * The list's name in the file, then the prefix of its ids: `huangdao` with a coreIndex of 3
 * becomes `god.3`.
 */
const numbered = [
  ['jianchu', 'jianchu'],
  ['huangdao', 'god'],
  ['xiu', 'lodge'],
] as const;

/** Elsewhere the row begins with 冲 or 충, and needs no more than the animal. */
const namesClashes = (language: string): boolean => !/^(zh|ja|ko)/.test(language);

function tableOf(file: JsonObject, language: string): GlossaryTable {
  const field = fieldOf(language);
  const entryOf = (object: JsonObject): GlossaryEntry => ({
    name: textIn(object, 'name_display', field),
    brief: textIn(object, 'brief', field),
    alias: textIn(object, 'alias', field),
  });
  const table = new Map<string, GlossaryEntry>();
  for (const [family, prefix] of numbered)
    for (const object of listIn(file, family))
      table.set(`${prefix}.${object.coreIndex}`, entryOf(object));

  const clash = listIn(file, 'explanations').find((object) => idIn(object) === 'chong');
  if (clash) {
    const { brief, alias } = entryOf(clash);
    // All twelve rows first get the general explanation. Where clashes are named, the rows below
    // replace them whole, with a name and the same brief but without the alias.
    for (let branch = 0; branch < 12; branch++) table.set(`clash.${branch}`, { brief, alias });
    // The list is optional, and `listIn` would throw if it were asked for a missing one.
    const named = namesClashes(language) && file.clashes ? listIn(file, 'clashes') : [];
    for (const object of named)
      table.set(`clash.${object.coreIndex}`, { name: entryOf(object).name, brief });
  }
  for (const family of ['shichen', 'observances'])
    for (const object of listIn(file, family)) table.set(idIn(object), entryOf(object));
  return table;
}

export function parseAlmanacGlossary(file: unknown): AlmanacGlossary {
  if (!isObject(file) || file.schemaVersion !== 1)
    throw new SyntaxError('Unsupported almanac copy schema');
  return new Map(appLanguageTags.map((language) => [language, tableOf(file, language)]));
}
