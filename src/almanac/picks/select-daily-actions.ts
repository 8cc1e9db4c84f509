/*
 * Chooses a day's cards in steps that build on each other. For each slot the fitting cards are
 * found, thinned by the cooldown and scored; then one slot at most is set apart for a dated or
 * term card; then a card is drawn per slot and redrawn while the picks conflict. The ease card is
 * drawn on its own and takes no part in those conflicts. Wherever a step had to make do, it
 * reports a gap into one shared list, which is returned with the cards. Chance comes from seed
 * texts alone, so equal arguments give equal cards.
 */
import type { ActionCard, ActionLibrary } from '#backend/packs/action-library.ts';
import type { Hemisphere } from '#calendar/ambient-sky.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { textForLocaleOrHans } from '#signs/engine/suggested-actions.ts';
import type { ActionHistoryEntry } from '#store/readings/sign-history.ts';
import { applyCooldown, digestHistory, type HistoryDigest } from './action-history.ts';
import { findConflicts, type RepickRequest, type Slot, slots } from './combination-rules.ts';
import { type DayFacts, dayFactsOf } from './day-of-sign.ts';
import { isDated, isForSceneAlone, isForTerm, matchesCard, relaxableChecks } from './match-card.ts';
import { type ScoredAction, scoreCard, weightedPick } from './score-card.ts';

/** Where the library had too little to offer, for whoever writes cards. */
export interface ActionGap {
  /**
   * '*' stands for the combination of picks as a whole, not for one slot.
   */
  readonly slot: Slot | 'ease' | '*';
  readonly scene: string;
  readonly bucket: string;
  readonly level: string;
  /**
   * How many cards were left at that level; for the level 'constraints' it is the number of picks
   * instead.
   */
  readonly candidates: number;
}

export interface ActionSelection {
  /** In the order they are shown. */
  readonly actions: readonly ActionCard[];
  readonly ease: ActionCard | undefined;
  readonly gaps: readonly ActionGap[];
  readonly textLanguage: string;
}

export interface SelectionOptions {
  readonly seedId: string;
  readonly history?: readonly ActionHistoryEntry[] | undefined;
  readonly hemisphere?: Hemisphere | undefined;
  readonly textLanguage?: string | undefined;
}

/**
 * Within selectDailyActions this guards the ease card alone; the three slots are filled without
 * asking it.
 */
export const isActionLibraryActive = ({ enabled, rule }: ActionLibrary): boolean =>
  enabled && rule === 'actions/2';
const isEaseEnabled = (library: ActionLibrary): boolean =>
  isActionLibraryActive(library) && library.ease;

type ReportGap = (slot: ActionGap['slot'], level: string, candidates: number) => void;

/** The day's cards for body, task and mind, and one to ease it: the same for the same arguments. */
export function selectDailyActions(
  sign: SignResult,
  library: ActionLibrary,
  options: SelectionOptions,
): ActionSelection {
  const { seedId, history = [], hemisphere } = options;
  const textLanguage = options.textLanguage ?? library.locale;
  const facts = dayFactsOf(sign, { hemisphere, textLanguage });
  // The moment comes from the facts and not from a clock, which keeps the result repeatable.
  const digest = digestHistory(history, library, facts.instantMs);
  const gaps: ActionGap[] = [];
  const report: ReportGap = (slot, level, candidates) => {
    gaps.push({ slot, scene: facts.scene, bucket: facts.bucket, level, candidates });
  };
  // A new content version of the library changes the seed, so the same sign may then draw other
  // cards.
  const seedText = ['actions/2', library.contentVersion, seedId, sign.inputKey].join('|');
  // The salt keeps the draws apart: 'body' for the first draw of that slot, 'body|2' for a redraw
  // in the second pass, 'ease' for the ease card.
  const draw: Draw = (list, salt) => weightedPick(list, `${seedText}|${salt}`);

  // Each slot gets an entry even when nothing fits, because later steps read the map without
  // checking for a missing one.
  const found = slots.map((slot) => [slot, candidatesFor(slot, library, facts, digest, report)]);
  const offers = new Map(found as [Slot, SlotOffer][]);
  // This narrows the offers in place, so it has to run before the picking.
  const special = setSpecialSlotApart(offers, facts, report);
  const picks = pickThatGoTogether(offers, special, facts, draw, report);
  const ease = isEaseEnabled(library) ? pickEase(library, facts, digest, draw, report) : undefined;
  // The time of day changes the order of showing, not which cards are picked.
  const calmFirst = facts.bucket === 'dusk' || facts.bucket === 'night';
  const order: readonly Slot[] = calmFirst ? ['mind', 'body', 'task'] : ['body', 'task', 'mind'];
  // A slot without a pick yields an empty array, which flatMap drops, so fewer than three actions
  // may come back.
  return {
    actions: order.flatMap((slot) => picks.get(slot)?.card ?? []),
    ease,
    gaps,
    textLanguage,
  };
}

