import { Notifier } from '#base/notifier.ts';
import { clamp } from '#base/numbers.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { coasting } from '#ui/motion/coasting.ts';
import { easeOut, leave } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { playSettleCue, playStrike, playTickCue } from '#ui/sound/play-cues.ts';
import type { SoundService } from '#ui/sound/sound-service.ts';
import { type DialRingRadians, ringRadiansAt } from '../../painters/ring-radians.ts';
import type { CastDialConfig, CastDialEvents, DialSlot, DialValues } from './cast-dial.ts';
import {
  dialInputsFromReading,
  dialSlotIndex,
  type RingReading,
  readRings,
} from './dial-values.ts';
import { HoldCharge } from './hold-charge.ts';
import { freeSpin, steadySpin } from './spin-laws.ts';

const tickRadians = Math.PI / 12;
const settleMs = 300;

const sectorAt = (turn: number): number => Math.floor(turn / tickRadians);

/**
 * Where the cast stands: the plate takes a charge; it has it and comes to rest first; the cast was
 * asked for; the sign is on its way, and nothing may change any more.
 */
type CastStage = 'charging' | 'settling' | 'committed' | 'accepted';

/** Whether the present gesture may charge the plate; that is asked once. */
type Gate = 'unasked' | 'open' | 'refused';

const sameReading = (a: RingReading, b: RingReading): boolean =>
  a.trigramIndex === b.trigramIndex &&
  a.mountainIndex === b.mountainIndex &&
  a.lineIndex === b.lineIndex;

/**
 * The plate as something that turns, charges, runs out and casts. Angles are radians, clockwise is
 * positive. It knows no pointers: what a finger does comes as turns and speeds.
 */
export class CastDialState extends Notifier {
  readonly #sound: SoundService;
  readonly #events: CastDialEvents;
  #config: CastDialConfig;

  #turn: number;
  #charge = 0;
  #rings: DialRingRadians;
  #sector: number;
  #lastReading: RingReading | undefined;
  #lastSlot: DialSlot | undefined;

  #stage: CastStage = 'charging';
  #gate: Gate = 'unasked';
  /** What the present gesture, or the last one, has come to. */
  #gesture: 'touch' | 'hold' | 'turn' = 'touch';
  #pointerHeld = false;
  #pressedAtMs = 0;
  readonly #hold = new HoldCharge();

  #autoSpinSpeed: number | undefined;
  #releaseFraction: number | undefined;

  #resetTimer: ReturnType<typeof setTimeout> | undefined;
  #autoSpinTimer: ReturnType<typeof setTimeout> | undefined;
  #settleTimer: ReturnType<typeof setTimeout> | undefined;

  readonly glow = new AnimatedValue();
  readonly chargeVisibility = new AnimatedValue({ value: 1 });
  readonly spin = new AnimatedValue();
  /** Tells of the moments at which the whole plate lights up. */
  readonly lightsUp = new Notifier();

