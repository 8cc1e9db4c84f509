import type { CastMethod } from '#signs/engine/casting-request.ts';

export interface CastModeSpec {
  readonly key: CastMethod;
  /** As it stands on the plate's row in Chinese. */
  readonly label: string;
  /** It casts only once its inputs are complete. */
  readonly needsCompleteInput: boolean;
  /** How far the plate has to be turned for a cast. */
  readonly sweepDegrees: number;
  /** The plate itself draws the sign. */
  readonly isDial: boolean;
  /** Its page has to be open before a cast, for there is something to put in. */
  readonly needsPage: boolean;
}

function mode(key: CastMethod, label: string, needsPage: boolean): CastModeSpec {
  const isDial = key === 'dial';
  const sweepDegrees = isDial ? 540 : 360;
  return { key, label, needsCompleteInput: !isDial, sweepDegrees, isDial, needsPage };
}

/** In the order in which they are offered; a place in this list is a `methodIndex`. */
export const castModes: readonly CastModeSpec[] = [
  mode('time', '此刻', false),
  mode('text', '写问', true),
  mode('dial', '转盘', false),
  mode('daily', '晨签', false),
  mode('coins', '铜钱', true),
  mode('observed', '端物', true),
  mode('numbers', '报数', true),
];

/** -1 for a key that no method has. */
export const methodIndexOf = (key: string): number =>
  castModes.findIndex((each) => each.key === key);
