/*
 * Checks that campaign parameters come out as words of a fixed vocabulary regardless of case, with
 * 'other' for unknown values and 'none' for missing ones.
 */
import { expect, test } from 'vitest';
import { attributionIn } from './attribution.ts';

test.each([
  ['utm_source=XHS&UTM_Medium=Social', ['xiaohongshu', 'social', 'none']],
  ['utm_source=google-play&utm_campaign=spring', ['store', 'none', 'other']],
  ['utm_source=Example.com', ['site', 'none', 'none']],
  ['utm_source=example.org', ['other', 'none', 'none']],
  ['name=Zanzibar', ['none', 'none', 'none']],
])('%s tells where people come from in known words', (query, words) => {
  // The host of this site is what makes Example.com count as 'site', unlike example.org.
  const maker = { site: 'https://example.com/app/' };
  expect(Object.values(attributionIn(new URLSearchParams(query), maker))).toEqual(words);
});
