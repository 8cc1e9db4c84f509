/*
 * Turns the progress values of the sign viewer into opacity and transforms for the scrim, title,
 * hint, bar and card pages. Methods such as enter, leave and openNote start, stop or jump animated
 * values; a change in any of them asks for a drawing in this frame, and that one drawing reads
 * them all. Nothing is drawn until set has handed over the layout, while pages register through
 * addPage and the elements and the flight are assigned from outside. The last keyboard height
 * belongs to the module, so it outlives a single StageMotion.
 */
import { clamp, lerp, shareBetween } from '#base/numbers.ts';
import type { Edges, Size } from '#ui/layout/device-layout.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { cubic, easeInOut, easeOut, leave, linear } from '#ui/motion/curves.ts';
import { drawThisFrame } from '#ui/motion/frame-loop.ts';
import { motionDuration, prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import type { CardShape } from '../sign-card/card-shape.ts';
import type { CardFlight } from './card-flight.ts';
import { type CardPlace, cardSize, noteModeCardGeometry } from './full-sign-layout.ts';

/** What the window and the page have settled; everything else moves. */
export interface StageSetting {
  readonly size: Size;
  readonly padding: Edges;
  readonly card: CardPlace;
  /** The middle between the window's edges and what stands at its sides. */
  readonly centreX: number;
  readonly pageWidth: number;
  /** Arabic pages run from the right. */
  readonly way: 1 | -1;
  readonly current: number;
}

interface PageParts {
  readonly element: HTMLElement;
  readonly shape: CardShape;
}

export interface StageElements {
  readonly scrim: HTMLElement | null;
  readonly title: HTMLElement | null;
  readonly hint: HTMLElement | null;
  readonly bar: HTMLElement | null;
}

/** With which one card takes the place of another. */
export const pageSpring = {
  tolerance: { distance: 0.001, velocity: 0.01 },
  spring: { mass: 1, stiffness: 300, damping: 33 },
} as const;

/**
 * The entrance runs linearly, so a share of it is a time: 260 / 644 in the drawing means 260 ms
 * after the start. Those fractions fit only as long as this stays 644.
 */
const entranceMs = 644;
/** By which a card at the side is smaller than the one in the middle. */
const sideShrink = 0.093;
const settles = cubic(0.3, 1.25, 0.55, 1);
const comesIn = cubic(0.05, 0.7, 0.1, 1);
const sinks = cubic(0.3, 0, 0.8, 0.15);

/** The last keyboard seen, by which the next one is awaited. */
let lastKeyboardHeight = 0;

/** Every progress of the viewer, and once a frame the picture that they make together. */
export class StageMotion {
  /**
   * Handed in and driven from outside, so it is listened to here but left out of #own and not
   * disposed.
   */
  readonly opening: AnimatedValue;
  readonly entrance = new AnimatedValue();
  readonly exit = new AnimatedValue();
  readonly settle = new AnimatedValue();
  readonly pull = new AnimatedValue({ spring: { mass: 1, stiffness: 260, damping: 30 } });
  readonly compose = new AnimatedValue();
  readonly #neighbours = new AnimatedValue();
  /** Which page is in the middle, and parts of one. */
  readonly page: AnimatedValue;
  readonly #keyboard = new AnimatedValue({ value: 1 });
  #keyboardFrom = 0;
  #keyboardTo = 0;
  #setting: StageSetting | undefined;
  readonly #pages = new Map<number, PageParts>();
  readonly #stops: readonly (() => void)[];
  elements: StageElements = { scrim: null, title: null, hint: null, bar: null };
  /**
   * While this is set, the page in the middle is kept at opacity 0 and the flight is drawn in its
   * box instead.
   */
  flight: CardFlight | undefined;
  isClosing = false;
  /** Set while the view goes because its card was washed away. */
  isWashed = false;

  constructor(opening: AnimatedValue, firstPage: number) {
    this.opening = opening;
    this.page = new AnimatedValue({ ...pageSpring, value: firstPage });
    // page must be assigned before this, because #own reads it.
    this.#stops = [this.opening, ...this.#own].map((value) => value.listen(() => this.moved()));
  }

  get #own(): readonly AnimatedValue[] {
    return [
      this.entrance,
      this.exit,
      this.settle,
      this.pull,
      this.compose,
      this.page,
      this.#keyboard,
      this.#neighbours,
    ];
  }

  readonly moved = (): void => {
    drawThisFrame(this.#draw);
  };

  set(setting: StageSetting): void {
    this.#setting = setting;
    this.#draw();
  }

  addPage(index: number, page: PageParts): () => void {
    this.#pages.set(index, page);
    this.#draw();
    // Removes the page only if it is still the one registered. When a new page has taken the same
    // index before the old one is cleaned up, the new one stays.
    return () => {
      if (this.#pages.get(index) === page) this.#pages.delete(index);
    };
  }

  enter(): void {
    this.isClosing = false;
    const durationMs = prefersReducedMotion() ? 150 : entranceMs;
    // Only the way that is left gets time, so a return keeps its pace: an entrance at 0.25 takes
    // 644 * 0.75 = 483 ms more, and an exit at 0.5 is undone in 80 ms.
    const left = 1 - this.entrance.value;
    void this.entrance.animateTo(1, { durationMs: durationMs * left, curve: linear });
    void this.exit.animateTo(0, { durationMs: 160 * this.exit.value, curve: linear });
  }

  showNeighbours(): void {
    void this.#neighbours.animateTo(1, { durationMs: motionDuration(240), curve: linear });
  }

  leave(): void {
    this.isClosing = true;
    // Both stay at the value they have reached, and exit alone carries the chrome away from there.
    this.entrance.stop();
    this.settle.stop();
    void this.exit.animateTo(1, { durationMs: motionDuration(160), curve: linear });
  }

  /** Tells whether there was a way left to the card's place; without motion there is none to feel. */
  land(): boolean {
    // A card that has settled or is settling gives false, so repeated calls don't start the
    // movement again.
    if (this.settle.value === 1 || this.settle.isAnimating) return false;
    void this.settle.animateTo(1, { durationMs: 160, curve: linear });
    return !prefersReducedMotion();
  }

  /** Makes room for the keyboard that is about to come. */
  openNote(keyboardHeight: number, windowHeight: number): void {
    // Without a keyboard seen before, a window of 800 px with none open expects 0.4 * 800 = 320
    // px. From and to are then set alike and the progress jumps to 1, so only compose moves the
    // card.
    const expected = lastKeyboardHeight || Math.max(keyboardHeight, 0.4 * windowHeight);
    this.#keyboardFrom = this.#keyboardTo = Math.max(expected, keyboardHeight);
    this.#keyboard.jumpTo(1);
    void this.compose.animateTo(1, { durationMs: motionDuration(240), curve: linear });
  }

  closeNote(): void {
    if (this.compose.value > 0)
      void this.compose.animateTo(0, { durationMs: motionDuration(240), curve: linear });
  }

  /** The keyboard stands at another height; one that hides leaves the card where it is. */
  followKeyboard(height: number): void {
    if (height <= 0) return;
    lastKeyboardHeight = height;
    if (Math.abs(height - this.#keyboardTo) < 0.5) return;
    // The height shown now has to be read before the target and the progress change, or the card
    // would jump. Halfway from 300 to 340 it is 320, and the next movement starts there.
    this.#keyboardFrom = this.#keyboardHeight;
    this.#keyboardTo = height;
    this.#keyboard.jumpTo(0);
    void this.#keyboard.animateTo(1, { durationMs: motionDuration(240), curve: easeInOut });
  }

  /** How far the card in the middle goes until its neighbour is there. */
  get pagePixels(): number {
    // A neighbour shrinks towards its inner edge, which brings its middle nearer by half of the
    // shrinkage. With a page of 400 px that is 400 * (1 - 0.0465) = 381.4 px.
    return (this.#setting?.pageWidth ?? 1) * (1 - sideShrink / 2);
  }

  get #keyboardHeight(): number {
    return lerp(this.#keyboardFrom, this.#keyboardTo, this.#keyboard.value);
  }

  /** The actions may be touched once they can be seen. */
  readonly barEntrance = {
    value: 0,
    // There is no animation of its own here: listeners follow the entrance, and value is what the
    // last drawing wrote.
    listen: (call: () => void) => this.entrance.listen(call),
  };

  readonly #draw = (): void => {
    const setting = this.#setting;
    if (!setting) return;
    const isStill = prefersReducedMotion();
    const opening = this.opening.value;
    const ease = (value: number, curve: (share: number) => number) =>
      isStill ? value : curve(value);
    const exit = ease(this.exit.value, leave);
    const note = easeOut(this.compose.value);
    const dragged = 1 - clamp(this.pull.value / 420, 0, 1);
    const entrance = this.entrance.value;
    this.barEntrance.value = isStill ? entrance : shareBetween(260 / 644, 1, entrance);

    const chrome = (1 - exit) * dragged * (1 - note);
    // 65 / 161 and 115 / 161 are 260 / 644 and 460 / 644, so title and hint appear between 260 and
    // 460 ms. With reduced motion they follow the plain entrance.
    const reveal = isStill ? entrance : easeOut(shareBetween(65 / 161, 115 / 161, entrance));
    const { scrim, title, hint, bar } = this.elements;
    if (scrim) scrim.style.opacity = `${easeInOut(shareBetween(0.15, 1, opening)) * dragged}`;
    const slide = isStill ? 0 : exit * 16;
    for (const [element, visibility, isReady] of [
      [title, chrome * reveal, true],
      [hint, chrome * reveal, true],
      [bar, chrome, this.barEntrance.value > 0.2],
    ] as const) {
      if (!element) continue;
      element.style.opacity = `${clamp(visibility, 0, 1)}`;
      element.style.translate = `0 ${slide}px`;
      // Turns off what is less than half visible. The bar also waits for 0.2 of its own entrance,
      // about 337 ms after the start.
      element.toggleAttribute('data-off', visibility < 0.5 || !isReady);
    }
    for (const [index, page] of this.#pages) this.#drawPage(index, page, setting, note);
  };

  #drawPage(index: number, { element, shape }: PageParts, setting: StageSetting, note: number) {
    const { size, padding, card, centreX, pageWidth, way, current } = setting;
    const isStill = prefersReducedMotion();
    const isCurrent = index === current;
    // In pages, and broken while one is swiped: page 3 is at 0.5 when the value stands at 2.5.
    // Which page counts as the current one comes from the setting, not from this.
    const from = index - this.page.value;
    const away = clamp(Math.abs(from), 0, 1);
    const comes = isStill ? this.#neighbours.value : easeOut(this.#neighbours.value);
    // Neighbours are gone after three quarters of the exit, before the exit itself ends.
    const goes = isStill ? this.exit.value : leave(shareBetween(0, 0.75, this.exit.value));
    const beside = clamp(comes * (1 - goes), 0, 1);
    let opacity = (1 - 0.7 * away) * (isCurrent ? 1 : beside * (1 - note));

    // Only the current card takes the writing geometry; neighbours keep their size and fade as the
    // note opens.
    const lifted = isCurrent ? note : 0;
    const writing = noteModeCardGeometry({ size, padding }, card, this.#keyboardHeight);
    const scale = lerp(card.scale, writing.scale, lifted);
    const height = lerp(cardSize.height, writing.designHeight, lifted);
    let y = lerp(card.top, writing.top, lifted);
    const width = cardSize.width * scale;
    shape.set({ scale, height, note: lifted });

    let zoom = 1;
    if (isCurrent) {
      const pulled = this.pull.value;
      // Shrinks by a quarter at most, reached at a pull of 350 px.
      zoom = 1 - clamp(pulled / 1400, 0, 0.25);
      y += pulled + (isStill ? 0 : (1 - settles(this.settle.value)) * -10);
    }
    // Neighbours slide in from up to 40 px further out, on whichever side the page direction puts
    // them.
    const side = isCurrent || isStill ? 0 : Math.sign(from) * way * 40 * (1 - beside);
    let x = centreX - width / 2 + from * way * pageWidth + side;
    // A neighbour shrinks towards the page in the middle.
    const shrunk = 1 - sideShrink * away;
    // The edge of the neighbour's page that faces the middle, kept fixed while it shrinks. For the
    // page in the middle shrunk is 1, so the anchor has no effect.
    const anchor = centreX + from * way * pageWidth - Math.sign(from * way) * (pageWidth / 2);
    x = anchor + (x - anchor) * shrunk;
    y = size.height / 2 + (y - size.height / 2) * shrunk;
    let drawn = scale * shrunk * zoom;
    // x is the card's left edge, so half of the lost width is added to keep it centred: 300 px at
    // a zoom of 0.9 moves by 15.
    x += (width * shrunk * (1 - zoom)) / 2;

    const opening = this.opening.value;
    if (isCurrent) {
      // A flight comes before both fades. Without one, a closing card sinks by 16 px, and an
      // opening one grows from 0.94 about its middle; with reduced motion both only fade.
      if (this.flight) {
        const box = { left: x, top: y, width: cardSize.width * drawn, height: height * drawn };
        this.flight.draw(opening, box);
      } else if (this.isClosing && !isStill) {
        const sunk = sinks(1 - opening);
        opacity *= 1 - sunk;
        y += 16 * sunk;
      } else if (opening < 1) {
        const grown = isStill ? opening : comesIn(opening);
        opacity *= grown;
        const smaller = isStill ? 1 : 0.94 + 0.06 * grown;
        x += (cardSize.width * drawn * (1 - smaller)) / 2;
        y += (height * drawn * (1 - smaller)) / 2;
        drawn *= smaller;
      }
    }
    element.style.transform = `translate(${x}px, ${y}px) scale(${drawn})`;
    element.style.opacity = isCurrent && this.flight ? '0' : `${clamp(opacity, 0, 1)}`;
  }

  dispose(): void {
    for (const stop of this.#stops) stop();
    for (const value of this.#own) value.dispose();
    this.flight?.end();
  }
}
