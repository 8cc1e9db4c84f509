import type { DialScene } from './birth-dial-frame.ts';
import { lunarNameOf, type PlateWords } from './plate-letters.ts';
import type { LunarSpan } from './year-calendar.ts';

/** Where words and marks stand, in radii of the plate. */
export const markRadii = {
  solarName: 0.957,
  solarDay: 0.832,
  lunarDay: 0.727,
  lunarName: 0.594,
} as const;

/** What there is room for on the rings: it stays the same however they are turned. */
export interface PlateMarks {
  /** Days of any month. */
  readonly solarDays: ReadonlySet<number>;
  readonly lunarDays: ReadonlySet<number>;
  readonly solarNames: ReadonlySet<number>;
  readonly lunarNames: ReadonlySet<LunarSpan>;
}

/** Something written on a ring, so wide around its middle, which lies at a day. */
interface Mark<Name> {
  readonly name: Name;
  readonly day: number;
  readonly width: number;
}

const leastGap = 2.5;
/** Longer than half a month, or hardly to be seen. */
const shortestNamed = 6;
const fullMonth = 29;

export function plateMarks({ layout, calendar, spans }: DialScene, words: PlateWords): PlateMarks {
  const { radiusX, scale } = layout;
  /** The first ones stand there before those after them, and of a group all or none. */
  function withRoom<Name>(
    groups: readonly (readonly Mark<Name>[])[],
    radius: number,
    ringDays = calendar.days,
  ): ReadonlySet<Name> {
    const pixelsPerDay = (2 * Math.PI * radiusX * radius) / calendar.days;
    const touch = (a: Mark<Name>, b: Mark<Name>) => {
      const way = Math.abs(a.day - b.day) % ringDays;
      const pixels = Math.min(way, ringDays - way) * pixelsPerDay;
      return pixels < (a.width + b.width) / 2 + leastGap * scale;
    };
    const placed: Mark<Name>[] = [];
    for (const group of groups) {
      const others = [...placed, ...group];
      if (group.every((mark) => others.every((other) => other === mark || !touch(mark, other))))
        placed.push(...group);
    }
    return new Set(placed.map(({ name }) => name));
  }
  const wordAt = (word: string, day: number): Mark<number> => ({
    name: day,
    day,
    width: words.get(word).width,
  });
  const dotAt = (day: number): Mark<number> => ({ name: day, day, width: 5 * scale });
  const number = (day: number) => wordAt(`day${day}`, day);

  const lunarNames = spans
    .filter(({ first, length }) => first && length > shortestNamed)
    .map((span) => ({
      name: span,
      day: span.start + (span.length - span.length / span.days) / 2,
      width: words.get(lunarNameOf(span.first!)).width,
    }));
  const isFull = ({ name }: Mark<LunarSpan>) => name.length >= fullMonth;
  return {
    solarDays: withRoom(
      [[number(1)], [10, 20].map(number), [5, 15, 25].map(number)],
      markRadii.solarDay,
      28,
    ),
    lunarDays: withRoom(
      [[dotAt(1)], [dotAt(15)], [wordAt('tenth', 10), wordAt('twentieth', 20)]],
      markRadii.lunarDay,
      fullMonth,
    ),
    solarNames: withRoom(
      calendar.solarMonths.map(({ month, firstDay, days }) => [
        { ...wordAt(`solar${month}`, firstDay + (days - 1) / 2), name: month },
      ]),
      markRadii.solarName,
    ),
    // A month that the end of the year cuts makes room for the others.
    lunarNames: withRoom(
      [...lunarNames.filter(isFull), ...lunarNames.filter((name) => !isFull(name))].map((name) => [
        name,
      ]),
      markRadii.lunarName,
    ),
  };
}
