import { msPerDay } from '#calendar/clock-reading.ts';
export type ReviewMoment = 'termSealLanded' | 'birthSaved' | 'sealMilestone' | 'newThingSealed';

export type ReviewVerdict =
  | 'ask'
  | 'newInstall'
  | 'coolingDown'
  | 'lowActivity'
  | 'sameVersion'
  | 'friction'
  | 'notEnabled'
  | 'notYet';

export interface ReviewOptions {
  /** Of days with signs, for a milestone. */
  readonly count?: number;
  /** People are after a seal, and not to be kept from it. */
  readonly isChallengeRunning?: boolean;
}

/** All that decides whether this is the moment to ask for a review. */
export interface ReviewSignals {
  readonly nowMs: number;
  readonly firstSeenMs: number | undefined;
  readonly lastAskedMs: number | undefined;
  readonly lastAskedVersion: string | undefined;
  readonly hasAskedForBirth: boolean;
  readonly version: string;
  /** Days with signs among the last thirty. */
  readonly activeDays: number;
  readonly hadFriction: boolean;
  readonly isEnabled: boolean;
  /** Starts since people saw what this version brought. */
  readonly sessionsSinceNews: number | undefined;
}

const daysOfUse = 7;
const daysBetween = 120;
const leastActiveDays = 5;
const leastSessionsSinceNews = 2;
export const milestoneDays = 10;

export function reviewVerdict(
  moment: ReviewMoment,
  signals: ReviewSignals,
  { count = 0, isChallengeRunning = false }: ReviewOptions = {},
): ReviewVerdict {
  const { nowMs, firstSeenMs, lastAskedMs, version } = signals;
  if (firstSeenMs === undefined || nowMs - firstSeenMs < daysOfUse * msPerDay) return 'newInstall';
  if (lastAskedMs !== undefined && nowMs - lastAskedMs < daysBetween * msPerDay)
    return 'coolingDown';
  if (signals.activeDays < leastActiveDays) return 'lowActivity';
  if (signals.lastAskedVersion === version) return 'sameVersion';
  if (signals.hadFriction) return 'friction';
  if (!signals.isEnabled) return 'notEnabled';
  const isTooEarly = {
    termSealLanded: false,
    birthSaved: signals.hasAskedForBirth || isChallengeRunning,
    sealMilestone: count < milestoneDays || isChallengeRunning,
    newThingSealed: (signals.sessionsSinceNews ?? -1) < leastSessionsSinceNews,
  }[moment];
  return isTooEarly ? 'notYet' : 'ask';
}
