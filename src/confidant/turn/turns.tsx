/*
 * Turns the flat list of messages into turns, pairing each question with its answer by replyTo. A
 * question without an answer gets its status instead, with handlers bound to its id.
 */
import { Fragment } from 'react';
import { canRetryMessage } from '#store/confidant/message-view.ts';
import type { ConversationProps } from './conversation-props.ts';
import { NewDay } from './day-divider.tsx';
import { QuestionStatus } from './question-status.tsx';
import { Answer, Turn } from './turn.tsx';

interface TurnsProps
  extends Pick<
    ConversationProps,
    'messages' | 'hasNetwork' | 'arrivals' | 'deeds' | 'launch' | 'flash'
  > {
  readonly canAskAgain: boolean;
}

/** Each question with its answer, and the days on which they were asked. */
export function Turns(props: TurnsProps) {
  const { messages, hasNetwork, arrivals, deeds, launch, flash, canAskAgain } = props;
  // The question that a launch became is held back while the launch is present. First and last are
  // counted after this, so the question before it counts as last meanwhile.
  const questions = messages.filter(({ role, id }) => role === 'user' && id !== launch?.questionId);
  // Should two answers reply to one question, the later in the list wins.
  const answers = new Map(
    messages.filter(({ role }) => role === 'assistant').map((answer) => [answer.replyTo, answer]),
  );
  return questions.map((question, place) => {
    const { id, createdAtMs } = question;
    const answer = answers.get(id);
    const isFirst = place === 0;
    const isLast = place === questions.length - 1;
    // The first question has none before it to compare days with, hence the check before reading
    // place - 1.
    return (
      <Fragment key={id}>
        {!isFirst && <NewDay atMs={createdAtMs} afterMs={questions[place - 1]!.createdAtMs} />}
        <Turn {...{ question, answer, isFirst, isLast, flash }}>
          {answer ? (
            <Answer answer={answer} arrivedAtMs={arrivals.get(answer.id)} deeds={deeds} />
          ) : (
            <QuestionStatus
              question={question}
              hasNetwork={hasNetwork}
              onStop={() => deeds.stop(id)}
              onAskAgain={
                canAskAgain && canRetryMessage(question, messages)
                  ? () => deeds.askAgain(id)
                  : undefined
              }
            />
          )}
        </Turn>
      </Fragment>
    );
  });
}
