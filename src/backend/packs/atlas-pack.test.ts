/*
 * Checks how atlas files are read: entries that lack something needed drop out and blank fields
 * become undefined, while a wrong type within a list voids the pack.
 */
import { expect, it } from 'vitest';
import { atlasPack } from './atlas-pack.ts';

const read = (members: object) =>
  atlasPack.parse(
    JSON.stringify({ schemaVersion: 1, contentVersion: '2026.1', locale: 'en', ...members }),
    'en',
  );

it('passes over what lacks a name, and goes on without what is blank', () => {
  const terms = [
    { oneLiner: 'Whose?' },
    'text',
    { name: '立春', one_liner: ' ', essay: [' Ice. '] },
  ];
  // 10 lies beyond the range of 1 to 9, so that star drops out. The other one stays but loses its
  // quote, which has no source.
  const stars = [
    { k: 10, name: '十' },
    { k: 1, name: '一白', quote: { text: 'No source' } },
  ];
  expect(read({ terms, natal: { stars } })).toMatchObject({
    terms: [{ name: '立春', oneLiner: undefined, essay: ['Ice.'], pentads: [], actions: [] }],
    natal: { stars: [{ k: 1, quote: undefined }], zodiac: [], nayin: [] },
  });
});

it.each([
  { terms: [{ name: '立春', essay: ['Ice.', 3] }] },
  { natal: { nayin: [{ index: 0, name: '海中金', years: ['1984'] }] } },
])('is void with something of another kind in a list: %j', (members) => {
  expect(read(members)).toBeUndefined();
});
