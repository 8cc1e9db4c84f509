import { clamp, floorMod, lerp } from '#base/numbers.ts';
import type { AmbientSky } from '#calendar/ambient-sky.ts';
import { cosDeg, radiansPerDegree, sinDeg } from '#calendar/angles.ts';
import type { Color } from '#ui/color/color.ts';
import { mixOklab, type RgbTriple, tripleOf, white, withOpacity } from '#ui/color/rgb-triple.ts';
import type { Skin, SkinType } from '#ui/skin/skins.ts';
import { moonlightTints, type SkyColors, skyAtHour, sunLightAt } from '#ui/skin/sky-colors.ts';
import type { Point } from './coin-stage.ts';

/** How a skin takes the light. */
export interface SkinLightPreset {
  readonly lightColour: Color;
  readonly gain: number;
  readonly rimGain: number;
  readonly shadowColour: Color;
  readonly shadowOpacity: number;
  readonly grain: number;
  readonly dark: boolean;
}

/** The light around the plate. Lengths are pixels at the plate's resting size. */
export interface CastLight {
  /** From the plate's centre towards the light, one long. */
  readonly direction: Point;
  readonly dark: boolean;
  readonly lit: boolean;
  readonly shaftColour: Color;
  readonly shaftStrength: number;
  readonly glowColour: Color;
  readonly glowStrength: number;
  readonly shadowColour: Color;
  readonly shadowOpacity: number;
  readonly shadowOffset: number;
  readonly shadowBlur: number;
  readonly shadowSpread: number;
  readonly contactFactor: number;
}

/** The light on the plate itself. */
export interface DialLight {
  /** In radians clockwise from the top. */
  readonly radians: number;
  /** How far the light moves the middle of the plate's own shading. */
  readonly centreOffset: number;
  readonly shading: number;
  /** Whether the plate is lit from one side at all. */
  readonly lit: boolean;
  /** On the letters. */
  readonly glint: number;
  readonly skyTint: Color | undefined;
  readonly sunColour: Color;
  readonly sunGlow: number;
  readonly shade: number;
  readonly sparkColour: Color;
  readonly spark: number;
  readonly rimColour: Color;
  readonly rim: number;
}

export interface SceneLighting {
  readonly background: Color;
  readonly castLight: CastLight;
  /** None where nothing is known of the sky: the plate has its plain look. */
  readonly dialLight: DialLight | undefined;
}

const preset = (
  lightColour: Color,
  [gain, rimGain]: readonly [number, number],
  [shadowColour, shadowOpacity]: readonly [Color, number],
  grain: number,
  dark = true,
): SkinLightPreset => ({
  lightColour,
  gain,
  rimGain,
  shadowColour,
  shadowOpacity,
  grain,
  dark,
});

const presets: Readonly<Record<SkinType, SkinLightPreset>> = {
  ink: preset(0xffffeec4, [1, 1], [0xff000000, 0.4], 0.05),
  paper: preset(0xffffffff, [0.6, 0], [0xff46341e, 0.24], 0.14, false),
  jade: preset(0xffe8f4e0, [0.7, 0.5], [0xff000000, 0.37], 0.06),
  cinnabar: preset(0xffffe4c0, [1.35, 1.2], [0xff000000, 0.4], 0.07),
  azure: preset(0xffe6f0ff, [1.1, 1], [0xff000000, 0.39], 0.05),
};

/** A skin that fades into another takes the light as the one it comes nearer to. */
export const skinLightPreset = ({ kind }: Skin): SkinLightPreset => presets[kind];

const skyHours = [
  [90, 12],
  [45, 12],
  [20, 10],
  [8, 8],
  [2, 6.5],
  [0, 6],
  [-6, 5],
  [-12, 4.4],
  [-18, 3.5],
  [-30, 2],
  [-90, 0],
] as const;

/** The hour of a morning on which the sun stands so high; skies are painted by the hour. */
function skyHourForAltitude(altitude: number): number {
  const next = skyHours.findIndex(([row]) => row < altitude);
  if (next === 0) return skyHours[0][1];
  const to = skyHours[next];
  if (!to) return skyHours.at(-1)![1];
  const from = skyHours[next - 1]!;
  return lerp(from[1], to[1], (from[0] - altitude) / (from[0] - to[0]));
}

/** The plain light of a scene that knows no sky. */
const defaultCastLight = (preset: SkinLightPreset): CastLight => ({
  direction: { x: -0.66, y: -0.75 },
  dark: preset.dark,
  lit: false,
  shaftColour: 0,
  shaftStrength: 0,
  glowColour: 0,
  glowStrength: 0,
  shadowColour: preset.shadowColour,
  shadowOpacity: preset.shadowOpacity * 0.8,
  shadowOffset: 14,
  shadowBlur: 32,
  shadowSpread: 14,
  contactFactor: 0.35,
});

interface Source {
  /** Degrees clockwise from the top of the plate, where south is. */
  readonly azimuth: number;
  readonly tint: RgbTriple;
  readonly intensity: number;
  /** From 0 by day to 1 in deep night. */
  readonly night: number;
  readonly moonUp: number;
  readonly moonLight: number;
}

