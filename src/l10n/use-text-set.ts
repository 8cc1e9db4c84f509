/*
 * Returns whatever set is loaded at the time of a render, and undefined before that. Loading
 * starts in an effect; a failure is only logged, so the view must cope with undefined for good.
 */
import { useEffect, useState } from 'react';
import { loadedTextSet, loadTextSet } from './load-text.ts';
import type { TextSetName, TextSets } from './text-sets.ts';
import { useText } from './use-text.tsx';

/** A set of texts in the reader's language, once it is there. */
export function useTextSet<Name extends TextSetName>(name: Name): TextSets[Name] | undefined {
  const { localeName } = useText();
  const [, setArrived] = useState<string>();
  useEffect(() => {
    loadTextSet(name, localeName).then(
      () => setArrived(localeName),
      (error: unknown) => console.warn(`No ${name} texts:`, error),
    );
  }, [name, localeName]);
  return loadedTextSet(name, localeName);
}
