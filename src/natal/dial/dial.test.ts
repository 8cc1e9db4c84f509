/*
 * Drives the birth dial with drags, taps, flings and direct calls, and checks where it rests, what
 * its frame holds and which cues it gave. No real time passes: `pass` moves the shared `nowMs` on
 * and steps the dial frame by frame. A test usually sets a birth moment, acts, lets time pass and
 * then looks, since the dial's frame is made by such a step. The dial, the time and the cues heard
 * are new before each test.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { textInNode } from '#l10n/build/text-in-node.ts';
import { CaptionComposer } from '#l10n/words/date-captions.ts';
import { skinScenePalette } from '#ui/skin/scene-palette.ts';
import { skinNamed } from '#ui/skin/skins.ts';
import { BirthDialState } from './birth-dial-state.ts';
import type { DialCues } from './dial-feel.ts';
import { gestureDown, gestureEnd, gestureMove } from './dial-gestures.ts';
import { pageDialLayout, sheetDialLayout } from './dial-layout.ts';
import { frameStep, settledFrame } from './frame-step.ts';
import { morphedSpans } from './lunar-ring.ts';
import { SceneClock } from './scene-clock.ts';
import { sunPlaceAt } from './sky-places.ts';
import { yearCalendarOf } from './year-calendar.ts';

const frameMs = 1000 / 60;
const middle = 187.5;
/** On the rim of the plate, above its centre. */
const outerRing = { x: middle, y: 436 - 0.86 * 120 };
const years = { x: middle, y: 470 };
const { sky } = sheetDialLayout;

let heard: string[];
/**
 * Writes cues down in the order they come, strong ones in capitals, so a test can look for a kind
 * or for the last one.
 */
const cues: DialCues = {
  tick: (_, isStrong) => heard.push(isStrong ? 'TICK' : 'tick'),
  detent: (isStrong) => heard.push(isStrong ? 'DETENT' : 'detent'),
  settle: () => heard.push('settle'),
  nudge: () => heard.push('nudge'),
};

/**
 * The last year is fixed at 2026, so the results do not hang on the day the tests run.
 */
function newDial({ isStill = false } = {}): BirthDialState {
  const look = {
    palette: skinScenePalette(skinNamed('ink')),
    composer: new CaptionComposer(textInNode('en')),
    isStill,
  };
  return new BirthDialState({ layout: sheetDialLayout, lastYear: 2026, look, cues });
}

let dial: BirthDialState;
let nowMs: number;
beforeEach(() => {
  heard = [];
  nowMs = 0;
  dial = newDial();
});

/**
 * Runs whole frames until the time is reached, so it may go a little beyond: pass(20) takes two
 * frames and ends after 33.3 ms.
 */
function pass(durationMs: number): void {
  const endMs = nowMs + durationMs;
  while (nowMs < endMs) {
    nowMs += frameMs;
    frameStep(dial, nowMs);
  }
}

/** Sixty moves a second, like a finger. */
function drag(from: { x: number; y: number }, way: { x?: number; y?: number }, durationMs = 200) {
  // The gesture goes on even when it was not taken; the caller gets the answer at the end.
  const taken = gestureDown(dial, from);
  // 200 ms make 12 moves. With 0 ms there are none, the loop is skipped, and what is left is a
  // tap.
  const moves = Math.round(durationMs / frameMs);
  const at = (share: number) => ({
    x: from.x + (way.x ?? 0) * share,
    y: from.y + (way.y ?? 0) * share,
  });
  for (let move = 1; move <= moves; move++) {
    pass(frameMs);
    gestureMove(dial, at(move / moves));
  }
  gestureEnd(dial, at(1));
  return taken;
}

/**
 * Leaves out what is undefined, not what is falsy, so hour 0 would still be seen.
 */
const date = () => {
  const { year, month, day, hour } = dial.selection;
  return [year, month, day, hour].filter((part) => part !== undefined).join('-');
};

const places = () => [dial.wheels.placeOf('outer'), dial.wheels.placeOf('inner')] as const;

