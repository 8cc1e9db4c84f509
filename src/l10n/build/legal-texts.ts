/*
 * Builds, for one locale, a tree with an entry for each kind of legal document, read from plain
 * text files. Each entry holds the text and the tag of the language it is really in, as a fallback
 * may differ from what was asked for. The kinds are looked up one by one, so a locale may get one
 * document in its own language and another in English.
 */
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { type LocaleName, languageTagOf } from '../locales.ts';
import { type LegalDocumentKind, legalDocumentKinds } from '../text-sets.ts';
import type { TextTree } from './text-folders.ts';
import { hongKongOf, traditionalMessageOf } from './traditional.ts';

const folder = join(import.meta.dirname, '../../../assets/legal');

const textIn = (language: string, kind: LegalDocumentKind): string | undefined => {
  const path = join(folder, language, `${kind}.txt`);
  return existsSync(path) ? readFileSync(path, 'utf8') : undefined;
};

const conversions: Partial<Record<LocaleName, (text: string) => string>> = {
  zh_Hant: traditionalMessageOf,
  // The Hong Kong words are looked up in Traditional text, so they come second: 隐私政策 becomes
  // 隱私權政策, then 私隱政策.
  zh_Hant_HK: (text) => hongKongOf(traditionalMessageOf(text)),
};

/** In the reader's language, else in the one that is nearest to it, else in English. */
function documentOf(localeName: LocaleName, kind: LegalDocumentKind): TextTree {
  const tag = languageTagOf(localeName);
  const own = textIn(tag, kind);
  // Only a missing file moves on to the next language; an empty one counts as found.
  if (own !== undefined) return { language: tag, text: own };
  const language = tag.split('-')[0]!;
  const near = textIn(language, kind);
  // English ends the chain, so its folder must hold a file for every kind.
  if (near === undefined) return { language: 'en', text: textIn('en', kind)! };
  const convert = conversions[localeName];
  // A converted text is now in the reader's own script and takes the full tag; an unconverted one
  // keeps the tag of the folder it came from.
  return convert ? { language: tag, text: convert(near) } : { language, text: near };
}

export const legalTextsOf = (localeName: LocaleName): TextTree =>
  Object.fromEntries(legalDocumentKinds.map((kind) => [kind, documentOf(localeName, kind)]));