const fromSouth = (azimuth: number): number => floorMod(azimuth - 180, 360);
const moonlessAzimuth = 320;

/** The sun, and the more the night deepens, the moon. */
function sourceIn(sky: AmbientSky, dark: boolean): Source {
  const sun = sunLightAt(sky.sunAltitude);
  const azimuth = fromSouth(sky.sunAzimuth);
  const night = clamp((-6 - sky.sunAltitude) / 12, 0, 1);
  const moonUp = clamp(sky.moonAltitude / 15, 0, 1);
  const moonLight = sky.moonIllumination / 20;
  const common = { night, moonUp, moonLight };
  if (night === 0) return { ...common, azimuth, tint: sun.color, intensity: sun.intensity };

  const target = moonUp > 0.05 ? fromSouth(sky.moonAzimuth) : moonlessAzimuth;
  const turn = floorMod(target - azimuth + 540, 360) - 180;
  return {
    ...common,
    azimuth: floorMod(azimuth + turn * night, 360),
    tint: mixOklab(sun.color, moonlightTints[dark ? 0 : 1], night),
    intensity: lerp(sun.intensity, moonLight * 0.3 * moonUp + 0.08, night),
  };
}

/** A sky as a skin takes it. */
interface Daylight extends Source {
  readonly preset: SkinLightPreset;
  readonly altitude: number;
  /** From 0 on the horizon and below it to 1 in the zenith. */
  readonly height: number;
  readonly colours: SkyColors;
  readonly lit: boolean;
}

function castLightOf(day: Daylight): CastLight {
  const { preset, altitude, height, colours, lit } = day;
  const { azimuth, tint, intensity, night, moonUp, moonLight } = day;
  const { dark } = preset;
  const deepNight = night > 0.99;
  const light = (tintShare: number, paperShare: number): Color => {
    const mixed = mixOklab(colours.upper, tint, tintShare);
    return withOpacity(dark ? mixed : mixOklab(mixed, white, paperShare), 1);
  };
  const bySun = clamp(altitude / 6, 0, 1) * (1 - night);
  const byMoon = night * 0.35 * (moonLight * 0.7 * moonUp + 0.3);
  return {
    direction: { x: sinDeg(azimuth), y: -cosDeg(azimuth) },
    dark,
    lit,
    shaftColour: light(0.6, 0.25),
    shaftStrength: (dark ? 0.24 : 0.18) * intensity * 0.8,
    glowColour: light(0.5, 0.2),
    glowStrength: (dark ? 0.3 : 0.22) * Math.max(intensity, night * moonUp * 0.5) * 0.8,
    shadowColour: preset.shadowColour,
    shadowOpacity: preset.shadowOpacity * (bySun + byMoon),
    shadowOffset: deepNight ? 12 : 30 - 20 * height,
    shadowBlur: deepNight ? 34 : 38 - 10 * height,
    shadowSpread: 18 - 6 * height,
    contactFactor: 0.35,
  };
}

function dialLightOf(day: Daylight): DialLight {
  const { preset, altitude, height, colours, lit, azimuth, tint, intensity, night } = day;
  const { dark } = preset;
  return {
    radians: azimuth * radiansPerDegree,
    centreOffset: 0.48 - 0.33 * height,
    shading: intensity * (dark ? preset.gain : 1),
    lit,
    glint: lit ? (dark ? 0.7 : 0.85) * intensity * Math.sqrt(0.8) : 0,
    skyTint: lit ? withOpacity(colours.zenith, 1) : undefined,
    sunColour: withOpacity(mixOklab(tint, tripleOf(preset.lightColour), 0.5), 1),
    sunGlow: (dark ? 0.12 : 0.1) * intensity * 0.8,
    shade: (dark ? 0.16 : 0.12) * intensity * (1 - night * 0.5) * 0.8,
    sparkColour: dark ? preset.lightColour : 0xffffffff,
    spark: preset.gain * (dark ? 0.16 : 0.5) * intensity * 0.8,
    rimColour: withOpacity(colours.upper, 1),
    rim: preset.rimGain * 0.22 * (clamp((altitude + 6) / 12, 0, 1) * 0.6 + 0.4) * 0.8,
  };
}

/** The light of a sky on a skin: low suns throw long, soft, warm light, high ones short, clear. */
export function sceneLightingFor(
  sky: AmbientSky | undefined,
  skin: Skin,
  { highContrast = false }: { readonly highContrast?: boolean } = {},
): SceneLighting {
  const preset = skinLightPreset(skin);
  if (!sky)
    return { background: skin.paper, castLight: defaultCastLight(preset), dialLight: undefined };

  const altitude = sky.sunAltitude;
  const hour = skyHourForAltitude(altitude);
  const colours = skyAtHour(sky.isAfternoon ? 24 - hour : hour);
  const day: Daylight = {
    ...sourceIn(sky, preset.dark),
    preset,
    altitude,
    height: sinDeg(clamp(altitude, 0, 90)),
    colours,
    lit: !highContrast,
  };
  const ground = mixOklab(tripleOf(skin.paper), colours.zenith, 0.12);
  return {
    background: highContrast ? skin.paper : withOpacity(ground, 1),
    castLight: castLightOf(day),
    dialLight: dialLightOf(day),
  };
}
