/*
 * Checks the compass from raw readings to the trigram offered for a direction. The first group
 * feeds events to a HeadingService under fake timers and collects the states it tells, so each
 * test sets the exact time between readings. The later tests call the pure functions for means,
 * candidates and observed directions, passing each observation on to the next call.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { LocationFix } from '../location/location-fix.ts';
import { StandInHeading } from '../stand-ins.ts';
import { circularMeanDeg, HeadingService, type HeadingState } from './heading-service.ts';
import {
  confirmCandidate,
  looksAlike,
  nothingObserved,
  observedDirectionCaption,
  onHeadingState,
  trigramCandidates,
} from './trigram-heading.ts';

/**
 * In hundredths of a degree: 4814 and 1158 mean 48.14° north and 11.58° east.
 */
const fixAt = (latE2: number, lonE2: number): LocationFix => ({
  latE2,
  lonE2,
  source: 'device',
  sampledAtMs: 0,
});

describe('the states of the compass', () => {
  beforeEach(() => {
    // Date is faked too, and it serves as the service's clock, so advancing the timers also ages
    // the samples.
    vi.useFakeTimers({ now: Date.UTC(2026, 5, 1) });
  });
  afterEach(() => {
    vi.useRealTimers();
  });

  async function listening(fix?: LocationFix) {
    const compass = new StandInHeading();
    const states: HeadingState[] = [];
    const service = new HeadingService({ clock: Date, heading: compass }, async () => fix);
    const stop = service.headingStream((state) => states.push(state));
    // Lets the search for the place settle, so that the first reading already finds the fix.
    await vi.advanceTimersByTimeAsync(1);
    return { compass, states, stop };
  }

  test('average what came within half a second, across north', async () => {
    const { compass, states } = await listening();
    compass.send({ magnetic: 359 });
    // A sample exactly 500 ms old still counts, so 359 and 0 average to 359.5; a plain mean would
    // give 179.5.
    vi.advanceTimersByTime(500);
    compass.send({ magnetic: 0 });
    expect(states.at(-1)).toMatchObject({ kind: 'ok', accuracyDegrees: 15 });
    expect(states.at(-1)).toHaveProperty('magnetic', expect.closeTo(359.5));
    // Now the samples are 1001 and 501 ms old and both drop out, which leaves 90 alone.
    vi.advanceTimersByTime(501);
    compass.send({ magnetic: 90, accuracyLevel: 3 });
    expect(states.at(-1)).toMatchObject({ magnetic: expect.closeTo(90), accuracyDegrees: 5 });
  });

  // An accuracy of 25 is the last that passes. A low level spoils even a good accuracy, as with 3
  // degrees at level 1.
  test.each([
    [{ accuracy: 25 }, 'ok'],
    [{ accuracy: 0 }, 'ok'],
    [{ accuracy: 25.01 }, 'calibrating'],
    [{ accuracy: -1 }, 'calibrating'],
    [{ accuracy: 3, accuracyLevel: 1 }, 'calibrating'],
    [{ unavailable: true }, 'unavailable'],
  ])('%o is %s', async (event, kind) => {
    const { compass, states } = await listening();
    compass.send({ magnetic: 10, ...event });
    expect(states.map((state) => state.kind)).toEqual([kind]);
  });

  test('turn to calibrating after two silent seconds, but not where there is no compass', async () => {
    const { compass, states, stop } = await listening();
    compass.send({ magnetic: 10 });
    // One millisecond short of the two seconds of silence. After them calibrating is told once,
    // since the watchdog does not start itself again.
    vi.advanceTimersByTime(1999);
    expect(states).toHaveLength(1);
    vi.advanceTimersByTime(10_000);
    expect(states.slice(1)).toEqual([{ kind: 'calibrating' }]);
    // The third state starts no watchdog, so the ten seconds after it add nothing. The fourth does
    // start one, which stop has to clear.
    compass.send({ unavailable: true });
    vi.advanceTimersByTime(10_000);
    expect(states).toHaveLength(3);
    compass.send({ magnetic: 10 });
    stop();
    vi.advanceTimersByTime(10_000);
    expect(states).toHaveLength(4);
    expect(compass.isHeard).toBe(false);
  });

  test('point to true north where the place is known', async () => {
    const { compass, states } = await listening(fixAt(4814, 1158));
    // A declination of some 4.7 degrees makes 362.7, which wraps to 2.7.
    compass.send({ magnetic: 358 });
    const [state] = states;
    expect(state).toMatchObject({ kind: 'ok', caution: false, declinationSource: 'wmm2025' });
    // Munich's compasses point about four and a half degrees east of north.
    expect(state).toHaveProperty('true', expect.closeTo(2.7, 0));
  });

  test('say that a compass can not be used beside the magnetic pole', async () => {
    const { compass, states } = await listening(fixAt(8600, 14000));
    compass.send({ magnetic: 10 });
    expect(states).toEqual([{ kind: 'unavailable', isPolarDisabled: true }]);
  });
});

