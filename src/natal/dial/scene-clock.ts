import { Notifier, ValueNotifier } from '#base/notifier.ts';
import { everyFrame } from '#ui/motion/frame-loop.ts';
import type { BirthDialFrame } from './birth-dial-frame.ts';
import type { BirthDialState } from './birth-dial-state.ts';
import { frameStep } from './frame-step.ts';

/** What stands beside the pictures, and needs no new words on most frames. */
export interface DialContent extends Pick<BirthDialFrame, 'captions' | 'year'> {
  readonly isEngaged: boolean;
  readonly hasDate: boolean;
  readonly hasHour: boolean;
  readonly isSettled: boolean;
}

/** Stars and clouds need no more than this while nobody touches the dial. */
const idleFrameMs = 1000 / 30;
/** Frames don't come to the millisecond. */
const toleranceMs = 4;

/** Drives a birth dial that is on screen: on every frame while it moves, seldom while it rests. */
export class SceneClock {
  readonly dial: BirthDialState;
  /** A new picture is there. */
  readonly frames = new Notifier();
  /** Something has jumped, so that the old picture should fade out over the new one. */
  readonly jumps = new Notifier();
  readonly content: ValueNotifier<DialContent>;
  readonly #baseMs = performance.now();
  #stop: (() => void) | undefined;
  #lastMs = -1e9;
  #revision = 0;

  constructor(dial: BirthDialState) {
    this.dial = dial;
    this.content = new ValueNotifier(contentOf(dial, frameStep(dial, 0)));
  }

  /** Changes the dial at the present moment of its scene, and lets it go on from there. */
  act<Result>(change: (dial: BirthDialState) => Result): Result {
    const { dial } = this;
    dial.nowMs = Math.max(dial.nowMs, performance.now() - this.#baseMs);
    const result = change(dial);
    dial.isMoving = true;
    this.resume();
    return result;
  }

  resume(): void {
    this.#stop ??= everyFrame((nowMs) => this.#onFrame(nowMs - this.#baseMs));
  }

  pause(): void {
    this.#stop?.();
    this.#stop = undefined;
  }

  #onFrame(atMs: number): boolean {
    const { dial } = this;
    if (!dial.isMoving && atMs - this.#lastMs < idleFrameMs - toleranceMs) return true;
    this.#lastMs = atMs;
    const frame = frameStep(dial, Math.max(atMs, dial.nowMs));
    if (dial.revision !== this.#revision) {
      this.#revision = dial.revision;
      this.jumps.notify();
    }
    this.frames.notify();
    const content = contentOf(dial, frame);
    if (!isSameContent(content, this.content.value)) this.content.value = content;
    if (dial.isMoving || !dial.look.isStill) return true;
    this.#stop = undefined;
    return false;
  }
}

const contentOf = (dial: BirthDialState, { captions, year }: BirthDialFrame): DialContent => ({
  captions,
  year,
  isEngaged: dial.isEngaged,
  hasDate: dial.hasDate,
  hasHour: dial.hour !== undefined,
  isSettled: dial.isSettled,
});

const isSameContent = (a: DialContent, b: DialContent): boolean =>
  a.isSettled === b.isSettled &&
  a.year === b.year &&
  a.isEngaged === b.isEngaged &&
  a.hasDate === b.hasDate &&
  a.hasHour === b.hasHour &&
  a.captions.every((line, place) => isSameLine(line, b.captions[place]!));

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
