import { clamp, floorMod } from '#base/numbers.ts';
import { mixOklab, toOklab, tripleOf } from '#ui/color/rgb-triple.ts';
import { blendedSky, skyAtHour, skyNearHour } from '#ui/skin/sky-colors.ts';
import { starSpecks } from '#ui/sky/star-specks.ts';
import type { BirthDialFrame, DialScene, SkyScene } from './birth-dial-frame.ts';
import type { BirthDialState } from './birth-dial-state.ts';
import { captionLines } from './caption-lines.ts';

/** Everything that the painters and views need to know of the dial as it stands. */
export function buildFrame(dial: BirthDialState): BirthDialFrame {
  const { shown, look, gesture, pin } = dial;
  const sky = skyScene(dial);
  const { zenith, upper } = sky.colors;
  const back = 1 - 0.4 * shown.press;
  return {
    atMs: dial.nowMs,
    sky,
    plate: plateScene(dial, sky),
    background: mixOklab(tripleOf(look.palette.background), zenith, 0.15),
    glowColor: upper,
    glow: glowOf(toOklab(upper)[0], look.palette.dark),
    captions: captionLines(dial, dial.hasDate ? 1 - pin.value : 1),
    year: dial.year,
    yearPlace: dial.yearRing.value,
    opacity: {
      captions: 1 - 0.15 * shown.press,
      years: gesture?.target === 'year' ? 1 : back,
      controls: back,
    },
  };
}

const glowOf = (lightness: number, dark: boolean): number =>
  dark ? clamp((lightness - 0.25) * 0.5, 0.02, 0.24) : clamp((lightness - 0.3) * 0.35, 0, 0.16);

function skyScene(dial: BirthDialState): SkyScene {
  const { look, layout, hourRing, shown, pulledSun, fallingSun } = dial;
  const { palette, isStill } = look;
  const hour = hourRing.value;
  const daylight = shown.daylight * (pulledSun ? daylightAround(pulledSun.y, layout.sky) : 1);
  const hasSun = dial.hour !== undefined || hourRing.phase === 'drag';
  return {
    box: layout.sky,
    palette,
    colors: blendedSky(isStill ? skyNearHour(hour) : skyAtHour(hour), {
      daylight,
      nightStars: dial.starLevel,
      light: !palette.dark,
    }),
    hour,
    daylight,
    isStill,
    seconds: dial.nowMs / 1000,
    moon: {
      phase: moonPhaseOf(dial),
      opacity: shown.dateSlowly,
      sunk: (1 - shown.dateSlowly) * 6 * layout.plate.scale,
    },
    sun: pulledSun ?? fallingSun ?? (hasSun ? 'onItsWay' : undefined),
    hourLabels: shown.hourLabels,
    branchGlows: [...dial.branchGlows],
    beam: { length: shown.beam, strength: shown.beamStrength },
    starTurn: dial.starTurn,
    stars: sweptStars(dial),
  };
}

/** It darkens while the sun is pulled below the horizon. */
function daylightAround(
  sunY: number,
  { horizon, height }: BirthDialState['layout']['sky'],
): number {
  const from = horizon - 40;
  return 1 - 0.7 * clamp((sunY - from) / (height + 40 - from), 0, 1);
}

/** New on the first day of a lunar month, full in its middle. */
function moonPhaseOf({ inner, drift, days, calendar, look }: BirthDialState): number {
  const place = floorMod(inner.value + drift, days);
  const day = look.isStill ? Math.round(place) : Math.floor(place + 1e-6);
  const date = calendar.lunarDates[day % days];
  if (!date) return 0.5;
  return floorMod((date.day - 1 + Math.max(0, place - day)) / 29.5, 1);
}

const starGroups = 8;
const groupDelayMs = 36;
const groupFadeMs = 160;
const sweepDelayMs = 80;
export const starSweepMs = sweepDelayMs + (starGroups - 1) * groupDelayMs + groupFadeMs;

/** The bright stars come first. */
const groupOfStar = (() => {
  const ranked = [...starSpecks].sort((a, b) => b.brightness - a.brightness);
  return starSpecks.map((star) =>
    Math.floor((ranked.indexOf(star) * starGroups) / starSpecks.length),
  );
})();

function sweptStars({ starSweep, nowMs, look }: BirthDialState): readonly number[] | undefined {
  if (starSweep === undefined || look.isStill) return undefined;
  if (starSweep === 'awaited') return groupOfStar.map(() => 0);
  const ageMs = nowMs - starSweep - sweepDelayMs;
  if (ageMs >= starSweepMs - sweepDelayMs) return undefined;
  return groupOfStar.map(
    (group) => 1 - (1 - clamp((ageMs - groupDelayMs * group) / groupFadeMs, 0, 1)) ** 3,
  );
}

function plateScene(
  dial: BirthDialState,
  { colors, hour, daylight, sun, moon }: SkyScene,
): DialScene {
  const { outer, inner, drift, days, shown, pin, hasDate, look, layout } = dial;
  const pulled = hasDate ? 1 - pin.value : 1;
  const readingLevel = hasDate
    ? shown.date * pulled * (1 - 0.04 * shown.pinPress)
    : Math.max(shown.date, nudgePulse(dial));
  return {
    layout: layout.plate,
    edges: { left: 0, right: layout.width },
    palette: look.palette,
    skyTone: colors.zenith,
    sunTint: colors.upper,
    calendar: dial.calendar,
    spans: dial.spans,
    solarRotation: floorMod(outer.value + drift, days),
    lunarRotation: floorMod(inner.value + drift, days),
    moonFlag: hasDate,
    readingLevel,
    emphasis: shown.date * pulled,
    sun: {
      angle: ((hour - 6) * Math.PI) / 12,
      visibility: sun === 'onItsWay' ? daylight : 0,
    },
    moonAmount: shown.dateSlowly * pulled,
    moonPhase: moon.phase,
  };
}

export const nudgeMs = 700;

/** The reading line stirs when a plate without a date is tapped. */
function nudgePulse({ nudgedAtMs, nowMs }: BirthDialState): number {
  if (nudgedAtMs === undefined) return 0;
  const ageMs = nowMs - nudgedAtMs;
  if (ageMs > nudgeMs) return 0;
  return 0.4 * (ageMs < 160 ? ageMs / 160 : Math.max(0, 1 - (ageMs - 160) / 240));
}
