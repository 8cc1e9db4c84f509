import { Chance } from './chance.ts';
import { type Signal, sampleRate, samplesIn, silence } from './signal.ts';

/** One way in which a body swings: a pitch, how long it takes to fall by 60 dB, how loud it is. */
export interface Mode {
  readonly hz: number;
  readonly fallMs: number;
  readonly gain: number;
}

export interface Hit {
  readonly atMs: number;
  readonly strength: number;
  /** How long the two bodies touch: short is bright, long is dull. */
  readonly contactMs: number;
}

/** The force of each hit over time: a rounded pulse, roughened by the grain of the surfaces. */
export function forceOf(
  hits: readonly Hit[],
  lengthMs: number,
  chance: Chance,
  roughness = 0,
): Signal {
  const force = silence(lengthMs);
  for (const { atMs, strength, contactMs } of hits) {
    const start = samplesIn(atMs);
    const count = Math.max(2, samplesIn(contactMs));
    // A hit gives the same push however long it takes.
    const height = (strength * 8) / count;
    for (let i = 1; i < count && start + i < force.length; i++) {
      const rough = 1 + roughness * chance.normal();
      force[start + i]! += height * Math.sin((Math.PI * i) / count) ** 1.5 * rough;
    }
  }
  return force;
}

/**
 * What a body of these modes sounds like under a force. `grip` tells how much faster it dies away
 * at a moment than when it swings freely, as under a hand or on a tray.
 */
export function ringing(
  modes: readonly Mode[],
  force: Signal,
  grip: (ms: number) => number = () => 1,
): Signal {
  const out = new Float64Array(force.length);
  // Air takes up quick swings better than slow ones.
  const radiated = (hz: number) => (hz / 1000) ** 0.8;
  const grips = out.map((_, i) => grip((i * 1000) / sampleRate));
  for (const { hz, fallMs, gain } of modes) {
    if (hz >= sampleRate / 2) continue;
    const cos = Math.cos((2 * Math.PI * hz) / sampleRate);
    const sin = Math.sin((2 * Math.PI * hz) / sampleRate);
    const fallPerSample = Math.log(1000) / samplesIn(fallMs);
    const level = gain * radiated(hz);
    let re = 0;
    let im = 0;
    let lastGrip = Number.NaN;
    let keep = 1;
    for (let i = 0; i < force.length; i++) {
      if (grips[i] !== lastGrip) {
        lastGrip = grips[i]!;
        keep = Math.exp(-fallPerSample * lastGrip);
      }
      const turned = (re * cos - im * sin) * keep + force[i]!;
      im = (re * sin + im * cos) * keep;
      re = turned;
      out[i]! += im * level;
    }
  }
  return out;
}

/** The same body struck at another spot: other loudness among its modes, hardly another pitch. */
export function struckElsewhere(modes: readonly Mode[], chance: Chance, percent = 18): Mode[] {
  const pitch = chance.about(0.4);
  return modes.map((mode) => ({
    hz: mode.hz * pitch,
    fallMs: mode.fallMs * chance.about(6),
    gain: mode.gain * chance.about(percent),
  }));
}

/** How a bell is struck: a hard tip near the rim wakes the high modes, a soft one the low. */
interface Stroke {
  /** How long the tip touches, as a share of the usual. */
  readonly contact: number;
  readonly dbPerOctave: number;
}

const usual: Stroke = { contact: 1, dbPerOctave: 0 };
const soft: Stroke = { contact: 1.9, dbPerOctave: -2.4 };
const hard: Stroke = { contact: 0.55, dbPerOctave: 2 };

/** The first sample of a pair is struck softly, the second hard. */
export const strokeOf = (sampleName: string): Stroke =>
  ({ A: soft, B: hard, 1: soft, 2: hard })[sampleName] ?? usual;

export function struckBy({ dbPerOctave }: Stroke, modes: readonly Mode[]): Mode[] {
  const octavesUp = (hz: number) => Math.log2(hz / modes[0]!.hz);
  return modes.map((mode) => ({
    ...mode,
    gain: mode.gain * 10 ** ((dbPerOctave * octavesUp(mode.hz)) / 20),
  }));
}

export function transposed(modes: readonly Mode[], factor: number): Mode[] {
  return modes.map((mode) => ({ ...mode, hz: mode.hz * factor }));
}

/** Rows of pitch in Hz, fall in ms and loudness in dB. */
export function modesOf(...rows: readonly (readonly [number, number, number])[]): Mode[] {
  return rows.map(([hz, fallMs, db]) => ({ hz, fallMs, gain: 10 ** (db / 20) }));
}

/**
 * A real body has countless faint modes between its main ones; without them it sounds like a bar of
 * a toy xylophone. They belong to the body, so their seed is its name and not the stroke.
 */
export function bodyOf(
  name: string,
  grainDb: number,
  ...rows: readonly (readonly [number, number, number])[]
): Mode[] {
  const modes = modesOf(...rows);
  const chance = new Chance(name);
  const count = 36;
  const lowHz = modes[0]!.hz * 0.85;
  const highHz = 12_500;
  const longestMs = Math.max(...modes.map((mode) => mode.fallMs));
  const faint = Array.from({ length: count }, (_, i) => {
    const hz = lowHz * (highHz / lowHz) ** ((i + chance.next()) / count);
    return {
      hz,
      fallMs: longestMs * (lowHz / hz) ** 0.6 * chance.about(25),
      gain: 10 ** (grainDb / 20) * (lowHz / hz) ** 0.25 * chance.about(50),
    };
  });
  return unaligned([...modes, ...faint], chance);
}

/**
 * Some modes first push the air, others draw it. If all began alike, every hit would open with a
 * spike that no real thing has.
 */
export function unaligned(modes: readonly Mode[], chance: Chance): Mode[] {
  return modes.map((mode) => ({ ...mode, gain: mode.gain * chance.sign() }));
}
