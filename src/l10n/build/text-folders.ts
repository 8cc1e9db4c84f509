import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { directionOf, type LocaleName, languageTagOf } from '../locales.ts';
import { hongKongOf, traditionalOf } from './traditional.ts';

/** What people read, one folder a language, in files keyed by id. */
export const textsFolder = join(import.meta.dirname, '../../../texts');

/** The texts of one kind: under an id stands a text, a list of them, or more ids. */
export interface TextTree {
  readonly [id: string]: string | readonly string[] | TextTree;
}

type Leaf = string | readonly string[];

const isTree = (value: Leaf | TextTree): value is TextTree =>
  typeof value === 'object' && !Array.isArray(value);

/** Every text with its ids from the outermost inward: "11.advice". */
export function textsByPath(tree: TextTree, before = ''): ReadonlyMap<string, Leaf> {
  return new Map(
    Object.entries(tree).flatMap(([id, value]) =>
      isTree(value)
        ? [...textsByPath(value, `${before}${id}.`)]
        : [[before + id, value] as [string, Leaf]],
    ),
  );
}

/** Changes every text and leaves the ids. */
export const mapTexts = (tree: TextTree, change: (text: string) => string): TextTree =>
  Object.fromEntries(
    Object.entries(tree).map(([id, value]) => {
      if (typeof value === 'string') return [id, change(value)];
      return [id, isTree(value) ? mapTexts(value, change) : value.map(change)];
    }),
  );

/**
 * An English text for readers who have none of their own. Where lines run from the right, sentences
 * are isolated, or their full stops would stand at the wrong end.
 */
export const standInFor = (localeName: LocaleName, english: string): string =>
  directionOf(localeName) === 'rtl' ? english.replace(/^.+[.!?]$/gm, '\u2066$&\u2069') : english;

export const standInsFor = (localeName: LocaleName, english: TextTree): TextTree =>
  mapTexts(english, (text) => standInFor(localeName, text));

/** Some texts in place of others; what they lack stays. */
export function textsOver(own: TextTree, others: TextTree): TextTree {
  const replaced = Object.entries(own).map(([id, value]) => {
    const other = others[id];
    const both = other !== undefined && isTree(value) && isTree(other);
    return [id, both ? textsOver(value, other) : value];
  });
  return { ...others, ...Object.fromEntries(replaced) };
}

const folders: Partial<Record<LocaleName, string>> = { zh: 'zh-Hans', pt: 'pt-BR' };

/** There is one Portuguese set; it goes by both names. */
export const folderOf = (localeName: LocaleName): string =>
  folders[localeName] ?? languageTagOf(localeName);

const files = new Map<string, TextTree>();

function readFile(name: string): TextTree {
  const path = join(textsFolder, name);
  if (!existsSync(path)) return {};
  const tree: TextTree = JSON.parse(readFileSync(path, 'utf8'));
  for (const [id, texts] of textsByPath(tree)) {
    if ([texts].flat().some((text) => text.trim() === '')) {
      throw new Error(`texts/${name}: "${id}" is empty`);
    }
  }
  return tree;
}

/** What somebody wrote in a language itself: nothing where there is no such file yet. */
export function givenTexts(folder: string, kind: string): TextTree {
  const name = `${folder}/${kind}.json`;
  const tree = files.get(name) ?? readFile(name);
  files.set(name, tree);
  return tree;
}

/** The Traditional Chinese that somebody wrote, and the rest made from the Simplified. */
export function traditionalTexts(
  kind: string,
  chinese = givenTexts('zh-Hans', kind),
  inTraditional = traditionalOf,
): TextTree {
  const own = givenTexts('zh-Hant', kind);
  checkIds(own, [chinese], 'zh-Hant', kind);
  return textsOver(own, mapTexts(chinese, inTraditional));
}

/** Stops at a text that no page would ever show. */
export function checkIds(
  texts: TextTree,
  known: readonly TextTree[],
  folder: string,
  kind: string,
): void {
  const ids = new Set(known.flatMap((tree) => [...textsByPath(tree).keys()]));
  const stranger = [...textsByPath(texts).keys()].find((id) => !ids.has(id));
  if (stranger !== undefined)
    throw new Error(`texts/${folder}/${kind}.json: no text "${stranger}"`);
}

/** English and Chinese, from which all others are translated. */
export interface SourceTexts {
  readonly english: TextTree;
  readonly chinese: TextTree;
}

const sourceTexts = (kind: string): SourceTexts => ({
  english: givenTexts('en', kind),
  chinese: givenTexts('zh-Hans', kind),
});

/**
 * A kind of texts as the readers of a locale get it: what their language lacks is English. The
 * Traditional Chinese is made from the Simplified.
 */
export function textsOf(
  localeName: LocaleName,
  kind: string,
  { english, chinese }: SourceTexts = sourceTexts(kind),
): TextTree {
  if (localeName === 'en') return english;
  if (localeName === 'zh') return textsOver(chinese, english);
  if (localeName === 'zh_Hant') return traditionalTexts(kind, chinese);
  const folder = folderOf(localeName);
  const own = givenTexts(folder, kind);
  checkIds(own, [english, chinese], folder, kind);
  if (localeName === 'zh_Hant_HK') {
    return textsOver(own, mapTexts(textsOf('zh_Hant', kind, { english, chinese }), hongKongOf));
  }
  return textsOver(own, standInsFor(localeName, english));
}
