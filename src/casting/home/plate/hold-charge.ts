import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { leave, linear, pressDown } from '#ui/motion/curves.ts';

const fullHoldMs = 1200;
const fullHoldTurn = 3 * Math.PI;

interface HeldTurn {
  /** Where the plate stands, in radians. */
  readonly turn: number;
  /** In radians a second. */
  readonly speed: number;
}

/** A held plate charges by itself: it turns by what is missing, ever faster. */
export class HoldCharge {
  /** From 0 to 1; the middle of the plate glows with it. */
  readonly progress = new AnimatedValue();
  #state: 'none' | 'charging' | 'glowing' = 'none';
  #from = 0;
  #distance = 0;
  #durationMs = 0;

  get isCharging(): boolean {
    return this.#state === 'charging';
  }

  /** The charge is complete, and its glow goes by itself. */
  get isGlowing(): boolean {
    return this.#state === 'glowing';
  }

  get isComplete(): boolean {
    return this.isCharging && this.progress.value >= 1;
  }

  begin(turn: number, missing: number): void {
    if (missing <= 0) return;
    this.#state = 'charging';
    this.#from = turn;
    this.#distance = missing;
    this.#durationMs = (fullHoldMs * missing) / fullHoldTurn;
    this.progress.jumpTo(0);
    void this.progress.animateTo(1, { durationMs: this.#durationMs, curve: linear });
  }

  get held(): HeldTurn {
    const { value } = this.progress;
    const [before, after] = [Math.max(0, value - 0.001), Math.min(1, value + 0.001)];
    const slope = (pressDown(after) - pressDown(before)) / 0.002;
    return {
      turn: this.#from + this.#distance * pressDown(value),
      speed: Math.abs(this.#speedAt(slope)),
    };
  }

  /** With which the plate runs on once it is charged. */
  get exitSpeed(): number {
    return this.#speedAt((1 - pressDown(0.999)) / 0.001);
  }

  #speedAt(slope: number): number {
    return this.#durationMs === 0 ? 0 : (this.#distance * slope) / (this.#durationMs / 1000);
  }

  /** The plate is charged. */
  complete(): void {
    this.#state = 'glowing';
    this.progress.jumpTo(1);
    void this.progress.animateTo(0, { durationMs: 240, curve: leave });
  }

  /** It no longer charges, and its glow goes. */
  fade(): void {
    if (this.isGlowing) return;
    this.#state = 'none';
    // A quick tap is over before the first frame.
    if (this.progress.value === 0) this.progress.stop();
    else void this.progress.animateTo(0, { durationMs: 160, curve: leave });
  }

  /** The glow of an earlier hold has no say in the next gesture. */
  forget(): void {
    if (this.isGlowing) this.#state = 'none';
  }

  dispose(): void {
    this.progress.dispose();
  }
}
