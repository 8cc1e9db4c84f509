/*
 * Gives a fitting card its points and draws one card out of a scored list. scoreCard adds up what
 * speaks for the card and notes apart whether its practice was done lately; weightedPick turns
 * both into a weight and lets a hash of the seed text choose. The order of the list is part of the
 * outcome, so sorting it differently changes the draw even with the same seed.
 */
import type { ActionCard } from '#backend/packs/action-library.ts';
import { fnv1aUtf16 } from '#base/fnv1a.ts';
import { sharesOne } from '#base/shares-one.ts';
import type { HistoryDigest } from './action-history.ts';
import type { DayFacts } from './day-of-sign.ts';
import { isDated, isForSceneAlone, isForTerm } from './match-card.ts';

export interface ScoredAction {
  readonly card: ActionCard;
  readonly score: number;
  /** It suits what the user is after, or the hexagram. */
  readonly affinity: boolean;
  readonly trigramMatch: boolean;
  readonly recentPractice: boolean;
}

export function scoreCard(
  card: ActionCard,
  facts: DayFacts,
  { recentPractices }: HistoryDigest,
): ScoredAction {
  const forScene = isForSceneAlone(card, facts);
  const isTask = card.slot === 'task';
  const focusMatch = sharesOne(card.focus, facts.focus);
  const trigramMatch = sharesOne(card.trigrams, facts.trigramKeys);
  // The points add up: a task for this scene alone that also matches the focus gets 16 + 3 = 19,
  // while the same card in another slot gets 4 + 3 = 7.
  const points: readonly (readonly [applies: boolean, points: number])[] = [
    [forScene, isTask ? 16 : 4],
    [focusMatch, 3],
    [trigramMatch, 3],
    [!card.when.includes('any') && card.when.includes(facts.bucket), 2],
    [isDated(card), 2],
    [isForTerm(card, facts), 2],
    [card.season !== 'any' && card.season === facts.season, 1],
    [sharesOne(card.focus, facts.changedThemes), 1],
    [facts.element !== undefined && card.element === facts.element, 1],
  ];
  // Ease cards and tasks made for the scene never count as recently practised, so they keep their
  // full weight.
  return {
    card,
    score: points.reduce((sum, [applies, worth]) => sum + (applies ? worth : 0), 0),
    affinity: focusMatch || trigramMatch,
    trigramMatch,
    recentPractice:
      card.kind === 'do' && !(isTask && forScene) && recentPractices.has(card.practice),
  };
}

/**
 * The added 1 keeps a card without points in the draw. A score of 4 weighs 50, or 15 after recent
 * practice.
 */
const weightOf = ({ score, recentPractice }: ScoredAction): number =>
  (score + 1) * (recentPractice ? 3 : 10);

/** A draw that hangs on nothing but its texts, so that a cast repeats itself. */
export function weightedPick(
  list: readonly ScoredAction[],
  seedText: string,
): ScoredAction | undefined {
  const total = list.reduce((sum, scored) => sum + weightOf(scored), 0);
  // An empty list has a total of 0, and a remainder by 0 would be NaN.
  let drawn = total > 0 ? fnv1aUtf16(seedText) % total : 0;
  // With weights 50 and 15, a drawn number from 0 to 49 takes the first card and 50 to 64 the
  // second.
  for (const scored of list) {
    const weight = weightOf(scored);
    if (weight > drawn) return scored;
    drawn -= weight;
  }
  return list.at(-1);
}
