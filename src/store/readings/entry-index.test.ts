/*
 * Checks `followRecords` against `buildEntryIndex`. The first test carries one index through
 * rounds of random puts and compares it each time with one built afresh from the same records; the
 * seed is fixed, so each run makes the same changes. The second pins down that the list object is
 * reused.
 */
import { expect, test } from 'vitest';
import { Mulberry32Random } from '#base/mulberry32-random.ts';
import { utcDevice } from '#signs/engine/stored-signs.fixture.ts';
import { newRecordEntity, type RecordEntity } from '../records/record-entity.ts';
import { putStored, scopeRecords } from '../records/scope-records.ts';
import { buildEntryIndex, type EntryIndex, followRecords } from './entry-index.ts';

/**
 * The digit halved picks the sign: e1 has s0 alone, e2 and e3 share s1, e4 and e5 share s2.
 */
const entryIds = ['e1', 'e2', 'e3', 'e4', 'e5'];

const idsIn = (records: readonly RecordEntity[]) => records.map(({ id }) => id);

const contentOf = ({ list, children }: EntryIndex) => ({
  entries: list.entries.map(({ entry }) => entry),
  bySign: list.entryBySignId,
  children: entryIds.map((id) => idsIn(children.of(id))),
});

test('an index that follows its records says the same as one that is made of them', () => {
  const random = new Mulberry32Random(7);
  const below = (count: number) => Math.floor(random.next() * count);
  const records = scopeRecords();
  records.earlier = new Map();
  let index = buildEntryIndex(records.loaded, utcDevice);
  // Asking once builds the map of children, still empty; without it `follow` would return at once
  // and its merging would go untested at first.
  expect(index.children.of('e1')).toEqual([]);

  const change = (step: number) => {
    const entryId = entryIds[below(entryIds.length)]!;
    const isEntry = below(3) === 0;
    const child = below(12);
    const id = isEntry ? entryId : `c${child}`;
    // Two entries of one sign, made at the same time: the first of them stays the one that is meant.
    const own = { signId: `s${Number(entryId[1]) >> 1}`, title: `${step}` };
    const record = newRecordEntity(
      {
        id,
        kind: isEntry ? 'entry' : 'note',
        payload: isEntry ? own : { entryId, body: `${step}` },
      },
      step,
    );
    const createdAt = isEntry ? 0 : child;
    // An id that stands as purged is put as purged again.
    const isGone = records.loaded.get(id)?.lifecycle === 'purged' || below(40) === 0;
    putStored(records, id, { ...record, createdAt, lifecycle: isGone ? 'purged' : 'active' });
  };

  for (let step = 1; step < 300; step++) {
    // `below(4)` gives 0 to 3 and zero still runs, so a round has one to four changes.
    for (let count = below(4); count >= 0; count--) change(step);
    index = followRecords(index, records.earlier);
    records.earlier = new Map();
    expect(contentOf(index)).toEqual(contentOf(buildEntryIndex(records.loaded, utcDevice)));
  }
});

test('a note leaves the list of readings as it is', () => {
  const entry = newRecordEntity({ id: 'e1', kind: 'entry', payload: { signId: 's' } }, 0);
  const records = scopeRecords([entry]);
  records.earlier = new Map();
  const index = buildEntryIndex(records.loaded, utcDevice);
  const note = newRecordEntity({ id: 'n', kind: 'note', payload: { entryId: 'e1' } }, 1);
  putStored(records, note.id, note);
  const next = followRecords(index, records.earlier);
  expect(next.list).toBe(index.list);
  // Nobody asked for children before, so this call gathers them from the records.
  expect(next.children.of('e1')).toEqual([note]);
});
