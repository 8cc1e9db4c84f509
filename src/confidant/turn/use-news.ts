import { useEffect, useState } from 'react';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import type { MessageView } from '#store/confidant/message-view.ts';
import type { ConversationProps } from './conversation-props.ts';
import { questionStateText } from './question-status.tsx';

/** By then it has been read out, and need not be come across again below the conversation. */
const saidMs = 5000;

function answerText(text: Text, { body, crisisSupport }: MessageView): string {
  return crisisSupport ? `${text('askCrisisCareFirst')} ${text('safetyReadingPaused')}` : body;
}

/**
 * What a screen reader is told of the last question: how it stands with it, and then its answer as one.
 * Nothing is said of what was there when the paper was opened.
 */
export function useNews(props: ConversationProps): string | undefined {
  const { messages, arrivals, hasNetwork } = props;
  const text = useText();
  const [awaited, setAwaited] = useState<string>();
  const question = messages.findLast(({ role }) => role === 'user');
  const answer = messages.findLast(({ replyTo }) => replyTo && replyTo === question?.id);
  const isWaiting = question?.state === 'queued' || question?.state === 'sending';
  if (question && isWaiting && question.id !== awaited) setAwaited(question.id);

  const state = question && questionStateText(question, hasNetwork);
  const stateNews = state && question.id === awaited ? text(state) : undefined;
  const news = answer && arrivals.has(answer.id) ? answerText(text, answer) : stateNews;

  const [said, setSaid] = useState<string>();
  useEffect(() => {
    const timer = setTimeout(() => setSaid(news), saidMs);
    return () => clearTimeout(timer);
  }, [news]);
  return news === said ? undefined : news;
}
