import { nearestTrigramDirection } from '#calendar/directions.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import { trigramByNumber, trigrams } from '#signs/tables/trigrams.ts';
import { angularDistanceDeg, type HeadingState } from './heading-service.ts';

/** The trigram that a direction belongs to, by its number. */
function trigramNumberAt(azimuth: number): number {
  const { trigram } = nearestTrigramDirection(azimuth);
  return trigrams.find((entry) => entry.name === trigram)!.number;
}

/** From here on an error could reach over a whole direction. */
const tooVague = 22.5;

/**
 * The trigrams that a phone may be facing, the likelier first: one, or two when it is close to a
 * border. None when the compass is too vague.
 */
export function trigramCandidates(heading: number, accuracyDegrees: number): number[] {
  if (Number.isNaN(heading) || !(accuracyDegrees >= 0 && accuracyDegrees < tooVague)) return [];
  const at = trigramNumberAt(heading);
  const distance = (number: number) => angularDistanceDeg(heading, trigramByNumber(number).bearing);
  const others = [heading - accuracyDegrees, heading + accuracyDegrees]
    .map(trigramNumberAt)
    .filter((number) => number !== at)
    .sort((a, b) => distance(a) - distance(b));
  return [at, ...others.slice(0, 1)];
}

/** The direction of an observed thing, from the compass or by hand. */
export interface ObservedCastInput {
  /** 0 while there is none. */
  readonly trigramNumber: number;
  readonly isFromCompass: boolean;
  /** The user has accepted what the compass offered. */
  readonly isConfirmed: boolean;
  readonly isPickedByHand: boolean;
  readonly heading?: number | undefined;
  readonly reference?: 'true_north' | 'magnetic_north' | undefined;
  readonly accuracyDegrees?: number | undefined;
  readonly declinationSource?: string | undefined;
  readonly caution: boolean;
}

const noObservedDirection: ObservedCastInput = {
  trigramNumber: 0,
  isFromCompass: false,
  isConfirmed: false,
  isPickedByHand: false,
  caution: false,
};

export interface ObservedHeading {
  readonly input: ObservedCastInput;
  /** The latest state of the compass. */
  readonly state?: HeadingState | undefined;
  readonly candidates: readonly number[];
}

export const nothingObserved: ObservedHeading = { input: noObservedDirection, candidates: [] };

const isSettled = (input: ObservedCastInput): boolean => input.isPickedByHand || input.isConfirmed;

const withoutCompass = (input: ObservedCastInput): ObservedCastInput =>
  input.isFromCompass && !isSettled(input) ? noObservedDirection : input;

type CompassReading = Pick<
  ObservedCastInput,
  'heading' | 'reference' | 'accuracyDegrees' | 'declinationSource' | 'caution'
>;

function readingOf(state: HeadingState & { readonly kind: 'ok' }): CompassReading {
  return {
    heading: state.true ?? state.magnetic,
    reference: state.true === undefined ? 'magnetic_north' : 'true_north',
    accuracyDegrees: state.accuracyDegrees,
    declinationSource: state.declinationSource,
    caution: state.caution,
  };
}

/** What the compass's next state makes of the input. What the user has settled stays. */
export function onHeadingState({ input }: ObservedHeading, state: HeadingState): ObservedHeading {
  if (state.kind !== 'ok') return { input: withoutCompass(input), state, candidates: [] };
  const reading = readingOf(state);
  const candidates = trigramCandidates(reading.heading!, state.accuracyDegrees);
  if (isSettled(input)) return { input, state, candidates };
  const isClear = candidates.length === 1;
  const trigramNumber = isClear ? candidates[0]! : 0;
  return {
    input: { ...noObservedDirection, ...reading, trigramNumber, isFromCompass: isClear },
    state,
    candidates,
  };
}

export function confirmCandidate(
  observed: ObservedHeading,
  trigramNumber: number,
): ObservedHeading {
  const { state } = observed;
  const reading = state?.kind === 'ok' ? readingOf(state) : undefined;
  const input = { ...noObservedDirection, ...reading, trigramNumber };
  return { ...observed, input: { ...input, isFromCompass: true, isConfirmed: true } };
}

export const pickTrigramByHand = (
  observed: ObservedHeading,
  trigramNumber: number,
): ObservedHeading => ({
  ...observed,
  input: { ...noObservedDirection, trigramNumber, isPickedByHand: true },
});

/** Why a cast has to do without the compass, for the usage log. */
export function headingFallbackReason(
  state: HeadingState,
): 'polar_disabled' | 'heading_unavailable' | undefined {
  if (state.kind !== 'unavailable') return undefined;
  return state.isPolarDisabled ? 'polar_disabled' : 'heading_unavailable';
}

const needsCalibration = ({ state, input }: ObservedHeading): boolean =>
  state?.kind === 'calibrating' ||
  (state?.kind === 'ok' && state.accuracyDegrees >= tooVague && input.trigramNumber === 0);

/** Whether a screen would show the two alike; the running degrees aren't shown. */
export function looksAlike(a: ObservedHeading, b: ObservedHeading): boolean {
  const look = (observed: ObservedHeading) => {
    const { state, candidates, input } = observed;
    const isPolar = state?.kind === 'unavailable' && state.isPolarDisabled;
    const { heading, accuracyDegrees, declinationSource, ...shown } = input;
    return JSON.stringify([state?.kind, isPolar, candidates, shown, needsCalibration(observed)]);
  };
  return look(a) === look(b);
}

/** The line under the observed direction. */
export function observedDirectionCaption(
  observed: ObservedHeading,
  text: Text,
): string | undefined {
  const { state, input } = observed;
  if (input.isPickedByHand) return undefined;
  if (needsCalibration(observed)) return text('compassCalibrateHint');
  if (state?.kind === 'unavailable') {
    return state.isPolarDisabled ? text('compassUnavailable') : undefined;
  }
  if (!input.isFromCompass || input.trigramNumber === 0) return undefined;
  const isTrue = input.reference === 'true_north';
  const reading = text(isTrue ? 'compassTrueNorth' : 'compassMagneticNorth');
  const source = text('compassSourceLine', { reading });
  return joinTexts(text, [source, input.caution && text('compassLowAccuracy')]);
}
