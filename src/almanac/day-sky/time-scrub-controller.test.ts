/*
 * Drives the scrub controller through whole movements and checks where the sky stands, what is
 * heard and when it rests. Time passes only by hand: a stub collects frame requests, and
 * `playFrames` hands them a counted-up time. Each test builds its own sky with `skyOn`, whose cues
 * write into `heard` instead of sounding, then alternates between calls on the controller and
 * played frames.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { dayNumberOf } from '#calendar/gregorian.ts';
import { firstDayNumber, lastDayNumber } from '#calendar/lunar-date.ts';
import { positionOf } from './scrub-range.ts';
import { TimeScrubController } from './time-scrub-controller.ts';

const frameMs = 16;
let frameTime = 1000;
let waiting: FrameRequestCallback[] = [];

/**
 * Rounds up to whole frames of 16 ms, which stay below the controller's 50 ms limit for one frame.
 * A movement's first frame counts as 0 ms, so 176 ms are 11 frames but move it by 160.
 */
function playFrames(durationMs: number): void {
  for (let passed = 0; passed < durationMs; passed += frameMs) {
    frameTime += frameMs;
    const callbacks = waiting;
    // Emptied before the calls, so that what a callback requests waits for the next frame.
    waiting = [];
    for (const callback of callbacks) callback(frameTime);
  }
}

beforeEach(() => {
  waiting = [];
  vi.stubGlobal('requestAnimationFrame', (callback: FrameRequestCallback) =>
    waiting.push(callback),
  );
});
afterEach(() => vi.unstubAllGlobals());

const today = dayNumberOf({ year: 2026, month: 3, day: 20 });

function skyOn(dayNumber: number, { nowHour = 15 } = {}) {
  const heard: string[] = [];
  // An object, so that a test can shift the present after the controller was built.
  const clock = { now: positionOf(today, nowHour * 60) };
  const scrub = new TimeScrubController({
    dayNumber,
    now: () => clock.now,
    openingMinute: () => 18 * 60,
    cues: {
      doubleHour: () => heard.push('hour'),
      dayTurn: () => heard.push('day'),
      dayHop: () => heard.push('hop'),
      settle: () => heard.push('settle'),
    },
  });
  // Days from today, and the hour rounded to whole minutes.
  const shows = () => [scrub.dayNumber.value - today, Math.round(scrub.minute) / 60];
  return { scrub, heard, clock, shows };
}

describe('the way to another day', () => {
  it('leads through the night', () => {
    const { scrub, heard, shows } = skyOn(today + 5);
    scrub.stepDay(1);
    playFrames(176);
    expect(shows()).toEqual([5, expect.closeTo(20, 0)]);
    playFrames(160);
    expect(shows()).toEqual([6, expect.closeTo(4, 0)]);
    playFrames(176);
    expect(shows()).toEqual([6, 18]);
    expect(heard).toEqual(['day', 'settle']);
    expect(scrub.atRest.value).toBe(true);
  });

  it('counts every tap, also back again', () => {
    const { scrub, shows } = skyOn(today + 5);
    // Each tap adds to the target under way, not to the day on show: 5 + 1 + 1 + 1 - 1 = 7.
    for (const delta of [1, 1, 1, -1]) {
      scrub.stepDay(delta);
      playFrames(100);
    }
    playFrames(1500);
    expect(shows()).toEqual([7, 18]);
  });

  it('takes a second to now from far away, and passes each day from near', () => {
    const far = skyOn(today - 21);
    // From 8 days on it takes three strides, 160 + 2 * 240 + 2 * 160 = 960 ms; 7 days are still
    // passed one by one.
    far.scrub.goToNow();
    playFrames(992);
    expect(far.shows()).toEqual([0, 15]);
    expect(far.heard.filter((cue) => cue === 'hop')).toHaveLength(3);

    const near = skyOn(today - 7);
    near.scrub.goToNow();
    playFrames(2100);
    expect(near.heard.filter((cue) => cue === 'hop')).toHaveLength(7);
  });

  it.each([
    [firstDayNumber, -1],
    [lastDayNumber, 1],
  ])('gives a little where there is none: %i', (dayNumber, direction) => {
    const { scrub, heard } = skyOn(dayNumber);
    const { position } = scrub;
    scrub.stepDay(direction);
    playFrames(120);
    expect((scrub.position - position) * direction).toBeGreaterThan(10);
    playFrames(300);
    expect([scrub.position, scrub.dayNumber.value, heard]).toEqual([position, dayNumber, []]);
  });
});

