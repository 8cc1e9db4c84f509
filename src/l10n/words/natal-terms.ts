/*
 * Builds three fixed lookup tables when the module loads, for the nayin, the branches with their
 * animals and the nine stars, and hands out single entries by number. The accessors share one
 * bounds check, which throws instead of returning undefined. Two further functions list recent
 * years for a branch or a star by filtering one range of years that starts at 1900.
 */
import { ArgumentError } from '#base/argument-error.ts';
import { floorMod } from '#base/numbers.ts';
import { nineStarName, nineStarOfYear } from '#calendar/nine-stars.ts';
import {
  type Branch,
  branches,
  nayinNames,
  sexagenaryPairOf,
  type ZodiacAnimal,
  zodiacAnimals,
} from '#calendar/sexagenary.ts';
import type { FixedMessageKey } from '../text.ts';
import { chineseNumeral } from './chinese-numeral.ts';

export interface NayinEntry {
  /** 0 to 29: entry n covers the sexagenary pairs 2n and 2n + 1. */
  readonly index: number;
  readonly name: string;
  readonly pairs: readonly [string, string];
  readonly element: string;
}

export interface BranchEntry {
  readonly index: number;
  readonly branch: Branch;
  readonly animal: ZodiacAnimal;
}

export interface NineStarEntry {
  readonly number: number;
  readonly name: string;
  readonly element: string;
  readonly colorName: string;
  /** None for the fifth star, which holds the centre. */
  readonly trigram?: string;
  readonly explanation: FixedMessageKey;
}

/**
 * The element is the last character of the name: 佛灯火 gives 火.
 */
const nayinEntries: readonly NayinEntry[] = nayinNames.map((name, index) => ({
  index,
  name,
  pairs: [sexagenaryPairOf(2 * index).name, sexagenaryPairOf(2 * index + 1).name],
  element: name.slice(-1),
}));

/**
 * Branch and animal are matched by position alone, so both lists must keep the same order.
 */
const branchEntries: readonly BranchEntry[] = branches.map((branch, index) => ({
  index,
  branch,
  animal: zodiacAnimals[index]!,
}));

type StarRow = readonly [
  colorName: string,
  trigram: string | undefined,
  explanation: FixedMessageKey,
];

/**
 * A row's position gives the star its number: index 4 is star 5, the one without a trigram.
 */
const starRows: readonly StarRow[] = [
  ['月白', '坎', 'nineStarOneWhiteText'],
  ['玄', '坤', 'nineStarTwoBlackText'],
  ['碧色', '震', 'nineStarThreeJadeText'],
  ['松绿', '巽', 'nineStarFourGreenText'],
  ['缃黄', undefined, 'nineStarFiveYellowText'],
  ['银白', '乾', 'nineStarSixWhiteText'],
  ['赤', '兑', 'nineStarSevenRedText'],
  ['霜白', '艮', 'nineStarEightWhiteText'],
  ['紫', '离', 'nineStarNinePurpleText'],
];

const nineStarEntries: readonly NineStarEntry[] = starRows.map(
  ([colorName, trigram, explanation], index) => {
    const name = nineStarName(index + 1);
    // Relies on names shaped like 一白水星, where the third character is the element, here 水.
    const element = name.charAt(2);
    const common = { number: index + 1, name, element, colorName, explanation };
    // Leaves the key out for the fifth star rather than setting it to undefined.
    return trigram === undefined ? common : { ...common, trigram };
  },
);

function entryAt<Entry>(entries: readonly Entry[], index: number, name: string, first = 0): Entry {
  // An index that is negative, fractional or too large finds nothing here and ends in the error.
  // With first = 1, k = 0 reads position -1 and reports a range of 1 to 9.
  const entry = entries[index - first];
  if (entry) return entry;
  const last = first + entries.length - 1;
  throw new ArgumentError(`${name} runs from ${first} to ${last}, not ${index}`, {
    name,
    value: index,
  });
}

export const nayinEntry = (index: number): NayinEntry => entryAt(nayinEntries, index, 'index');
export const branchEntry = (index: number): BranchEntry =>
  entryAt(branchEntries, index, 'branchIndex');
export const nineStarEntry = (k: number): NineStarEntry => entryAt(nineStarEntries, k, 'k', 1);

/** 一 to 十二 over an entry, digits from 13 on. */
export const entryNumeral = (n: number): string =>
  n >= 1 && n <= 12 ? chineseNumeral(n) : String(n);

/** The latest five up to the present year; a clock that is wrong takes none of them away. */
function latestYears(presentYear: number, isOne: (year: number) => boolean): readonly number[] {
  const last = Math.max(2026, presentYear);
  const years = Array.from({ length: last - 1900 + 1 }, (_, index) => 1900 + index);
  return years.filter(isOne).slice(-5);
}

/**
 * 1984 has branch 0, so 2019 gives 35 mod 12 = 11. floorMod keeps earlier years within 0 to 11
 * too: 1979 gives -5, hence 7.
 */
export const zodiacYears = (branchIndex: number, presentYear: number): readonly number[] =>
  latestYears(presentYear, (year) => floorMod(year - 1984, 12) === branchIndex);

export const nineStarYears = (star: number, presentYear: number): readonly number[] =>
  latestYears(presentYear, (year) => nineStarOfYear(year) === star);
