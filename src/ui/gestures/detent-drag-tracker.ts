import { clamp, lerp } from '#base/numbers.ts';
import type { AnimatedValue } from '../motion/animated-value.ts';

/** Where the upper edge lies at each stop, measured downward; the first stop is the lowest. */
export type DetentOffsets = readonly [number, number, number];

export interface DetentTarget {
  readonly detent: number;
  /** In stops per second, for the spring that goes there. */
  readonly velocity: number;
}

const flingPixelsPerSecond = 400;
const farthestBeyond = 24;

/** Stops an animated value where it is. */
const stopValueAnimation = (value: AnimatedValue): void => value.stop();

const beyond = (overshoot: number): number => Math.min(farthestBeyond, 0.35 * overshoot);

/**
 * A surface that a finger moves up and down between up to three stops. It tells where it is and
 * where it would settle; moving it there is its owner's part.
 */
export class DetentDragTracker {
  readonly value: AnimatedValue;
  readonly #offsets: () => DetentOffsets;
  /** The stops it may rest on at present, ascending, at least one. */
  allowedDetents: readonly number[];
  #dragging = false;
  #startOffset = 0;
  #startValue = 0;
  #dragDelta = 0;

  constructor(
    value: AnimatedValue,
    detentOffsets: () => DetentOffsets,
    allowedDetents: readonly number[] = [0, 1, 2],
  ) {
    this.value = value;
    this.#offsets = detentOffsets;
    this.allowedDetents = allowedDetents;
  }

  get dragging(): boolean {
    return this.#dragging;
  }

  get firstDetent(): number {
    return this.allowedDetents[0]!;
  }

  get lastDetent(): number {
    return this.allowedDetents.at(-1)!;
  }

  get clampedValue(): number {
    return clamp(this.value.value, this.firstDetent, this.lastDetent);
  }

  get currentOffset(): number {
    const [low, middle, high] = this.#offsets();
    const value = this.value.value;
    return value <= 1 ? lerp(low, middle, value) : lerp(middle, high, value - 1);
  }

  get startedAtFirstDetent(): boolean {
    return Math.abs(this.#startValue - this.firstDetent) < 0.02;
  }

  /** How far the finger has pulled it below its lowest stop. */
  get overshootBeyondFirst(): number {
    if (!this.#dragging && this.#dragDelta === 0) return 0;
    return Math.max(0, this.#startOffset + this.#dragDelta - this.#offsetOf(this.firstDetent));
  }

  get overshootBeyondLast(): number {
    if (!this.#dragging && this.#dragDelta === 0) return 0;
    return Math.max(0, this.#offsetOf(this.lastDetent) - (this.#startOffset + this.#dragDelta));
  }

  begin(): void {
    stopValueAnimation(this.value);
    this.#dragging = true;
    this.#startOffset = this.currentOffset;
    this.#startValue = this.value.value;
    this.#dragDelta = 0;
  }

  /** Moves it by so many pixels, downward if positive; beyond its last stops it gives but little. */
  dragBy(dy: number): void {
    if (!this.#dragging) return;
    this.#dragDelta += dy;
    const wanted = this.#startOffset + this.#dragDelta;
    const lowest = this.#offsetOf(this.firstDetent);
    const highest = this.#offsetOf(this.lastDetent);
    const offset =
      wanted > lowest
        ? lowest + beyond(wanted - lowest)
        : wanted < highest
          ? highest - beyond(highest - wanted)
          : wanted;
    this.value.jumpTo(valueForOffset(this.#offsets(), offset));
  }

  /** Ends the drag. The finger's speed is in pixels per second, downward if positive. */
  settle(velocity: number): DetentTarget {
    this.#dragging = false;
    const offsets = this.#offsets();
    const value = this.value.value;
    const segment = value < 1 ? offsets[1] - offsets[0] : offsets[2] - offsets[1];
    return {
      detent: this.#targetFor(velocity, value),
      velocity: Math.abs(segment) < 0.5 ? 0 : velocity / segment,
    };
  }

  #targetFor(velocity: number, value: number): number {
    const stops = this.allowedDetents;
    if (velocity < -flingPixelsPerSecond)
      return stops.find((stop) => stop > Math.floor(value + 1e-6)) ?? this.lastDetent;
    if (velocity > flingPixelsPerSecond)
      return stops.findLast((stop) => stop < Math.ceil(value - 1e-6)) ?? this.firstDetent;
    const here = this.currentOffset;
    const away = (stop: number) => Math.abs(this.#offsetOf(stop) - here);
    return stops.reduce((nearest, stop) => (away(stop) < away(nearest) ? stop : nearest));
  }

  #offsetOf(detent: number): number {
    return this.#offsets()[detent]!;
  }
}

/** The place between the stops at which the upper edge lies at an offset. */
function valueForOffset([low, middle, high]: DetentOffsets, offset: number): number {
  if (offset >= middle) return Math.abs(middle - low) < 0.5 ? 0 : (offset - low) / (middle - low);
  return Math.abs(high - middle) < 0.5 ? 2 : 1 + (offset - middle) / (high - middle);
}
