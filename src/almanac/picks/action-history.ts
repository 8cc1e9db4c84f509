/*
 * Condenses past readings into ages in days, then uses these to hold back cards that were shown
 * too recently. The digest keeps the smallest age for each card and family; the cooldown goes down
 * a ladder of waiting times until enough cards are left, and reports the step it stopped at.
 */
import type { ActionCard, ActionLibrary } from '#backend/packs/action-library.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import type { ActionHistoryEntry } from '#store/readings/sign-history.ts';

/** How long ago, in days, cards and families were shown, and what was practised of late. */
export interface HistoryDigest {
  readonly cardAges: ReadonlyMap<string, number>;
  readonly familyAges: ReadonlyMap<string, number>;
  readonly recentPractices: ReadonlySet<string>;
}

const rememberedDays = 30;
const recentDays = 2;

export function digestHistory(
  history: readonly ActionHistoryEntry[],
  { cardsById }: ActionLibrary,
  instantMs: number,
): HistoryDigest {
  const cardAges = new Map<string, number>();
  const familyAges = new Map<string, number>();
  const recentPractices = new Set<string>();
  const keepLeast = (ages: Map<string, number>, key: string, age: number) =>
    ages.set(key, Math.min(age, ages.get(key) ?? age));

  for (const entry of history) {
    const passedDays = (instantMs - entry.instantMs) / msPerDay;
    // A reading that lies after the instant counts by its distance: one 3 days ahead gives its
    // cards an age of 3, but adds nothing to the recent practices.
    const age = Math.abs(passedDays);
    if (age > rememberedDays) continue;
    // The easing card ages like the others, though its practice isn't counted as recent below.
    for (const id of [...entry.actionIds, ...(entry.easeId ? [entry.easeId] : [])]) {
      keepLeast(cardAges, id, age);
      const card = cardsById.get(id);
      if (card) keepLeast(familyAges, card.family, age);
    }
    if (passedDays < 0 || passedDays >= recentDays) continue;
    for (const id of entry.actionIds) {
      const practice = cardsById.get(id)?.practice;
      if (practice !== undefined) recentPractices.add(practice);
    }
  }
  return { cardAges, familyAges, recentPractices };
}

const cooldownLadderDays = [30, 14, 7, 0] as const;
const longestFamilyDays = 7;
const comfortableCount = 12;

/**
 * A card that was never shown is rested, and so is one whose age equals the wait.
 */
const rested = (age: number | undefined, days: number): boolean =>
  days === 0 || age === undefined || age >= days;

/** Keeps out what was shown lately, for a shorter time when too few cards would be left. */
export function applyCooldown(
  cards: readonly ActionCard[],
  { cardAges, familyAges }: HistoryDigest,
): { readonly cards: readonly ActionCard[]; readonly level: string | undefined } {
  const restedFor = (days: number) =>
    cards.filter(
      ({ id, family }) =>
        rested(cardAges.get(id), days) &&
        rested(familyAges.get(family), Math.min(days, longestFamilyDays)),
    );
  const steps = cooldownLadderDays.map((days) => ({ days, left: restedFor(days) }));
  // With 8, 10, 13 and 40 cards left after 30, 14, 7 and 0 days, the 7-day step wins as the first
  // with at least 12. If none has that many, the last step lets every card through.
  const { days, left } =
    steps.find((step) => step.left.length >= comfortableCount) ?? steps.at(-1)!;
  const firstCount = steps[0]!.left.length;
  // Shortening the wait gained nothing: 9 cards, none of them shown lately, stay 9 at each step,
  // so the shortage isn't put down to the cooldown.
  if (left.length === firstCount && left.length < comfortableCount) {
    return { cards: left, level: 'thin' };
  }
  if (days === cooldownLadderDays[0]) return { cards: left, level: undefined };
  return { cards: left, level: `cooldown:${days === 0 ? 'off' : days}` };
}
