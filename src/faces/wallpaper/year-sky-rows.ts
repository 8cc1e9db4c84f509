import { clamp } from '#base/numbers.ts';
import { msPerDay, msPerMinute } from '#calendar/clock-reading.ts';
import { sunPositionAt } from '#calendar/sun.ts';
import { mixOklab, type RgbTriple } from '#ui/color/rgb-triple.ts';
import { skyAtHour } from '#ui/skin/sky-colors.ts';

export const yearSkyColumns = 720;
export const rowsPerDay = 3;

export interface YearSkyRows {
  /** Midnight at the beginning of the year. */
  readonly startMs: number;
  readonly latitude: number;
  readonly longitude: number;
  readonly firstRow: number;
  readonly endRow: number;
}

const lastColumn = yearSkyColumns - 1;
const coarse = 8;

/** Heights of the sun that look the same. */
function bandOf(altitude: number): number {
  if (altitude >= 0) return Math.floor(altitude / 10) * 10 + 5;
  if (altitude > -6) return -3;
  if (altitude > -12) return -9;
  return altitude > -18 ? -15 : -40;
}

/** The bands of a row, and where the sun is highest; it looks closely only where a band ends. */
function readRow(altitudeAt: (column: number) => number): {
  readonly bands: Int8Array;
  readonly noon: number;
} {
  const altitudes = new Float64Array(yearSkyColumns).fill(Number.NaN);
  const sample = (column: number): number => {
    if (Number.isNaN(altitudes[column]!)) altitudes[column] = altitudeAt(column);
    return altitudes[column]!;
  };
  const sampleBetween = (from: number, to: number) => {
    for (let column = from; column <= to; column++) sample(column);
  };
  let [lowest, highest] = [0, 0];
  for (let column = 0; column < lastColumn + coarse; column += coarse) {
    const at = Math.min(column, lastColumn);
    if (sample(at) < sample(lowest)) lowest = at;
    if (sample(at) > sample(highest)) highest = at;
  }
  for (const middle of [highest, lowest])
    sampleBetween(Math.max(0, middle - coarse), Math.min(lastColumn, middle + coarse));

  for (let from = 0; from < lastColumn; from += coarse) {
    const to = Math.min(from + coarse, lastColumn);
    if (bandOf(sample(from)) !== bandOf(sample(to))) sampleBetween(from, to);
  }
  const bands = new Int8Array(yearSkyColumns);
  let noon = 0;
  altitudes.forEach((altitude, column) => {
    const isSampled = !Number.isNaN(altitude);
    bands[column] = isSampled ? bandOf(altitude) : bands[column - 1]!;
    if (altitude > altitudes[noon]!) noon = column;
  });
  return { bands, noon };
}

/** The sky under a sun of that height, before noon or after it. */
function skyOfBand(band: number, isRising: boolean): RgbTriple {
  const share = band < 0 ? 0.35 : clamp(0.9 - band / 55, 0.12, 0.9);
  const hours = (Math.asin(clamp(band / 50, -1, 1)) * 12) / Math.PI;
  const { zenith, upper } = skyAtHour(isRising ? 6 + hours : 18 - hours);
  return mixOklab(zenith, upper, share);
}

/** So many columns to both sides of noon the morning turns into the evening. */
const turningColumns = 45;

/** The colours of a band from the morning through noon to the evening. */
function coloursOfBand(band: number): readonly RgbTriple[] {
  const [rising, setting] = [skyOfBand(band, true), skyOfBand(band, false)];
  return Array.from({ length: 2 * turningColumns + 1 }, (_, column) => {
    const share = column / (2 * turningColumns);
    const { red, green, blue } = mixOklab(rising, setting, share * share * (3 - 2 * share));
    return { red: Math.round(red), green: Math.round(green), blue: Math.round(blue) };
  });
}

/** Some rows of a year's sky: three for each day, from midnight to midnight. */
export function yearSkyStripPixels(rows: YearSkyRows): Uint8ClampedArray<ArrayBuffer> {
  const { startMs, latitude, longitude, firstRow, endRow } = rows;
  const pixels = new Uint8ClampedArray((endRow - firstRow) * yearSkyColumns * 4).fill(255);
  const colours = new Map<number, readonly RgbTriple[]>();
  let at = 0;
  for (let row = firstRow; row < endRow; row++) {
    // The same hours by the sun, seen later in the year from further west.
    const laterHours = (row % rowsPerDay) * 8;
    const rowMs = startMs + Math.floor(row / rowsPerDay) * msPerDay + laterHours * 60 * msPerMinute;
    const west = longitude - 15 * laterHours;
    const { bands, noon } = readRow(
      (column) => sunPositionAt(rowMs + (2 * column + 1) * msPerMinute, latitude, west).altitude,
    );
    bands.forEach((band, column) => {
      const known = colours.get(band) ?? coloursOfBand(band);
      colours.set(band, known);
      const place = clamp(column - noon, -turningColumns, turningColumns) + turningColumns;
      const { red, green, blue } = known[place]!;
      pixels[at] = red;
      pixels[at + 1] = green;
      pixels[at + 2] = blue;
      at += 4;
    });
  }
  return pixels;
}
