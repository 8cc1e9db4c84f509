import { clamp, floorMod, lerp } from '#base/numbers.ts';
import { dateOfDayIndex } from '#calendar/gregorian.ts';
import { arrive, cubic, easeInOut } from '#ui/motion/curves.ts';
import type { BirthDialFrame } from './birth-dial-frame.ts';
import { type BirthDialState, firstDialYear, restingStars } from './birth-dial-state.ts';
import { buildFrame, nudgeMs, starSweepMs } from './build-frame.ts';
import {
  approach,
  capOvershoot,
  fade,
  followerSpring,
  pull,
  pullTo,
  restingSpring,
  returnSpring,
} from './dial-motion.ts';
import { dayAt, nearest, shortestWay, stepsCross } from './ring-math.ts';
import type { LunarSpan } from './year-calendar.ts';

const longestFrameSeconds = 0.05;
const slowestGlide = 7;
const longestLag = 0.6;

/** Moves the dial on to a time of its scene, and leaves a picture of it. */
export function frameStep(dial: BirthDialState, nowMs: number): BirthDialFrame {
  const passedMs = dial.lastFrameMs === undefined ? 0 : nowMs - dial.lastFrameMs;
  const seconds = clamp(passedMs / 1000, 0, longestFrameSeconds);
  dial.nowMs = nowMs;
  dial.lastFrameMs = nowMs;
  const wasIdle = dial.driver.phase === 'idle';
  stepDriver(dial, seconds);
  stepFollower(dial, seconds);
  if (!wasIdle) tickDays(dial);
  stepYears(dial, seconds);
  stepHour(dial, seconds);
  stepDrift(dial, seconds);
  stepMorph(dial);
  stepLevels(dial, seconds);
  const frame = buildFrame(dial);
  dial.frame = frame;
  dial.isMoving = isMoving(dial);
  return frame;
}

/** The wheel that was turned last: it rolls out, and comes to rest on a day. */
function stepDriver(dial: BirthDialState, seconds: number): void {
  const wheel = dial.driver;
  if (wheel.phase === 'glide') {
    wheel.velocity *= Math.exp(-seconds / 0.32);
    wheel.value = floorMod(wheel.value + wheel.velocity * seconds, dial.days);
    if (Math.abs(wheel.velocity) >= slowestGlide) return;
    wheel.phase = 'snap';
    wheel.target = dayAt(wheel.value + 0.06 * wheel.velocity, dial.days);
  } else if (wheel.phase === 'snap') {
    const way = {
      value: shortestWay(wheel.value - wheel.target, dial.days),
      velocity: wheel.velocity,
    };
    capOvershoot(way, restingSpring);
    const isThere = pullTo(way, 0, seconds, restingSpring, { distance: 0.003, speed: 0.05 });
    wheel.value = floorMod(wheel.target + way.value, dial.days);
    wheel.velocity = way.velocity;
    if (!isThere) return;
    wheel.phase = 'idle';
    dial.wheelsSettle = true;
    dial.cues.settle();
  }
}

/** The other wheel shows the same days, a moment later. */
function stepFollower(dial: BirthDialState, seconds: number): void {
  const driver = dial.driver;
  const follower = dial.active === 'outer' ? dial.inner : dial.outer;
  const lag = {
    value: shortestWay(follower.value - driver.value, dial.days),
    velocity: follower.velocity,
  };
  pull(lag, seconds, followerSpring);
  if (Math.abs(lag.value) > longestLag) {
    lag.value = longestLag * Math.sign(lag.value);
    lag.velocity = driver.velocity;
  }
  const isThere =
    driver.phase === 'idle' && Math.abs(lag.value) < 0.002 && Math.abs(lag.velocity) < 0.05;
  follower.value = isThere ? driver.value : floorMod(driver.value + lag.value, dial.days);
  follower.velocity = isThere ? 0 : lag.velocity;
  follower.phase = isThere ? 'idle' : 'follow';
  if (!isThere || !dial.wheelsSettle) return;
  dial.wheelsSettle = false;
  dial.settled[dial.active === 'outer' ? 'solar' : 'lunar'] += 1;
}

