import { handOver, takeHandedOver } from '#platform/hand-over.ts';
import { type CastInput, emptyCastInput, type ThreeNumbers } from './cast-input.ts';
import { castModeOf, type HomeView, isMethodPageOpen } from './home-view.ts';

/** What was being put in when the app had to load itself anew. */
export interface UnfinishedCast {
  readonly input: CastInput;
  readonly method: string;
  readonly isPageOpen: boolean;
}

const name = 'cast';

const unfinishedCastIn = (view: HomeView): UnfinishedCast => ({
  input: view.castInput,
  method: castModeOf(view).key,
  isPageOpen: isMethodPageOpen(view),
});

export const handOverCast = (view: () => HomeView): (() => void) =>
  handOver(name, () => unfinishedCastIn(view()));

export function takeUnfinishedCast(): UnfinishedCast | undefined {
  const cast = takeHandedOver(name) as UnfinishedCast | undefined;
  if (!cast?.input) return undefined;
  const input = { ...emptyCastInput, ...cast.input };
  // On their way, numbers that aren't there became null.
  const numbers = input.numbers.map((number) => number ?? undefined) as unknown as ThreeNumbers;
  return { ...cast, input: { ...input, numbers } };
}
