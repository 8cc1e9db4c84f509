import { clamp, smoothstep } from '#base/numbers.ts';
import type { HookedCardController } from './hooked-card-controller.ts';

type Washed = Pick<HookedCardController, 'soakAmount' | 'liftAmount' | 'reducedMotion'>;

/** How far what lies on a card has run down with the ink, in pixels, and how much is left of it. */
export function hangingCardFade(
  { soakAmount, liftAmount, reducedMotion }: Washed,
  height: number,
): { readonly offset: number; readonly opacity: number } {
  if (reducedMotion) return { offset: 0, opacity: (1 - 0.65 * soakAmount) * (1 - liftAmount) };
  const starts = smoothstep(0.3, 0.45, soakAmount);
  const ends = smoothstep(0.7, 1, soakAmount);
  const thins = 1 - 0.85 * smoothstep(0, 0.55, liftAmount);
  const goes = 1 - smoothstep(0.85, 1, liftAmount);
  const run = 0.12 * soakAmount ** 2 * starts * ends + 0.12 * liftAmount;
  return { offset: run * height * 0.4, opacity: clamp(thins * goes * (1 - 0.25 * ends), 0, 1) };
}
