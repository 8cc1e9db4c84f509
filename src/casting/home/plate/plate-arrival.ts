import { withinMs } from '#base/time-limit.ts';
import { belongsToStart } from '#platform/spare-time.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { arrive } from '#ui/motion/curves.ts';
import { motionDuration } from '#ui/motion/reduced-motion.ts';

const fadeMs = 400;
const lettersLimitMs = 500;

/** The plate's first coming. Its picture takes a while, for which the rest of the screen doesn't wait. */
export class PlateArrival {
  /** How much of the plate is there, from 0 to 1. */
  readonly opacity = new AnimatedValue();
  readonly #loadLetters: () => Promise<unknown>;
  #letters: 'missing' | 'coming' | 'there' = 'missing';
  #tellStart = () => {};

  constructor(loadLetters: () => Promise<unknown>) {
    this.#loadLetters = loadLetters;
    belongsToStart(
      new Promise<void>((resolve) => {
        this.#tellStart = resolve;
      }),
    );
  }

  get hasBegun(): boolean {
    return this.opacity.value > 0 || this.opacity.isAnimating;
  }

  get hasLetters(): boolean {
    return this.#letters === 'there';
  }

  /** Where the letters are at hand they come first, or the plate would be drawn twice. */
  async fetchLetters(onThere: () => void): Promise<void> {
    if (this.#letters !== 'missing') return;
    this.#letters = 'coming';
    await withinMs(this.#loadLetters(), lettersLimitMs).catch(() => {});
    this.#letters = 'there';
    onThere();
  }

  begin(): void {
    performance.mark('plate');
    this.#tellStart();
    void this.opacity.animateTo(1, { durationMs: motionDuration(fadeMs), curve: arrive });
  }
}
