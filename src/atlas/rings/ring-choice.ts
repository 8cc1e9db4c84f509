import { Notifier } from '#base/notifier.ts';
import { floorMod } from '#base/numbers.ts';
import type { RingController } from './ring-controller.ts';
import { angleForPlace, placeAtTop, type RingPlaces } from './ring-places.ts';

export interface RingReports {
  /** Another place was chosen: by a finger that turns the ring, by a tap or by a key. */
  readonly onChoice?: ((place: number) => void) | undefined;
  /** A finger has begun to turn the ring, or the ring has come to rest. */
  readonly onInteraction?: ((active: boolean, place: number) => void) | undefined;
}

/**
 * Which place of a ring is chosen. While a finger turns it or has flung it, that is whatever passes
 * the top. When it turns by itself, it is the goal from the start. It tells its listeners when the
 * choice has changed or has come to rest.
 */
export class RingChoice extends Notifier {
  readonly #ring: RingController;
  readonly #places: RingPlaces;
  #place: number;
  /** On its way to a place by itself, even while a finger holds it up. */
  #isHeading: boolean;
  reports: RingReports = {};

  constructor(ring: RingController, places: RingPlaces, place: number) {
    super();
    this.#ring = ring;
    this.#places = places;
    this.#place = place;
    this.#isHeading = place !== this.#atTop;
    ring.listen(() => {
      if (!this.#isHeading && ring.phase !== 'pressed') this.#choose(this.#atTop);
    });
    ring.onRest = () => {
      this.#isHeading = false;
      this.#choose(this.#atTop);
      this.notify();
      this.reports.onInteraction?.(false, this.#place);
    };
  }

  get place(): number {
    return this.#place;
  }

  get #atTop(): number {
    return placeAtTop(this.#places, this.#ring.angle);
  }

  #choose(place: number): void {
    if (place === this.#place) return;
    this.#place = place;
    this.notify();
    this.reports.onChoice?.(place);
  }

  /** Turns the ring to a place; whoever asks knows it already, so that only its rest is reported. */
  selectRingIndex(place: number): void {
    this.#turnTo(place, { silent: true });
  }

  /** The same for a tap or a key. */
  pick(place: number): void {
    this.#turnTo(place, { silent: false });
  }

  #turnTo(place: number, { silent }: { readonly silent: boolean }): void {
    const { angle } = this.#ring;
    const goal = angleForPlace(this.#places, place, angle);
    const isNew = place !== this.#place;
    this.#place = place;
    if (isNew && !silent) this.reports.onChoice?.(place);
    if (Math.abs(goal - angle) > 1e-9 || this.#ring.phase !== 'idle') {
      this.#isHeading = true;
      this.#ring.animateTo(goal, { silent });
    }
    if (isNew) this.notify();
  }

  /** Goes on by so many places from the one that is chosen. */
  pickNext(steps: number): void {
    this.pick(floorMod(this.#place + steps, this.#places.count));
  }

  /** Where the ring was heading doesn't count any more. */
  giveUp(): void {
    this.#isHeading = false;
  }

  /** Whatever turns the ring is over: it stands where it was heading, or on the nearest slot. */
  halt(): void {
    const goal = angleForPlace(this.#places, this.#place, this.#ring.angle);
    if (this.#isHeading) this.#ring.animateTo(goal, { durationMs: 0 });
    else this.#ring.snapToSlot();
  }

  /** A finger has begun to turn the ring. */
  takeOver(): void {
    this.giveUp();
    this.reports.onInteraction?.(true, this.#place);
  }

  /** Turns to the place where it isn't yet, after a while or after a touch that held it up. */
  resume(): void {
    const { phase } = this.#ring;
    if (this.#isHeading && (phase === 'idle' || phase === 'settling'))
      this.selectRingIndex(this.#place);
  }

  /** The page wants another place; not while the user turns the ring to one. */
  follow(place: number): void {
    const { phase } = this.#ring;
    if (place !== this.#place && phase !== 'dragging' && phase !== 'settling')
      this.selectRingIndex(place);
  }
}
