/*
 * Checks that marks which follow a map of records through its changes end up with the same
 * summaries as marks that read the map only once. One scenario runs from top to bottom, and each
 * step builds on the records left by the one before.
 */
import { expect, test } from 'vitest';
import type { JsonObject } from '#base/json.ts';
import { newRecordEntity, type RecordEntity } from '../records/record-entity.ts';
import type { RecordKind } from '../records/record-kinds.ts';
import { AskMarks } from './ask-summaries.ts';

test('the marks follow each change as if all were read anew', () => {
  const records = new Map<string, RecordEntity>();
  const marks = new AskMarks();
  const put = (id: string, kind: RecordKind, payload: JsonObject, at = records.size) =>
    records.set(id, newRecordEntity({ id, kind, payload, occurredAt: at }, at));
  const say = (id: string, conversationId: string, role: string, at: number) =>
    put(id, 'message', { entryId: 'e', conversationId, role, body: ` ${id} ` }, at);
  const summary = (...drafts: string[]) => {
    const followed = marks.update(records, new Set(drafts));
    expect(followed).toEqual(new AskMarks().update(records, new Set(drafts)));
    return followed.get('sign');
  };

  // The message comes before its conversation and entry, so it has to wait under the
  // conversation's id until they are there.
  say('later', 'c', 'user', 20);
  put('e', 'entry', { signId: 'sign' });
  expect(summary()).toBeUndefined();
  expect(summary('sign', 'gone')).toMatchObject({ conversationId: undefined, questionCount: 0 });
  put('c', 'conversation', { entryId: 'e' });
  say('first', 'c', 'user', 10);
  say('answer', 'c', 'assistant', 30);
  expect(summary()).toEqual({
    signId: 'sign',
    conversationId: 'c',
    questionCount: 2,
    lastActivityAtMs: 30,
    firstQuestion: 'first',
  });
  // This moves "answer" from the fifth place to the fourth, so the marks drop it and take it in
  // again.
  records.delete('first');
  expect(summary()).toMatchObject({ questionCount: 1, firstQuestion: 'later' });
  records.set('c', { ...records.get('c')!, lifecycle: 'trashed' });
  expect(summary()).toBeUndefined();
  // The messages still belong to "c", so the new conversation counts none of them.
  put('d', 'conversation', { entryId: 'e' }, 40);
  expect(summary()).toMatchObject({ conversationId: 'd', questionCount: 0 });
});
