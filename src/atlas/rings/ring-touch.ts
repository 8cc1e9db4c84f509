/*
 * Turns the presses, moves and releases of a finger into the numbers a ring is drawn from. The
 * events record the hold, the goal and the ripple; `step` then pulls three springs for the hold
 * and one for the swollen place, and `advance` adds a frame's time to the fades and the ripple. As
 * `advance` takes the amplitude of a held band from the first spring, it sees a frame's motion
 * only after that frame's steps. The readers at the end change nothing.
 */
import { clamp } from '#base/numbers.ts';
import { signedAngleDiff, wrapDegrees } from '#calendar/angles.ts';
import { arrive } from '#ui/motion/curves.ts';
import { pull, restingAt } from '#ui/motion/sprung.ts';
import type { RingEmphasisKind } from './ring-spec.ts';

/** How much a ring moves: less on a slow device, and hardly at all for who wants it so. */
export type RingMotionTuning = 'full' | 'lite' | 'reduced';

/** So short that the springs never swing themselves up. */
export const springStepSeconds = 1 / 240;

/** The inner circle follows a finger first, then the band, then its letters. */
const channelOf: Readonly<Record<RingEmphasisKind, 0 | 1 | 2>> = {
  inner: 0,
  center: 0,
  band: 1,
  label: 2,
};
/**
 * Channel 1 waits 20 ms and channel 2 waits 40 ms, so at 240 steps a second they turn on the fifth
 * and the tenth step.
 */
const staggerSeconds = 0.02;
const takingHold = { stiffness: 220, damping: 22 };
const lettingGo = { stiffness: 380, damping: 36 };
const following = { stiffness: 900, damping: 60 };

const rippleSeconds = 0.42;
const rippleDegreesPerSecond = 720;
const swollenSlots = 2.2;
const fadeSeconds = 0.4;
const reducedFadeSeconds = 0.15;

/** What a finger does to the look of a ring: it swells, shrinks, glows and ripples under it. */
export class RingTouch {
  readonly #slot: number;
  tuning: RingMotionTuning = 'full';

  #isHeld = false;
  /**
   * Starts beyond the longest stagger, so that the channels of an untouched ring aim at 0 from the
   * first step.
   */
  #sinceHeld = 1;
  readonly #channels = [restingAt(0), restingAt(0), restingAt(0)] as const;

  /** The finger is on the band, so that there is a place that swells. */
  #onBand = false;
  #amplitude = 0;
  #amplitudeBefore = 0;
  #sinceBand = 1;
  readonly #place = restingAt(0);
  #goal = 0;
  #ripple: { readonly from: number; age: number } | undefined;

  constructor(slotDegrees: number) {
    this.#slot = slotDegrees;
  }

  /** Without an angle the finger lies inside the band. */
  press(angle: number | undefined): void {
    this.#hold(true);
    if (angle === undefined) return;
    // With no swelling left to see, the place jumps under the finger; otherwise it would travel
    // there from where the last touch ended. A visible one glides instead.
    if (this.#amplitude < 0.01) Object.assign(this.#place, restingAt(angle));
    this.#goal = angle;
    this.#setOnBand(true);
    if (this.tuning === 'full') this.#ripple = { from: angle, age: 0 };
  }

  moveTo(angle: number): void {
    this.#goal = angle;
  }

  release(): void {
    this.#hold(false);
    // A finger that lay inside the band must not restart a fade that is still running.
    if (this.#onBand) this.#setOnBand(false);
  }

  #hold(isHeld: boolean): void {
    this.#isHeld = isHeld;
    this.#sinceHeld = 0;
  }

  #setOnBand(onBand: boolean): void {
    this.#onBand = onBand;
    this.#sinceBand = 0;
    // Kept as the height from which a fade begins, so that letting go halfway up does not jump to
    // full height first.
    this.#amplitudeBefore = this.#amplitude;
  }

