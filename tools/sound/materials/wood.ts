/*
 * Makes short knocks by building a force out of two or three contacts and letting sets of modes
 * ring under it. The bodies in the tables are built once, when the module loads; each strike then
 * varies a copy of them with the caller's Chance. A tick rings two bodies under one force, the
 * other sounds ring one. The draws from Chance come in a fixed order, so adding or moving one
 * changes the sounds that the same seed gives.
 */
import type { Chance } from '../chance.ts';
import {
  bodyOf,
  forceOf,
  type Hit,
  type Mode,
  modesOf,
  ringing,
  strokeOf,
  struckBy,
  struckElsewhere,
  transposed,
} from '../modes.ts';
import { type Signal, together } from '../signal.ts';

/**
 * Sample names begin with these words: samples.ts cuts a name at its first underscore and casts
 * the piece to this type without a check. A new tone therefore needs its row in `toneOf` before a
 * name uses it.
 */
export type ToothTone = 'heavy' | 'normal' | 'bright';

/** A ring of teeth with the pawl that falls from one to the next. */
interface Teeth {
  readonly modes: readonly Mode[];
  /** The base that the ring is set in; it gives a tick its body. */
  readonly base: readonly Mode[];
  readonly contactMs: number;
  readonly roughness: number;
  /** How far heavy and bright ticks lie apart, from 0 (alike) to 1. */
  readonly spread: number;
}

/**
 * The string given to `bodyOf` seeds the faint modes and the signs of the gains, so rewording it
 * changes the sound. The first row counts by its position: the faint modes begin at 0.85 of its
 * pitch, which is 790.5 Hz for boxwood.
 */
export const teeth = {
  boxwood: {
    modes: bodyOf(
      'boxwood teeth',
      -20,
      [930, 46, 0],
      [1560, 36, -2],
      [2440, 26, -5],
      [3630, 18, -9],
      [5250, 12, -13],
    ),
    base: bodyOf('boxwood base', -20, [310, 42, -3], [520, 36, -5]),
    contactMs: 0.58,
    roughness: 0.35,
    spread: 1,
  },
  pine: {
    modes: bodyOf(
      'pine teeth',
      -20,
      [1420, 46, 0],
      [2210, 30, -7],
      [3460, 18, -8],
      [4900, 12, -13],
      [6800, 8, -18],
    ),
    base: bodyOf('pine base', -20, [560, 62, -1], [1010, 40, -6]),
    contactMs: 0.5,
    roughness: 0.3,
    spread: 0.9,
  },
  brass: {
    modes: bodyOf(
      'brass teeth',
      -20,
      [3150, 58, -2],
      [4480, 66, 0],
      [6370, 44, -4],
      [8240, 32, -7],
      [10900, 20, -11],
    ),
    base: bodyOf('brass base', -20, [760, 24, -9], [1340, 18, -10]),
    contactMs: 0.2,
    roughness: 0.5,
    spread: 0.8,
  },
  crown: {
    modes: bodyOf('crown teeth', -20, [2480, 17, 0], [3960, 14, -3], [6150, 9, -8], [8800, 6, -13]),
    base: bodyOf('crown base', -20, [1180, 16, -7]),
    contactMs: 0.28,
    roughness: 0.12,
    spread: 0.35,
  },
} satisfies Record<string, Teeth>;

/**
 * Changes as shares, not factors: `toothTick` scales them by the spread of the ring and adds 1.
 * The zeros of `normal` thus leave the ring's own values as they are.
 */
const toneOf: Record<ToothTone, { pitch: number; contact: number; fall: number; base: number }> = {
  heavy: { pitch: -0.2, contact: 0.7, fall: 0.15, base: 0.5 },
  normal: { pitch: 0, contact: 0, fall: 0, base: 0 },
  bright: { pitch: 0.16, contact: -0.45, fall: -0.3, base: -0.45 },
};

