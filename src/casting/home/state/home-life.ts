/*
 * Keeps the home screen in step with the world while it is open, and quiet while nobody sees it.
 * `start` subscribes to records, settings, place, time zone and app state, and sets a timer; most
 * of these end in `#follow` or `#tick`, which hand over to the callbacks in `HomeLifeParts`.
 * `setActive` and the app's lifecycle switch between `#wake` and `#rest`. The shared state is
 * `core.isActive`, which decides whether a refresh runs at once or waits, and `#pausedAtMs`, from
 * which `#resume` judges how long the app was away.
 */
import { observerPlaceRevision } from '#place/location/solar-observer.ts';
import { deviceTimeZone } from '#platform/device-time-zone.ts';
import { inSpareTime } from '#platform/spare-time.ts';
import { sharedRevision } from '#services/revisions.ts';
import { guestScope } from '#store/records/user-scope.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { linear } from '#ui/motion/curves.ts';
import { motionDuration, prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import type { HomeCoins } from '../coins/home-coins.ts';
import type { WaitingCast } from '../flow/waiting-cast.ts';
import type { AmbientHint } from './ambient-hint.ts';
import { chosenTimeOf } from './cast-moment.ts';
import type { HeadingWatch } from './heading-watch.ts';
import type { HomeCore } from './home-core.ts';
import { absenceSince, type HomeDay } from './home-day.ts';
import type { InputReset } from './input-reset.ts';
import type { ObserverPlace } from './observer-place.ts';
import { handOverCast } from './unfinished-cast.ts';

interface HomeLifeParts {
  readonly core: HomeCore;
  readonly coins: HomeCoins;
  readonly heading: HeadingWatch;
  readonly observer: ObserverPlace;
  readonly waiting: WaitingCast;
  readonly day: HomeDay;
  readonly hint: AmbientHint;
  readonly inputReset: InputReset;
  readonly fillDefaultPlace: () => void;
  readonly findPlaceAgain: () => void;
  readonly onGuestSignedIn: () => void;
  readonly refreshSky: () => void;
  /**
   * Without options on ticks and changed readings; the method is rechecked where time zone,
   * records or visibility may have changed.
   */
  readonly refresh: (options?: { readonly recheckMethod: boolean }) => void;
  /** Nobody remembers any more what it was open for. */
  readonly closePage: () => void;
  readonly onEntered: () => void;
  /** Nobody looks any more. */
  readonly onRest: () => void;
}

/**
 * Shorter than a minute, so that a new minute is noticed about 20 seconds after it begins at the
 * latest.
 */
const tickMs = 20_000;

/** When the home screen wakes, follows the world around it, and rests. */
export class HomeLife {
  /** The screen's first coming in. */
  readonly entrance = new AnimatedValue();
  /**
   * Read once as the entrance begins, so a setting changed later doesn't alter it halfway.
   */
  entranceReduced = false;
  readonly #parts: HomeLifeParts;
  #hasEntered = false;
  /**
   * Undefined unless a pause is still waiting for its resume.
   */
  #pausedAtMs: number | undefined;
  /**
   * Does nothing until `#follow` has queued a refresh, so it can be called without a check.
   */
  #callOffFollowing = () => {};

  constructor(parts: HomeLifeParts) {
    this.#parts = parts;
  }

  /**
   * False before the entrance and while it runs, since `#hasEntered` is already set when the
   * animation begins.
   */
  get hasComeIn(): boolean {
    return this.#hasEntered && !this.entrance.isAnimating;
  }

  /** Begins to follow time, place, records and the app's life; the returned call ends it. */
  start(): () => void {
    const { core, observer, day, fillDefaultPlace, refresh, refreshSky } = this.#parts;
    const { platform, location, readings, settings, shell } = core.services;
    core.isOpen = true;
    void observer.refreshObservedPlace();
    void observer.refreshObserverSource({ allowDeviceRead: true });
    fillDefaultPlace();
    refresh({ recheckMethod: true });
    const tick = setInterval(() => this.#tick(), tickMs);
    // The listener reads only the new scope from `settings`, so the earlier one is kept here and
    // replaced after each change.
    let { scope } = settings;
    const stops = [
      handOverCast(core),
      sharedRevision.listen(() => {
        day.refreshMomentSnapshot();
        void observer.refreshObservedPlace();
        this.#follow({ recheckMethod: true });
      }),
      readings.changes.listen(() => this.#follow()),
      settings.scopeNotifier.listen(() => {
        this.#followScope(scope);
        scope = settings.scope;
      }),
      settings.switches.ambientLight.listen(refreshSky),
      observerPlaceRevision.listen(() => {
        void observer.refreshObserverSource({ allowDeviceRead: true });
        void observer.refreshObservedPlace();
        fillDefaultPlace();
      }),
      location.listen(() => observer.onLocationServiceChanged()),
      deviceTimeZone.listen(() => {
        day.refreshMomentSnapshot();
        this.#follow({ recheckMethod: true });
        void observer.refreshObserverSource();
      }),
      shell.isCovered.listen(() => this.#tick()),
      platform.lifecycle.state.listen(() => {
        if (platform.lifecycle.state.value === 'paused') this.#pause();
        else this.#resume();
      }),
    ];
    return () => {
      // Lowered before the rest is stopped: `HomePanel` then stores no more measured heights and
      // plays no settle cue for a spring that still arrives.
      core.isOpen = false;
      clearInterval(tick);
      for (const stop of stops) stop();
      this.#callOffFollowing();
      this.#rest();
      this.#parts.hint.hideAmbientHint();
    };
  }

  /**
   * What a guest has put in goes on with their account. An account leaves nothing to the next: where
   * its session has ended, an open page waits for it alone.
   */
  #followScope(before: string): void {
    const { core, inputReset, closePage, onGuestSignedIn } = this.#parts;
    const { settings } = core.services;
    const { scope } = settings;
    // `leftBy` names the account whose input still lies here. Going from A to B stores A; going on
    // to C keeps A, since the stored value wins over `before`. Back at A, the scopes match, the
    // mark is cleared and the question dropped.
    const { leftBy = before } = core.now.castInput;
    if (leftBy === guestScope) return void onGuestSignedIn();
    if (scope === leftBy) {
      core.changeInput({ leftBy: undefined });
      inputReset.drop();
      return;
    }
    core.changeInput({ leftBy });
    inputReset.ask();
    if (settings.pageScope !== leftBy) closePage();
  }

  /** Whether the home page is the one that is shown, with no other page over it. */
  setActive(isActive: boolean): void {
    // Set first, because `#tick` and `#follow` below both read it.
    this.#parts.core.isActive = isActive;
    if (!isActive) this.#rest();
    else if (!this.#hasEntered) void this.#enter();
    else {
      // Since nothing was followed meanwhile, another hour or day may have begun.
      this.#tick();
      this.#follow({ recheckMethod: true });
      this.#wake();
    }
  }

  async #enter(): Promise<void> {
    // Set before the wait, so that being shown again during the animation takes the other branch
    // of `setActive` and doesn't start it twice.
    this.#hasEntered = true;
    this.entranceReduced = prefersReducedMotion();
    const hasEntered = await this.entrance.animateTo(1, {
      durationMs: motionDuration(616),
      curve: linear,
    });
    if (hasEntered) this.#parts.onEntered();
  }

  /** Nothing goes on unseen: no spin, no coins in the hand, no sensor. */
  #rest(): void {
    const { core, coins, heading, waiting } = this.#parts;
    waiting.callOff();
    core.dial.release();
    coins.rest();
    heading.stopHeadingWatch({ keepsPick: true });
    this.#parts.onRest();
  }

  #wake(): void {
    this.#parts.coins.shaking.follow();
    this.#parts.heading.updateHeadingWatch();
  }

  #pause(): void {
    // A second pause without a resume keeps the earlier time, so the whole absence counts.
    this.#pausedAtMs ??= this.#parts.core.services.platform.clock.now();
    this.#rest();
  }

  #resume(): void {
    const { core, observer, day, inputReset, findPlaceAgain, refresh, refreshSky, closePage } =
      this.#parts;
    const pausedAtMs = this.#pausedAtMs;
    // Cleared at once: a further state other than "paused" also leads here, and must not count the
    // same absence again.
    this.#pausedAtMs = undefined;
    void observer.refreshObserverSource({ allowDeviceRead: true });
    void observer.refreshObservedPlace();
    findPlaceAgain();
    this.#wake();
    // While a sign is open or on its way, even a long absence closes no page and asks for no
    // reset.
    if (pausedAtMs !== undefined && !core.now.resultOpening) {
      const { isOtherDay, isLong } = absenceSince(core.services, pausedAtMs);
      if (isLong) closePage();
      if (isOtherDay) inputReset.ask();
    }
    day.refreshMomentSnapshot();
    refreshSky();
    refresh({ recheckMethod: true });
  }

  #tick(): void {
    const { core, day, hint, refresh, refreshSky } = this.#parts;
    const { shell, platform } = core.services;
    if (shell.isCovered.value || !core.isActive) return;
    const shownMinute = Math.floor(core.now.momentSnapshot.instantMs / 60_000);
    const isNow = chosenTimeOf(core.now.castInput, core.method.key) === undefined;
    // Compares whole minutes: a snapshot from 10:05:59 is renewed at 10:06:01, but one from
    // 10:06:01 is not at 10:06:21. A chosen time doesn't move with the clock.
    if (isNow && Math.floor(platform.clock.now() / 60_000) !== shownMinute)
      day.refreshMomentSnapshot();
    refreshSky();
    refresh();
    hint.maybeShowAmbientHint();
  }

  /** Unseen, it follows once the page that is shown has nothing else to do. */
  #follow(options?: { readonly recheckMethod: boolean }): void {
    const { core, refresh } = this.#parts;
    // Several changes while unseen leave one queued refresh, and a direct one replaces it. The
    // queued one rechecks the method whatever `options` said, as it may stand for an earlier
    // change that needed it.
    this.#callOffFollowing();
    if (core.isActive) refresh(options);
    else
      this.#callOffFollowing = inSpareTime(() => {
        refresh({ recheckMethod: true });
        return true;
      });
  }
}
