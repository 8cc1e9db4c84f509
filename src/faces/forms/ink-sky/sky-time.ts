/*
 * Turns a day's rises and sets into what the sky shows at a given minute. skyMinutesOf first
 * reduces the day's instants to minutes, on which the rest is worked out. From there two paths
 * part: skyTimeAt bends the minute onto the sky's own clock, the time by which skyTonesAt mixes
 * its colours, while sunPoint and moonPoint take the plain minute and place their body on an arc.
 * No state is kept between calls.
 */
import { clamp, floorMod, lerp, shareBetween } from '#base/numbers.ts';
import type { HorizonStatus, SkyDay } from '#calendar/sky-day.ts';
import type { RgbTriple } from './sky-tones.ts';

/** Rises and sets of one day, in minutes since its midnight. */
export interface SkyMinutes {
  readonly sunStatus: HorizonStatus;
  readonly sunrise: number | undefined;
  readonly sunset: number | undefined;
  readonly dawn: number | undefined;
  readonly dusk: number | undefined;
  readonly moonStatus: HorizonStatus;
  readonly moonrise: number | undefined;
  readonly moonset: number | undefined;
  readonly lastMoonset: number | undefined;
}

export function skyMinutesOf(day: SkyDay, startMs: number): SkyMinutes {
  // Counts the time elapsed since startMs and keeps fractions. An empty list gives undefined,
  // which the code below reads as no such event.
  const minuteOf = (instantMs: number | undefined) =>
    instantMs === undefined ? undefined : (instantMs - startMs) / 60_000;
  return {
    sunStatus: day.sunStatus,
    sunrise: minuteOf(day.sunrises[0]),
    sunset: minuteOf(day.sunsets[0]),
    dawn: minuteOf(day.civilDawns[0]),
    dusk: minuteOf(day.civilDusks[0]),
    moonStatus: day.moonStatus,
    moonrise: minuteOf(day.moonrises[0]),
    moonset: minuteOf(day.moonsets[0]),
    lastMoonset: minuteOf(day.moonsets.at(-1)),
  };
}

/** A clock on which the sun always rises at 6:00 and sets at 18:00. */
export function skyTimeAt(minute: number, sky: SkyMinutes | undefined): number {
  const { sunrise, sunset } = sky ?? {};
  const isPolar = sky?.sunStatus === 'always_up' || sky?.sunStatus === 'always_down';
  if (!sky || isPolar || sunrise === undefined || sunset === undefined || sunrise >= sunset)
    return minute;
  // Dawn is held at least 10 minutes before sunrise, and dusk 10 after sunset, so that twilight
  // keeps some length. A missing one is put an hour away.
  const dawn = sky.dawn === undefined ? sunrise - 60 : Math.min(sky.dawn, sunrise - 10);
  const dusk = sky.dusk === undefined ? sunset + 60 : Math.max(sky.dusk, sunset + 10);
  // Pairs of real minute and sky minute. The day's own times are repeated a day earlier and later,
  // so that the hours around midnight also lie between two anchors. With dawn at 270 and sunrise
  // at 300, minute 285 becomes 330.
  const anchors = [
    [dawn - 1440, -1140],
    [sunrise - 1440, -1080],
    [sunset - 1440, -360],
    [dusk - 1440, -300],
    [dawn, 300],
    [sunrise, 360],
    [sunset, 1080],
    [dusk, 1140],
    [dawn + 1440, 1740],
  ] as const;
  const next = anchors.findIndex(
    ([at], place) => place > 0 && anchors[place - 1]![0] <= minute && minute <= at,
  );
  if (next < 0) return minute;
  const [from, to] = [anchors[next - 1]!, anchors[next]!];
  // Two anchors on the same minute would otherwise divide by zero.
  return to[0] === from[0] ? from[1] : lerp(from[1], to[1], (minute - from[0]) / (to[0] - from[0]));
}

export interface SkyTones {
  readonly top: RgbTriple;
  readonly horizon: RgbTriple;
  readonly glow: RgbTriple;
  readonly glowStrength: number;
  readonly stars: number;
  readonly mist: number;
}

type Row = readonly [
  top: number,
  horizon: number,
  glow: number,
  strength: number,
  stars: number,
  mist: number,
];

/** For every other hour of the sky's own time. */
const rows: readonly Row[] = [
  [0x080c1c, 0x141c38, 0x3c4682, 0.15, 1, 0.12],
  [0x090d1e, 0x18203c, 0x3c4682, 0.1, 0.95, 0.14],
  [0x10182e, 0x303e5a, 0x7882aa, 0.25, 0.65, 0.3],
  [0x3e5676, 0xeeb28c, 0xffbe82, 0.7, 0.1, 0.5],
  [0x7098ba, 0xead8ba, 0xffe2aa, 0.28, 0, 0.36],
  [0x6298c6, 0xd0e2e8, 0xfff4d2, 0.15, 0, 0.18],
  [0x5494ca, 0xc6e0ee, 0xfffae6, 0.12, 0, 0.1],
  [0x6298c6, 0xe4e0d0, 0xfff0c8, 0.18, 0, 0.14],
  [0x6282ae, 0xf2d09a, 0xffc878, 0.4, 0, 0.22],
  [0x303664, 0xe47a56, 0xff8250, 0.72, 0.22, 0.4],
  [0x161c3e, 0x464268, 0x786496, 0.3, 0.8, 0.34],
  [0x0a0e22, 0x1c2442, 0x46508c, 0.14, 1, 0.2],
];

/**
 * Unpacks a colour one byte at a time: 0x3e5676 gives [62, 86, 118].
 */
