import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { type LocaleName, localeNames } from '../locales.ts';
import type { Message } from '../message.ts';
import { messages } from '../messages/messages.ts';
import type { LocaleFile } from '../text.ts';
import { hongKongOf, traditionalOf } from './traditional.ts';
import { wordsOf } from './words-of.ts';

type Texts = Readonly<Record<string, string>>;

export const catalogue: Readonly<Record<string, Message>> = messages;
export const messageKeys: readonly string[] = Object.keys(catalogue);

const translationsFolder = join(import.meta.dirname, '../messages/translations');

function readGivenTexts(localeName: LocaleName): Texts {
  if (localeName === 'en' || localeName === 'zh') {
    return Object.fromEntries(messageKeys.map((key) => [key, catalogue[key]![localeName]]));
  }
  // There is one Portuguese set; it goes by both names.
  const file = localeName === 'pt' ? 'pt_BR' : localeName;
  const path = join(translationsFolder, `${file}.data.json`);
  return existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')) : {};
}

const givenTexts = new Map<LocaleName, Texts>();

/** The texts that somebody wrote in the language itself. */
export function givenTextsOf(localeName: LocaleName): Texts {
  const texts = givenTexts.get(localeName) ?? readGivenTexts(localeName);
  givenTexts.set(localeName, texts);
  return texts;
}

/** The keys for which a locale borrows a text, converted from another Chinese or in English. */
export function gapsOf(localeName: LocaleName): readonly string[] {
  const given = { ...givenTextsOf(localeName) };
  if (localeName === 'zh_Hant_HK') Object.assign(given, givenTextsOf('zh_Hant'));
  return messageKeys.filter((key) => given[key] === undefined);
}

const textsFor = (keys: readonly string[], textOf: (key: string) => string): Texts =>
  Object.fromEntries(keys.map((key) => [key, textOf(key)]));

function messagesOf(localeName: LocaleName): Omit<LocaleFile, 'words'> {
  const given = givenTextsOf(localeName);
  const gaps = gapsOf(localeName);
  const converted = (key: string) => traditionalOf(catalogue[key]!.zh);
  if (localeName === 'zh_Hant')
    return { own: { ...given, ...textsFor(gaps, converted) }, english: {} };
  if (localeName === 'zh_Hant_HK') {
    const filled = textsFor(gaps, (key) => hongKongOf(converted(key)));
    return { own: { ...givenTextsOf('zh_Hant'), ...given, ...filled }, english: {} };
  }
  return { own: given, english: textsFor(gaps, (key) => catalogue[key]!.en) };
}

/** All texts of a locale, with what it lacks filled in. */
export const localeFileOf = (localeName: LocaleName): LocaleFile => ({
  ...messagesOf(localeName),
  words: wordsOf(localeName),
});

export const localeFiles = (): Readonly<Record<string, LocaleFile>> =>
  Object.fromEntries(localeNames.map((name) => [name, localeFileOf(name)]));
