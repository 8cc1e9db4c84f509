import type { SignResult } from '#signs/engine/sign-result.ts';

export interface HexagramTally {
  /** Of the signs that began with it. */
  readonly count: number;
  /** Of all signs that show it, also those that turned into it; the newest first. */
  readonly signIds: readonly string[];
}

export interface TermTally {
  readonly count: number;
  /** Of the signs cast while it ran, the newest first. */
  readonly signIds: readonly string[];
}

/** How often each hexagram and each solar term was met. */
export interface ReadingTallies {
  /** By number, in ascending order. */
  readonly hexagrams: ReadonlyMap<number, HexagramTally>;
  /** By Chinese name. */
  readonly terms: ReadonlyMap<string, TermTally>;
}

type Counted = Pick<SignResult, 'id' | 'input' | 'calendar' | 'reading'>;

const newestFirst = (a: Counted, b: Counted): number =>
  b.input.instantMs - a.input.instantMs || (a.id < b.id ? -1 : 1);

function noted<Key>(lists: Map<Key, string[]>, key: Key, id: string): void {
  const list = lists.get(key);
  if (!list) lists.set(key, [id]);
  else if (list.at(-1) !== id) list.push(id);
}

export function readingTalliesOf(signs: readonly Counted[]): ReadingTallies {
  const once = [...new Map(signs.toReversed().map((sign) => [sign.id, sign])).values()];
  const counts = new Map<number, number>();
  const byHexagram = new Map<number, string[]>();
  const byTerm = new Map<string, string[]>();
  for (const { id, reading, calendar } of once.sort(newestFirst)) {
    const { number } = reading.primary;
    counts.set(number, (counts.get(number) ?? 0) + 1);
    noted(byHexagram, number, id);
    if (reading.changed) noted(byHexagram, reading.changed.number, id);
    noted(byTerm, calendar.solarTerm.current, id);
  }
  const hexagrams = [...byHexagram]
    .sort(([a], [b]) => a - b)
    .map(([number, signIds]) => [number, { count: counts.get(number) ?? 0, signIds }] as const);
  const terms = [...byTerm].map(
    ([name, signIds]) => [name, { count: signIds.length, signIds }] as const,
  );
  return { hexagrams: new Map(hexagrams), terms: new Map(terms) };
}
