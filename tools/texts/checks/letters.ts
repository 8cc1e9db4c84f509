import { Converter } from 'opencc-js';
import { solarTerms } from '../../../src/calendar/solar-terms.ts';
import { appLanguages, appLanguageTag } from '../../../src/l10n/app-language.ts';
import { traitsOf } from '../../../src/l10n/language-traits.ts';
import { factsOf } from '../../../src/l10n/line-breaks.ts';
import { hexagrams } from '../../../src/signs/tables/hexagrams.ts';
import type { TextCheck, WrittenText } from './written-text.ts';

const letters = {
  simplified: /\p{Script=Han}/u,
  traditional: /\p{Script=Han}/u,
  japanese: /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]/u,
  korean: /\p{Script=Hangul}/u,
  latin: /\p{Script=Latin}/u,
  cyrillic: /\p{Script=Cyrillic}/u,
  thai: /\p{Script=Thai}/u,
  devanagari: /\p{Script=Devanagari}/u,
  arabic: /\p{Script=Arabic}/u,
} as const;

const traitsOfTag = (tag: string) =>
  traitsOf(appLanguages.find((each) => each !== 'system' && appLanguageTag(each) === tag)!);

const scriptOf = (tag: string) => traitsOfTag(tag).script;
const knowsCharacters = (tag: string) => traitsOfTag(tag).readsHan === true;

/** File names and placeholders aren't words. */
const wordsIn = (text: string): string => text.replace(/\{\w+\}|\S+\.png/g, ' ');

/** Written so in every language. */
const sameEverywhere =
  /^(?:Tessavel|Play|Watch|Zhouyi|Yueling|Lunheng|Sanming|Tonghui|App Store|Google|Apple|Android|iOS|iPhone|iPad|GPS|UTC|QR|PNG|JPEG|AI|I Ching|Wi-Fi|ID|PIN|OK|Gmail|Chrome|Safari|Firefox|URL|SMS|HTTPS?|JSON|km|cm|[A-Z]|[ivx]+)$/;

const nameInChinese = new RegExp(
  [
    '^[甲乙丙丁戊己庚辛壬癸子丑寅卯辰巳午未申酉戌亥金木水火土天泽火雷风水山地乾兑离震巽坎艮坤]+$',
    ...solarTerms.map(({ name }) => `^${name}$`),
    ...hexagrams.map(({ name }) => `^${name}$`),
  ].join('|'),
);

const inBrackets = /[(（][^)）]*[)）]/gu;

/** What is left of a text without its brackets, and without what its points set apart. */
const runningText = (text: string): string =>
  factsOf(text.replace(inBrackets, ' '))
    .filter((fact) => !/^[\p{Script=Han}\s]+$/u.test(fact))
    .join(' ');

/**
 * Names stand in Chinese for those who know the characters; whole sentences don't. Others read them
 * only beside a name that they can say.
 */
function isNameAllowed(name: string, { own, english, chinese, language }: WrittenText): boolean {
  if (english.includes(name)) return true;
  if (!knowsCharacters(language)) return !runningText(own).includes(name);
  return nameInChinese.test(name) || (name.length < 5 && chinese.includes(name));
}

/** A word in letters that the language doesn't use, unless it is a name. */
export const keepsToItsScript: TextCheck = (text) => {
  const script = scriptOf(text.language);
  const words = wordsIn(text.own).match(/[\p{L}\p{M}]+/gu) ?? [];
  const isOwn = (letter: string) =>
    letters[script].test(letter) || /[\p{Script=Common}\p{Script=Inherited}]/u.test(letter);
  const foreign = words.flatMap((word) => {
    // Where no spaces stand between words, a name and what follows it are one.
    const strange = [...word].map((letter) => (isOwn(letter) ? ' ' : letter)).join('');
    return strange
      .split(' ')
      .filter((part) => part !== '')
      .flatMap((part) => {
        if (/^\p{Script=Han}+$/u.test(part)) return isNameAllowed(part, text) ? [] : [part];
        return sameEverywhere.test(part) ? [] : [word];
      });
  });
  return foreign.length > 0 ? `has “${foreign.slice(0, 4).join(' ')}”` : undefined;
};

/** Forms that Japanese writes in another way: 气 and 氣 are 気. */
const knownInJapan = (() => {
  const decoder = new TextDecoder('shift_jis');
  const rows = Array.from({ length: 0x70 }, (_, index) => (index < 0x1f ? 0x81 : 0xc1) + index);
  const bytes = rows.flatMap((row) =>
    Array.from({ length: 0xbd }, (_, column) => [row, 0x40 + column]).flat(),
  );
  return new Set(decoder.decode(Uint8Array.from(bytes)));
})();
const newForm = Converter({ from: 't', to: 'jp' });
const oldForm = Converter({ from: 'cn', to: 't' });

/** Simplified Chinese, and old forms that Japan has given up. */
const isForeignToJapan = (letter: string): boolean =>
  (!knownInJapan.has(letter) && oldForm(letter) !== letter) || newForm(letter) !== letter;

/** The name of the app, and a form that is still in use; 气 is known as a part of others. */
const alwaysRight = new Set('霁龍豫辨');

export const usesJapaneseForms: TextCheck = ({ language, own }) => {
  if (language !== 'ja') return undefined;
  const foreign = [...own].filter(
    (letter) => letter === '气' || (isForeignToJapan(letter) && !alwaysRight.has(letter)),
  );
  return foreign.length > 0 ? `has ${foreign.join(' ')}, which isn’t Japanese` : undefined;
};

const isSentence = (text: string): boolean => (text.match(/\p{L}{2,}/gu) ?? []).length > 2;

/** Names of three words that a language takes over. */
const takenOver = new Set(['Nine Star Ki']);

export const isTranslated: TextCheck = ({ own, english }) =>
  own === english && !takenOver.has(own) && isSentence(wordsIn(own))
    ? 'is the English text'
    : undefined;
