/*
 * Finds a pair's years by asking the calendar about each year in a fixed list.
 */
import { yearPairOf } from '#calendar/sexagenary.ts';

const allYears = Array.from({ length: 201 }, (_, place) => 1900 + place);

/** From 1900 to 2100. */
export const pairYears = (pair: number): readonly number[] =>
  allYears.filter((year) => yearPairOf(year).index === pair);
