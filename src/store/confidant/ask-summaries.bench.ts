/*
 * Measures how long AskMarks takes to sum up questions, once from nothing and once after a single
 * change. Both runs read the same map of records, filled once at the start. The second also keeps
 * its marks from run to run, so they have to have read the map before the timing begins.
 */
import type { JsonObject } from '#base/json.ts';
import type { Benchmark } from '../../../tools/run/bench-types.ts';
import { newRecordEntity, type RecordEntity } from '../records/record-entity.ts';
import type { RecordKind } from '../records/record-kinds.ts';
import { AskMarks } from './ask-summaries.ts';

const readings = 2000;
const messagesEach = 3;

const records = new Map<string, RecordEntity>();
const put = (id: string, kind: RecordKind, payload: JsonObject, createdAt: number) =>
  records.set(id, newRecordEntity({ id, kind, payload, occurredAt: createdAt }, createdAt));

for (let reading = 0; reading < readings; reading += 1) {
  const [entryId, conversationId] = [`entry ${reading}`, `talk ${reading}`];
  put(entryId, 'entry', { signId: `sign ${reading}` }, reading);
  // A kind that the marks pass over: it costs a comparison in the walk through the map but changes
  // no summary.
  put(`snapshot ${reading}`, 'sign_snapshot', { entryId }, reading);
  put(conversationId, 'conversation', { entryId }, reading);
  for (let message = 0; message < messagesEach; message += 1) {
    const role = message % 2 === 0 ? 'user' : 'assistant';
    const payload = { entryId, conversationId, role, body: 'What now?' };
    put(`message ${reading} ${message}`, 'message', payload, reading + message);
  }
}

const marks = new AskMarks();
const noDrafts = new Set<string>();
// Without this first reading, the first run of the second benchmark would take in the whole map.
marks.update(records, noDrafts);
let count = 0;

// On a phone four times as slow these take 20 ms and 2 ms.
export default [
  {
    name: 'Sum up 6,000 messages on 2,000 readings',
    aim: '5 ms',
    run: () => {
      new AskMarks().update(records, noDrafts);
    },
  },
  {
    name: '  after one new message',
    aim: '500 µs',
    run: () => {
      const reading = count++ % readings;
      const [entryId, conversationId] = [`entry ${reading}`, `talk ${reading}`];
      // The id stays the same, so the map doesn't grow. From the second run on, the message leaves
      // one conversation for the next, and two summaries are made again.
      put('the new one', 'message', { entryId, conversationId, role: 'user', body: 'And?' }, count);
      marks.update(records, noDrafts);
    },
  },
] satisfies Benchmark[];
