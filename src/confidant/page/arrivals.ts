import type { MessageView } from '#store/confidant/message-view.ts';

/** Which answers the reader has seen arrive, and when. */
export interface Arrivals {
  /** The messages that were there already; nothing before the first were read. */
  readonly known: ReadonlySet<string> | undefined;
  readonly times: ReadonlyMap<string, number>;
}

export const noArrivals: Arrivals = { known: undefined, times: new Map() };

interface Look {
  readonly messages: readonly MessageView[];
  readonly nowMs: number;
  /** Somebody looks at the page. */
  readonly isSeen: boolean;
  /** The questions that were asked on this page: their answers arrive here, however soon. */
  readonly askedHere: ReadonlySet<string>;
}

/** Takes in the messages as they are now. */
export function noteArrivals(
  before: Arrivals,
  { messages, nowMs, isSeen, askedHere }: Look,
): Arrivals {
  const { known, times } = before;
  const news = messages.filter(({ id }) => !known?.has(id));
  if (news.length === 0) return before;
  const arrived = news.filter(
    ({ role, replyTo }) =>
      role === 'assistant' && isSeen && (known !== undefined || askedHere.has(replyTo ?? '')),
  );
  return {
    known: new Set(messages.map(({ id }) => id)),
    times: new Map([...times, ...arrived.map(({ id }) => [id, nowMs] as const)]),
  };
}
