/*
 * Leaves blank space under the conversation, just tall enough for the latest question asked here,
 * or the place for the first one, to stand at the top of the paper. The height is worked out from
 * measured positions and written straight to the element's style, so a change of size causes no
 * React render. It is measured again when the scroller, its foot or the content before the block
 * changes size.
 */
import { useLayoutEffect, useRef } from 'react';
import type { MessageView } from '#store/confidant/message-view.ts';
import { useValue } from '#ui/use-value.ts';
import { messageElement } from '../turn/conversation.tsx';
import type { AskPage } from './ask-page.ts';

interface AnswerRoomProps {
  readonly page: AskPage;
  readonly messages: readonly MessageView[];
}

/**
 * What is free below a question that was just asked, or where one is to be asked: so it can stand at
 * the top, and stays there.
 */
export function AnswerRoom({ page, messages }: AnswerRoomProps) {
  const room = useRef<HTMLDivElement>(null);
  const paper = useValue(page.paper);
  const isForAsking = useValue(page.isForAsking);
  const last = messages.findLast(({ role }) => role === 'user')?.id;
  // A question that was already there when the paper opened gets no room of its own.
  const questionId = last !== undefined && page.askedHere.has(last) ? last : undefined;
  useLayoutEffect(() => {
    if (!paper || (questionId === undefined && !isForAsking)) return;
    const { scroll } = paper;
    const { style } = room.current!;
    const fit = () => {
      const top = questionId ? messageElement(scroll.element, questionId) : page.latest;
      if (!top) return;
      const end = room.current!.getBoundingClientRect().top;
      const answered = end - top.getBoundingClientRect().top;
      // With a room of 800, a restOf of 100 and 300 between the two tops, 374px stay free; a
      // longer answer brings this down to 0.
      const free = scroll.room - scroll.restOf(top) - 26 - answered;
      style.blockSize = `${Math.max(0, free)}px`;
    };
    const observer = new ResizeObserver(fit);
    for (const box of [scroll.element, scroll.foot, room.current!.previousElementSibling!])
      observer.observe(box);
    return () => {
      observer.disconnect();
      style.blockSize = '';
    };
  }, [page, paper, questionId, isForAsking]);
  return <div ref={room} />;
}
