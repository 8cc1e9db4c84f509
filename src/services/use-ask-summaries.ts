import type { AskSummaries } from '#store/confidant/ask-summaries.ts';
import { useListenable } from '#ui/use-value.ts';
import { useConfidant } from './use-confidant.ts';

/** What was asked about each sign, by its id; the view is drawn again when that changes. */
export function useAskSummaries(): AskSummaries {
  const marks = useConfidant().marksWatch();
  useListenable(marks);
  return marks.value;
}
