/*
 * Checks the arithmetic of gestures on plain numbers: where a panel with stops lies and settles,
 * which drags go sideways or turn a ring, and how fast a finger was. Every case with a panel
 * builds its own tracker, so none inherits the state of another.
 */
import { describe, expect, it } from 'vitest';
import { AnimatedValue } from '../motion/animated-value.ts';
import { DetentDragTracker, type DetentOffsets } from './detent-drag-tracker.ts';
import { horizontalDragRecognizer, turnsRing } from './drag-recognizers.ts';
import { velocityOf } from './track-drag.ts';

/**
 * Pixels of stops 0, 1 and 2. Smaller is higher up, so upward drags and speeds are negative.
 */
const offsets: DetentOffsets = [600, 400, 100];

const trackerAt = (value: number, allowed: readonly number[], places = offsets) =>
  new DetentDragTracker(new AnimatedValue({ value }), () => places, allowed);

describe('a panel with stops', () => {
  // Pulled down past the lowest stop, the panel lags behind: 100 pixels move it 24, while the
  // overshoot still counts all 100.
  it.each([
    [100, 24],
    [40, 14],
    [-200, -200],
  ])('dragged %i from its lowest stop moves %i', (drag, moved) => {
    const tracker = trackerAt(0, [0, 1, 2]);
    tracker.begin();
    tracker.dragBy(drag / 2);
    tracker.dragBy(drag / 2);
    expect(tracker.currentOffset - 600).toBeCloseTo(moved);
    expect(tracker.overshootBeyondFirst).toBe(Math.max(0, drag));
  });

  // Values count in stops: 1 + 50 / 300 lies at 400 - 50 = 350 pixels, midway between 600 and 100,
  // and the tie goes to the lower stop.
  it.each([
    ['flung up from the middle', 1, [0, 1, 2], -900, 2],
    ['flung up from a hair below it', 0.9999995, [0, 1, 2], -900, 2],
    ['flung up on the way to it', 0.5, [0, 1, 2], -900, 1],
    ['flung down to where only one stop is', 2, [1], 900, 1],
    ['let go half way between two stops', 1 + 50 / 300, [0, 2], 0, 0],
    ['let go nearer to the upper one', 1.6, [0, 1, 2], 100, 2],
  ])('%s', (_, value, allowed, velocity, detent) => {
    const tracker = trackerAt(value, allowed);
    tracker.begin();
    expect(tracker.settle(velocity).detent).toBe(detent);
  });

  it('hands the speed on in stops per second', () => {
    // Stops 1 and 2 lie 300 pixels apart, so 600 upward make 2 per second.
    expect(trackerAt(1.5, [0, 1, 2]).settle(-600).velocity).toBe(2);
    // Stops 0 and 1 coincide, and without a distance the speed must be 0.
    expect(trackerAt(0.5, [0, 1, 2], [400, 400, 100]).settle(-600).velocity).toBe(0);
  });
});

describe('drags', () => {
  const start = { x: 200, y: 100, target: null as unknown as Element };

  it('are horizontal when they go more sideways', () => {
    const accept = horizontalDragRecognizer();
    expect([accept({ x: 5, y: 12 }, start), accept({ x: 12, y: 5 }, start)]).toEqual([false, true]);
  });

  // The start lies 100 pixels right of this centre, so vertical moves go round it, and a hub of
  // 101 covers the start.
  const centre = { x: 100, y: 100 };
  it.each([
    ['around the centre', { centre, hubRadius: 30 }, { x: 2, y: 20 }, true],
    ['away from it', { centre, hubRadius: 30 }, { x: 20, y: 2 }, false],
    ['away from it, on a free ring', { centre, hubRadius: 30, free: true }, { x: 20, y: 0 }, true],
    ['from within the hub', { centre, hubRadius: 101 }, { x: 0, y: 20 }, false],
  ])('%s', (_, ring, offset, turns) => expect(turnsRing(ring, start, offset)).toBe(turns));

  it('keeps a free ring from turning near its centre', () => {
    // Only 40 pixels from the start: outside the hub, yet too near for a free ring.
    const ring = { centre: { x: 160, y: 100 }, hubRadius: 30 };
    expect(turnsRing(ring, start, { x: 0, y: 20 })).toBe(true);
    expect(turnsRing({ ...ring, free: true }, start, { x: 0, y: 20 })).toBe(false);
  });

  it('flings nothing after a rest', () => {
    const samples = [0, 10, 20, 30].map((atMs) => ({ x: 0, y: atMs * 2, atMs }));
    // 60 pixels in 30 ms. By 200 the last sample is 170 ms old, past the window of 100.
    expect(velocityOf(samples, 35).y).toBeCloseTo(2000);
    expect(velocityOf(samples, 200).y).toBe(0);
  });
});
