/*
 * Tests a card against the facts of a day without changing either. All conditions of matchesCard
 * must hold together, but a caller that finds nothing may ask again with some of the relaxable
 * checks left out; status, language, needs, terms, dates, hemisphere, regions and roles can't be
 * relaxed. The small predicates tell special cards from everyday ones, and scoring and selection
 * use the same ones, so a change to them reaches all three steps.
 */
import type { ActionCard, ActionDateRange } from '#backend/packs/action-library.ts';
import { textForLocaleOrHans } from '#signs/engine/suggested-actions.ts';
import type { DayFacts } from './day-of-sign.ts';

/** The wishes that give way, in this order, before a slot stays empty. */
export const relaxableChecks = ['when', 'season', 'minutes', 'scene'] as const;
export type RelaxableCheck = (typeof relaxableChecks)[number];

const longestMinutes = 5;

export const isForTerm = ({ terms }: ActionCard, { term }: DayFacts): boolean =>
  terms.includes(term);
export const isDated = ({ dates }: ActionCard): boolean => dates.length > 0;
/**
 * A card that names the scene next to '*' is a general one and gives false here.
 */
export const isForSceneAlone = ({ scenes }: ActionCard, { scene }: DayFacts): boolean =>
  !scenes.includes('*') && scenes.includes(scene);

/** A range whose end comes before its beginning runs over the end of the year. */
const holds = ({ from, to }: ActionDateRange, day: string): boolean =>
  from <= to ? from <= day && day <= to : day >= from || day <= to;

/**
 * One fitting range is enough. A range of any calendar other than solar or lunar fits no day.
 */
function isInItsDates({ dates }: ActionCard, facts: DayFacts): boolean {
  return dates.some((range) => {
    if (range.calendar === 'solar') return holds(range, facts.solarDay);
    // In a leap month no lunar range holds, so a lunar date doesn't come round twice.
    return range.calendar === 'lunar' && !facts.inLeapMonth && holds(range, facts.lunarDay);
  });
}

interface MatchOptions {
  /**
   * Without a slot, cards of all slots may pass; the search for the ease card relies on that.
   */
  readonly slot?: string;
  readonly relaxed?: readonly RelaxableCheck[];
  readonly kind?: string;
}

/** Whether a card fits the day. Nobody has told us of roles or of things to avoid yet. */
export function matchesCard(
  card: ActionCard,
  facts: DayFacts,
  { slot, relaxed = [], kind = 'do' }: MatchOptions = {},
): boolean {
  const asks = (check: RelaxableCheck) => !relaxed.includes(check);
  // Regions count only together with dates: a card with regions but no dates never fits, nor does
  // one with regions while the reader's region is unknown.
  return (
    card.status === 'live' &&
    card.kind === kind &&
    (slot === undefined || card.slot === slot) &&
    textForLocaleOrHans(card.text, facts.textLanguage) !== undefined &&
    card.needs.every((need) => facts.satisfiedNeeds.includes(need)) &&
    (!asks('scene') || card.scenes.includes('*') || card.scenes.includes(facts.scene)) &&
    (!asks('when') || card.when.includes('any') || card.when.includes(facts.bucket)) &&
    (!asks('season') || card.season === 'any' || card.season === facts.season) &&
    (card.terms.length === 0 || isForTerm(card, facts)) &&
    (!isDated(card) || isInItsDates(card, facts)) &&
    (card.hemisphere === undefined || card.hemisphere === facts.hemisphere) &&
    (card.regions.length === 0 ||
      (isDated(card) && facts.region !== undefined && card.regions.includes(facts.region))) &&
    card.roles.length === 0 &&
    (!asks('minutes') || card.minutes <= longestMinutes)
  );
}