describe('the wheels', () => {
  it('roll out after a fling, and rest on the same day', () => {
    dial.setBirthMoment({ year: 1990, month: 5, day: 12 });
    expect(drag(outerRing, { x: -250 }, 120)).toBe(true);
    // Read before any more time passes, so the later comparison measures the rolling alone and not
    // the way under the finger.
    const released = dial.wheels.placeOf('outer');
    pass(3000);
    expect(dial.isSettled).toBe(true);
    const [outer, inner] = places();
    // Exact equality on purpose: at rest both wheels have to hold the same whole number, not
    // merely close ones.
    expect(inner).toBe(outer);
    expect(outer).toBe(Math.round(outer));
    expect(outer).toBeGreaterThan(released + 10);
    expect(heard).toContain('TICK');
    expect(heard).toContain('tick');
    expect(heard.at(-1)).toBe('settle');
  });

  it('rest on the same day on every screen, and where they are sent there at once', () => {
    // Starts from a new dial with a frame at time 0, so the runs differ in nothing but how time is
    // cut up.
    const restingDay = (speed: number, run: () => void) => {
      dial = newDial();
      dial.setBirthMoment({ year: 1990, month: 5, day: 12 });
      frameStep(dial, 0);
      dial.grabWheel('outer');
      dial.releaseWheels(speed);
      run();
      expect(dial.isSettled).toBe(true);
      return dial.day;
    };
    const onScreen = (stepMs: number) => () => {
      for (let atMs = stepMs; atMs < 4000; atMs += stepMs) frameStep(dial, atMs);
    };
    // An odd step gives 44 speeds in both directions, which come to rest at many different parts
    // of a day.
    for (let speed = -160; speed <= 160; speed += 7.3) {
      const day = restingDay(speed, onScreen(frameMs));
      // The speed stands on both sides so that a failure tells which fling it was. Steps of 43 ms
      // are a slow screen of about 23 frames a second.
      for (const run of [onScreen(1000 / 120), onScreen(43), () => settledFrame(dial)])
        expect([speed, restingDay(speed, run)]).toEqual([speed, day]);
    }
    // Emptied first, because the runs above were heard; settledFrame runs the dial silently and
    // must add nothing.
    heard = [];
    restingDay(120, () => settledFrame(dial));
    expect(heard).toEqual([]);
  });

  it('come to rest when the window takes another shape under the finger', () => {
    // The stub takes the callback and does not call it, so the clock draws no frames of its own
    // and `pass` alone moves time.
    vi.stubGlobal('requestAnimationFrame', () => 1);
    const clock = new SceneClock(dial);
    dial.setBirthMoment({ year: 1990, month: 5, day: 12 });
    gestureDown(dial, outerRing);
    pass(frameMs);
    gestureMove(dial, { x: middle - 60, y: outerRing.y });
    // The finger is not lifted in this test, so coming to rest must not wait for gestureEnd.
    clock.layOut(pageDialLayout);
    clock.pause();
    vi.unstubAllGlobals();
    pass(3000);
    expect(dial.isSettled).toBe(true);
    expect(date()).not.toBe('1990-5-12');
  });

  it('never swing far beyond a day, nor lose each other', () => {
    dial.setBirthMoment({ year: 1990, month: 5, day: 12 });
    dial.jumpToDay(200);
    let farthest = 0;
    // Looks after each frame of about a second, since a swing beyond the goal would be gone by the
    // end.
    for (let frame = 0; frame < 60; frame++) {
      pass(frameMs);
      const [outer, inner] = places();
      farthest = Math.max(farthest, outer);
      expect(Math.abs(outer - inner)).toBeLessThan(0.61);
    }
    expect(farthest).toBeLessThan(200.05);
    // Day 200 counted from 0: 181 days lie before July in 1990, which leaves 20 July.
    expect(date()).toBe('1990-7-20');
  });

  it('choose the day that is seen, however far the plate has drifted', () => {
    dial.setBirthMoment({ year: 1990 });
    pass(20_000);
    const { day } = dial;
    // Makes sure the plate has really drifted; otherwise keeping the day would prove little.
    expect(day).toBeGreaterThan(5);
    dial.chooseDate();
    expect(dial.day).toBe(day);
  });
});

