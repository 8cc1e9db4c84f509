import { Notifier, ValueNotifier } from '#base/notifier.ts';
import { everyFrame } from '#ui/motion/frame-loop.ts';
import type { BirthDialFrame } from './birth-dial-frame.ts';
import type { BirthDialState, DialLook } from './birth-dial-state.ts';
import { gestureEnd } from './dial-gestures.ts';
import type { BirthDialLayout } from './dial-layout.ts';
import { frameStep, settledFrame } from './frame-step.ts';

/** How the dial stands. Changes when it starts to move and when it has come to rest, not between. */
export interface DialStatus {
  readonly isEngaged: boolean;
  readonly isTouched: boolean;
  readonly hasDate: boolean;
  readonly isSettled: boolean;
  /** What it was set to when it last rested. */
  readonly rest: Pick<BirthDialFrame, 'captions' | 'year'> & {
    readonly day: number;
    readonly hour: number | undefined;
  };
}

/** Stars and clouds need no more than this while nobody touches the dial. */
const idleFrameMs = 1000 / 30;
/** Frames don't come to the millisecond. */
const toleranceMs = 4;

/** Drives a birth dial that is on screen: on every frame while it moves, seldom while it rests. */
export class SceneClock {
  readonly dial: BirthDialState;
  /** For views, which draw themselves anew when either changes. */
  readonly layout: ValueNotifier<BirthDialLayout>;
  readonly look: ValueNotifier<DialLook>;
  /** A new picture is there. */
  readonly frames = new Notifier();
  /** Something has jumped, so that the old picture should fade out over the new one. */
  readonly jumps = new Notifier();
  readonly status: ValueNotifier<DialStatus>;
  /** Changes while the dial turns. */
  readonly captions: ValueNotifier<BirthDialFrame['captions']>;
  #baseMs = performance.now();
  #stop: (() => void) | undefined;
  #isPaused = false;
  #lastMs = -1e9;
  #revision = 0;

  constructor(dial: BirthDialState) {
    this.dial = dial;
    this.layout = new ValueNotifier(dial.layout);
    this.look = new ValueNotifier(dial.look);
    const frame = frameStep(dial, 0);
    this.captions = new ValueNotifier(frame.captions);
    this.status = new ValueNotifier(statusOf(dial, frame));
  }

  /** For a window of another shape, in which a finger that turns the dial has lost its place. */
  layOut(layout: BirthDialLayout): void {
    const { dial } = this;
    if (dial.layout === layout) return;
    gestureEnd(dial, undefined);
    dial.layout = layout;
    frameStep(dial, dial.nowMs);
    this.layout.value = layout;
    this.#run();
  }

  wear(look: DialLook): void {
    if (this.dial.look === look) return;
    this.act((dial) => {
      dial.look = look;
    });
    this.look.value = look;
  }

  /** Changes the dial as of a moment of this page's time, and lets it go on from there. */
  act<Result>(change: (dial: BirthDialState) => Result, atMs = performance.now()): Result {
    const { dial } = this;
    // Some browsers stamp a touch seconds ahead of the page's time.
    dial.syncTo(Math.min(atMs, performance.now()) - this.#baseMs);
    const result = change(dial);
    this.#run();
    return result;
  }

  /** Whatever still turns is at once where it will come to rest, without the finger that turns it. */
  finish(): void {
    const { dial } = this;
    this.act(() => gestureEnd(dial, undefined));
    const beforeMs = dial.nowMs;
    const frame = settledFrame(dial);
    // The scene is that much further on than the page.
    this.#baseMs -= dial.nowMs - beforeMs;
    this.#show(frame);
  }

  resume(): void {
    this.#isPaused = false;
    this.#run();
  }

  #run(): void {
    if (this.#isPaused) return;
    this.#stop ??= everyFrame((nowMs) => this.#onFrame(nowMs - this.#baseMs));
  }

  pause(): void {
    this.#isPaused = true;
    this.#stop?.();
    this.#stop = undefined;
  }

  #onFrame(atMs: number): boolean {
    const { dial } = this;
    if (!dial.isMoving && atMs - this.#lastMs < idleFrameMs - toleranceMs) return true;
    this.#lastMs = atMs;
    this.#show(frameStep(dial, Math.max(atMs, dial.nowMs)));
    if (dial.isMoving || !dial.look.isStill) return true;
    this.#stop = undefined;
    return false;
  }

  #show(frame: BirthDialFrame): void {
    const { dial } = this;
    if (dial.revision !== this.#revision) {
      this.#revision = dial.revision;
      this.jumps.notify();
    }
    this.frames.notify();
    this.#tell(frame);
  }

  #tell(frame: BirthDialFrame): void {
    const { dial, captions, status } = this;
    if (!areSameCaptions(frame.captions, captions.value)) captions.value = frame.captions;
    const before = status.value;
    const now = statusOf(dial, frame);
    const isSame =
      now.isSettled === before.isSettled &&
      now.isEngaged === before.isEngaged &&
      now.isTouched === before.isTouched &&
      now.hasDate === before.hasDate &&
      (!now.isSettled || before.rest.captions === captions.value);
    if (isSame) return;
    const rest = now.isSettled ? { ...now.rest, captions: captions.value } : before.rest;
    status.value = { ...now, rest };
  }
}

function statusOf(dial: BirthDialState, { captions, year }: BirthDialFrame): DialStatus {
  const { isEngaged, isTouched, hasDate, isSettled, day, hour } = dial;
  return { isEngaged, isTouched, hasDate, isSettled, rest: { captions, year, day, hour } };
}

const areSameCaptions = (a: BirthDialFrame['captions'], b: BirthDialFrame['captions']): boolean =>
  a.every((line, place) => isSameLine(line, b[place]!));

function isSameLine(
  a: BirthDialFrame['captions'][number],
  b: BirthDialFrame['captions'][number],
): boolean {
  return (
    a.isActive === b.isActive &&
    a.pulses === b.pulses &&
    a.items.length === b.items.length &&
    a.items.every((item, place) => {
      const { segment, opacity, changes } = b.items[place]!;
      return (
        item.segment.text === segment.text && item.opacity === opacity && item.changes === changes
      );
    })
  );
}
