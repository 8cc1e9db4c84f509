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
import { bump } from './paper.ts';

/**
 * A bubble of air under water rings like a bell of one tone; as it nears the surface the tone
 * rises. Small bubbles sing high and short.
 */
function addBubble(out: Signal, atMs: number, radiusMm: number, gain: number, rise: number): void {
  const hz = 3000 / radiusMm;
  const radius = radiusMm / 1000;
  const fallPerSecond = 0.13 / radius + 0.0072 * radius ** -1.5;
  const start = samplesIn(atMs);
  const count = Math.min(out.length - start, Math.ceil((7 / fallPerSecond) * sampleRate));
  let turn = 0;
  for (let i = 0; i < count; i++) {
    const seconds = i / sampleRate;
    turn += (2 * Math.PI * hz * (1 + rise * fallPerSecond * seconds)) / sampleRate;
    const attack = 1 - Math.exp(-seconds * hz);
    out[start + i]! += gain * attack * Math.sin(turn) * Math.exp(-fallPerSecond * seconds);
  }
}

/** A drop falls into a basin: a tap on the surface, then the bubble it has drawn under. */
export function waterDrop(chance: Chance): Signal {
  const lengthMs = 330;
  const out = silence(lengthMs);
  const radiusMm = chance.between(2.9, 3.4);
  addBubble(out, 22, radiusMm, 1, 0.16);
  addBubble(out, chance.between(74, 96), radiusMm * 0.62, 0.34, 0.2);
  addBubble(out, chance.between(120, 150), radiusMm * 0.45, 0.12, 0.22);
  const tap = ringing(
    modesOf([1500, 8, 0], [3800, 5, -3], [7000, 4, -7]),
    forceOf([{ atMs: 2, strength: 0.16, contactMs: 0.4 }], lengthMs, chance, 0.8),
  );
  const basin = ringing(modesOf([415, 190, 0], [1130, 120, -5]), out).map((value) => value * 0.004);
  return together(out, tap, basin);
}

/** A brush is swished through the water: a crowd of bubbles in two strokes, and some that follow. */
export function waterRinse(chance: Chance): Signal {
  const lengthMs = 760;
  const out = silence(lengthMs);
  const backMs = chance.between(270, 310);
  const stir = (ms: number) =>
    bump(ms, 110, 70, 110) + 0.85 * bump(ms, backMs + 60, 80, 130) + 0.1 * bump(ms, 520, 150, 130);
  for (let ms = 4; ms < lengthMs - 40; ms += 0.5) {
    if (chance.next() > 0.2 * stir(ms)) continue;
    const radiusMm = 0.75 * (1 - chance.next()) ** -0.55;
    const gain = 0.28 * Math.min(1.6, radiusMm / 1.6) * chance.about(45) * (0.35 + 0.65 * stir(ms));
    addBubble(out, ms, Math.min(radiusMm, 5.2), gain, chance.between(0.03, 0.2));
  }
  const noise = silence(lengthMs).map(() => chance.normal());
  const flow = shaped(highPassed(lowPassed(noise, 2400), 500), (ms) => 0.035 * stir(ms));
  return together(out, flow);
}
