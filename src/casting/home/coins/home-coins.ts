/*
 * Runs the coins of the home screen from the moment they are picked up until six lines are cast.
 * The shake detector and the button both lead to `tossCoins`, which stores the new line in the
 * core's `castInput` at once and then starts the flight. When the flight ends, the coins wait for
 * the next throw or, after the sixth, a timeline starts whose frames play the sounds and finally
 * call `cast`. Changes of phase go through `#enter`, and a refused event usually ends the method
 * that sent it. What the plate shows is computed anew from the animated values, and code that
 * changes the page or the lines has to call `updateCoinStage`.
 */
import { ValueNotifier } from '#base/notifier.ts';
import { isLandscape, isWideLayout } from '#ui/layout/device-layout.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { easeOut, leave, linear } from '#ui/motion/curves.ts';
import { motionDuration, prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { playCoinTossCue, playStrike, playTickCue } from '#ui/sound/play-cues.ts';
import { soundCues } from '#ui/sound/sound-cues.ts';
import type { CastFrame } from '../../painters/cast-frame.ts';
import {
  type CoinMoveKind,
  type CoinPose,
  CoinStage,
  coinEase,
  eachCoin,
  type Point,
} from '../../painters/coin-stage.ts';
import type { HomeCore } from '../state/home-core.ts';
import type { HomePanel } from '../state/home-panel.ts';
import { coinFrameOf } from './coin-frame.ts';
import { type CoinEvent, isInHand, nextCoinPhase } from './coin-phases.ts';
import { CoinShaking } from './coin-shaking.ts';
import {
  type FinalTossTimeline,
  finalToss,
  spinIntensity,
  stillFinalToss,
  ticksDue,
} from './final-toss.ts';
import { facesOf, landedAt, landings, throwCoins } from './toss.ts';

/**
 * The landing shares are parts of this time: the first coin comes down at 0.546 × 1250, about 683
 * ms, and the line counts as thrown from 0.92, at 1150 ms.
 */
const tossMs = 1250;
const stillMs = 150;

interface HomeCoinsParts {
  readonly core: HomeCore;
  readonly panel: HomePanel;
  /** Casts the six lines; false when that can't be now. */
  readonly cast: () => boolean;
  /**
   * Asked three times a throw, once for each coin; below 0.5 the coin counts 3, otherwise 2.
   */
  readonly chance: () => number;
}

interface PutBackOptions {
  /** The step that the page goes to; by itself the one from which the coins were taken. */
  readonly step?: number;
  /**
   * When false the page stays at its step, even if `step` is given.
   */
  readonly moveStep?: boolean;
  readonly durationMs?: number;
}

/** The three coins of the home screen: shaken, thrown six times, and cast by themselves. */
export class HomeCoins {
  /** One throw, 0 to 1. */
  readonly toss = new AnimatedValue({ value: 1 });
  /** From the coins on their page, 0, to the coins in the hand, 1. */
  readonly stageOpacity = new AnimatedValue();
  readonly #move = new AnimatedValue({ value: 1 });
  readonly #shake = new AnimatedValue();
  readonly #glow = new AnimatedValue({ value: 1 });
  readonly #finalToss = new AnimatedValue();
  /**
   * Runs while six old lines fade after a reroll; until it is done `#shownLines` keeps them,
   * though the stored lines are already gone.
   */
  readonly #linesClear = new AnimatedValue();
  readonly #visibility = new AnimatedValue();
  /**
   * Both marks stay at 0 until their third or sixth line has landed. A mark that has left 0 isn't
   * started again until it is set back.
   */
  readonly #threeLineMark = new AnimatedValue();
  readonly #sixLineMark = new AnimatedValue();

  /** What moves the coins, for those who draw them. */
  readonly movingParts = [this.toss, this.stageOpacity, this.#move, this.#shake, this.#glow];

  /** The coins as they are drawn; the views set its `places`. */
  readonly stage = new CoinStage(
    {
      tossProgress: this.toss,
      moveProgress: this.#move,
      shakeAmount: this.#shake,
      stageOpacity: this.stageOpacity,
      glowAmount: this.#glow,
      fadeOut: this.#finalToss,
    },
    () => this.cardEdge(),
  );
  /** The middle of the page's row of coins at its lower edge; the views say where that is. */
  cardEdge: () => Point | undefined = () => undefined;
  /** The lines on the plate, while any are to be seen. */
  readonly castFrame = new ValueNotifier<CastFrame | undefined>(undefined);

  readonly shaking: CoinShaking;
  readonly #core: HomeCore;
  readonly #panel: HomePanel;
  readonly #cast: () => boolean;
  readonly #chance: () => number;
  /**
   * What the plate draws. It may differ from the stored lines while old ones fade out or the page
   * is being left.
   */
  #shownLines: readonly number[] = [];
  #returnStep = 1;
  /**
   * The next coin whose landing is to be heard; 3 means that none is left.
   */
  #landingIndex = 3;
  /**
   * Stays set after the run has ended, so that the plate keeps its last picture; `#clearFinalToss`
   * removes it.
   */
  #timeline: FinalTossTimeline | undefined;
  /** How far it had come at the last frame. */
  #finalTossMs = 0;
  #ticksPlayed = 0;
  /**
   * One timer for both waits of the button, so clearing it cancels a throw at either point.
   */
  #tapTimer: ReturnType<typeof setTimeout> | undefined;

  constructor({ core, panel, cast, chance }: HomeCoinsParts) {
    this.#core = core;
    this.#panel = panel;
    this.#cast = cast;
    this.#chance = chance;
    this.shaking = new CoinShaking(core, {
      mayThrow: () => this.#isAtCoinsPage && this.#lines.length < 6,
      isThrowing: () => this.toss.isAnimating,
      onShake: (strength) => this.#onShake(strength),
      throwCoins: () => this.tossCoins(),
    });
    this.toss.listen(() => {
      this.#playLandings();
      this.#revealMarks();
    });
    this.#finalToss.listen(() => this.#advanceFinalToss());
    // These are the values that `#frame` reads. One that is added there has to be added here too,
    // or the plate won't follow it.
    const painted = [
      this.toss,
      this.stageOpacity,
      this.#finalToss,
      this.#linesClear,
      this.#visibility,
      this.#threeLineMark,
      this.#sixLineMark,
    ];
    for (const value of painted) value.listen(() => this.#publishFrame());
  }

  get #lines(): readonly number[] {
    return this.#core.now.castInput.coins;
  }

  get #isAtCoinsPage(): boolean {
    return this.#core.method.key === 'coins' && this.#core.now.mode === 'method';
  }

  /** Moves the coins on, if the event means anything to them now. */
  #enter(event: CoinEvent): boolean {
    const coinPhase = nextCoinPhase(this.#core.now.coinPhase, event);
    if (!coinPhase) return false;
    // The phase and the two flags derived from it change in one call, so that they can't disagree
    // in between.
    this.#core.change({
      coinPhase,
      coinsInHand: isInHand(coinPhase),
      tossHoldsStage: coinPhase === 'gathering',
    });
    return true;
  }

  // In the hand

  #pickUpCoins({ skipCard = false } = {}): void {
    const { stage } = this;
    if (!this.#isAtCoinsPage) return;
    // Read before the page is sent to step 0 below, because `putCoinsBack` returns to this step.
    const returnStep = this.#core.now.stepIndex;
    // The poses on the card have to be taken before `where` becomes 'hand'. Without them, or with
    // a glow of 0.5 or less, the coins fade in instead of flying up.
    const from = skipCard || stage.where !== 'card' ? undefined : stage.glowPoses();
    const wasGlowing = stage.glow > 0.5;
    if (!this.#enter('pickUp')) return;
    this.#returnStep = returnStep;
    stage.useStageOpacity = false;
    stage.where = 'hand';
    const device = this.#panel.layout?.device;
    this.#glow.jumpTo(device && isWideLayout(device) && isLandscape(device) ? 1 : 0);
    if (from && wasGlowing) this.#moveCoins('toHand', 520, { lift: 24, from });
    else this.#moveCoins('fadeIn', 360);
    this.#panel.updateAvailableSteps();
    this.#core.services.sound.playCue(soundCues.bloom, { gainDb: -12 });
    this.#moveHand(1, { step: 0 });
  }

  #moveCoins(
    kind: CoinMoveKind,
    durationMs: number,
    { lift = 0, from = [] }: { lift?: number; from?: readonly CoinPose[] } = {},
  ): void {
    this.stage.moveKind = kind;
    this.stage.moveFrom = from;
    this.stage.moveLift = lift;
    this.#move.jumpTo(0);
    void this.#move.animateTo(1, { durationMs: motionDuration(durationMs), curve: linear });
  }

  #moveHand(target: 0 | 1, { step, durationMs = 650 }: { step?: number; durationMs?: number }) {
    // With reduced motion the change is a jump, but a duration of 0, as `rest` asks for, goes the
    // plain way.
    if (prefersReducedMotion() && durationMs > 0) this.#panel.jumpUnseen(this.stageOpacity, target);
    else void this.stageOpacity.animateTo(target, { durationMs, curve: coinEase });
    if (step !== undefined) this.#panel.goToStep(step);
  }

  /** The coins lie where they fell and are taken up for the next throw. */
  #grabFromPool(): void {
    // Taken before the phase and `where` change, since the flight to the hand starts from where
    // the coins lie.
    const from = this.stage.currentPoses();
    if (!this.#enter('pickUp')) return;
    this.stage.where = 'hand';
    if (from) this.#moveCoins('toHand', 280, { lift: 36, from });
  }

  putCoinsBack({ step, moveStep = true, durationMs = 360 }: PutBackOptions = {}): void {
    const core = this.#core;
    const wasGathering = core.now.coinPhase === 'gathering';
    if (!this.#enter('putBack')) return;
    clearTimeout(this.#tapTimer);
    // The phase has changed by now. Once it is no longer 'gathering', `#advanceFinalToss` returns
    // early, so this jump to the end neither sounds the bell nor casts.
    if (wasGathering) this.#finalToss.jumpTo(1);
    this.stage.useStageOpacity = true;
    this.stage.where = 'card';
    this.#glow.jumpTo(0);
    void this.#glow.animateTo(1, { durationMs: motionDuration(240), curve: linear });
    this.#panel.updateAvailableSteps();
    const movesPage = moveStep && core.now.detailKey !== undefined && this.#panel.isAtMethodOrFact;
    this.#moveHand(0, { durationMs, ...(movesPage && { step: step ?? this.#returnStep }) });
  }

  putCoinsBackUnlessCoinsAtMethod(): void {
    if (!this.#isAtCoinsPage) this.putCoinsBack({ moveStep: false });
  }

  // Shaking

  #onShake(strength: number): void {
    const { stage } = this;
    const { sound } = this.#core.services;
    if (!this.#core.now.hasShaken) this.#core.change({ hasShaken: true });
    if (!this.#core.now.coinsInHand) this.#pickUpCoins();
    if (strength < 0.5) sound.selectionHaptic();
    else sound.lightHaptic();
    // A strength of 0.18 plays at about -7.4 dB, and full strength at 0 dB and 1.03 times the
    // speed.
    sound.playCue(soundCues.coinRattle, {
      gainDb: 9 * strength - 9,
      rate: 1 + 0.03 * strength,
    });
    if (this.#core.now.coinPhase === 'pool') this.#grabFromPool();
    stage.shakeCount += 1;
    // A weak shake doesn't calm a stronger one that is still dying down. From rest, strength 0.18
    // gives about 0.55 and fades in 137 ms; strength 1 gives 1 and takes 250 ms.
    this.#shake.jumpTo(Math.max(this.#shake.value, 0.45 + 0.55 * strength));
    const durationMs = Math.round(this.#shake.value * 250);
    void this.#shake.animateTo(0, { durationMs, curve: linear });
  }

  // Throwing

  /** The button does what a shake of the phone does. */
  tossNextLine(): void {
    if (this.toss.isAnimating || this.#lines.length >= 6 || !this.#isAtCoinsPage) return;
    // Asked inside the tap but not awaited: the throw goes on whatever the answer is.
    void this.shaking.askForMotion();
    clearTimeout(this.#tapTimer);
    const shakeAndThrow = () => {
      // The timer may fire after the screen has closed.
      if (!this.#core.isOpen) return;
      this.shaking.tap();
      this.#tapTimer = setTimeout(() => this.#core.isOpen && this.tossCoins(), 300);
    };
    if (this.#core.now.coinsInHand) {
      shakeAndThrow();
    } else {
      this.#pickUpCoins();
      // Leaves time for the 520 ms flight to the hand. A press with the coins on the card thus
      // throws after 860 ms, one with the coins in the hand after 300 ms.
      this.#tapTimer = setTimeout(shakeAndThrow, prefersReducedMotion() ? 200 : 560);
    }
  }

  /** Throws the coins once: one line. */
  tossCoins(): void {
    const { stage } = this;
    const before = this.#lines;
    if (before.length >= 6 || this.toss.isAnimating) return;
    // A throw during the fade ends it at once, or the plate would go on showing the six old lines.
    if (this.#linesClear.isAnimating) this.#finishLinesClear();
    if (!this.#core.now.coinsInHand) this.#pickUpCoins();
    const from = stage.currentPoses() ?? eachCoin((coin) => stage.handPose(coin));
    if (!this.#enter('throw')) return;
    // The phone's movements don't count during the flight; `#fly` lets them count again when the
    // coins land.
    this.shaking.rest();
    playCoinTossCue(this.#core.services.sound);

    const line = throwCoins(this.#chance);
    const last = before.at(-1);
    const isStill = prefersReducedMotion();
    stage.reducedMotion = isStill;
    stage.tossStartPoses = from;
    // The coins start with the sides of the line before: a 7 shows one inscribed side, and the
    // first throw starts with three.
    stage.startFaces = last === undefined ? [true, true, true] : facesOf(last);
    stage.faces = facesOf(line);
    stage.where = 'pool';
    stage.moveKind = 'none';
    stage.useStageOpacity = false;
    this.#move.stop();
    this.#shake.jumpTo(0);
    this.#landingIndex = isStill ? 3 : 0;
    // Has to come before the line is stored. With `toss` still at 1, `haveLinesLanded` would count
    // the new line as already landed.
    this.toss.jumpTo(0);
    this.#core.changeInput({ coins: [...before, line] });
    void this.#fly(isStill ? stillMs : tossMs);
    this.updateCoinStage();
  }

  async #fly(durationMs: number): Promise<void> {
    const hasLanded = await this.toss.animateTo(1, { durationMs, curve: linear });
    if (!hasLanded || !this.#core.isOpen) return;
    if (this.#lines.length < 6) {
      this.#enter('land');
      this.shaking.goOn();
      return;
    }
    // Six lines leave nothing to throw, so the phone isn't listened to any more.
    this.shaking.stop();
    this.#core.change({ coinsResultSign: undefined });
    // Comes before the final toss, which runs only if this event has led to 'gathering'.
    this.#enter('landLast');
    this.#startFinalToss();
  }

  #playLandings(): void {
    const { sound } = this.#core.services;
    // A late frame may pass more than one landing: going from 0.54 to 0.60 sounds the first two
    // coins.
    while (this.#landingIndex < 3 && this.toss.value >= landings[this.#landingIndex]!) {
      const sampleIndex = this.#landingIndex++;
      const isLast = sampleIndex === 2;
      if (isLast) sound.mediumHaptic();
      else sound.lightHaptic();
      sound.playCue(soundCues.coinLand, { sampleIndex, gainDb: isLast ? 3 : 0 });
    }
  }

  /** Whether that many lines lie on the plate; the newest counts when its coins have come down. */
  haveLinesLanded(count: number): boolean {
    // The newest line is stored when its throw starts. With three stored and `toss` at 0.5, two
    // have landed and the third hasn't.
    const thrown = this.#lines.length;
    return thrown > count || (thrown === count && this.toss.value >= landedAt);
  }

  /** As many lines as the page speaks of. */
  get landedLineCount(): number {
    const thrown = this.#lines.length;
    return this.haveLinesLanded(thrown) ? thrown : thrown - 1;
  }

  #revealMarks(): void {
    if (!this.#core.now.coinStageActive || !this.#isAtCoinsPage) return;
    for (const [count, mark] of [
      [3, this.#threeLineMark],
      [6, this.#sixLineMark],
    ] as const) {
      if (mark.value !== 0 || mark.isAnimating || !this.haveLinesLanded(count)) continue;
      void mark.animateTo(1, { durationMs: motionDuration(240), curve: easeOut });
    }
  }

  // Six lines

  #startFinalToss(): void {
    // Both the end of the sixth flight and the stage being shown with six lines lead here; the
    // second call must not start the run again.
    if (this.#timeline) return;
    const timeline = this.#openTimeline();
    this.#finalToss.jumpTo(0);
    if (this.#core.now.coinPhase === 'gathering')
      void this.#finalToss.animateTo(1, { durationMs: timeline.totalMs, curve: linear });
    // The coins were put back meanwhile: nothing is left to be seen.
    else this.#finalToss.jumpTo(1);
  }

  #openTimeline(): FinalTossTimeline {
    // Chosen once for the whole run, so a change of the motion setting midway doesn't mix the two
    // sets of times.
    const timeline = prefersReducedMotion() ? stillFinalToss : finalToss;
    this.#timeline = timeline;
    this.#ticksPlayed = 0;
    this.#finalTossMs = 0;
    this.stage.fadingOut = true;
    this.stage.fadeTotalMs = timeline.totalMs;
    this.stage.fadeSpanMs = timeline.handFadeMs;
    return timeline;
  }

  #advanceFinalToss(): void {
    const timeline = this.#timeline;
    if (!timeline || this.#core.now.coinPhase !== 'gathering') return;
    const { sound } = this.#core.services;
    const before = this.#finalTossMs;
    const ms = this.#finalToss.value * timeline.totalMs;
    this.#finalTossMs = ms;
    // True in the one frame that reaches or jumps over the moment, so nothing is skipped by a slow
    // frame or done twice.
    const passes = (atMs: number) => before < atMs && ms >= atMs;

    if (timeline.cardFade && passes(timeline.cardFade[0])) {
      const [start, end] = timeline.cardFade;
      void this.stageOpacity.animateTo(0, { durationMs: end - start, curve: coinEase });
    }
    // Catches up on ticks after a slow frame. The still timeline has no ticks due, so its spin of
    // zero length is never divided by.
    while (this.#ticksPlayed < ticksDue(timeline, ms)) {
      this.#ticksPlayed += 1;
      playTickCue(sound, { intensity: spinIntensity(timeline, ms) });
    }
    if (passes(timeline.bellAtMs)) playStrike(sound);
    if (!passes(timeline.castAtMs)) return;
    this.#enter('gather');
    // When the cast can't start, the coins go back to the card and the six lines stay stored.
    if (!this.#cast()) this.putCoinsBack({ step: 2 });
  }

  #clearFinalToss(): void {
    // Removed before the jump below, so that `#advanceFinalToss` finds no timeline and does
    // nothing.
    this.#timeline = undefined;
    this.stage.fadingOut = false;
    this.#finalToss.jumpTo(0);
  }

  /** The sign was cast from the six lines, which stay until the coins are thrown anew. */
  markCast(coinsResultSign: HomeCore['now']['coinsResultSign']): void {
    this.#core.change({ coinsResultSign });
    this.#silenceToss();
  }

  #silenceToss(): void {
    // Set before the jump, which would otherwise sound the landings still to come.
    this.#landingIndex = 3;
    this.toss.jumpTo(1);
  }

  /** Takes the lines away. */
  clear(): void {
    // A throw still waiting for its timer would add a line to the emptied ones.
    clearTimeout(this.#tapTimer);
    this.#core.change({ coinsResultSign: undefined });
    this.#core.changeInput({ coins: [] });
    this.#enter('clear');
    this.stage.where = 'card';
    this.#silenceToss();
  }

  rerollCoins(): void {
    if (this.toss.isAnimating || this.#core.now.tossHoldsStage) return;
    this.#core.services.sound.selectionHaptic();
    const showedSix = this.#shownLines.length >= 6;
    this.clear();
    this.#core.selectCastMethod({ restart: true });
    this.stage.faces = [true, true, true];
    this.stage.fadingOut = false;
    if (showedSix) {
      // The fade has to be running before `updateCoinStage` is called below, which then leaves the
      // six old lines on the plate.
      this.#linesClear.jumpTo(0);
      void this.#linesClear
        .animateTo(1, { durationMs: motionDuration(240), curve: linear })
        .then((done) => done && this.#finishLinesClear());
    } else {
      this.#threeLineMark.jumpTo(0);
      this.#sixLineMark.jumpTo(0);
    }
    this.updateCoinStage();
    // With fewer than six lines the coins can be thrown again, so listening may start anew.
    this.shaking.follow();
    this.#pickUpCoins({ skipCard: true });
  }

  #finishLinesClear(): void {
    this.#linesClear.jumpTo(0);
    this.#shownLines = this.#isAtCoinsPage ? this.#lines : [];
    this.#threeLineMark.jumpTo(0);
    this.#sixLineMark.jumpTo(0);
    this.#clearFinalToss();
    this.#publishFrame();
  }

  // On the plate

  get #isStageWanted(): boolean {
    // During a cast the stage stays if it was already shown, but isn't opened for it.
    if (this.#isAtCoinsPage) return true;
    const { busy, coinStageActive } = this.#core.now;
    return busy && this.#core.method.key === 'coins' && coinStageActive;
  }

  /** Shows the lines on the plate, or takes them off. To be called when page or lines changed. */
  updateCoinStage(): void {
    const isWanted = this.#isStageWanted;
    const lines = this.#lines;
    this.stage.reducedMotion = prefersReducedMotion();
    this.stage.glowEnabled = lines.length < 6;
    if (isWanted && this.#isAtCoinsPage && !this.#linesClear.isAnimating) {
      this.#shownLines = lines;
      // A timeline left over from six earlier lines would otherwise be drawn with the new ones;
      // one that is still running is left alone.
      const isStale = lines.length < 6 && this.#timeline && !this.#finalToss.isAnimating;
      if (isStale) this.#clearFinalToss();
    }
    // Only a real change starts a fade, so repeated calls are harmless to one that is under way.
    if (isWanted !== this.#core.now.coinStageActive) {
      this.#core.change({ coinStageActive: isWanted });
      if (isWanted) this.#showStage();
      else void this.#hideStage();
    }
    this.#publishFrame();
  }

  #showStage(): void {
    if (this.#lines.length === 6) this.#startFinalToss();
    // Marks of lines that have already landed are there at once, without their animation.
    this.#threeLineMark.jumpTo(this.haveLinesLanded(3) ? 1 : 0);
    this.#sixLineMark.jumpTo(this.haveLinesLanded(6) ? 1 : 0);
    void this.#visibility.animateTo(1, { durationMs: motionDuration(240), curve: easeOut });
  }

  async #hideStage(): Promise<void> {
    const durationMs = motionDuration(240);
    const isHidden = await this.#visibility.animateTo(0, { durationMs, curve: leave });
    // The page may have come back during the fade, and then its lines must not be taken away.
    if (!isHidden || this.#isStageWanted) return;
    this.#shownLines = [];
    this.#threeLineMark.jumpTo(0);
    this.#sixLineMark.jumpTo(0);
    if (!this.#finalToss.isAnimating) this.#clearFinalToss();
    this.stage.where = 'card';
    this.#glow.jumpTo(1);
    this.#publishFrame();
  }

  #publishFrame(): void {
    this.castFrame.value = this.#frame();
  }

  #frame(): CastFrame | undefined {
    const lines = this.#shownLines;
    return coinFrameOf({
      lines,
      areNewest: lines.length === this.#lines.length,
      isOnPlate: this.stage.where === 'pool',
      toss: this.toss.value,
      tossMs,
      visibility: this.#visibility.value,
      hold: this.stageOpacity.value,
      marks: [this.#threeLineMark.value, this.#sixLineMark.value],
      cleared: this.#linesClear.value,
      final: this.#timeline && { timeline: this.#timeline, share: this.#finalToss.value },
      reducedMotion: this.stage.reducedMotion,
    });
  }

  // Leaving

  /** The app is out of sight, or the screen is: nothing flies on unseen. */
  rest(): void {
    this.shaking.stop();
    // Needed here too, because `putCoinsBack` returns before clearing the timer when its event is
    // refused.
    clearTimeout(this.#tapTimer);
    this.putCoinsBack({ durationMs: 0 });
  }
}
