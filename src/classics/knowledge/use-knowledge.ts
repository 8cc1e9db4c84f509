/*
 * Loads the knowledge document for the content language and shares it among open pages through a
 * notifier outside React. Once a document is shown, a newer one in the packs doesn't replace it,
 * but merely sets hasNewer. The effect that loads runs again on a retry or a change of language,
 * and the last page to close clears the shared document.
 */
import { useEffect, useReducer, useState } from 'react';
import type { LanguagePacks } from '#backend/content/language-packs.ts';
import type { KbDocument } from '#backend/packs/knowledge-pack.ts';
import { ValueNotifier } from '#base/notifier.ts';
import { useContentTag } from '#l10n/use-text.tsx';
import { useRetry } from '#ui/use-retry.ts';
import { useListenable, useValue } from '#ui/use-value.ts';

export type KnowledgeViewState = 'loading' | 'ready' | 'offline' | 'incompatible';

export interface Knowledge {
  readonly state: KnowledgeViewState;
  readonly document: KbDocument | undefined;
  /** A newer one has come meanwhile, for the next time. */
  readonly hasNewer: boolean;
  readonly retry: () => void;
}

interface OnShow {
  readonly languageTag: string;
  readonly document: KbDocument;
}

/** One document serves all pages that are open, so that nothing changes under a reader. */
const onShow = new ValueNotifier<OnShow | undefined>(undefined);
let openPages = 0;

const patienceMs = 4000;

export function useKnowledge(packs: LanguagePacks<KbDocument>): Knowledge {
  const languageTag = useContentTag();
  const shown = useValue(onShow);
  const [state, setState] = useState<KnowledgeViewState>('loading');
  const [attempt, retry] = useReducer((count: number) => count + 1, 0);
  useListenable(packs);
  // A document on show outranks the state, so there is nothing to retry while one is there.
  useRetry(state === 'offline' && !shown, retry);

  useEffect(() => {
    openPages += 1;
    return () => {
      openPages -= 1;
      if (openPages === 0) onShow.value = undefined;
    };
  }, []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt asks anew
  useEffect(() => {
    // A page that opens beside another finds its document here and loads nothing. After a change
    // of language, the old document stays on show until the new one has come.
    if (onShow.value?.languageTag === languageTag) return;
    let isOver = false;
    setState('loading');
    // Giving up after 4000 ms changes the state but doesn't end the load: a late document is still
    // shown, unless a retry or another language has replaced this attempt.
    const late = setTimeout(() => setState('offline'), patienceMs);
    void packs.load(languageTag).then((document) => {
      if (isOver) return;
      clearTimeout(late);
      if (document) onShow.value = { languageTag, document };
      else setState(packs.needsNewerApp(languageTag) ? 'incompatible' : 'offline');
    });
    return () => {
      // Without this, a slow answer for the former language could overwrite the document of the
      // present one.
      isOver = true;
      clearTimeout(late);
    };
  }, [packs, languageTag, attempt]);

  const newest = packs.newest(languageTag);
  return {
    state: shown ? 'ready' : state,
    document: shown?.document,
    hasNewer: shown !== undefined && newest !== undefined && newest !== shown.document,
    retry,
  };
}
