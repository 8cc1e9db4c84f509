import { ValueNotifier } from '#base/notifier.ts';
import { type AskSummary, noAskSummary } from '#store/confidant/ask-summaries.ts';
import type { AppServices } from './services.ts';

/** The account of somebody who asked so many questions about each of these signs. */
export function accountThatAsked(counts: Readonly<Record<string, number>> = {}) {
  const summaries = Object.entries(counts).map(([signId, questionCount]): [string, AskSummary] => [
    signId,
    { ...noAskSummary(signId), questionCount },
  ]);
  const marks = new ValueNotifier(new Map(summaries));
  const members = { confidant: { marksWatch: () => marks } };
  return { current: new ValueNotifier({ members }) } as unknown as AppServices['accountScope'];
}
