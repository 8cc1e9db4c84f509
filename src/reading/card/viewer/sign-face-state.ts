import { Notifier } from '#base/notifier.ts';

/** Which side of a card is up, and whether its note is being written. */
export class SignFaceState extends Notifier {
  #showsBack: boolean;
  #turnsForward = true;
  #noteIsOpen = false;

  constructor({ showsBack = false }: { readonly showsBack?: boolean } = {}) {
    super();
    this.#showsBack = showsBack;
  }

  get showsBack(): boolean {
    return this.#showsBack;
  }

  /** Whether the card turns as a page that is leafed over, or the other way round. */
  get turnsForward(): boolean {
    return this.#turnsForward;
  }

  get noteIsOpen(): boolean {
    return this.#noteIsOpen;
  }

  openNotePanel(): void {
    this.#noteIsOpen = true;
    if (!this.#showsBack) this.#turn(true, true);
    this.notify();
  }

  closeNotePanel(): void {
    if (!this.#noteIsOpen) return;
    this.#noteIsOpen = false;
    this.notify();
  }

  flipSignCard({ forward }: { readonly forward: boolean }): void {
    if (this.#noteIsOpen) return;
    this.#turn(!this.#showsBack, forward);
    this.notify();
  }

  showBack(): void {
    if (this.#showsBack) return;
    this.#turn(true, true);
    this.notify();
  }

  turnToFrontUnlessNote(): void {
    if (!this.#showsBack || this.#noteIsOpen) return;
    this.#turn(false, this.#turnsForward);
    this.notify();
  }

  #turn(showsBack: boolean, forward: boolean): void {
    this.#showsBack = showsBack;
    this.#turnsForward = forward;
  }
}