describe('a finger on the sky', () => {
  it('pushes it a day with the width of the strip, flings it and catches it', () => {
    const { scrub, shows } = skyOn(today + 5);
    scrub.beginDrag();
    // 13 * 30 = 390 pixels, the default strip width, so exactly 1440 minutes.
    for (let moved = 0; moved < 13; moved++) scrub.dragBy(30);
    expect(shows()).toEqual([6, 18]);
    scrub.endDrag(1200);
    playFrames(400);
    scrub.catch();
    const held = scrub.position;
    playFrames(400);
    expect(scrub.position).toBe(held);
    scrub.endDrag();
    expect(scrub.atRest.value).toBe(true);
  });

  it('can’t push it beyond the first day, and doesn’t lose it on its way back', () => {
    const { scrub } = skyOn(firstDayNumber);
    scrub.beginDrag();
    scrub.dragBy(-390);
    // The finger is at 1080 - 1440 = -360 minutes, and 0.35 of what lies beyond the end is shown.
    expect(scrub.position).toBeCloseTo(-0.35 * 360);
    scrub.endDrag();
    playFrames(48);
    const onItsWay = scrub.position;
    scrub.catch();
    // Moves nothing, but computes the position anew from the finger's, which would jump if
    // `beginDrag` didn't undo the pull of the end.
    scrub.dragBy(0);
    expect(scrub.position).toBeCloseTo(onItsWay);
    scrub.endDrag();
    playFrames(1500);
    expect(scrub.position).toBe(0);
  });

  it('lets today’s sky go back to now', () => {
    const { scrub, shows } = skyOn(today);
    scrub.dragBy(60);
    // On today the speed is ignored and the sky springs back to now.
    scrub.endDrag(500);
    playFrames(1500);
    expect(shows()).toEqual([0, 15]);
  });
});

it('goes to full ten minutes by keys', () => {
  const { scrub, shows } = skyOn(today + 1);
  // About 3.3 minutes, to leave the grid: from 18:03 the keys lead to 18:10, 18:00 and 17:50.
  scrub.dragBy(0.9);
  scrub.pushByKey(1);
  expect(shows()).toEqual([1, 18 + 1 / 6]);
  scrub.pushByKey(-1);
  scrub.pushByKey(-1);
  expect(shows()).toEqual([1, 17 + 5 / 6]);
});

describe('midnight', () => {
  it('takes a sky along that shows the present, without a sound', () => {
    const { scrub, heard, clock, shows } = skyOn(today, { nowHour: 23.9 });
    clock.now = positionOf(today + 1, 1);
    scrub.followClock();
    expect([shows(), heard]).toEqual([[1, 1 / 60], []]);
    expect(scrub.today.value).toBe(today + 1);
  });

  it('brings the day that was tomorrow to now, and leaves another day alone', () => {
    // Neither sky showed the present, so neither follows silently; only the one whose day has
    // become today springs to now.
    const tomorrow = skyOn(today + 1);
    const other = skyOn(today + 2);
    for (const { scrub, clock } of [tomorrow, other]) {
      clock.now = positionOf(today + 1, 1);
      scrub.followClock();
    }
    playFrames(1500);
    expect(tomorrow.shows()).toEqual([1, 1 / 60]);
    expect(other.shows()).toEqual([2, 18]);
  });
});
