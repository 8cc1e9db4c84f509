/*
 * Shows how it stands with a question that has no answer yet. A question's state and fault become
 * a message key in questionStateText, which use-news.ts shares so that the spoken words agree with
 * the seen ones. QuestionStatus then picks between a still line of text with a button and the
 * moving Thinking row. The start of the wait is held in QuestionStatus, above both forms, so a
 * swap between them doesn't restart it. From there it flows down to the brush strokes and to the
 * word for a slow answer.
 */
import { type ReactNode, useEffect, useState } from 'react';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import type { MessageView } from '#store/confidant/message-view.ts';
import type { AskFault } from '#store/confidant/vocabulary.ts';
import { useType } from '#ui/controls/use-type.ts';
import { InkStroke } from '../ink/ink-stroke.tsx';
import { TextAction } from '../ink/text-action.tsx';
import styles from './question-status.module.css';

/**
 * Partial on purpose: a fault with no entry here gets the general 'askAnswerIncomplete' from
 * questionStateText.
 */
const faultTexts: Readonly<Partial<Record<AskFault, FixedMessageKey>>> = {
  fairUse: 'askDailyLimitReached',
  quotaExhausted: 'askDailyLimitReached',
  dailyCapacity: 'askCapacityFullNotSent',
  regionUnavailable: 'confidantRegionUnavailable',
  serviceUnavailable: 'askUnavailableRetryLater',
  network: 'askOfflineSaved',
  busy: 'askAnswerTimedOut',
  tooLarge: 'askTooMuchContent',
  crisis: 'askCrisisPause',
  unverified: 'askCardTextMissing',
  withheld: 'askCardChanged',
  recordSyncFailed: 'askRecordValidationFailed',
};

/** Asked again, they would only fail again. */
const finalFaults = new Set<AskFault | undefined>([
  'regionUnavailable',
  'tooLarge',
  'crisis',
  'unverified',
  'withheld',
]);

/** How it stands with a question; nothing once that is answered. */
export function questionStateText(
  { state, fault }: Pick<MessageView, 'state' | 'fault'>,
  hasNetwork: boolean,
): FixedMessageKey | undefined {
  // A state without a case yields undefined, and QuestionStatus then draws nothing.
  switch (state) {
    case 'done':
      return undefined;
    case 'failed':
      // The fallback serves both a failure without a fault and a fault that has no text of its
      // own.
      return (fault && faultTexts[fault]) ?? 'askAnswerIncomplete';
    case 'stopped':
      return 'askUnfinishedMark';
    case 'queued':
      return hasNetwork ? 'askReadingCard' : 'askQueuedOffline';
    case 'sending':
      // Unlike a queued question, one being sent keeps these words even when the network is gone.
      return 'askReadingCard';
  }
}

/** Wide enough that a tap finds what follows, and nothing at the beginning of a line. */
const space = '\u2002';

interface QuestionStatusProps {
  readonly question: Pick<MessageView, 'state' | 'fault' | 'createdAtMs'>;
  readonly hasNetwork: boolean;
  readonly onAskAgain?: (() => void) | undefined;
  readonly onStop?: () => void;
}

/** Stands under a question in the place of its answer. */
export function QuestionStatus(props: QuestionStatusProps) {
  const { question, hasNetwork, onAskAgain, onStop } = props;
  const text = useText();
  const { state, fault } = question;
  // Called before the early returns below, since React needs the same hooks in the same order at
  // each render.
  const sinceMs = useWaitingSince(question);
  const words = questionStateText(question, hasNetwork);
  if (!words) return null;
  if (state === 'queued' && !hasNetwork)
    return (
      <StatusLine isFaint>
        {text(words)}
        {space}
        <StopButton onTap={onStop} />
      </StatusLine>
    );
  // Going from queued to sending stays in this branch, so Thinking remains mounted and its strokes
  // aren't begun again.
  if (state === 'queued' || state === 'sending')
    return (
      <Thinking sinceMs={sinceMs}>
        <StopButton onTap={onStop} />
      </Thinking>
    );
  // Only failed and stopped questions get this far. A stopped one may be asked again whatever its
  // fault, and so may a failed one without a fault, as undefined isn't in finalFaults. The button
  // still needs a handler from the caller.
  const canAskAgain = state === 'stopped' || !finalFaults.has(fault);
  return (
    <StatusLine isFaint={state === 'stopped'}>
      {text(words)}
      {space}
      {canAskAgain && <AskAgainButton onTap={onAskAgain} />}
    </StatusLine>
  );
}

