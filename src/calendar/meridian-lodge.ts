/*
 * Finds which of the 28 mansion stars crossed an observer's meridian last. Each star's place of
 * 2000 is moved by its own motion and then precessed to the date; the sidereal angle at the
 * observer's longitude minus its right ascension tells how long ago it crossed, and the smallest
 * such angle wins. Instants outside the UTC years 1900 to 2100 throw. The one piece of shared
 * state is a cache of a single day's star places, which meridianLodgeAt doesn't use.
 */
import { ArgumentError } from '#base/argument-error.ts';
import { floorMod } from '#base/numbers.ts';
import { degreesPerRadian, radiansPerDegree, wrapDegrees } from './angles.ts';
import { msPerDay } from './clock-reading.ts';
import { deltaTSeconds } from './delta-t.ts';
import { lodgeStars } from './lodge-stars.ts';

export interface StarPosition {
  readonly declination: number;
  readonly rightAscension: number;
}

/** The lunar mansion on the meridian, and how far the sky has turned there. */
export interface MeridianLodge {
  /**
   * Position in lodgeStars, from 0 for 角.
   */
  readonly index: number;
  /**
   * Local, in degrees: the right ascension that is on the meridian now.
   */
  readonly siderealAngle: number;
}

const firstInstantMs = -2208988800000;
const j2000Ms = 946728000000;
/**
 * The start of 2101 in UTC, itself excluded.
 */
const endInstantMs = 4133980800000;

/** Days since noon of 2000-01-01; only for the years whose star places are good. */
function daysSinceJ2000Utc(instantMs: number): number {
  // Written as a negation so that NaN is refused too.
  if (!(instantMs >= firstInstantMs && instantMs < endInstantMs)) {
    throw new ArgumentError('xiu meridian supports UTC years 1900–2100', { value: instantMs });
  }
  return (instantMs - j2000Ms) / msPerDay;
}

const radiansPerMilliarcsecond = 4.84813681109536e-9;
const radiansPerArcsecond = radiansPerDegree / 3600;

/** Where the star of a mansion stands in the sky of the date, moved and precessed since 2000. */
export function lodgeStarPosition(index: number, instantMs: number): StarPosition {
  const star = lodgeStars[index];
  if (!star) throw new ArgumentError('no such mansion', { name: 'lodgeIndex', value: index });
  const days = daysSinceJ2000Utc(instantMs);
  // Julian centuries since 2000. Precession runs on uniform time, so delta T is added to the UTC
  // days; it is looked up by the decimal year.
  const t = (days + deltaTSeconds(days / 365.25 + 2000) / 86400) / 36525;
  const years = 100 * t;

  const ra = star.rightAscension * radiansPerDegree;
  const dec = star.declination * radiansPerDegree;
  const east = star.motionEast * radiansPerMilliarcsecond;
  const north = star.motionNorth * radiansPerMilliarcsecond;
  // A unit vector plus a straight step along the sky. The eastward motion isn't divided by the
  // cosine of the declination, because it is already measured along the sky. The sum is no longer
  // of length 1, but the arctangents below don't depend on length.
  const x =
    Math.cos(dec) * Math.cos(ra) +
    years * (-east * Math.sin(ra) - north * Math.sin(dec) * Math.cos(ra));
  const y =
    Math.cos(dec) * Math.sin(ra) +
    years * (east * Math.cos(ra) - north * Math.sin(dec) * Math.sin(ra));
  const z = Math.sin(dec) + years * north * Math.cos(dec);
  const movedRa = Math.atan2(y, x);
  const movedDec = Math.atan2(z, Math.hypot(x, y));

  // The three precession angles, polynomials in arcseconds that start from 2000. The star's own
  // motion must therefore be applied first, in the frame of 2000.
  const zeta = (2306.2181 + (0.30188 + 0.017998 * t) * t) * t * radiansPerArcsecond;
  const turn = (2306.2181 + (1.09468 + 0.018203 * t) * t) * t * radiansPerArcsecond;
  const theta = (2004.3109 - (0.42665 + 0.041833 * t) * t) * t * radiansPerArcsecond;
  const a = Math.cos(movedDec) * Math.sin(movedRa + zeta);
  const b =
    Math.cos(theta) * Math.cos(movedDec) * Math.cos(movedRa + zeta) -
    Math.sin(theta) * Math.sin(movedDec);
  const c =
    Math.sin(theta) * Math.cos(movedDec) * Math.cos(movedRa + zeta) +
    Math.cos(theta) * Math.sin(movedDec);
  return {
    declination: Math.atan2(c, Math.hypot(a, b)) * degreesPerRadian,
    rightAscension: wrapDegrees((Math.atan2(a, b) + turn) * degreesPerRadian),
  };
}

