/*
 * Tells people that the app is open in another tab and lets them ask for it, with one state that
 * picks the message and locks the button while an answer is awaited.
 */
import { useState } from 'react';
import type { StartupText } from '#l10n/startup-text.ts';
import type { TakeOver } from '#platform/sole-use.ts';

interface OpenElsewhereProps {
  readonly text: StartupText['text'];
  readonly takeOver: () => Promise<TakeOver>;
}

/** Says that another tab has the app, and offers to bring it here. */
export function OpenElsewhere({ text, takeOver }: OpenElsewhereProps) {
  const [state, setState] = useState<'asking' | 'waiting' | 'silent'>('asking');
  const askOther = async () => {
    setState('waiting');
    const outcome = await takeOver();
    // After 'done' the button stays locked. Without an answer the message changes, and any other
    // outcome returns to the first question; both allow another try.
    if (outcome !== 'done') setState(outcome === 'no answer' ? 'silent' : 'asking');
  };
  return (
    <>
      <p role="alert">{text(state === 'silent' ? 'otherTabSilent' : 'openElsewhere')}</p>
      <button type="button" disabled={state === 'waiting'} onClick={askOther}>
        {text('useHereAction')}
      </button>
    </>
  );
}
