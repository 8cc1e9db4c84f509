/*
 * Checks the curves, the springs and `AnimatedValue` without a browser's clock.
 * `requestAnimationFrame` is replaced by a list, and `playFrames` calls what has gathered there
 * with a time that moves on by 16 ms a frame.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { AnimatedValue } from './animated-value.ts';
import { cubic, linear } from './curves.ts';
import { springSimulationFor } from './spring.ts';

const frameMs = 16;
let nowMs = 1000;
let waiting: FrameRequestCallback[] = [];

function playFrames(durationMs: number): void {
  for (let passed = 0; passed < durationMs; passed += frameMs) {
    nowMs += frameMs;
    // The list is swapped before the calls, since a running frame asks for the next one. Otherwise
    // that request would be served within the same frame, and the loop wouldn't end while
    // something moves.
    const callbacks = waiting;
    waiting = [];
    for (const callback of callbacks) callback(nowMs);
  }
}

beforeEach(() => {
  waiting = [];
  // `push` returns the new length, which is never 0, so the frame loop takes it for a pending
  // request. The loop's own state outlives the reset of `waiting`: a test has to play its motion
  // to the end, or the next one gets no frames.
  vi.stubGlobal('requestAnimationFrame', (callback: FrameRequestCallback) =>
    waiting.push(callback),
  );
});
afterEach(() => vi.unstubAllGlobals());

describe('curves', () => {
  it.each([
    [cubic(0.25, 0.1, 0.25, 1), 0.5, 0.8024],
    [cubic(0.25, 0.1, 0.25, 1), 0.25, 0.4085],
    [cubic(0.42, 0, 0.58, 1), 0.5, 0.5],
  ])('%# goes where CSS goes', (curve, share, expected) => {
    expect(curve(share)).toBeCloseTo(expected, 2);
    expect([curve(0), curve(1)]).toEqual([0, 1]);
  });
});

describe('spring', () => {
  // One spring for each branch of the solution: the discriminants are 36 - 380, 400 - 400 and 1600
  // - 600.
  it.each([
    ['springy', { mass: 1, stiffness: 380, damping: 12 }],
    ['critical', { mass: 1, stiffness: 400, damping: 40 }],
    ['heavy', { mass: 1, stiffness: 600, damping: 80 }],
  ])('%s: starts with its place and speed and ends on its end', (_, spring) => {
    const simulation = springSimulationFor(spring, 10, 100, -300);
    expect(simulation.at(0)).toEqual({ value: expect.closeTo(10), velocity: expect.closeTo(-300) });
    const step = 1e-5;
    // The slope of the place, measured around 0.1 s, must match the velocity that the formula
    // gives.
    const slope = (simulation.at(0.1 + step).value - simulation.at(0.1 - step).value) / (2 * step);
    expect(simulation.at(0.1).velocity).toBeCloseTo(slope, 0);
    expect(simulation.isDone(3)).toBe(true);
    expect(simulation.at(3).value).toBe(100);
  });
});

describe('AnimatedValue', () => {
  it('runs to its target and rests', async () => {
    const value = new AnimatedValue();
    const arrival = value.animateTo(10, { durationMs: 160, curve: linear });
    playFrames(96);
    // The first of the six frames only sets the start, so 80 of 160 ms have passed and the value
    // is 5. One unit in 16 ms makes 62.5 a second.
    expect(value.value).toBeGreaterThan(4);
    expect(value.velocity).toBeCloseTo(62.5, 0);
    playFrames(160);
    expect([value.value, value.isAnimating, waiting.length]).toEqual([10, false, 0]);
    await expect(arrival).resolves.toBe(true);
  });

  it('goes on from where it is, at its speed, when a spring takes over', async () => {
    const value = new AnimatedValue();
    const first = value.animateTo(1000, { durationMs: 400, curve: linear });
    playFrames(200);
    const { value: place, velocity } = value;
    value.springTo(0);
    playFrames(32);
    // Although the spring pulls back to 0, the speed it took over carries it a little further
    // first; from rest it would turn at once.
    expect(value.value).toBeGreaterThan(place);
    expect(value.value - place).toBeLessThan((velocity * frameMs * 2) / 1000);
    await expect(first).resolves.toBe(false);
    playFrames(2000);
    expect(value.value).toBe(0);
  });

  it('jumps at once without a duration', async () => {
    const value = new AnimatedValue({ value: 3 });
    await expect(value.animateTo(5, { durationMs: 0 })).resolves.toBe(true);
    await expect(value.springTo(7, { instant: true })).resolves.toBe(true);
    expect([value.value, waiting.length]).toEqual([7, 0]);
  });
});
