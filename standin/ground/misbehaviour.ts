import { setTimeout as afterMs } from 'node:timers/promises';
import { Refusal } from './api-service.ts';

export const moods = [
  'well',
  'slow',
  'silent',
  'down',
  'busy',
  'gone',
  'moved',
  'page401',
  'page403',
  'page404',
  'garbled',
  'lost',
] as const;
export type Mood = (typeof moods)[number];

const slowMs = 4000;

/** Nobody ever hears of what was done. */
export class LostAnswer extends Error {}

/** The same question, to whoever listens at the next port. */
function askElsewhere({ url }: Request): Response {
  const elsewhere = new URL(url);
  elsewhere.port = String(Number(elsewhere.port) + 1);
  return Response.redirect(elsewhere, 307);
}

/** Of somebody between the app and its backend: an office's filter, a firewall. */
export const foreignPage = (status: number): Response =>
  new Response('<!doctype html><title>Access denied</title><p>Ask your administrator.', {
    status,
    headers: { 'content-type': 'text/html; charset=utf-8' },
  });

async function halfOf(answer: Response): Promise<Response> {
  const text = await answer.text();
  const { status, headers } = answer;
  return new Response(text.slice(0, text.length / 2) || '{', { status, headers });
}

/**
 * Answers as a backend does on its worse days. After an answer was lost the next one arrives, or
 * nobody could ever hear of what was done.
 */
export async function answerIn(
  mood: Mood,
  request: Request,
  work: () => Promise<Response>,
  mayLose: () => boolean,
): Promise<Response> {
  if (mood === 'silent') await new Promise(() => {});
  if (mood === 'down') throw new Refusal(503, 'unavailable');
  if (mood === 'busy') throw new Refusal(429, 'rate_limited', {}, { 'retry-after': '30' });
  if (mood === 'gone') return new Response(null, { status: 410 });
  if (mood.startsWith('page')) return foreignPage(Number(mood.slice(4)));
  if (mood === 'moved') return askElsewhere(request);
  if (mood === 'slow') await afterMs(slowMs);
  const answer = await work();
  if (mood === 'lost' && mayLose()) throw new LostAnswer('The answer was lost');
  return mood === 'garbled' ? halfOf(answer) : answer;
}
