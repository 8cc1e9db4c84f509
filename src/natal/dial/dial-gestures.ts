/*
 * Turns one finger on the dial into movements of its sun, pin, wheels and years. The touch picks a
 * target from the layout and stores a gesture on the dial; each move passes on the way from the
 * start and the step since the last point; the end removes the gesture and lets its part roll out,
 * rest or jump. Whether a touch is a tap, a turn or a pull is settled only after a few units of
 * way. Without a stored gesture, moves and ends do nothing.
 */
import { clamp } from '#base/numbers.ts';
import type { BirthDialState } from './birth-dial-state.ts';
import type { DialGesture, DialPoint, MonthLabelBox, WheelName } from './dial-gesture.ts';
import type { BirthDialLayout } from './dial-layout.ts';
import { hourAtX, pixelsPerHour, sunPlaceAt } from './sky-places.ts';

const pinPullPixels = 48;
const startPixels = 3;
const decidePixels = 6;

/**
 * The given fields come last and replace the defaults. Each gesture gets a samples array of its
 * own, which takeSample changes in place.
 */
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
  turned: 0,
  samples: [],
  ...fields,
});

function isInSky({ sky }: BirthDialLayout, { x, y }: DialPoint): boolean {
  const isInside = x >= sky.left && x <= sky.left + sky.width;
  return isInside && y >= sky.top && y <= sky.top + sky.height;
}

/**
 * Reaches 22 to either side and from 10 above the pin to a little below its foot: on the page
 * layout, y from 596 to 674.
 */
function isOnPin({ plate }: BirthDialLayout, { x, y }: DialPoint): boolean {
  const { centre, pinHeight, scale } = plate;
  const isBeside = Math.abs(x - centre.x) > 22;
  return !isBeside && y >= centre.y - pinHeight - 10 && y <= centre.y + 14 * scale;
}

/** The wheel under a point of the plate. */
function wheelAt({ plate, years }: BirthDialLayout, { x, y }: DialPoint): WheelName | undefined {
  const { centre, radiusX, radiusY, scale, isWhole } = plate;
  // The year strip lies over the lower part of the plate, so from its top downwards a point
  // belongs to the years.
  if (y <= centre.y - radiusY - 34 * scale || y >= years.top) return undefined;
  if (!isWhole && y > centre.y + 30 * scale) return undefined;
  // Dividing by both radii makes a circle of the ellipse, with the rim at 1. With radiusX 300, a
  // point 240 beside the centre gives 0.8 and the outer wheel, one at 225 gives 0.75 and the
  // inner. Up to 1.16, touches just outside the rim count too.
  const radius = Math.hypot((x - centre.x) / radiusX, (y - centre.y) / radiusY);
  if (radius > 1.16) return undefined;
  return radius >= 0.7825 ? 'outer' : 'inner';
}

/** Takes a finger, if there is something under it that turns. */
export function gestureDown(dial: BirthDialState, point: DialPoint): boolean {
  const { layout, nowMs, hasDate } = dial;
  dial.gesture = undefined;
  if (isInSky(layout, point)) {
    if (!hasDate) return false;
    const startsHour = dial.hour === undefined;
    dial.sun.grab(hourAtX(layout.sky, point.x - layout.sky.left));
    dial.gesture = gestureFrom('sky', point, nowMs, { startsHour, isPressing: true });
    return true;
  }
  // Comes before the plate, since the pin stands on it and wheelAt would take the same points.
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
  dial.years.grab();
  dial.gesture = gestureFrom('year', point, nowMs);
  return true;
}

export function gestureMove(dial: BirthDialState, point: DialPoint): void {
  const { gesture, nowMs } = dial;
  if (!gesture) return;
  const way = { x: point.x - gesture.start.x, y: point.y - gesture.start.y };
  const step = point.x - gesture.last.x;
  // At least 1, because turnPlate divides by it and two moves can have the same time.
  const passedMs = Math.max(1, nowMs - gesture.last.atMs);
  gesture.last = { x: point.x, atMs: nowMs };
  if (gesture.target === 'year') turnYears(dial, gesture, way.x, step);
  else if (gesture.target === 'plate') turnPlate(dial, gesture, way.x, step, passedMs);
  else if (gesture.target === 'pin') pullPin(dial, gesture, way);
  else moveSun(dial, gesture, way, step, point);
}

/**
 * The strip follows from the first move on; isPressing only tells a drag from a tap at release.
 * Going right leads to earlier years: 72 units on the page layout are one year back.
 */
function turnYears(dial: BirthDialState, gesture: DialGesture, way: number, step: number): void {
  const { years, layout, look } = dial;
  if (!gesture.isPressing && Math.abs(way) > startPixels) {
    gesture.isPressing = true;
    dial.engage();
  }
  years.drag(-step / layout.years.pixelsPerYear, look);
  takeSample(gesture, dial.nowMs, years.place);
}

/** The wheels lie nearer to the middle than the rim does. */
const wheelRadius: Readonly<Record<WheelName, number>> = { outer: 0.8575, inner: 0.705 };
const frameMs = 16.67;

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
    dial.grabWheel(gesture.wheel);
  }
  const pixelsPerRadian = dial.layout.plate.radiusX * wheelRadius[gesture.wheel];
  // The step is a part of the wheel's circumference, and so of the year. On the page's outer
  // wheel, 10 units to the left of about 1616 are some 2.26 of 365 days.
  let days = (-step / (pixelsPerRadian * 2 * Math.PI)) * dial.days;
  // Slow fingers want to find one day among many.
  if (Math.abs(days) / (passedMs / frameMs) < 0.5) days /= 2;
  dial.wheels.drag(days);
  // The sum is sampled and not the wheel's place, which wraps at the end of the year and would
  // give a false speed there.
  gesture.turned += days;
  takeSample(gesture, dial.nowMs, gesture.turned);
}

