import {
  confirmCandidate,
  headingFallbackReason,
  looksAlike,
  nothingObserved,
  type ObservedHeading,
  onHeadingState,
  pickTrigramByHand,
} from '#place/compass/trigram-heading.ts';
import type { CastStepReason } from './cast-session.ts';
import { type HomeCore, isLocationDenied } from './home-core.ts';

/** Takes the direction of an observed thing from the compass, as long as its page is open. */
export class HeadingWatch {
  readonly #core: HomeCore;
  #stopHeading: (() => void) | undefined;
  /** The view is told only of what shows; a cast wants the last degree. */
  #latest: ObservedHeading = nothingObserved;

  constructor(core: HomeCore) {
    this.#core = core;
  }

  /** To be called whenever page, method or app have changed. */
  updateHeadingWatch(): void {
    const { busy, pendingCastMethod, mode } = this.#core.now;
    if (busy || pendingCastMethod === 'observed') return;
    const isAtObservedPage = this.#core.method.key === 'observed' && mode === 'method';
    if (!isAtObservedPage || !this.#core.isAwake) {
      this.stopHeadingWatch({ keepsPick: true });
      return;
    }
    if (this.#stopHeading) return;
    this.#latest = this.#core.now.castInput.observed;
    this.#stopHeading = this.#core.services.heading.headingStream((state) => {
      const reason = headingFallbackReason(state);
      if (reason) this.#core.logCastFallback(reason);
      this.#take(onHeadingState(this.#latest, state));
    });
  }

  #take(observed: ObservedHeading): void {
    const isNews = !looksAlike(this.#core.now.castInput.observed, observed);
    this.#latest = observed;
    if (isNews) this.#core.changeInput({ observed });
  }

  /** Ends the watch before a cast; the direction stays as it is. */
  settle(): void {
    if (!this.#stopHeading) return;
    this.#stopHeading();
    this.#stopHeading = undefined;
    this.#core.changeInput({ observed: this.#latest });
  }

  /** What the compass has said goes; what the user has picked by hand may stay. */
  stopHeadingWatch({ keepsPick }: { readonly keepsPick: boolean }): void {
    this.#stopHeading?.();
    this.#stopHeading = undefined;
    const { input } = this.#core.now.castInput.observed;
    this.#latest =
      keepsPick && input.isPickedByHand ? { ...nothingObserved, input } : nothingObserved;
    this.#take(this.#latest);
  }

  /** To be called inside a tap: some phones let the compass be read only after such a question. */
  async askForCompass(): Promise<void> {
    const granted = await this.#core.services.heading.requestAccess().catch(() => false);
    if (!granted || !this.#stopHeading) return;
    // What listened before the answer hears nothing.
    this.settle();
    this.updateHeadingWatch();
  }

  pickObservedDirection(trigramNumber: number): void {
    this.#set(confirmCandidate(this.#latest, trigramNumber));
  }

  pickDirectionByHand(trigramNumber: number): void {
    this.#set(pickTrigramByHand(this.#latest, trigramNumber));
    this.#core.logCastFallback(this.headingFailureReason);
  }

  #set(observed: ObservedHeading): void {
    this.#latest = observed;
    this.#core.changeInput({ observed });
  }

  /** Why the user had to say it himself. */
  get headingFailureReason(): CastStepReason {
    const { state } = this.#latest;
    const reason = state && headingFallbackReason(state);
    if (reason) return reason;
    const { permissionStatus } = this.#core.services.location;
    return isLocationDenied(permissionStatus) ? 'location_denied' : 'other';
  }
}
