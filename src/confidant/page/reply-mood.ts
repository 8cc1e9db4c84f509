/*
 * Works out the next mood of a conversation from the last mood and the messages. A question on its
 * way makes it wait, and how that question ends decides what follows. Where nothing has changed,
 * the same mood object comes back.
 */
import type { MessageView } from '#store/confidant/message-view.ts';
import type { AskGlowState } from '../glow/ask-glow-model.ts';

/** How the conversation stands, and which question it waits for. */
export interface ReplyMood extends AskGlowState {
  readonly waitsFor?: string | undefined;
}

export const isOnItsWay = ({ role, state }: MessageView): boolean =>
  role === 'user' && (state === 'queued' || state === 'sending');

/** What becomes of the mood once the messages are these. */
export function moodAfter(
  mood: ReplyMood,
  messages: readonly MessageView[],
  nowMs: number,
): ReplyMood {
  const waiting = messages.findLast(isOnItsWay);
  if (waiting) {
    if (mood.waitsFor === waiting.id) return mood;
    return { mood: 'waiting', sinceMs: waiting.createdAtMs, waitsFor: waiting.id };
  }
  // Answers from earlier change nothing once no question is waited for.
  if (mood.waitsFor === undefined) return mood;
  const question = messages.find(({ id }) => id === mood.waitsFor);
  if (question?.state === 'stopped' || question?.state === 'failed')
    return { mood: 'calm', sinceMs: nowMs };
  const isAnswered = messages.some(({ replyTo }) => replyTo === mood.waitsFor);
  return isAnswered ? { mood: 'answered', sinceMs: nowMs } : { mood: 'idle' };
}
