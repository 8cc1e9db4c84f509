/*
 * Turns stored text into a record of interruptions, and works out how one outcome changes the
 * record of one kind. Reading is lenient: a field that can't be read becomes zero or is left
 * undefined, and the rest is kept. Both functions are pure and hand back new objects, so storing
 * the result is left to the caller.
 */
import type { TouchpointOutcome } from '#backend/telemetry/touchpoint-stats.ts';
import { integerOf, type JsonObject, objectIn, objectInText, textOf } from '#base/json.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import { emptyRecord, type KindRecord, type TouchpointKind } from './interruption-rules.ts';

/** What is remembered of interruptions from one start to the next. */
export interface TouchpointRecord {
  readonly guidanceDay?: string | undefined;
  readonly lastTouchDay?: string | undefined;
  readonly kinds: Readonly<Partial<Record<TouchpointKind, KindRecord>>>;
}

const snoozeMs = 30 * msPerDay;
const dismissalsToSnooze = 2;

/**
 * Neither a missing count nor a negative one gets through: both become 0, so adding one always
 * starts from a sound number.
 */
const countOf = (value: unknown): number => Math.max(0, integerOf(value) ?? 0);

const kindIn = (stored: JsonObject): KindRecord => ({
  shownByVersion: Object.fromEntries(
    Object.entries(objectIn(stored.shownByVersion) ?? {}).flatMap(([version, count]) =>
      integerOf(count) === undefined ? [] : [[version, count as number]],
    ),
  ),
  lifetimeShown: countOf(stored.lifetimeShown),
  lastShownAt: integerOf(stored.lastShownAt),
  dismissedVersion: textOf(stored.dismissedVersion),
  consecutiveDismissed: countOf(stored.consecutiveDismissed),
  cooldownUntil: integerOf(stored.cooldownUntil),
});

/** As much of what was stored as can be read. */
export function touchpointRecordIn(text: unknown): TouchpointRecord {
  const stored = objectInText(text) ?? {};
  const kinds = Object.entries(objectIn(stored.kinds) ?? {}).flatMap(([kind, value]) => {
    // A kind whose value is no object is dropped whole, as with reviewAsk: 3, and is then treated
    // like one never recorded.
    const known = objectIn(value);
    return known ? [[kind, kindIn(known)]] : [];
  });
  return {
    guidanceDay: textOf(stored.guidanceDay),
    lastTouchDay: textOf(stored.lastTouchDay),
    kinds: Object.fromEntries(kinds),
  };
}

/** Dismissed twice in a row, a kind stays away for a month. */
export function recordAfter(
  record: KindRecord = emptyRecord,
  outcome: TouchpointOutcome,
  { version, nowMs }: { readonly version: string; readonly nowMs: number },
): KindRecord {
  if (outcome === 'shown') {
    const { shownByVersion, lifetimeShown } = record;
    return {
      ...record,
      shownByVersion: { ...shownByVersion, [version]: (shownByVersion[version] ?? 0) + 1 },
      lifetimeShown: lifetimeShown + 1,
      lastShownAt: nowMs,
    };
  }
  // Any outcome but a dismissal breaks the row, while 'shown' has returned above and leaves it as
  // it was.
  if (outcome !== 'dismissed') return { ...record, consecutiveDismissed: 0 };
  const dismissals = record.consecutiveDismissed + 1;
  const dismissed = { ...record, dismissedVersion: version };
  // From 0, the first dismissal stores 1. The second makes 2, which sets the cooldown to thirty
  // days from now and the row back to 0, so the next snooze takes two more.
  return dismissals < dismissalsToSnooze
    ? { ...dismissed, consecutiveDismissed: dismissals }
    : { ...dismissed, consecutiveDismissed: 0, cooldownUntil: nowMs + snoozeMs };
}
