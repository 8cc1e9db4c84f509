/*
 * Tests the two pure functions that follow a conversation: noteArrivals, which records when
 * answers came before the reader's eyes, and moodAfter, which derives the mood from the messages.
 * Both take the earlier state and the present time as arguments, so each test chains calls and
 * needs no clock.
 */
import { describe, expect, test } from 'vitest';
import type { MessageView } from '#store/confidant/message-view.ts';
import { sampleAnswer, sampleQuestion } from '../ask-samples.ts';
import { noArrivals, noteArrivals } from './arrivals.ts';
import { moodAfter, type ReplyMood } from './reply-mood.ts';

const question = (id: string, state: MessageView['state']) => sampleQuestion(id, 1000, { state });
const answerTo = (id: string) => sampleAnswer(id, 2000);

describe('answers that arrive before the reader’s eyes', () => {
  // Somebody is looking and nothing was asked here, unless a test says otherwise.
  const look = { nowMs: 5000, isSeen: true, askedHere: new Set<string>() };

  test('are those that come later, but not what the conversation begins with', () => {
    const first = [question('a', 'done'), answerTo('a')];
    const opened = noteArrivals(noArrivals, { ...look, messages: first });
    // On the first look isRead is still false and askedHere is empty, so the answer becomes known
    // without a time.
    expect(opened.times.size).toBe(0);
    const messages = [...first, question('b', 'done'), answerTo('b')];
    const arrived = noteArrivals(opened, { ...look, messages });
    expect([...arrived.times]).toEqual([[answerTo('b').id, 5000]]);
    // toBe, not toEqual: without news the very same object has to come back.
    expect(noteArrivals(arrived, { ...look, messages })).toBe(arrived);
  });

  test('are also those that are faster than the page, if they were asked for here', () => {
    const messages = [question('a', 'done'), answerTo('a')];
    const asked = { ...look, messages, askedHere: new Set(['a']) };
    expect(noteArrivals(noArrivals, asked).times.size).toBe(1);
    // Having asked here is not enough; an answer that comes while nobody looks gets no time.
    expect(noteArrivals(noArrivals, { ...asked, isSeen: false }).times.size).toBe(0);
  });

  test('do so once, though their conversation was cleared and brought back', () => {
    const messages = [question('a', 'done'), answerTo('a')];
    const asked = { ...look, askedHere: new Set(['a']) };
    const arrived = noteArrivals(noArrivals, { ...asked, messages });
    // Setting isRead to false makes the conversation begin anew, while the known ids stay. An
    // empty list changes nothing.
    const cleared = noteArrivals({ ...arrived, isRead: false }, { ...asked, messages: [] });
    const back = noteArrivals(cleared, { ...asked, messages, nowMs: 9000 });
    // The answer's id is still known, so it is no news at 9000 and keeps its 5000.
    expect([...back.times.values()]).toEqual([5000]);
  });
});

/**
 * sinceMs is the question's own 1000, neither the 1500 nor the 5000 at which the mood is worked
 * out.
 */
const waiting: ReplyMood = { mood: 'waiting', sinceMs: 1000, waitsFor: 'a' };

test.each<[string, readonly MessageView[], ReplyMood]>([
  ['waits on', [question('a', 'sending')], waiting],
  ['has its answer', [question('a', 'done'), answerTo('a')], { mood: 'answered', sinceMs: 5000 }],
  ['was stopped', [question('a', 'stopped')], { mood: 'calm', sinceMs: 5000 }],
  ['failed', [question('a', 'failed')], { mood: 'calm', sinceMs: 5000 }],
  ['was cleared away', [], { mood: 'idle' }],
])('the mood of a question that %s', (_, messages, expected) => {
  // The first call brings the mood from idle to waiting for 'a'; the second shows what each row's
  // messages make of it.
  const mood = moodAfter({ mood: 'idle' }, [question('a', 'queued')], 1500);
  expect(moodAfter(mood, messages, 5000)).toEqual(expected);
});