  get #isReduced(): boolean {
    return this.tuning === 'reduced';
  }

  get #wanted(): 0 | 1 {
    return this.#isHeld && !this.#isReduced ? 1 : 0;
  }

  /** One step of the springs. */
  step(): void {
    this.#sinceHeld += springStepSeconds;
    const wanted = this.#wanted;
    const stagger = this.tuning === 'full' ? staggerSeconds : 0;
    this.#channels.forEach((channel, place) => {
      // Until its turn comes, a channel still aims at the opposite of what is wanted, which is
      // where the hold before sent it.
      const goal = this.#isReduced || this.#sinceHeld >= place * stagger ? wanted : 1 - wanted;
      pull(channel, goal, goal === 1 ? takingHold : lettingGo, springStepSeconds);
    });
    if (!this.#onBand) return;
    // The goal is set as value plus shortest difference, so from 350 to 10 the place runs on to
    // 370 and not back through 180. The value may thus leave the circle, and `angle` wraps it.
    const ahead = signedAngleDiff(this.#goal, this.#place.value);
    pull(this.#place, this.#place.value + ahead, following, springStepSeconds);
  }

  /** What needs no spring, once a frame. */
  advance(seconds: number): void {
    this.#sinceBand += seconds;
    this.#amplitude = this.#amplitudeNow();
    // Overrides what the spring did in `step`: with reduced motion the place sits on the finger at
    // once.
    if (this.#isReduced) Object.assign(this.#place, restingAt(this.#goal));
    if (!this.#ripple) return;
    this.#ripple.age += seconds;
    if (this.#ripple.age > rippleSeconds || this.tuning !== 'full') this.#ripple = undefined;
  }

  #amplitudeNow(): number {
    const before = this.#amplitudeBefore;
    if (this.#isReduced) {
      const share = clamp(this.#sinceBand / reducedFadeSeconds, 0, 1);
      return this.#onBand ? before + (1 - before) * share : before * (1 - share);
    }
    // The upper limit lets the spring overshoot by 8% at most.
    if (this.#onBand) return clamp(this.#channels[0].value, 0, 1.08);
    return before * (1 - arrive(clamp(this.#sinceBand / fadeSeconds, 0, 1)));
  }

  get isSettled(): boolean {
    const wanted = this.#wanted;
    if (this.#ripple) return false;
    if (
      this.#channels.some(
        (it) => Math.abs(it.value - wanted) > 1e-3 || Math.abs(it.velocity) > 0.01,
      )
    )
      return false;
    if (!this.#onBand) return this.#amplitude === 0;
    if (this.#isReduced) return this.#amplitude === 1;
    const ahead = signedAngleDiff(this.#goal, this.#place.value);
    return Math.abs(ahead) < 0.01 && Math.abs(this.#place.velocity) < 0.05;
  }

  settle(): void {
    // Ends the spring motion at once, but leaves the place at its angle rather than moving it to
    // the goal.
    for (const channel of this.#channels) Object.assign(channel, restingAt(this.#wanted));
    this.#place.velocity = 0;
  }

  emphasis(kind: RingEmphasisKind): number {
    return this.#isReduced ? 0 : Math.max(0, this.#channels[channelOf[kind]].value);
  }

  get angle(): number {
    return wrapDegrees(this.#place.value);
  }

  get glow(): number {
    return this.tuning === 'full' ? 0.14 * this.emphasis('inner') : 0;
  }

  bulgeAt(angle: number): number {
    let bulge = 0;
    if (this.#amplitude > 0) {
      const away =
        Math.abs(signedAngleDiff(angle, this.#place.value)) / (swollenSlots * this.#slot);
      // With slots of 5 degrees, one unit of `away` is 11 degrees: there the bulge is 0.61 × 0.55,
      // about a third. Past 1.5 units it turns negative, a shallow trough beside the swelling, and
      // at 3.2 it is small enough to cut off.
      if (away < 3.2) bulge = this.#amplitude * Math.exp(-(away ** 2) / 2) * (1 - 0.45 * away ** 2);
    }
    if (!this.#ripple) return bulge;
    const { from, age } = this.#ripple;
    // The front runs both ways from the press: after 0.1 s it is 72 degrees off on either side,
    // and points it has passed give negative values.
    const behind = Math.abs(signedAngleDiff(angle, from)) - rippleDegreesPerSecond * age;
    const away = behind / (0.8 * swollenSlots * this.#slot);
    if (Math.abs(away) >= 3) return bulge;
    return bulge + 0.55 * Math.exp(-age / 0.16) * Math.exp(-(away ** 2) / 2);
  }

  dentAt(angle: number): number {
    if (this.tuning !== 'full') return 0;
    const away = signedAngleDiff(angle, this.#place.value) / (1.1 * swollenSlots * this.#slot);
    return Math.exp(-(away ** 2) / 2) * this.emphasis('inner');
  }
}