/** The pawl slips off one tooth, faintly, and lands against the next. */
export function toothTick(ring: Teeth, tone: ToothTone, chance: Chance): Signal {
  const { pitch, contact, fall, base } = toneOf[tone];
  // A heavy pitch on pine gives 1 - 0.2 × 0.9 = 0.82, on the crown only 1 - 0.2 × 0.35 = 0.93.
  const by = (change: number) => 1 + change * ring.spread;
  const contactMs = ring.contactMs * by(contact);
  // Half of the contact change goes into the wait before the landing: on boxwood about 3 × 1.35 =
  // 4.05 ms for a heavy tick and 3 × 0.775 = 2.3 ms for a bright one, before the random factor.
  const landingMs = 3 * by(contact / 2) * chance.about(8);
  const hits: Hit[] = [
    { atMs: 0.6, strength: 0.16 * chance.about(20), contactMs: contactMs * 0.6 },
    { atMs: 0.6 + landingMs, strength: 1, contactMs },
  ];
  // Pitch and fall follow the tone for the teeth alone; of the base, the tone scales only the
  // loudness, further down.
  const modes = transposed(struckElsewhere(ring.modes, chance), by(pitch)).map((mode) => ({
    ...mode,
    fallMs: mode.fallMs * by(fall),
  }));
  // Teeth and base share this force, so they start together and with the same grain. Its 110 ms
  // are also the length of the tick, because `ringing` returns as many samples as the force has
  // and cuts off what still rings.
  const force = forceOf(hits, 110, chance, ring.roughness);
  const body = ringing(struckElsewhere(ring.base, chance, 10), force);
  return together(
    ringing(modes, force),
    body.map((value) => value * by(base)),
  );
}

/**
 * The longest fall among a body's rows also sets how long its faint modes last, so lengthening
 * that one row draws out the whole grain.
 */
export const rests = {
  oak: {
    modes: bodyOf(
      'oak rests',
      -20,
      [345, 96, 0],
      [560, 82, -1],
      [905, 62, -3],
      [1420, 44, -6],
      [2210, 30, -9],
      [3300, 19, -13],
    ),
    contactMs: 1,
    bounce: 0.22,
  },
  pine: {
    modes: bodyOf(
      'pine rests',
      -20,
      [540, 104, 0],
      [880, 84, -2],
      [1510, 56, -3],
      [2440, 36, -7],
      [3800, 22, -11],
    ),
    contactMs: 0.7,
    bounce: 0.3,
  },
  walnut: {
    modes: bodyOf(
      'walnut rests',
      -20,
      [420, 88, 0],
      [715, 74, -1],
      [1150, 52, -4],
      [1880, 34, -8],
      [4100, 84, -17],
      [5900, 64, -19],
    ),
    contactMs: 0.8,
    bounce: 0.25,
  },
  crown: {
    modes: bodyOf(
      'crown rests',
      -20,
      [890, 40, 0],
      [1480, 34, -3],
      [2500, 24, -5],
      [4020, 18, -10],
      [6200, 11, -16],
    ),
    contactMs: 0.45,
    bounce: 0.2,
  },
} satisfies Record<string, { modes: readonly Mode[]; contactMs: number; bounce: number }>;

/** The dial comes to rest: the pawl drops to the ground of its notch and springs once, a little. */
export function dialRest(rest: (typeof rests)[keyof typeof rests], chance: Chance): Signal {
  const { contactMs, bounce } = rest;
  const againMs = chance.between(19, 25);
  // With `againMs` at 19 the spring comes at 24 ms. On oak it has about 0.22 of the landing's
  // strength and touches for 0.8 ms instead of 1.
  const force = forceOf(
    [
      { atMs: 1, strength: 0.12, contactMs: contactMs * 0.4 },
      { atMs: 5, strength: 1, contactMs },
      { atMs: 5 + againMs, strength: bounce * chance.about(12), contactMs: contactMs * 0.8 },
    ],
    190,
    chance,
    0.2,
  );
  return ringing(struckElsewhere(rest.modes, chance), force);
}

/** Every so many teeth of the birth dial stands a taller one, set in metal. */
export function tallTooth(chance: Chance, sampleName = ''): Signal {
  const stroke = strokeOf(sampleName);
  // Plain `modesOf` adds no faint modes and no random signs, so all these gains are positive,
  // unlike those of the bodies above.
  const modes = modesOf(
    [1240, 44, 0],
    [2480, 58, -3],
    [3920, 46, -7],
    [6150, 26, -12],
    [8700, 16, -17],
  );
  // Only the landing follows the stroke: a soft one touches for 0.4 × 1.9 = 0.76 ms, a hard one
  // for 0.4 × 0.55 = 0.22 ms.
  const force = forceOf(
    [
      { atMs: 0.6, strength: 0.15, contactMs: 0.2 },
      { atMs: 3.4, strength: 1, contactMs: 0.4 * stroke.contact },
    ],
    110,
    chance,
    0.12,
  );
  // `struckBy` counts octaves from the first mode, so that row must stay the reference: its gain
  // is the same for any stroke, while a hard stroke lifts the 2480 Hz row, one octave up, by 2 dB.
  return ringing(struckBy(stroke, struckElsewhere(modes, chance, 10)), force);
}
