/*
 * Decides whether a birth is possible and how finely it is known, and names it by a text.
 * natalPrecision stops with an error at the first rule that is broken. natalKey runs it first, so
 * only births that passed are put into words.
 */
import { gregorianDateText, monthLength, twoDigits } from '#calendar/gregorian.ts';
import { canonicalZoneId, isKnownTimeZone } from '#calendar/time-zones.ts';
import { demandInput } from '#signs/engine/sign-engine-error.ts';
import type { NatalEntry } from './natal-entry.ts';

/** How much of a birth is known: the year, the month, the day or the hour. */
export type NatalPrecision = 'y' | 'ym' | 'ymd' | 'ymdh';

/** Throws for a birth that can't have been, or that leaves out what something finer needs. */
export function natalPrecision(entry: NatalEntry): NatalPrecision {
  const { year, month, day, hour, minute, birthplace } = entry;
  demandInput(year >= 1900 && year <= 2100, `年份须为 1900–2100 整数，收到 ${year}`);
  // Gaps are looked for before the ranges of month, day and hour, so an hour without a day is
  // reported as a gap whatever its value.
  const precision = precisionOfFields(entry);
  if (month !== undefined) {
    demandInput(month >= 1 && month <= 12, `月份须为 1–12 整数，收到 ${month}`);
  }
  if (month !== undefined && day !== undefined) {
    demandInput(day >= 1 && day <= 31, `日期须为 1–31 整数，收到 ${day}`);
    // The length depends on the year: 1900 was no leap year, so its 29 February is refused.
    const days = monthLength(year, month);
    demandInput(day <= days, `${year}年${month}月最多只有 ${days} 天`);
    demandZone(entry.timezone ?? '');
  }
  if (hour !== undefined) {
    demandInput(hour >= 0 && hour <= 23, `时辰整点须为 0–23 整数，收到 ${hour}`);
  }
  if (minute !== undefined) {
    demandInput(hour !== undefined, '有分钟必有时辰');
    demandInput(minute >= 0 && minute <= 59, `分钟须为 0–59 整数，收到 ${minute}`);
  }
  if (birthplace) {
    const { lonE2 } = birthplace;
    demandInput(day !== undefined, '出生城市须到日');
    demandInput(Math.abs(lonE2) <= 18000, `出生地经度须为 -18000…18000（×100），收到 ${lonE2}`);
  }
  return precision;
}

function precisionOfFields({ month, day, hour }: NatalEntry): NatalPrecision {
  if (hour !== undefined) {
    demandInput(month !== undefined && day !== undefined, '精度不连续：有时辰必有月日');
    return 'ymdh';
  }
  // By now there is no hour, so only month and day are left to tell apart.
  if (day === undefined) return month === undefined ? 'y' : 'ym';
  demandInput(month !== undefined, '精度不连续：有日期必有月份');
  return 'ymd';
}

function demandZone(timezone: string): void {
  demandInput(timezone.trim() !== '', '到日及以上精度须提供有效 IANA 时区');
  demandInput(isKnownTimeZone(canonicalZoneId(timezone)), `未知时区: ${timezone}`);
}

/** Names the moment of a birth: 1984-03-07T05@Asia/Kolkata. Minute and city are no part of it. */
export function natalKey(entry: NatalEntry): string {
  const precision = natalPrecision(entry);
  const { year, month = 0, day = 0, hour = 0, timezone = '' } = entry;
  // The zeros for an unknown month or day are cut off again below: a bare year keeps four
  // characters, a year with its month seven.
  const date = gregorianDateText({ year, month, day });
  if (precision === 'y') return date.slice(0, 4);
  if (precision === 'ym') return date.slice(0, 7);
  const time = precision === 'ymdh' ? `T${twoDigits(hour)}` : '';
  // The canonical id makes Asia/Calcutta and Asia/Kolkata one key.
  return `${date}${time}@${canonicalZoneId(timezone)}`;
}
