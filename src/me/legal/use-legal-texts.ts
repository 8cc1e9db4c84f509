import { useEffect, useState } from 'react';
import { loadedTextSet, loadTextSet } from '#l10n/load-text.ts';
import type { LegalTexts } from '#l10n/text-sets.ts';
import { useText } from '#l10n/use-text.tsx';
import { useTries } from '#ui/use-retry.ts';

/** The documents for the reader's language; nothing while they are on their way. */
export function useLegalTexts(): LegalTexts | 'failed' | undefined {
  const { localeName } = useText();
  const [answer, setAnswer] = useState<{ readonly localeName: string; readonly failed: boolean }>();
  const hasFailed = answer?.failed === true && answer.localeName === localeName;
  const tries = useTries(hasFailed);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each try asks anew
  useEffect(() => {
    const answerWith = (failed: boolean) => () => setAnswer({ localeName, failed });
    loadTextSet('legal', localeName).then(answerWith(false), answerWith(true));
  }, [localeName, tries]);
  return loadedTextSet('legal', localeName) ?? (hasFailed ? 'failed' : undefined);
}
