import { loudnessOf } from './loudness.ts';
import { fromDb, highPassed, peakOf, type Signal, samplesIn, scaled, silence } from './signal.ts';

const ceiling = fromDb(-1.2);
/** What lies this far below the peak can't be heard at the end of a sound. */
const inaudibleDb = -54;

/** Without the inaudible tail; the last stretch fades, so that the end is silence and no click. */
function trimmed(signal: Signal): Signal {
  const floor = peakOf(signal) * fromDb(inaudibleDb);
  let end = signal.length;
  while (end > 0 && Math.abs(signal[end - 1]!) < floor) end--;
  const fade = Math.min(samplesIn(60), Math.floor(end / 4));
  const edge = silence(0.5).length;
  const out = new Float64Array(edge + end + edge);
  for (let i = 0; i < end; i++) {
    const left = Math.min(1, (end - i) / fade);
    out[edge + i] = signal[i]! * Math.sin((Math.PI / 2) * left) ** 2;
  }
  return out;
}

/** Bends what passes the ceiling back under it, the way a loud sound rounds off in the air. */
function rounded(signal: Signal): Signal {
  const knee = ceiling * 0.6;
  return signal.map((value) => {
    const over = Math.abs(value) - knee;
    if (over <= 0) return value;
    const room = ceiling - knee;
    return Math.sign(value) * (knee + room * Math.tanh(over / room));
  });
}

/** Trimmed, and at the wanted loudness (ITU-R BS.1770). */
export function mastered(raw: Signal, loudnessDb: number): Signal {
  const signal = trimmed(highPassed(raw, 45));
  let out = signal;
  let gain = 1;
  for (let round = 0; round < 12; round++) {
    gain *= fromDb(loudnessDb - loudnessOf(out));
    const loud = scaled(signal, gain);
    out = peakOf(loud) > ceiling ? rounded(loud) : loud;
  }
  return out;
}
