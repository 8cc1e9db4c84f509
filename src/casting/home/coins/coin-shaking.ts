import { flagIn } from '#platform/preferences.ts';
import type { HomeCore } from '../state/home-core.ts';
import { CoinShakeDetector } from './coin-shake-detector.ts';

const learnedKey = 'tessavel_coin_shake_learned';
const standardGravity = 9.80665;

interface CoinShakingParts {
  /** Coins can be thrown now. */
  readonly mayThrow: () => boolean;
  /** Thrown coins are in the air. */
  readonly isThrowing: () => boolean;
  /** The strength goes from 0 to 1. */
  readonly onShake: (strength: number) => void;
  readonly throwCoins: () => void;
}

/** Lets the coins be thrown by shaking the phone. */
export class CoinShaking {
  readonly #core: HomeCore;
  readonly #parts: CoinShakingParts;
  readonly #detector: CoinShakeDetector;
  #stopMotion: (() => void) | undefined;
  #mayReadMotion = false;
  #isRefused = false;

  constructor(core: HomeCore, parts: CoinShakingParts) {
    this.#core = core;
    this.#parts = parts;
    this.#detector = new CoinShakeDetector({
      onShake: parts.onShake,
      onGesture: () => {
        this.#markLearned();
        parts.throwCoins();
      },
    });
  }

  /**
   * Listens to the phone's movements just while coins can be thrown. To be called whenever that may
   * have changed.
   */
  follow(): void {
    const { platform, settings } = this.#core.services;
    const isWanted =
      this.#core.isAwake && this.#parts.mayThrow() && settings.switches.coinShake.isOn;
    if (isWanted && this.#stopMotion) return;
    this.stop();
    if (!isWanted) return;
    if (this.#parts.isThrowing()) this.#detector.pause();
    this.#stopMotion = platform.motion.listen(
      ({ x, y, z }) => {
        const [gx, gy, gz] = [x, y, z].map((part) => part / standardGravity) as Three;
        this.#detector.onSample(gx, gy, gz, performance.now());
      },
      () => this.#core.logCastFallback('no_accelerometer'),
    );
  }

  stop(): void {
    this.#stopMotion?.();
    this.#stopMotion = undefined;
    this.#detector.resetToIdle();
  }

  /** To be called inside a tap: some phones tell of their movements only after such a question. */
  async askForMotion(): Promise<void> {
    if (this.#mayReadMotion) return;
    const granted = await this.#core.services.platform.motion.requestAccess().catch(() => false);
    this.#isRefused = !granted;
    if (!granted) {
      this.#core.change({});
      return this.#core.logCastFallback('no_accelerometer');
    }
    this.#mayReadMotion = true;
    // What listened before the answer hears nothing.
    this.stop();
    this.follow();
  }

  /** A tap on the coins stands for a shake. */
  tap(): void {
    this.#detector.registerTap();
  }

  /** The coins fly, whatever the phone does. */
  rest(): void {
    this.#detector.pause();
  }

  goOn(): void {
    this.#detector.resumeAfterThrow();
  }

  get #isLearned(): boolean {
    return flagIn(this.#core.services.settings.preferences, learnedKey) === true;
  }

  #markLearned(): void {
    if (!this.#isLearned) void this.#core.services.settings.preferences.set(learnedKey, true);
  }

  /** Whether the page still has to tell that the phone can be shaken. */
  get isHintVisible(): boolean {
    const { hasShaken, castInput } = this.#core.now;
    const { coinShake } = this.#core.services.settings.switches;
    const mayShake = coinShake.isOn && !this.#isRefused;
    return !hasShaken && castInput.coins.length === 0 && mayShake && !this.#isLearned;
  }
}

type Three = [number, number, number];
