/*
 * Measures how loud a sound is, as one number. The signal passes two weighting filters in a row,
 * is squared into power, and a window slides over that power to find its loudest stretch. The
 * result depends on the signal alone.
 */
import { filtered, type Signal, sampleRate, samplesIn } from './signal.ts';

const windowMs = 400;

/** The two filters of ITU-R BS.1770, worked out for our sample rate. */
function weighted(signal: Signal): Signal {
  const shelfTan = Math.tan((Math.PI * 1681.974450955533) / sampleRate);
  const shelfQ = 0.7071752369554196;
  const high = 10 ** (3.999843853973347 / 20);
  const middle = high ** 0.4996667741545416;
  const shelfA0 = 1 + shelfTan / shelfQ + shelfTan ** 2;
  const shelved = filtered(signal, {
    b: [
      (high + (middle * shelfTan) / shelfQ + shelfTan ** 2) / shelfA0,
      (2 * (shelfTan ** 2 - high)) / shelfA0,
      (high - (middle * shelfTan) / shelfQ + shelfTan ** 2) / shelfA0,
    ],
    a: [(2 * (shelfTan ** 2 - 1)) / shelfA0, (1 - shelfTan / shelfQ + shelfTan ** 2) / shelfA0],
  });
  const lowTan = Math.tan((Math.PI * 38.13547087602444) / sampleRate);
  const lowQ = 0.5003270373238773;
  const lowA0 = 1 + lowTan / lowQ + lowTan ** 2;
  return filtered(shelved, {
    b: [1, -2, 1],
    a: [(2 * (lowTan ** 2 - 1)) / lowA0, (1 - lowTan / lowQ + lowTan ** 2) / lowA0],
  });
}

/** The loudest 400 ms, in LUFS; a shorter sound is measured with the silence around it. */
export function loudnessOf(signal: Signal): number {
  const window = samplesIn(windowMs);
  const power = weighted(signal).map((value) => value * value);
  let sum = 0;
  let loudest = 0;
  for (let i = 0; i < power.length; i++) {
    sum += power[i]!;
    // Once the window is full, the oldest sample leaves as the newest enters, so the sum never
    // covers more than 400 ms.
    if (i >= window) sum -= power[i - window]!;
    loudest = Math.max(loudest, sum);
  }
  // Divides by the whole window even if the sound is shorter: 100 ms of steady power reads about 6
  // dB below 400 ms of it. Pure silence gives -Infinity.
  return -0.691 + 10 * Math.log10(loudest / window);
}
