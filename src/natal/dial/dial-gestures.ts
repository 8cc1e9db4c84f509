import { clamp, floorMod } from '#base/numbers.ts';
import { hourBranchOf } from '#calendar/double-hours.ts';
import { type BirthDialState, firstDialYear } from './birth-dial-state.ts';
import type { DialGesture, DialPoint, MonthLabelBox, WheelName } from './dial-gesture.ts';
import type { BirthDialLayout } from './dial-layout.ts';
import { dayAt, nearest } from './ring-math.ts';

const pinPullPixels = 48;
const startPixels = 3;
const decidePixels = 6;
const skyMargin = 12;

/** The hours of the sky: 23:00 of the day before at its left end, 23:00 at its right one. */
const hourAtX = ({ sky }: BirthDialLayout, x: number): number =>
  clamp(((x - sky.left - skyMargin) / (sky.width - 2 * skyMargin)) * 24 - 1, -1, 23);

const gestureFrom = (
  target: DialGesture['target'],
  start: DialPoint,
  atMs: number,
  fields: Partial<DialGesture> = {},
): DialGesture => ({
  target,
  start,
  wheel: 'outer',
  startsHour: false,
  last: { x: start.x, atMs },
  kind: undefined,
  isPressing: false,
  freeYear: 0,
  turned: 0,
  samples: [],
  ...fields,
});

function isInSky({ sky }: BirthDialLayout, { x, y }: DialPoint): boolean {
  const isInside = x >= sky.left && x <= sky.left + sky.width;
  return isInside && y >= sky.top && y <= sky.top + sky.height;
}

function isOnPin({ plate }: BirthDialLayout, { x, y }: DialPoint): boolean {
  const { centre, pinHeight, scale } = plate;
  const isBeside = Math.abs(x - centre.x) > 22;
  return !isBeside && y >= centre.y - pinHeight - 10 && y <= centre.y + 14 * scale;
}

/** The wheel under a point of the plate. */
function wheelAt({ plate, years }: BirthDialLayout, { x, y }: DialPoint): WheelName | undefined {
  const { centre, radiusX, radiusY, scale, isWhole } = plate;
  if (y <= centre.y - radiusY - 34 * scale || y >= years.top) return undefined;
  if (!isWhole && y > centre.y + 30 * scale) return undefined;
  const radius = Math.hypot((x - centre.x) / radiusX, (y - centre.y) / radiusY);
  if (radius > 1.16) return undefined;
  return radius >= 0.7825 ? 'outer' : 'inner';
}

/** Takes a finger, if there is something under it that turns. */
export function gestureDown(dial: BirthDialState, point: DialPoint): boolean {
  const { layout, nowMs, hasDate, hourRing } = dial;
  dial.gesture = undefined;
  if (isInSky(layout, point)) {
    if (!hasDate) return false;
    const startsHour = dial.hour === undefined;
    if (startsHour) hourRing.value = hourAtX(layout, point.x);
    dial.fallingSun = undefined;
    hourRing.phase = 'drag';
    dial.gesture = gestureFrom('sky', point, nowMs, { startsHour, isPressing: true });
    return true;
  }
  if (hasDate && isOnPin(layout, point)) {
    dial.gesture = gestureFrom('pin', point, nowMs, { wheel: 'inner' });
    return true;
  }
  const wheel = wheelAt(layout, point);
  if (wheel) {
    dial.gesture = gestureFrom('plate', point, nowMs, { wheel });
    return true;
  }
  const { top, bottom, left, width } = layout.years;
  if (point.y < top || point.y >= bottom || point.x < left || point.x > left + width) return false;
  const { yearRing } = dial;
  yearRing.phase = 'drag';
  const freeYear = beyondEnds(dial, yearRing.value, freeOf);
  dial.gesture = gestureFrom('year', point, nowMs, { freeYear });
  return true;
}

export function gestureMove(dial: BirthDialState, point: DialPoint): void {
  const { gesture, nowMs } = dial;
  if (!gesture) return;
  const way = { x: point.x - gesture.start.x, y: point.y - gesture.start.y };
  const step = point.x - gesture.last.x;
  const passedMs = Math.max(1, nowMs - gesture.last.atMs);
  gesture.last = { x: point.x, atMs: nowMs };
  if (gesture.target === 'year') turnYears(dial, gesture, way.x, step);
  else if (gesture.target === 'plate') turnPlate(dial, gesture, way.x, step, passedMs);
  else if (gesture.target === 'pin') pullPin(dial, gesture, way);
  else moveSun(dial, gesture, way, step, point);
}

