/*
 * Checks how an import is cut and batched, through prepareImportRecords and groupImportRecords
 * alone. The records come from one small factory, so a test spells out just the ids, references or
 * texts that matter to it. The limits show up as plain numbers: 60,000 bytes for a record, 40,000
 * for a part, 100 records for a batch.
 */
import { expect, test } from 'vitest';
import type { JsonObject } from '#base/json.ts';
import { groupImportRecords, type ImportRecord, prepareImportRecords } from './import-batches.ts';

const record = (id: string, payload: JsonObject = {}, kind = 'note'): ImportRecord => ({
  id,
  kind,
  createdAt: 1,
  payload,
});

const payloadsOf = (records: readonly ImportRecord[]) =>
  records.map(({ payload }) => payload as { body?: string; parts?: string[] });

test('a long note is cut into parts between characters, and its revision names them', () => {
  // The moon takes 4 bytes, so 39,998 + 4 would pass 40,000 and it opens the second part, with
  // 39,996 b after it. It counts as 2 in length, hence 39,998 again, and 20,004 b are left.
  const body = `${'a'.repeat(39_998)}🌙${'b'.repeat(60_000)}`;
  const prepared = prepareImportRecords([record('n', { entryId: 'e', body })]);
  expect(prepared.map(({ kind }) => kind)).toEqual([
    'content_part',
    'content_part',
    'content_part',
    'note_revision',
    'note',
  ]);
  const payloads = payloadsOf(prepared);
  expect(payloads.slice(0, 3).map((part) => part.body?.length)).toEqual([39_998, 39_998, 20_004]);
  expect(payloads.map((part) => part.body ?? '').join('')).toBe(body);
  expect(payloads[3]!.parts).toEqual(prepared.slice(0, 3).map(({ id }) => id));
  expect(prepared[4]!.payload).toEqual({ entryId: 'e', bodyRevision: prepared[3]!.id });
});

test('what can’t be cut is refused by its id', () => {
  // The title alone just meets the limit; the JSON around it takes the record over. A title is
  // never cut.
  const title = 'a'.repeat(60_000);
  expect(() => prepareImportRecords([record('e', { title }, 'entry')])).toThrow(
    'oversized_entity_source_retained:e',
  );
});

test('records that belong together travel together', () => {
  const batches = groupImportRecords([
    record('e1'),
    record('e2'),
    record('n1', { entryId: 'e1' }),
    record('n2', { entryId: 'e2', sourceRefs: [{ objectId: 'm' }] }),
    record('m'),
  ]);
  expect(batches.map((batch) => batch.map(({ id }) => id))).toEqual([
    ['e1', 'n1'],
    ['e2', 'n2', 'm'],
  ]);
});

test('a group too large for one batch goes in several, each after what it refers to', () => {
  const notes = Array.from({ length: 250 }, (_, index) =>
    // Two of them refer to each other and can't be parted.
    record(`n${index}`, { entryId: 'e', noteId: { 7: 'n9', 9: 'n7' }[index] }),
  );
  // The entry comes last here, so only sorting by references can bring it to the front.
  const batches = groupImportRecords([...notes, record('e', {}, 'entry')]);
  expect(batches.map((batch) => batch.length)).toEqual([100, 100, 51]);
  const sent = batches.flat().map(({ id }) => id);
  expect(sent[0]).toBe('e');
  expect(new Set(sent).size).toBe(251);
  expect(batches[0]!.filter(({ id }) => id === 'n7' || id === 'n9')).toHaveLength(2);
});
