import { utf8Bytes } from '#base/utf8-bytes.ts';
import type { QueuedEvent } from './event-queue.ts';

const mostEvents = 50;
const mostBytes = 16_384;

/** What is sent of events that share account and context. */
export function batchBody(installId: string, batch: readonly QueuedEvent[]): string {
  const { context } = batch[0]!;
  const schema = context.includes('"build":') ? 2 : 1;
  const shared = context.slice(1, -1);
  const events = batch.map(({ text }) => text).join(',');
  return `{"schema":${schema},"installId":${JSON.stringify(installId)},${shared},"events":[${events}]}`;
}

/** As many of the first events as go out together; none if the first alone is too large. */
export function nextBatch(
  installId: string,
  events: readonly QueuedEvent[],
): readonly QueuedEvent[] {
  const [head] = events;
  const batch: QueuedEvent[] = [];
  if (!head) return batch;
  let bytes = utf8Bytes(batchBody(installId, [head])).length - head.text.length;
  for (const event of events.slice(0, mostEvents)) {
    if (event.accountId !== head.accountId || event.context !== head.context) break;
    bytes += utf8Bytes(event.text).length + (batch.length > 0 ? 1 : 0);
    if (bytes > mostBytes) break;
    batch.push(event);
  }
  return batch;
}
