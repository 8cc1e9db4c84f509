import { staggerDelay } from '#ui/motion/fade-slide-in.tsx';
import { entranceWindowMs } from '#ui/motion/timed-reveal.tsx';

/** How a slip comes to its place: it rises after those before it, or grows where it is new. */
export interface SlotEntrance {
  readonly kind: 'rise' | 'fresh';
  readonly waitMs: number;
}

interface Slot {
  readonly signId: string;
  /** Counted from the latest month on the shelf. */
  readonly month: number;
  readonly index: number;
}

const slipStepMs = 24;

/** Knows which slips may come in with a movement; those that are scrolled into view are there. */
export class SlotEntrances {
  #openedMs: number | undefined;
  #isFirstView = true;
  #expected: ReadonlySet<string> = new Set();
  #played = new Set<string>();

  /** The page has come in, or shows others than before. */
  open(): void {
    if (this.#openedMs !== undefined) this.#isFirstView = false;
    this.#openedMs = performance.now();
  }

  /** These weren't on the shelf when it was last seen: each grows into its place once. */
  expect(fresh: ReadonlySet<string>): void {
    if (fresh === this.#expected) return;
    this.#expected = fresh;
    this.#played = new Set();
  }

  hasPlayed(signId: string): void {
    if (this.#expected.has(signId)) this.#played.add(signId);
  }

  entranceOf({ signId, month, index }: Slot): SlotEntrance | undefined {
    if (this.#expected.has(signId) && !this.#played.has(signId))
      return { kind: 'fresh', waitMs: 0 };
    const isLate =
      this.#openedMs !== undefined && performance.now() - this.#openedMs > entranceWindowMs;
    if (isLate) return undefined;
    const isStaggered = month === 0 && this.#isFirstView;
    const waitMs = isStaggered ? staggerDelay(index, slipStepMs) : staggerDelay(month + 1);
    return { kind: 'rise', waitMs };
  }
}