  constructor(
    sound: SoundService,
    config: CastDialConfig,
    events: CastDialEvents = {},
    { turn = 0 } = {},
  ) {
    super();
    this.#sound = sound;
    this.#config = config;
    this.#events = events;
    this.#turn = turn;
    this.#rings = ringRadiansAt(turn);
    this.#sector = sectorAt(turn);
    this.spin.listen(() => {
      // What turns by itself ticks, but charges nothing.
      this.#advance(this.spin.value, 0, Math.abs(this.spin.velocity));
    });
    this.#hold.progress.listen(() => {
      if (this.#hold.isCharging) this.#followHold();
      else this.notify();
    });
    this.glow.listen(() => this.notify());
    this.chargeVisibility.listen(() => this.notify());
  }

  get config(): CastDialConfig {
    return this.#config;
  }

  get turn(): number {
    return this.#turn;
  }

  get charge(): number {
    return this.#charge;
  }

  get required(): number {
    return this.#config.required;
  }

  /** The charge is complete; the cast is under way or done. */
  get committed(): boolean {
    return this.#stage !== 'charging';
  }

  get holdProgress(): AnimatedValue {
    return this.#hold.progress;
  }

  /** The turns to draw: those given from outside, or its own. */
  get shownRadians(): DialRingRadians {
    return this.#config.fixedRadians ?? this.#rings;
  }

  /** The charge to draw, 0 to 1: also one that fades after it was let go. */
  get shownProgress(): number {
    return this.#releaseFraction ?? this.progress;
  }

  get progress(): number {
    return Math.min(1, this.#charge / this.required);
  }

  /** A finger lies on the plate. */
  get isHeld(): boolean {
    return this.#pointerHeld;
  }

  get pressGlow(): number {
    return Math.max(this.holdProgress.value * 0.14, this.glow.value);
  }

  /** Another method, or another turn to cast, takes back what the plate was charged with. */
  configure(config: CastDialConfig): void {
    const before = this.#config;
    this.#config = config;
    const isOtherCast =
      before.methodKey !== config.methodKey ||
      before.required !== config.required ||
      before.settleBeforeCommit !== config.settleBeforeCommit;
    if (isOtherCast) {
      this.fadePress();
      this.release({ keepProgress: true });
    } else if (before.enabled !== config.enabled || before.fixedRadians !== config.fixedRadians) {
      this.notify();
    }
  }

  // Fingers

  pressDown({ atMs, onHub }: { readonly atMs: number; readonly onHub: boolean }): void {
    this.#events.onPress?.();
    this.spin.stop();
    this.#autoSpinSpeed = undefined;
    clearTimeout(this.#autoSpinTimer);
    clearTimeout(this.#settleTimer);
    this.#pointerHeld = true;
    this.#gesture = 'touch';
    this.#gate = 'unasked';
    this.#hold.forget();
    if (!onHub || !this.#config.enabled || this.committed || !this.#mayCharge()) return;
    this.#gesture = 'hold';
    this.#pressedAtMs = atMs;
    this.#hold.begin(this.#turn, this.required - this.#charge);
  }

  /** The finger has left the spot where it came down. */
  slipAway(): void {
    this.fadePress();
  }

  dragBy(
    radians: number,
    { speed, slipped }: { readonly speed: number; readonly slipped: boolean },
  ) {
    if (this.#config.enabled && !this.committed) this.#mayCharge();
    if (this.#autoSpinSpeed !== undefined) {
      if (!slipped) return;
      this.#autoSpinSpeed = undefined;
      clearTimeout(this.#autoSpinTimer);
      this.spin.stop();
    }
    this.#gesture = 'turn';
    this.#advance(this.#turn + radians, radians, speed);
  }

  letGo({ slipped }: { readonly slipped: boolean }): void {
    this.#pointerHeld = false;
    this.fadePress();
    const [wasRefused, hasCast] = [this.#gate === 'refused', this.#hold.isGlowing];
    this.#gate = 'unasked';
    this.#hold.forget();
    if (this.#autoSpinSpeed !== undefined) this.#endAutoSpin();
    else if (wasRefused || hasCast) return;
    else if (this.#isSettling && this.#gesture !== 'turn' && !this.spin.isAnimating)
      this.#armSettle();
    else if (!slipped) this.#events.onTap?.();
  }

  /** After a drag: the plate goes on with the finger's speed, in radians a second. */
  fling(speed: number): void {
    if (this.#isSettling) {
      if (this.#gesture === 'turn') this.#coastToRest(speed);
      return;
    }
    if (speed !== 0 && !prefersReducedMotion()) this.#spinBy(freeSpin(this.#turn, speed));
  }

  cancelPress(): void {
    this.#pointerHeld = false;
    this.fadePress();
    if (this.#autoSpinSpeed !== undefined) this.#endAutoSpin();
    // The touch had stopped a charged plate: nothing else would let it cast any more.
    else if (this.#isSettling && !this.spin.isAnimating) this.#armSettle();
  }

  // Keys

  rotateByKey(radians: number): void {
    if (!this.#config.enabled || this.#stage === 'accepted') return;
    // Each key is a gesture of its own once one was refused: what was missing may be there now.
    if (this.#gate === 'refused') this.#gate = 'unasked';
    if (!this.committed) this.#mayCharge();
    this.#gesture = 'turn';
    this.#advance(this.#turn + radians, radians, 5 * Math.abs(radians));
  }

  /** Completes the charge at once. */
  keyboardCommit(): void {
    if (!this.#config.enabled || (this.committed && !this.#isSettling)) return;
    this.#gate = 'unasked';
    if (!this.#mayCharge()) return;
    if (!this.#isSettling) {
      const missing = Math.max(0, this.required - this.#charge);
      this.#advance(this.#turn + missing, missing, 10);
    }
    if (this.#isSettling) this.#armSettle();
  }

  // The home screen

  /** Turns the plate as a held finger would, to cast from a button. */
  spinForCast(): void {
    if (!this.#config.enabled || this.committed || this.#hold.isCharging) return;
    this.spin.stop();
    this.#gesture = 'touch';
    // What a key or a finger was refused before doesn't count for a button.
    this.#gate = 'open';
    this.#pressedAtMs = performance.now();
    this.#hold.begin(this.#turn, this.required - this.#charge);
  }

  /** A cast has begun. */
  pulseDial(): void {
    this.lightsUp.notify();
    void this.#pulse(0.3, 80, 240);
  }

  /** A sign that opened from the plate has been closed. */
  pulseSoft(): void {
    void this.#pulse(0.14, 120, 160);
  }

  /** The plate lets a sign go. */
  afterglow(): void {
    this.glow.jumpTo(0.3);
    void this.glow.animateTo(0, { durationMs: 240, curve: leave });
  }

  resetAfterCast(): void {
    this.#stage = 'charging';
    if (this.#resetTimer !== undefined || this.chargeVisibility.isAnimating) return;
    this.#charge = 0;
    if (this.chargeVisibility.value !== 1) this.chargeVisibility.jumpTo(1);
    this.#report();
  }

  /** A held finger no longer charges, and its glow goes. */
  fadePress(): void {
    this.#hold.fade();
  }

  /** Takes the charge back; with its progress kept, the arc fades away. */
  release({ keepProgress = false } = {}): void {
    const isIdle =
      !this.committed &&
      this.#resetTimer === undefined &&
      !this.#hold.isCharging &&
      !this.spin.isAnimating &&
      this.#charge === 0 &&
      this.#releaseFraction === undefined &&
      (this.#hold.isGlowing || this.holdProgress.value === 0);
    if (!keepProgress && isIdle) return;
    if (this.#isSettling) this.#cancelAutoSpin();
    if (this.committed || this.#resetTimer !== undefined) return;
    this.fadePress();
    if (!keepProgress) {
      if (!this.#hold.isGlowing) this.holdProgress.jumpTo(0);
      this.spin.stop();
    }
    const charged = this.#charge;
    this.#charge = 0;
    if (keepProgress && charged > 0) {
      this.#releaseFraction = Math.min(1, charged / this.required);
      this.chargeVisibility.jumpTo(1);
      void this.chargeVisibility.animateTo(0, { durationMs: 240, curve: leave }).then((gone) => {
        if (!gone) return;
        this.#clearRelease();
        this.#report();
      });
    } else if (!keepProgress) {
      this.#clearRelease();
    }
    this.#report();
  }

  dispose(): void {
    for (const timer of [this.#resetTimer, this.#autoSpinTimer, this.#settleTimer])
      clearTimeout(timer);
    this.#hold.dispose();
    for (const value of [this.glow, this.chargeVisibility, this.spin]) value.dispose();
    this.lightsUp.clear();
    this.clear();
  }

  // Turning and charging

  #advance(turn: number, delta: number, speed: number): void {
    this.#turn = turn;
    this.#rings = ringRadiansAt(turn);
    const sector = sectorAt(turn);
    if (sector !== this.#sector) {
      this.#sector = sector;
      playTickCue(this.#sound, { intensity: speed });
    }
    this.#reportValues();
    if (delta > 0 && this.#config.enabled && !this.committed && this.#gate !== 'refused')
      this.#chargeBy(delta);
    this.#report();
  }

  #chargeBy(delta: number): void {
    this.#clearRelease();
    this.#charge = Math.min(this.required, this.#charge + delta);
    if (this.#charge >= this.required - 1e-9 || this.#hold.isComplete) this.#complete();
  }

  #complete(): void {
    const wasHeld = this.#hold.isCharging;
    this.#charge = this.required;
    this.#stage = this.#config.settleBeforeCommit ? 'settling' : 'committed';
    if (wasHeld) this.#hold.complete();
    playStrike(this.#sound);
    if (this.#isSettling) {
      this.pulseDial();
      const extended = this.#pointerHeld && this.#gesture === 'hold';
      if (wasHeld) this.#startAutoSpin(this.#hold.exitSpeed, { extended });
      return;
    }
    const accepted = this.#events.onCommit?.() ?? false;
    if (accepted) this.pulseDial();
    this.#scheduleChargeReset({ andFree: !accepted });
  }

  get #isSettling(): boolean {
    return this.#stage === 'settling';
  }

  #mayCharge(): boolean {
    if (this.#gate === 'unasked')
      this.#gate = (this.#events.mayStart?.() ?? true) ? 'open' : 'refused';
    return this.#gate === 'open';
  }

  #followHold(): void {
    const { turn, speed } = this.#hold.held;
    this.#advance(turn, turn - this.#turn, speed);
  }

  // Running out

  #spinBy(law: Parameters<AnimatedValue['follow']>[0]): Promise<boolean> {
    this.spin.jumpTo(this.#turn);
    return this.spin.follow(law);
  }

  /** Where the plate will rest hangs on the split second of the press. */
  #startAutoSpin(speed: number, { extended }: { readonly extended: boolean }): void {
    if (speed <= 0) {
      if (!extended) this.#coastToRest(0);
      return;
    }
    this.#autoSpinSpeed = speed;
    void this.#spinBy(steadySpin(this.#turn, speed));
    const chance = (this.#pressedAtMs % 1000) / 1000;
    const durationMs = Math.round(chance * 600) + (extended ? 1200 : 0);
    clearTimeout(this.#autoSpinTimer);
    this.#autoSpinTimer = setTimeout(() => this.#endAutoSpin(), durationMs);
  }

  #endAutoSpin(): void {
    const speed = this.#autoSpinSpeed;
    if (speed === undefined) return;
    this.#autoSpinSpeed = undefined;
    clearTimeout(this.#autoSpinTimer);
    this.spin.stop();
    this.#coastToRest(speed);
  }

  #cancelAutoSpin(): void {
    this.#stage = 'charging';
    this.#autoSpinSpeed = undefined;
    clearTimeout(this.#autoSpinTimer);
    clearTimeout(this.#settleTimer);
    this.spin.stop();
  }

  #coastToRest(speed: number): void {
    if (!this.#isSettling || this.spin.isAnimating) return;
    if (speed === 0) {
      this.#armSettle();
      return;
    }
    const law = coasting(this.#turn, clamp(speed, -14, 14));
    const short = Math.sign(law.travel) * Math.min(Math.abs(law.travel), Math.PI / 8);
    this.spin.jumpTo(this.#turn);
    const arrival = prefersReducedMotion()
      ? this.spin.animateTo(this.#turn + short, { durationMs: 220, curve: easeOut })
      : this.spin.follow(law);
    void arrival.then((atRest) => {
      if (atRest) this.#armSettle();
    });
  }

  #armSettle(): void {
    if (!this.#isSettling) return;
    playSettleCue(this.#sound);
    clearTimeout(this.#settleTimer);
    this.#settleTimer = setTimeout(() => this.#settle(), settleMs);
  }

  #settle(): void {
    if (!this.#isSettling) return;
    this.#stage = 'committed';
    this.#reportValues({ force: true });
    const accepted = this.#events.onCommit?.() ?? false;
    if (accepted) {
      this.#stage = 'accepted';
      this.pulseDial();
    }
    this.#scheduleChargeReset({ andFree: !accepted });
  }

  /** The full arc stays for a moment and fades; after a refused cast the plate can be charged again. */
  #scheduleChargeReset({ andFree }: { readonly andFree: boolean }): void {
    clearTimeout(this.#resetTimer);
    this.#resetTimer = setTimeout(async () => {
      this.#resetTimer = undefined;
      const gone = await this.chargeVisibility.animateTo(0, { durationMs: 240, curve: leave });
      if (!gone) return;
      this.#charge = 0;
      if (andFree) this.#stage = 'charging';
      this.chargeVisibility.jumpTo(1);
      this.#report();
    }, 120);
  }

  #clearRelease(): void {
    if (this.#releaseFraction === undefined) return;
    this.#releaseFraction = undefined;
    this.chargeVisibility.jumpTo(1);
  }

  async #pulse(strength: number, riseMs: number, fallMs: number): Promise<void> {
    if (await this.glow.animateTo(strength, { durationMs: riseMs, curve: easeOut }))
      await this.glow.animateTo(0, { durationMs: fallMs, curve: leave });
  }

  // Telling

  get #isSilent(): boolean {
    return this.#stage === 'accepted';
  }

  #reportValues({ force = false } = {}): void {
    const { onValues } = this.#events;
    if (!onValues || this.#isSilent) return;
    const reading = readRings(this.#rings);
    if (!force && this.#lastReading && sameReading(reading, this.#lastReading)) return;
    this.#lastReading = reading;
    onValues(dialInputsFromReading(reading) satisfies DialValues);
  }

  #report(): void {
    const { onSlot } = this.#events;
    if (onSlot && !this.#isSilent) {
      const slot: DialSlot = { slot: dialSlotIndex(this.shownRadians), progress: this.progress };
      const last = this.#lastSlot;
      if (last?.slot !== slot.slot || last.progress !== slot.progress) {
        this.#lastSlot = slot;
        onSlot(slot);
      }
    }
    this.notify();
  }
}
