import { ArgumentError } from '#base/argument-error.ts';
import { floorMod } from '#base/numbers.ts';

export const stems = ['甲', '乙', '丙', '丁', '戊', '己', '庚', '辛', '壬', '癸'] as const;
export const branches = [
  '子',
  '丑',
  '寅',
  '卯',
  '辰',
  '巳',
  '午',
  '未',
  '申',
  '酉',
  '戌',
  '亥',
] as const;
export const zodiacAnimals = [
  '鼠',
  '牛',
  '虎',
  '兔',
  '龙',
  '蛇',
  '马',
  '羊',
  '猴',
  '鸡',
  '狗',
  '猪',
] as const;

/** One name for each two neighbouring pairs of the cycle. */
export const nayinNames = [
  '海中金',
  '炉中火',
  '大林木',
  '路旁土',
  '剑锋金',
  '山头火',
  '涧下水',
  '城头土',
  '白蜡金',
  '杨柳木',
  '泉中水',
  '屋上土',
  '霹雳火',
  '松柏木',
  '长流水',
  '沙中金',
  '山下火',
  '平地木',
  '壁上土',
  '金箔金',
  '覆灯火',
  '天河水',
  '大驿土',
  '钗钏金',
  '桑柘木',
  '大溪水',
  '沙中土',
  '天上火',
  '石榴木',
  '大海水',
] as const;

export type Stem = (typeof stems)[number];
export type Branch = (typeof branches)[number];
export type ZodiacAnimal = (typeof zodiacAnimals)[number];

/** One of the sixty pairs of stem and branch that years, months, days and hours are counted by. */
export interface SexagenaryPair {
  /** 0 (甲子) to 59 (癸亥). */
  readonly index: number;
  readonly stem: Stem;
  readonly branch: Branch;
  readonly name: string;
  readonly nayin: string;
  readonly animal: ZodiacAnimal;
}

const pairs: readonly SexagenaryPair[] = Array.from({ length: 60 }, (_, index) => {
  const stem = stems[index % 10]!;
  const branch = branches[index % 12]!;
  return {
    index,
    stem,
    branch,
    name: stem + branch,
    nayin: nayinNames[index >> 1]!,
    animal: zodiacAnimals[index % 12]!,
  };
});

/** Any whole number will do: the cycle goes on in both directions. */
export function sexagenaryPairOf(index: number): SexagenaryPair {
  return pairs[floorMod(index, 60)]!;
}

export function sexagenaryIndexOf(stem: number, branch: number): number {
  const index = pairs.findIndex((_, i) => i % 10 === stem && i % 12 === branch);
  if (index < 0) throw new ArgumentError(`干支不配对: gan=${stem} zhi=${branch}`);
  return index;
}

/** The pair that names a year from its 立春 on: 甲辰 for 2024. */
export const yearPairOf = (year: number): SexagenaryPair => sexagenaryPairOf(year - 1984);

export const yearGanzhi = (year: number): string => yearPairOf(year).name;

/** Where in the cycle the day with this number stands. */
export function dayPairIndex(dayNumber: number): number {
  return floorMod(dayNumber + 49, 60);
}
