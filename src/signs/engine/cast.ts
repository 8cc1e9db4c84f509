/*
 * Turns a stored request and the calendar facts of its moment into a cast. It derives the hour and
 * year numbers, picks the method and passes each one the inputs it needs; the arithmetic itself
 * lies in the casting methods. Since signs are computed anew from their requests, a change to a
 * branch or a fallback here changes signs that people already have.
 */
import { ArgumentError } from '#base/argument-error.ts';
import type { StringHash } from '#base/fnv1a.ts';
import { floorMod } from '#base/numbers.ts';
import { twoDigits } from '#calendar/gregorian.ts';
import {
  type CastOutcome,
  castByDial,
  castByObservation,
  castByText,
  castByThreeNumbers,
  castByTime,
  castByTwoNumbers,
  castFromCoinValues,
  castFromSeed,
  castLegacyDaily,
  dailySeedParts,
  nowSeedParts,
} from './casting-methods.ts';
import type { CastingRequest } from './casting-request.ts';
import type { SignCalendar } from './sign-result.ts';

type Moment = Pick<SignCalendar, 'civil' | 'lunarDate' | 'pillars'>;

/** Casts by the method of the request, or by its rule where it has one. */
export function castAt(request: CastingRequest, moment: Moment, hash: StringHash): CastOutcome {
  const { lunarDate, pillars } = moment;
  // The branch counts from 0 and the methods from 1, so 子 becomes 1.
  const hourNumber = pillars.hourBranch + 1;
  // 1984 was a 子 year and gives 1; 2024 gives 40 mod 12 + 1 = 5. The floored remainder keeps
  // earlier years in 1 to 12: 1983 gives 12.
  const yearNumber = floorMod(lunarDate.year - 1984, 12) + 1;
  const { seedId = '', natalToken = '', question = '' } = request;

  // A rule outranks the method, so a rule without a case of its own ends in the cast by time,
  // whatever `methodKind` says.
  switch (request.rule ?? request.methodKind) {
    case 'now/1': {
      // The order is part of the seed: swapping two numbers would draw another sign.
      const counted = [yearNumber, lunarDate.month, lunarDate.day, hourNumber];
      const parts = nowSeedParts(counted, seedId, natalToken, question);
      return castFromSeed(request.methodKind, parts);
    }
    case 'daily-seed/2': {
      const { anchorDate, homeTimezone } = request;
      return castFromSeed('daily', dailySeedParts(seedId, natalToken, anchorDate, homeTimezone));
    }
    case 'dial':
      return castByDial(request.upper, request.lower, request.moving);
    case 'text':
      return castByText(request.text, hourNumber, hash);
    case 'numbers':
      return castByNumbers(request, hourNumber);
    case 'coins':
      if (request.coins.length !== 6) throw new ArgumentError('铜钱起卦需要完整六爻数据');
      return castFromCoinValues(request.coins);
    case 'observed': {
      // Both numbers are 0 in a request that leaves them out, and are raised to 1 here.
      const directionTrigram = Math.max(request.directionTrigram, 1);
      return castByObservation(directionTrigram, hourNumber, Math.max(request.objectNumber, 1));
    }
    case 'daily':
      return castLegacyDaily(dayAnchorOf(request, moment), hash, dayZoneOf(request));
    default:
      return castByTime(hourNumber, lunarDate.day, lunarDate.month, yearNumber);
  }
}

function castByNumbers({ a, b, c }: CastingRequest, hourNumber: number): CastOutcome {
  // Any third number, even 0, chooses this way, which has its own narrower range of 1 to 999.
  if (c !== undefined) return castByThreeNumbers(a, b, c);
  if ([a, b].some((number) => number < 1 || number > 999_999)) {
    throw new ArgumentError('双人报数需要两个 1–999999 的整数，两个人各出一个');
  }
  return castByTwoNumbers(a, b, hourNumber);
}

function dayAnchorOf({ anchorDate }: CastingRequest, { civil }: Moment): string {
  return anchorDate || `${civil.year}-${twoDigits(civil.month)}-${twoDigits(civil.day)}`;
}

function dayZoneOf({ pillarDayPolicy, homeTimezone, tzLabel }: CastingRequest): string {
  // The home zone counts only where a day policy is present and the zone isn't empty. The result
  // is hashed, so the other label would give another sign.
  return (pillarDayPolicy !== undefined && homeTimezone) || tzLabel;
}