type Draw = (list: readonly ScoredAction[], salt: string) => ScoredAction | undefined;

interface SlotOffer {
  readonly candidates: readonly ScoredAction[];
  /** Whether dated or term cards fitted, even if they rest now. */
  readonly hadDated: boolean;
  readonly hadTerm: boolean;
}

function candidatesFor(
  slot: Slot,
  { cards }: ActionLibrary,
  facts: DayFacts,
  digest: HistoryDigest,
  report: ReportGap,
): SlotOffer {
  // The wishes are relaxed before the cooldown is applied. Cards that rest therefore don't cause
  // further relaxing.
  const eligible = relaxedMatches(slot, cards, facts, report);
  if (eligible.length === 0) report(slot, 'empty', 0);
  const cooled = applyCooldown(eligible, digest);
  // An empty slot has been reported already and shouldn't be reported again as a matter of
  // cooldown.
  if (eligible.length > 0 && cooled.level) report(slot, cooled.level, cooled.cards.length);
  // The two flags look at the cards before the cooldown, so that a festival card at rest can still
  // be reported as a gap.
  return {
    candidates: cooled.cards.map((card) => scoreCard(card, facts, digest)),
    hadDated: eligible.some(isDated),
    hadTerm: eligible.some((card) => isForTerm(card, facts)),
  };
}

function relaxedMatches(
  slot: Slot,
  cards: readonly ActionCard[],
  facts: DayFacts,
  report: ReportGap,
): readonly ActionCard[] {
  // Starts with all checks and gives up one more per round, until the fifth round has relaxed all
  // four. If cards first turn up in the third round, the gap reads relax:when+season.
  for (let count = 0; count <= relaxableChecks.length; count += 1) {
    const relaxed = relaxableChecks.slice(0, count);
    const matches = cards.filter((card) => matchesCard(card, facts, { slot, relaxed }));
    if (matches.length === 0) continue;
    if (count > 0) report(slot, `relax:${relaxed.join('+')}`, matches.length);
    return matches;
  }
  return [];
}

interface SpecialSlot {
  readonly slot: Slot;
  readonly list: readonly ScoredAction[];
}

/**
 * The slots are tried in this order for a festival or term card; the first one that has any takes
 * it.
 */
const specialOrder: readonly Slot[] = ['body', 'mind', 'task'];

/** A festival or a new term speaks in one slot at most; the others keep to everyday cards. */
function setSpecialSlotApart(
  offers: Map<Slot, SlotOffer>,
  facts: DayFacts,
  report: ReportGap,
): SpecialSlot | undefined {
  const ofTerm = ({ card }: ScoredAction) => isForTerm(card, facts);
  const ofDate = ({ card }: ScoredAction) => isDated(card);
  // All slots are searched for dated cards before any is searched for term cards, so a dated card
  // for the task wins over a term card for the body.
  const special = findSpecial(offers, ofDate, facts) ?? findSpecial(offers, ofTerm, facts);
  // Special cards may have fitted the day and still be out of reach, because they rest or because
  // the task is kept for the scene. Such a gap is reported for the first slot that had one.
  if (!special) {
    const dated = specialOrder.find((slot) => offers.get(slot)?.hadDated);
    const term = specialOrder.find((slot) => offers.get(slot)?.hadTerm);
    if (dated) report(dated, 'date', 0);
    if (term) report(term, 'term', 0);
    return undefined;
  }
  report(special.slot, special.list.every(ofDate) ? 'date' : 'term', special.list.length);
  for (const [slot, offer] of offers) {
    const everyday = offer.candidates.filter((each) => !ofDate(each) && !ofTerm(each));
    // A slot that has nothing but special cards keeps them, since it would otherwise be left
    // empty. The special slot keeps its everyday cards too, as a reserve for redraws.
    if (slot !== special.slot && everyday.length > 0)
      offers.set(slot, { ...offer, candidates: everyday });
  }
  return special;
}

