import type { Chance } from '../chance.ts';
import {
  forceOf,
  type Hit,
  type Mode,
  modesOf,
  ringing,
  struckElsewhere,
  transposed,
} from '../modes.ts';
import { type Signal, shaped, together } from '../signal.ts';

interface Coin {
  /** The lowest pitch of the disc. */
  readonly hz: number;
  readonly fallMs: number;
  /** How strongly the high modes speak: clear metal 1, thick old metal less. */
  readonly clarity: number;
  readonly contactMs: number;
}

export const coins = {
  cupronickel: { hz: 4620, fallMs: 330, clarity: 1, contactMs: 0.16 },
  bronze: { hz: 2480, fallMs: 130, clarity: 0.55, contactMs: 0.34 },
  brass: { hz: 3760, fallMs: 190, clarity: 0.85, contactMs: 0.2 },
} satisfies Record<string, Coin>;

/** How a thin free disc swings: two, three, four, ... knots around the rim, or rings within. */
const discRatios = [1, 1.73, 2.33, 3.91, 4.11, 6.3] as const;

/** The square hole parts each mode into two close ones, which is what makes a coin shimmer. */
function discModes({ hz, fallMs, clarity }: Coin, chance: Chance): Mode[] {
  return discRatios.flatMap((ratio, i) => {
    const split = 1 + 0.006 * chance.between(0.6, 1.4);
    const gain = clarity ** i * chance.about(25) * (i === 1 ? 0.6 : 1);
    const fall = fallMs / ratio ** 0.75;
    return [
      { hz: hz * ratio, fallMs: fall, gain },
      { hz: hz * ratio * split, fallMs: fall * 0.85, gain: gain * 0.7 },
    ];
  });
}

const palm = modesOf([330, 26, -8], [610, 18, -12]);
const tray = modesOf([236, 70, -2], [418, 60, 0], [735, 42, -3], [1180, 28, -7], [1890, 18, -12]);

/** Three coins leave the hand together: they strike each other a few times, then fly free. */
export function coinToss(coin: Coin, chance: Chance): Signal {
  const lengthMs = 420;
  const hits: Hit[] = [];
  let atMs = 1.5;
  for (let i = 0; i < 6; i++) {
    const strength = [0.45, 0.7, 1, 0.55, 0.75, 0.3][i]! * chance.about(16);
    hits.push({ atMs, strength, contactMs: coin.contactMs * chance.about(15) });
    atMs += chance.between(9, 27);
  }
  const released = atMs - 12;
  const inHand = (ms: number) => (ms < released ? 3.2 : 1);
  const parts = [0.965, 1, 1.045].map((pitch, i) => {
    const own = hits.filter((_, hit) => hit % 3 !== i);
    const force = forceOf(own, lengthMs, chance, 0.3);
    return ringing(transposed(discModes(coin, chance), pitch), force, inHand);
  });
  const hand = ringing(palm, forceOf(hits, lengthMs, chance));
  return together(...parts, hand);
}

/** Coins shaken in closed hands: short, damped clacks. */
export function coinRattle(coin: Coin, chance: Chance): Signal {
  const lengthMs = 190;
  const hits: Hit[] = [];
  let atMs = 1.5;
  const count = 3 + Math.floor(chance.next() * 2);
  for (let i = 0; i < count; i++) {
    const strength = (i === 0 ? 1 : chance.between(0.35, 0.85)) * 1;
    hits.push({ atMs, strength, contactMs: coin.contactMs * chance.between(1.1, 1.7) });
    atMs += chance.between(11, 30);
  }
  const parts = [0.97, 1.03].map((pitch) =>
    ringing(
      transposed(discModes(coin, chance), pitch),
      forceOf(hits, lengthMs, chance, 0.3),
      () => 4.2,
    ),
  );
  const hand = ringing(palm, forceOf(hits, lengthMs, chance)).map((value) => value * 1.8);
  return together(...parts, hand);
}

/**
 * A coin comes to rest on a wooden tray: it hops, each time lower and sooner, and in the end
 * wobbles flat. Touching the tray takes its ring away for a moment.
 */
export function coinLanding(
  coin: Coin,
  { firstHopMs, hops }: { firstHopMs: number; hops: number },
  chance: Chance,
): Signal {
  const lengthMs = 460;
  const hits: Hit[] = [];
  let atMs = 1.5;
  let hopMs = firstHopMs * chance.about(6);
  let strength = 1;
  for (let i = 0; i < hops; i++) {
    hits.push({ atMs, strength: strength * chance.about(14), contactMs: coin.contactMs * 1.3 });
    atMs += hopMs;
    hopMs *= chance.between(0.52, 0.66);
    strength *= chance.between(0.5, 0.66);
  }
  const restMs = atMs;
  const grip = (ms: number) => {
    if (ms >= restMs) return 3;
    return hits.some((hit) => ms >= hit.atMs - 1 && ms < hit.atMs + 1) ? 6 : 1;
  };
  const ring = ringing(discModes(coin, chance), forceOf(hits, lengthMs, chance, 0.25), grip);
  const wood = ringing(
    struckElsewhere(tray, chance),
    forceOf(
      hits.map((hit) => ({ ...hit, contactMs: 0.7 })),
      lengthMs,
      chance,
    ),
  );
  return shaped(
    together(
      ring,
      wood.map((value) => value * 1.1),
    ),
    () => 1,
  );
}
