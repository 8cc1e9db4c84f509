/**
 * Where the three coins are in the course of a cast:
 * - `card`: on the method's page, with none to five lines thrown
 * - `hand`: in the hand, being shaken
 * - `flying`: thrown; `falling` when they were put back meanwhile
 * - `pool`: on the plate, where they fell, the next throw ahead
 * - `gathering`: six lines are thrown and run together; `gathered` once that is through
 * - `done`: six lines lie there, cast or not
 */
export type CoinPhase =
  'card' | 'hand' | 'flying' | 'falling' | 'pool' | 'gathering' | 'gathered' | 'done';

export type CoinEvent =
  | 'pickUp'
  | 'throw'
  /** A throw has ended, the sixth or one before. */
  | 'land'
  | 'landLast'
  | 'gather'
  /** Back to the page: by the user, or because page or app were left. */
  | 'putBack'
  /** All lines are taken away. */
  | 'clear';

const steps: Readonly<Record<CoinPhase, Partial<Record<CoinEvent, CoinPhase>>>> = {
  card: { pickUp: 'hand' },
  hand: { throw: 'flying', putBack: 'card' },
  flying: { land: 'pool', landLast: 'gathering', putBack: 'falling' },
  falling: { land: 'card', landLast: 'done' },
  pool: { pickUp: 'hand', throw: 'flying', putBack: 'card' },
  gathering: { gather: 'gathered', putBack: 'done' },
  gathered: { putBack: 'done' },
  done: {},
};

/** Nothing where the event means nothing to coins in this phase. */
export const nextCoinPhase = (phase: CoinPhase, event: CoinEvent): CoinPhase | undefined =>
  event === 'clear' ? (isInHand(phase) ? 'hand' : 'card') : steps[phase][event];

const inHand: ReadonlySet<CoinPhase> = new Set(['hand', 'flying', 'pool', 'gathering', 'gathered']);

/** The coins have left the page: the panel makes room for them. */
export const isInHand = (phase: CoinPhase): boolean => inHand.has(phase);

export const isInFlight = (phase: CoinPhase): boolean => phase === 'flying' || phase === 'falling';