function tickDays(dial: BirthDialState): void {
  const { heard, days, year, calendar } = dial;
  const day = dayAt(dial.driver.value, days);
  const before = heard.day;
  heard.day = day;
  if (!dial.hasDate || before === undefined || before === day) return;
  const beginsMonth = (place: number) =>
    dial.active === 'outer'
      ? dateOfDayIndex(year, place).day === 1
      : calendar.lunarDates[place]?.day === 1;
  const isStrong = dial.marksMonths && stepsCross(before, day, days, beginsMonth);
  const steps = Math.abs(shortestWay(day - before, days));
  dial.cues.tick(rateOf(steps, dial.nowMs - heard.dayMs), isStrong);
  heard.dayMs = dial.nowMs;
  if (dial.marksMonths) feelDetent(dial, isStrong);
}

const rateOf = (steps: number, passedMs: number): number =>
  passedMs > 0 ? (steps * 1000) / passedMs : 0;

const detentGapMs = 36;

/** More than a few a second can't be told apart; a strong one isn't lost, but comes late. */
export function feelDetent(dial: BirthDialState, isStrong: boolean): void {
  const { heard, nowMs } = dial;
  if (nowMs - heard.detentMs < detentGapMs) {
    heard.hasDetentWaiting ||= isStrong;
    return;
  }
  dial.cues.detent(isStrong || heard.hasDetentWaiting);
  heard.hasDetentWaiting = false;
  heard.detentMs = nowMs;
}

function stepYears(dial: BirthDialState, seconds: number): void {
  const { yearRing: ring, heard } = dial;
  const isTurning = ring.phase !== 'idle';
  if (ring.phase === 'snap') {
    const near = { distance: 0.002, speed: 0.02 };
    if (pullTo(ring, ring.target, seconds, restingSpring, near)) ring.phase = 'idle';
  }
  const before = dial.year;
  const year = nearest(clamp(ring.value, firstDialYear, dial.lastYear));
  if (year !== before) {
    dial.setYear(year);
    const isStrong = isTurning && stepsCross(before, year, undefined, (place) => place % 10 === 0);
    dial.cues.tick(rateOf(Math.abs(year - before), dial.nowMs - heard.yearMs), isStrong);
    heard.yearMs = dial.nowMs;
    if (isTurning) feelDetent(dial, isStrong);
  }
  if (!dial.yearSettles || dial.morph || ring.phase !== 'idle') return;
  dial.yearSettles = false;
  dial.settled.solar += 1;
  dial.cues.settle();
}

const fallingSunAcceleration = 1400;
const hourGlideMs = 600;

function stepHour(dial: BirthDialState, seconds: number): void {
  const { hourRing: ring, restingHour, fallingSun, layout } = dial;
  if (ring.phase === 'snap' && restingHour !== undefined) {
    const distance = dial.exactMinute === undefined ? 0.003 : 0.0005;
    const isThere = pullTo(ring, restingHour, seconds, returnSpring, { distance, speed: 0.02 });
    if (isThere) ring.phase = 'idle';
  }
  const { hourGlide } = dial;
  if (ring.phase === 'glide' && hourGlide) {
    const share = clamp((dial.nowMs - hourGlide.startMs) / hourGlideMs, 0, 1);
    ring.value = lerp(hourGlide.from, hourGlide.to, easeInOut(share));
    if (share === 1) ring.phase = 'idle';
  }
  if (!fallingSun) return;
  fallingSun.speed += fallingSunAcceleration * seconds;
  fallingSun.y += fallingSun.speed * seconds;
  if (fallingSun.y > layout.sky.height + 80) dial.fallingSun = undefined;
}

const secondsPerDriftedDay = 1.4;
const pauseAfterNudgeMs = 600;