function findSpecial(
  offers: ReadonlyMap<Slot, SlotOffer>,
  isSpecial: (scored: ScoredAction) => boolean,
  facts: DayFacts,
): SpecialSlot | undefined {
  for (const slot of specialOrder) {
    const { candidates } = offers.get(slot)!;
    // A task made for this very scene is worth more than a festival, so the task slot is then
    // passed over.
    if (slot === 'task' && candidates.some(({ card }) => isForSceneAlone(card, facts))) continue;
    const list = candidates.filter(isSpecial);
    if (list.length > 0) return { slot, list };
  }
  return undefined;
}

const mostPasses = 8;

/**
 * Draws a card per slot, then replaces one card per pass until findConflicts has no more requests.
 * The special slot draws from its special list, the others from their offers.
 */
function pickThatGoTogether(
  offers: ReadonlyMap<Slot, SlotOffer>,
  special: SpecialSlot | undefined,
  facts: DayFacts,
  draw: Draw,
  report: ReportGap,
): ReadonlyMap<Slot, ScoredAction> {
  const picks = new Map<Slot, ScoredAction>();
  // A card that had to go never returns; otherwise two passes could swap the same two cards back
  // and forth.
  const replaced = new Set<ActionCard>();
  for (const slot of slots) {
    const list = slot === special?.slot ? special.list : offers.get(slot)!.candidates;
    const pick = draw(list, slot);
    if (pick) picks.set(slot, pick);
  }

  /** The special slot gives way last, and a task made for the scene just before it. */
  const reluctance = ({ slot }: RepickRequest): number => {
    // Lower numbers give way first. The sort is stable, so requests of equal reluctance keep the
    // order in which findConflicts lists them.
    if (slot === special?.slot) return 2;
    return slot === 'task' && isForSceneAlone(picks.get(slot)!.card, facts) ? 1 : 0;
  };
  const poolFor = ({ slot, admits }: RepickRequest): readonly ScoredAction[] => {
    const mayReplace = (candidate: ScoredAction) =>
      candidate.card !== picks.get(slot)?.card &&
      !replaced.has(candidate.card) &&
      admits(candidate);
    // The special slot looks for another special card first and falls back on its whole offer only
    // when none is admitted.
    const own = slot === special?.slot ? special.list.filter(mayReplace) : [];
    return own.length > 0 ? own : offers.get(slot)!.candidates.filter(mayReplace);
  };

  for (let pass = 1; ; pass += 1) {
    const requests = findConflicts(picks);
    if (!requests) return picks;
    const ordered = requests.toSorted((a, b) => reluctance(a) - reluctance(b));
    const request = ordered.find((each) => poolFor(each).length > 0);
    // Up to eight replacements are made, and the ninth check may still find them in harmony. After
    // that, or when no request has a candidate, the picks are returned with their conflict and a
    // gap is reported, rather than a slot being emptied.
    if (!request || pass > mostPasses) {
      report('*', 'constraints', picks.size);
      return picks;
    }
    const { slot } = request;
    // The request was chosen for its non-empty pool, so this draw gives a card.
    const next = draw(poolFor(request), `${slot}|${pass}`)!;
    // The old card must be noted before the next line overwrites it.
    replaced.add(picks.get(slot)!.card);
    picks.set(slot, next);
  }
}

function pickEase(
  { cards }: ActionLibrary,
  facts: DayFacts,
  digest: HistoryDigest,
  draw: Draw,
  report: ReportGap,
): ActionCard | undefined {
  // No slot is asked for and nothing is relaxed: an ease card fits in full or there is none.
  const eligible = cards.filter((card) => matchesCard(card, facts, { kind: 'ease' }));
  if (eligible.length === 0) {
    report('ease', 'empty', 0);
    return undefined;
  }
  const cooled = applyCooldown(eligible, digest);
  if (cooled.level) report('ease', cooled.level, cooled.cards.length);
  const scored = cooled.cards.map((card) => scoreCard(card, facts, digest));
  return draw(scored, 'ease')?.card;
}

/**
 * Keeps one text per action, in the order shown; a card without a text for the language gives an
 * empty string, so that positions still match.
 */
export const actionTextsOf = ({ actions, textLanguage }: ActionSelection): string[] =>
  actions.map(({ text }) => textForLocaleOrHans(text, textLanguage) ?? '');

export const describeGap = ({ slot, scene, bucket, level, candidates }: ActionGap): string =>
  `action gap: slot=${slot} scene=${scene} bucket=${bucket} level=${level} candidates=${candidates}`;
