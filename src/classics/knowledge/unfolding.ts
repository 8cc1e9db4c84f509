import { easeInOut } from '#ui/motion/curves.ts';
import { motionDuration, prefersReducedMotion } from '#ui/motion/reduced-motion.ts';

const unfoldMs = 240;

/** What follows an element within a box, on whatever level it lies. */
function elementsAfter(element: Element, box: Element): readonly Element[] {
  const found: Element[] = [];
  for (let place = element; place !== box; place = place.parentElement!)
    for (let next = place.nextElementSibling; next; next = next.nextElementSibling)
      found.push(next);
  return found;
}

/** How far a page whose end is in sight sinks when it gets shorter. */
function sinkingBy({ scrollTop, clientHeight, scrollHeight }: Element, shorterBy: number): number {
  const left = scrollHeight - clientHeight - scrollTop;
  return Math.min(scrollTop, Math.max(0, shorterBy - left));
}

/**
 * Opens and closes a part of a page, which consists of a window and the text in it. The page is
 * laid out once; then the browser moves what is there, and paints nothing anew.
 */
export class Unfolding {
  readonly #part: HTMLElement;
  /** All that scrolls together. */
  readonly #page: HTMLElement;
  #isOpen: boolean;
  #running: readonly Animation[] = [];

  constructor(part: HTMLElement, page: HTMLElement, isOpen: boolean) {
    this.#part = part;
    this.#page = page;
    this.#isOpen = isOpen;
    this.#fold(!isOpen);
  }

  turn(isOpen: boolean): void {
    if (isOpen === this.#isOpen) return;
    this.#isOpen = isOpen;
    if (prefersReducedMotion()) {
      this.#fold(!isOpen);
      const duration = motionDuration(unfoldMs);
      this.#part.animate({ opacity: [0, 1] }, { duration, easing: easeInOut.css });
      return;
    }
    if (this.#running.length > 0) for (const running of this.#running) running.reverse();
    else this.#start();
    void this.#settle();
  }

  /** Folded, it is still laid out, and opens at once. */
  #fold(isFolded: boolean): void {
    this.#part.style.blockSize = isFolded ? '0' : '';
    this.#part.style.overflow = isFolded ? 'clip' : '';
  }

  #start(): void {
    const part = this.#part;
    this.#fold(false);
    const height = part.offsetHeight;
    const page = this.#page;
    const move = (element: Element, from: number) =>
      element.animate([{ translate: `0 ${from}px` }, { translate: '0 0' }], {
        duration: unfoldMs,
        easing: easeInOut.css,
        fill: 'both',
      });
    const clip = part.firstElementChild!;
    this.#running = [
      move(clip, -height),
      move(clip.firstElementChild!, height),
      ...elementsAfter(part, page).map((element) => move(element, -height)),
      ...(this.#isOpen ? [] : [move(page, sinkingBy(page.parentElement!, height))]),
    ];
    if (!this.#isOpen) for (const running of this.#running) running.reverse();
  }

  async #settle(): Promise<void> {
    const { 0: first } = this.#running;
    await first?.finished;
    // Turned once more on the way, it ends there.
    if (first?.playState !== 'finished' || first !== this.#running[0]) return;
    this.#fold(!this.#isOpen);
    for (const running of this.#running) running.cancel();
    this.#running = [];
  }
}