/**
 * Must be clearly steeper than a diagonal: 12 down and 10 aside is a pull, 11 down and 10 aside is
 * not.
 */
const isDownward = (way: DialPoint): boolean => way.y > 1.1 * Math.abs(way.x);

function pullPin(dial: BirthDialState, gesture: DialGesture, way: DialPoint): void {
  if (!gesture.kind) {
    if (Math.hypot(way.x, way.y) <= decidePixels) return;
    if (!isDownward(way)) {
      // A sideways finger becomes a plate gesture for good, already pressing, so later moves reach
      // turnPlate and the release lets the wheels roll.
      dial.gesture = { ...gesture, target: 'plate', isPressing: true };
      dial.grabWheel(gesture.wheel);
      return;
    }
    gesture.kind = 'pull';
    gesture.isPressing = true;
  }
  dial.pullPin(way.y / pinPullPixels);
}

function moveSun(
  dial: BirthDialState,
  gesture: DialGesture,
  way: DialPoint,
  step: number,
  point: DialPoint,
): void {
  const { sun, layout } = dial;
  const { sky } = layout;
  // Decided once and then kept, so a turn can't become a pull halfway. A touch that began without
  // an hour can only turn.
  if (!gesture.kind && Math.hypot(way.x, way.y) > decidePixels) {
    const pulls = isDownward(way) && dial.hour !== undefined && !gesture.startsHour;
    gesture.kind = pulls ? 'pull' : 'turn';
  }
  // A turn adds steps, while a pull gives the finger's place measured from the corner of the sky.
  if (gesture.kind === 'turn') sun.drag(step / pixelsPerHour(sky));
  else if (gesture.kind === 'pull') sun.pullTo({ x: point.x - sky.left, y: point.y - sky.top });
}

const sampleWindowMs = 90;

function takeSample({ samples }: DialGesture, atMs: number, value: number): void {
  samples.push({ atMs, value });
  // Two samples stay however old they are, as a speed needs both.
  while (samples.length > 2 && atMs - samples[0]!.atMs > sampleWindowMs) samples.shift();
}

/** A finger that rests before it lets go flings nothing. */
function releaseVelocity({ samples }: DialGesture, nowMs: number): number {
  const [first, last] = [samples[0], samples.at(-1)];
  // More than 60 ms without a sample counts as rest. Otherwise going from 2 to 5 within 60 ms
  // gives 50 a second; spans of 5 ms or less give 0, being too short to divide by.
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
  else if (gesture.target === 'pin') dial.releasePin();
  else if (gesture.target === 'sky') releaseSun(dial, gesture, point);
  else if (gesture.isPressing) dial.releaseWheels(releaseVelocity(gesture, dial.nowMs));
  else if (point) tapPlate(dial, point, labels);
}

const fastestYears = 40;

function releaseYears(
  dial: BirthDialState,
  gesture: DialGesture,
  point: DialPoint | undefined,
): void {
  const speed = clamp(releaseVelocity(gesture, dial.nowMs), -fastestYears, fastestYears);
  const isTap = !gesture.isPressing && point;
  const { left, width, pixelsPerYear } = dial.layout.years;
  // A tap goes by its distance from the middle of the strip: 72 to the right is one year on the
  // page layout. A fling goes at most 40 * 0.16 = 6.4 years.
  dial.releaseYears(isTap ? (point.x - left - width / 2) / pixelsPerYear : speed * 0.16);
}

function isOnSun(sky: BirthDialLayout['sky'], { x, y }: DialPoint, hour: number): boolean {
  const sun = sunPlaceAt(sky, hour);
  return Math.hypot(x - sun.x, y - sun.y) <= sky.sunRadius;
}

const belowTheSky = 40;

/**
 * A pulled sun loses its hour only when let go more than 40 below the sky, past y 420 on the page
 * layout; a finger taken away puts it back to rest. A tap goes by where it began, and on the sun
 * itself it leaves the hour alone.
 */
function releaseSun(
  dial: BirthDialState,
  gesture: DialGesture,
  point: DialPoint | undefined,
): void {
  const { layout, sun } = dial;
  const { left, top, height } = layout.sky;
  if (gesture.kind === 'pull') {
    if (point && point.y > top + height + belowTheSky) dial.clearHour({ falls: true });
    else dial.restSun();
    return;
  }
  const tapped = { x: gesture.start.x - left, y: gesture.start.y - top };
  if (gesture.kind) sun.letGo();
  else if (gesture.startsHour || !isOnSun(layout.sky, tapped, sun.place))
    sun.letGo(hourAtX(layout.sky, tapped.x));
  dial.restSun();
  dial.feel.nudge();
}

function tapPlate(
  dial: BirthDialState,
  { x, y }: DialPoint,
  labels: readonly MonthLabelBox[],
): void {
  // Right and bottom edges are left out, so boxes that touch don't share a point; where boxes
  // overlap, the first one wins.
  const label = labels.find(
    ({ left, top, right, bottom }) => x >= left && x < right && y >= top && y < bottom,
  );
  if (!label) {
    if (dial.hasDate) return;
    dial.nudge();
    return;
  }
  dial.chooseDate();
  dial.jumpToDay(label.day, label.wheel);
}
