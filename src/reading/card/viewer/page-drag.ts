import { clamp } from '#base/numbers.ts';
import type { AnimatedValue } from '#ui/motion/animated-value.ts';

export interface PagedCards {
  /** Which card is in the middle, and parts of one. */
  readonly page: AnimatedValue;
  readonly current: number;
  readonly count: number;
  /** Arabic pages run from the right. */
  readonly way: 1 | -1;
  /** How far the card in the middle goes until the next one is there. */
  readonly pagePixels: number;
  readonly onPage: (index: number, velocity: number) => void;
}

const flungPixelsPerSecond = 300;
/** Beyond the first and the last card there is a little to pull. */
const slack = 0.2;

/** Keeps a card under the finger that pages it. */
export function pageDrag(cards: () => PagedCards) {
  let from = 0;
  return {
    start(): void {
      from = cards().page.value;
    },
    move(x: number): void {
      const { page, count, way, pagePixels } = cards();
      page.jumpTo(clamp(from - (x * way) / pagePixels, -slack, count - 1 + slack));
    },
    end(pixelsPerSecond: number): void {
      const { page, current, way, pagePixels, onPage } = cards();
      const isFlung = Math.abs(pixelsPerSecond) > flungPixelsPerSecond;
      const flung = current - Math.sign(pixelsPerSecond) * way;
      onPage(isFlung ? flung : Math.round(page.value), (-pixelsPerSecond * way) / pagePixels);
    },
  };
}
