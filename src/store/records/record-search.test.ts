/*
 * Stores notes, actions and entries in an in-memory device and checks which of them a query finds,
 * and in which order. Expected ids are positions in the list of texts, so a case reads as query
 * and matching lines. Snippets are tested apart, on plain strings.
 */
import { expect, test } from 'vitest';
import type { JsonObject } from '#base/json.ts';
import { memoryDevice } from '../stores.fixture.ts';
import { newRecordEntity, type RecordEntity } from './record-entity.ts';
import type { RecordKind } from './record-kinds.ts';
import { openShelfSearch, searchRecords, searchSnippet } from './record-search.ts';

const texts = [
  'The moon over the bridge',
  '月亮很圆，说："早点睡"',
  'She said "start small" and left',
  'moon and stars, a blue moon',
  'Small start, blue ink',
  '3月5日去河边散步，佐々木さんと🌧️，买了iPhone手机，在İSTANBUL',
  'ไปเดินเล่นที่แม่น้ำ، ذهبنا إلى الحديقة',
];

/**
 * The times come out as 1000, 1003, 1006, 1002, 1005, 1001 and 1004, so "moon" must give 3 before
 * 0. No entry is stored here, and a missing parent does not hide a note.
 */
async function openSearch() {
  const device = await memoryDevice();
  const { store } = (await device.start()).readings.repository;
  await store.writeRecords('guest', ({ put }) =>
    put(
      texts.map((body, index): RecordEntity => {
        const payload = { body, entryId: 'entry', type: 'note' };
        // Written in another order than they happened.
        const occurredAt = 1000 + ((index * 3) % 7);
        return newRecordEntity({ id: `${index}`, kind: 'note', payload, occurredAt }, 2000);
      }),
    ),
  );
  return { device, store };
}

/**
 * Member names and the note's type must find nothing, since only readable text is searched. A
 * query of blanks and punctuation finds nothing either.
 */
const cases: readonly (readonly [string, readonly string[]])[] = [
  ['moon', ['3', '0']],
  ['MOON', ['3', '0']],
  ['亮', ['1']],
  ['月亮', ['1']],
  ['"start small"', ['2']],
  ['start s', ['2']],
  ['5日', ['5']],
  ['iPhone手机', ['5']],
  ['佐々木', ['5']],
  ['🌧', ['5']],
  ['İstanbul', ['5']],
  ['istanbul', ['5']],
  ['เล่น', ['6']],
  ['حديقة', ['6']],
  ['entryId', []],
  ['note', []],
  ['body:moon OR *', []],
  ['…', []],
  ['。 ', []],
  ['', []],
];

test.each(cases)('searching for %s', async (query, ids) => {
  const { store } = await openSearch();
  expect(searchRecords(store, 'guest', query).map(({ id }) => id)).toEqual(ids);
});

test('an old note on a shown sign is found behind hundreds of newer records', async () => {
  const { store } = await openSearch();
  const make = (id: string, kind: RecordKind, payload: JsonObject, occurredAt: number) =>
    newRecordEntity({ id, kind, payload, occurredAt }, occurredAt);
  const entries = ['shown', 'other'].map((id) => make(id, 'entry', { signId: id }, 0));
  const newer = Array.from({ length: 200 }, (_, index) => [
    make(`note ${index}`, 'note', { body: 'rain', entryId: 'other' }, index + 2),
    make(`action ${index}`, 'action', { text: 'rain', entryId: 'shown' }, index + 2),
  ]);
  // The signs must be filtered before the limit of 50 applies. For "shown" only this note remains,
  // as actions are no hits; for both signs the times run from 201 down to 152.
  const old = make('old', 'note', { body: 'rain', entryId: 'shown' }, 1);
  await store.writeRecords('guest', ({ put }) => put([...entries, ...newer.flat(), old]));
  const found = (...signs: string[]) =>
    openShelfSearch(store, 'guest', new Set(signs)).find('rain');
  expect(found('shown').map(({ timeMs }) => timeMs)).toEqual([1]);
  expect(found('shown', 'other').map(({ timeMs }) => timeMs)).toEqual(
    Array.from({ length: 50 }, (_, index) => 201 - index),
  );
});

test('what belongs to something deleted or withheld is not found', async () => {
  const { store } = await openSearch();
  const entry = newRecordEntity({ id: 'entry', kind: 'entry', payload: {} }, 1);
  // The notes are untouched, but their entry now exists and is not active, which rules them out.
  await store.putRecordRow('guest', { ...entry, lifecycle: 'purging' });
  expect(searchRecords(store, 'guest', 'moon')).toEqual([]);
});

test('a snippet shows the match with some text before it', () => {
  const long = `${'a '.repeat(30)}needle${' b'.repeat(40)}`;
  // The match starts at character 60, so the cut runs from 40 to 100: 20 before, 6 of the match,
  // 34 after.
  expect(searchSnippet(long, 'Needle')).toBe(`…${'a '.repeat(10)}needle${' b'.repeat(17)}…`);
  expect(searchSnippet(`needle\n\n${'b'.repeat(60)}`, 'needle')).toBe(`needle ${'b'.repeat(53)}…`);
  expect(searchSnippet(`${'ß'.repeat(30)}Café${'b'.repeat(60)}`, 'cafe')).toBe(
    `…${'ß'.repeat(20)}Café${'b'.repeat(36)}…`,
  );
  expect(searchSnippet(` ${'x'.repeat(60)} `, 'x')).toBe('x'.repeat(60));
});
