import { type ClockChange, type ClockType, clockChangesIn, parseClockRule } from './clock-rule.ts';

/** A stretch of time during which the clocks of a zone weren't changed. */
export interface ZonePeriod {
  readonly startMs: number;
  readonly endMs: number;
  readonly offsetSeconds: number;
  /**
   * What the calendar counts with. Old zones had odd seconds; they are cut off here, once, so that
   * an instant and its reading lead to each other both ways.
   */
  readonly offsetMinutes: number;
  readonly isSummer: boolean;
  readonly abbreviation: string;
}

export interface TimeZone {
  readonly id: string;
  /** Without a gap, from the beginning to the end of time. */
  readonly periods: readonly ZonePeriod[];
}

const utcZone: TimeZone = {
  id: 'UTC',
  periods: [periodOf({ offsetSeconds: 0, isSummer: false, abbreviation: 'UTC' }, -Infinity)],
};

/** The text of each zone by its name; zones are read when first asked for. */
let texts: ReadonlyMap<string, string> = new Map();
const zones = new Map<string, TimeZone>();
let writtenMs = Number.POSITIVE_INFINITY;

/** Loads the zones once. Until then UTC is the only one known. */
export async function ensureTimeZoneDatabase(): Promise<void> {
  if (texts.size > 0) return;
  const { default: lines, writtenMs: writtenAt } = await import('./time-zones.data.ts');
  writtenMs = writtenAt;
  texts = new Map(
    lines
      .trim()
      .split('\n')
      .flatMap((line) => {
        const split = line.indexOf('|');
        const names = line.slice(0, split).split(' ');
        return names.map((name): [string, string] => [name, line.slice(split + 1)]);
      }),
  );
}

export function isKnownTimeZone(id: string): boolean {
  return id === 'UTC' || texts.has(id);
}

export function lookupTimeZone(id: string): TimeZone | undefined {
  if (id === 'UTC') return utcZone;
  const text = texts.get(id);
  if (text === undefined) return undefined;
  let zone = zones.get(id);
  if (zone === undefined) {
    zone = { id, periods: periodsIn(text) };
    zones.set(id, zone);
  }
  return zone;
}

/** Until then clocks are known to have run as they are written here; later ones are foreseen. */
export const zonesKnownUntilMs = (): number => writtenMs;

/** For those who know better how the clocks of a zone will run. */
export function correctTimeZone(zone: TimeZone): void {
  zones.set(zone.id, zone);
}

/** The years for which the yearly rules are spelled out. */
const ruledYears = Array.from({ length: 2101 - 1970 + 1 }, (_, i) => 1970 + i);

/** Most of Europe goes by one rule, and so does most of North America. */
const ruledChanges = new Map<string, readonly ClockChange[]>();

function changesByRule(ruleText: string): readonly ClockChange[] {
  let changes = ruledChanges.get(ruleText);
  if (changes === undefined) {
    const rule = parseClockRule(ruleText);
    changes = rule ? ruledYears.flatMap((year) => clockChangesIn(year, rule)) : [];
    ruledChanges.set(ruleText, changes);
  }
  return changes;
}

/**
 * A zone's text has three parts: its clocks (CST 28800 or, in summer, CDT*32400), its changes (the
 * number of the clock and the minutes since the last change, both of base 36, and odd seconds), and
 * the rule by which they go on.
 */
function periodsIn(text: string): ZonePeriod[] {
  const [clocks = '', steps = '', ruleText = ''] = text.split('|');
  const types = clocks.split(',').map((clock): ClockType => {
    const [, abbreviation = '', mark, offset] = clock.match(/^([^ *]+)([ *])(.+)$/)!;
    return { offsetSeconds: Number(offset), isSummer: mark === '*', abbreviation };
  });
  let atSeconds = 0;
  const changes = steps
    .split(' ')
    .filter((step) => step !== '')
    .map((step): ClockChange => {
      const [minutes = '', seconds = 0] = step.slice(1).split(':');
      atSeconds += Number.parseInt(minutes, 36) * 60 + Number(seconds);
      return { atSeconds, type: types[Number.parseInt(step[0]!, 36)]! };
    });
  const lastChange = changes.at(-1)?.atSeconds ?? -Infinity;
  const later = changesByRule(ruleText).filter(({ atSeconds }) => atSeconds > lastChange);
  changes.push(...later);
  const first = periodOf(types[0]!, -Infinity, changes[0]?.atSeconds);
  return [
    first,
    ...changes.map(({ type, atSeconds }, i) =>
      periodOf(type, atSeconds, changes[i + 1]?.atSeconds),
    ),
  ];
}

/** Named one by one, since there are tens of thousands of them. */
function periodOf(
  { offsetSeconds, isSummer, abbreviation }: ClockType,
  startSeconds: number,
  endSeconds = Infinity,
): ZonePeriod {
  return {
    startMs: startSeconds * 1000,
    endMs: endSeconds * 1000,
    offsetSeconds,
    offsetMinutes: Math.trunc(offsetSeconds / 60) + 0,
    isSummer,
    abbreviation,
  };
}

/** The place in the zone's list of the period that holds the instant. */
export function periodIndexAt({ periods }: TimeZone, instantMs: number): number {
  let low = 0;
  let high = periods.length;
  while (high - low > 1) {
    const middle = (low + high) >> 1;
    if (instantMs < periods[middle]!.startMs) high = middle;
    else low = middle;
  }
  return low;
}

export function periodAt(zone: TimeZone, instantMs: number): ZonePeriod {
  return zone.periods[periodIndexAt(zone, instantMs)]!;
}

const currentIds: Readonly<Record<string, string>> = {
  'Asia/Calcutta': 'Asia/Kolkata',
  'Asia/Saigon': 'Asia/Ho_Chi_Minh',
  'Asia/Rangoon': 'Asia/Yangon',
  'Asia/Katmandu': 'Asia/Kathmandu',
  'Asia/Ulan_Bator': 'Asia/Ulaanbaatar',
  'Asia/Chongqing': 'Asia/Shanghai',
  'Asia/Chungking': 'Asia/Shanghai',
  'Asia/Harbin': 'Asia/Shanghai',
  PRC: 'Asia/Shanghai',
  ROC: 'Asia/Taipei',
  ROK: 'Asia/Seoul',
  Japan: 'Asia/Tokyo',
  Hongkong: 'Asia/Hong_Kong',
  Singapore: 'Asia/Singapore',
  'Europe/Kiev': 'Europe/Kyiv',
  'America/Buenos_Aires': 'America/Argentina/Buenos_Aires',
  'US/Eastern': 'America/New_York',
  'US/Central': 'America/Chicago',
  'US/Mountain': 'America/Denver',
  'US/Pacific': 'America/Los_Angeles',
  'Etc/UTC': 'UTC',
  'Etc/GMT': 'UTC',
  'Etc/Universal': 'UTC',
  'Etc/Zulu': 'UTC',
  GMT: 'UTC',
  Universal: 'UTC',
  Zulu: 'UTC',
};

/** The present id of a zone that was stored under an older one. */
export function canonicalZoneId(id: string): string {
  return Object.hasOwn(currentIds, id) ? currentIds[id]! : id;
}
