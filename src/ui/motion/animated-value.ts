import { Notifier } from '#base/notifier.ts';
import { type Curve, easeOut } from './curves.ts';
import { everyFrame } from './frame-loop.ts';
import {
  defaultTolerance,
  type Simulation,
  type Spring,
  springSimulationFor,
  type Tolerance,
} from './spring.ts';

export interface AnimatedValueOptions {
  readonly spring?: Spring;
  readonly tolerance?: Tolerance;
  readonly value?: number;
}

const supple: Spring = { mass: 1, stiffness: 380, damping: 36 };

type Motion = (seconds: number) => {
  readonly value: number;
  readonly velocity?: number;
  readonly done: boolean;
};

/**
 * One moving number: it jumps, runs a curve or follows a spring, and tells its listeners on every
 * frame. Whatever starts next, goes on from where it stands.
 */
export class AnimatedValue extends Notifier {
  readonly #spring: Spring;
  readonly #tolerance: Tolerance;
  #value: number;
  #velocity = 0;
  #stopFrames: (() => void) | undefined;
  #settle: ((arrived: boolean) => void) | undefined;

  constructor({
    spring = supple,
    tolerance = defaultTolerance,
    value = 0,
  }: AnimatedValueOptions = {}) {
    super();
    this.#spring = spring;
    this.#tolerance = tolerance;
    this.#value = value;
  }

  get value(): number {
    return this.#value;
  }

  /** Units per second while it moves, else 0. */
  get velocity(): number {
    return this.#velocity;
  }

  get isAnimating(): boolean {
    return this.#stopFrames !== undefined;
  }

  /** Stays where it is. */
  stop(): void {
    this.#end(false);
  }

  jumpTo(target: number): void {
    this.#end(false);
    this.#value = target;
    this.notify();
  }

  /** Gives true once it has arrived, false when something else took over on the way. */
  animateTo(
    target: number,
    { durationMs, curve = easeOut }: { durationMs: number; curve?: Curve },
  ): Promise<boolean> {
    if (durationMs <= 0) {
      this.jumpTo(target);
      return Promise.resolve(true);
    }
    const start = this.#value;
    return this.#run((seconds) => {
      const share = Math.min(1, (seconds * 1000) / durationMs);
      const value = share === 1 ? target : start + (target - start) * curve(share);
      return { value, done: share === 1 };
    });
  }

  /** Without a velocity of the finger's, it keeps its own. */
  springTo(
    target: number,
    { instant = false, velocity = this.#velocity }: { instant?: boolean; velocity?: number } = {},
  ): Promise<boolean> {
    if (instant) {
      this.jumpTo(target);
      return Promise.resolve(true);
    }
    return this.follow(
      springSimulationFor(this.#spring, this.#value, target, velocity, this.#tolerance),
    );
  }

  /** Goes where a law of motion takes it. */
  follow(simulation: Simulation): Promise<boolean> {
    return this.#run((seconds) => ({
      ...simulation.at(seconds),
      done: simulation.isDone(seconds),
    }));
  }

  dispose(): void {
    this.#end(false);
    this.clear();
  }

  #run(motion: Motion): Promise<boolean> {
    this.#end(false);
    let startMs: number | undefined;
    let lastMs = 0;
    this.#stopFrames = everyFrame((nowMs) => {
      startMs ??= nowMs;
      const before = this.#value;
      const { value, velocity, done } = motion((nowMs - startMs) / 1000);
      const passed = (nowMs - lastMs) / 1000;
      this.#value = value;
      this.#velocity = velocity ?? (lastMs > 0 && passed > 0 ? (value - before) / passed : 0);
      lastMs = nowMs;
      if (done) this.#end(true);
      this.notify();
      return !done;
    });
    return new Promise((resolve) => {
      this.#settle = resolve;
    });
  }

  #end(arrived: boolean): void {
    this.#stopFrames?.();
    this.#stopFrames = undefined;
    this.#velocity = 0;
    const settle = this.#settle;
    this.#settle = undefined;
    settle?.(arrived);
  }
}
