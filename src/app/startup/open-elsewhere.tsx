import { useState } from 'react';
import type { StartupText } from '#l10n/startup-text.ts';

interface OpenElsewhereProps {
  readonly text: StartupText['text'];
  readonly takeOver: () => Promise<boolean>;
}

/** Says that another tab has the app, and offers to bring it here. */
export function OpenElsewhere({ text, takeOver }: OpenElsewhereProps) {
  const [state, setState] = useState<'asking' | 'waiting' | 'silent'>('asking');
  const askOther = async () => {
    setState('waiting');
    if (!(await takeOver())) setState('silent');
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
