import type { Chance } from '../chance.ts';
import { forceOf, type Mode, modesOf, ringing, struckElsewhere } from '../modes.ts';
import {
  lowPassed,
  type Signal,
  sampleRate,
  samplesIn,
  shaped,
  silence,
  together,
} from '../signal.ts';

/**
 * The partials of a bowl stand far apart and fit no scale. No bowl is quite round, so each partial
 * is a pair of tones that beat against each other.
 */
const bowlPartials = [
  { ratio: 1, beatHz: 1.1, fallMs: 5200, db: 0 },
  { ratio: 2.77, beatHz: 1.7, fallMs: 3600, db: -1 },
  { ratio: 5.18, beatHz: 2.3, fallMs: 2100, db: -4 },
  { ratio: 8.2, beatHz: 3.1, fallMs: 1150, db: -8 },
  { ratio: 11.75, beatHz: 4.3, fallMs: 620, db: -12 },
  { ratio: 15.9, beatHz: 5.2, fallMs: 340, db: -16 },
  { ratio: 20.6, beatHz: 6.1, fallMs: 190, db: -19 },
] as const;

function bowlModes(fundamentalHz: number, chance: Chance): Mode[] {
  return bowlPartials.flatMap(({ ratio, beatHz, fallMs, db }) => {
    const hz = fundamentalHz * ratio;
    const gain = 10 ** (db / 20) * chance.about(8);
    return [
      { hz: hz - beatHz / 2, fallMs, gain: gain * 0.74 },
      { hz: hz + beatHz / 2, fallMs: fallMs * 0.93, gain: gain * 0.26 },
    ];
  });
}

/** A wrapped mallet sinks into the strike, so the sound blooms for a moment before it falls. */
export function bowlStrike(chance: Chance): Signal {
  const lengthMs = 3000;
  const force = forceOf([{ atMs: 1, strength: 1, contactMs: 0.8 }], lengthMs, chance, 0.05);
  const bowl = ringing(bowlModes(286, chance), force);
  const bloom = shaped(bowl, (ms) => 0.35 + 0.65 * (1 - Math.exp(-ms / 9)));
  const mallet = ringing(modesOf([190, 60, -13], [430, 40, -14], [790, 26, -18]), force);
  return together(bloom, mallet);
}

/** A slab of stone, hung by a corner and struck with horn: clear at once, gone sooner than bronze. */
export function stoneChime(chance: Chance): Signal {
  const modes = modesOf(
    [742, 2300, 0],
    [744.2, 2100, -9],
    [1386, 1500, -5],
    [2051, 1250, -4],
    [3217, 760, -8],
    [4460, 480, -12],
    [6130, 260, -16],
    [8350, 140, -21],
  );
  const force = forceOf([{ atMs: 1, strength: 1, contactMs: 0.7 }], 2400, chance, 0.1);
  const knock = modesOf([1150, 28, -6], [2700, 16, -9], [5200, 9, -14]);
  return together(ringing(struckElsewhere(modes, chance, 12), force), ringing(knock, force));
}

/** A damp finger around the rim: the bowl begins to sing out of nothing. */
export function bowlRim(chance: Chance): Signal {
  const lengthMs = 1430;
  const riseMs = 313;
  const swell = (ms: number) =>
    ms < riseMs
      ? Math.sin((Math.PI / 2) * (ms / riseMs)) ** 2.2
      : Math.exp(-(ms - riseMs) / 290) * (1 - Math.max(0, (ms - 1100) / 330) ** 2);
  const out = silence(lengthMs);
  let drift = 0;
  for (const { ratio, beatHz, db } of bowlPartials.slice(0, 4)) {
    const phase = chance.between(0, 2 * Math.PI);
    const gain = 10 ** ((db * 1.6) / 20);
    for (let i = 0; i < out.length; i++) {
      const seconds = i / sampleRate;
      const turn = 2 * Math.PI * 286 * ratio * seconds + phase;
      const beat = 1 - 0.18 * (1 + Math.cos(2 * Math.PI * (beatHz + 1.6) * seconds));
      out[i]! += gain * beat * Math.sin(turn);
    }
  }
  const rub = lowPassed(
    silence(lengthMs).map(() => chance.normal()),
    1900,
  ).map((value) => {
    drift += (value - drift) * 0.2;
    return value - drift;
  });
  return shaped(
    together(
      out,
      rub.map((value, i) => value * 0.05 * (1 + 0.5 * Math.sin(i / samplesIn(7)))),
    ),
    swell,
  );
}