test('opposite angles have no mean, and neither have none', () => {
  // Both sums are zero but for rounding, from which atan2 would make a meaningless angle.
  expect(circularMeanDeg([0, 180])).toBe(0);
  expect(() => circularMeanDeg([])).toThrow('degs cannot be empty');
});

// The sectors are 45 degrees wide with borders such as 22.5 and 112.5, and the one faced comes
// first. 100 with an error of 22.4 reaches 122.4, past a border, so it offers 4 and 5. An error of
// 22.5, half a sector, offers nothing.
test.each([
  [22, 0, [6]],
  [22, 10, [6, 7]],
  [22.5, 0, [6]],
  [22.6, 1, [7, 6]],
  [350, 15, [6, 1]],
  [100, 22.4, [4, 5]],
  [180, 22.49, [3]],
  [180, 22.5, []],
  [Number.NaN, 1, []],
])('facing %d with an error of %d offers the trigrams %o', (heading, accuracy, numbers) => {
  expect(trigramCandidates(heading, accuracy)).toEqual(numbers);
});

describe('an observed direction', () => {
  const facing = (magnetic: number, accuracyDegrees: number): HeadingState => ({
    kind: 'ok',
    magnetic,
    accuracyDegrees,
    caution: false,
  });
  // Hands back the key itself, so that captions are compared by key and not by wording.
  const text = Object.assign((key: string) => key, { localeName: 'en' }) as never;

  test('follows the compass until the user settles it', () => {
    const east = onHeadingState(nothingObserved, facing(90, 5));
    expect(east.input).toMatchObject({ trigramNumber: 4, isFromCompass: true, heading: 90 });
    expect(looksAlike(east, onHeadingState(east, facing(91, 5)))).toBe(true);
    expect(observedDirectionCaption(east, text)).toBe('compassSourceLine');

    // From 107 to 117 degrees the border at 112.5 lies within the error, so there are two
    // candidates and 0 stands for no choice.
    const border = onHeadingState(east, facing(112, 5));
    expect(border).toMatchObject({ candidates: [4, 5], input: { trigramNumber: 0 } });
    expect(looksAlike(east, border)).toBe(false);

    // Facing 0 would suggest another trigram, but the confirmed one stays, with the heading of 112
    // it was settled at.
    const settled = onHeadingState(confirmCandidate(border, 5), facing(0, 5));
    expect(settled.input).toMatchObject({ trigramNumber: 5, heading: 112 });
  });

  test('is forgotten with a compass that fails, and asks to calibrate one that is vague', () => {
    const east = onHeadingState(nothingObserved, facing(90, 5));
    expect(onHeadingState(east, { kind: 'calibrating' }).input.trigramNumber).toBe(0);
    // An error of 24 is still a good state to the service, whose limit is 25, but too wide for any
    // trigram.
    const vague = onHeadingState(east, facing(90, 24));
    expect(observedDirectionCaption(vague, text)).toBe('compassCalibrateHint');
  });
});
