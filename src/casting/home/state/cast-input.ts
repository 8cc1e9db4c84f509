import { clamp } from '#base/numbers.ts';
import { nothingObserved, type ObservedHeading } from '#place/compass/trigram-heading.ts';
import { noPlace, type PlaceField } from '#place/picker/place-field.ts';
import type { CastMethod } from '#signs/engine/casting-request.ts';

export type Companion = '一人' | '两人' | '家人' | '朋友' | '同事';

export const companions: readonly Companion[] = ['一人', '两人', '家人', '朋友', '同事'];

export type ThreeNumbers = readonly [number | undefined, number | undefined, number | undefined];

/** All that the user has put in for the next cast, by whatever method. */
export interface CastInput {
  readonly timeMode: 'now' | 'chosen';
  /** Counts only while `timeMode` is "chosen". */
  readonly chosenTimeMs?: number | undefined;
  readonly place: PlaceField;
  readonly companion: Companion;
  /** A key of `castScenes`. */
  readonly scene: string;
  /** Set while the scene is that of a hint's question: the one that comes back after it. */
  readonly sceneBeforeHint?: string | undefined;

  readonly question: string;
  readonly numbers: ThreeNumbers;
  /** The number that is being typed. */
  readonly numbersCursor?: 0 | 1 | 2 | undefined;
  /** It had a value when it was selected, which the first digit replaces. */
  readonly numbersCursorFilled: boolean;
  /** The sums of three coins each, the bottom line first. */
  readonly coins: readonly number[];
  /** The trigram of the observed thing, 1 to 8; 0 while there is none. */
  readonly objectNumber: number;
  /** Where it was seen; `observed.input.trigramNumber` is the direction's trigram. */
  readonly observed: ObservedHeading;
  /** The account that has put this in, once its session has ended. */
  readonly leftBy?: string | undefined;
}

export const emptyCastInput: CastInput = {
  timeMode: 'now',
  place: noPlace,
  companion: '一人',
  scene: 'daily',
  question: '',
  numbers: [undefined, undefined, undefined],
  numbersCursorFilled: false,
  coins: [],
  objectNumber: 0,
  observed: nothingObserved,
};

export const directionTrigramOf = ({ observed }: CastInput): number => observed.input.trigramNumber;

/** How much of a method's inputs is there, for the usage log. */
export function castInputProgress(input: CastInput, method: string | undefined): number {
  switch (method) {
    case 'numbers':
      return input.numbers.filter((number) => number !== undefined).length;
    case 'text':
      return input.question.trim() === '' ? 0 : 1;
    case 'coins':
      return clamp(input.coins.length, 0, 6);
    case 'observed':
      return [input.objectNumber, directionTrigramOf(input)].filter((number) => number > 0).length;
    default:
      return 0;
  }
}

const completeProgress: Partial<Record<CastMethod, number>> = {
  numbers: 3,
  text: 1,
  coins: 6,
  observed: 2,
};

export const isCastInputComplete = (input: CastInput, method: CastMethod): boolean =>
  castInputProgress(input, method) >= (completeProgress[method] ?? 0);

/** The scene for the question that a hint asks to write. */
export const withHintedScene = (input: CastInput, scene: string): CastInput => ({
  ...input,
  scene,
  sceneBeforeHint: input.sceneBeforeHint ?? input.scene,
});

export function withoutHintedScene(input: CastInput): CastInput {
  const { sceneBeforeHint: scene, ...others } = input;
  return scene === undefined ? input : { ...others, scene };
}

/** The input without what belongs to one method. Place, company and a chosen scene stay. */
export function clearCastInput(input: CastInput, method: string): CastInput {
  const { timeMode, question, numbers, coins, objectNumber, observed } = emptyCastInput;
  switch (method) {
    case 'time':
      return { ...input, timeMode, chosenTimeMs: undefined };
    case 'text':
      return { ...withoutHintedScene(input), question };
    case 'numbers':
      return { ...input, numbers, numbersCursor: undefined, numbersCursorFilled: false };
    case 'coins':
      return { ...input, coins };
    case 'observed':
      return { ...input, objectNumber, observed };
    default:
      return input;
  }
}

/** What is left of it once another method is chosen: what was written or thrown waits there. */
export function inputAfterMethod(input: CastInput, method: CastMethod): CastInput {
  if (method === 'text') return withoutHintedScene(input);
  return method === 'time' || method === 'observed' ? clearCastInput(input, method) : input;
}
