/*
 * Checks how a locale's texts are laid over those they fall back on, and that unknown ids are
 * refused. The trees are passed in, and the kind "no such file" makes the lookup of written texts
 * come back empty, so only these trees count.
 */
import { expect, test } from 'vitest';
import { checkIds, textsByPath, textsOf, textsOver } from './text-folders.ts';

const english = { 1: { advice: 'Go on.', lines: ['a', 'b'] }, 2: { advice: 'Wait.' } };

test('a language has its own words and English for the rest', () => {
  const own = { 2: { advice: '기다리세요.' } };
  // A plain spread gives the same result here because entry 2 holds nothing but its advice;
  // otherwise the two trees are merged id by id.
  expect(textsOver(own, english)).toEqual({ ...english, ...own });
  expect([...textsByPath(english).keys()]).toEqual(['1.advice', '1.lines', '2.advice']);
});

test('Traditional Chinese is made from the Simplified, unless written otherwise', () => {
  const chinese = { 1: { advice: '别只看水面。' }, 2: { advice: '把关系松开，运行就好。' } };
  expect(textsOf('zh_Hant', 'no such file', { english, chinese })).toEqual({
    1: { advice: '別只看水面。' },
    2: { advice: '把關係鬆開，運行就好。' },
  });
});

test('an English sentence keeps its own order where lines run from the right', () => {
  const sources = { english: { go: 'Go on.', wait: 'Wait' }, chinese: {} };
  // "Go on." ends in a full stop and gets the isolating marks around it; "Wait" has no end mark
  // and stays bare.
  expect(textsOf('ar', 'no such file', sources)).toEqual({
    go: '\u2066Go on.\u2069',
    wait: 'Wait',
  });
  expect(textsOf('th', 'no such file', sources)).toEqual(sources.english);
});

test('a text that nobody would see is named', () => {
  const stray = { 3: { advice: 'Lost.' } };
  // Only 1 and 2 are known ids, so the error gives the file and the full path of the stray text.
  expect(() => checkIds(stray, [english], 'ko', 'hexagrams')).toThrow(
    'texts/ko/hexagrams.json: no text "3.advice"',
  );
});
