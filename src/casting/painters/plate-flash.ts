/*
 * Keeps a single fading flash and paints it as a round glow that is strongest in the middle.
 * `flash` stores colour and strength and restarts the fade, whose changes are passed on to the
 * listeners; they can then paint with the current `colour` and `shown`.
 */
import { Notifier } from '#base/notifier.ts';
import { atOpacity, type Color } from '#ui/color/color.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { leave, linear } from '#ui/motion/curves.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { cachedRadialGradient } from '#ui/texture/shaders.ts';
import type { Point } from './coin-stage.ts';
import { fillCircle } from './plate-look.ts';

const fadeMs = 600;

/** A short light over the whole plate, lit by whatever happens on the screen. */
export class PlateLightSource extends Notifier {
  readonly #fade = new AnimatedValue({ value: 1 });
  #colour: Color = 0;
  #intensity = 0;

  constructor() {
    super();
    this.#fade.listen(() => this.notify());
  }

  get colour(): Color {
    return this.#colour;
  }

  /** What is left of the last flash. */
  get shown(): number {
    // The fade itself runs linearly and is eased only here. The cut at 0.001 lets painting stop
    // before the last invisible remains.
    const shown = this.#intensity * (1 - leave(this.#fade.value));
    return shown > 0.001 ? shown : 0;
  }

  flash(colour: Color, intensity: number): void {
    if (intensity <= 0) return;
    this.#colour = colour;
    this.#intensity = intensity;
    // A new flash replaces the old one instead of adding to it. Colour and intensity are set
    // before this, so that listeners never see the new fade with old values.
    this.#fade.jumpTo(0);
    void this.#fade.animateTo(1, { durationMs: fadeMs, curve: linear });
  }

  dispose(): void {
    this.#fade.dispose();
    this.clear();
  }
}

export function paintPlateFlash(
  pen: Pen,
  centre: Point,
  radius: number,
  { colour, shown }: Pick<PlateLightSource, 'colour' | 'shown'>,
): void {
  if (shown <= 0) return;
  pen.save();
  pen.globalCompositeOperation = 'screen';
  const light = cachedRadialGradient(centre, radius, [
    [0, atOpacity(colour, shown)],
    [1, atOpacity(colour, 0)],
  ]);
  fillCircle(pen, centre, radius, light);
  pen.restore();
}