/** Without a date the plate turns slowly. */
function stepDrift(dial: BirthDialState, seconds: number): void {
  const { look, gesture, nowMs } = dial;
  const nudgedMs = nowMs - (dial.nudgedAtMs ?? -1e9);
  if (nudgedMs > nudgeMs) dial.nudgedAtMs = undefined;
  const speed = dial.isEngaged ? 1 : 0;
  dial.driftSpeed = look.isStill ? speed : approach(dial.driftSpeed, speed, seconds, 0.6);
  const drifts = dial.isEngaged && !dial.hasDate && !look.isStill && gesture?.target !== 'plate';
  if (drifts && nudgedMs > pauseAfterNudgeMs) {
    const way = (seconds / secondsPerDriftedDay) * dial.driftSpeed ** 2;
    dial.drift = floorMod(dial.drift + way, dial.days);
  }
  if (gesture?.target === 'pin' || dial.pin.value === 0) return;
  pull(dial.pin, seconds, returnSpring);
  if (dial.pin.value < 0.002 || look.isStill) Object.assign(dial.pin, { value: 0, velocity: 0 });
}

const morphMs = 320;
const morphCurve = cubic(0.32, 0.04, 0.12, 1);

/** The months of both years glide from their old places to their new ones; the others fade. */
function stepMorph(dial: BirthDialState): void {
  const { morph } = dial;
  if (!morph) return;
  const share = clamp((dial.nowMs - morph.startMs) / morphMs, 0, 1);
  if (share === 1) {
    dial.spans = morph.to;
    dial.morph = undefined;
    return;
  }
  dial.spans = morphedSpans(morph.from, morph.to, morphCurve(share));
}

export function morphedSpans(
  from: readonly LunarSpan[],
  to: readonly LunarSpan[],
  share: number,
): readonly LunarSpan[] {
  const old = new Map(from.map((span) => [span.key, span]));
  const next = new Map(to.map((span) => [span.key, span]));
  const keys = [...new Set([...old.keys(), ...next.keys()])].sort(byPlace);
  let [oldEnd, nextEnd] = [0, 0];
  return keys.map((key) => {
    const [leaving, coming] = [old.get(key), next.get(key)];
    const before = leaving ?? { start: oldEnd, length: 0 };
    const after = coming ?? { start: nextEnd, length: 0 };
    oldEnd = before.start + before.length;
    nextEnd = after.start + after.length;
    const opacity = leaving && coming ? 1 : leaving ? 1 - share : Math.min(1.6 * share, 1);
    return {
      ...(coming ?? leaving)!,
      start: lerp(before.start, after.start, share),
      length: lerp(before.length, after.length, share),
      opacity,
    };
  });
}

/** "blank" lies before all months, and those of the year before come before the year's own. */
const placeOf = (key: string) => (key === 'blank' ? -9 : Number.parseInt(key, 10));
const byPlace = (a: string, b: string) => placeOf(a) - placeOf(b) || (a < b ? -1 : 1);

const flareRiseMs = 380;
const flareFallMs = 620;

/** All that fades: each goes towards what the state of the dial asks for. */
function stepLevels(dial: BirthDialState, seconds: number): void {
  const { shown, look, gesture, hasDate } = dial;
  const { isStill } = look;
  const isSunUp = dial.hour !== undefined || dial.hourRing.phase === 'drag';
  const daylight = hasDate && isSunUp ? 1 : 0;
  const date = hasDate ? 1 : 0;
  const press = gesture?.isPressing ? 1 : 0;
  const pinPress = gesture?.target === 'pin' && !gesture.kind ? 1 : 0;
  if (isStill) {
    Object.assign(shown, { daylight, date, dateSlowly: date, press, pinPress });
  } else {
    shown.daylight = fade(shown.daylight, daylight, seconds, 0.16);
    shown.date = approach(shown.date, date, seconds, 0.12);
    shown.dateSlowly = approach(shown.dateSlowly, date, seconds, 0.24);
    shown.press = fade(shown.press, press, seconds, 0.08);
    shown.pinPress = fade(shown.pinPress, pinPress, seconds, 0.04);
  }
  stepSky(dial, seconds);
  stepStars(dial, seconds);
}

