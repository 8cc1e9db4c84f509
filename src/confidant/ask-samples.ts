/*
 * Builds made-up conversations, each a list of messages in a particular state. Two builders make a
 * question and its answer from a plain message, and the talks combine them under names that a
 * catalogue can list. Times are counted back from the moment passed in, so no clock is read here.
 * An answer is tied to its question by `replyTo`, which must be the question's id.
 */
import { msPerDay } from '#calendar/clock-reading.ts';
import type { MessageView, SupportResource } from '#store/confidant/message-view.ts';
import type { AskFault } from '#store/confidant/vocabulary.ts';
import { plainMessage } from './plain-message.ts';

// Conversations made up for the catalogue and for tests.

export const sampleQuestion = (
  id: string,
  createdAtMs: number,
  more: Partial<MessageView> = {},
): MessageView => ({
  ...plainMessage,
  id,
  role: 'user',
  body: 'Should I take the new position, or wait until the spring?',
  createdAtMs,
  ...more,
});

/**
 * The two short lines that stand alone are the same words as `pathTitles` in the answer below, so
 * a heading that changes here has to change there too.
 */
const answerText = `The hexagram speaks of small things leaving and great ones coming: what you have prepared begins to carry. It doesn't tell you to hurry.

Going now
You would step into a team that is still finding its form. The third line reminds you that no level ground stays without a slope.

Waiting until spring
You keep what you know, and the offer may change. Ask them how long it stands.

Either way, say aloud what you would miss.`;

/**
 * The id comes from the question's, as in "answer to first", so a conversation with two answers to
 * one question would need another id passed in `more`. What is in `more` comes last and replaces
 * whole values: a given `step` isn't merged with the sample one.
 */
export const sampleAnswer = (
  replyTo: string,
  createdAtMs: number,
  more: Partial<MessageView> = {},
): MessageView => ({
  ...plainMessage,
  id: `answer to ${replyTo}`,
  role: 'assistant',
  body: answerText,
  createdAtMs,
  replyTo,
  pathTitles: ['Going now', 'Waiting until spring'],
  step: {
    text: 'Write to them today and ask until when the offer stands.',
    reason: 'A date turns a worry into a plan.',
    isAdopted: false,
  },
  citations: [
    { kind: 'hexagram', hexagram: 11, line: undefined, title: 'Tai' },
    { kind: 'line', hexagram: 11, line: 3, title: 'Tai, third line' },
  ],
  sources: [{ kind: 'note', atMs: createdAtMs - 3 * msPerDay }],
  followUps: [
    'What would I miss most if I left now?',
    'How do I ask for more time without losing the offer?',
    'What does the third line warn me of?',
  ],
  ...more,
});

/**
 * Each of these becomes a talk of its own, named for example "failed: network".
 */
const shownFaults: readonly AskFault[] = [
  'regionUnavailable',
  'serviceUnavailable',
  'network',
  'busy',
  'tooLarge',
  'crisis',
  'unverified',
  'withheld',
  'recordSyncFailed',
  'unknown',
];

/**
 * One entry has all its fields filled, the other has neither name nor address.
 */
const sentHelp: readonly SupportResource[] = [
  {
    kind: 'helpline',
    name: 'A helpline that the service knows',
    phone: '+1 (800) 273-8255',
    url: 'https://helpline.test/',
    isAllDay: true,
  },
  { kind: 'emergency', name: undefined, phone: '911', url: undefined, isAllDay: false },
];

export interface SampleTalk {
  readonly messages: readonly MessageView[];
  readonly hasNetwork?: boolean;
  readonly isLimited?: boolean;
}

/** Every state of a turn, by what is special about it. */
export function sampleTalks(nowMs: number): Readonly<Record<string, SampleTalk>> {
  const minuteMs = 60_000;
  // Two days old; its usual answer follows one minute later.
  const first = sampleQuestion('first', nowMs - 2 * msPerDay);
  const answered = [first, sampleAnswer('first', nowMs - 2 * msPerDay + minuteMs)];
  // Adds a second question to a finished turn. The changes are spread after the body, so they can
  // replace the text as well as the state.
  const then = (more: Partial<MessageView>) => [
    ...answered,
    sampleQuestion('then', nowMs, { body: 'And if they want to know it today?', ...more }),
  ];
  // Only the safety fields change; the answer keeps its sample text, step, citations and
  // follow-ups.
  const crisis = (resources: readonly SupportResource[]) => [
    first,
    sampleAnswer('first', nowMs, { safety: 'crisis', crisisSupport: { resources } }),
  ];
  // Pairs of name and talk, which `Object.fromEntries` turns into entries of the result.
  const faults = shownFaults.map((fault) => [
    `failed: ${fault}`,
    { messages: then({ state: 'failed', fault }) },
  ]);
  return {
    nothing: { messages: [] },
    answered: { messages: answered },
    done: {
      messages: [
        first,
        sampleAnswer('first', nowMs, {
          isHelpful: true,
          step: { text: 'Sleep on it.', reason: '', isAdopted: true },
        }),
      ],
    },
    sending: { messages: then({ state: 'sending' }) },
    slow: { messages: then({ state: 'sending', createdAtMs: nowMs - minuteMs }) },
    offline: { messages: then({ state: 'queued' }), hasNetwork: false },
    stopped: { messages: then({ state: 'stopped' }) },
    limit: { messages: answered, isLimited: true },
    'crisis with numbers': { messages: crisis(sentHelp) },
    'crisis without numbers': { messages: crisis([]) },
    'an older answer': {
      messages: [
        first,
        sampleAnswer('first', nowMs, {
          citations: [],
          sources: [],
          step: undefined,
          followUps: [],
        }),
      ],
    },
    'fifty turns': {
      messages: Array.from({ length: 50 }, (_, turn) => {
        // Oldest first: turn 0 was asked 50 days ago and turn 49 one day ago.
        const askedMs = nowMs - (50 - turn) * msPerDay;
        const id = `turn ${turn}`;
        // Each turn gives a pair, and `flat` makes one list of 100 messages out of the 50 pairs.
        return [sampleQuestion(id, askedMs), sampleAnswer(id, askedMs + minuteMs)];
      }).flat(),
    },
    ...Object.fromEntries(faults),
  };
}
