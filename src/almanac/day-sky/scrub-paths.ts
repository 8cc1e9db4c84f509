import { clamp, lerp, roundHalfAwayFromZero } from '#base/numbers.ts';
import { type Curve, linear } from '#ui/motion/curves.ts';
import { minutesPerDay } from './scrub-range.ts';

/** A position to be reached by a time, along a curve from the one before. */
interface ScrubKeyframe {
  readonly atMs: number;
  readonly position: number;
  readonly curve: Curve;
}

const easeInQuad: Curve = (share) => share ** 2;
const easeOutCubic: Curve = (share) => 1 - (1 - share) ** 3;
const easeInOutQuad: Curve = (share) =>
  share < 0.5 ? 2 * share ** 2 : 1 - (2 - 2 * share) ** 2 / 2;

function positionAlong(frames: readonly ScrubKeyframe[], elapsedMs: number): number {
  const next = frames.findIndex(({ atMs }, place) => place > 0 && atMs >= elapsedMs);
  const place = next < 0 ? frames.length - 1 : next;
  const from = frames[place - 1]!;
  const to = frames[place]!;
  const span = to.atMs - from.atMs;
  const share = span === 0 ? 1 : clamp((elapsedMs - from.atMs) / span, 0, 1);
  return lerp(from.position, to.position, to.curve(share));
}

const dawn = 4 * 60;
const evening = 20 * 60;
const stepMs = 160;
const dayMs = 240;
/** From so many days away, the way to now takes three strides. */
const farDays = 8;

interface Jump {
  readonly from: number;
  readonly to: number;
  /** Days between the two. */
  readonly days: number;
  readonly strides?: boolean;
}

/** A movement through the days: where it is at a time, until it has arrived. */
export interface ScrubPath {
  readonly durationMs: number;
  readonly positionAt: (elapsedMs: number) => number;
}

const pathAlong = (frames: readonly ScrubKeyframe[]): ScrubPath => ({
  durationMs: frames.at(-1)!.atMs,
  positionAt: (elapsedMs) => positionAlong(frames, elapsedMs),
});

const startOfDay = (position: number): number =>
  Math.floor(position / minutesPerDay) * minutesPerDay;

/**
 * Through the nights: forward by way of each evening, back by way of each dawn. A stride leaves
 * out the days under it and no part of a night, or the sky would flicker.
 */
export function jumpPath({ from, to, days, strides = false }: Jump): ScrubPath {
  const direction = Math.sign(days);
  const hops = strides && Math.abs(days) >= farDays ? 3 : Math.abs(days);
  const firstDay = startOfDay(from);
  const frames = jumpKeyframes(from - firstDay, to - startOfDay(to), direction * hops);
  const path = pathAlong(frames);
  const positionAt = (elapsedMs: number) => {
    const walked = path.positionAt(elapsedMs);
    const hop = Math.floor(walked / minutesPerDay);
    const day = roundHalfAwayFromZero((hop * days) / (direction * hops));
    return firstDay + day * minutesPerDay + (walked - hop * minutesPerDay);
  };
  return { ...path, positionAt };
}

/** Counted from the start of the first day, as if the days that are passed followed each other. */
function jumpKeyframes(fromMinute: number, toMinute: number, days: number): ScrubKeyframe[] {
  const forward = days > 0;
  const direction = Math.sign(days);
  const turn = forward ? evening : dawn;
  const leaving = forward ? Math.max(evening, fromMinute + 10) : Math.min(dawn, fromMinute - 10);
  const start: readonly ScrubKeyframe[] = [
    { atMs: 0, position: fromMinute, curve: linear },
    { atMs: stepMs, position: leaving, curve: easeInQuad },
    ...Array.from({ length: Math.abs(days) - 1 }, (_, place) => ({
      atMs: stepMs + dayMs * (place + 1),
      position: direction * (place + 1) * minutesPerDay + turn,
      curve: linear,
    })),
  ];
  const before = start.at(-1)!;
  const lastDay = days * minutesPerDay;
  const arriving = forward
    ? Math.max(lastDay + Math.min(dawn, toMinute - 10), before.position + 1)
    : Math.min(lastDay + Math.max(evening, toMinute + 10), before.position - 1);
  return [
    ...start,
    { atMs: before.atMs + stepMs, position: arriving, curve: linear },
    { atMs: before.atMs + 2 * stepMs, position: lastDay + toMinute, curve: easeOutCubic },
  ];
}

const givenMinutes = 14;

/** The sky gives a little where there is no further day. */
export const edgePath = (position: number, direction: number): ScrubPath =>
  pathAlong([
    { atMs: 0, position, curve: linear },
    { atMs: 120, position: position + givenMinutes * direction, curve: easeOutCubic },
    { atMs: 320, position, curve: easeInOutQuad },
  ]);

/** A whole day up to now, as it greets people the first time. */
export const sweepPath = (start: number, now: number): ScrubPath =>
  pathAlong([
    { atMs: 0, position: start, curve: linear },
    { atMs: 440, position: lerp(start, now, 0.92), curve: easeInOutQuad },
    { atMs: 600, position: now, curve: easeOutCubic },
  ]);
