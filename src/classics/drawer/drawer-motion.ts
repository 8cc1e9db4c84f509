import type { Pulled } from '#ui/gestures/follow-hand.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { cubic, linear } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import type { Layer, LayerPhase } from '#ui/pages/layer-stack.ts';
import { drawerExpansion, drawerPeekOffset, drawerRestAfter } from './drawer-place.ts';

const entranceMs = 440;
const expandMs = 400;
const expandCurve = cubic(0.05, 0.7, 0.1, 1);
const closeMs = 320;
const closeCurve = cubic(0.3, 0, 0.8, 0.15);
const fadeMs = 150;
const openPixels = 0.5;

/**
 * Moves the drawer, by itself or under a finger. Rising from its rest it uncovers more of a text
 * that stands still on the screen, and sinking it covers it again.
 */
export class DrawerMotion implements Pulled {
  /** From the window's top to the drawer's, in pixels. */
  readonly offset = new AnimatedValue();
  /** From 0 to 1 as the drawer comes for the first time. */
  readonly entrance = new AnimatedValue();
  /** Where nothing may move, the drawer fades instead. */
  readonly fade = new AnimatedValue({ value: 1 });
  /** What scrolls in the drawer, as soon as it is there. */
  text: HTMLElement | null = null;
  /** Done once nothing of the drawer is left to see. */
  afterClosing: (() => void) | undefined;
  readonly #layer: Layer;
  #height = 0;
  #preferredHeight: number | undefined;
  #peek = 0;
  /** How far the text would be scrolled if the drawer stood at rest. */
  #textAtRest: number | undefined;
  #isEntering = true;
  #isHeld = false;
  #wasOpen = false;
  #thrownWith = 0;

  constructor(layer: Layer) {
    this.#layer = layer;
    this.offset.listen(() => this.#holdText());
  }

  get expansion(): number {
    return drawerExpansion(this.offset.value, this.#peek);
  }

  get isOpen(): boolean {
    return this.offset.value <= openPixels;
  }

  /** From 1, at rest or higher, to 0, below the window. */
  get presence(): number {
    const below = this.#isEntering ? 0 : this.offset.value - this.#peek;
    return 1 - Math.max(0, below) / (this.#height - this.#peek);
  }

  /** Finds its place anew in another window, or with another layout of its text. */
  resize(height: number, preferredHeight?: number): void {
    if (height === this.#height && preferredHeight === this.#preferredHeight) return;
    const isFirst = this.#height === 0;
    this.#height = height;
    this.#preferredHeight = preferredHeight;
    this.#peek = drawerPeekOffset(height, preferredHeight);
    if (isFirst || this.#isLeaving) return;
    this.#letGo();
    void this.#arrive(this.offset.springTo(this.isOpen ? 0 : this.#peek, { instant: true }));
  }

  /** Comes or goes, as its layer does. */
  follow(phase: LayerPhase): void {
    if (phase === 'coming') void this.#arrive(this.#enter());
    else if (phase === 'leaving') void this.#arrive(this.#close(this.#thrownWith));
  }

  /** Opens fully around its text. */
  async expand(): Promise<void> {
    if (this.isOpen || this.#isLeaving) return;
    this.#letGo();
    if (!prefersReducedMotion()) {
      this.#keepText();
      return this.#arrive(this.offset.animateTo(0, { durationMs: expandMs, curve: expandCurve }));
    }
    const half = { durationMs: fadeMs / 2, curve: linear };
    if (!(await this.fade.animateTo(0, half))) return;
    this.#keepText();
    this.offset.jumpTo(0);
    await this.#arrive(this.fade.animateTo(1, half));
  }

  begin(byText: boolean): void {
    if (this.#isLeaving && !this.#layer.canReturn) return;
    this.#letGo();
    this.offset.stop();
    this.fade.jumpTo(1);
    this.#layer.comeBack();
    this.#isHeld = true;
    this.#wasOpen = this.isOpen;
    if (!byText) this.#keepText();
  }

  dragBy(dy: number): void {
    if (this.#isHeld) this.offset.jumpTo(Math.max(0, this.offset.value + dy));
  }

  end(velocity: number): void {
    if (!this.#isHeld) return;
    this.#isHeld = false;
    const { value: offset } = this.offset;
    const rest = drawerRestAfter({ offset, peek: this.#peek, velocity, wasOpen: this.#wasOpen });
    if (rest === 'closed') {
      this.#thrownWith = velocity;
      this.#layer.dismiss();
      if (this.#isLeaving) return;
    }
    const target = rest === 'closed' ? this.#peek : rest;
    const options = { velocity, instant: prefersReducedMotion() };
    void this.#arrive(this.offset.springTo(target, options));
  }

  dispose(): void {
    for (const value of [this.offset, this.entrance, this.fade]) value.dispose();
  }

  get #isLeaving(): boolean {
    return this.#layer.phase === 'leaving';
  }

  #letGo(): void {
    this.#isEntering = false;
    this.#isHeld = false;
    this.#textAtRest = undefined;
    this.#thrownWith = 0;
  }

  #keepText(): void {
    if (this.text)
      this.#textAtRest = this.text.scrollTop + Math.max(0, this.#peek - this.offset.value);
  }

  #holdText(): void {
    if (this.text && this.#textAtRest !== undefined)
      this.text.scrollTop = this.#textAtRest - Math.max(0, this.#peek - this.offset.value);
  }

  #enter(): Promise<boolean> {
    if (prefersReducedMotion()) {
      this.#isEntering = false;
      this.entrance.jumpTo(1);
      this.offset.jumpTo(this.#peek);
      this.fade.jumpTo(0);
      return this.fade.animateTo(1, { durationMs: fadeMs, curve: linear });
    }
    this.offset.jumpTo(this.#height);
    void this.entrance.animateTo(1, { durationMs: entranceMs, curve: linear });
    return this.offset.springTo(this.#peek);
  }

  #close(velocity: number): Promise<boolean> {
    this.#letGo();
    if (prefersReducedMotion())
      return this.fade.animateTo(0, { durationMs: fadeMs, curve: linear });
    return velocity > 0
      ? this.offset.springTo(this.#height, { velocity })
      : this.offset.animateTo(this.#height, { durationMs: closeMs, curve: closeCurve });
  }

  async #arrive(motion: Promise<boolean>): Promise<void> {
    const hasArrived = await motion;
    if (!hasArrived) return;
    this.#letGo();
    if (!this.#isLeaving) return this.#layer.settle();
    this.#layer.gone();
    this.afterClosing?.();
  }
}
