/*
 * Sets the longest question to 40 and measures length in graphemes instead of string units.
 */
import { graphemes } from '#base/graphemes.ts';

export const longestQuestion = 40;

export const questionLength = (question: string): number => graphemes(question).length;