function turnYears(dial: BirthDialState, gesture: DialGesture, way: number, step: number): void {
  const { yearRing, layout } = dial;
  if (!gesture.isPressing && Math.abs(way) > startPixels) {
    gesture.isPressing = true;
    dial.engage();
  }
  gesture.freeYear -= step / layout.years.pixelsPerYear;
  yearRing.value = dial.look.isStill
    ? dial.clampYear(gesture.freeYear)
    : beyondEnds(dial, gesture.freeYear, heldBack);
  takeSample(gesture, dial.nowMs, yearRing.value);
}

const farthestBeyond = 0.6;

/** A little gives beyond the first and the last year, the less the farther. */
const heldBack = (beyond: number): number =>
  farthestBeyond * (1 - 1 / ((beyond * 0.55) / farthestBeyond + 1));

const freeOf = (shown: number): number =>
  ((1 / (1 - Math.min(shown, 0.5994) / farthestBeyond) - 1) * farthestBeyond) / 0.55;

function beyondEnds(
  { lastYear }: BirthDialState,
  year: number,
  change: (beyond: number) => number,
): number {
  if (year < firstDialYear) return firstDialYear - change(firstDialYear - year);
  return year > lastYear ? lastYear + change(year - lastYear) : year;
}

/** The wheels lie nearer to the middle than the rim does. */
const wheelRadius: Readonly<Record<WheelName, number>> = { outer: 0.8575, inner: 0.705 };
const frameMs = 16.67;

function beginTurning(dial: BirthDialState, name: WheelName): void {
  dial.isTouched = true;
  dial.chooseDate();
  dial.active = name;
  const wheel = dial.driver;
  wheel.phase = 'drag';
  wheel.velocity = 0;
  dial.wheelsSettle = false;
  dial.marksMonths = true;
  dial.heard.day = dayAt(wheel.value, dial.days);
}

function turnPlate(
  dial: BirthDialState,
  gesture: DialGesture,
  way: number,
  step: number,
  passedMs: number,
): void {
  if (!gesture.isPressing) {
    if (Math.abs(way) <= startPixels) return;
    gesture.isPressing = true;
    beginTurning(dial, gesture.wheel);
  }
  const pixelsPerRadian = dial.layout.plate.radiusX * wheelRadius[gesture.wheel];
  let days = (-step / (pixelsPerRadian * 2 * Math.PI)) * dial.days;
  // Slow fingers want to find one day among many.
  if (Math.abs(days) / (passedMs / frameMs) < 0.5) days /= 2;
  const wheel = dial.driver;
  wheel.value = floorMod(wheel.value + days, dial.days);
  gesture.turned += days;
  takeSample(gesture, dial.nowMs, gesture.turned);
}

const isDownward = (way: DialPoint): boolean => way.y > 1.1 * Math.abs(way.x);

function pullPin(dial: BirthDialState, gesture: DialGesture, way: DialPoint): void {
  if (!gesture.kind) {
    if (Math.hypot(way.x, way.y) <= decidePixels) return;
    if (!isDownward(way)) {
      dial.gesture = { ...gesture, target: 'plate', isPressing: true };
      beginTurning(dial, gesture.wheel);
      return;
    }
    gesture.kind = 'pull';
    gesture.isPressing = true;
  }
  dial.pin.value = clamp(way.y / pinPullPixels, 0, 1);
}

function moveSun(
  dial: BirthDialState,
  gesture: DialGesture,
  way: DialPoint,
  step: number,
  point: DialPoint,
): void {
  const { hourRing, layout } = dial;
  const { sky } = layout;
  if (!gesture.kind && Math.hypot(way.x, way.y) > decidePixels) {
    const pulls = isDownward(way) && dial.hour !== undefined && !gesture.startsHour;
    gesture.kind = pulls ? 'pull' : 'turn';
  }
  if (gesture.kind === 'turn') {
    const hours = (step / (sky.width - 2 * skyMargin)) * 24;
    hourRing.value = clamp(hourRing.value + hours, -1, 23);
  } else if (gesture.kind === 'pull') {
    hourRing.phase = 'pull';
    dial.pulledSun = { x: point.x - sky.left, y: point.y - sky.top };
  }
}

const sampleWindowMs = 90;

function takeSample({ samples }: DialGesture, atMs: number, value: number): void {
  samples.push({ atMs, value });
  while (samples.length > 2 && atMs - samples[0]!.atMs > sampleWindowMs) samples.shift();
}

