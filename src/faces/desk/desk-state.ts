/*
 * Decides whether the face of the desk or the home screen's controls are shown, and publishes that
 * as one view. Outside changes, touches and timers first alter the private fields, then call
 * #follow. That derives the view through deskPlanFor, starts or stops the timers to match, sets
 * the wake lock and publishes last. New inputs should take the same way, or timers and view part.
 */
import { ValueNotifier } from '#base/notifier.ts';
import { msPerMinute } from '#calendar/clock-reading.ts';
import type { Clock } from '#platform/clock.ts';
import type { WakeLock } from '#platform/wake-lock.ts';
import { type DeskControls, type DeskPlan, deskPlanFor, type WakePhase } from './desk-plan.ts';
import { DeskWakePeriod } from './desk-wake-period.ts';

/** What the desk is told from outside. */
export interface DeskConditions {
  readonly isFolded: boolean;
  readonly isInFront: boolean;
  readonly isAllowed: boolean;
  /** The user's own switch. */
  readonly keepsAwake: boolean;
}

export interface DeskView extends DeskPlan {
  readonly controls: DeskControls;
  readonly phase: WakePhase;
  readonly isSwitcherOpen: boolean;
  /** Rises when the face is due to show another time. */
  readonly minute: number;
}

/**
 * Without a touch for this long, the controls give way to the face.
 */
const untouchedMs = 10_000;
/**
 * How long 'hiding' and 'revealing' last before they become 'hidden' and 'expanded'.
 */
const settleMs = 240;

/**
 * Unfolded and not allowed, so nothing runs; dispose returns to it as well.
 */
const atFirst: DeskConditions = {
  isFolded: false,
  isInFront: true,
  isAllowed: false,
  keepsAwake: false,
};

type Timer = ReturnType<typeof setTimeout> | undefined;

/** Comes and goes over the home screen, by posture, touches and time. */
export class DeskState {
  readonly view: ValueNotifier<DeskView>;
  readonly #clock: Clock;
  readonly #wakeLock: WakeLock;
  readonly #period: DeskWakePeriod;
  #given = atFirst;
  #controls: DeskControls = 'expanded';
  #isSwitcherOpen = false;
  #minute = 0;
  #hideTimer: Timer;
  #settleTimer: Timer;
  #minuteTimer: Timer;

  constructor({ clock, wakeLock }: { readonly clock: Clock; readonly wakeLock: WakeLock }) {
    this.#clock = clock;
    this.#wakeLock = wakeLock;
    this.#period = new DeskWakePeriod(clock);
    // This reads the phase, so the period must exist already.
    this.view = new ValueNotifier(this.#viewNow());
    this.#period.phase.listen(() => this.#follow());
  }

  /** Something around the desk has changed. */
  follow(given: DeskConditions): void {
    const before = this.#given;
    this.#given = given;
    // Only a change of posture begins the half-hour anew; other conditions may change while folded
    // without prolonging it. The controls move first, because a new phase leads to #follow, which
    // reads them.
    if (given.isFolded !== before.isFolded) {
      this.#isSwitcherOpen = false;
      this.#move(given.isFolded ? 'hiding' : 'expanded');
      if (given.isFolded) this.#period.begin();
      else this.#period.end();
    }
    if (given.isAllowed !== before.isAllowed) this.#isSwitcherOpen = false;
    // Timers may have stood still while the phone slept, so the phase is worked out from the clock
    // again.
    if (given.isInFront && !before.isInFront) this.#period.follow();
    // Minutes aren't counted out of sight, so a face that comes back needs this to show the
    // present time.
    this.#minute += 1;
    this.#follow();
  }

  /** A touch or a key anywhere: the controls stay for a while longer. */
  readonly touch = (): void => {
    // timerIf leaves a running timer alone, so the old one must go for the full ten seconds to
    // start again.
    clearTimeout(this.#hideTimer);
    this.#hideTimer = undefined;
    this.#follow();
  };

  tapFace(): void {
    // A face on its way in counts as covering, so a tap can turn it back; further taps during the
    // reveal do nothing here.
    if (!this.view.value.isCovered) return;
    this.#move('revealing');
    this.touch();
  }

  readonly openSwitcher = (): void => this.#switch(true);
  readonly closeSwitcher = (): void => this.#switch(false);

  #switch(isOpen: boolean): void {
    this.#isSwitcherOpen = isOpen;
    this.#follow();
  }

  dispose(): void {
    // With nothing wanted any more, this stops the timers, ends the half-hour and lets the screen
    // go.
    this.follow(atFirst);
    this.view.clear();
  }

  #move(controls: DeskControls): void {
    // A timer left from the former move would end the new one early: a tap 200 ms into hiding
    // would leave the reveal just 40 ms.
    clearTimeout(this.#settleTimer);
    this.#settleTimer = undefined;
    this.#controls = controls;
  }

  #viewNow(): DeskView {
    const [controls, phase] = [this.#controls, this.#period.phase.value];
    return {
      ...deskPlanFor({ ...this.#given, controls, phase }),
      ...{ controls, phase },
      isSwitcherOpen: this.#isSwitcherOpen,
      minute: this.#minute,
    };
  }

  #follow(): void {
    let view = this.#viewNow();
    // What nobody sees has no way to go.
    if (!view.settles && (this.#controls === 'hiding' || this.#controls === 'revealing')) {
      // Out of sight no settle timer is wanted, so the controls would stay halfway. The step is
      // taken at once, and the view derived again from its result.
      this.#settle();
      view = this.#viewNow();
    }
    this.#hideTimer = timerIf(view.hidesControls, this.#hideTimer, untouchedMs, () => {
      // The field is emptied first, since the handle of a fired timer would pass for a running one
      // and no other would start.
      this.#hideTimer = undefined;
      this.#move('hiding');
      this.#minute += 1;
      this.#follow();
    });
    this.#settleTimer = timerIf(view.settles, this.#settleTimer, settleMs, () => {
      this.#settle();
      this.#follow();
    });
    // Counts to the next full minute: 20 seconds past it leaves 40,000 ms. Rounding up keeps a
    // fraction from firing the timer before the minute turns.
    const toNextMinuteMs = msPerMinute - (this.#clock.now() % msPerMinute);
    this.#minuteTimer = timerIf(view.ticks, this.#minuteTimer, Math.ceil(toNextMinuteMs), () => {
      this.#minuteTimer = undefined;
      this.#minute += 1;
      this.#follow();
    });
    this.#wakeLock.keepScreenOn(view.mayHoldScreen && this.#given.keepsAwake);
    this.view.value = view;
  }

  #settle(): void {
    this.#move(this.#controls === 'hiding' ? 'hidden' : 'expanded');
  }
}

/** Starts what is wanted and doesn't run yet, and ends what isn't wanted any more. */
function timerIf(isWanted: boolean, timer: Timer, delayMs: number, call: () => void): Timer {
  // The delay counts only when a timer starts, so repeated calls don't put off one that runs.
  if (isWanted) return timer ?? setTimeout(call, delayMs);
  clearTimeout(timer);
  return undefined;
}
