import { Notifier } from '#base/notifier.ts';
import { cardSize } from '../viewer/full-sign-layout.ts';

interface Shape {
  /** In the card's own units; shorter while a note is written above the keyboard. */
  readonly height: number;
  /** Pixels of the page to each unit. */
  readonly scale: number;
  /** How far the note has opened, from 0 to 1. */
  readonly note: number;
}

/** The form of one card, which whoever places it changes on any frame. */
export class CardShape extends Notifier {
  #shape: Shape = { height: cardSize.height, scale: 1, note: 0 };

  get value(): Shape {
    return this.#shape;
  }

  set(shape: Partial<Shape>): void {
    const next = { ...this.#shape, ...shape };
    const { height, scale, note } = this.#shape;
    if (next.height === height && next.scale === scale && next.note === note) return;
    this.#shape = next;
    this.notify();
  }
}

/** Keeps an element as high as the card. Gives the call that ends it. */
export function followHeight(element: HTMLElement, shape: CardShape): () => void {
  const cut = () => {
    element.style.height = `${shape.value.height}px`;
  };
  cut();
  return shape.listen(cut);
}
