import { Notifier, ValueNotifier } from '#base/notifier.ts';
import { clamp } from '#base/numbers.ts';
import { everyFrame } from '#ui/motion/frame-loop.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { isNear, pullFor, restingAt } from '#ui/motion/sprung.ts';
import type { ScrubCues } from './scrub-feedback.ts';
import { edgePath, jumpPath, type ScrubPath, sweepPath } from './scrub-paths.ts';
import {
  dayAt,
  dayIntoRange,
  intoRange,
  isInRange,
  lastPosition,
  minuteAt,
  minutesPerDay,
  positionOf,
} from './scrub-range.ts';

interface TimeScrubOptions {
  readonly dayNumber: number;
  /** The position of the present moment. */
  readonly now: () => number;
  /** The minute at which a day opens that isn't today. */
  readonly openingMinute: (dayNumber: number) => number;
  readonly cues: ScrubCues;
}

interface ScrubWay {
  readonly silentDays?: boolean;
  readonly silentHours?: boolean;
  /** May go beyond the first and the last day, which then pull it back. */
  readonly loose?: boolean;
}

const silent: ScrubWay = { silentDays: true, silentHours: true };

/** Tells whether the movement goes on. */
type MotionStep = (elapsedMs: number, seconds: number) => boolean;

/** A frame that came late must not throw the sky far. */
const longestFrameMs = 50;
/** Beyond the ends the sky follows a finger so much less, and so many minutes at most. */
const edgeShare = 0.35;
const edgeMinutes = 400;
const slowestFling = 30;
/** Pixels per second, lost each second. */
const flingFriction = 1200;
const returning = { stiffness: 600, damping: 49 };
const longestStepSeconds = 0.004;
const atEnd = { distance: 0.05, speed: 0.5 };
/** So near to the last "now", the sky follows the clock. */
const nowReach = 1.5;
const boundaries = Array.from({ length: 12 }, (_, place) => 60 * (2 * place + 1));
const keyMinutes = 10;

/**
 * The moment on show on the day page, which fingers push, fling and catch. Listeners hear of every
 * movement, `dayNumber` only of another day and `atRest` of its beginning and end.
 */
export class TimeScrubController extends Notifier {
  readonly dayNumber: ValueNotifier<number>;
  readonly today: ValueNotifier<number>;
  readonly atRest = new ValueNotifier(true);
  /** Tells when the sky is elsewhere at once, for those who want less motion. */
  readonly leapt = new Notifier();
  /** How wide a day is under the finger. */
  stripWidth = 390;

  readonly #options: TimeScrubOptions;
  #position: number;
  /** Where the finger would be without the pull of the ends; nothing while none is down. */
  #dragged: number | undefined;
  #stopFrames: (() => void) | undefined;
  /** The day to which a jump is on its way. */
  #jumpTarget: number | undefined;
  /** The last "now" that was on show. */
  #followed: number | undefined;
  #clockMs = 0;
  #lastBoundaryMs = Number.NEGATIVE_INFINITY;

  constructor(options: TimeScrubOptions) {
    super();
    this.#options = options;
    const today = dayAt(options.now());
    const dayNumber = dayIntoRange(options.dayNumber);
    this.today = new ValueNotifier(today);
    this.dayNumber = new ValueNotifier(dayNumber);
    this.#position = this.#openingPosition(dayNumber);
    if (dayNumber === today) this.#followed = this.#position;
  }

  get position(): number {
    return this.#position;
  }