/** A finger that rests before it lets go flings nothing. */
function releaseVelocity({ samples }: DialGesture, nowMs: number): number {
  const [first, last] = [samples[0], samples.at(-1)];
  if (!first || !last || nowMs - last.atMs > 60) return 0;
  const seconds = (last.atMs - first.atMs) / 1000;
  return seconds > 0.005 ? (last.value - first.value) / seconds : 0;
}

/** The finger is gone; without a point it was taken away. */
export function gestureEnd(
  dial: BirthDialState,
  point: DialPoint | undefined,
  labels: readonly MonthLabelBox[] = [],
): void {
  const { gesture } = dial;
  if (!gesture) return;
  dial.gesture = undefined;
  if (gesture.target === 'year') releaseYears(dial, gesture, point);
  else if (gesture.target === 'pin') releasePin(dial, gesture);
  else if (gesture.target === 'sky') releaseSun(dial, gesture, point);
  else if (gesture.isPressing) releasePlate(dial, gesture);
  else if (point) tapPlate(dial, point, labels);
}

const fastestYears = 40;

function releaseYears(
  dial: BirthDialState,
  gesture: DialGesture,
  point: DialPoint | undefined,
): void {
  const { yearRing, layout, look } = dial;
  const speed = clamp(releaseVelocity(gesture, dial.nowMs), -fastestYears, fastestYears);
  const isTap = !gesture.isPressing && point;
  const { left, width, pixelsPerYear } = layout.years;
  const way = isTap ? (point.x - left - width / 2) / pixelsPerYear : speed * 0.16;
  dial.isTouched = true;
  dial.engage();
  yearRing.target = dial.clampYear(nearest(yearRing.value + way));
  yearRing.velocity = 0;
  yearRing.phase = look.isStill ? 'idle' : 'snap';
  if (look.isStill) yearRing.value = yearRing.target;
}

function releasePin(dial: BirthDialState, { kind }: DialGesture): void {
  if (kind === 'pull' && dial.pin.value >= 1) dial.clearDate({ atOnce: true });
  else dial.pin.velocity = 0;
}

const belowTheSky = 40;
const fallingSunSpeed = 380;

function releaseSun(
  dial: BirthDialState,
  gesture: DialGesture,
  point: DialPoint | undefined,
): void {
  const { layout, hourRing, pulledSun, look } = dial;
  const { sky } = layout;
  dial.isTouched = true;
  if (gesture.kind === 'pull') {
    const isOut = point && pulledSun && point.y > sky.top + sky.height + belowTheSky;
    if (!isOut) {
      dial.restHour();
      return;
    }
    dial.forgetHour();
    if (look.isStill) dial.revision += 1;
    else dial.fallingSun = { ...pulledSun, speed: fallingSunSpeed };
    dial.cues.settle();
    return;
  }
  if (!gesture.kind) hourRing.value = hourAtX(layout, gesture.start.x);
  const branch = hourBranchOf(floorMod(nearest(hourRing.value), 24));
  const keepsMinute =
    dial.exactMinute !== undefined && hourBranchOf(Math.floor(dial.exactMinute / 60)) === branch;
  if (!keepsMinute) {
    dial.exactMinute = undefined;
    dial.hour = clamp(2 * nearest(hourRing.value / 2), 0, 22);
  }
  dial.restHour();
  dial.cues.nudge();
}

const fastestDays = 160;
const slowestGlide = 7;

function releasePlate(dial: BirthDialState, gesture: DialGesture): void {
  const wheel = dial.driver;
  if (dial.look.isStill) {
    dial.restWheels(dayAt(wheel.value, dial.days));
    return;
  }
  wheel.velocity = clamp(releaseVelocity(gesture, dial.nowMs), -fastestDays, fastestDays);
  wheel.phase = Math.abs(wheel.velocity) > slowestGlide ? 'glide' : 'snap';
  wheel.target = dayAt(wheel.value + 0.08 * wheel.velocity, dial.days);
}

function tapPlate(
  dial: BirthDialState,
  { x, y }: DialPoint,
  labels: readonly MonthLabelBox[],
): void {
  const label = labels.find(
    ({ left, top, right, bottom }) => x >= left && x < right && y >= top && y < bottom,
  );
  if (!label) {
    if (dial.hasDate) return;
    dial.nudgedAtMs = dial.nowMs;
    dial.cues.nudge();
    return;
  }
  dial.chooseDate();
  dial.jumpToDay(label.day, label.wheel);
}
