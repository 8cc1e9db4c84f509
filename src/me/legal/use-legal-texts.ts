import { useEffect, useState } from 'react';
import { loadedTextSet, loadTextSet } from '#l10n/load-text.ts';
import type { LegalTexts } from '#l10n/text-sets.ts';
import { useText } from '#l10n/use-text.tsx';

/** The documents for the reader's language; nothing while they are on their way. */
export function useLegalTexts(): LegalTexts | 'failed' | undefined {
  const { localeName } = useText();
  const [answer, setAnswer] = useState<{ readonly localeName: string; readonly failed: boolean }>();
  useEffect(() => {
    const answerWith = (failed: boolean) => () => setAnswer({ localeName, failed });
    loadTextSet('legal', localeName).then(answerWith(false), answerWith(true));
  }, [localeName]);
  const hasFailed = answer?.failed && answer.localeName === localeName;
  return loadedTextSet('legal', localeName) ?? (hasFailed ? 'failed' : undefined);
}
