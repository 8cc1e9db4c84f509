/*
 * Writes a row of years around a fractional yearPlace, which sits in the middle of the strip, so
 * the row slides as that value changes. Years outside first and last are left out, and each one
 * fades with its distance from the middle.
 */
import { clamp } from '#base/numbers.ts';
import { yearGanzhi } from '#calendar/sexagenary.ts';
import { sharedGlyphLayout } from '#ui/text/glyph-cache.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { BirthDialFrame } from './birth-dial-frame.ts';
import type { BirthDialState } from './birth-dial-state.ts';
import type { YearLine } from './dial-layout.ts';
import { nearest } from './ring-math.ts';

/** The farther from the middle, the fainter. */
function opacityAt(distance: number): number {
  // The pieces meet without a jump: 1 up to 0.5, 0.62 at 1.5, and 0.3 from 2.5 on.
  if (distance < 0.5) return 1;
  if (distance < 1.5) return 1 - 0.38 * (distance - 0.5);
  return 0.62 - 0.32 * Math.min(distance - 1.5, 1);
}

/** The years beside each other, each over its sexagenary name. */
export function paintYearStrip(
  pen: Pen,
  { yearPlace, plate, opacity }: BirthDialFrame,
  { layout, years: { first, last }, isEngaged }: BirthDialState,
): void {
  const { years } = layout;
  const middle = years.left + years.width / 2;
  const { palette } = plate;
  // One year more than fits on each side, so that years slide in from beyond the edge: width 320
  // at 80 per year gives 3.
  const reach = Math.ceil(years.width / 2 / years.pixelsPerYear) + 1;
  const chosen = nearest(clamp(yearPlace, first, last));
  const from = Math.max(first, Math.floor(yearPlace) - reach);
  const to = Math.min(last, Math.ceil(yearPlace) + reach);
  for (let year = from; year <= to; year++) {
    const way = year - yearPlace;
    // When the strip is pulled half a year or more past its ends, no year is highlighted.
    const isChosen = isEngaged && year === chosen && Math.abs(way) < 0.5;
    const x = middle + way * years.pixelsPerYear;
    const write = (words: string, { size, middle: y }: YearLine, color: number) => {
      const layout = sharedGlyphLayout(words, color, size);
      layout.paint(pen, x - layout.width / 2, years.top + y - layout.height / 2);
    };
    pen.globalAlpha = clamp(opacityAt(Math.abs(way)) * opacity.years, 0, 1);
    const { highlight, text, textWashStrong } = palette;
    write(String(year), years.numeral, isChosen ? highlight : text);
    write(yearGanzhi(year), years.name, isChosen ? highlight : textWashStrong);
  }
  pen.globalAlpha = 1;
}
