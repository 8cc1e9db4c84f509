import { clamp, floorMod } from '#base/numbers.ts';
import { isNear, restingAt, type Sprung } from '#ui/motion/sprung.ts';
import type { WheelName } from './dial-gesture.ts';
import { capOvershoot, followerSpring, pullOn, pullTo, restingSpring } from './dial-motion.ts';
import { dayAt, nearest, shortestWay } from './ring-math.ts';

const fastestDays = 160;
const slowestGlide = 7;
const glideSeconds = 0.32;
/** Days for each day a second: a gliding wheel gets there however many frames it is seen on. */
const glideReach = 0.3117;
const longestLag = 0.6;
const atDay = { distance: 0.003, speed: 0.05 };
const atDriver = { distance: 0.002, speed: 0.05 };

/** What a step has brought, for those who hear it. */
interface WheelStep {
  /** The wheel that was turned has come to rest. */
  readonly hasStopped: boolean;
  /** The day at the front before and after, if the wheel was turning. */
  readonly passed: readonly [from: number, to: number] | undefined;
}

/**
 * Two wheels with the days of one year. The one that was turned last rolls out and comes to rest on
 * a day, and the other one follows it.
 */
export class DayWheels {
  #days: number;
  readonly #wheels: Readonly<Record<WheelName, Sprung>> = {
    outer: restingAt(0),
    inner: restingAt(0),
  };
  #active: WheelName = 'outer';
  #phase: 'idle' | 'drag' | 'glide' | 'snap' = 'idle';
  /** Where they rest, or will come to rest. */
  #target = 0;
  #isFollowing = false;
  #isComingToRest = false;
  /** How far they have turned by themselves while no day is chosen. */
  #drift = 0;
  /** The last day at the front that was heard of. */
  #heard: number | undefined;
  readonly #rests: Record<WheelName, number> = { outer: 0, inner: 0 };

  constructor(days: number) {
    this.#days = days;
  }

  get active(): WheelName {
    return this.#active;
  }

  get isIdle(): boolean {
    return this.#phase === 'idle' && !this.#isFollowing;
  }

  get target(): number {
    return this.#target;
  }

  /** How often each of them has brought both to rest. */
  get rests(): Readonly<Record<WheelName, number>> {
    return this.#rests;
  }

  /** What stands at the front, with the fraction of a day that has gone by. */
  placeOf(name: WheelName): number {
    return floorMod(this.#wheels[name].value + this.#drift, this.#days);
  }

  dayOf(name: WheelName): number {
    return dayAt(this.placeOf(name), this.#days);
  }

  get #driver(): Sprung {
    return this.#wheels[this.#active];
  }

  /** Both are there at once. */
  showAt(day: number): void {
    for (const wheel of Object.values(this.#wheels)) Object.assign(wheel, restingAt(day));
    this.#target = day;
    this.#phase = 'idle';
    this.#isFollowing = false;
  }

  /** Takes the ring of another year, on which the day at the front has another place. */
  changeYear(days: number, placeIn: (day: number) => number): void {
    const { outer, inner } = this.#wheels;
    const lag = shortestWay(inner.value - outer.value, this.#days);
    const day = placeIn(dayAt(outer.value, this.#days));
    this.#target = placeIn(this.#target);
    outer.value = floorMod(outer.value - nearest(outer.value) + day, days);
    inner.value = floorMod(outer.value + lag, days);
    this.#days = days;
    this.#heard = undefined;
  }

  driftBy(days: number): void {
    this.#drift = floorMod(this.#drift + days, this.#days);
  }

  /** They stay as they are seen, however far they have drifted. */
  endDrift(): void {
    for (const name of ['outer', 'inner'] as const) this.#wheels[name].value = this.placeOf(name);
    this.#drift = 0;
  }

  grab(name: WheelName): void {
    this.#drive(name, 'drag');
    this.#driver.velocity = 0;
    this.#isComingToRest = false;
  }

  drag(days: number): void {
    this.#driver.value = floorMod(this.#driver.value + days, this.#days);
  }

  /** Lets them go at so many days a second. */
  letGo(speed: number): void {
    const wheel = this.#driver;
    wheel.velocity = clamp(speed, -fastestDays, fastestDays);
    const glides = Math.abs(wheel.velocity) > slowestGlide;
    this.#phase = glides ? 'glide' : 'snap';
    const last = slowestGlide * Math.sign(speed);
    const way = glides ? glideReach * (wheel.velocity - last) + 0.06 * last : 0.08 * wheel.velocity;
    this.#target = dayAt(wheel.value + way, this.#days);
  }

  turnTo(day: number, name: WheelName = this.#active): void {
    this.#drive(name, 'snap');
    this.#target = floorMod(day, this.#days);
  }

  #drive(name: WheelName, phase: 'drag' | 'snap'): void {
    this.#active = name;
    this.#phase = phase;
    this.#heard = dayAt(this.#driver.value, this.#days);
  }

  step(seconds: number): WheelStep {
    const wasTurning = this.#phase !== 'idle';
    const hasStopped = this.#stepDriver(seconds);
    this.#isComingToRest ||= hasStopped;
    this.#stepFollower(seconds);
    return { hasStopped, passed: wasTurning ? this.#hear() : undefined };
  }

  #stepDriver(seconds: number): boolean {
    const wheel = this.#driver;
    if (this.#phase === 'glide') {
      const lost = wheel.velocity * (1 - Math.exp(-seconds / glideSeconds));
      wheel.velocity -= lost;
      wheel.value = floorMod(wheel.value + glideReach * lost, this.#days);
      if (Math.abs(wheel.velocity) < slowestGlide) this.#phase = 'snap';
    } else if (this.#phase === 'snap') {
      const way = {
        value: shortestWay(wheel.value - this.#target, this.#days),
        velocity: wheel.velocity,
      };
      capOvershoot(way, restingSpring);
      const isThere = pullTo(way, 0, seconds, restingSpring, atDay);
      wheel.value = floorMod(this.#target + way.value, this.#days);
      wheel.velocity = way.velocity;
      if (isThere) this.#phase = 'idle';
      return isThere;
    }
    return false;
  }

  /** The other wheel shows the same days, a moment later. */
  #stepFollower(seconds: number): void {
    const driver = this.#driver;
    const follower = this.#wheels[this.#active === 'outer' ? 'inner' : 'outer'];
    const lag = {
      value: shortestWay(follower.value - driver.value, this.#days),
      velocity: follower.velocity,
    };
    pullOn(lag, 0, seconds, followerSpring);
    if (Math.abs(lag.value) > longestLag) {
      lag.value = longestLag * Math.sign(lag.value);
      lag.velocity = driver.velocity;
    }
    this.#isFollowing = this.#phase !== 'idle' || !isNear(lag, 0, atDriver);
    if (this.#isFollowing) {
      follower.value = floorMod(driver.value + lag.value, this.#days);
      follower.velocity = lag.velocity;
      return;
    }
    Object.assign(follower, restingAt(driver.value));
    if (this.#isComingToRest) this.#rests[this.#active] += 1;
    this.#isComingToRest = false;
  }

  #hear(): readonly [number, number] | undefined {
    const before = this.#heard;
    const day = dayAt(this.#driver.value, this.#days);
    this.#heard = day;
    return before === undefined || before === day ? undefined : [before, day];
  }
}
