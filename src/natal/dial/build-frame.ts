/*
 * Turns the state of the dial into one picture for the painters and views. The sky comes first,
 * because the plate takes its colours, hour, daylight, sun and moon phase from it, and the
 * background and glow use its colours too. Times are taken from `dial.nowMs`, so the picture shows
 * the dial as it was last moved on.
 */
import { clamp, floorMod, shareBetween } from '#base/numbers.ts';
import { mixOklab, toOklab, tripleOf } from '#ui/color/rgb-triple.ts';
import { blendedSky, skyAtHour, skyNearHour } from '#ui/skin/sky-colors.ts';
import type { BirthDialFrame, DialScene, SkyScene } from './birth-dial-frame.ts';
import type { BirthDialState } from './birth-dial-state.ts';
import { captionLines } from './caption-lines.ts';

/** Everything that the painters and views need to know of the dial as it stands. */
export function buildFrame(dial: BirthDialState): BirthDialFrame {
  const { levels, look, gesture, pinPull } = dial;
  const sky = skyScene(dial);
  const { zenith, upper } = sky.colors;
  // At a full press this is 0.6. The years keep their full opacity while they are what is being
  // turned.
  const back = 1 - 0.4 * levels.press;
  return {
    atMs: dial.nowMs,
    sky,
    plate: plateScene(dial, sky),
    background: mixOklab(tripleOf(look.palette.background), zenith, 0.15),
    glowColor: upper,
    glow: glowOf(toOklab(upper)[0], look.palette.dark),
    captions: captionLines(dial, dial.hasDate ? 1 - pinPull : 1),
    year: dial.year,
    yearPlace: dial.years.place,
    opacity: {
      captions: 1 - 0.15 * levels.press,
      years: gesture?.target === 'year' ? 1 : back,
      controls: back,
    },
  };
}

/**
 * Lightness is that of OKLab. At 0.65 a dark skin gives 0.4 * 0.5 = 0.2 and a light one 0.35 *
 * 0.35, about 0.12. A dark skin keeps at least 0.02, while on a light one the glow is gone at 0.3
 * and below.
 */
const glowOf = (lightness: number, dark: boolean): number =>
  dark ? clamp((lightness - 0.25) * 0.5, 0.02, 0.24) : clamp((lightness - 0.3) * 0.35, 0, 0.16);

function skyScene(dial: BirthDialState): SkyScene {
  const { look, layout, levels, nowMs } = dial;
  const { place: hour, pulled, falling, isDragged } = dial.sun;
  const { palette, isStill } = look;
  const daylight = levels.daylight * (pulled ? daylightAround(pulled.y, layout.sky) : 1);
  // A sun under the finger counts even before an hour is chosen. A pulled or falling place goes
  // before the sun's own way.
  const hasSun = dial.hour !== undefined || isDragged;
  return {
    box: layout.sky,
    palette,
    colors: blendedSky(isStill ? skyNearHour(hour) : skyAtHour(hour), {
      daylight,
      nightStars: dial.stars.level,
      light: !palette.dark,
    }),
    hour,
    daylight,
    isStill,
    seconds: nowMs / 1000,
    moon: {
      phase: moonPhaseOf(dial),
      opacity: levels.dateSlowly,
      sunk: (1 - levels.dateSlowly) * 6 * layout.plate.scale,
    },
    sun: pulled ?? falling ?? (hasSun ? 'onItsWay' : undefined),
    hourLabels: levels.hourLabels,
    branchGlows: levels.branchGlows,
    beam: { length: levels.beam, strength: levels.beamStrength },
    starTurnRadians: dial.drift.starTurnRadians,
    stars: isStill ? undefined : dial.stars.sweptAt(nowMs),
  };
}

/** It darkens while the sun is pulled below the horizon. */
function daylightAround(
  sunY: number,
  { horizon, height }: BirthDialState['layout']['sky'],
): number {
  // Full daylight 40 above the horizon, down to 0.3 at 40 below the lower edge of the sky.
  return 1 - 0.7 * shareBetween(horizon - 40, height + 40, sunY);
}

/** New on the first day of a lunar month, full in its middle. */
function moonPhaseOf({ wheels, days, calendar, look }: BirthDialState): number {
  const place = wheels.placeOf('inner');
  // The tiny addition keeps a place like 41.9999999 from counting as day 41. Either way of
  // rounding can give a day past the last one, so the lookup wraps it.
  const day = look.isStill ? Math.round(place) : Math.floor(place + 1e-6);
  const date = calendar.lunarDates[day % days];
  if (!date) return 0.5;
  // The first day begins at 0; halfway through the 15th it is 14.5 / 29.5, about 0.49. Late on a
  // 30th day the quotient passes 1 and wraps to just above 0. A place rounded up lies before its
  // day, hence the floor of 0.
  return floorMod((date.day - 1 + Math.max(0, place - day)) / 29.5, 1);
}

function plateScene(
  dial: BirthDialState,
  { colors, hour, daylight, sun, moon }: SkyScene,
): DialScene {
  const { wheels, levels, hasDate, look, layout } = dial;
  const pulled = hasDate ? 1 - dial.pinPull : 1;
  // Without a date the greater of two levels wins, so a date just cleared can still fade out while
  // a drift pulse may light the line.
  const readingLevel = hasDate
    ? levels.date * pulled * (1 - 0.04 * levels.pinPress)
    : Math.max(levels.date, dial.drift.pulseAt(dial.nowMs));
  // The sun's angle is 0 at 6:00, a quarter turn at noon and a half turn at 18:00. While it is
  // held or falls, it casts no light on the plate.
  return {
    layout: layout.plate,
    edges: { left: 0, right: layout.width },
    palette: look.palette,
    skyTone: colors.zenith,
    sunTint: colors.upper,
    calendar: dial.calendar,
    spans: dial.months.spans,
    solarRotation: wheels.placeOf('outer'),
    lunarRotation: wheels.placeOf('inner'),
    moonFlag: hasDate,
    readingLevel,
    emphasis: levels.date * pulled,
    sun: {
      radians: ((hour - 6) * Math.PI) / 12,
      visibility: sun === 'onItsWay' ? daylight : 0,
    },
    moonAmount: levels.dateSlowly * pulled,
    moonPhase: moon.phase,
  };
}
