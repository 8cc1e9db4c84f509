import { Notifier } from '#base/notifier.ts';
import { lerp, smoothstep } from '#base/numbers.ts';

export type AskGlowMood = 'idle' | 'waiting' | 'answered' | 'calm';

/** How the conversation stands, and since when: an instant, or nothing while nothing goes on. */
export interface AskGlowState {
  readonly mood: AskGlowMood;
  readonly sinceMs?: number | undefined;
}

/** What the light does: plain factors, and shares of the way. */
export interface GlowLook {
  readonly speed: number;
  readonly brightness: number;
  /** Towards the dock. */
  readonly gather: number;
  readonly sink: number;
}

type Row = readonly [speed: number, brightness: number, gather: number, sink: number];

const lookOf = ([speed, brightness, gather, sink]: Row): GlowLook => ({
  speed,
  brightness,
  gather,
  sink,
});

const restingLook = lookOf([1, 1, 0, 0]);
const waitingLook = lookOf([2.6, 1.22, 0.5, 0]);
/** While a question is being written. */
const writingLook = lookOf([1.25, 1.28, 1, 0]);

/** The looks of a mood one after another, each up to an age in seconds. */
const moodLooks: Readonly<
  Record<AskGlowMood, readonly { readonly until: number; readonly look: GlowLook }[]>
> = {
  idle: [],
  waiting: [
    { until: 20, look: waitingLook },
    { until: Number.POSITIVE_INFINITY, look: lookOf([1.5, 1.05, 0.4, 0]) },
  ],
  answered: [
    { until: 0.6, look: lookOf([1.7, 1.42, 0.2, 0]) },
    { until: 3.4, look: lookOf([0.7, 0.88, 0, 0]) },
  ],
  calm: [{ until: 6, look: lookOf([0.45, 0.6, 0.15, 1]) }],
};

const between = (from: GlowLook, to: GlowLook, share: number): GlowLook => ({
  speed: lerp(from.speed, to.speed, share),
  brightness: lerp(from.brightness, to.brightness, share),
  gather: lerp(from.gather, to.gather, share),
  sink: lerp(from.sink, to.sink, share),
});

const fadesOut = (ageSeconds: number): number => 1 - smoothstep(0.2, 1.4, ageSeconds);

const approachSeconds = 0.6;

/** The light behind the dock, as it follows the mood of the conversation. */
export class AskGlowModel extends Notifier {
  /** Where the lights are on their ways. */
  phase = 3;
  seconds = 0;
  /** How far the light of the ticks has run while one waits, in steps. */
  growth = 0;
  /** How much the ticks are lit. */
  flare = 0;
  #isReduced = false;
  #state: AskGlowState = { mood: 'idle' };
  #ageSeconds = 0;
  #look = restingLook;

  get isReduced(): boolean {
    return this.#isReduced;
  }

  /** Without motion nobody takes steps, and every change is told at once. */
  set isReduced(isReduced: boolean) {
    this.#isReduced = isReduced;
    if (isReduced) this.notify();
  }

  setState(state: AskGlowState, nowMs: number): void {
    const { mood, sinceMs } = this.#state;
    if (state.mood === mood && state.sinceMs === sinceMs) return;
    this.#state = state;
    this.catchUp(nowMs);
    if (this.#isReduced) this.notify();
  }

  /** A mood goes on while nobody looks: its age is reckoned anew. */
  catchUp(nowMs: number): void {
    const { sinceMs = nowMs } = this.#state;
    this.#ageSeconds = Math.max(0, (nowMs - sinceMs) / 1000);
  }

  step(passedSeconds: number, dockExpansion: number): void {
    this.seconds += passedSeconds;
    this.#ageSeconds += passedSeconds;
    const share = 1 - Math.exp(-passedSeconds / approachSeconds);
    this.#look = between(this.#look, this.#target(dockExpansion), share);
    this.phase += passedSeconds * this.#look.speed * 0.6;
    this.#lightTicks();
    this.notify();
  }

  /** Who wants less motion sees where it would lead. */
  lookFor(dockExpansion: number): GlowLook {
    return this.#isReduced ? this.#target(dockExpansion) : this.#look;
  }

  #target(dockExpansion: number): GlowLook {
    return between(this.#moodLook(), writingLook, dockExpansion);
  }

  #moodLook(): GlowLook {
    const { mood } = this.#state;
    if (this.#isReduced) return mood === 'waiting' ? waitingLook : restingLook;
    return moodLooks[mood].find(({ until }) => this.#ageSeconds < until)?.look ?? restingLook;
  }

  #lightTicks(): void {
    const age = this.#ageSeconds;
    switch (this.#state.mood) {
      case 'idle':
        this.flare = 0;
        return;
      case 'waiting':
        this.growth = Math.max(0, age < 20 ? (age - 0.4) / 2 : (age - 20) / 4 + 9.8);
        this.flare = smoothstep(0.4, 1, age);
        return;
      case 'answered':
        if (this.flare > 0) this.flare = fadesOut(age) * (1 + 0.5 * Math.exp(-age / 0.3));
        return;
      case 'calm':
        if (this.flare > 0) this.flare = fadesOut(age);
    }
  }
}
