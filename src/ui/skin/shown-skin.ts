import { ValueNotifier } from '#base/notifier.ts';
import { AnimatedValue } from '../motion/animated-value.ts';
import { easeInOut } from '../motion/curves.ts';
import { motionDuration } from '../motion/reduced-motion.ts';
import { baseSkinKind, blendSkins, type Skin, type SkinType, skinNamed } from './skins.ts';

const fadeMs = 320;

/** The skin that people see: one of the five, or a blend while the app changes from one to another. */
export class ShownSkin extends ValueNotifier<Skin> {
  readonly #transition = new AnimatedValue({ value: 1 });
  #ends: { readonly from: Skin; readonly to: Skin } | undefined;

  constructor(kind: SkinType) {
    super(skinNamed(kind));
    this.#transition.listen(() => {
      if (this.#ends)
        this.value = blendSkins(this.#ends.from, this.#ends.to, this.#transition.value);
    });
  }

  get kind(): SkinType {
    return baseSkinKind(this.value);
  }

  showAtOnce(kind: SkinType): void {
    this.#transition.stop();
    this.value = skinNamed(kind);
  }

  /** Starts from the colours that show now, also in the middle of an earlier fade. */
  async fadeTo(kind: SkinType): Promise<void> {
    if (kind === this.kind) return;
    this.#ends = { from: this.value, to: skinNamed(kind) };
    this.#transition.jumpTo(0);
    await this.#transition.animateTo(1, { durationMs: motionDuration(fadeMs), curve: easeInOut });
  }
}
