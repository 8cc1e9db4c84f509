/*
 * Checks whether the picks for the three slots go together and, if not, names the slots that may
 * give way and what a replacement must be like. Rules see only the filled slots and are tried in
 * order. The first broken one answers alone, so after a repick the new set has to be checked from
 * the start.
 */
import type { ScoredAction } from './score-card.ts';

export const slots = ['body', 'task', 'mind'] as const;
export type Slot = (typeof slots)[number];
export type Picks = ReadonlyMap<Slot, ScoredAction>;

/** Asks for another card in a slot, one that would keep the broken rule. */
export interface RepickRequest {
  readonly slot: Slot;
  readonly admits: (candidate: ScoredAction) => boolean;
}

type Rule = (picks: Picks) => readonly RepickRequest[] | undefined;

const filled = (picks: Picks): readonly (readonly [Slot, ScoredAction])[] =>
  slots.flatMap((slot) => {
    const pick = picks.get(slot);
    return pick ? [[slot, pick] as const] : [];
  });

const needsCompany = ({ card }: ScoredAction): boolean =>
  card.needs.includes('child') || card.needs.includes('companion');

const practicesDiffer: Rule = (picks) => {
  const pairs = filled(picks);
  for (const [place, [earlier, one]] of pairs.entries()) {
    const twin = pairs
      .slice(place + 1)
      .find(([, other]) => other.card.practice === one.card.practice);
    if (!twin) continue;
    // If body and mind share a practice, mind is offered first and body second. A candidate is
    // compared with every pick except the one it would replace.
    return [twin[0], earlier].map((slot) => ({
      slot,
      admits: ({ card }) =>
        pairs.every(([other, pick]) => other === slot || pick.card.practice !== card.practice),
    }));
  }
  return undefined;
};

/** At most so many picks of a sort; the later ones give way first. */
const atMost =
  (most: number, isSuch: (scored: ScoredAction) => boolean): Rule =>
  (picks) => {
    const such = filled(picks).filter(([, pick]) => isSuch(pick));
    if (such.length <= most) return undefined;
    // `filter` made a new list, so reversing it in place doesn't touch the picks. One repick
    // lowers the count by one; three matches against a limit of 1 need another round.
    return such.reverse().map(([slot]) => ({ slot, admits: (candidate) => !isSuch(candidate) }));
  };

const onePickFits: Rule = (picks) => {
  const all = filled(picks);
  if (all.some(([, { affinity }]) => affinity)) return undefined;
  return all.map(([slot]) => ({ slot, admits: ({ affinity }) => affinity }));
};

const mostMinutes = 30;
const shortMinutes = 3;

const timeIsShort: Rule = (picks) => {
  const all = filled(picks);
  const total = all.reduce((sum, [, { card }]) => sum + card.minutes, 0);
  const hasShort = all.some(([, { card }]) => card.minutes <= shortMinutes);
  if (total <= mostMinutes && hasShort) return undefined;
  return all
    .toSorted(([, one], [, other]) => other.card.minutes - one.card.minutes)
    .map(([slot, pick]) => ({
      slot,
      // Picks of 20, 10 and 5 minutes make 35 with none short: a card replacing the 20 may take 15
      // by the total, but only 3 by the short rule. If a short pick exists, the total must be over
      // 30; the others then exceed 27, so even its own replacement stays short.
      admits: ({ card }) =>
        card.minutes + total - pick.card.minutes <= mostMinutes &&
        (hasShort || card.minutes <= shortMinutes),
    }));
};

const rules: readonly Rule[] = [
  practicesDiffer,
  atMost(2, needsCompany),
  atMost(1, ({ trigramMatch }) => trigramMatch),
  onePickFits,
  timeIsShort,
];

/** What the first broken rule asks for; nothing when the picks go together. */
export function findConflicts(picks: Picks): readonly RepickRequest[] | undefined {
  // An empty set would otherwise break `onePickFits` and return an empty list of requests, which
  // callers would take for a conflict.
  if (picks.size === 0) return undefined;
  for (const rule of rules) {
    const requests = rule(picks);
    if (requests) return requests;
  }
  return undefined;
}
