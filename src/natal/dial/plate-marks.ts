import type { DialScene } from './birth-dial-frame.ts';
import { lunarNameOf, type PlateWords } from './plate-letters.ts';
import { RingRoom } from './ring-room.ts';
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
  /** Months, 1 to 12. */
  readonly solarNames: ReadonlySet<number>;
  readonly lunarNames: ReadonlySet<LunarSpan>;
}

const shortestSolarMonth = 28;
const shortestLunarMonth = 29;
/** At a scale of 1. */
const gapOfDays = 2.5;
const gapOfNames = 6;
const shortestNamedSpan = 6;

export function plateMarks({ layout, calendar, spans }: DialScene, words: PlateWords): PlateMarks {
  const { radiusX, scale } = layout;
  const roomAt = <Name>(radius: number, gap: number, days = calendar.days) =>
    new RingRoom<Name>({
      days,
      pixelsPerDay: (2 * Math.PI * radiusX * radius) / calendar.days,
      gap: gap * scale,
    });
  const dayMark = (day: number, width: number) => ({ name: day, day, width });

  const solarDays = roomAt<number>(markRadii.solarDay, gapOfDays, shortestSolarMonth);
  for (const days of [[1], [10, 20], [5, 15, 25]])
    solarDays.place(...days.map((day) => dayMark(day, words.get(`day${day}`).width)));

  const lunarDays = roomAt<number>(markRadii.lunarDay, gapOfDays, shortestLunarMonth);
  lunarDays.place(dayMark(1, 5 * scale));
  lunarDays.place(dayMark(15, 5 * scale));
  lunarDays.place(dayMark(10, words.get('tenth').width), dayMark(20, words.get('twentieth').width));

  const solarNames = roomAt<number>(markRadii.solarName, gapOfNames);
  const solarMonths = calendar.solarMonths.map(({ month, firstDay, days }) => ({
    name: month,
    day: firstDay + (days - 1) / 2,
    width: words.get(`solar${month}`).width,
  }));
  if (!solarNames.place(...solarMonths))
    for (const month of solarMonths) if (month.name % 2 === 1) solarNames.place(month);

  return {
    solarDays: solarDays.names,
    lunarDays: lunarDays.names,
    solarNames: solarNames.names,
    lunarNames: namedSpans(spans, words, roomAt(markRadii.lunarName, gapOfNames)),
  };
}

/** A leap month comes first, and one that the end of the year cuts makes room for the others. */
function namedSpans(
  spans: readonly LunarSpan[],
  words: PlateWords,
  room: RingRoom<LunarSpan>,
): ReadonlySet<LunarSpan> {
  const months = spans.flatMap((span) => {
    const { start, length, days, first } = span;
    if (!first || length <= shortestNamedSpan) return [];
    const day = start + (length - length / days) / 2;
    const { month, isLeapMonth } = first;
    const label = lunarNameOf(first);
    const { width } = words.get(label);
    return [{ name: span, label, day, width, month, isLeapMonth }];
  });
  type Month = (typeof months)[number];
  const isWhole = ({ name }: Month) => name.length >= shortestLunarMonth;
  for (const month of months) if (isWhole(month) && month.isLeapMonth) room.place(month);
  const usual = months.filter(
    (month) => isWhole(month) && !month.isLeapMonth && room.hasRoomFor(month),
  );
  if (!room.place(...usual))
    for (const month of usual) if (month.month % 2 === 1) room.place(month);
  // Where the year's end meets its beginning, two pieces often have one name: the longer tells it.
  const pieces = months.filter((month) => !isWhole(month));
  const named = new Set<string>();
  for (const piece of pieces.sort((a, b) => b.name.length - a.name.length)) {
    if (!named.has(piece.label)) room.place(piece);
    named.add(piece.label);
  }
  return room.names;
}
