/** Mono sound as samples between -1 and 1. */
export type Signal = Float64Array;

/**
 * Pitches from half of this upwards, 16 000 Hz, can't be held; `ringing` leaves such modes out.
 */
export const sampleRate = 32_000;

export function samplesIn(ms: number): number {
  // There are 32 samples in a millisecond, so 0.58 ms is 18.56 and becomes 19.
  return Math.round((ms * sampleRate) / 1000);
}

export function silence(ms: number): Signal {
  return new Float64Array(samplesIn(ms));
}

export function fromDb(db: number): number {
  return 10 ** (db / 20);
}

/**
 * A ratio of 0 gives -Infinity.
 */
export function toDb(ratio: number): number {
  return 20 * Math.log10(ratio);
}

export function peakOf(signal: Signal): number {
  return signal.reduce((peak, value) => Math.max(peak, Math.abs(value)), 0);
}

/** Adds a sound to another from a moment on; what would pass its end is lost. */
function mixInto(target: Signal, source: Signal, atMs = 0, gain = 1): Signal {
  const start = samplesIn(atMs);
  // Negative if the start lies past the end of the target; the loop then doesn't run.
  const count = Math.min(source.length, target.length - start);
  for (let i = 0; i < count; i++) target[start + i]! += source[i]! * gain;
  return target;
}

/** Both sounds at once, as long as the longer one. */
export function together(...parts: readonly Signal[]): Signal {
  // Needs at least one part, as the maximum of nothing is no valid length. The parts stay
  // unchanged, and their sum isn't limited, so it may pass 1.
  const all = new Float64Array(Math.max(...parts.map((part) => part.length)));
  for (const part of parts) mixInto(all, part);
  return all;
}

/** Changes the loudness along the way: `gainAt` receives milliseconds. */
export function shaped(signal: Signal, gainAt: (ms: number) => number): Signal {
  return signal.map((value, i) => value * gainAt((i * 1000) / sampleRate));
}

export function scaled(signal: Signal, gain: number): Signal {
  return signal.map((value) => value * gain);
}

/**
 * Both sets are already divided by a0, and `a` holds just the two feedback terms, which `filtered`
 * subtracts.
 */
interface Biquad {
  readonly b: readonly [number, number, number];
  readonly a: readonly [number, number];
}

export function filtered(signal: Signal, { b, a }: Biquad): Signal {
  const out = new Float64Array(signal.length);
  // The memory starts empty on each call, so a sound has to be filtered whole and not in pieces.
  let x1 = 0;
  let x2 = 0;
  let y1 = 0;
  let y2 = 0;
  for (let i = 0; i < signal.length; i++) {
    const x = signal[i]!;
    const y = b[0] * x + b[1] * x1 + b[2] * x2 - a[0] * y1 - a[1] * y2;
    // The older value moves on first; the other way round, `x2` would receive the new sample.
    x2 = x1;
    x1 = x;
    y2 = y1;
    y1 = y;
    out[i] = y;
  }
  return out;
}

function pass(signal: Signal, hz: number, quality: number, high: boolean): Signal {
  const omega = (2 * Math.PI * hz) / sampleRate;
  const alpha = Math.sin(omega) / (2 * quality);
  const cos = Math.cos(omega);
  const a0 = 1 + alpha;
  // Scales the low-pass to a gain of exactly 1 at 0 Hz. In the high-pass the three weights, edge ×
  // (1 - 2 + 1), cancel there.
  const edge = (high ? 1 + cos : 1 - cos) / 2 / a0;
  return filtered(signal, {
    b: [edge, (high ? -2 : 2) * edge, edge],
    a: [(-2 * cos) / a0, (1 - alpha) / a0],
  });
}

export function lowPassed(signal: Signal, hz: number, quality = Math.SQRT1_2): Signal {
  return pass(signal, hz, quality, false);
}

export function highPassed(signal: Signal, hz: number, quality = Math.SQRT1_2): Signal {
  return pass(signal, hz, quality, true);
}
