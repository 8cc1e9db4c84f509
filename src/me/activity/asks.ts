import { useMemo } from 'react';
import type { ShelfSnapshot } from '#days/shelf-snapshot.ts';
import { useAskSummaries } from '#services/use-ask-summaries.ts';
import { useOffersAsk } from '#services/use-confidant.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { AskSummaries } from '#store/confidant/ask-summaries.ts';

/** What was asked about one sign. */
export interface MeAskEntry {
  readonly sign: SignResult;
  readonly questionCount: number;
  readonly firstQuestion: string | undefined;
  /** Of the latest question or answer. */
  readonly timeMs: number;
}

/** The signs that were asked about, the latest conversation first. */
export const collectMeAskEntries = (
  summaries: AskSummaries,
  signs: readonly SignResult[],
): readonly MeAskEntry[] =>
  signs
    .flatMap((sign): readonly MeAskEntry[] => {
      const summary = summaries.get(sign.id);
      if (!summary || summary.questionCount === 0) return [];
      const {
        questionCount,
        firstQuestion,
        lastActivityAtMs: timeMs = sign.input.instantMs,
      } = summary;
      return [{ sign, questionCount, firstQuestion, timeMs }];
    })
    .sort((a, b) => b.timeMs - a.timeMs);

export const questionsIn = (entries: readonly MeAskEntry[]): number =>
  entries.reduce((sum, { questionCount }) => sum + questionCount, 0);

/** All that the user did with their signs. */
export interface MeActivity extends ShelfSnapshot {
  readonly askEntries: readonly MeAskEntry[];
}

const nothingAsked: readonly MeAskEntry[] = [];

/** Followed as questions are asked and answered. */
export function useMeAskEntries(signs: readonly SignResult[]): readonly MeAskEntry[] {
  const summaries = useAskSummaries();
  const offersAsk = useOffersAsk();
  return useMemo(
    () => (offersAsk ? collectMeAskEntries(summaries, signs) : nothingAsked),
    [offersAsk, summaries, signs],
  );
}
