import { Notifier } from '#base/notifier.ts';
import { clamp } from '#base/numbers.ts';
import { pause } from '#base/pause.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { arrive, easeOut, leave, linear } from '#ui/motion/curves.ts';
import {
  playInkWashDropCue,
  playPaperSettleCue,
  playRinseCue,
  playRiseCue,
  playSinkCue,
} from '#ui/sound/play-cues.ts';
import type { SoundService } from '#ui/sound/sound-service.ts';

/** What becomes of a card that is held until it is washed away. */
export type HookedCardPhase =
  'idle' | 'soaking' | 'cancelling' | 'lifting' | 'unhooking' | 'falling' | 'gone' | 'restoring';

export interface HookedCardOptions {
  readonly sound: SoundService;
  readonly reducedMotion: boolean;
  /** Off its hook the card falls out of sight; otherwise it only dissolves. */
  readonly falls?: boolean;
}

interface Point {
  readonly x: number;
  readonly y: number;
}

const pulseAt = 0.6;
const soakMs = 1200;
/** Back it goes twice as fast. */
const rewindMs = soakMs / 2;
const goneAfterFallMs = 40;
const pressSpring = { mass: 1, stiffness: 600, damping: 49 };

/** Times the wash of one card, from the press to the empty hook, and tells of every frame. */
export class HookedCardController extends Notifier {
  readonly reducedMotion: boolean;
  /** Sinks in under the finger. */
  readonly press = new AnimatedValue({
    spring: pressSpring,
    tolerance: { distance: 0.001, velocity: 0.01 },
  });
  readonly soak = new AnimatedValue();
  readonly lift = new AnimatedValue();
  readonly unhook = new AnimatedValue();
  readonly fall = new AnimatedValue();
  /** The empty card comes back, and then its ink. */
  readonly restore = new AnimatedValue();
  readonly settle = new AnimatedValue();

  /** How small the card gets under the finger. */
  pressScale = 0.96;
  pressOrigin: Point = { x: 0, y: 0 };
  /** Which half was pressed: the card tilts that way. */
  tilt: -1 | 1 = 1;
  /** The card as a picture, which the ink works on; kept for as long as its owner wants. */
  picture: CanvasImageSource | undefined;

  /** Runs once, as soon as the card is certain to go. */
  onCompleted: () => void = () => {};
  /** Runs when nothing of the card is left to see. */
  onGone: () => void = () => {};
  /** Runs when the card hangs there again after a soak that was given up. */
  onIdle: () => void = () => {};

  readonly #sound: SoundService;
  readonly #falls: boolean;
  readonly #stops: readonly (() => void)[];
  #phase: HookedCardPhase = 'idle';
  #startMs = 0;
  #isCompleted = false;
  #hasPulsed = false;
  #isPressRaw = false;
  #isDisposed = false;

  constructor({ sound, reducedMotion, falls = true }: HookedCardOptions) {
    super();
    this.#sound = sound;
    this.reducedMotion = reducedMotion;
    this.#falls = falls;
    this.#stops = this.#values.map((value) => value.listen(() => this.notify()));
  }

