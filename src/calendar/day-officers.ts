import { ArgumentError } from '#base/argument-error.ts';
import { floorMod } from '#base/numbers.ts';
import { lodgeStars } from './lodge-stars.ts';
import { type Branch, branches, type ZodiacAnimal, zodiacAnimals } from './sexagenary.ts';

/** What the old almanac says of a day. */
export interface DayOfficers {
  /** The one of the twelve officers on duty. */
  readonly jianchu: string;
  /** The spirit of the day; six of the twelve walk the yellow path and bring luck. */
  readonly huangdao: string;
  readonly isHuangdao: boolean;
  /** The animal that clashes with the day, and its branch. */
  readonly chong: ZodiacAnimal;
  readonly chongZhi: Branch;
  /** The lunar mansion that the day is counted to. */
  readonly xiu: string;
}

/** In their order through the days of a solar month. */
export const officers = '建除满平定执破危成收开闭';

/** In their order through the branches. */
export const spirits = [
  { name: '青龙', isHuangdao: true },
  { name: '明堂', isHuangdao: true },
  { name: '天刑', isHuangdao: false },
  { name: '朱雀', isHuangdao: false },
  { name: '金匮', isHuangdao: true },
  { name: '天德', isHuangdao: true },
  { name: '白虎', isHuangdao: false },
  { name: '玉堂', isHuangdao: true },
  { name: '天牢', isHuangdao: false },
  { name: '玄武', isHuangdao: false },
  { name: '司命', isHuangdao: true },
  { name: '勾陈', isHuangdao: false },
] as const;

/**
 * The spirit of a day or an hour. The round of spirits starts at a branch that the month decides
 * for days, and the day for hours.
 */
export function spiritOf(branch: number, governingBranch: number) {
  const startBranch = (8 + 2 * governingBranch) % 12;
  return spirits[floorMod(branch - startBranch, 12)]!;
}

export function dayOfficersOf(
  dayBranch: number,
  monthBranch: number,
  dayNumber: number,
): DayOfficers {
  if (!(dayBranch in branches && monthBranch in branches)) {
    throw new ArgumentError('branch must be 0..11', { value: [dayBranch, monthBranch] });
  }
  const spirit = spiritOf(dayBranch, monthBranch);
  const opposite = (dayBranch + 6) % 12;
  return {
    jianchu: officers[floorMod(dayBranch - monthBranch, 12)]!,
    huangdao: spirit.name,
    isHuangdao: spirit.isHuangdao,
    chong: zodiacAnimals[opposite]!,
    chongZhi: branches[opposite]!,
    xiu: lodgeStars[floorMod(dayNumber + 11, 28)]!.lodge,
  };
}
