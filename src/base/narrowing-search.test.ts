import { expect, test } from 'vitest';
import { NarrowingSearch } from './narrowing-search.ts';

test('what is typed, taken back and typed anew finds the same as if it were sought at once', () => {
  const texts = ['river', 'drive', 'ivy', 'rivet', 'arrival'];
  const search = new NarrowingSearch(texts, (text) => text);
  // Going from 'riv' to 'iv' must search all texts again, whereas 'iv' to 'river' may narrow what
  // was found last.
  for (const sought of ['r', 'ri', 'riv', 'rive', 'riv', 'iv', 'river', '', 'v', 'x', 'xr', 'ar'])
    expect(search.find(sought), sought).toEqual(texts.filter((text) => text.includes(sought)));
});
