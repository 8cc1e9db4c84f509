import type { MessageView } from '#store/confidant/message-view.ts';

/** Which answers the reader has seen arrive, and when. */
export interface Arrivals {
  /** All messages that have been here. */
  readonly known: ReadonlySet<string>;
  /** What the conversation begins with has been read. */
  readonly isRead: boolean;
  readonly times: ReadonlyMap<string, number>;
}

export const noArrivals: Arrivals = { known: new Set(), isRead: false, times: new Map() };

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
  const { known, isRead, times } = before;
  const news = messages.filter(({ id }) => !known.has(id));
  if (messages.length === 0 || (isRead && news.length === 0)) return before;
  const arrived = news.filter(
    ({ role, replyTo }) =>
      role === 'assistant' && isSeen && (isRead || askedHere.has(replyTo ?? '')),
  );
  return {
    known: new Set([...known, ...news.map(({ id }) => id)]),
    isRead: true,
    times: new Map([...times, ...arrived.map(({ id }) => [id, nowMs] as const)]),
  };
}
