import { Chance } from '../chance.ts';
import {
  bodyOf,
  forceOf,
  type Hit,
  type Mode,
  ringing,
  struckElsewhere,
  transposed,
  unaligned,
} from '../modes.ts';
import { type Signal, together } from '../signal.ts';

interface Coin {
  /** The lowest pitch of the disc. */
  readonly hz: number;
  readonly fallMs: number;
  /** How strongly the high modes speak: clear metal 1, thick old metal less. */
  readonly clarity: number;
  readonly contactMs: number;
}

export const coins = {
  cupronickel: { hz: 3980, fallMs: 340, clarity: 1, contactMs: 0.16 },
  bronze: { hz: 2260, fallMs: 150, clarity: 0.72, contactMs: 0.34 },
  brass: { hz: 3170, fallMs: 200, clarity: 0.88, contactMs: 0.2 },
} satisfies Record<string, Coin>;

/** How a thin disc swings; the hole in its middle and the cast letters add pitches of their own. */
const discRatios = [1, 1.36, 1.73, 2.08, 2.33, 2.81, 3.4, 3.91, 4.6] as const;

/** The square hole parts each mode into two close ones, which is what makes a coin shimmer. */
function discModes({ hz, fallMs, clarity }: Coin): Mode[] {
  const chance = new Chance(`disc of ${hz}`);
  const modes = discRatios.flatMap((ratio, i) => {
    const split = 1 + 0.006 * chance.between(0.6, 1.4);
    const gain = clarity ** i * chance.about(25);
    const fall = fallMs / ratio ** 0.75;
    return [
      { hz: hz * ratio, fallMs: fall, gain },
      { hz: hz * ratio * split, fallMs: fall * 0.85, gain: gain * 0.7 },
    ];
  });
  return unaligned(modes, chance);
}

const palm = bodyOf('palm', -29, [420, 15, -19], [930, 11, -18]);
const tray = bodyOf('tray', -31, [310, 52, -16], [545, 44, -14], [980, 32, -16], [1710, 20, -19]);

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
    return ringing(transposed(struckElsewhere(discModes(coin), chance, 30), pitch), force, inHand);
  });
  const hand = ringing(palm, forceOf(hits, lengthMs, chance));
  return together(...parts, hand);
}

/** Coins shaken in closed hands: short, damped clacks, crowded together. */
export function coinRattle(coin: Coin, chance: Chance): Signal {
  const lengthMs = 210;
  const hits: Hit[] = [];
  for (let atMs = 1.5; atMs < 105; atMs += chance.between(6, 24)) {
    const strength = chance.between(0.4, 1);
    hits.push({ atMs, strength, contactMs: coin.contactMs * chance.between(1.2, 1.9) });
  }
  const clacks = [0.97, 1.03].map((pitch) =>
    ringing(
      transposed(struckElsewhere(discModes(coin), chance, 30), pitch),
      forceOf(hits, lengthMs, chance, 0.3),
      () => 2.8,
    ),
  );
  return together(...clacks, ringing(palm, forceOf(hits, lengthMs, chance)));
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
    strength *= chance.between(0.42, 0.56);
  }
  const restMs = atMs;
  const grip = (ms: number) => {
    if (ms >= restMs) return 3;
    return hits.some((hit) => ms >= hit.atMs - 1 && ms < hit.atMs + 1) ? 6 : 1;
  };
  const ring = ringing(
    struckElsewhere(discModes(coin), chance, 30),
    forceOf(hits, lengthMs, chance, 0.25),
    grip,
  );
  const wood = ringing(
    struckElsewhere(tray, chance),
    forceOf(
      hits.map((hit) => ({ ...hit, contactMs: 0.7 })),
      lengthMs,
      chance,
    ),
  );
  return together(ring, wood);
}
