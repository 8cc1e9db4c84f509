/*
 * Checks that beginningOf cuts only between paragraphs, and that it copies nothing when the whole
 * chapter fits.
 */
import { expect, test } from 'vitest';
import type { ClassicChapterText } from '#backend/classics/classics-texts.ts';
import { beginningOf } from './use-unfolding.ts';

const section = (id: string, ...lengths: readonly number[]) => ({
  id,
  paragraphs: lengths.map((length, place) => ({
    anchor: `${id}.${place}`,
    text: new Map([['zh-Hant', '易'.repeat(length)]]),
  })),
});
const chapter = {
  sections: [section('gua', 10), section('yao', 10, 10, 10), section('xiang', 10)],
} as unknown as ClassicChapterText;

// With 11, one character is left after gua.0, so yao.0 comes whole; 30 are used up exactly by
// yao.1.
test.each([
  [5, ['gua.0']],
  [11, ['gua.0', 'yao.0']],
  [30, ['gua.0', 'yao.0', 'yao.1']],
])('a chapter begins with the paragraphs that hold its first %d characters', (characters, own) => {
  const { sections } = beginningOf(chapter, characters);
  expect(sections.flatMap(({ paragraphs }) => paragraphs.map(({ anchor }) => anchor))).toEqual(own);
});

test('a chapter that is shorter than its beginning is the chapter itself', () => {
  // The chapter has 50 characters, so one is left over. Identity matters: useUnfolding compares by
  // it to know that it is done.
  expect(beginningOf(chapter, 51)).toBe(chapter);
});
