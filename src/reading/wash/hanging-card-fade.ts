import { clamp } from '#base/numbers.ts';
import type { HookedCardController } from './hooked-card-controller.ts';

type Washed = Pick<HookedCardController, 'soakAmount' | 'liftAmount' | 'reducedMotion'>;

const smooth = (value: number): number => {
  const share = clamp(value, 0, 1);
  return share * share * (3 - 2 * share);
};

/** How far what lies on a card has run down with the ink, in pixels, and how much is left of it. */
export function hangingCardFade(
  { soakAmount, liftAmount, reducedMotion }: Washed,
  height: number,
): { readonly offset: number; readonly opacity: number } {
  if (reducedMotion) return { offset: 0, opacity: (1 - 0.65 * soakAmount) * (1 - liftAmount) };
  const starts = smooth((soakAmount - 0.3) / 0.15);
  const ends = smooth((soakAmount - 0.7) / 0.3);
  const thins = 1 - 0.85 * smooth(liftAmount / 0.55);
  const goes = 1 - smooth((liftAmount - 0.85) / 0.15);
  const run = 0.12 * soakAmount ** 2 * starts * ends + 0.12 * liftAmount;
  return { offset: run * height * 0.4, opacity: clamp(thins * goes * (1 - 0.25 * ends), 0, 1) };
}