/** A question that is asked again begins to wait anew. It may be dated by a clock ahead of this one. */
function useWaitingSince({ state, createdAtMs }: QuestionStatusProps['question']): number {
  const { clock } = useServices().platform;
  const isWaiting = state === 'queued' || state === 'sending';
  // Starting from createdAtMs lets a question that is mounted late show its true wait. The smaller
  // value wins: created at 9,000 with the clock at 4,000, the wait starts at 4,000 and not in the
  // future.
  const [wait, setWait] = useState(() => {
    return { isWaiting, sinceMs: Math.min(createdAtMs, clock.now()) };
  });
  // Set during render, so React renders again with the new start before anything stale is shown.
  // The stored flag then equals isWaiting, which ends the loop.
  if (wait.isWaiting !== isWaiting) setWait({ isWaiting, sinceMs: clock.now() });
  return wait.sinceMs;
}

interface StatusLineProps {
  readonly isFaint: boolean;
  readonly children: ReactNode;
}

function StatusLine({ isFaint, children }: StatusLineProps) {
  const type = useType();
  // A false isFaint becomes undefined to leave the attribute out; data-faint="false" would still
  // match a selector on its presence.
  return (
    <p
      className={styles.status}
      style={type.plain(13, { height: 1.6, em: 0.04 })}
      data-faint={isFaint || undefined}
      data-first-focus
      data-testid="ask-status"
    >
      {children}
    </p>
  );
}

interface DeedProps {
  readonly onTap: (() => void) | undefined;
}

function StopButton({ onTap }: DeedProps) {
  const text = useText();
  const type = useType();
  if (!onTap) return null;
  return (
    <TextAction style={type.plain(12, { height: 1.5, em: 0.06 })} testId="ask-stop" onTap={onTap}>
      {text('askStop')}
    </TextAction>
  );
}

/**
 * Turns passes no handler when the question can't be retried, and the button is then left out.
 */
function AskAgainButton({ onTap }: DeedProps) {
  const text = useText();
  const type = useType();
  if (!onTap) return null;
  return (
    <span className={styles.again}>
      <TextAction
        style={type.plain(13, { height: 1.6, em: 0.04 })}
        leadsOn
        testId="ask-retry"
        onTap={onTap}
      >
        {text('askTryAgain')}
      </TextAction>
    </span>
  );
}

/**
 * The first stroke waits this long after the question began to wait.
 */
const firstStrokeMs = 240;
const slowMs = 20_000;

interface ThinkingProps {
  readonly sinceMs: number;
  readonly children: ReactNode;
}

/** Strokes of the brush, with a word that changes once it takes long. */
function Thinking({ sinceMs, children }: ThinkingProps) {
  const text = useText();
  const type = useType();
  const isSlow = useHasPassed(sinceMs + slowMs);
  return (
    <div className={styles.thinking} data-first-focus data-testid="ask-status">
      <InkStroke sinceMs={sinceMs + firstStrokeMs} />
      <span className={styles.words} style={type.plain(12, { height: 1.5, em: 0.06 })}>
        {text(isSlow ? 'askStillReading' : 'askReadingCard')}
      </span>
      {children}
    </div>
  );
}

/**
 * Tells whether the clock has reached atMs, and renders again once it does. The first value is
 * worked out at mount, so a moment already past shows correctly from the first render.
 */
function useHasPassed(atMs: number): boolean {
  const { clock } = useServices().platform;
  const [hasPassed, setPassed] = useState(() => clock.now() >= atMs);
  useEffect(() => {
    const leftMs = atMs - clock.now();
    // Needed when atMs moves: a question asked again gets a later moment, and true must go back to
    // false.
    setPassed(leftMs <= 0);
    if (leftMs <= 0) return;
    // One timer for the time left: with atMs at 20,000 and the clock at 5,000 it fires after
    // 15,000 ms. The cleanup stops a timer for an old atMs from reporting the new one as passed.
    const timer = setTimeout(() => setPassed(true), leftMs);
    return () => clearTimeout(timer);
  }, [clock, atMs]);
  return hasPassed;
}
