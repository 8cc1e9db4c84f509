import { clamp, lerp } from '#base/numbers.ts';
import { arrive } from '#ui/motion/curves.ts';
import { starSpecks } from '#ui/sky/star-specks.ts';
import { approach } from './dial-motion.ts';

const flareRiseMs = 380;
const flareFallMs = 620;

const starGroups = 8;
const groupDelayMs = 36;
const groupFadeMs = 160;
const sweepDelayMs = 80;
const sweepMs = sweepDelayMs + (starGroups - 1) * groupDelayMs + groupFadeMs;

/** The bright stars come first. */
const groupOfStar = (() => {
  const ranked = [...starSpecks].sort((a, b) => b.brightness - a.brightness);
  return starSpecks.map((star) =>
    Math.floor((ranked.indexOf(star) * starGroups) / starSpecks.length),
  );
})();

/** What the stars go by. */
interface StarGoals {
  readonly restingLevel: number;
  readonly dark: boolean;
  readonly isStill: boolean;
}

/** The stars of the sky over the dial. */
export class DialStars {
  #level: number;
  /** The stars flare as the dial wakes. */
  #flare: { readonly from: number; readonly startMs: number } | undefined;
  /** They come in by groups. */
  #sweepStartMs: number | undefined;

  constructor(level: number) {
    this.#level = level;
  }

  get level(): number {
    return this.#level;
  }

  showAt(level: number): void {
    this.#level = level;
  }

  flare(nowMs: number): void {
    this.#flare = { from: this.#level, startMs: nowMs };
  }

  /** None of them is there before that time; without one they wait for it. */
  sweepIn(nowMs = Number.POSITIVE_INFINITY): void {
    this.#sweepStartMs = nowMs;
  }

  isMoving(nowMs: number): boolean {
    const start = this.#sweepStartMs;
    return this.#flare !== undefined || (start !== undefined && nowMs - start < sweepMs);
  }

  /** How far each star has come in; all of them are there where nothing is said. */
  sweptAt(nowMs: number): readonly number[] | undefined {
    if (this.#sweepStartMs === undefined) return undefined;
    const ageMs = nowMs - this.#sweepStartMs - sweepDelayMs;
    if (ageMs >= sweepMs - sweepDelayMs) return undefined;
    return groupOfStar.map(
      (group) => 1 - (1 - clamp((ageMs - groupDelayMs * group) / groupFadeMs, 0, 1)) ** 3,
    );
  }

  step(seconds: number, nowMs: number, { restingLevel, dark, isStill }: StarGoals): void {
    const flare = isStill ? undefined : this.#flare;
    if (!flare) {
      this.#flare = undefined;
      this.#level = isStill ? restingLevel : approach(this.#level, restingLevel, seconds, 0.4);
      return;
    }
    const peak = dark ? 0.78 : 0.56;
    const ageMs = nowMs - flare.startMs;
    const fall = clamp((ageMs - flareRiseMs) / flareFallMs, 0, 1);
    this.#level =
      ageMs < flareRiseMs
        ? lerp(flare.from, peak, arrive(ageMs / flareRiseMs))
        : lerp(peak, restingLevel, 1 - (1 - fall) ** 3);
    if (fall === 1) this.#flare = undefined;
  }
}