describe('the years', () => {
  it('keep the day, but for the one that not every year has', () => {
    dial.setBirthMoment({ year: 2024, month: 2, day: 29 });
    dial.stepYear(-1);
    pass(1000);
    expect(date()).toBe('2023-2-28');
    // 1 March is day 59 in 2023 but day 60 in 2024, so the date has to be kept and not its number.
    dial.setBirthMoment({ year: 2023, month: 3, day: 1 });
    dial.stepYear(1);
    pass(1000);
    expect(date()).toBe('2024-3-1');
  });

  it('give a little beyond their ends, and come back', () => {
    dial.setBirthMoment({ year: 1900 });
    gestureDown(dial, years);
    gestureMove(dial, { ...years, x: years.x + 128 });
    // 128 to the right pulls the strip only 0.39 of a year beyond 1900.
    expect(dial.years.place).toBeCloseTo(1899.61, 2);
    gestureEnd(dial, { ...years, x: years.x + 128 });
    pass(1000);
    expect(dial.years.place).toBe(1900);
    dial.stepYear(500);
    pass(2000);
    expect(dial.year).toBe(2026);
  });

  it('move the lunar months to their new places', () => {
    // 2023 has a leap second month and 2024 has none, so half way its span is half faded, while
    // the third month stands midway between its two starts.
    const [from, to] = [2023, 2024].map((year) => yearCalendarOf(year).lunarSpans);
    const halfway = morphedSpans(from!, to!, 0.5);
    const leap = halfway.find(({ key }) => key === '0:02L');
    expect(leap).toMatchObject({ opacity: 0.5 });
    const third = (spans: readonly { key: string; start: number }[]) =>
      spans.find(({ key }) => key === '0:03')!.start;
    expect(third(halfway)).toBeCloseTo((third(from!) + third(to!)) / 2);
  });
});

describe('the sun', () => {
  // The sky begins at 23 o'clock of the day before, hence the 1 added: hour -1 is at 12 from the
  // left edge, hour 8 at 12 + 9 / 24 * 319 = 131.6.
  const atHour = (hour: number) => ({ x: sky.left + 12 + ((hour + 1) / 24) * 319, y: 150 });

  it('is put on a double-hour by a tap, and moved to another by a finger', () => {
    dial.setBirthMoment({ year: 1990, month: 5, day: 12 });
    drag(atHour(8.4), {}, 0);
    pass(1000);
    expect(date()).toBe('1990-5-12-8');
    // The way is six hours wide, which brings 8 to 14.
    drag(atHour(8), { x: (319 / 24) * 6 });
    pass(1000);
    expect(date()).toBe('1990-5-12-14');
    expect(heard).toContain('DETENT');
    // The left end is the first half of branch 0, which gives hour 0 and not 23.
    drag(atHour(-1), {}, 0);
    expect(dial.hour).toBe(0);
  });

  it('leaves the hour open when it is pulled out of the sky, not when it is let go before', () => {
    dial.setBirthMoment({ year: 1990, month: 5, day: 12, hour: 8 });
    drag(atHour(8), { y: 60 });
    pass(1000);
    expect(dial.hour).toBe(8);
    drag(atHour(8), { y: 140 });
    // The light goes out as soon as the sun is let go, while the sun itself still has to fall; two
    // seconds later it has left the picture.
    expect(dial.sun.branch).toBeUndefined();
    pass(2000);
    expect(date()).toBe('1990-5-12');
    expect(dial.frame!.sky.sun).toBeUndefined();
  });

  it('keeps the double-hour that is lit, wherever the finger lets go', () => {
    // Goes 0.2 hours beyond either end of the sky, where the sun has to stop.
    for (let hour = -1.2; hour <= 23.2; hour += 0.1) {
      dial.setBirthMoment({ year: 1990, month: 5, day: 12, hour: 12 });
      gestureDown(dial, atHour(12));
      gestureMove(dial, atHour(13));
      gestureMove(dial, atHour(hour));
      const lit = dial.sun.branch;
      gestureEnd(dial, atHour(hour));
      expect([hour, dial.hour]).toEqual([hour, 2 * lit!]);
      pass(frameMs);
      // One frame later the sun is on its way back to the middle of the double-hour, and the light
      // must not jump meanwhile.
      expect([hour, dial.sun.branch]).toEqual([hour, lit]);
    }
    // The last tries lie beyond the right end and keep branch 11; they do not wrap round to 0.
    expect(dial.hour).toBe(22);
  });

  it.each([
    ['08:40', 8, 40, 4],
    ['06:59', 6, 59, 3],
    ['23:30', 23, 30, 0],
  ])(
    'stands above the double-hour of %s, and loses no minute by a tap',
    (time, hour, minute, branch) => {
      dial.setBirthMoment({ year: 1990, month: 5, day: 12, hour }, minute);
      pass(frameMs);
      expect(dial.sun.branch).toBe(branch);
      const { items } = dial.frame!.captions[1];
      expect(items.at(-1)!.segment.text).toBe(` ${time}`);
      const place = sunPlaceAt(sky, dial.sun.place);
      expect(Math.floor((place.x - 12) / (319 / 12))).toBe(branch);
      // Six to the right is nearly half an hour. From 06:59 that is already above the next
      // double-hour, yet touching the sun there must change neither hour nor minute.
      drag({ x: sky.left + place.x + 6, y: sky.top + place.y }, {}, 0);
      pass(1000);
      expect([dial.hour, dial.exactMinute]).toEqual([hour, 60 * hour + minute]);
    },
  );

  it('takes no finger while no day is chosen', () => {
    dial.setBirthMoment({ year: 1990 });
    expect(gestureDown(dial, atHour(8))).toBe(false);
  });
});

