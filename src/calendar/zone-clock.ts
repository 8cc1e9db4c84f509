import {
  type ClockReading,
  instantOfReading,
  msPerDay,
  readingAt,
  readingOn,
  wallMsOf,
} from './clock-reading.ts';
import type { GregorianDate } from './gregorian.ts';
import {
  lookupTimeZone,
  periodAt,
  periodIndexAt,
  type TimeZone,
  type ZonePeriod,
} from './time-zones.ts';

/** The zone that the device's own clock is set to, as the device tells it. */
export interface DeviceZone {
  /** Its IANA id; empty where the device doesn't say. */
  readonly id: string;
  readonly offsetMinutesAt: (instantMs: number) => number;
  readonly abbreviationAt: (instantMs: number) => string;
}

/** How a zone's clocks run at an instant. */
export interface ZoneOffset {
  readonly zoneId: string;
  readonly offsetMinutes: number;
  readonly abbreviation: string;
  readonly localDate: GregorianDate;
}

/** Nothing for an id that nobody knows; the empty id stands for the device's own zone. */
export function resolveZoneOffset(
  zoneId: string,
  instantMs: number,
  device: DeviceZone,
): ZoneOffset | undefined {
  const zone = lookupTimeZone(zoneId);
  const asked = zone && periodAt(zone, instantMs);
  if (zoneId !== '' && zoneId !== device.id) {
    return asked && zoneOffset(zoneId, instantMs, asked.offsetMinutes, asked.abbreviation);
  }
  const abbreviation = asked?.abbreviation ?? device.abbreviationAt(instantMs);
  return zoneOffset(zoneId, instantMs, device.offsetMinutesAt(instantMs), abbreviation);
}

function zoneOffset(
  zoneId: string,
  instantMs: number,
  offsetMinutes: number,
  abbreviation: string,
): ZoneOffset {
  const { year, month, day } = readingAt(instantMs, offsetMinutes);
  return { zoneId, offsetMinutes, abbreviation, localDate: { year, month, day } };
}

/** What a clock in the zone shows at any instant; the device's clock where the zone is unknown. */
export function clockInZone(
  zoneId: string,
  device: DeviceZone,
): (instantMs: number) => ClockReading {
  const zone = zoneId === device.id ? undefined : lookupTimeZone(zoneId);
  return zone
    ? (instantMs) => readingAt(instantMs, periodAt(zone, instantMs).offsetMinutes)
    : (instantMs) => readingAt(instantMs, device.offsetMinutesAt(instantMs));
}

export const toZoneTime = (instantMs: number, zoneId: string, device: DeviceZone): ClockReading =>
  clockInZone(zoneId, device)(instantMs);

/** The clock of a zone. For an empty or unknown id it is the device's own. */
export class ZoneClock {
  readonly zoneId: string;
  readonly #zone: TimeZone | undefined;
  readonly #device: DeviceZone;

  constructor(zoneId: string, device: DeviceZone) {
    this.zoneId = zoneId;
    this.#zone = lookupTimeZone(zoneId);
    this.#device = device;
  }

  offsetMinutesAt(instantMs: number): number {
    return this.#zone
      ? periodAt(this.#zone, instantMs).offsetMinutes
      : this.#device.offsetMinutesAt(instantMs);
  }

  toLocal(instantMs: number): ClockReading {
    return readingAt(instantMs, this.offsetMinutesAt(instantMs));
  }

  localDate(instantMs: number): GregorianDate {
    const { year, month, day } = this.toLocal(instantMs);
    return { year, month, day };
  }

  /**
   * The instant of a reading. A reading that occurs twice is the earlier of the two, unless the
   * hint, an instant, has the clock of the other; one that is skipped takes the offset before the
   * change.
   */
  fromLocal(reading: ClockReading, { hintMs }: { readonly hintMs?: number } = {}): number {
    if (hintMs !== undefined) {
      const candidate = instantOfReading(reading, this.offsetMinutesAt(hintMs));
      if (this.offsetMinutesAt(candidate) === this.offsetMinutesAt(hintMs)) return candidate;
    }
    // No zone changes its clocks twice within two days, so the day before has the offset before.
    const wallMs = wallMsOf(reading);
    const before = this.offsetMinutesAt(wallMs - msPerDay);
    const after = this.offsetMinutesAt(wallMs + msPerDay);
    const [early, late] = [before, after].map((offset) => instantOfReading(reading, offset));
    return this.offsetMinutesAt(early!) === before || this.offsetMinutesAt(late!) !== after
      ? early!
      : late!;
  }
  /** The offset that the zone keeps outside summer time, at the season nearest to the date. */
  standardOffsetMinutes(date: GregorianDate): number {
    const zone = this.#zone;
    if (!zone) return this.#smallestOffsetOfYear(date.year);
    const noonMs = this.fromLocal(readingOn(date, 12));
    const index = periodIndexAt(zone, noonMs);
    const current = zone.periods[index]!;
    if (!current.isSummer) return current.offsetMinutes;
    for (let distance = 1; distance <= 16; distance++) {
      const previous = standardIn(zone, index - distance);
      const next = standardIn(zone, index + distance);
      if (previous && next) {
        const nextIsNearer = next.startMs - noonMs < noonMs - previous.endMs;
        return (nextIsNearer ? next : previous).offsetMinutes;
      }
      const only = previous ?? next;
      if (only) return only.offsetMinutes;
    }
    throw new Error(`No adjacent standard-time interval for ${this.zoneId}`);
  }

  #smallestOffsetOfYear(year: number): number {
    const offsets = Array.from({ length: 12 }, (_, month) =>
      this.offsetMinutesAt(this.fromLocal(readingOn({ year, month: month + 1, day: 15 }))),
    );
    return Math.min(...offsets);
  }
}

function standardIn(zone: TimeZone, index: number): ZonePeriod | undefined {
  const period = zone.periods[index];
  return period?.isSummer ? undefined : period;
}
