import { handOver, takeHandedOver } from '#platform/hand-over.ts';
import {
  type CastInput,
  castInputProgress,
  clearCastInput,
  emptyCastInput,
  type ThreeNumbers,
  withoutHintedScene,
} from './cast-input.ts';
import { castModes } from './cast-modes.ts';
import type { HomeCore, HomeServices } from './home-core.ts';
import { absenceSince } from './home-day.ts';
import { castModeOf, type HomeView, isCastUnderWay, isMethodPageOpen } from './home-view.ts';

/** What was being put in when the app was loaded anew. */
export interface UnfinishedCast {
  readonly input: CastInput;
  readonly method: string;
  readonly isPageOpen: boolean;
  readonly atMs: number;
}

const name = 'cast';

/** Coins lie there after their cast, too. */
const inputOf = ({ coinsResultSign, castInput }: HomeView): CastInput =>
  coinsResultSign ? clearCastInput(castInput, 'coins') : castInput;

const isBegun = (input: CastInput): boolean =>
  castModes.some(({ key }) => castInputProgress(input, key) > 0);

function unfinishedCastIn(view: HomeView, atMs: number): UnfinishedCast {
  const method = castModeOf(view).key;
  const input = inputOf(view);
  // For a cast the page was closed, but none will come of it any more.
  const isBeingCast = isCastUnderWay(view) && castInputProgress(input, method) > 0;
  return { input, method, isPageOpen: isBeingCast || isMethodPageOpen(view), atMs };
}

export const handOverCast = (core: HomeCore): (() => void) =>
  handOver(name, () => unfinishedCastIn(core.now, core.services.platform.clock.now()), {
    outlivesHiding: () => isBegun(inputOf(core.now)),
  });

export function takeUnfinishedCast(services: HomeServices): UnfinishedCast | undefined {
  const cast = takeHandedOver(name) as UnfinishedCast | undefined;
  if (!cast?.input) return undefined;
  const { isOtherDay, isLong } = absenceSince(services, cast.atMs);
  if (isOtherDay) return undefined;
  const input = { ...emptyCastInput, ...cast.input };
  // On their way, numbers that aren't there became null.
  const numbers = input.numbers.map((number) => number ?? undefined) as unknown as ThreeNumbers;
  const isPageOpen = cast.isPageOpen && !isLong;
  const whole = { ...input, numbers };
  return { ...cast, isPageOpen, input: isPageOpen ? whole : withoutHintedScene(whole) };
}
