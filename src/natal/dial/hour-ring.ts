import { clamp, lerp } from '#base/numbers.ts';
import { hourBranchOf } from '#calendar/double-hours.ts';
import { easeInOut } from '#ui/motion/curves.ts';
import { restingAt } from '#ui/motion/sprung.ts';
import type { DialPoint } from './dial-gesture.ts';
import { pullTo, returnSpring } from './dial-motion.ts';
import { skyHours } from './sky-places.ts';

const glideMs = 600;
const fallAcceleration = 1400;
const fallSpeed = 380;
const farthestFall = 80;
/** By minutes the sun has to stand more exactly. */
const nearHour = { distance: 0.003, speed: 0.02 };
const nearMinute = { distance: 0.0005, speed: 0.02 };

/** The sun on its way over the sky, which sets the hour; without one there is no sun. */
export class HourRing {
  readonly #sun = restingAt(4.2);
  /** `pull`: it is being pulled down out of the sky; `glide`: it goes to a time it was told. */
  #phase: 'idle' | 'drag' | 'snap' | 'pull' | 'glide' = 'idle';
  #hour: number | undefined;
  #minute: number | undefined;
  #glide = { from: 0, startMs: 0 };
  #pulled: DialPoint | undefined;
  #falling: { readonly x: number; y: number; speed: number } | undefined;

  /** In hours. */
  get place(): number {
    return this.#sun.value;
  }

  /** 0 to 23; without an exact minute the middle of its double-hour. */
  get hour(): number | undefined {
    return this.#hour;
  }

  /** Of the day. */
  get exactMinute(): number | undefined {
    return this.#minute;
  }

  /** Where the sun comes to rest. The last hour of a day begins the double-hour at the left end. */
  get #restingHour(): number | undefined {
    const hour = this.#minute === undefined ? this.#hour : this.#minute / 60;
    return hour !== undefined && hour >= 23 ? hour - 24 : hour;
  }

  get isIdle(): boolean {
    return this.#phase === 'idle';
  }

  get isDragged(): boolean {
    return this.#phase === 'drag';
  }

  /** Where a finger holds the sun, or it falls, in the sky's own units. */
  get pulled(): DialPoint | undefined {
    return this.#pulled;
  }

  get falling(): DialPoint | undefined {
    return this.#falling;
  }

  /** The double-hour that is lit: the one under the finger while the sun moves. */
  get branch(): number | undefined {
    if (this.#phase === 'pull' || this.#falling) return undefined;
    const isOnItsWay = this.#phase === 'snap' || this.#phase === 'glide';
    const hour =
      this.isDragged || (isOnItsWay && this.#hour !== undefined) ? this.place : this.#restingHour;
    return hour === undefined ? undefined : hourBranchOf(hour);
  }

  /** The exact minute for as long as the sun stands for it. */
  get shownMinute(): number | undefined {
    if (this.#minute === undefined) return undefined;
    return this.branch === hourBranchOf(this.#minute / 60) ? this.#minute : undefined;
  }

  /** Without an hour the sun waits at a place of its own. */
  showAt(hour: number | undefined, minute: number | undefined, place: number): void {
    this.#hour = hour;
    this.#minute = minute;
    this.#pulled = undefined;
    this.#falling = undefined;
    Object.assign(this.#sun, restingAt(place));
    this.finish();
  }

  /** The sun is at once where it was going. */
  finish(): void {
    Object.assign(this.#sun, restingAt(this.#restingHour ?? this.place));
    this.#phase = 'idle';
  }

  choose(hour: number): void {
    if (this.#hour === undefined && this.isIdle) this.#sun.value = hour;
    this.#hour = hour;
    this.#minute = undefined;
    this.#falling = undefined;
  }

  /** Goes there slowly enough to be followed. */
  glideTo(hour: number, minute: number | undefined, nowMs: number): void {
    this.#hour = hour;
    this.#minute = minute;
    this.#pulled = undefined;
    this.#falling = undefined;
    this.#sun.velocity = 0;
    this.#phase = 'glide';
    this.#glide = { from: this.place, startMs: nowMs };
  }

  clear(): void {
    this.#hour = undefined;
    this.#minute = undefined;
    this.#pulled = undefined;
    this.#phase = 'idle';
  }

  /** Takes the sun, or a new one where there is none. */
  grab(place: number): void {
    if (this.#hour === undefined) this.#sun.value = place;
    this.#falling = undefined;
    this.#phase = 'drag';
  }

  drag(hours: number): void {
    this.#sun.value = clamp(this.place + hours, skyHours.first, skyHours.last);
  }

  pullTo(point: DialPoint): void {
    this.#phase = 'pull';
    this.#pulled = point;
  }

  /** Takes the hour from where the sun was let go, or the sky tapped. */
  letGo(tapped?: number): void {
    if (tapped !== undefined) this.#sun.value = tapped;
    const branch = hourBranchOf(this.place);
    if (this.#minute !== undefined && hourBranchOf(this.#minute / 60) === branch) return;
    this.#minute = undefined;
    this.#hour = 2 * branch;
  }

  /** Lets the sun go back to the hour that is chosen. */
  rest(): void {
    this.#pulled = undefined;
    this.#sun.velocity = 0;
    this.#phase = this.#hour === undefined ? 'idle' : 'snap';
  }

  /** The sun falls from under the finger. */
  drop(): void {
    const from = this.#pulled;
    this.clear();
    if (from) this.#falling = { ...from, speed: fallSpeed };
  }

  step(seconds: number, nowMs: number, skyHeight: number): void {
    const hour = this.#restingHour;
    if (this.#phase === 'snap' && hour !== undefined) {
      const near = this.#minute === undefined ? nearHour : nearMinute;
      if (pullTo(this.#sun, hour, seconds, returnSpring, near)) this.#phase = 'idle';
    } else if (this.#phase === 'glide' && hour !== undefined) {
      const { from, startMs } = this.#glide;
      const share = clamp((nowMs - startMs) / glideMs, 0, 1);
      this.#sun.value = lerp(from, hour, easeInOut(share));
      if (share === 1) this.#phase = 'idle';
    }
    const sun = this.#falling;
    if (!sun) return;
    sun.speed += fallAcceleration * seconds;
    sun.y += sun.speed * seconds;
    if (sun.y > skyHeight + farthestFall) this.#falling = undefined;
  }
}
