import { ArgumentError } from '#base/argument-error.ts';
import type { StringHash } from '#base/fnv1a.ts';
import { floorMod } from '#base/numbers.ts';
import {
  changedLines,
  hexagramForLines,
  type Lines,
  linesOfTrigrams,
} from '../tables/hexagram-lines.ts';
import type { HexagramEntry } from '../tables/hexagrams.ts';
import { seedHash } from './seed-hash.ts';

export interface CastOutcome {
  readonly method: string;
  readonly lines: Lines;
  /** The positions of the moving lines, 1 (the bottom line) to 6, upwards. */
  readonly moving: readonly number[];
  /** The position that a method with one moving line came to; 0 for coins. */
  readonly movingIndex: number;
  /** What a seeded cast drew, as 16 hex digits; empty for others. */
  readonly seedHex: string;
}

export interface SignReading {
  readonly lines: Lines;
  readonly movingLines: readonly number[];
  readonly primary: HexagramEntry;
  /** Absent where no line moves. */
  readonly changed?: HexagramEntry | undefined;
}

export function buildSignReading({ lines, moving }: CastOutcome): SignReading {
  return {
    lines,
    movingLines: moving,
    primary: hexagramForLines(lines),
    changed: moving.length > 0 ? hexagramForLines(changedLines(lines, moving)) : undefined,
  };
}

/** Trigram numbers count round from 1 to 8, the moving line from 1 to 6. */
function outcome(
  method: string,
  upper: number,
  lower: number,
  movingCount: number,
  seedHex = '',
): CastOutcome {
  const moving = floorMod(movingCount - 1, 6) + 1;
  return {
    method,
    lines: linesOfTrigrams(upper, lower),
    moving: [moving],
    movingIndex: moving,
    seedHex,
  };
}

/** Years and hours are counted from 子, which is 1. */
export function castByTime(
  hourNumber: number,
  lunarDay: number,
  lunarMonth: number,
  yearNumber: number,
): CastOutcome {
  const date = yearNumber + lunarMonth + lunarDay;
  return outcome('time', date, date + hourNumber, date + hourNumber);
}

export function castByObservation(
  directionTrigram: number,
  hourNumber: number,
  objectNumber: number,
): CastOutcome {
  const sum = directionTrigram + objectNumber + hourNumber;
  return outcome('observed', objectNumber, directionTrigram, sum);
}

export function castByTwoNumbers(a: number, b: number, hourNumber: number): CastOutcome {
  return outcome('numbers', a, b, a + b + hourNumber);
}

export function castByThreeNumbers(a: number, b: number, c: number): CastOutcome {
  if ([a, b, c].some((number) => number < 1 || number > 999)) {
    throw new ArgumentError('报数三个数各须为 1–999 的整数');
  }
  return outcome('numbers', a, b, c);
}

function castByHash(method: string, hash: number): CastOutcome {
  return outcome(method, hash + 1, Math.floor(hash / 8) + 1, Math.floor(hash / 64) + 1);
}

/** Blanks and line breaks don't count: the same words make the same sign. */
export function castByText(text: string, hourNumber: number, hash: StringHash): CastOutcome {
  return castByHash('text', hash(`${text.replace(/\s+/gu, '')}|${hourNumber}`));
}

export function castLegacyDaily(anchor: string, hash: StringHash, zone: string): CastOutcome {
  return castByHash('daily', hash(`${anchor}|${zone}`));
}

/** A moving line below 1 means that none moves. */
export function castByDial(upper: number, lower: number, moving: number): CastOutcome {
  return {
    method: 'dial',
    lines: linesOfTrigrams(upper, lower),
    moving: moving >= 1 ? [moving] : [],
    movingIndex: moving,
    seedHex: '',
  };
}

/** Each line is the sum of three coins of 2 or 3: 7 and 9 are solid, 6 and 9 move. */
export function castFromCoinValues(values: readonly number[]): CastOutcome {
  if (values.length !== 6) throw new ArgumentError('铜钱起卦需要六爻数据（初爻至上爻各一值）');
  for (const value of values) {
    if (![6, 7, 8, 9].includes(value)) {
      throw new ArgumentError(`铜钱单爻数值必须为 6、7、8 或 9: 当前为 ${value}`);
    }
  }
  return {
    method: 'coins',
    lines: values.map((value) => value === 7 || value === 9),
    moving: values.flatMap((value, index) => (value === 6 || value === 9 ? [index + 1] : [])),
    movingIndex: 0,
    seedHex: '',
  };
}

export function castFromSeed(method: string, parts: readonly string[]): CastOutcome {
  const { hex, value } = seedHash(parts);
  const upper = Math.floor(value / 6) + 1;
  const lower = Math.floor(value / 48) + 1;
  return outcome(method, upper, lower, value + 1, hex);
}

/** Begins with the numbers of year, lunar month, lunar day and hour that `castByTime` counts with. */
export function nowSeedParts(
  counted: readonly number[],
  seedId: string,
  natalToken: string,
  question: string,
): string[] {
  return ['now/1', ...counted.map(String), seedId, natalToken, question];
}

export function dailySeedParts(
  seedId: string,
  natalToken: string,
  anchorDate: string,
  homeTimezone: string,
): string[] {
  return ['daily-seed/2', seedId, natalToken, anchorDate, homeTimezone];
}
