import type { RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { type AskIntent, intentIdOf } from './ask-intent.ts';

/**
 * Puts the oldest message first. What was asked here stands in the order in which it was asked, each
 * question before its answer: the phone's clock may be fast, and the service dates a question when it
 * comes, which is late for one that was stopped during an outage.
 */
export function inOrderAsked(
  messages: readonly RecordEntity[],
  intents: readonly AskIntent[],
): readonly RecordEntity[] {
  const askedAt = new Map(intents.map(({ id, createdAt }) => [id, createdAt]));
  const timeOf = ({ id }: RecordEntity) => askedAt.get(intentIdOf(id)) ?? Number.NaN;
  const answeredAt = new Map(
    messages.map((message) => [readAs('message', message).replyTo, message.createdAt]),
  );
  const lastAskedFirst = messages
    .filter((message) => timeOf(message) >= 0)
    .sort((a, b) => timeOf(b) - timeOf(a));
  const dates = new Map<string, number>();
  let next = Number.POSITIVE_INFINITY;
  for (const { id, createdAt } of lastAskedFirst) {
    next = Math.min(createdAt, next - 1, (answeredAt.get(id) ?? next) - 1);
    dates.set(id, next);
  }
  return messages
    .map((message) => {
      const createdAt = dates.get(message.id) ?? message.createdAt;
      return createdAt === message.createdAt ? message : { ...message, createdAt };
    })
    .sort((a, b) => a.createdAt - b.createdAt);
}
