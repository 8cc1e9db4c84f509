/*
 * Tests the turning of rings without a browser: dragging, flinging, choosing, ticking, and the
 * link between places and angles. The controller and the choice are real, but time is not, since
 * frames pass when a test calls `step`. `termRing` joins both to two lists, one of reports and one
 * of sound cues, and offers `play` for time that passes and `drag` for a whole gesture. The later
 * groups call the pure functions directly and compare numbers.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { Point } from '#ui/gestures/track-drag.ts';
import { hexagramAtPlace, hexagramCircleAngle, placeOfHexagram } from './hexagram-circle.ts';
import { RingChoice } from './ring-choice.ts';
import { RingController } from './ring-controller.ts';
import { ringFling, slotIndexAt } from './ring-motion.ts';
import {
  angleForPlace,
  hexagramPlaces,
  pairPlaces,
  placeAtTop,
  termPlaces,
} from './ring-places.ts';
import { eclipticRing, natalRing } from './ring-spec.ts';
import type { RingMotionTuning } from './ring-touch.ts';
import { TickPacer } from './tick-pacer.ts';

const frameMs = 16;

/**
 * Points are relative to the centre with y pointing down, so 0 degrees is 0, -100 and 90 degrees
 * is 100, 0.
 */
const at = (degrees: number): Point => ({
  x: 100 * Math.sin((degrees * Math.PI) / 180),
  y: -100 * Math.cos((degrees * Math.PI) / 180),
});

function cuesHeard() {
  const heard: string[] = [];
  const cues = {
    tick: () => heard.push('tick'),
    pulse: () => heard.push('pulse'),
    settle: () => heard.push('knock'),
  };
  return { heard, cues };
}

// The stub takes the callback and does not call it, so no frame runs behind a test's back.
beforeEach(() => vi.stubGlobal('requestAnimationFrame', () => 1));
afterEach(() => vi.unstubAllGlobals());

/** A ring of terms with 春分 at its top, and all that it tells. */
function termRing(tuning: RingMotionTuning = 'full') {
  const { heard, cues } = cuesHeard();
  const ring = new RingController(eclipticRing, { angle: 0, cues, tuning });
  const choice = new RingChoice(ring, termPlaces, 3);
  const told: string[] = [];
  choice.reports = {
    onChoice: (place) => told.push(`chosen ${place}`),
    onInteraction: (active, place) => told.push(`${active ? 'turned from' : 'rests on'} ${place}`),
  };
  // Rounds up to whole frames: 500 ms become 32 steps, or 512 ms.
  const play = (ms: number) => {
    for (let passed = 0; passed < ms; passed += frameMs) ring.step(frameMs / 1000);
  };
  // Follows the order of a real gesture: press, take the ring from whatever turns it, begin, move
  // and step frame by frame, end the drag, lift the finger. A drag of 96 ms has six moves.
  const drag = (from: number, to: number, ms: number) => {
    ring.press(at(from), { onBand: true });
    choice.takeOver();
    ring.beginDrag(at(from), 0);
    for (let passed = frameMs; passed <= ms; passed += frameMs) {
      ring.dragTo(at(from + ((to - from) * passed) / ms), passed);
      ring.step(frameMs / 1000);
    }
    ring.endDrag(ms);
    ring.release();
  };
  return { ring, choice, told, heard, play, drag };
}

describe('a ring under a finger', () => {
  it('turns across the top of the screen and rests on the next term', () => {
    const { ring, told, heard, play, drag } = termRing();
    // 367 is the same point as 7, so the angle jumps from 360 to 0 on the way. The ring must have
    // turned by 15 and not by -345.
    drag(352, 367, 4000);
    expect(ring.angle).toBeCloseTo(15, 0);
    play(1500);
    expect(ring.angle).toBe(15);
    expect(told).toEqual(['turned from 3', 'chosen 2', 'rests on 2']);
    expect(heard.at(-1)).toBe('knock');
    // A step that returns false says that nothing is left to move.
    expect(ring.step(frameMs / 1000)).toBe(false);
  });

  it('runs on when it is flung, and a touch stops it', () => {
    const { ring, told, play, drag } = termRing();
    // 60 degrees in 96 ms is 625 degrees a second, and the ring then runs at least as far again by
    // itself.
    drag(0, 60, 96);
    play(200);
    const before = ring.angle;
    expect(before).toBeGreaterThan(120);
    ring.press(at(0), { onBand: true });
    play(200);
    expect(ring.angle).toBe(before);
    ring.release();
    play(1000);
    // Slots are 5 degrees apart, so the nearest one is at most 2.5 away.
    expect(Math.abs(ring.angle - before)).toBeLessThanOrEqual(2.5);
    expect(told.at(-1)).toMatch(/^rests on/);
  });

  it('does nothing but follow it for who wants less motion', () => {
    const { ring, play, drag } = termRing('reduced');
    drag(0, 57, 96);
    // Even before time passes the ring is on a slot: 57 is nearer to 55 than to 60.
    expect(ring.angle).toBe(55);
    expect([ring.tiltDegrees, ring.layerScale('band'), ring.layerAngle('label')]).toEqual([
      0, 1, 55,
    ]);
    play(500);
    expect(ring.angle).toBe(55);
  });
});

