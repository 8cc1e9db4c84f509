import { useEffect, useState } from 'react';
import { languageTagOf } from '#l10n/locales.ts';
import { useText } from '#l10n/use-text.tsx';
import type { MessageView } from '#store/confidant/message-view.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { useValue } from '#ui/use-value.ts';
import { useCitedLines } from '../cited-lines.ts';
import { noArrivals, noteArrivals } from './arrivals.ts';
import type { AskPage } from './ask-page.ts';
import { moodAfter } from './reply-mood.ts';
import { untilRead } from './show-question.ts';
import { useMessages } from './use-messages.ts';

/** Follows the conversation on an open paper: its answers, its mood and what one could begin with. */
export function useConversation(page: AskPage) {
  const { clock } = page.services.platform;
  const { client, conversationId, messages } = useMessages(page.sign.id);
  useCitedLines(messages);
  useEffect(() => client.watchAccess(), [client]);
  useEffect(() => {
    if (conversationId !== undefined) return client.watchConversation(conversationId);
  }, [client, conversationId]);
  useEffect(() => {
    page.mood.value = moodAfter(page.mood.value, messages, clock.now());
  }, [page, messages, clock]);
  return {
    client,
    messages,
    arrivals: useArrivals(page, conversationId, messages),
    suggestions: useSuggestions(page, messages.length === 0),
  };
}

/** Which answers arrived before the reader's eyes: known before they are drawn for the first time. */
function useArrivals(
  page: AskPage,
  conversationId: string | undefined,
  messages: readonly MessageView[],
): ReadonlyMap<string, number> {
  const { clock, lifecycle } = page.services.platform;
  const { active } = useMotionSettings();
  const launch = useValue(page.launch);
  const [state, setState] = useState({ conversationId, arrivals: noArrivals });
  const arrivals = noteArrivals(
    state.conversationId === conversationId ? state.arrivals : { ...state.arrivals, isRead: false },
    {
      // An answer that is faster than the flight of its question arrives when that has landed.
      messages: messages.filter(({ replyTo }) => !launch || replyTo !== launch.questionId),
      nowMs: clock.now(),
      isSeen: active && lifecycle.state.value === 'resumed',
      askedHere: page.askedHere,
    },
  );
  if (state.conversationId !== conversationId || state.arrivals !== arrivals)
    setState({ conversationId, arrivals });
  return arrivals.times;
}

/** Three questions to begin with; nothing while it only seems that nothing was asked. */
function useSuggestions(page: AskPage, isBeginning: boolean): readonly string[] | undefined {
  const { sign } = page;
  const { client } = useMessages(sign.id);
  const languageTag = languageTagOf(useText().localeName);
  const [suggestions, setSuggestions] = useState<readonly string[]>();
  useEffect(() => {
    if (!isBeginning) return;
    let isWanted = true;
    const load = async () => {
      await untilRead(page);
      if (!isWanted) return;
      setSuggestions((known) => known ?? []);
      const loaded = await client.loadSuggestions(sign.id, languageTag);
      // There are none for a sign that an account doesn't have yet.
      if (isWanted && loaded.length > 0) setSuggestions(loaded);
    };
    load().catch(() => {});
    return () => {
      isWanted = false;
    };
  }, [page, client, sign.id, languageTag, isBeginning]);
  return suggestions;
}