/** The names of the hours light up under the finger, and the sun points down at them. */
function stepSky(dial: BirthDialState, seconds: number): void {
  const { shown, look, gesture, hourRing, heard, branch } = dial;
  const isStill = look.isStill;
  const isTurned = gesture?.target === 'sky' && gesture.kind !== 'pull';
  const lit = isTurned && dial.hasDate ? 1 : 0;
  const light = (level: number, target: number, rise: number, fall: number) =>
    isStill ? target : approach(level, target, seconds, target > level ? rise : fall);
  shown.hourLabels = light(shown.hourLabels, lit, 0.16, 0.4);

  const hasHour = dial.hour !== undefined || branch !== undefined;
  dial.branchGlows.forEach((level, place, glows) => {
    glows[place] = light(level, place === branch ? 1 : 0, 0.16, hasHour ? 0.12 : 0.24);
  });
  if (hourRing.phase === 'drag' && branch !== undefined && heard.branch !== undefined) {
    const isCardinal = (place: number) => place === 0 || place === 6;
    if (branch !== heard.branch) feelDetent(dial, stepsCross(heard.branch, branch, 12, isCardinal));
  }
  heard.branch = branch;
  if (heard.hasDetentWaiting && dial.nowMs - heard.detentMs >= detentGapMs) feelDetent(dial, true);

  const hasBeam = isTurned && (dial.hour !== undefined || hourRing.phase === 'drag');
  shown.beamStrength = hasBeam ? 1 : light(shown.beamStrength, 0, 0.24, 0.24);
  if (hasBeam) shown.beam = isStill ? 1 : approach(shown.beam, 1, seconds, 0.18);
  else if (shown.beamStrength === 0) shown.beam = 0;
}

function stepStars(dial: BirthDialState, seconds: number): void {
  const { flare, look, nowMs } = dial;
  const target = restingStars(dial);
  if (!flare || look.isStill) {
    dial.flare = undefined;
    dial.starLevel = look.isStill ? target : approach(dial.starLevel, target, seconds, 0.4);
  } else {
    const peak = look.palette.dark ? 0.78 : 0.56;
    const ageMs = nowMs - flare.startMs;
    const fall = clamp((ageMs - flareRiseMs) / flareFallMs, 0, 1);
    dial.starLevel =
      ageMs < flareRiseMs
        ? lerp(flare.from, peak, arrive(ageMs / flareRiseMs))
        : lerp(peak, target, 1 - (1 - fall) ** 3);
    if (fall === 1) dial.flare = undefined;
  }
  if (dial.isEngaged && !dial.hasDate && !look.isStill) dial.starTurn += 0.004 * seconds;
}

/** Whether anything goes on that needs every frame. What only drifts doesn't. */
function isMoving(dial: BirthDialState): boolean {
  const { shown, heard, starSweep, nowMs } = dial;
  const levels = [shown.daylight, shown.date, shown.dateSlowly, shown.press, shown.pinPress];
  const isFading = [...levels, shown.hourLabels, ...dial.branchGlows].some(
    (level) => level > 0 && level < 1,
  );
  const isSweeping = typeof starSweep === 'number' && nowMs - starSweep < starSweepMs;
  return (
    !dial.isSettled ||
    isFading ||
    isSweeping ||
    dial.wheelsSettle ||
    dial.yearSettles ||
    heard.hasDetentWaiting ||
    dial.fallingSun !== undefined ||
    dial.pin.value > 0 ||
    dial.flare !== undefined ||
    dial.starLevel !== restingStars(dial) ||
    shown.beamStrength > 0
  );
}