/**
 * Holds the places for the first instant asked about on that UTC day; another day replaces them.
 */
let lastDay: { readonly day: number; readonly positions: readonly StarPosition[] } | undefined;

/** All 28 stars. Within a day they hardly move, so one day's places are kept. */
export function lodgeStarPositionsFor(instantMs: number): readonly StarPosition[] {
  const day = Math.floor(instantMs / msPerDay);
  if (lastDay?.day !== day) {
    lastDay = { day, positions: lodgeStars.map((_, i) => lodgeStarPosition(i, instantMs)) };
  }
  return lastDay.positions;
}

/** The mean sidereal angle at Greenwich. */
function localSiderealBaseDeg(instantMs: number): number {
  // No delta T here: the sidereal angle follows the Earth's rotation, which UT tracks.
  const days = daysSinceJ2000Utc(instantMs);
  const t = days / 36525;
  // Seconds of sidereal time. Days turn at noon, so at midnight the last term adds 43200, which
  // makes the constant 24110.54841.
  const seconds =
    -19089.45159 +
    8640184.812866 * t +
    0.093104 * t * t -
    0.0000062 * t * t * t +
    86400 * floorMod(days, 1);
  // 86400 seconds make 360 degrees, so 240 make one.
  return wrapDegrees(seconds / 240);
}

/** The mansion whose star crossed the meridian last. */
export function meridianLodgeAt(
  instantMs: number,
  latitude: number,
  longitude: number,
): MeridianLodge {
  // Stars cross at the same moment for all latitudes on one meridian, so latitude is checked but
  // doesn't enter the angle.
  if (!(Math.abs(latitude) <= 90)) {
    throw new ArgumentError('expected −90…90°', { name: 'latitudeDeg', value: latitude });
  }
  if (!(Math.abs(longitude) <= 180)) {
    throw new ArgumentError('expected −180…180°', { name: 'longitudeDeg', value: longitude });
  }
  const siderealAngle = wrapDegrees(localSiderealBaseDeg(instantMs) + longitude);
  const ascensions = lodgeStars.map((_, i) => lodgeStarPosition(i, instantMs).rightAscension);
  checkOrder(ascensions);
  const hourAngles = ascensions.map((ascension) => {
    const angle = wrapDegrees(siderealAngle - ascension);
    // Rounding can put a star that is just on the meridian at 359.999… degrees, which would make
    // it the last choice instead of the first.
    return angle >= 360 - 1e-12 ? 0 : angle;
  });
  // With the places of 2000 and an angle of 90, 参 is 4.8 degrees past, 觜 6.2 and 井 354.3, so the
  // index is 20.
  return { index: hourAngles.indexOf(Math.min(...hourAngles)), siderealAngle };
}

/**
 * Ensures that the stars still go round the sky once in list order. A swapped pair gives a gap
 * just under 360, and a second turn makes the total 720.
 */
function checkOrder(ascensions: readonly number[]): void {
  const gaps = ascensions.map((ascension, i) =>
    wrapDegrees(ascensions[(i + 1) % ascensions.length]! - ascension),
  );
  const total = gaps.reduce((sum, gap) => sum + gap, 0);
  if (gaps.some((gap) => gap <= 0 || gap >= 180) || Math.abs(total - 360) > 1e-8) {
    throw new Error('determinative RA ordering is invalid for this epoch');
  }
}
