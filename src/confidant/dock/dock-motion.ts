/*
 * Holds two animated shares, one for opening and one for narrowing, and combines them so that
 * opening wins. While a panel is attached, each change of either share is written to its style
 * properties. The glow reads the same shares through `box`, which adds the panel's measured place
 * and corner radii.
 */
import { ValueNotifier } from '#base/notifier.ts';
import { lerp } from '#base/numbers.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { arrive, easeInOut } from '#ui/motion/curves.ts';
import { motionDuration, prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import type { DockBox } from '../glow/glow-light.ts';
import type { GlowDock } from '../glow/glow-show.ts';

const openMs = 320;
const closeMs = 240;
const narrowMs = 240;

/** How far a dock is open for typing, and how far it is narrowed to a pill while people read. */
export class DockMotion implements GlowDock {
  readonly expansion = new AnimatedValue();
  readonly shrink = new AnimatedValue();
  /** Somebody types. */
  readonly isOpen = new ValueNotifier(false);
  #panel: HTMLElement | undefined;
  #barHeight = 0;

  /** Shows its shares to the style sheet of the dock, as `--open` and `--narrow`. */
  attach(panel: HTMLElement, barHeight: number): () => void {
    this.#panel = panel;
    this.#barHeight = barHeight;
    const paint = () => {
      panel.style.setProperty('--open', `${this.expansion.value}`);
      panel.style.setProperty('--narrow', `${this.narrowness}`);
    };
    // Sets both properties at once, since the listeners speak up only on a later change.
    paint();
    const stops = [this.expansion.listen(paint), this.shrink.listen(paint)];
    // Call this before attaching another panel, as it forgets whichever panel is current.
    return () => {
      for (const stop of stops) stop();
      this.#panel = undefined;
    };
  }

  /** An open dock has its whole width. */
  get narrowness(): number {
    // With a shrink of 1 and an expansion of 0.25 this gives 0.75.
    return this.shrink.value * (1 - this.expansion.value);
  }

  setOpen(isOpen: boolean): void {
    const target = isOpen ? 1 : 0;
    this.isOpen.value = isOpen;
    // Forgets the pill, so a dock that closes again rests at its full width until `setNarrow` is
    // called.
    if (isOpen) this.shrink.jumpTo(0);
    if (prefersReducedMotion()) this.expansion.jumpTo(target);
    else
      void this.expansion.animateTo(target, {
        durationMs: isOpen ? openMs : closeMs,
        curve: isOpen ? arrive : easeInOut,
      });
  }

  setNarrow(isNarrow: boolean): void {
    void this.shrink.animateTo(isNarrow ? 1 : 0, {
      durationMs: motionDuration(narrowMs),
      curve: easeInOut,
    });
  }

  readonly box = (): DockBox | undefined => {
    if (!this.#panel?.isConnected) return undefined;
    const { left, top, right, bottom } = this.#panel.getBoundingClientRect();
    const pill = this.#barHeight / 2;
    const open = this.expansion.value;
    const corner = (rest: number, opened: number) =>
      lerp(lerp(rest, pill, this.narrowness), opened, open);
    // Rest and pill are blended first, then the open shape. Half open and not narrowed, the top
    // radius is 27 and the bottom one 24.
    return { left, top, right, bottom, topRadius: corner(30, 24), bottomRadius: corner(48, 0) };
  };
}
