/*
 * Condenses the user's casts and signs into the facts that the hints are chosen by. The full list
 * of casts, which must run from newest to oldest, gives the totals and the distance to the last
 * cast; the signs around the day give what concerns today. Nearly every comparison goes through
 * one day key, so that all facts agree on where a day begins.
 */
import { readingAt } from '#calendar/clock-reading.ts';
import { type DaySettings, dayKeyForSettings, homeTimeZoneOf } from '#calendar/day-keys.ts';
import type { GregorianDate } from '#calendar/gregorian.ts';
import type { DeviceZone } from '#calendar/zone-clock.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import type { ShownCast } from '#store/readings/shown-casts.ts';
import {
  dailyRecordCoversDate,
  latestSignOfDay,
  signsAroundDay,
} from '#store/readings/sign-history.ts';
import type { GuidanceHistory, TodaySign } from './guidance-context.ts';
import { daysBetweenIsoDates } from './iso-days.ts';

/**
 * A cast by text counts even when its question field is empty or missing.
 */
const hasQuestion = ({ input }: ShownCast): boolean =>
  input.methodKind === 'text' || (typeof input.question === 'string' && input.question !== '');

/**
 * The offset stored with the cast wins over the device's, so a cast made in another zone keeps the
 * date it had there.
 */
function dateOfCast({ instantMs, input }: ShownCast, device: DeviceZone): GregorianDate {
  const { tzOffsetMinutes: offset } = input;
  return readingAt(
    instantMs,
    typeof offset === 'number' ? offset : device.offsetMinutesAt(instantMs),
  );
}

/**
 * Completion, note and photos are looked up in the readings by the sign's id; the sign itself
 * supplies only the list of actions.
 */
function todaySignOf(readings: ScopeReadings, sign: SignResult): TodaySign {
  const { actions } = sign.content;
  return {
    sign,
    total: actions.length,
    done: actions.filter(({ id }) => readings.actionCompletion(sign.id, id).completed).length,
    hasNote: readings.entryNoteBody(sign.id) !== '',
    hasPhoto: readings.signPhotoRefs(sign.id).length > 0,
  };
}

/** What the user's signs say about today and the days before. */
export function signHistoryAt(
  nowMs: number,
  readings: ScopeReadings,
  settings: DaySettings,
  device: DeviceZone,
): GuidanceHistory {
  const dayOf = (instantMs: number) => dayKeyForSettings(settings, instantMs, device);
  const today = dayOf(nowMs);
  // With casts on 27, 25 and 22 March and today the 25th, `ahead` below becomes 1, `past` holds
  // the 25th and the 22nd, and `last` is the 25th, 0 days ago.
  const casts = readings.ownCasts;
  // A chosen moment may lie ahead.
  const ahead = casts.findIndex(({ instantMs }) => dayOf(instantMs) <= today);
  // An index of -1 means that no cast lies on today or before. Then `last` stays undefined, and so
  // do the date of the last cast and the days since.
  const past = ahead < 0 ? [] : casts.slice(ahead);
  const [last] = past;
  const recent = signsAroundDay(readings, nowMs);
  const todaySign = latestSignOfDay(recent, nowMs, settings, device);
  // `totalSigns` and `knowsSigns` count casts that lie ahead as well, while `hasSeveralDays` and
  // `hasQuestion` look at past ones only. For several days it's enough to compare the two ends of
  // the ordered list.
  return {
    today: todaySign && todaySignOf(readings, todaySign),
    castsToday: recent.filter(({ input }) => dayOf(input.instantMs) === today).length,
    totalSigns: casts.length,
    hasSeveralDays: last !== undefined && dayOf(last.instantMs) !== dayOf(past.at(-1)!.instantMs),
    hasQuestion: past.some(hasQuestion),
    knowsSigns:
      casts.length > 1 || casts.some(({ signId }) => readings.entryNoteBody(signId) !== ''),
    dailyDrawnToday: dailyRecordCoversDate(recent, homeTimeZoneOf(settings, device), nowMs, device),
    lastCastDate: last && dateOfCast(last, device),
    daysSinceLastCast: last && daysBetweenIsoDates(dayOf(last.instantMs), today),
  };
}
