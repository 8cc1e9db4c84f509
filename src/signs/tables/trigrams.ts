import { ArgumentError } from '#base/argument-error.ts';
import { floorMod } from '#base/numbers.ts';
import { trigramDirections } from '#calendar/directions.ts';

export type Trigram = 'qian' | 'kun' | 'zhen' | 'xun' | 'kan' | 'li' | 'gen' | 'dui';

export type TrigramName = '乾' | '兑' | '离' | '震' | '巽' | '坎' | '艮' | '坤';

/** Three lines, the bottom one first; true is a solid (yang) line. */
export type TrigramLines = readonly [boolean, boolean, boolean];

export interface TrigramEntry {
  readonly key: Trigram;
  readonly name: TrigramName;
  readonly symbol: string;
  /** What it stands for in nature: 天, 泽, 火, ... */
  readonly image: string;
  readonly element: string;
  /** 1 to 8, the number that every casting method counts with. */
  readonly number: number;
  readonly lines: TrigramLines;
  /** Degrees clockwise from north. */
  readonly bearing: number;
  /** The Chinese name of that compass point. */
  readonly direction: string;
}

const yang = true;
const yin = false;

function trigram(
  number: number,
  key: Trigram,
  name: TrigramName,
  symbol: string,
  image: string,
  element: string,
  lines: TrigramLines,
): TrigramEntry {
  const { azimuth: bearing, direction } = trigramDirections.find((row) => row.trigram === name)!;
  return { key, name, symbol, image, element, number, lines, bearing, direction };
}

/** In the order of their numbers. */
export const trigrams: readonly TrigramEntry[] = [
  trigram(1, 'qian', '乾', '☰', '天', '金', [yang, yang, yang]),
  trigram(2, 'dui', '兑', '☱', '泽', '金', [yang, yang, yin]),
  trigram(3, 'li', '离', '☲', '火', '火', [yang, yin, yang]),
  trigram(4, 'zhen', '震', '☳', '雷', '木', [yang, yin, yin]),
  trigram(5, 'xun', '巽', '☴', '风', '木', [yin, yang, yang]),
  trigram(6, 'kan', '坎', '☵', '水', '水', [yin, yang, yin]),
  trigram(7, 'gen', '艮', '☶', '山', '土', [yin, yin, yang]),
  trigram(8, 'kun', '坤', '☷', '地', '土', [yin, yin, yin]),
];

/** Counts round the eight: 9 is 乾 again and 0 is 坤. */
export function trigramByNumber(number: number): TrigramEntry {
  return trigrams[floorMod(number - 1, 8)]!;
}

export function trigramByName(name: string): TrigramEntry {
  const entry = trigrams.find((each) => each.name === name);
  if (!entry)
    throw new ArgumentError(`No trigram is called ${name}`, { name: 'name', value: name });
  return entry;
}

/** Takes the Chinese name or the key, exactly as they are written. */
export function trigramOf(nameOrKey: string): Trigram {
  const entry = trigrams.find((each) => each.name === nameOrKey || each.key === nameOrKey);
  if (!entry) throw new ArgumentError(`Unknown trigram name/key: ${nameOrKey}`);
  return entry.key;
}
