/*
 * Decides whether a review may be asked for, and puts the question a short while after a good
 * moment. The schedule methods look first whether asking is possible at all, then set the one
 * timer they share, so a later moment replaces an earlier one. When the timer fires, maybeAsk
 * decides afresh, claims the interruption slot, notes the asking and only then turns to the store.
 * Pausing the app drops whatever is waiting.
 */
import type { AppManifestService } from '#backend/manifest/app-manifest-service.ts';
import { logFeatureUse } from '#base/usage-log.ts';
import type { StoreReviews } from '#platform/app-store.ts';
import type { Clock } from '#platform/clock.ts';
import type { Lifecycle } from '#platform/lifecycle.ts';
import { numberIn, type PreferencesStore, textIn } from '#platform/preferences.ts';
import { firstSeenMs } from './first-seen.ts';
import type { TouchpointMoment } from './interruption-rules.ts';
import {
  milestoneDays,
  type ReviewMoment,
  type ReviewOptions,
  type ReviewVerdict,
  reviewVerdict,
} from './review-rules.ts';
import type { SeenVersionStore } from './seen-versions.ts';
import type { TouchpointService } from './touchpoint-service.ts';

export interface UserActivity {
  /** With signs: among the last thirty, and of all. */
  days(): { readonly lately: number; readonly ever: number };
  /** Whether a challenge runs whose seal the user hasn't got yet. */
  isChallengeRunning(): boolean;
}

interface ReviewParts {
  readonly preferences: PreferencesStore;
  readonly clock: Clock;
  readonly lifecycle: Lifecycle;
  readonly version: string;
  readonly service: TouchpointService;
  readonly manifest: AppManifestService;
  readonly seenVersions: SeenVersionStore;
  /** Nothing where no store could be asked. */
  readonly reviews: StoreReviews | undefined;
  /** In the China zone only its manifest allows it. */
  readonly isBlocked: () => boolean;
  readonly activity: UserActivity;
}

/**
 * decide reads back what #noteAsked writes under these keys; renaming one would forget earlier
 * askings.
 */
const askedKey = 'tessavel_review_last_asked_at';
const askedForBirthKey = 'tessavel_review_birth_asked_at';
const askedVersionKey = 'tessavel_review_last_asked_version';

const afterBirthMs = 3260;
const afterSealMs = 1500;
const afterTermSealMs = 1800;

/**
 * The touchpoint rules know fewer moments than the review rules: both seal moments of an ordinary
 * action count as 'sealLanded' there.
 */
const touchpointMoment: Readonly<Record<ReviewMoment, TouchpointMoment>> = {
  termSealLanded: 'termSealLanded',
  birthSaved: 'birthSaved',
  sealMilestone: 'sealLanded',
  newThingSealed: 'sealLanded',
};

/** Has the store ask for a review, at a good moment and rarely. */
export class ReviewPrompter {
  readonly #parts: ReviewParts;
  #pending: ReturnType<typeof setTimeout> | undefined;
  #followsLifecycle = false;

  constructor(parts: ReviewParts) {
    this.#parts = parts;
  }

  /**
   * Gathers the signals anew at each call and changes nothing, so it can be called as often as
   * needed, before and after a delay.
   */
  decide(moment: ReviewMoment, options?: ReviewOptions): ReviewVerdict {
    const { preferences, clock, version, service, manifest, seenVersions, activity } = this.#parts;
    const nowMs = clock.now();
    const signals = {
      nowMs,
      firstSeenMs: firstSeenMs(preferences),
      lastAskedMs: numberIn(preferences, askedKey),
      lastAskedVersion: textIn(preferences, askedVersionKey),
      hasAskedForBirth: numberIn(preferences, askedForBirthKey) !== undefined,
      version,
      activeDays: activity.days().lately,
      hadFriction: service.recentFrictionTimes(nowMs).length > 0,
      isEnabled: manifest.isReviewEnabled,
      sessionsSinceNews: seenVersions.sessionsSinceNewsOf(version),
    };
    return reviewVerdict(moment, signals, options);
  }

