import type { Chance } from '../chance.ts';
import { forceOf, modesOf, ringing } from '../modes.ts';
import {
  highPassed,
  lowPassed,
  type Signal,
  sampleRate,
  samplesIn,
  shaped,
  silence,
  together,
} from '../signal.ts';

/**
 * Paper sounds by buckling: every crease that jumps over is a tiny crack of its own. How stiff the
 * sheet is sets how many there are, how high they lie and how much the strong ones stand out.
 */
export interface Sheet {
  readonly grainsPerSecond: number;
  readonly hz: number;
  readonly grainMs: number;
  /** 0: all grains alike. Near 1: a few loud cracks over a faint rustle. */
  readonly contrast: number;
  /** How much air the sheet moves. */
  readonly air: number;
}

export const sheets = {
  xuan: { grainsPerSecond: 3400, hz: 1750, grainMs: 1.5, contrast: 0.42, air: 0.5 },
  bamboo: { grainsPerSecond: 1150, hz: 3900, grainMs: 0.8, contrast: 0.74, air: 0.2 },
  book: { grainsPerSecond: 1900, hz: 1250, grainMs: 2.1, contrast: 0.52, air: 1 },
  card: { grainsPerSecond: 1300, hz: 2300, grainMs: 1.1, contrast: 0.6, air: 0.35 },
  stiff: { grainsPerSecond: 700, hz: 1500, grainMs: 1.9, contrast: 0.8, air: 0.55 },
} satisfies Record<string, Sheet>;

interface Moment {
  /** How busy the sheet is, 0 to 1. */
  readonly stir: number;
  /** A factor on the pitch of the grains: a tighter bend lies higher. */
  readonly tension?: number;
}

/** The grains of a gesture: `momentAt` tells how the sheet is bent along the way. */
export function rustle(
  sheet: Sheet,
  lengthMs: number,
  momentAt: (ms: number) => Moment,
  chance: Chance,
): Signal {
  const out = silence(lengthMs);
  const perSample = sheet.grainsPerSecond / sampleRate;
  for (let i = 0; i < out.length; i++) {
    const { stir, tension = 1 } = momentAt((i * 1000) / sampleRate);
    if (chance.next() >= perSample * stir) continue;
    const loudness = Math.min(12, (1 - chance.next()) ** -sheet.contrast) * (0.3 + 0.7 * stir);
    addGrain(out, i, loudness * chance.sign(), sheet, tension, chance);
  }
  return highPassed(out, sheet.hz * 0.25);
}

/** One crack: a click that lets the sheet around it swing for a moment, in two pitches. */
function addGrain(
  out: Signal,
  start: number,
  loudness: number,
  sheet: Sheet,
  tension: number,
  chance: Chance,
): void {
  for (const octave of [1, chance.between(1.9, 3.4)]) {
    const hz = Math.min(14_500, sheet.hz * tension * octave * chance.about(42));
    const fall = samplesIn(sheet.grainMs * chance.about(35)) / octave + 2;
    const turn = (2 * Math.PI * hz) / sampleRate;
    const count = Math.min(out.length - start, Math.ceil(fall * 5));
    for (let i = 0; i < count; i++) {
      out[start + i]! += (loudness / octave) * Math.sin(turn * i) * Math.exp(-i / fall);
    }
  }
}

/** The breath of air that a sheet pushes before it. */
export function breath(
  lengthMs: number,
  hz: number,
  gainAt: (ms: number) => number,
  chance: Chance,
): Signal {
  const noise = silence(lengthMs).map(() => chance.normal());
  return shaped(highPassed(lowPassed(lowPassed(noise, hz), hz), hz / 4), gainAt);
}

/** A bump that rises and falls once around a moment. */
export function bump(ms: number, atMs: number, beforeMs: number, afterMs: number): number {
  const away = (ms - atMs) / (ms < atMs ? beforeMs : afterMs);
  return Math.exp(-2 * away * away);
}

/** Lifted from the pile: a whisper along the edge that tightens and lets go. */
export function paperRise(sheet: Sheet, chance: Chance): Signal {
  const topMs = chance.between(150, 175);
  const moment = (ms: number) => ({
    stir: 0.75 * bump(ms, topMs, 95, 60) + 0.35 * bump(ms, 30, 16, 30),
    tension: 0.75 + 0.75 * Math.min(1, ms / topMs),
  });
  return together(
    rustle(sheet, 330, moment, chance),
    breath(330, 700, (ms) => 0.9 * sheet.air * bump(ms, topMs, 90, 70), chance),
  );
}

/** Turned over: the corner is caught, the sheet bends across and falls flat. */
export function paperFlip(sheet: Sheet, chance: Chance): Signal {
  const bendMs = chance.between(95, 120);
  const flatMs = bendMs + chance.between(85, 110);
  const moment = (ms: number) => ({
    stir:
      0.5 * bump(ms, 14, 9, 18) + 0.85 * bump(ms, bendMs, 42, 44) + 0.7 * bump(ms, flatMs, 7, 24),
    tension: 0.85 + 0.5 * bump(ms, bendMs, 50, 50),
  });
  const pat = ringing(
    modesOf([210, 46, 0], [385, 34, -3], [720, 20, -8]),
    forceOf([{ atMs: flatMs, strength: 0.8 * sheet.air + 0.1, contactMs: 2 }], 360, chance, 0.3),
  );
  return together(
    rustle(sheet, 360, moment, chance),
    breath(360, 900, (ms) => 1.6 * sheet.air * bump(ms, bendMs + 20, 60, 60), chance),
    pat,
  );
}

/** A thumb runs over the edges of a stack: one flick after the other, quicker towards the end. */
export function paperShuffle(sheet: Sheet, chance: Chance): Signal {
  const flicks: { atMs: number; strength: number; tension: number }[] = [];
  let atMs = 6;
  let gapMs = chance.between(25, 29);
  for (let i = 0; i < 12; i++) {
    flicks.push({ atMs, strength: chance.between(0.5, 1), tension: chance.between(0.8, 1.35) });
    atMs += gapMs * chance.about(10);
    gapMs *= 0.9;
  }
  const moment = (ms: number) => {
    const flick = flicks.findLast((one) => one.atMs <= ms + 2);
    if (!flick) return { stir: 0 };
    const snap = flick.strength * bump(ms, flick.atMs, 1, 6);
    return { stir: 0.08 + 0.92 * snap, tension: flick.tension };
  };
  const dense = { ...sheet, grainsPerSecond: sheet.grainsPerSecond * 3 };
  return shaped(rustle(dense, atMs + 40, moment, chance), (ms) => bump(ms, atMs * 0.6, 150, 90));
}

/** Let go: the sheet slides down, slower and softer, and comes to lie. */
export function paperSink(sheet: Sheet, chance: Chance): Signal {
  const lengthMs = 520;
  const restMs = chance.between(300, 330);
  const moment = (ms: number) => ({
    stir: 0.85 * bump(ms, 70, 40, 130) + 0.55 * bump(ms, restMs, 12, 55),
    tension: 1.15 - 0.5 * Math.min(1, ms / restMs),
  });
  const rest = ringing(
    modesOf([165, 62, 0], [310, 44, -3], [560, 26, -8]),
    forceOf([{ atMs: restMs, strength: 2.2, contactMs: 4 }], lengthMs, chance, 0.2),
  );
  return together(
    rustle(sheet, lengthMs, moment, chance),
    breath(lengthMs, 620, (ms) => 2.2 * sheet.air * bump(ms, restMs - 60, 110, 50), chance),
    rest,
  );
}