describe('a ring that turns by itself', () => {
  it('reports its goal alone, and the arrival as rest', () => {
    const { ring, choice, told, play } = termRing();
    choice.pick(21);
    // The choice is told at once, before the ring has moved, and the terms it passes later are
    // not.
    expect(told).toEqual(['chosen 21']);
    play(500);
    expect(told).toEqual(['chosen 21', 'rests on 21']);
    // From 3 down to 21 across the start are six terms of 15 degrees, shorter than the 18 the
    // other way.
    expect(ring.angle).toBe(90);
  });

  it('goes on after a short touch, and forgets its goal after a long one', () => {
    for (const [resumes, place] of [
      [true, 9],
      [false, 4],
    ] as const) {
      const { ring, choice, play } = termRing();
      choice.selectRingIndex(9);
      play(60);
      ring.press(at(90), { onBand: true });
      ring.release();
      if (resumes) choice.resume();
      else choice.giveUp();
      play(1500);
      expect(choice.place === place).toBe(resumes);
    }
  });
});

describe('a fling', () => {
  // From 12 the nearest slot is 10, where the slow fling ends. The faster ones must go at least
  // 2.5 degrees: forwards past 14.5 to 15, backwards past 9.5, which rules out 10 and leaves 5.
  it.each([
    ['slow, goes to the nearest slot', 33, 12, 10],
    ['just fast enough, goes half a slot or more', 35, 12, 15],
    ['backwards', -35, 12, 5],
  ])('%s', (_, speed, from, target) => {
    const fling = ringFling(eclipticRing, from, speed);
    expect(fling.at(0).value).toBeCloseTo(from);
    expect(fling.at(10)).toEqual({ value: target, velocity: 0 });
  });

  it('slips past its place without a jerk, and no speed is faster than the fastest', () => {
    const fling = ringFling(eclipticRing, 0, 400);
    const way = Array.from({ length: 3000 }, (_, ms) => fling.at(ms / 1000).value);
    const target = way.at(-1)!;
    // It overshoots by 1.5 degrees, three tenths of a slot, before coming back.
    expect(Math.max(...way) - target).toBeCloseTo(1.5, 1);
    const steps = way.slice(1).map((value, index) => Math.abs(value - way[index]!));
    // Samples are 1 ms apart and 400 degrees a second is 0.4 per sample, so a larger step would be
    // a jerk.
    expect(Math.max(...steps)).toBeLessThan(0.41);
    // Speeds of 5000 and 700 end alike, which shows the upper limit.
    expect(ringFling(natalRing, 0, 5000).at(9)).toEqual(ringFling(natalRing, 0, 700).at(9));
  });
});

it('leaves ticks out that would run together', () => {
  const { heard, cues } = cuesHeard();
  const pacer = new TickPacer(5, cues);
  for (let slot = 0; slot < 12; slot++) pacer.passed(1, 150);
  const ticks = heard.filter((cue) => cue === 'tick');
  // Twelve slots passed at this speed give one tick for every two.
  expect(ticks).toHaveLength(6);
});

describe('the places of a ring', () => {
  it('has 履 to the left of 泰, and 大畜 to its right', () => {
    const place = placeOfHexagram(11);
    expect([place - 1, place, place + 1].map(hexagramAtPlace)).toEqual([10, 11, 26]);
    // A slot is 5.625 degrees wide and the first lies half of that from the top, so top and bottom
    // fall between two hexagrams.
    expect([1, 44, 2, 24].map(hexagramCircleAngle)).toEqual([357.1875, 2.8125, 177.1875, 182.8125]);
  });

  it.each([termPlaces, hexagramPlaces, pairPlaces])(
    '%# comes to the top the shorter way',
    (ring) => {
      for (let place = 0; place < ring.count; place++) {
        // 725 is two full turns and 5 degrees: the answer must stay near it and not fall back into
        // the first turn.
        const angle = angleForPlace(ring, place, 725);
        expect(Math.abs(angle - 725)).toBeLessThanOrEqual(180);
        expect(placeAtTop(ring, angle)).toBe(place);
        expect(slotIndexAt(ring.spec, angle)).toBeCloseTo(
          (angle - ring.spec.offset) / (360 / ring.spec.slots),
        );
      }
    },
  );
});
