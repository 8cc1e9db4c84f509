import { floorMod } from '#base/numbers.ts';

/** One of the twelve parts of the day. */
export interface DoubleHourEntry {
  readonly name: string;
  readonly alias: string;
  readonly range: string;
}

/** By branch, 子 first. */
export const doubleHours: readonly DoubleHourEntry[] = [
  { name: '子时', alias: '夜半', range: '23:00–01:00' },
  { name: '丑时', alias: '鸡鸣', range: '01:00–03:00' },
  { name: '寅时', alias: '平旦', range: '03:00–05:00' },
  { name: '卯时', alias: '日出', range: '05:00–07:00' },
  { name: '辰时', alias: '食时', range: '07:00–09:00' },
  { name: '巳时', alias: '隅中', range: '09:00–11:00' },
  { name: '午时', alias: '日中', range: '11:00–13:00' },
  { name: '未时', alias: '日昳', range: '13:00–15:00' },
  { name: '申时', alias: '晡时', range: '15:00–17:00' },
  { name: '酉时', alias: '日入', range: '17:00–19:00' },
  { name: '戌时', alias: '黄昏', range: '19:00–21:00' },
  { name: '亥时', alias: '人定', range: '21:00–23:00' },
];

/** 0 (子) from 23:00 to 00:59, 1 (丑) from 01:00, and so on; also between the full hours. */
export function hourBranchOf(hour: number): number {
  return floorMod(hour + 1, 24) >> 1;
}

export type ShichenPhase = 'early' | 'past' | 'ending';

/** How far a double-hour has run. */
export interface DoubleHourPhase {
  /** The hour of the clock at which it began, 0 to 23. */
  readonly startHour: number;
  readonly minutesInto: number;
  readonly minutesLeft: number;
  readonly phase: ShichenPhase;
}

export const phaseBefore = (minutesLeft: number): ShichenPhase =>
  minutesLeft <= 29 ? 'ending' : minutesLeft <= 60 ? 'past' : 'early';

export function doubleHourPhase(branch: number, hour: number, minute: number): DoubleHourPhase {
  const startHour = (2 * branch + 23) % 24;
  const minutesInto = floorMod(minute + (hour - startHour) * 60, 1440) % 120;
  const minutesLeft = 120 - minutesInto;
  return { startHour, minutesInto, minutesLeft, phase: phaseBefore(minutesLeft) };
}

const nearSeconds = 60;

/** Solar time is within a minute of the next double-hour, or of the last. */
export function isNearHourBoundary(
  instantMs: number,
  offsetMinutes: number,
  solarDeltaSeconds = 0,
): boolean {
  const seconds = instantMs / 1000 + offsetMinutes * 60 + solarDeltaSeconds;
  const sinceBoundary = floorMod(seconds - 3600, 7200);
  return Math.min(sinceBoundary, 7200 - sinceBoundary) <= nearSeconds;
}
