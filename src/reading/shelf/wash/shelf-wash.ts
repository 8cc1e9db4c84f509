import { ValueNotifier } from '#base/notifier.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { Readings } from '#store/readings/readings.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import type { Rectangle } from '#ui/layout/device-layout.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { showToast } from '#ui/sheets/toast.ts';
import type { SoundService } from '#ui/sound/sound-service.ts';
import { HookedCardController } from '../../wash/hooked-card-controller.ts';
import { showSignRemovedToast } from '../../wash/sign-removed-toast.ts';

/** A copy of a slip that is taken off the shelf, or comes back to it. */
export interface LiftedSlip {
  readonly sign: SignResult;
  readonly card: HookedCardController;
  /** In the window. */
  readonly rect: Rectangle;
}

interface ShelfWashParts {
  readonly readings: Readings;
  readonly sound: SoundService;
  /** Where the slip of a sign hangs, if it is in view. */
  readonly rectOf: (signId: string) => Rectangle | undefined;
}

interface Point {
  readonly x: number;
  readonly y: number;
}

/** A finger that has gone further than this wanted something else. */
const mostDistance = 20;

/** Washes signs off the shelf, one at a time, and brings them back. */
export class ShelfWash {
  /** What hangs over the page. */
  readonly lifted = new ValueNotifier<readonly LiftedSlip[]>([]);
  readonly #parts: ShelfWashParts;
  #active: LiftedSlip | undefined;
  #removal: Promise<boolean> | undefined;
  /** The washed card as a picture, for the one sign that can come back. */
  #kept: { readonly signId: string; readonly picture: CanvasImageSource } | undefined;

  constructor(parts: ShelfWashParts) {
    this.#parts = parts;
  }

  /** Tells whether the slip could be taken in hand. */
  begin(sign: SignResult, at: Point, own: ScopeReadings): boolean {
    const { readings, sound, rectOf } = this.#parts;
    const rect = rectOf(sign.id);
    if (this.#active || !rect || readings.busySignIds.value.has(sign.id)) return false;
    const card = new HookedCardController({ sound, reducedMotion: prefersReducedMotion() });
    const slip = { sign, card, rect };
    card.onCompleted = () => {
      this.#removal = this.#remove(sign, own);
    };
    card.onGone = () => void this.#finish(slip);
    card.onIdle = () => void this.#finish(slip);
    this.#active = slip;
    this.#lift(slip);
    readings.markSignBusy(sign.id);
    const size = { width: rect.right - rect.left, height: rect.bottom - rect.top };
    card.beginSoak(size, { x: at.x - rect.left, y: at.y - rect.top });
    return true;
  }

  /** The finger has moved so far since it went down. */
  move(distance: number): void {
    if (distance > mostDistance) this.letGo();
  }

  /** Once the card is lifting, this changes nothing. */
  letGo(): void {
    void this.#active?.card.cancelSoak();
  }

  /** For who can't hold a slip. */
  async washAtOnce(sign: SignResult, own: ScopeReadings): Promise<void> {
    if (this.#active) return;
    this.#tellOutcome(await this.#remove(sign, own), { takesFocus: true });
  }

  /** The page goes out of sight: what is certain to go is gone, and all else stays. */
  leave(): void {
    const slip = this.#active;
    if (!slip) return;
    if (slip.card.isCommitted) slip.card.fireCompleted();
    void this.#finish(slip);
  }

  /** Plays the return of a sign that stands on the shelf again; its slip is hidden meanwhile. */
  async bringBack(sign: SignResult): Promise<void> {
    const rect = this.#parts.rectOf(sign.id);
    if (!rect) return;
    const reducedMotion = prefersReducedMotion();
    const card = new HookedCardController({ sound: this.#parts.sound, reducedMotion });
    if (this.#kept?.signId === sign.id && !reducedMotion) card.picture = this.#kept.picture;
    this.#kept = undefined;
    const slip = { sign, card, rect };
    // It starts as bare paper: not even for a frame may the print be seen.
    const isBack = card.playRestore();
    this.#lift(slip);
    try {
      await isBack;
    } finally {
      this.#drop(slip);
    }
  }

  async #remove(sign: SignResult, own: ScopeReadings): Promise<boolean> {
    try {
      return await this.#parts.readings.washSignFromShelf(sign, own);
    } catch (error) {
      console.warn(`A sign could not be washed off the shelf: ${error}`);
      return false;
    }
  }

  #tellOutcome(isHidden: boolean, look: { readonly takesFocus?: boolean } = {}): void {
    if (isHidden) showSignRemovedToast(this.#parts.readings, look);
    else showToast((text) => text('cardStayed'));
  }

  async #finish(slip: LiftedSlip): Promise<void> {
    if (this.#active !== slip) return;
    this.#active = undefined;
    const removal = this.#removal;
    this.#removal = undefined;
    const { sign, card } = slip;
    if (removal && card.picture) this.#kept = { signId: sign.id, picture: card.picture };
    this.#drop(slip);
    // Until it is known whether the sign went, its place stays empty.
    const isHidden = await removal;
    this.#parts.readings.clearSignBusy(sign.id);
    if (isHidden !== undefined) this.#tellOutcome(isHidden);
  }

  #lift(slip: LiftedSlip): void {
    this.lifted.value = [...this.lifted.value, slip];
  }

  #drop(slip: LiftedSlip): void {
    this.lifted.value = this.lifted.value.filter((other) => other !== slip);
    // Its view may still be listening.
    queueMicrotask(() => slip.card.dispose());
  }
}
