/*
 * Works out the colours of the sky for an hour and the light of the sun for an altitude, both by
 * easing between the stops of a fixed table. Colours are mixed in Oklab and strengths linearly,
 * with the same eased share, so that they change together. The hour runs in a circle, whereas the
 * altitude has two ends at which the light stays constant. A sky found by hour can then be passed
 * to blendedSky, which mixes it with a fixed night sky by a share of daylight.
 */
import { floorMod, lerp } from '#base/numbers.ts';
import { mixOklab, parseHexColor, type RgbTriple } from '../color/rgb-triple.ts';

export interface SkyColors {
  readonly zenith: RgbTriple;
  readonly upper: RgbTriple;
  readonly horizon: RgbTriple;
  readonly glowColor: RgbTriple;
  readonly glow: number;
  readonly stars: number;
}

export interface SkyKeyframe extends SkyColors {
  readonly hour: number;
}

/**
 * The columns are the hour, the colours of zenith, upper sky, horizon and glow, then the strengths
 * of glow and stars.
 */
type SkyRow = readonly [number, string, string, string, string, number, number];

// biome-ignore format: a table reads by its columns
const skyRows: readonly SkyRow[] = [
  [0,  '#07070a', '#0d0e18', '#0d0e18', '#f0a070', 0,    1],
  [2,  '#090a12', '#10121e', '#10121e', '#f0a070', 0,    0.95],
  [4,  '#0f1324', '#1a2238', '#2a3550', '#f0a070', 0.7,  0.75],
  [5,  '#18203d', '#4f4a66', '#a8685a', '#f0c090', 0.5,  0.4],
  [6,  '#2a3550', '#c98a5a', '#e7a070', '#f0dfae', 0.6,  0.1],
  [8,  '#8fb0c9', '#e9c9a0', '#f6dcb2', '#fff3d6', 0.3,  0],
  [10, '#a9c4d8', '#f3e6cf', '#fff1d8', '#fff8e8', 0.18, 0],
  [12, '#b9d0e0', '#fbf3e4', '#ffffff', '#ffffff', 0.14, 0],
  [14, '#b0c6d6', '#f4e3c6', '#fff0d8', '#fff6e0', 0.18, 0],
  [16, '#9fb3c4', '#e8c08a', '#f2b878', '#ffe6b0', 0.38, 0],
  [17, '#4d6590', '#e2a576', '#ec8e56', '#ffcf96', 0.62, 0],
  [18, '#1f3560', '#6d86b4', '#d97a4e', '#f0956a', 0.9,  0.08],
  [19, '#18264a', '#45588a', '#a5605a', '#e08060', 0.5,  0.3],
  [20, '#141a33', '#2a3558', '#5a4a6a', '#e08060', 0.35, 0.6],
  [22, '#0a0c18', '#121530', '#121530', '#f0a070', 0,    0.9],
];

/**
 * Parsed once on loading, so a malformed colour throws at import and not while a sky is drawn. The
 * hours must rise and start at 0 for the search in skyAtHour, and each even hour must have a row
 * for skyNearHour.
 */
const skyKeyframes: readonly SkyKeyframe[] = skyRows.map(
  ([hour, zenith, upper, horizon, glowColor, glow, stars]) => ({
    hour,
    zenith: parseHexColor(zenith),
    upper: parseHexColor(upper),
    horizon: parseHexColor(horizon),
    glowColor: parseHexColor(glowColor),
    glow,
    stars,
  }),
);

const nightSkyColours: SkyColors = {
  zenith: parseHexColor('#1b2030'),
  upper: parseHexColor('#3a4258'),
  horizon: parseHexColor('#3a4258'),
  glowColor: parseHexColor('#ffffff'),
  glow: 0,
  stars: 0,
};

/**
 * The same colour as 'paper' in the paper skin.
 */
const paperSkyTint = parseHexColor('#f3ece0');

/**
 * Flat at both ends, so the change has no kink where one pair of stops hands over to the next. A
 * share of 0.25 becomes 0.0625 * 2.5 = 0.156, and 0.5 stays 0.5.
 */
const eased = (share: number): number => share * share * (3 - 2 * share);

