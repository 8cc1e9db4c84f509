/*
 * Plays a whole coin cast without the app's casting logic, from a fixed list of lines. Three
 * animated values drive it: the hand coming and going, the toss, and the gathering after the sixth
 * line. Each of them notifies the listeners of this object, and both the coin stage and
 * `castFrame` draw their state from them. `toggleHand` has to come before `throwLine`, and putting
 * the hand away clears the lines for another cast.
 */
import { Notifier } from '#base/notifier.ts';
import { shareBetween } from '#base/numbers.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { easeOut, linear } from '#ui/motion/curves.ts';
import { motionDuration, prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import type { CastFrame } from '../../painters/cast-frame.ts';
import { CoinStage, coinEase, eachCoin } from '../../painters/coin-stage.ts';

const finished = { value: 1 };

/** Throws coins for the catalogue: the same six lines each time. */
export class SampleCoins extends Notifier {
  /**
   * Starts at 1, the state of a finished toss, so nothing is in flight before the first throw.
   */
  readonly toss = new AnimatedValue({ value: 1 });
  readonly hand = new AnimatedValue();
  readonly #gathering = new AnimatedValue();
  readonly stage = new CoinStage(
    {
      tossProgress: this.toss,
      moveProgress: finished,
      shakeAmount: { value: 0 },
      stageOpacity: this.hand,
      glowAmount: finished,
      fadeOut: this.#gathering,
    },
    () => undefined,
  );
  #lines: readonly number[] = [];

  constructor() {
    super();
    for (const value of [this.toss, this.hand, this.#gathering]) value.listen(() => this.notify());
  }

  get active(): boolean {
    return this.hand.value > 0;
  }

  async toggleHand(): Promise<void> {
    // Settled before the animation, because `active` changes while it runs.
    const out = this.active;
    this.stage.reducedMotion = prefersReducedMotion();
    this.stage.useStageOpacity = true;
    if (!out) this.stage.where = 'hand';
    await this.hand.animateTo(out ? 0 : 1, { durationMs: motionDuration(650), curve: coinEase });
    // Clears only after the hand has faded, so the lines stay in the frame while it goes.
    if (out) this.#clear();
  }

  #clear(): void {
    this.#lines = [];
    this.stage.where = 'card';
    this.stage.fadingOut = false;
    this.#gathering.jumpTo(0);
  }

  async throwLine(): Promise<void> {
    // Ignores a throw without a hand, during a toss or after the sixth line.
    if (!this.active || this.toss.isAnimating || this.#lines.length >= 6) return;
    const { stage } = this;
    const line = [7, 9, 8, 6, 7, 8][this.#lines.length]!;
    // The start poses and old faces must be read before the faces and the place are overwritten,
    // since the toss sets out from them.
    stage.tossStartPoses = eachCoin((coin) => stage.handPose(coin));
    stage.startFaces = stage.faces;
    // With coins counted from 0, a 7 turns one coin to true, an 8 two, a 9 all three and a 6 none.
    stage.faces = eachCoin((coin) => coin < line - 6);
    stage.where = 'pool';
    this.toss.jumpTo(0);
    this.#lines = [...this.#lines, line];
    await this.toss.animateTo(1, { durationMs: motionDuration(1250), curve: linear });
    if (this.#lines.length < 6) return;
    Object.assign(stage, { fadingOut: true, fadeTotalMs: 2620, fadeSpanMs: 320 });
    await this.#gathering.animateTo(1, { durationMs: motionDuration(2620), curve: linear });
  }

  get castFrame(): CastFrame | undefined {
    const hold = this.hand.value;
    if (hold === 0) return undefined;
    const toss = this.toss.value;
    const ms = this.#gathering.value * 2620;
    // Tells how far the line that completes a trigram has settled. For `landed(3)`, two lines give
    // 0, the third rises from 0 to 1 over the last 8 percent of its toss, and from the fourth on
    // it is 1.
    const landed = (count: number) =>
      this.#lines.length > count
        ? 1
        : this.#lines.length === count
          ? shareBetween(0.92, 1, toss)
          : 0;
    // The parts of the gathering follow one another: turning from 240 to 1440 ms, gathering until
    // 1960, the name until 2260, and then this veil lifts until 2620.
    const veil = hold * (1 - coinEase(shareBetween(2260, 2620, ms)));
    return {
      lines: this.#lines,
      newestProgress: easeOut(shareBetween(0.66, 0.92, toss)),
      markProgress: easeOut(shareBetween(0.84, 1, toss)),
      visibility: hold,
      lowerEmphasis: landed(3),
      upperEmphasis: landed(6),
      reducedMotion: prefersReducedMotion(),
      glow:
        this.stage.where === 'pool' && toss < 1 ? shareBetween(0.5, 0.55, toss) * (1 - toss) : 0,
      heartVisibility: this.stage.where === 'pool' ? 0 : 1 - 0.75 * hold,
      shade: veil,
      veil,
      rotation: easeOut(shareBetween(240, 1440, ms)) * 4 * Math.PI,
      gather: shareBetween(1440, 1960, ms),
      nameReveal: easeOut(shareBetween(1960, 2260, ms)),
      emphasisScale: 1,
    };
  }
}
