import { msPerDay } from '#calendar/clock-reading.ts';
/** The few interruptions that the app allows itself, the most important first. */
export const touchpointKinds = [
  'mustUpdate',
  'whatsNew',
  'notifyInvite',
  'reviewAsk',
  'updateNudge',
] as const;
export type TouchpointKind = (typeof touchpointKinds)[number];

export const touchpointMoments = [
  'homeSettled',
  'challengeJoined',
  'fullSignClosed',
  'sealLanded',
  'termSealLanded',
  'birthSaved',
] as const;
export type TouchpointMoment = (typeof touchpointMoments)[number];

/** What came of one kind of interruption so far. */
export interface KindRecord {
  readonly shownByVersion: Readonly<Record<string, number>>;
  readonly lifetimeShown: number;
  readonly lastShownAt?: number | undefined;
  readonly dismissedVersion?: string | undefined;
  /** Since people last did anything else with it. */
  readonly consecutiveDismissed: number;
  readonly cooldownUntil?: number | undefined;
}

export const emptyRecord: KindRecord = {
  shownByVersion: {},
  lifetimeShown: 0,
  consecutiveDismissed: 0,
};

/** All that decides whether people may be interrupted. Days are texts: 2026-12-31 */
export interface Situation {
  readonly nowMs: number;
  readonly today: string;
  readonly version: string;
  readonly daysSinceFirstSeen: number;
  /** Something holds the screen that nothing may break into. */
  readonly isHeld: boolean;
  /** Something was shown since the app was started. */
  readonly isSessionUsed: boolean;
  /** When the home screen last showed an invitation of its own. */
  readonly guidanceDay?: string | undefined;
  readonly lastTouchDay?: string | undefined;
  readonly record: KindRecord;
}

export type Refusal =
  | 'first day of use'
  | 'something holds the screen'
  | 'interrupted since the start'
  | 'interrupted today'
  | 'invited on the home screen today'
  | 'not while the home screen settles'
  | 'dismissed in this version'
  | 'dismissed twice'
  | 'shown often enough'
  | 'shown a few days ago';

const nudgeRestMs = 3 * msPerDay;

function limitOf(kind: TouchpointKind, { version, record, nowMs }: Situation): Refusal | undefined {
  const { lifetimeShown, lastShownAt } = record;
  const shownInVersion = record.shownByVersion[version] ?? 0;
  const isWornOut = {
    mustUpdate: false,
    whatsNew: shownInVersion >= 1,
    notifyInvite: lifetimeShown >= 2,
    reviewAsk: false,
    updateNudge: shownInVersion >= 2,
  }[kind];
  if (isWornOut) return 'shown often enough';
  const isTooSoon = lastShownAt !== undefined && nowMs - lastShownAt < nudgeRestMs;
  return kind === 'updateNudge' && isTooSoon ? 'shown a few days ago' : undefined;
}

/** Why people may not be interrupted now; nothing when they may. */
export function refusalOf(
  kind: TouchpointKind,
  moment: TouchpointMoment,
  situation: Situation,
): Refusal | undefined {
  if (kind === 'mustUpdate') return undefined;
  const { today, version, record, nowMs } = situation;
  if (situation.daysSinceFirstSeen === 0) return 'first day of use';
  if (situation.isHeld) return 'something holds the screen';
  if (situation.isSessionUsed) return 'interrupted since the start';
  if (situation.lastTouchDay === today) return 'interrupted today';
  if (situation.guidanceDay === today) return 'invited on the home screen today';
  if (kind !== 'whatsNew' && moment === 'homeSettled') return 'not while the home screen settles';
  if (record.dismissedVersion === version) return 'dismissed in this version';
  if (nowMs < (record.cooldownUntil ?? 0)) return 'dismissed twice';
  return limitOf(kind, situation);
}
