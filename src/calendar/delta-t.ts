import { j2000 } from './julian-day.ts';

/** Seconds by which the even time of the planets was ahead of the clocks, at the start of 2005 on. */
const measured = [
  64.69, 64.85, 65.15, 65.46, 65.78, 66.07, 66.33, 66.6, 66.91, 67.28, 67.64, 68.1, 68.59, 68.97,
  69.22, 69.36, 69.36, 69.29, 69.2, 69.18, 69.14, 69.11, 69.3,
];

/** Before the given year, the polynomial in years since `from`, lowest power first. */
const polynomials = [
  {
    before: 1900,
    from: 1860,
    terms: [7.62, 0.5737, -0.251754, 0.01680668, -0.0004473624, 1 / 233174],
  },
  { before: 1920, from: 1900, terms: [-2.79, 1.494119, -0.0598939, 0.0061966, -0.000197] },
  { before: 1941, from: 1920, terms: [21.2, 0.84493, -0.0761, 0.0020936] },
  { before: 1961, from: 1950, terms: [29.07, 0.407, -1 / 233, 1 / 2547] },
  { before: 1986, from: 1975, terms: [45.45, 1.067, -1 / 260, -1 / 718] },
  {
    before: 2005,
    from: 2000,
    terms: [63.86, 0.3345, -0.060374, 0.0017275, 0.000651814, 0.00002373599],
  },
];

function longTermParabola(year: number): number {
  const centuries = (year - 1820) / 100;
  return -20 + 32 * centuries * centuries;
}

const in2100 = longTermParabola(2100) - 0.5628 * 50;

/** ΔT, terrestrial minus universal time, for a decimal year. */
export function deltaTSeconds(year: number): number {
  if (year >= 2005 && year < 2027) {
    const index = Math.floor(year) - 2005;
    const start = measured[index]!;
    return start + (measured[index + 1]! - start) * (year - Math.floor(year));
  }
  if (year >= 2027 && year < 2100) {
    return 69.3 + (in2100 - 69.3) * ((year - 2027) / 73) ** 2;
  }
  if (year >= 2100 && year < 2150) return longTermParabola(year) - 0.5628 * (2150 - year);
  const era = year >= 1860 ? polynomials.find(({ before }) => year < before) : undefined;
  if (!era) return longTermParabola(year);
  return era.terms.reduceRight((sum, term) => sum * (year - era.from) + term, 0);
}

export function decimalYearOf(julianDay: number): number {
  return (julianDay - j2000) / 365.25 + 2000;
}

/** The Julian day on the even time scale that the series of Sun and Moon are written for. */
export function terrestrialJd(julianDay: number): number {
  return julianDay + deltaTSeconds(decimalYearOf(julianDay)) / 86400;
}
