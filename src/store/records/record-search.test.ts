import { expect, test, vi } from 'vitest';
import { memoryDevice } from '../stores.fixture.ts';
import { newRecordEntity, type RecordEntity } from './record-entity.ts';
import { matchExpression, searchRecords, searchSnippet } from './record-search.ts';

vi.spyOn(console, 'warn').mockImplementation(() => {});

const texts = [
  'The moon over the bridge',
  '月亮很圆，说："早点睡"',
  'She said "start small" and left',
  'moon and stars, a blue moon',
  'Small start, blue ink',
];

async function openSearch() {
  const device = await memoryDevice();
  const { store } = (await device.start()).readings.repository;
  await store.writeRecords('guest', ({ put }) =>
    put(
      texts.map((body, index): RecordEntity => {
        const payload = { body, entryId: 'entry', type: 'note' };
        // Written in another order than they happened.
        const occurredAt = 1000 + ((index * 3) % 5);
        return newRecordEntity({ id: `${index}`, kind: 'note', payload, occurredAt }, 2000);
      }),
    ),
  );
  return { device, store };
}

const cases: readonly (readonly [string, readonly string[]])[] = [
  ['moon', ['3', '0']],
  ['MOON', ['3', '0']],
  ['亮', ['1']],
  ['月亮', ['1']],
  ['"start small"', ['2']],
  ['start s', ['2']],
  ['entryId', []],
  ['note', []],
  ['body:moon OR *', []],
  ['…', []],
  ['', []],
];

test.each(cases)('searching for %s', async (query, ids) => {
  const { store } = await openSearch();
  const search = async () => (await searchRecords(store, 'guest', query)).map(({ id }) => id);
  expect(await search()).toEqual(ids);
  await store.database.run('DROP TABLE records_v3_search');
  expect(await search()).toEqual(ids);
});

test('of hundreds of matches the newest are found', async () => {
  const { store } = await openSearch();
  const payload = { body: 'rain' };
  const records = Array.from({ length: 400 }, (_, index) =>
    newRecordEntity({ id: `r${index}`, kind: 'note', payload, occurredAt: index }, index),
  );
  await store.writeRecords('guest', ({ put }) => put(records));
  const found = await searchRecords(store, 'guest', 'rain');
  expect(found.map(({ occurredAt }) => occurredAt)).toEqual(
    Array.from({ length: 50 }, (_, index) => 399 - index),
  );
});

test('what belongs to something deleted or withheld is not found', async () => {
  const { store } = await openSearch();
  const entry = newRecordEntity({ id: 'entry', kind: 'entry', payload: {} }, 1);
  await store.putRecordRow('guest', { ...entry, lifecycle: 'purging' });
  expect(await searchRecords(store, 'guest', 'moon')).toEqual([]);
});

test('words become prefixes, ideographs one word each', () => {
  expect(matchExpression('月亮 abc')).toBe('月* AND 亮* AND abc*');
});

test('a snippet shows the match with some text before it', () => {
  const long = `${'a '.repeat(30)}needle${' b'.repeat(40)}`;
  expect(searchSnippet(long, 'Needle')).toBe(`…${'a '.repeat(10)}needle${' b'.repeat(17)}…`);
  expect(searchSnippet(`needle\n\n${'b'.repeat(60)}`, 'needle')).toBe(`needle ${'b'.repeat(53)}…`);
  expect(searchSnippet(` ${'x'.repeat(60)} `, 'x')).toBe('x'.repeat(60));
});
