/*
 * Checks how messageViewOf copes with loosely typed payloads: unreadable parts drop out one by
 * one, and the rest of the answer stays. It also fixes how the state of an intent becomes the
 * state and fault of a question.
 */
import { expect, test } from 'vitest';
import type { JsonObject } from '#base/json.ts';
import { newRecordEntity } from '../records/record-entity.ts';
import { readIntent } from './ask-intent.ts';
import { messageViewOf } from './message-view.ts';

const message = (payload: JsonObject) =>
  messageViewOf(newRecordEntity({ id: 'msg_1', kind: 'message', payload }, 1));
const answer = (reading: unknown) => message({ role: 'assistant', body: 'So.', reading });

test('an answer shows what can be read of it, whatever else it holds', () => {
  // Of the citations, 99 and 0 lie outside the 64 hexagrams, 'HEX-1' has the wrong form, and
  // hexagram 3 has no seventh line, though hexagram 2 has. Blank follow-ups drop out before the
  // limit of three is applied, so only 'd' is cut off.
  const reading = {
    paths: [{ title: ' One ' }, { title: 2 }, 'no', { title: ' ' }],
    step: { text: 'Go', reason: 5 },
    citations: [
      { id: 'hex-12-reading' },
      { id: 'hex-12-line-3', source: '否' },
      { id: 'HEX-1' },
      { id: 'hex-99-reading' },
      { id: 'hex-0-line-1' },
      { id: 'hex-3-line-7' },
      { id: 'hex-2-line-7' },
      7,
    ],
    followUps: [{ text: ' ' }, ...['a', 'b', 'c', 'd'].map((text) => ({ text }))],
    safety: 9,
  };
  // toMatchObject compares arrays by length too, so this also proves that nothing else was kept.
  expect(answer(reading)).toMatchObject({
    body: 'So.',
    pathTitles: ['One'],
    step: { text: 'Go', reason: '', isAdopted: false },
    citations: [
      { kind: 'hexagram', hexagram: 12, line: undefined },
      { kind: 'line', hexagram: 12, line: 3, title: '否' },
      { kind: 'line', hexagram: 2, line: 7 },
    ],
    followUps: ['a', 'b', 'c'],
    safety: undefined,
  });
  expect(message({ role: 'assistant', body: 3, replyTo: 4, assetIds: 'x' })).toMatchObject({
    body: '',
    replyTo: undefined,
  });
});

test('help takes the place of an answer, and names only those who can be reached', () => {
  // The second entry can't be reached, the third has an unknown kind, and the blank phone of the
  // last counts as missing. The text 'true' isn't the value true, so that helpline isn't marked as
  // open all day.
  const resources = [
    { kind: 'helpline', phone: '1', allDay: 'true' },
    { kind: 'helpline', name: 'Nobody' },
    { kind: 'friend', phone: '2' },
    { kind: 'directory', url: 'https://help.example', phone: ' ' },
  ];
  const followUps = [{ text: 'More?' }];
  const view = answer({ safety: 'crisis', support: { resources }, followUps });
  expect(view.followUps).toEqual([]);
  expect(view.crisisSupport?.resources).toEqual([
    { kind: 'helpline', phone: '1', isAllDay: false },
    { kind: 'directory', url: 'https://help.example', isAllDay: false },
  ]);
  // A crisis without any resources still yields the support object, with an empty list.
  expect(answer({ safety: 'crisis' }).crisisSupport).toEqual({ resources: [] });
});

test.each([
  [undefined, 'done', undefined],
  [{ state: 'accepted' }, 'sending', undefined],
  [{ state: 'retryable_failed', error: 'timeout' }, 'failed', 'network'],
  [{ state: 'failed', failureStage: 'records', error: 'x' }, 'failed', 'recordSyncFailed'],
  [{ state: 'withheld' }, 'failed', 'withheld'],
  [{ state: 'canceled' }, 'stopped', undefined],
])('a question with the intent %o', (intent, state, fault) => {
  // The empty payload has no role, which makes the message a question.
  const record = newRecordEntity({ id: 'msg_1', kind: 'message', payload: {} }, 1);
  const view = messageViewOf(record, { intent: intent && readIntent(intent) });
  expect(view).toMatchObject({ role: 'user', state, fault });
});
