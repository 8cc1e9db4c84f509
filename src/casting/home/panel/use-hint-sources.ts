import { useServices } from '#services/use-services.ts';
import { useValue } from '#ui/use-value.ts';
import type { HintSources } from '../state/home-guidance.ts';

export function useHintSources(): HintSources {
  const { packs, platform } = useServices();
  return { questions: useValue(packs.questions.current), zone: platform.zone };
}
