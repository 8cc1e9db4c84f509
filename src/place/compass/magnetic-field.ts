import { ArgumentError } from '#base/argument-error.ts';
import { clamp } from '#base/numbers.ts';
import { cosDeg, degreesPerRadian, radiansPerDegree, sinDeg } from '#calendar/angles.ts';
import model from './wmm2025.data.json' with { type: 'json' };

/** How far a compass can be trusted: not at all near a magnetic pole, little around it. */
export type MagneticZone = 'disabled' | 'warning' | 'normal';

export interface GeomagResult {
  /** From true north to where a compass points, positive eastward. */
  readonly declinationDegrees: number;
  /** The part of the field that turns a compass, in nanotesla. */
  readonly horizontalNt: number;
  readonly zone: MagneticZone;
}

const degree = 12;
const epochYear = 2025;
const lastYear = 2030;

/** WGS 84, and the sphere that the model refers to. */
const equatorKm = 6378.137;
const eccentricitySquared = 0.0066943799901413165;
const referenceKm = 6371.2;

/** Coefficients of degree n and order m stand in one row: n = 0, then 1, then 2, ... */
const at = (n: number, m: number): number => (n * (n + 1)) / 2 + m;

/** Turns Gauss's functions of each degree and order into Schmidt's. */
const schmidtFactors = (() => {
  const factors = [1];
  for (let n = 1; n <= degree; n++) {
    factors[at(n, 0)] = (factors[at(n - 1, 0)]! * (2 * n - 1)) / n;
    for (let m = 1; m <= n; m++) {
      const share = ((m === 1 ? 2 : 1) * (n - m + 1)) / (n + m);
      factors[at(n, m)] = factors[at(n, m - 1)]! * Math.sqrt(share);
    }
  }
  return factors;
})();

/** Schmidt's functions of a latitude, and their slopes northward. */
function legendre(latitudeSine: number) {
  const x = latitudeSine;
  const w = Math.sqrt(clamp((1 - x) * (1 + x), 0, 1));
  const values = [1];
  const slopes = [0];
  for (let n = 1; n <= degree; n++) {
    for (let m = 0; m <= n; m++) {
      const before = at(n - 1, m === n ? m - 1 : m);
      const value = values[before]!;
      const slope = slopes[before]!;
      if (m === n) {
        values.push(w * value);
        slopes.push(w * slope + x * value);
      } else {
        const k = m < n - 1 ? ((n - 1) ** 2 - m * m) / ((2 * n - 1) * (2 * n - 3)) : 0;
        values.push(x * value - k * values[at(n - 2, m)]!);
        slopes.push(x * slope - w * value - k * slopes[at(n - 2, m)]!);
      }
    }
  }
  return {
    values: values.map((value, i) => value * schmidtFactors[i]!),
    slopes: slopes.map((slope, i) => -slope * schmidtFactors[i]!),
  };
}

export function magneticZoneOf(horizontalNt: number): MagneticZone {
  if (!(horizontalNt >= 2000)) return 'disabled';
  return horizontalNt < 6000 ? 'warning' : 'normal';
}

/** The field after the World Magnetic Model 2025, at a height above the ellipsoid. */
export function wmm2025Field(
  latitude: number,
  longitude: number,
  decimalYear: number,
  heightKm = 0,
): GeomagResult {
  if ([latitude, longitude, decimalYear].some(Number.isNaN)) {
    throw new ArgumentError('Coordinate or year parameter cannot be NaN');
  }
  if (decimalYear < epochYear || decimalYear > lastYear) {
    const year = Number.isInteger(decimalYear) ? decimalYear.toFixed(1) : String(decimalYear);
    throw new RangeError(`WMM2025 模型有效期为 2025.0–2030.0，当前年份 ${year} 超出范围`);
  }

  // From the ellipsoid, on which places are given, to the sphere.
  const sine = sinDeg(latitude);
  const curvatureKm = equatorKm / Math.sqrt(1 - eccentricitySquared * sine * sine);
  const axisKm = (curvatureKm + heightKm) * cosDeg(latitude);
  const planeKm = (curvatureKm * (1 - eccentricitySquared) + heightKm) * sine;
  const radiusKm = Math.hypot(axisKm, planeKm);
  const sphereSine = planeKm / radiusKm;
  const sphereLatitude = Math.asin(clamp(sphereSine, -1, 1));
  const sphereCosine = Math.cos(sphereLatitude);
  const { values, slopes } = legendre(sphereSine);

  const years = decimalYear - epochYear;
  const isPole = Math.abs(sphereCosine) <= 1e-10;
  let north = 0;
  let east = 0;
  let down = 0;
  for (let n = 1; n <= degree; n++) {
    const reach = (referenceKm / radiusKm) ** (n + 2);
    for (let m = 0; m <= n; m++) {
      const i = at(n, m);
      const g = model.g[i]! + years * model.gPerYear[i]!;
      const h = model.h[i]! + years * model.hPerYear[i]!;
      const cosine = cosDeg(m * longitude);
      const sineOfOrder = sinDeg(m * longitude);
      const along = g * cosine + h * sineOfOrder;
      const across = g * sineOfOrder - h * cosine;
      north -= reach * along * slopes[i]!;
      down -= reach * (n + 1) * along * values[i]!;
      if (!isPole) east += (reach * m * across * values[i]!) / sphereCosine;
      // At a pole both value and cosine vanish; what they come to is the slope toward the pole.
      else if (m === 1) east -= reach * across * slopes[i]! * Math.sign(sphereSine);
    }
  }

  const tilt = sphereLatitude - latitude * radiansPerDegree;
  const trueNorth = north * Math.cos(tilt) - down * Math.sin(tilt);
  const horizontalNt = Math.hypot(trueNorth, east);
  return {
    declinationDegrees: Math.atan2(east, trueNorth) * degreesPerRadian,
    horizontalNt,
    zone: magneticZoneOf(horizontalNt),
  };
}
