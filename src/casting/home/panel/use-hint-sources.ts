/*
 * Gathers what the hints draw on, at present the current question pack, and renders again when
 * that changes.
 */
import { useServices } from '#services/use-services.ts';
import { useValue } from '#ui/use-value.ts';
import type { HintSources } from '../state/home-guidance.ts';

export function useHintSources(): HintSources {
  const { packs } = useServices();
  return { questions: useValue(packs.questions.current) };
}
