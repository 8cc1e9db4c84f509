import type { RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { type AskIntent, intentIdOf } from './ask-intent.ts';

const isOnlyHere = ({ revision }: RecordEntity): boolean => revision === 0;

/**
 * Puts the oldest message first. The service dates what it has by its own clock. A question that
 * only this phone has is dated by the phone's, which may be fast: it is older than its answer, and
 * than what was asked here after it.
 */
export function inOrderAsked(
  messages: readonly RecordEntity[],
  intents: readonly AskIntent[],
): readonly RecordEntity[] {
  const askedAt = new Map(intents.map(({ id, createdAt = 0 }) => [id, createdAt]));
  const timeOf = ({ id }: RecordEntity) => askedAt.get(intentIdOf(id)) ?? Number.NaN;
  const dated = messages.map((message) => {
    if (!isOnlyHere(message)) return message;
    const isLater = (other: RecordEntity) =>
      readAs('message', other).replyTo === message.id || timeOf(other) > timeOf(message);
    const later = messages.filter((other) => !isOnlyHere(other) && isLater(other));
    const latest = Math.min(...later.map(({ createdAt }) => createdAt - 1));
    return message.createdAt <= latest ? message : { ...message, createdAt: latest };
  });
  return dated.sort((a, b) => a.createdAt - b.createdAt);
}