  /** Of the day on show; beyond the ends it is below 0 or above 1440. */
  get minute(): number {
    return minuteAt(this.#position);
  }

  get isOnToday(): boolean {
    return this.dayNumber.value === dayAt(this.#options.now());
  }

  /** Stays where it is. */
  stop(): void {
    this.#stop();
    this.#dragged = undefined;
    this.atRest.value = true;
  }

  /** Today's sky as it was at midnight, from where `sweepToday` goes on. */
  awaitSweep(): void {
    this.#moveTo(positionOf(dayAt(this.#options.now()), 0.5), silent);
    this.#followed = undefined;
  }

  /** The day before or after, through the night. Further steps add up while it is on its way. */
  stepDay(delta: number): void {
    const target = (this.#jumpTarget ?? this.dayNumber.value) + delta;
    if (dayIntoRange(target) !== target) this.#giveAtEdge(Math.sign(delta));
    else this.goToDay(target);
  }

  goToDay(dayNumber: number): void {
    const target = dayIntoRange(dayNumber);
    this.#jumpTo(this.#openingPosition(target));
  }

  goToNow(): void {
    this.#jumpTo(this.#options.now(), { strides: true });
  }

  /** Today's sky from midnight on, up to now. */
  sweepToday(): void {
    const now = this.#options.now();
    this.#stop();
    this.#followed = now;
    if (prefersReducedMotion()) {
      this.#leapTo(now);
      return;
    }
    const start = positionOf(dayAt(now), 0.5);
    this.#moveTo(start, silent);
    this.#follow(sweepPath(start, now));
  }

  beginDrag(): void {
    this.#stop();
    const at = this.#position;
    // A sky that is caught on its way back to an end stays under the finger.
    this.#dragged = intoRange(at) + (at - intoRange(at)) / edgeShare;
    this.atRest.value = false;
  }

  /** To the right is later. */
  dragBy(pixels: number): void {
    if (this.#dragged === undefined) this.beginDrag();
    const dragged = this.#dragged! + (pixels * minutesPerDay) / this.stripWidth;
    this.#dragged = dragged;
    const inside = intoRange(dragged);
    const given = clamp((dragged - inside) * edgeShare, -edgeMinutes, edgeMinutes);
    this.#moveTo(inside + given, { loose: true });
  }

  endDrag(pixelsPerSecond = 0): void {
    if (this.#dragged === undefined) return;
    this.#dragged = undefined;
    if (!isInRange(this.#position)) {
      this.#springTo(intoRange(this.#position));
    } else if (this.isOnToday) this.#returnToNow();
    else if (prefersReducedMotion() || Math.abs(pixelsPerSecond) < slowestFling) this.#settle();
    else this.#fling(pixelsPerSecond);
  }

  /** A finger on a sky that was flung holds it; on its way to another day it isn't stopped. */
  catch(): void {
    if (this.#stopFrames && this.#jumpTarget === undefined) this.beginDrag();
  }

  /** As a finger would, to the next full ten minutes, until `endDrag`. */
  pushByKey(direction: number): void {
    if (this.#dragged === undefined) this.beginDrag();
    const steps = this.#position / keyMinutes;
    const next = direction > 0 ? Math.floor(steps + 1e-6) + 1 : Math.ceil(steps - 1e-6) - 1;
    this.#dragged = intoRange(next * keyMinutes);
    this.#moveTo(this.#dragged);
  }

  /** Asked now and then: a sky that shows the present goes along with it. */
  followClock(): void {
    const now = this.#options.now();
    const hadToday = this.today.value === this.dayNumber.value;
    this.today.value = dayAt(now);
    if (!this.atRest.value) return;
    const isFollowing =
      this.#followed !== undefined && Math.abs(this.#position - this.#followed) <= nowReach;
    if (isFollowing) {
      this.#followed = now;
      this.#moveTo(now, silent);
    } else if (!hadToday && this.isOnToday) this.#returnToNow();
  }

  #openingPosition(dayNumber: number): number {
    const now = this.#options.now();
    return dayNumber === dayAt(now)
      ? now
      : positionOf(dayNumber, this.#options.openingMinute(dayNumber));
  }

  #moveTo(position: number, { loose = false, ...way }: ScrubWay = {}): void {
    const before = this.#position;
    this.#position = loose ? position : intoRange(position);
    this.#sound(before, way);
    this.dayNumber.value = dayAt(this.#position);
    this.notify();
  }

  #sound(before: number, { silentDays = false, silentHours = false }: ScrubWay): void {
    const after = this.#position;
    if (before === after) return;
    const midnight = Math.floor(after / minutesPerDay) * minutesPerDay;
    if (!silentDays && dayAt(before) !== dayAt(after)) this.#options.cues.dayTurn();
    if (silentHours) return;
    const [from, to] = [before - midnight, after - midnight];
    const isPassed = (minute: number) =>
      (from < minute && minute <= to) || (from > minute && minute >= to);
    if (!boundaries.some(isPassed)) return;
    const passedMs = this.#clockMs - this.#lastBoundaryMs;
    this.#lastBoundaryMs = this.#clockMs;
    const aSecond = passedMs > 0 && passedMs < 1000 ? 1000 / passedMs : 0;
    this.#options.cues.doubleHour((aSecond * Math.PI) / 12);
  }

  #jumpTo(target: number, { strides = false } = {}): void {
    const day = dayAt(target);
    const days = day - this.dayNumber.value;
    this.#stop();
    this.#dragged = undefined;
    this.#followed = day === dayAt(this.#options.now()) ? target : undefined;
    if (days === 0) {
      this.#springTo(target);
      return;
    }
    if (prefersReducedMotion()) {
      this.#leapTo(target);
      return;
    }
    const path = jumpPath({ from: this.#position, to: target, days, strides });
    const isFar = Math.abs(days) > 1;
    this.#follow(path, { silentHours: true, silentDays: isFar, hops: isFar });
    this.#jumpTarget = day;
  }

  #giveAtEdge(direction: number): void {
    this.#stop();
    this.#follow(edgePath(this.#position, direction), { ...silent, settles: false });
  }

  #returnToNow(): void {
    const { now } = this.#options;
    this.#followed = now();
    if (prefersReducedMotion()) {
      this.#moveTo(now(), { silentHours: true });
      this.#settle();
      return;
    }
    this.#springTo(this.#followed);
  }

  /** For those who want less motion. */
  #leapTo(position: number): void {
    this.#moveTo(position, silent);
    this.leapt.notify();
    this.#settle();
  }

  #settle(): void {
    this.#stop();
    this.atRest.value = true;
    this.#options.cues.settle();
  }

  #stop(): void {
    this.#stopFrames?.();
    this.#stopFrames = undefined;
    this.#jumpTarget = undefined;
  }

  /** Goes on until the step says that it is over, or something else takes its place. */
  #run(step: MotionStep, { settles = true } = {}): void {
    this.#stop();
    this.atRest.value = false;
    let lastMs: number | undefined;
    let elapsedMs = 0;
    const stop = everyFrame((nowMs) => {
      const passedMs = clamp(nowMs - (lastMs ?? nowMs), 0, longestFrameMs);
      lastMs = nowMs;
      elapsedMs += passedMs;
      this.#clockMs += passedMs;
      const goesOn = step(elapsedMs, passedMs / 1000);
      if (this.#stopFrames !== stop) return false;
      if (goesOn) return true;
      this.#stop();
      if (settles) this.#settle();
      else this.atRest.value = true;
      return false;
    });
    this.#stopFrames = stop;
  }

  #follow(
    { positionAt, durationMs }: ScrubPath,
    { hops = false, settles, ...way }: ScrubWay & { hops?: boolean; settles?: boolean } = {},
  ): void {
    this.#run(
      (elapsedMs) => {
        const day = this.dayNumber.value;
        this.#moveTo(positionAt(elapsedMs), way);
        if (hops && this.dayNumber.value !== day) this.#options.cues.dayHop();
        return elapsedMs < durationMs;
      },
      { settles },
    );
  }

  #springTo(end: number): void {
    const sky = restingAt(this.#position);
    this.#run((_, seconds) => {
      pullFor(sky, end, returning, seconds, longestStepSeconds);
      const isThere = isNear(sky, end, atEnd);
      this.#moveTo(isThere ? end : sky.value, { silentHours: true, loose: !isThere });
      return !isThere;
    });
  }

  #fling(pixelsPerSecond: number): void {
    const minutesPerPixel = minutesPerDay / this.stripWidth;
    const direction = Math.sign(pixelsPerSecond);
    let speed = Math.abs(pixelsPerSecond) * minutesPerPixel;
    this.#run((_, seconds) => {
      const before = speed;
      speed = Math.max(0, speed - flingFriction * minutesPerPixel * seconds);
      const position = this.#position + ((direction * (before + speed)) / 2) * seconds;
      this.#moveTo(position);
      if (position <= 0 || position >= lastPosition) return false;
      if (this.isOnToday) this.#returnToNow();
      return speed > 0;
    });
  }
}
