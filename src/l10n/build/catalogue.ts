/*
 * Puts together the complete texts of each locale. Messages in English and Chinese come from the
 * catalogue, those of other locales from their folders, and gaps are filled by converting the
 * Chinese text or borrowing the English one. `localeFileOf` joins the messages with words and
 * hexagram texts and runs line-break handling over the whole.
 */
import { keepTogether } from '../line-breaks.ts';
import { type LocaleName, localeNames } from '../locales.ts';
import type { Message } from '../message.ts';
import { messages } from '../messages/messages.ts';
import type { LocaleFile } from '../text.ts';
import { hexagramTextsOf } from './hexagram-texts.ts';
import {
  checkIds,
  folderOf,
  givenTexts,
  mapTexts,
  standInFor,
  type TextTree,
} from './text-folders.ts';
import { textSets } from './text-sets.ts';
import { hongKongOf, traditionalMessageOf } from './traditional.ts';
import { wordsOf } from './words-of.ts';

type Texts = Readonly<Record<string, string>>;

export const catalogue: Readonly<Record<string, Message>> = messages;
export const messageKeys: readonly string[] = Object.keys(catalogue);

const inCatalogue = (localeName: 'en' | 'zh'): Texts =>
  Object.fromEntries(messageKeys.map((key) => [key, catalogue[key]![localeName]]));

const english = inCatalogue('en');
const chinese = inCatalogue('zh');

/** The messages that somebody wrote in the language itself. */
export function givenTextsOf(localeName: LocaleName): Texts {
  // These two are taken from the catalogue itself, so no folder is read for them and no ids are
  // checked.
  if (localeName === 'en') return english;
  if (localeName === 'zh') return chinese;
  const folder = folderOf(localeName);
  const texts = givenTexts(folder, 'messages');
  // The English keys are what the ids in a folder are checked against.
  checkIds(texts, [english], folder, 'messages');
  return texts as Texts;
}

/** The keys for which a locale borrows a text, converted from another Chinese or in English. */
export function gapsOf(localeName: LocaleName): readonly string[] {
  // Copied, because the next line adds keys and the texts from `givenTextsOf` must stay as they
  // are.
  const given = { ...givenTextsOf(localeName) };
  // A message written for Taiwan is no gap in Hong Kong, since `messagesOf` adapts it. Only the
  // keys matter here, so it does no harm that Taiwan's texts replace Hong Kong's in this copy.
  if (localeName === 'zh_Hant_HK') Object.assign(given, givenTextsOf('zh_Hant'));
  return messageKeys.filter((key) => given[key] === undefined);
}

const textsFor = (keys: readonly string[], textOf: (key: string) => string): Texts =>
  Object.fromEntries(keys.map((key) => [key, textOf(key)]));

/**
 * `own` holds what reads as the locale's language, including converted Chinese; `english` holds
 * only borrowed English, kept apart from it.
 */
function messagesOf(localeName: LocaleName): Pick<LocaleFile, 'own' | 'english'> {
  const given = givenTextsOf(localeName);
  const gaps = gapsOf(localeName);
  const converted = (key: string) => traditionalMessageOf(catalogue[key]!.zh);
  if (localeName === 'zh_Hant')
    return { own: { ...given, ...textsFor(gaps, converted) }, english: {} };
  if (localeName === 'zh_Hant_HK') {
    // Neither Hong Kong nor Taiwan has written these, so they take both steps: simplified to
    // traditional, then to Hong Kong's words.
    const filled = textsFor(gaps, (key) => hongKongOf(converted(key)));
    const ofTaiwan = mapTexts(givenTextsOf('zh_Hant'), hongKongOf) as Texts;
    // The order decides: a key written for both places keeps Hong Kong's text, because `given` is
    // spread after `ofTaiwan`. `filled` shares no key with either.
    return { own: { ...ofTaiwan, ...given, ...filled }, english: {} };
  }
  return {
    own: given,
    english: textsFor(gaps, (key) => standInFor(localeName, catalogue[key]!.en)),
  };
}

/** All texts of a locale, with what it lacks filled in. */
export function localeFileOf(localeName: LocaleName): LocaleFile {
  const file = {
    ...messagesOf(localeName),
    words: wordsOf(localeName),
    hexagrams: hexagramTextsOf(localeName),
  };
  const texts = file as unknown as TextTree;
  // Runs last, over the joined tree, so that converted and borrowed texts are treated like written
  // ones.
  return mapTexts(texts, (text) => keepTogether(text, 'message')) as unknown as LocaleFile;
}

/**
 * Calls `fileOf` for every locale at once and keys the results by locale name, such as zh_Hant_HK;
 * an error in one locale fails them all.
 */
const forEachLocale = <File>(fileOf: (localeName: LocaleName) => File) =>
  Object.fromEntries(localeNames.map((name) => [name, fileOf(name)]));

export const localeFiles = (): Readonly<Record<string, LocaleFile>> => forEachLocale(localeFileOf);

/** Each set by locale. */
export const textSetFiles = (): Readonly<Record<string, Readonly<Record<string, unknown>>>> =>
  Object.fromEntries(
    Object.entries(textSets).map(([name, textsOf]) => [name, forEachLocale(textsOf)]),
  );
