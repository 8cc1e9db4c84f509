/*
 * Runs the reveal over time and reports it to the usage log. One progress value goes from 0 to 1,
 * each change notifies the listeners, and they read `phases` to learn what to paint. A reveal that
 * waits stands at 0 until `begin`; otherwise it rests at 1, wholly shown, until `replay`.
 */
import { Notifier } from '#base/notifier.ts';
import { logUsage } from '#base/usage-log.ts';
import type { RevealPlay } from '#services/sign-viewer-args.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { linear } from '#ui/motion/curves.ts';
import { prefersReducedMotion, reducedMotion } from '#ui/motion/reduced-motion.ts';
import { type RevealPhases, revealDurationMs, revealPhases, shownWhole } from './reveal-phases.ts';

type Step = 'shown' | 'replay' | 'interrupted' | 'completed';

/** Shows how a sign's hexagrams came about: once by itself, and again whenever it is asked to. */
export class HexagramReveal extends Notifier {
  readonly #progress = new AnimatedValue({ value: 1 });
  readonly #play: RevealPlay;
  readonly #stops: readonly (() => void)[];
  #isWaiting = false;
  #isRunning = false;
  #startMs = 0;
  fades = prefersReducedMotion();

  /** With `waits` nothing of the change is seen until `begin` is called. */
  constructor({ play = 'subsequent', waits }: { play?: RevealPlay | undefined; waits: boolean }) {
    super();
    this.#play = play;
    this.#isWaiting = waits;
    // Set before the listeners are attached, so this first jump notifies nobody.
    if (waits) this.#progress.jumpTo(0);
    this.#stops = [
      this.#progress.listen(() => this.notify()),
      reducedMotion.listen(() => this.#followMotion()),
    ];
  }

  get phases(): RevealPhases {
    const { value } = this.#progress;
    return value === 1 ? shownWhole : revealPhases({ play: this.#play, fades: this.fades }, value);
  }

  begin(): void {
    // Does nothing once the reveal has started or been finished, so repeated calls don't restart
    // it.
    if (this.#isWaiting) this.#start('shown');
  }

  replay(): void {
    this.finishNow();
    this.#start('replay');
  }

  /** Shows everything at once. */
  finishNow(): void {
    // Comes first, while `#isRunning` still tells whether a run is being cut short. A reveal that
    // was only waiting is shown without a log entry.
    this.#interrupt();
    this.#isWaiting = false;
    if (this.#progress.value !== 1) this.#progress.jumpTo(1);
  }

  #start(step: Step): void {
    this.#isWaiting = false;
    this.#isRunning = true;
    this.#startMs = performance.now();
    this.fades = prefersReducedMotion();
    this.#log(step);
    const durationMs = revealDurationMs({ play: this.#play, fades: this.fades });
    this.#progress.jumpTo(0);
    // Linear, because `revealPhases` eases the single steps itself.
    void this.#progress.animateTo(1, { durationMs, curve: linear }).then((arrived) => {
      if (!arrived || !this.#isRunning) return;
      this.#isRunning = false;
      this.#log('completed', durationMs);
    });
  }

  #followMotion(): void {
    if (prefersReducedMotion() === this.fades) return;
    // Finishing comes before `fades` changes, so the interruption is logged with the method that
    // was actually running.
    if (this.#isRunning) this.finishNow();
    this.fades = prefersReducedMotion();
  }

  #interrupt(): void {
    if (!this.#isRunning) return;
    this.#isRunning = false;
    this.#log('interrupted', Math.round(performance.now() - this.#startMs));
  }

  #log(action: Step, ms?: number): void {
    logUsage('sign_hexagram', {
      action,
      first: this.#play === 'first',
      method: this.fades ? 'fade' : 'flip',
      ...(ms !== undefined && { ms }),
    });
  }

  dispose(): void {
    this.#interrupt();
    for (const stop of this.#stops) stop();
    this.#progress.dispose();
    this.clear();
  }
}