  /** True when the store was asked to put its question. */
  async maybeAsk(moment: ReviewMoment, options?: ReviewOptions): Promise<boolean> {
    const { reviews, isBlocked, service } = this.#parts;
    if (!reviews || isBlocked() || this.decide(moment, options) !== 'ask') return false;
    try {
      // Availability comes before the claim, because a claim uses up the day and the session even
      // if no question follows.
      if (!(await reviews.isAvailable())) return false;
      if (!service.tryClaimSlot('reviewAsk', touchpointMoment[moment])) return false;
      // Noted before the request: if the request then fails, the asking still counts and the
      // cooldown holds, instead of the user being asked again soon.
      await this.#noteAsked(moment);
      service.recordOutcome('reviewAsk', 'shown');
      await reviews.request();
      logFeatureUse('review_prompt', 'shown');
      return true;
    } catch (error) {
      console.warn(`review prompt: ${error}`);
      return false;
    }
  }

  /** Asks a moment after a birth was saved, unless the app is left before. */
  scheduleAfterBirthSaved(): void {
    if (!this.#mayEverAsk) return;
    const isChallengeRunning = this.#parts.activity.isChallengeRunning();
    // A refusal here returns before #schedule, so a timer that is already waiting stays untouched.
    if (this.decide('birthSaved', { isChallengeRunning }) !== 'ask') return;
    this.#schedule(afterBirthMs, 'birthSaved', { isChallengeRunning });
  }

  /** Asks a moment after the seal of an action has landed; only after the last of several. */
  scheduleAfterSeal(): void {
    if (!this.#mayEverAsk) return;
    // News has precedence over the milestone. Only when it is refused are all days with signs
    // counted, and from the tenth on a milestone is scheduled.
    if (this.decide('newThingSealed') === 'ask') {
      this.#schedule(afterSealMs, 'newThingSealed');
      return;
    }
    const { activity } = this.#parts;
    const count = activity.days().ever;
    if (count < milestoneDays || activity.isChallengeRunning()) return;
    // Whether the milestone may be asked for is decided when the timer fires, with the count taken
    // now.
    this.#schedule(afterSealMs, 'sealMilestone', { count });
  }

  scheduleAfterTermSeal(): void {
    if (this.#mayEverAsk) this.#schedule(afterTermSealMs, 'termSealLanded');
  }

  cancelPending(): void {
    clearTimeout(this.#pending);
    this.#pending = undefined;
  }

  /** Spares those whom no store asks the look at all their signs. */
  get #mayEverAsk(): boolean {
    // 'termSealLanded' has no condition of its own in the review rules, so its verdict shows
    // whether the general ones, such as age of use, cooldown and friction, are met.
    return this.#parts.reviews !== undefined && this.decide('termSealLanded') === 'ask';
  }

  #schedule(delayMs: number, moment: ReviewMoment, options?: ReviewOptions): void {
    this.cancelPending();
    this.#followLifecycle();
    this.#pending = setTimeout(() => {
      // Cleared first, so that #pending never points to a timer that has already fired.
      this.#pending = undefined;
      void this.maybeAsk(moment, options);
    }, delayMs);
  }

  #followLifecycle(): void {
    // Listens from the first scheduling on, and only once; otherwise each scheduling would add
    // another listener.
    if (this.#followsLifecycle) return;
    this.#followsLifecycle = true;
    const { state } = this.#parts.lifecycle;
    state.listen(() => {
      if (state.value === 'paused') this.cancelPending();
    });
  }

  async #noteAsked(moment: ReviewMoment): Promise<void> {
    const { preferences, clock, version } = this.#parts;
    const nowMs = Math.floor(clock.now());
    // The time of a birth is written only for that moment. It is never cleared here, so a birth is
    // asked for once, while the other two values are overwritten each time.
    await Promise.all([
      preferences.set(askedKey, nowMs),
      preferences.set(askedVersionKey, version),
      ...(moment === 'birthSaved' ? [preferences.set(askedForBirthKey, nowMs)] : []),
    ]);
  }
}
