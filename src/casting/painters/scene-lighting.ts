import { clamp, floorMod, lerp } from '#base/numbers.ts';
import type { AmbientSky } from '#calendar/ambient-sky.ts';
import { cosDeg, radiansPerDegree, sinDeg } from '#calendar/angles.ts';
import type { Color } from '#ui/color/color.ts';
import { mixOklab, type RgbTriple, tripleOf, white, withOpacity } from '#ui/color/rgb-triple.ts';
import { type Skin, type SkinType, skinNamed } from '#ui/skin/skins.ts';
import { moonlightTints, skyAtHour, sunLightAt } from '#ui/skin/sky-colors.ts';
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
  readonly angle: number;
  /** How far the light moves the middle of the plate's own shading. */
  readonly centreOffset: number;
  readonly shading: number;
  readonly lit: boolean;
  /** On the letters. */
  readonly glint: number;
  readonly skyTint: Color | undefined;
  /** Whether highlight, shade, spark and rim are drawn at all. */
  readonly lightLayer: boolean;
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

type PresetRow = readonly [Color, number, number, Color, number, number, boolean];

const presetFrom = ([
  lightColour,
  gain,
  rimGain,
  shadowColour,
  shadowOpacity,
  grain,
  dark,
]: PresetRow): SkinLightPreset => ({
  lightColour,
  gain,
  rimGain,
  shadowColour,
  shadowOpacity,
  grain,
  dark,
});

const presets: Readonly<Record<SkinType, SkinLightPreset>> = {
  ink: presetFrom([0xffffeec4, 1, 1, 0xff000000, 0.4, 0.05, true]),
  paper: presetFrom([0xffffffff, 0.6, 0, 0xff46341e, 0.24, 0.14, false]),
  jade: presetFrom([0xffe8f4e0, 0.7, 0.5, 0xff000000, 0.37, 0.06, true]),
  cinnabar: presetFrom([0xffffe4c0, 1.35, 1.2, 0xff000000, 0.4, 0.07, true]),
  azure: presetFrom([0xffe6f0ff, 1.1, 1, 0xff000000, 0.39, 0.05, true]),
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
export function skyHourForAltitude(altitude: number): number {
  const next = skyHours.findIndex(([row]) => row < altitude);
  if (next === 0) return skyHours[0][1];
  const to = skyHours[next];
  if (!to) return skyHours.at(-1)![1];
  const from = skyHours[next - 1]!;
  return lerp(from[1], to[1], (from[0] - altitude) / (from[0] - to[0]));
}

/** The plain light of a scene that knows no sky. */
export const defaultCastLight = (preset: SkinLightPreset): CastLight => ({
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

export interface LightingOptions {
  /** The user's switch for the light of the real sky. */
  readonly enabled?: boolean;
  readonly highContrast?: boolean;
}

/** The light of a sky on a skin: low suns throw long, soft, warm light, high ones short, clear. */
export function sceneLightingFor(
  sky: AmbientSky | undefined,
  skin: Skin,
  { enabled = true, highContrast = false }: LightingOptions = {},
): SceneLighting {
  const preset = skinLightPreset(skin);
  if (!enabled || !sky)
    return { background: skin.paper, castLight: defaultCastLight(preset), dialLight: undefined };

  const { dark } = preset;
  const altitude = sky.sunAltitude;
  const { azimuth, tint, intensity, night, moonUp, moonLight } = sourceIn(sky, dark);
  const hour = skyHourForAltitude(altitude);
  const colours = skyAtHour(sky.isAfternoon ? 24 - hour : hour);
  const height = clamp(sinDeg(clamp(altitude, 0, 90)), 0, 1);
  const deepNight = night > 0.99;
  const lit = !highContrast;

  const cast = (tintShare: number, paperShare: number): Color => {
    const mixed = mixOklab(colours.upper, tint, tintShare);
    return withOpacity(dark ? mixed : mixOklab(mixed, white, paperShare), 1);
  };
  const castLight: CastLight = {
    direction: { x: sinDeg(azimuth), y: -cosDeg(azimuth) },
    dark,
    lit,
    shaftColour: cast(0.6, 0.25),
    shaftStrength: (dark ? 0.24 : 0.18) * intensity * 0.8,
    glowColour: cast(0.5, 0.2),
    glowStrength: (dark ? 0.3 : 0.22) * Math.max(intensity, night * moonUp * 0.5) * 0.8,
    shadowColour: preset.shadowColour,
    shadowOpacity:
      preset.shadowOpacity *
      (clamp(altitude / 6, 0, 1) * (1 - night) + night * 0.35 * (moonLight * 0.7 * moonUp + 0.3)),
    shadowOffset: deepNight ? 12 : 30 - 20 * height,
    shadowBlur: deepNight ? 34 : 38 - 10 * height,
    shadowSpread: 18 - 6 * height,
    contactFactor: 0.35,
  };

  const gain = dark ? preset.gain : 1;
  const dialLight: DialLight = {
    angle: azimuth * radiansPerDegree,
    centreOffset: 0.48 - 0.33 * height,
    shading: intensity * gain,
    lit,
    glint: lit ? (dark ? 0.7 : 0.85) * intensity * 0.8944271909999159 : 0,
    skyTint: lit ? withOpacity(colours.zenith, 1) : undefined,
    lightLayer: lit,
    sunColour: withOpacity(mixOklab(tint, tripleOf(preset.lightColour), 0.5), 1),
    sunGlow: (dark ? 0.12 : 0.1) * intensity * 0.8,
    shade: (dark ? 0.16 : 0.12) * intensity * (1 - night * 0.5) * 0.8,
    sparkColour: dark ? preset.lightColour : 0xffffffff,
    spark: preset.gain * (dark ? 0.16 : 0.5) * intensity * 0.8,
    rimColour: withOpacity(colours.upper, 1),
    rim: preset.rimGain * 0.22 * (clamp((altitude + 6) / 12, 0, 1) * 0.6 + 0.4) * 0.8,
  };

  return {
    background: highContrast
      ? skin.paper
      : withOpacity(mixOklab(tripleOf(skin.paper), colours.zenith, 0.12), 1),
    castLight,
    dialLight,
  };
}

/** What a skin looks like under no sky, for pictures that stand alone. */
export const plainLighting = (kind: SkinType): SceneLighting =>
  sceneLightingFor(undefined, skinNamed(kind));
