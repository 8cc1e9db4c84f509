/*
 * Names the nine stars and finds the star of a solar year from the digits of its number.
 */
import { ArgumentError } from '#base/argument-error.ts';

const names = [
  '一白水星',
  '二黑土星',
  '三碧木星',
  '四绿木星',
  '五黄土星',
  '六白金星',
  '七赤金星',
  '八白土星',
  '九紫火星',
];

/** 三碧木星 for 3. */
export function nineStarName(star: number): string {
  const name = names[star - 1];
  if (name === undefined) throw new ArgumentError(`九星编号须为 1–9，收到 ${star}`);
  return name;
}

/** 三碧 for 3. */
export function nineStarShortName(star: number): string {
  return nineStarName(star).slice(0, 2);
}

/** The star, 1 to 9, of the solar year. */
export function nineStarOfYear(year: number): number {
  let digit = Math.abs(year);
  while (digit > 9) digit = Array.from(String(digit), Number).reduce((sum, d) => sum + d, 0);
  // The digits of 2024 add up to 8, which gives star 3. A sum of 1 would give 10, so it goes round
  // to 1.
  return digit === 1 ? 1 : 11 - digit;
}
