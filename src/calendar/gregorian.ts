/** A day of the Gregorian calendar, whatever the zone. */
export interface GregorianDate {
  readonly year: number;
  readonly month: number;
  readonly day: number;
}

function isLeapYear(year: number): boolean {
  return year % 4 === 0 && (year % 100 !== 0 || year % 400 === 0);
}

export function daysInYear(year: number): number {
  return isLeapYear(year) ? 366 : 365;
}

const monthLengths = [31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31];

/** 0 for a month that doesn't exist. */
export function monthLength(year: number, month: number): number {
  return month === 2 && isLeapYear(year) ? 29 : (monthLengths[month - 1] ?? 0);
}

export function isRealDate({ year, month, day }: GregorianDate): boolean {
  return day >= 1 && day <= monthLength(year, month);
}

/**
 * The Julian day number: whole days counted through all calendars, 2451545 for 2000-01-01.
 * It names a day on a calendar; the Julian day of an instant is in julian-day.ts.
 */
export function dayNumberOf({ year, month, day }: GregorianDate): number {
  const marchShift = month < 3 ? 1 : 0;
  const y = year + 4800 - marchShift;
  const m = month + 12 * marchShift - 3;
  return (
    day +
    Math.floor((153 * m + 2) / 5) +
    365 * y +
    Math.floor(y / 4) -
    Math.floor(y / 100) +
    Math.floor(y / 400) -
    32045
  );
}

export function gregorianFromDayNumber(dayNumber: number): GregorianDate {
  const century = Math.floor((4 * dayNumber + 128179) / 146097);
  const inCentury = dayNumber + 32044 - Math.floor((146097 * century) / 4);
  const year = Math.floor((4 * inCentury + 3) / 1461);
  const inYear = inCentury - Math.floor((1461 * year) / 4);
  const month = Math.floor((5 * inYear + 2) / 153);
  const turn = Math.floor(month / 10);
  return {
    year: 100 * century + year - 4800 + turn,
    month: month + 3 - 12 * turn,
    day: inYear - Math.floor((153 * month + 2) / 5) + 1,
  };
}

export function addDays(date: GregorianDate, days: number): GregorianDate {
  return gregorianFromDayNumber(dayNumberOf(date) + days);
}

export function isSameDate(a: GregorianDate, b: GregorianDate): boolean {
  return a.day === b.day && a.month === b.month && a.year === b.year;
}

/** 0 for 1 January. */
export function dayIndexOf(year: number, month: number, day: number): number {
  return dayNumberOf({ year, month, day }) - dayNumberOf({ year, month: 1, day: 1 });
}

export function dateOfDayIndex(year: number, index: number): GregorianDate {
  return addDays({ year, month: 1, day: 1 }, index);
}

/** 2024-02-10 */
export function gregorianDateText({ year, month, day }: GregorianDate): string {
  return `${String(year).padStart(4, '0')}-${twoDigits(month)}-${twoDigits(day)}`;
}

/** The date that such a text names; whether there is one isn't asked. */
export function dateInText(text: string): GregorianDate {
  const [year = 0, month = 0, day = 0] = text.split('-').map(Number);
  return { year, month, day };
}

export function twoDigits(value: number): string {
  return String(value).padStart(2, '0');
}
