/*
 * Turns a card between its two faces and tells the owner when the visible one changes. A value
 * between 0 and 1 drives everything: `#cross` follows it for sound, haptics and the face change,
 * while `draw` turns it into styles. `draw` isn't called from here, so the owner has to call it as
 * the value moves, for instance through `listen`.
 */
import {
  centreX,
  type DeviceLayout,
  devicePostureOf,
  verticalHingeFeature,
} from '#ui/layout/device-layout.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { easeInOut } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { playPaperFlipCue } from '#ui/sound/play-cues.ts';
import type { SoundService } from '#ui/sound/sound-service.ts';
import type { CardShape } from './card-shape.ts';

interface FlipElements {
  readonly turner: HTMLElement;
  readonly front: HTMLElement;
  readonly back: HTMLElement;
}

const turnMs = 440;
const fadeMs = 150;
const perspectivePixels = 833;

/** Turns a card over like a sheet of stiff paper; for who wants less motion its faces fade. */
export class CardFlip {
  /** 0 is the front, 1 the back. */
  readonly #turn: AnimatedValue;
  readonly #sound: SoundService;
  readonly #onFaceChanged: (showsBack: boolean) => void;
  #target: 0 | 1;
  #direction = 1;
  #hasSounded = false;
  #showsBack: boolean;

  constructor(
    sound: SoundService,
    showsBack: boolean,
    onFaceChanged: (showsBack: boolean) => void,
  ) {
    this.#sound = sound;
    this.#onFaceChanged = onFaceChanged;
    this.#showsBack = showsBack;
    this.#target = showsBack ? 1 : 0;
    this.#turn = new AnimatedValue({ value: this.#target });
    this.#turn.listen(() => this.#cross());
  }

  get isTurning(): boolean {
    return this.#turn.isAnimating;
  }

  /** On a device that stands like a book, the card turns about its hinge; else about its middle. */
  turnAbout(turner: HTMLElement, device: DeviceLayout, shape: CardShape): void {
    const isBook = devicePostureOf(device) === 'book';
    const hinge = verticalHingeFeature(device);
    const left = turner.getBoundingClientRect().left;
    // Page pixels are divided by the scale to get the card's units: a hinge centred at 600 with
    // the card's left edge at 100 and scale 2 gives 250px.
    const pivot = hinge && `${(centreX(hinge) - left) / shape.value.scale}px 50%`;
    turner.style.transformOrigin = isBook ? (pivot ?? '100% 50%') : '';
  }

  listen(call: () => void): () => void {
    return this.#turn.listen(call);
  }

  jumpTo(showsBack: boolean): void {
    this.#target = showsBack ? 1 : 0;
    this.#turn.jumpTo(this.#target);
  }

  /** Completes with true when the card lies still on the side that was asked for. */
  async turnTo(showsBack: boolean, forward: boolean): Promise<boolean> {
    const target = showsBack ? 1 : 0;
    // A turn reversed midway keeps its direction, so the card goes back the way it came, and
    // doesn't sound again if it already has.
    if (!this.#turn.isAnimating) {
      const way = forward ? 1 : -1;
      // Towards the front the value runs backwards, so the sign is swapped to keep a forward turn
      // rotating the same way.
      this.#direction = showsBack ? way : -way;
      this.#hasSounded = false;
    }
    this.#target = target;
    const durationMs = prefersReducedMotion() ? fadeMs : turnMs;
    return this.#turn.animateTo(target, { durationMs, curve: easeInOut });
  }

  #cross(): void {
    const { value } = this.#turn;
    // The cue comes shortly before the card stands on edge at 0.5, from either side.
    const isHeard = this.#target === 1 ? value >= 0.42 : value <= 0.58;
    if (this.#turn.isAnimating && !this.#hasSounded && isHeard) {
      this.#hasSounded = true;
      playPaperFlipCue(this.#sound);
    }
    const showsBack = value >= 0.5;
    if (showsBack === this.#showsBack) return;
    this.#showsBack = showsBack;
    if (this.#turn.isAnimating) this.#sound.selectionHaptic();
    this.#onFaceChanged(showsBack);
  }

  draw({ turner, front, back }: FlipElements, scale: number): void {
    const { value, isAnimating } = this.#turn;
    // Reaching the target counts as settled even if the animation still reports itself as running.
    const settled = !isAnimating || value === this.#target;
    turner.toggleAttribute('data-turning', !settled);
    if (!settled && prefersReducedMotion()) {
      turner.style.transform = '';
      for (const [face, opacity] of [
        [front, 1 - value],
        [back, value],
      ] as const) {
        face.style.visibility = 'visible';
        face.style.opacity = `${opacity}`;
      }
      return;
    }
    const showsBack = settled ? this.#target === 1 : value >= 0.5;
    // Removes the opacity that a fade may have left on the faces.
    front.style.opacity = back.style.opacity = '';
    front.style.visibility = showsBack ? 'hidden' : 'visible';
    back.style.visibility = showsBack ? 'visible' : 'hidden';
    if (settled) {
      turner.style.transform = '';
      return;
    }
    // Runs from 0 to 90 degrees, then from -90 back to 0: a value of 0.25 gives 45, 0.75 gives
    // -45. The jump falls where the card is edge-on and the faces swap, so the back isn't
    // mirrored.
    const angle = 180 * this.#direction * (value < 0.5 ? value : value - 1);
    const growth = 1 + 0.05 * Math.sin(Math.PI * value);
    turner.style.transform = `perspective(${perspectivePixels / scale}px) rotateY(${angle}deg) scale(${growth})`;
  }

  dispose(): void {
    this.#turn.dispose();
  }
}