  get #values(): readonly AnimatedValue[] {
    return [this.press, this.soak, this.lift, this.unhook, this.fall, this.restore, this.settle];
  }

  get phase(): HookedCardPhase {
    return this.#phase;
  }

  /** Nothing can stop the wash any more. */
  get isCommitted(): boolean {
    return !['idle', 'soaking', 'cancelling'].includes(this.#phase);
  }

  setPhase(phase: HookedCardPhase): void {
    if (phase === this.#phase) return;
    this.#phase = phase;
    if (!this.#isDisposed) this.notify();
  }

  fireCompleted(): void {
    if (this.#isCompleted) return;
    this.#isCompleted = true;
    this.onCompleted();
  }

  /** The press as it is drawn. */
  get displayedPress(): number {
    return this.#isPressRaw ? this.press.value : arrive(this.press.value);
  }

  get restoreProgress(): number {
    return easeOut(this.settle.value);
  }

  /** How far the ink has soaked in. */
  get soakAmount(): number {
    if (this.#phase !== 'restoring') return this.soak.value;
    return 1 - clamp(2 * (this.restoreProgress - 0.5), 0, 1);
  }

  /** How far the print has come off the paper. */
  get liftAmount(): number {
    if (this.#phase === 'restoring') return 1 - clamp(2 * this.restoreProgress, 0, 1);
    return this.reducedMotion ? this.lift.value : arrive(this.lift.value);
  }

  get soakSeconds(): number {
    return (performance.now() - this.#startMs) / 1000;
  }

  /** The finger has rested on the card; the point is one of the card's own. */
  beginSoak({ width }: Size, at: Point): void {
    if (this.#phase !== 'idle') return;
    this.pressOrigin = at;
    this.tilt = at.x < width / 2 ? -1 : 1;
    this.#startMs = performance.now();
    this.setPhase('soaking');
    playInkWashDropCue(this.#sound);
    if (!this.reducedMotion) void this.press.animateTo(1, { durationMs: 240, curve: linear });
    const stopPulse = this.soak.listen(() => {
      if (this.#phase !== 'soaking' || this.#hasPulsed || this.soak.value < pulseAt) return;
      this.#hasPulsed = true;
      this.#sound.selectionHaptic();
    });
    void this.soak.animateTo(1, { durationMs: soakMs, curve: linear }).then((arrived) => {
      stopPulse();
      if (arrived && this.#phase === 'soaking') void this.#liftOff();
    });
  }

  /** Let go early: the ink goes back. Once the card is lifting, nothing stops it. */
  async cancelSoak(): Promise<void> {
    if (this.#phase !== 'soaking') return;
    this.setPhase('cancelling');
    playPaperSettleCue(this.#sound);
    const durationMs = Math.max(16, Math.round(this.soak.value * rewindMs));
    const rewind = this.soak.animateTo(0, { durationMs, curve: leave });
    const drawn = this.displayedPress;
    this.#isPressRaw = true;
    this.pressScale = 1;
    this.press.jumpTo(this.reducedMotion ? 0 : drawn);
    await Promise.all([rewind, drawn > 0 && this.press.springTo(0, { velocity: 0 })]);
    if (this.#isDisposed || this.phase !== 'cancelling') return;
    this.setPhase('idle');
    this.onIdle();
  }

  async #liftOff(): Promise<void> {
    this.setPhase('lifting');
    playRinseCue(this.#sound);
    await this.#run(this.lift, this.reducedMotion ? 150 : 420);
    if (this.#isDisposed) return;
    if (this.#falls && !this.reducedMotion) await this.#fallDown();
    if (this.#isDisposed) return;
    this.fireCompleted();
    this.setPhase('gone');
    if (this.#falls && !this.reducedMotion) await pause(goneAfterFallMs);
    if (!this.#isDisposed) this.onGone();
  }

  async #fallDown(): Promise<void> {
    this.setPhase('unhooking');
    await this.#run(this.unhook, 120);
    if (this.#isDisposed) return;
    this.setPhase('falling');
    playSinkCue(this.#sound);
    const stop = this.fall.listen(() => {
      if (this.fall.value >= 1 / 3) this.fireCompleted();
    });
    await this.#run(this.fall, 320);
    stop();
  }

  /** Plays the return of a card that was washed away: the bare paper first, then its print. */
  async playRestore(): Promise<void> {
    this.#startMs = performance.now();
    this.#isCompleted = true;
    this.pressScale = 1;
    this.soak.jumpTo(1);
    this.lift.jumpTo(1);
    this.setPhase('restoring');
    if (this.reducedMotion) {
      await this.#run(this.restore, 150);
      this.settle.jumpTo(1);
      return;
    }
    await pause(120);
    if (this.#isDisposed) return;
    playRiseCue(this.#sound, { gainDb: -6 });
    await this.#run(this.restore, 240);
    if (!this.#isDisposed) await this.#run(this.settle, 400);
  }

  #run(value: AnimatedValue, durationMs: number): Promise<boolean> {
    value.jumpTo(0);
    return value.animateTo(1, { durationMs, curve: linear });
  }

  dispose(): void {
    this.#isDisposed = true;
    for (const stop of this.#stops) stop();
    for (const value of this.#values) value.dispose();
    this.clear();
  }
}
