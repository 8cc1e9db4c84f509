/*
 * Keeps one angle, from which the slot, the resting places of the layers and the ticks follow. A
 * drag changes it with each move of the finger, a run (a fling or a tween) on each frame and a
 * jump at once, all through `#setAngle`. Whatever sets something moving calls `#go`, which starts
 * a frame loop unless one is running. Each `step` moves the run, the springs and the touch, tells
 * the listeners and ends the loop once all is settled. `onRest` follows a finished run, a snap or
 * an `animateTo` that jumps, but not a plain `jumpTo`.
 */
import { Notifier } from '#base/notifier.ts';
import { clamp } from '#base/numbers.ts';
import { degreesPerRadian, signedAngleDiff } from '#calendar/angles.ts';
import { type Point, velocityOf } from '#ui/gestures/track-drag.ts';
import { arrive } from '#ui/motion/curves.ts';
import { everyFrame } from '#ui/motion/frame-loop.ts';
import type { Simulation } from '#ui/motion/spring.ts';
import { hold, pull, restingAt, type Sprung } from '#ui/motion/sprung.ts';
import { angleOf } from './ring-angle.ts';
import { ringFling, ringTween, slotIndexAt, snappedAngle } from './ring-motion.ts';
import { emphasisScale, type RingPose, restingAngle } from './ring-pose.ts';
import { type RingLayerId, type RingSpec, slotDegrees } from './ring-spec.ts';
import { type RingMotionTuning, RingTouch, springStepSeconds } from './ring-touch.ts';
import { type RingCues, TickPacer } from './tick-pacer.ts';

/** Settling: let go by a finger. Animating: turned by a tap, a key or a page. */
export type RingMotionPhase = 'idle' | 'pressed' | 'dragging' | 'settling' | 'animating';

export interface RingControllerOptions {
  readonly angle?: number;
  readonly cues: RingCues;
  readonly tuning?: RingMotionTuning;
}

/**
 * The law gives angle and speed for the seconds since the run began, so frames of uneven length
 * don't change its course.
 */
interface Run {
  readonly kind: 'settling' | 'animating';
  readonly law: Simulation;
  readonly silent: boolean;
  seconds: number;
}

interface Drag {
  pointerAngle: number;
  /** Where the ring stood when, for the speed at which it is let go. */
  readonly samples: (Point & { readonly atMs: number })[];
  /**
   * Grows on each frame and goes back to 0 with each move of the finger.
   */
  stillSeconds: number;
}

const turnMs = 320;
const longestFrameSeconds = 0.05;
const stillAfterSeconds = 0.09;
const farthestTarget = 120;
const lagging = { stiffness: 400, damping: 34 };
const stepping = { stiffness: 220, damping: 26 };

/**
 * Turns a ring: it follows a finger, runs on, ticks and settles, and its layers trail behind. It
 * tells its listeners on each frame on which something has moved. Places are counted from the
 * ring's centre.
 */
export class RingController extends Notifier implements RingPose {
  readonly spec: RingSpec;
  readonly #cues: RingCues;
  readonly #pacer: TickPacer;
  readonly #touch: RingTouch;
  /** The layers that have a motion of their own. */
  readonly #layers: ReadonlyMap<RingLayerId, Sprung>;
  #tuning: RingMotionTuning;
  #angle: number;
  /** In degrees a second. */
  #speed = 0;
  #slot: number;
  #pressed = false;
  #drag: Drag | undefined;
  #run: Run | undefined;
  /**
   * Time that has passed but doesn't yet fill a whole spring step.
   */
  #springSeconds = 0;
  /**
   * Set exactly while a frame loop is running; `#go` relies on this.
   */
  #stopFrames: (() => void) | undefined;

  /** Called each time the ring has come to rest. */
  onRest: (() => void) | undefined;

  constructor(spec: RingSpec, { angle = 0, cues, tuning = 'full' }: RingControllerOptions) {
    super();
    this.spec = spec;
    this.#cues = cues;
    this.#pacer = new TickPacer(slotDegrees(spec), cues);
    this.#touch = new RingTouch(slotDegrees(spec));
    this.#touch.tuning = tuning;
    this.#tuning = tuning;
    this.#angle = angle;
    this.#slot = slotIndexAt(spec, angle);
    // Layers that follow in another way get no spring, and `layerAngle` works out their angle from
    // the ring's.
    const moving = (Object.keys(spec.layers) as RingLayerId[]).filter((id) =>
      ['lag', 'target'].includes(spec.layers[id]!.follow),
    );
    this.#layers = new Map(moving.map((id) => [id, restingAt(restingAngle(spec, id, angle))]));
  }

