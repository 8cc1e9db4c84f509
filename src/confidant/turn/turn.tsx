/*
 * Lays out one turn of a conversation: the question, and below it whatever the caller passes as
 * children. Turns passes an Answer there once one exists, and a QuestionStatus until then. Answer
 * lets its pieces rise one after another, in an order set by the index each RiseReveal gets.
 */
import type { ReactNode } from 'react';
import type { ValueNotifier } from '#base/notifier.ts';
import type { MessageView } from '#store/confidant/message-view.ts';
import { stampTiltRadians } from '#ui/controls/stamp-tilt.ts';
import { Arrival, RiseReveal } from '../ink/arrival.tsx';
import { LastInkStroke } from '../ink/ink-stroke.tsx';
import { SupportPanel } from '../support/support-panel.tsx';
import { AnswerBody } from './answer-body.tsx';
import { AnswerColophon } from './answer-colophon.tsx';
import { paragraphsOf } from './paragraphs.ts';
import { QuestionLine } from './question-line.tsx';
import { StepRow } from './step-row.tsx';
import styles from './turn.module.css';
import type { TurnDeeds } from './turn-deeds.ts';
import { TurnFlash } from './turn-flash.tsx';

interface TurnProps {
  readonly question: Pick<MessageView, 'id' | 'body' | 'photos' | 'createdAtMs'>;
  readonly answer?: MessageView | undefined;
  readonly isFirst: boolean;
  readonly isLast: boolean;
  readonly flash?: ValueNotifier<string | undefined> | undefined;
  /** What stands below the question: its answer, or how it stands with it. */
  readonly children: ReactNode;
}

export function Turn({ question, answer, isFirst, isLast, flash, children }: TurnProps) {
  // A flash request may name the question or its answer; either lights the same turn. TurnFlash
  // joins the ids with spaces and splits them again, so an id must not contain one.
  return (
    <div className={styles.turn} data-first={isFirst || undefined}>
      <TurnFlash request={flash} ids={[question.id, answer?.id]}>
        <article className={styles.whole} data-message={question.id} data-testid="ask-turn">
          <QuestionLine {...question} isFirst={isFirst} isLast={isLast} />
          {/* Another box for the answer: who was about to press Stop is led to the question then. */}
          <div key={answer?.id} className={styles.below} data-message={answer?.id}>
            {children}
          </div>
        </article>
      </TurnFlash>
    </div>
  );
}

interface AnswerProps {
  readonly answer: MessageView;
  /** When it came before the reader's eyes. */
  readonly arrivedAtMs: number | undefined;
  readonly deeds: TurnDeeds;
}

export function Answer({ answer, arrivedAtMs, deeds }: AnswerProps) {
  const { id, body, step, pathTitles, crisisSupport } = answer;
  // Without an arrival time the answer was already there, and no last brush stroke is drawn for
  // it.
  const isNew = arrivedAtMs !== undefined;
  // Support takes the place of the whole answer: neither body, step nor colophon is drawn, so
  // there is nothing to rate or tick off.
  if (crisisSupport)
    return (
      <Arrival atMs={arrivedAtMs} isPlain>
        <RiseReveal index={0}>
          <SupportPanel support={crisisSupport} />
        </RiseReveal>
      </Arrival>
    );
  // The number of paragraphs is the first index after the text. With three paragraphs the step
  // rises at 3 and the colophon at 4. Without a step the colophon keeps 4. The count must come
  // from the same body that AnswerBody gets, or the order of rising would no longer fit the text.
  const last = paragraphsOf(body).length;
  return (
    <Arrival atMs={arrivedAtMs}>
      {isNew && <LastInkStroke />}
      <AnswerBody text={body} headings={pathTitles} />
      {step && (
        <RiseReveal index={last}>
          <div className={styles.step}>
            <StepRow
              step={step}
              tiltRadians={stampTiltRadians(`step:${id}`)}
              onTap={() => deeds.toggleStep(id)}
            />
          </div>
        </RiseReveal>
      )}
      <RiseReveal index={last + 1}>
        <div className={styles.colophon}>
          <AnswerColophon answer={answer} deeds={deeds} />
        </div>
      </RiseReveal>
    </Arrival>
  );
}