it('a pin that is pulled down to its end leaves only the year', () => {
  dial.setBirthMoment({ year: 1990, month: 5, day: 12, hour: 8 });
  const pin = { x: middle, y: 420 };
  // 44 falls just short of the end and 48 reaches it, so the two drags hold the limit between
  // them.
  drag(pin, { y: 44 });
  pass(500);
  expect(date()).toBe('1990-5-12-8');
  drag(pin, { y: 48 });
  pass(500);
  expect(date()).toBe('1990');
  dial.toggleYearOnly();
  expect(dial.selection.month).toBeDefined();
});

it('with less motion everything is at its end after one frame', () => {
  dial = newDial({ isStill: true });
  dial.setBirthMoment({ year: 1990, month: 5, day: 12, hour: 8 });
  dial.jumpToDay(200);
  dial.setHour(14);
  dial.stepYear(1);
  pass(frameMs);
  // Neither 1990 nor 1991 is a leap year, so the day keeps its number 200 over the step.
  expect(dial).toMatchObject({ year: 1991, day: 200, isSettled: true, isMoving: false });
  expect(dial.frame!.sky).toMatchObject({ hour: 14, daylight: 1 });
});

it('the moon is new on the first of a lunar month, and full on the fifteenth', () => {
  // 10 February 2024 begins a lunar month, so the 24th is its fifteenth day, about 14 / 29.5 =
  // 0.47 of the way round.
  const phaseOn = (day: number) => {
    dial.setBirthMoment({ year: 2024, month: 2, day });
    pass(frameMs);
    return dial.frame!.plate.moonPhase;
  };
  expect(phaseOn(10)).toBeCloseTo(0);
  expect(phaseOn(24)).toBeCloseTo(0.47, 1);
});

it('a caption moves only in the piece that has changed', () => {
  dial.setBirthMoment({ year: 1990, month: 5, day: 12 });
  // Shows the first caption before the day changes; a change is counted against what was there.
  pass(200);
  dial.jumpToDay(dial.day + 1);
  pass(1000);
  const [solar] = dial.frame!.captions;
  // Each entry is the text followed by its count of changes: '131' is 13 changed once, '19900' is
  // 1990 unchanged.
  expect(solar.items.map(({ segment, changes }) => `${segment.text}${changes}`)).toEqual([
    'May0',
    ' 0',
    '131',
    ', 0',
    '19900',
  ]);
});