/** The sky at any hour of the day, without a seam at midnight. */
export function skyAtHour(hour: number): SkyColors {
  const wanted = floorMod(hour, 24);
  // Always finds a frame, as the first one stands at hour 0 and the wrapped hour is never below
  // it.
  const place = skyKeyframes.findLastIndex((frame) => frame.hour <= wanted);
  const from = skyKeyframes[place]!;
  const to = skyKeyframes[(place + 1) % skyKeyframes.length]!;
  // After 22 the next frame is hour 0, and the wrapped difference is 2 and not -22. At hour 23 the
  // share is therefore 0.5, and the stars stand at 0.95.
  const span = floorMod(to.hour - from.hour, 24) || 24;
  const share = eased((wanted - from.hour) / span);
  return {
    zenith: mixOklab(from.zenith, to.zenith, share),
    upper: mixOklab(from.upper, to.upper, share),
    horizon: mixOklab(from.horizon, to.horizon, share),
    glowColor: mixOklab(from.glowColor, to.glowColor, share),
    glow: lerp(from.glow, to.glow, share),
    stars: lerp(from.stars, to.stars, share),
  };
}

/** The keyframe of the nearest even hour, for pictures that need few different skies. */
export function skyNearHour(hour: number): SkyColors {
  // Rounds to the nearest even hour, with odd hours going up: 4.9 gives 4 and 5 gives 6. 23.5
  // rounds to 24, which the last remainder turns into 0. The frames at 5, 17 and 19 are never
  // chosen.
  const even = (Math.floor(floorMod(hour, 24) / 2 + 0.5) * 2) % 24;
  return skyKeyframes.find((frame) => frame.hour === even)!;
}

/** A sky that daylight has reached by a share; the night's own stars fill the rest. */
export function blendedSky(
  sky: SkyColors,
  { daylight, nightStars, light }: { daylight: number; nightStars: number; light: boolean },
): SkyColors {
  // On a light ground each colour moves three tenths of the way to the paper tint, after daylight
  // has been mixed in.
  const onPaper = (color: RgbTriple) => (light ? mixOklab(color, paperSkyTint, 0.3) : color);
  const lit = (role: 'zenith' | 'upper' | 'horizon') =>
    onPaper(mixOklab(nightSkyColours[role], sky[role], daylight));
  // With daylight 0.25, a sky with 0.4 stars and 0.8 night stars give 0.1 + 0.6 = 0.7. The glow
  // colour isn't mixed with the night, because the glow itself fades to nothing there.
  return {
    zenith: lit('zenith'),
    upper: lit('upper'),
    horizon: lit('horizon'),
    glowColor: onPaper(sky.glowColor),
    glow: sky.glow * daylight,
    stars: sky.stars * daylight + nightStars * (1 - daylight),
  };
}

export interface SunLight {
  readonly color: RgbTriple;
  readonly intensity: number;
}

interface SunStop extends SunLight {
  readonly altitudeDegrees: number;
}

const sunStop = (altitudeDegrees: number, color: string, intensity: number): SunStop => ({
  altitudeDegrees,
  color: parseHexColor(color),
  intensity,
});

/**
 * The altitudes must fall from row to row, since sunLightAt takes the first stop below the sun as
 * the lower neighbour.
 */
const sunAltitudeRamp: readonly SunStop[] = [
  sunStop(90, '#fff6e6', 1),
  sunStop(45, '#fff4dc', 1),
  sunStop(20, '#ffe6b8', 1),
  sunStop(8, '#ffd08c', 0.95),
  sunStop(2, '#ffb070', 0.84),
  sunStop(0, '#f2905a', 0.7),
  sunStop(-3, '#c9846a', 0.52),
  sunStop(-6, '#8a86a8', 0.38),
  sunStop(-10, '#5a6a9a', 0.24),
  sunStop(-18, '#3a4a78', 0.14),
];

/** The light of a sun that stands so high, or so far below the horizon. */
export function sunLightAt(altitudeDegrees: number): SunLight {
  // The comparison is strict, so a sun exactly on a stop gets that stop as its upper neighbour and
  // a share of 0. At 1 degree the neighbours are 2 and 0.
  const next = sunAltitudeRamp.findIndex((stop) => stop.altitudeDegrees < altitudeDegrees);
  // Only a sun above 90 degrees has the first stop below it, and there is no upper neighbour to
  // mix with.
  if (next === 0) return sunAltitudeRamp[0]!;
  // At -18 degrees or lower the search gives -1, which reads as undefined, and the last stop
  // holds.
  const to = sunAltitudeRamp[next];
  if (!to) return sunAltitudeRamp.at(-1)!;
  const from = sunAltitudeRamp[next - 1]!;
  const share = eased(
    (from.altitudeDegrees - altitudeDegrees) / (from.altitudeDegrees - to.altitudeDegrees),
  );
  return {
    color: mixOklab(from.color, to.color, share),
    intensity: lerp(from.intensity, to.intensity, share),
  };
}

export const moonlightTints = [parseHexColor('#c9d6e8'), parseHexColor('#dfe4ec')] as const;
