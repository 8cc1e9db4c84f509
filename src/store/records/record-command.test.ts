/*
 * Checks the push order of queued commands and how lenient the reading of a server's answer is.
 */
import { expect, test } from 'vitest';
import { newCommand, orderOutboxCommands, pushResultFromJson } from './record-command.ts';

test('what makes a reading is pushed before everything about it', () => {
  const queued = [
    newCommand('update_entry', { id: 'e' }),
    newCommand('append_note', { id: 'n', entryId: 'f', conversationId: 'c' }),
    newCommand('create_conversation', { id: 'c', entryId: 'e' }),
    newCommand('create_entry', { id: 'e' }),
    newCommand('create_entry', { id: 'f' }),
  ];
  const order = (limit: number) =>
    orderOutboxCommands(queued, limit).map(({ command, payload }) => `${command} ${payload.id}`);
  // The update pulls its entry's creator ahead; the note first pulls in "f", then "c", whose own
  // entry "e" is already placed.
  expect(order(9)).toEqual([
    'create_entry e',
    'update_entry e',
    'create_entry f',
    'create_conversation c',
    'append_note n',
  ]);
  // The limit cuts after ordering, so the creator queued fourth still comes first.
  expect(order(1)).toEqual(['create_entry e']);
});

test('an answer without a status is a refusal, and a record that can’t be read takes no others along', () => {
  expect(pushResultFromJson({})).toEqual({ status: 'rejected', entities: [], conflicts: [] });
  const note = { id: 'n', kind: 'note', createdAt: 1 };
  // The 1 reads as an object without an id, which fails and is dropped alone.
  expect(pushResultFromJson({ status: 'committed', entities: [1, note] })).toMatchObject({
    status: 'committed',
    entities: [note],
  });
  // A missing list counts as empty, but anything else that is no list fails the whole answer.
  expect(() => pushResultFromJson({ entities: 1 })).toThrow(TypeError);
});
