import { easeInOut } from '#ui/motion/curves.ts';
import { drawThisFrame } from '#ui/motion/frame-loop.ts';
import { glideScroll } from '#ui/motion/glide-scroll.ts';
import { type ReadingPlace, readingPlaceIn, wayToPlace } from './reading-place.ts';

/** A finger rests now and then while it scrolls, and lets the page run on. */
const handMs = 150;
const scrollKeys = new Set(['ArrowUp', 'ArrowDown', 'PageUp', 'PageDown', 'Home', 'End', ' ']);
const glide = { durationMs: 400, curve: easeInOut };

/** How far below its place a part of the paper still is, while the paper opens. */
function riseLeft(element: Element): number {
  const layer = element.closest<HTMLElement>('[data-paper-layer]');
  return Number.parseFloat(layer?.style.translate.split(' ')[1] ?? '') || 0;
}

/** How a paper is scrolled: by the reader's hand, or by the app for them. */
export class PaperScroll {
  readonly element: HTMLElement;
  readonly #heeds = new Set<(pixels: number) => void>();
  readonly #listening = new AbortController();
  readonly #observer = new ResizeObserver(() => this.#layOut());
  #handUntilMs = 0;
  #before: number;
  #width: number;
  /** The reader has gone elsewhere since the app last led them. */
  isByHand = false;
  /** What is held in its place. */
  #held: (() => Element | null) | undefined;
  /** Where holding still has left the paper. */
  #heldAt = 0;
  #place: ReadingPlace | undefined;

  constructor(element: HTMLElement) {
    this.element = element;
    this.#before = element.scrollTop;
    this.#width = element.clientWidth;
    const options = { signal: this.#listening.signal, passive: true };
    const heed = ({ timeStamp }: Event) => {
      this.#handUntilMs = timeStamp + handMs;
    };
    element.addEventListener('touchmove', heed, options);
    element.addEventListener('wheel', heed, options);
    element.addEventListener(
      'keydown',
      (event) => scrollKeys.has(event.key) && heed(event),
      options,
    );
    element.addEventListener('scroll', ({ timeStamp }) => this.#scrolled(timeStamp), options);
    this.#observer.observe(element);
    this.#observer.observe(element.firstElementChild!);
  }

  /** Tells of each step that the reader scrolls, and of none that the app does. */
  listenToHand(heed: (pixels: number) => void): () => void {
    this.#heeds.add(heed);
    return () => this.#heeds.delete(heed);
  }

  /** How far it was scrolled when it last moved: asking the page would lay it out. */
  get top(): number {
    return this.#before;
  }

  /** How far below the upper edge the text begins. */
  get lead(): number {
    return Number.parseFloat(getComputedStyle(this.element.firstElementChild!).paddingTop);
  }

  /** What floats over the lower edge. */
  get foot(): HTMLElement {
    return this.element.parentElement!.querySelector<HTMLElement>('[data-paper-foot]')!;
  }

  /** How much of the paper is seen between its edges. */
  get room(): number {
    return this.element.clientHeight - this.foot.offsetHeight;
  }

  /** How far below the upper edge something stands, or will once it has risen. */
  topOf(element: Element): number {
    const { top } = element.getBoundingClientRect();
    return top - this.element.getBoundingClientRect().top - riseLeft(element);
  }

  /** How far below the upper edge it wants to stand: its style says what belongs above it. */
  restOf(element: Element): number {
    return this.lead + Number.parseFloat(getComputedStyle(element).scrollMarginTop);
  }

  glideTo(scrollTop: number): Promise<boolean> {
    this.release();
    return glideScroll(this.element, scrollTop, glide);
  }

  /** Brings something to its place below the upper edge, or to another one. */
  glideToElement(element: Element, top = this.restOf(element)): Promise<boolean> {
    return this.glideTo(this.element.scrollTop + this.topOf(element) - top);
  }

  /** Keeps something in its place, whatever grows above it, until the reader scrolls. */
  hold(find: () => Element | null): void {
    this.release();
    this.#held = find;
    // Some browsers hold a place of their own choice.
    this.element.style.overflowAnchor = 'none';
    this.#holdStill(find);
  }

  release(): void {
    this.#drop();
    this.#handUntilMs = 0;
    this.isByHand = false;
  }

  stop(): void {
    this.#listening.abort();
    this.#observer.disconnect();
  }

  #holdStill(find: () => Element | null): void {
    const element = find();
    const way = element ? this.topOf(element) - this.restOf(element) : 0;
    if (Math.abs(way) > 0.5) this.element.scrollTop += way;
    this.#heldAt = this.element.scrollTop;
  }

  /** Whoever turns the phone reads on where they were, though every line breaks elsewhere. */
  #layOut(): void {
    const hasTurned = this.element.clientWidth !== this.#width;
    this.#width = this.element.clientWidth;
    if (this.#held) this.#holdStill(this.#held);
    else if (hasTurned && this.#place?.part.isConnected)
      this.element.scrollTop += wayToPlace(this.element, this.#place);
  }

  #scrolled(timeStamp: number): void {
    const pixels = this.element.scrollTop - this.#before;
    this.#before += pixels;
    if (this.element.clientWidth === this.#width) drawThisFrame(this.#notePlace);
    // A keyboard's focus, or a voice that reads, leads on without a hand.
    if (this.#held && Math.abs(this.#before - this.#heldAt) > 1) this.#letGo();
    if (timeStamp > this.#handUntilMs || pixels === 0) return;
    this.#handUntilMs = timeStamp + handMs;
    this.#letGo();
    for (const heed of this.#heeds) heed(pixels);
  }

  #drop(): void {
    this.#held = undefined;
    this.element.style.overflowAnchor = '';
  }

  #letGo(): void {
    this.#drop();
    this.isByHand = true;
  }

  readonly #notePlace = (): void => {
    if (this.element.clientWidth === this.#width) this.#place = readingPlaceIn(this.element);
  };
}
