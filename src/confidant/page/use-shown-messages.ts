/*
 * Scrolls an open paper to the message named in page.sought, and to the question of an answer that
 * has just arrived. The first waits until both the paper and the message are there; the second
 * acts when the number of arrivals changes.
 */
import { useEffect, useRef } from 'react';
import type { MessageView } from '#store/confidant/message-view.ts';
import { useValue } from '#ui/use-value.ts';
import { messageElement } from '../turn/conversation.tsx';
import type { AskPage } from './ask-page.ts';
import { showQuestion } from './show-question.ts';

interface ShownMessages {
  readonly messages: readonly MessageView[];
  readonly arrivals: ReadonlyMap<string, number>;
}

/** Leads to a message that somebody looks for, and to answers as they arrive. */
export function useShownMessages(page: AskPage, { messages, arrivals }: ShownMessages): void {
  const sought = useValue(page.sought);
  const paper = useValue(page.paper);
  useEffect(() => {
    if (!paper || sought === undefined || !messages.some(({ id }) => id === sought)) return;
    const { scroll } = paper;
    // Cleared at once, so that later messages don't lead back here.
    page.sought.value = undefined;
    scroll.hold(() => messageElement(scroll.element, sought));
    page.flash.value = sought;
  }, [page, paper, sought, messages]);

  const shown = useRef(0);
  useEffect(() => {
    if (arrivals.size === shown.current) return;
    // Set even where nothing is shown, so an answer passed over now isn't led to later.
    shown.current = arrivals.size;
    // A Map keeps the order of insertion, so its last key is the newest arrival.
    const latest = [...arrivals.keys()].at(-1);
    const question = messages.find(({ id }) => id === latest)?.replyTo;
    // Whoever reads something else meanwhile isn't led away from it.
    if (question && paper && !paper.scroll.isByHand) void showQuestion(page, question);
  }, [page, paper, arrivals, messages]);
}
