import { AnimatedValue } from '../motion/animated-value.ts';
import { arrive, type Curve, leave, linear } from '../motion/curves.ts';
import { prefersReducedMotion } from '../motion/reduced-motion.ts';
import type { Layer, LayerPhase } from '../pages/layer-stack.ts';

export interface SheetTiming {
  readonly enterMs: number;
  readonly enterCurve: Curve;
  readonly exitMs: number;
  readonly exitCurve: Curve;
}

const sheetAnimationStyle = (): SheetTiming =>
  prefersReducedMotion()
    ? { enterMs: 150, enterCurve: linear, exitMs: 150, exitCurve: linear }
    : { enterMs: 320, enterCurve: arrive, exitMs: 240, exitCurve: leave };

const spring = { mass: 1, stiffness: 420, damping: 41 };
const tolerance = { distance: 0.002, velocity: 0.05 };

/** Moves a sheet in and out, by itself or under a finger. Its layer alone knows if it is open. */
export class SheetMotion {
  /** From 0, nothing of it is there, to 1. */
  readonly openness = new AnimatedValue({ spring, tolerance });
  readonly #layer: Layer;
  /** A finger has sent it away, and with which speed. */
  #isThrown = false;

  constructor(layer: Layer) {
    this.#layer = layer;
  }

  /** Comes or goes, as the layer does. */
  follow(phase: LayerPhase): void {
    const { enterMs, enterCurve, exitMs, exitCurve } = sheetAnimationStyle();
    if (phase === 'coming')
      this.#rest(this.openness.animateTo(1, { durationMs: enterMs, curve: enterCurve }));
    else if (phase === 'leaving' && !this.#isThrown)
      this.#rest(this.openness.animateTo(0, { durationMs: exitMs, curve: exitCurve }));
  }

  /** Stops it under a finger, also on its way out; but what has given its answer goes on. */
  catch(): boolean {
    if (this.#isLeaving && !this.#layer.canReturn) return false;
    this.openness.stop();
    this.#isThrown = false;
    this.#layer.comeBack();
    return true;
  }

  /** The finger has let go; the speed is in heights per second, upward if positive. */
  release(speed: number, isFlung: boolean): void {
    if (this.#isLeaving) return;
    if (isFlung ? speed < 0 : this.openness.value < 0.5) this.#layer.dismiss();
    this.#isThrown = this.#isLeaving;
    this.#rest(this.openness.springTo(this.#isThrown ? 0 : 1, { velocity: speed }));
  }

  get #isLeaving(): boolean {
    return this.#layer.phase === 'leaving';
  }

  async #rest(motion: Promise<boolean>): Promise<void> {
    const hasArrived = await motion;
    if (!hasArrived) return;
    if (this.#isLeaving) this.#layer.gone();
    else this.#layer.settle();
  }
}