  get phase(): RingMotionPhase {
    // A drag comes first because the finger still counts as pressed during it. A run comes before
    // the press, too, as it can begin under a finger.
    if (this.#drag) return 'dragging';
    return this.#run?.kind ?? (this.#pressed ? 'pressed' : 'idle');
  }

  get tuning(): RingMotionTuning {
    return this.#tuning;
  }

  set tuning(tuning: RingMotionTuning) {
    if (tuning === this.#tuning) return;
    this.#tuning = tuning;
    this.#touch.tuning = tuning;
    this.#touch.settle();
    // Springs may be switched off by the new tuning, so the layers go to their places at once.
    this.#alignLayers();
    this.#go();
  }

  get angle(): number {
    return this.#angle;
  }

  layerAngle(id: RingLayerId): number {
    return this.#layers.get(id)?.value ?? restingAngle(this.spec, id, this.#angle);
  }

  layerEmphasis(id: RingLayerId): number {
    const kind = this.spec.layers[id]?.emphasis;
    return kind ? this.#touch.emphasis(kind) : 0;
  }

  layerScale(id: RingLayerId): number {
    return emphasisScale(this.spec.layers[id]?.emphasis, this.layerEmphasis(id));
  }

  bulgeAt(screenAngle: number): number {
    return this.#touch.bulgeAt(screenAngle);
  }

  get pushesOut(): boolean {
    return this.#tuning !== 'reduced';
  }

  get pressAngle(): number {
    return this.#touch.angle;
  }

  get pressGlow(): number {
    return this.#touch.glow;
  }

  innerDentAt(screenAngle: number): number {
    return this.#touch.dentAt(screenAngle);
  }

  get tiltDegrees(): number {
    // The top of the ring leans back against the motion: 180 degrees a second give about -3.1, and
    // from about 344 on it stays at 6.
    return this.#tuning === 'full' ? clamp(-this.#speed / degreesPerRadian, -6, 6) : 0;
  }

  /** A finger comes down and stops the ring. */
  press(place: Point, { onBand }: { readonly onBand: boolean }): void {
    this.#stopRun();
    this.#pressed = true;
    this.#touch.press(onBand ? angleOf(place) : undefined);
    this.#go();
  }

  movePress(place: Point): void {
    this.#touch.moveTo(angleOf(place));
    this.#go();
  }

  /** The finger is gone; a ring that it has stopped between two slots goes to the nearer one. */
  release(): void {
    if (!this.#pressed) return;
    this.#pressed = false;
    this.#touch.release();
    // Allows for rounding, so that a ring already on its slot doesn't settle and knock once more.
    const isOnSlot = Math.abs(this.#angle - snappedAngle(this.spec, this.#angle)) < 1e-9;
    // With a drag still open, `endDrag` will do the settling; with a run going, there is a goal
    // already.
    if (!this.#drag && !this.#run && !isOnSlot) this.#settleWith(0);
    this.#go();
  }

  /**
   * The ring follows the finger from here on. What it did before belongs to a flick, too: a quick
   * one may be over by now.
   */
  beginDrag(place: Point, atMs: number, before?: { readonly place: Point; readonly atMs: number }) {
    this.#stopRun();
    const pointerAngle = angleOf(place);
    // The ring's angle is kept as x and y stays 0, so that the speed of a point can serve as the
    // speed of a turn.
    const samples = [{ x: this.#angle, y: 0, atMs }];
    if (before) {
      // Where the ring would have stood had it followed since then: for a finger that went from 10
      // to 16 degrees with the ring at 40, this is 34. It affects the speed, not the ring's angle.
      const x = this.#angle - signedAngleDiff(pointerAngle, angleOf(before.place));
      samples.unshift({ x, y: 0, atMs: before.atMs });
    }
    this.#drag = { pointerAngle, samples, stillSeconds: 0 };
    this.#pacer.reset();
    this.#go();
  }

  dragTo(place: Point, atMs: number): void {
    const drag = this.#drag;
    if (!drag) return;
    const pointerAngle = angleOf(place);
    // Adds the step since the last move, taken as a signed difference because the finger's angle
    // jumps between 180 and -180 at the bottom.
    const angle = this.#angle + signedAngleDiff(pointerAngle, drag.pointerAngle);
    drag.pointerAngle = pointerAngle;
    drag.samples.push({ x: angle, y: 0, atMs });
    if (drag.samples.length > 20) drag.samples.shift();
    drag.stillSeconds = 0;
    this.#setAngle(angle, velocityOf(drag.samples, atMs).x);
    this.#go();
  }

  endDrag(atMs: number): void {
    const drag = this.#drag;
    if (!drag) return;
    // Cleared before settling, since with reduced motion `onRest` is called right there and would
    // otherwise still find the phase 'dragging'.
    this.#drag = undefined;
    this.#settleWith(velocityOf(drag.samples, atMs).x);
    this.#go();
  }

  /** Whatever held or moved the ring is over: it stands on the nearest slot at once. */
  snapToSlot(): void {
    // A ring at rest stays as it is, and `onRest` isn't called again.
    if (this.phase === 'idle') return;
    this.#drag = undefined;
    this.#pressed = false;
    this.#touch.release();
    this.jumpTo(snappedAngle(this.spec, this.#angle));
    this.onRest?.();
  }

  /** Turns to an angle by itself. */
  animateTo(
    angle: number,
    {
      silent = false,
      durationMs = turnMs,
    }: { readonly silent?: boolean; readonly durationMs?: number } = {},
  ): void {
    this.#drag = undefined;
    // Without a tween, `onRest` is called before this method returns, so callers must have their
    // own state ready first.
    if (this.#tuning === 'reduced' || durationMs <= 0) {
      this.jumpTo(angle);
      this.onRest?.();
      return;
    }
    const law = ringTween(this.#angle, angle, durationMs / 1000, arrive);
    this.#run = { kind: 'animating', law, silent, seconds: 0 };
    this.#pacer.reset();
    this.#go();
  }

  jumpTo(angle: number): void {
    this.#stopRun();
    // Silent, as a jump over many slots should not tick for them.
    this.#setAngle(angle, 0, { silent: true });
    this.#alignLayers();
    this.#go();
  }

  /** Stays where it is, as its page goes. */
  stop(): void {
    // Ends the loop without calling `onRest` or the listeners.
    this.#stopRun();
    this.#drag = undefined;
    this.#stopFrames?.();
    this.#stopFrames = undefined;
  }

  #stopRun(): void {
    this.#run = undefined;
    this.#speed = 0;
  }

  #settleWith(speed: number): void {
    if (this.#tuning === 'reduced') {
      this.#setAngle(snappedAngle(this.spec, this.#angle), 0);
      this.#rest({ knocks: true });
      return;
    }
    const law = ringFling(this.spec, this.#angle, speed);
    this.#run = { kind: 'settling', law, silent: false, seconds: 0 };
  }

  #rest({ knocks }: { readonly knocks: boolean }): void {
    // The cue belongs to a ring that a finger let go; after a tap, a key or a page `onRest` comes
    // without it.
    if (knocks) this.#cues.settle();
    this.onRest?.();
  }

  #setAngle(angle: number, speed: number, { silent = false } = {}): void {
    this.#angle = angle;
    this.#speed = speed;
    this.#holdLayers();
    const slot = slotIndexAt(this.spec, angle);
    // A fast frame can cross several slots: from 4 to 7 the pacer hears of 3 at once.
    if (slot !== this.#slot && !silent) this.#pacer.passed(Math.abs(slot - this.#slot), speed);
    // Kept up to date after silent moves too, or the next audible one would also count the slots
    // they skipped.
    this.#slot = slot;
  }

  #alignLayers(): void {
    for (const [id, layer] of this.#layers)
      Object.assign(layer, restingAt(restingAngle(this.spec, id, this.#angle)));
  }

  /** Without springs layers sit where they belong; with them none is left too far behind. */
  #holdLayers(): void {
    // `maxLag` counts in slots: with slots of 6 degrees, a value of 0.5 would let a layer trail by
    // 3.
    const farthest = this.spec.maxLag * slotDegrees(this.spec);
    for (const [id, layer] of this.#layers) {
      const place = restingAngle(this.spec, id, this.#angle);
      const isTarget = this.spec.layers[id]!.follow === 'target';
      // Trailing layers have springs with the full tuning alone, target layers with any but the
      // reduced one. Without a spring the reach is 0, which pins the layer to its place.
      const isStiff = isTarget ? this.#tuning === 'reduced' : this.#tuning !== 'full';
      const reach = isStiff ? 0 : isTarget ? farthestTarget : farthest;
      hold(layer, place - reach, place + reach);
      if (isStiff) layer.velocity = 0;
    }
  }

  #pullLayers(): void {
    for (const [id, layer] of this.#layers) {
      const { follow, stiffness = 1, damping = 1 } = this.spec.layers[id]!;
      const spring = follow === 'target' ? stepping : lagging;
      // A layer's own numbers are factors on the shared spring, and 1 leaves it unchanged.
      const law = {
        stiffness: spring.stiffness * stiffness,
        damping: spring.damping * damping,
      };
      pull(layer, restingAngle(this.spec, id, this.#angle), law, springStepSeconds);
    }
    // The pull may have carried a layer beyond its reach, so the limits are applied again.
    this.#holdLayers();
  }

  /** Moves everything on; gives false once nothing moves any more. */
  step(seconds: number): boolean {
    if (this.#drag) this.#watchRest(this.#drag, seconds);
    if (this.#run) this.#runOn(this.#run, seconds);

    // After a long pause the springs go on by 0.05 seconds at most, while the run above takes the
    // whole time and still ends when it should.
    const frame = Math.min(seconds, longestFrameSeconds);
    this.#springSeconds += frame;
    // Steps of equal length make the springs move alike at any frame rate; what is left over waits
    // for the next frame.
    while (this.#springSeconds >= springStepSeconds) {
      this.#springSeconds -= springStepSeconds;
      this.#pullLayers();
      this.#touch.step();
    }
    this.#touch.advance(frame);

    // Takes away the last tiny distances before the listeners are told, so that the final picture
    // is exact.
    if (this.#isSettled) {
      this.#alignLayers();
      this.#touch.settle();
    }
    this.notify();
    // Asked again after `notify`, since a listener may have set the ring moving.
    return !this.#isSettled;
  }

  /** Under a finger that rests nothing leans any more. */
  #watchRest(drag: Drag, seconds: number): void {
    drag.stillSeconds += seconds;
    // Moves arrive only while the finger moves, so without this the last speed would stay, keeping
    // the tilt and the frame loop alive.
    if (drag.stillSeconds > stillAfterSeconds) this.#speed = 0;
  }

  #runOn(run: Run, seconds: number): void {
    run.seconds += seconds;
    const { value, velocity } = run.law.at(run.seconds);
    // The run itself serves as the options, for its `silent`.
    this.#setAngle(value, velocity, run);
    if (!run.law.isDone(run.seconds)) return;
    // Before `#rest`, because `onRest` may start another run, which would be lost if this came
    // after it.
    this.#stopRun();
    this.#rest({ knocks: run.kind === 'settling' });
  }

  /**
   * A drag alone doesn't count as motion, so the loop may end under a resting finger; `dragTo`
   * starts it again.
   */
  get #isSettled(): boolean {
    if (this.#run || this.#speed !== 0 || !this.#touch.isSettled) return false;
    for (const [id, { value, velocity }] of this.#layers) {
      const away = value - restingAngle(this.spec, id, this.#angle);
      if (Math.abs(away) > 0.001 || Math.abs(velocity) > 0.01) return false;
    }
    return true;
  }

  #go(): void {
    if (this.#stopFrames) return;
    let lastMs: number | undefined;
    this.#stopFrames = everyFrame((nowMs) => {
      // The first frame has none before it to measure from and so counts as 0 seconds.
      const seconds = lastMs === undefined ? 0 : (nowMs - lastMs) / 1000;
      lastMs = nowMs;
      const moves = this.step(seconds);
      // Makes room for the next `#go` to start a new loop.
      if (!moves) this.#stopFrames = undefined;
      return moves;
    });
  }
}
