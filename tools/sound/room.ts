import { Chance } from './chance.ts';
import { lowPassed, type Signal, samplesIn, together } from './signal.ts';

const lengthMs = 130;
const firstEchoMs = 5;
const echoesPerMs = 2;
const levelDb = -25;

/** Thin echoes from a desk and the walls of a small room, dying away. */
const echoes = (() => {
  const chance = new Chance('room');
  const count = (lengthMs - firstEchoMs) * echoesPerMs;
  const taps = Array.from({ length: count }, (_, i) => {
    const atMs = firstEchoMs + (i + chance.next()) / echoesPerMs;
    return { at: samplesIn(atMs), gain: chance.sign() * Math.exp((-4.6 * atMs) / lengthMs) };
  });
  const energy = taps.reduce((sum, { gain }) => sum + gain * gain, 0);
  const level = 10 ** (levelDb / 20) / Math.sqrt(energy);
  return taps.map(({ at, gain }) => ({ at, gain: gain * level }));
})();

/** A sound as it is heard near by in a quiet room, and not in empty space. */
export function inRoom(signal: Signal): Signal {
  const dull = lowPassed(signal, 4200);
  const answer = new Float64Array(signal.length + samplesIn(lengthMs + 1));
  for (const { at, gain } of echoes) {
    for (let i = 0; i < dull.length; i++) answer[at + i]! += dull[i]! * gain;
  }
  return together(signal, answer);
}