const tripleFrom = (color: number): RgbTriple => [color >> 16, (color >> 8) & 255, color & 255];

export function skyTonesAt(skyTime: number): SkyTones {
  // Sky time can fall below 0 or pass 1440, as the outer anchors do, so it is brought back into
  // one day before a row is chosen.
  const minute = floorMod(skyTime, 1440);
  const row = Math.floor(minute / 120) % 12;
  // At 1140 the row is 9 and the share 0.5, so the glow strength is half way from 0.72 to 0.3, or
  // 0.51.
  const share = (minute - 120 * row) / 120;
  // The last row blends into the first, so the colours don't jump at midnight.
  const [from, to] = [rows[row]!, rows[(row + 1) % 12]!];
  // Channels are mixed one by one, since mixing the packed numbers would spill one channel into
  // the next.
  const between = (place: 0 | 1 | 2): RgbTriple => {
    const [a, b] = [tripleFrom(from[place]), tripleFrom(to[place])];
    return [lerp(a[0], b[0], share), lerp(a[1], b[1], share), lerp(a[2], b[2], share)];
  };
  return {
    ...{ top: between(0), horizon: between(1), glow: between(2) },
    glowStrength: lerp(from[3], to[3], share),
    stars: lerp(from[4], to[4], share),
    mist: lerp(from[5], to[5], share),
  };
}

export interface ArcPoint {
  readonly x: number;
  readonly y: number;
}

function onArc(share: number, foot: number, height: number): ArcPoint {
  // Shares outside 0 to 1 do come in from moonShare; clamping holds the point at a foot of the arc
  // instead of below it.
  const t = clamp(share, 0, 1);
  return { x: 110 + 458 * t, y: foot - height * Math.sin(Math.PI * t) };
}

/** How much of the day's light has passed. */
export function daylightShare(minute: number, sky: SkyMinutes | undefined): number {
  if (sky?.sunStatus === 'always_up') return minute / 1440;
  const { sunrise, sunset } = sky ?? {};
  // The share is 0 after sunset as well as before sunrise, so it doesn't tell evening from
  // morning.
  const isDay =
    sunrise !== undefined &&
    sunset !== undefined &&
    sunrise < sunset &&
    sunrise <= minute &&
    minute <= sunset;
  return isDay ? shareBetween(sunrise, sunset, minute) : 0;
}

/** Where the sun stands over the hills, if it is up. */
export function sunPoint(minute: number, sky: SkyMinutes | undefined): ArcPoint | undefined {
  if (!sky) return undefined;
  if (sky.sunStatus === 'always_up') return onArc(minute / 1440, 280, 170);
  const share = sunShare(minute, sky);
  return share === undefined ? undefined : onArc(share, 300, 190);
}

function sunShare(minute: number, { sunStatus, sunrise, sunset }: SkyMinutes): number | undefined {
  // The sun rises and stays up, so midnight is made the top of the arc: with sunrise at 240,
  // minute 1440 gives 1200 / 2400 = 0.5. The `|| 1` avoids dividing by zero when sunrise is at
  // 1440.
  if (sunStatus === 'rise_only' && sunrise !== undefined)
    return minute < sunrise ? undefined : (minute - sunrise) / (2 * (1440 - sunrise) || 1);
  // The mirror case: the day starts at the top of the arc, 0.5, and reaches 1 at sunset.
  if (sunStatus === 'set_only' && sunset !== undefined)
    return minute > sunset ? undefined : (minute + sunset) / (2 * sunset || 1);
  if (sunrise === undefined || sunset === undefined) return undefined;
  if (sunrise < sunset)
    return minute < sunrise || minute > sunset
      ? undefined
      : (minute - sunrise) / (sunset - sunrise);
  // The sun sets after midnight and rises again later, so its time up runs across midnight. With
  // sunset at 30 and sunrise at 120 the span is 1350, and minutes 0 and 1440 both give 1320 /
  // 1350.
  const span = sunset - sunrise + 1440;
  if (minute <= sunset) return (minute - sunrise + 1440) / span;
  return minute < sunrise ? undefined : (minute - sunrise) / span;
}

export function moonPoint(minute: number, sky: SkyMinutes | undefined): ArcPoint | undefined {
  if (!sky) return undefined;
  if (sky.moonStatus === 'always_up') return onArc(minute / 1440, 280, 150);
  const share = moonShare(minute, sky);
  return share === undefined ? undefined : onArc(share, 300, 170);
}

function moonShare(minute: number, sky: SkyMinutes): number | undefined {
  const { moonStatus, moonrise, moonset, lastMoonset } = sky;
  // With only one end known, the moon is taken to be up for 720 minutes. With moonset at 900,
  // minute 100 gives a share below 0, which onArc holds at the left foot.
  if (moonStatus === 'set_only' && moonset !== undefined)
    return minute > moonset ? undefined : (minute - (moonset - 720)) / 720;
  if (moonStatus === 'rise_only' && moonrise !== undefined)
    return minute < moonrise ? undefined : (minute - moonrise) / 720;
  if (moonrise === undefined || moonset === undefined) return undefined;
  if (moonset < moonrise) {
    // The length is pieced together from this day's set and rise, and kept between 300 and 1200
    // minutes. With moonrise at 1080 and moonset at 420 it is 780, and minute 0 gives 360 / 780.
    const span = clamp(moonset - moonrise + 1440, 300, 1200);
    if (minute <= moonset) return (minute - (moonset - span)) / span;
    return minute < moonrise ? undefined : (minute - moonrise) / span;
  }
  const end = lastMoonset ?? moonset;
  return minute < moonrise || minute > end ? undefined : (minute - moonrise) / (end - moonrise);
}
