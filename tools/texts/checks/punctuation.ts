/*
 * Compares the end, the marks and the blanks of a translated text with its English and Chinese
 * sources and with the language's vocabulary. Each check returns its first complaint, or undefined
 * when it has none, and they share no state.
 */
import { vocabularyRow } from './vocabulary.ts';
import type { TextCheck, WrittenText } from './written-text.ts';

/**
 * Closing quotes and brackets may follow the stop, so "Really?”" ends a sentence; a colon doesn't.
 */
const stop = /[.。।؟?！!…]["”“»'’」』)）]*$/u;

const bare = (text: string): string => text.replace(/[*~]/g, '').trim();

const endsSentence = (text: string): boolean => stop.test(bare(text));

const wordsIn = (text: string): readonly string[] => text.match(/[\p{L}\p{M}]+/gu) ?? [];

/** Not that of an abbreviation, a date, or the last of several sentences. */
const hasNeedlessStop = (text: string): boolean =>
  endsSentence(text) &&
  !/[.。।]\s/.test(bare(text)) &&
  (wordsIn(text).length > 7 || (wordsIn(text).at(-1)?.length ?? 0) > 4);

/** Thai ends its sentences with a blank. */
const withoutStops = new Set(['th']);

/**
 * What will replace a placeholder at the end isn't known here, so its ending can't be judged.
 */
const endsOpen = (text: string): boolean => bare(text).endsWith('}');

export const endsAsItsSources: TextCheck = ({ own, english, chinese, language }) => {
  const sources = [english, chinese].filter((text) => text !== '');
  if (sources.every(endsSentence) && !endsSentence(own) && !endsOpen(own))
    return withoutStops.has(language) ? undefined : 'lacks its full stop';
  // Where one source has a stop and the other has none, either ending passes.
  const isOpen = sources.some((text) => endsSentence(text) || endsOpen(text));
  return !isOpen && hasNeedlessStop(own) ? 'has a full stop too many' : undefined;
};

/** 《》 stand around the titles of Chinese books in any language. */
const inChinese = /[，。；：！？、（）]/u;
const quotationMarks = /[«»„“”‚‘"「」『』]/gu;

const isOutsideSource = (mark: string, { english }: WrittenText): boolean =>
  !english.includes(mark);

export const keepsToItsMarks: TextCheck = (text) => {
  const { own, language } = text;
  // Without such a row this is empty, and each quotation mark counts as foreign.
  const allowed = vocabularyRow(language, 'Quotation marks');
  const foreign = [...new Set(own.match(quotationMarks) ?? [])].filter(
    (mark) => !allowed.includes(mark),
  );
  if (foreign.length > 0) return `has ${foreign.join(' ')}; quotation marks are ${allowed}`;
  const apostrophe = vocabularyRow(language, 'Apostrophe');
  // Only a mark between two letters counts, so quotes at the edge of a word are left alone.
  if (apostrophe === '’' && /\p{L}'\p{L}/u.test(own)) return 'has a straight apostrophe';
  if (apostrophe === "'" && /\p{L}’\p{L}/u.test(own)) return 'has a curved apostrophe';
  const mark = language !== 'ja' && inChinese.exec(own)?.[0];
  if (mark && isOutsideSource(mark, text)) return `has the Chinese ${mark}`;
  return undefined;
};

/**
 * Both patterns also match nothing, so " a" gives " |" and "a" gives "|".
 */
const edgesOf = (text: string): string => `${/^\s*/.exec(text)}|${/\s*$/.exec(text)}`;

export const keepsToItsBlanks: TextCheck = ({ own, english, chinese, language }) => {
  if (!/\p{L}/u.test(own)) return undefined;
  if (/\S {2}\S|\t/.test(own)) return 'has two blanks in a row';
  // It is enough to have the edges of one source.
  if (![english, chinese].some((text) => edgesOf(text) === edgesOf(own)))
    return 'has a blank at its edge';
  // An ordinary blank before the mark is caught as well as none; a digit before it, as in "12:30",
  // is let through.
  const isTorn = language === 'fr' && /[^\u00a0\u202f\d][:;?!»](?!\w)|«[^\u00a0\u202f]/u.test(own);
  return isTorn ? 'lacks a no-break space' : undefined;
};
