import type { Chance } from '../chance.ts';
import {
  forceOf,
  type Mode,
  modesOf,
  ringing,
  strokeOf,
  struckBy,
  struckElsewhere,
} from '../modes.ts';
import {
  highPassed,
  lowPassed,
  type Signal,
  sampleRate,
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

const bowlHz = 286;

function bowlModes(chance: Chance): Mode[] {
  return bowlPartials.flatMap(({ ratio, beatHz, fallMs, db }) => {
    const hz = bowlHz * ratio;
    const gain = 10 ** (db / 20) * chance.about(8);
    return [
      { hz: hz - beatHz / 2, fallMs, gain: gain * 0.74 },
      { hz: hz + beatHz / 2, fallMs: fallMs * 0.93, gain: gain * 0.26 },
    ];
  });
}

/** A wrapped mallet sinks into the strike, so the sound blooms for a moment before it falls. */
export function bowlStrike(chance: Chance, sampleName = ''): Signal {
  const stroke = strokeOf(sampleName);
  const lengthMs = 3000;
  const force = forceOf(
    [{ atMs: 1, strength: 1, contactMs: 0.8 * stroke.contact }],
    lengthMs,
    chance,
    0.05,
  );
  const bowl = ringing(struckBy(stroke, bowlModes(chance)), force);
  const bloom = shaped(bowl, (ms) => 0.35 + 0.65 * (1 - Math.exp(-ms / 9)));
  const mallet = ringing(modesOf([190, 60, -13], [430, 40, -14], [790, 26, -18]), force);
  return together(bloom, mallet);
}

/** A slab of stone, hung by a corner and struck with horn: clear at once, gone sooner than bronze. */
export function stoneChime(chance: Chance, sampleName = ''): Signal {
  const stroke = strokeOf(sampleName);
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
  const force = forceOf(
    [{ atMs: 1, strength: 1, contactMs: 0.7 * stroke.contact }],
    2400,
    chance,
    0.1,
  );
  const knock = modesOf([1150, 28, -6], [2700, 16, -9], [5200, 9, -14]);
  return together(
    ringing(struckBy(stroke, struckElsewhere(modes, chance, 12)), force),
    ringing(knock, force),
  );
}

const rimRiseMs = 313;
const rimLengthMs = 1430;

function rimSwell(ms: number): number {
  if (ms < rimRiseMs) return Math.sin((Math.PI / 2) * (ms / rimRiseMs)) ** 2.2;
  const end = Math.max(0, (ms - 1100) / (rimLengthMs - 1100));
  return Math.exp(-(ms - rimRiseMs) / 290) * (1 - end ** 2);
}

/** A damp finger around the rim: the bowl begins to sing out of nothing. */
export function bowlRim(chance: Chance): Signal {
  const tones = bowlPartials.slice(0, 4).map(({ ratio, beatHz, db }) => {
    const phase = chance.between(0, 2 * Math.PI);
    return silence(rimLengthMs).map((_, i) => {
      const turns = 2 * Math.PI * (i / sampleRate);
      const beat = 1 - 0.18 * (1 + Math.cos((beatHz + 1.6) * turns));
      return 10 ** ((db * 1.6 - 3) / 20) * beat * Math.sin(bowlHz * ratio * turns + phase);
    });
  });
  const noise = silence(rimLengthMs).map(() => chance.normal());
  // The finger sticks and slips on its way.
  const rub = shaped(
    highPassed(lowPassed(noise, 1900), 900),
    (ms) => 0.05 * (1 + 0.5 * Math.sin(ms / 7)),
  );
  return shaped(together(...tones, rub), rimSwell);
}
