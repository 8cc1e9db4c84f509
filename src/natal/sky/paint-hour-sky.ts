/*
 * Paints a whole sky for one hour, from back to front: air, stars, glow, moon, sun, clouds, land,
 * hours with their beam, and paper grain. The sun's height and place and the depth of night are
 * worked out once and handed on with the scene. The order matters, since the ground covers what
 * reaches below the horizon and its colour then decides the ink of the hours. Painters that change
 * the pen's transform, clip or opacity save and restore it, so that the next one isn't affected.
 */
import { clamp, floorMod } from '#base/numbers.ts';
import { branches } from '#calendar/sexagenary.ts';
import { type Color, cssColor } from '#ui/color/color.ts';
import {
  black,
  mixOklab,
  type RgbTriple,
  toOklab,
  white,
  withOpacity,
} from '#ui/color/rgb-triple.ts';
import { paintMoon } from '#ui/sky/moon.ts';
import { starSpecks } from '#ui/sky/star-specks.ts';
import { sharedGlyphLayout } from '#ui/text/glyph-cache.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { paperGrainIfMade } from '#ui/texture/fibre-grain.ts';
import {
  cachedImageShader,
  cachedLinearGradient,
  cachedRadialGradient,
} from '#ui/texture/shaders.ts';
import type { SkyScene } from '../dial/birth-dial-frame.ts';
import { skyHours, sunHeightAt, sunPlaceAt, xOfHour } from '../dial/sky-places.ts';
import { hillSilhouettes } from './hills.ts';
import { paintCloudWisps } from './paint-cloud-wisps.ts';

/** A scene with all that several of its parts need to know. */
interface Painted extends SkyScene {
  readonly width: number;
  readonly horizon: number;
  /** How high the sun stands: 1 at noon, 0 on the horizon. */
  readonly height: number;
  readonly sunAt: { readonly x: number; readonly y: number };
  /**
   * From 0 by day to 1 in full darkness.
   */
  readonly night: number;
}

/** The sky over a birth: an hour of the day from the stars down to the names of the double-hours. */
export function paintHourSky(pen: Pen, scene: SkyScene, pixelRatio = 3): void {
  const { box, hour, sun } = scene;
  const height = sunHeightAt(hour);
  // A sun given as a point overrides the place that belongs to the hour, though height and night
  // still follow the hour. Night is 0 from a height of about 0.05 upwards, 0.1 on the horizon and
  // 1 from about -0.41 downwards.
  const painted: Painted = {
    ...scene,
    width: box.width,
    horizon: box.horizon,
    height,
    sunAt: typeof sun === 'object' ? sun : sunPlaceAt(box, hour),
    night: clamp(0.1 - 2.2 * height, 0, 1),
  };
  paintAir(pen, painted);
  paintStars(pen, painted);
  paintGlow(pen, painted);
  paintMoon(pen, {
    x: box.moon.x,
    y: box.moon.y + scene.moon.sunk,
    radius: box.moon.radius,
    phase: scene.moon.phase,
    dark: scene.palette.dark,
    glow: painted.night,
    opacity: scene.moon.opacity * (0.75 * painted.night + 0.25),
    pixelRatio,
  });
  paintSun(pen, painted);
  paintCloudWisps(pen, painted);
  const ground = paintLand(pen, painted);
  paintHours(pen, painted, ground);
  paintGrain(pen, painted);
}

const down = (from: number, to: number, stops: readonly (readonly [number, Color])[]) =>
  cachedLinearGradient({ x: 0, y: from }, { x: 0, y: to }, stops);

function paintAir(pen: Pen, { colors, width, horizon, box }: Painted): void {
  pen.fillStyle = down(0, horizon, [
    [0, withOpacity(colors.zenith, 1)],
    [0.55, withOpacity(mixOklab(colors.zenith, colors.upper, 0.45), 1)],
    [1, withOpacity(colors.upper, 1)],
  ]);
  pen.fillRect(0, 0, width, box.height);
}

function paintStars(pen: Pen, scene: Painted): void {
  const { colors, width, horizon, hour, daylight, starTurnRadians, seconds, stars, palette } =
    scene;
  const { moon } = scene.box;
  // A moon that is barely visible hides no stars: no distance is less than a reach of 0.
  const moonReach = scene.moon.opacity > 0.1 ? moon.radius + 1 : 0;
  if (colors.stars <= 0.01) return;
  pen.save();
  pen.fillStyle = palette.dark ? '#f3ead2' : '#fffaf0';
  // Hours are counted from midnight, so that 23 becomes -1 and 1 stays 1, and the stars turn on
  // evenly through midnight. The jump between 12 and -12 falls at noon.
  const angle = (floorMod(hour + 12, 24) - 12) * 0.035 * daylight + starTurnRadians;
  const [cosine, sine] = [Math.cos(angle), Math.sin(angle)];
  // The stars turn around a point above the top edge, a fifth of the way across.
  const pivot = { x: 0.2 * width, y: -30 };
  starSpecks.forEach((star, place) => {
    // A star without an entry of its own counts as fully shown.
    const shown = stars?.[place] ?? 1;
    const across = star.x * width - pivot.x;
    const fallen = star.y * (horizon - 40) + 10 - pivot.y;
    const x = pivot.x + across * cosine - fallen * sine;
    const y = pivot.y + across * sine + fallen * cosine;
    const isHidden = y > horizon - 4 || Math.hypot(x - moon.x, y - moon.y) < moonReach;
    if (shown <= 0 || isHidden) return;
    const twinkle = Math.sin(seconds * star.twinkleRate + star.twinklePhase);
    // The twinkle swings this factor between 0.4 and 1, so it never puts a star out by itself.
    pen.globalAlpha = clamp(star.brightness * (0.3 * twinkle + 0.7) * colors.stars * shown, 0, 1);
    pen.fillRect(x, y, star.size, star.size);
  });
  pen.restore();
}

function paintGlow(pen: Pen, { colors, width, horizon, sunAt }: Painted): void {
  const { glow, horizon: warm } = colors;
  if (glow <= 0.01) return;
  const x = clamp(sunAt.x, -0.2 * width, 1.2 * width);
  pen.save();
  // Halving the height and then moving down by the horizon leaves the horizon where it is, as
  // (horizon + horizon) * 0.5 = horizon. The circle around it becomes an ellipse half as high as
  // it is wide.
  pen.scale(1, 0.5);
  pen.translate(0, horizon);
  // The reach stops growing at a width of 343.
  const reach = Math.min(0.75 * width, 257.25);
  const stops = [
    [0, withOpacity(warm, glow)],
    [0.35, withOpacity(warm, 0.45 * glow)],
    [1, withOpacity(warm, 0)],
  ] as const;
  pen.fillStyle = cachedRadialGradient({ x, y: horizon }, reach, stops, { focalRadius: 4 });
  pen.fillRect(-width, -2 * horizon, 3 * width, 3.2 * horizon);
  pen.restore();
  pen.fillStyle = down(horizon - 16, horizon, [
    [0, withOpacity(warm, 0)],
    [1, withOpacity(warm, 0.55 * glow)],
  ]);
  pen.fillRect(0, horizon - 16, width, 16);
}

function paintSun(pen: Pen, scene: Painted): void {
  const { sun, daylight, sunAt, box, height, colors, width, horizon } = scene;
  const radius = box.sunRadius;
  const isHeld = typeof sun === 'object';
  const isUp = horizon + 2 > sunAt.y - radius;
  // With a horizon of 200 and a radius of 10, a sun at its hour is last painted just above y =
  // 212. A held one is painted wherever it is.
  if (!sun || daylight <= 0.01 || !(isUp || isHeld)) return;
  const color = colors.glowColor;
  pen.save();
  // Cuts the disc and its halo off at the horizon, with room to spare on the other sides. A held
  // sun goes without this clip.
  if (!isHeld) {
    pen.beginPath();
    pen.rect(-50, -50, width + 100, horizon + 50);
    pen.clip();
  }
  // With full daylight the halo is strongest on the horizon, at 0.52, and falls to 0.32 at noon.
  const halo = ((1 - Math.abs(height)) * 0.2 + 0.32) * daylight;
  pen.fillStyle = cachedRadialGradient(
    sunAt,
    3.4 * radius,
    [
      [0, withOpacity(color, halo)],
      [1, withOpacity(color, 0)],
    ],
    { focalRadius: 0.6 * radius },
  );
  pen.fillRect(sunAt.x - 4 * radius, sunAt.y - 4 * radius, 8 * radius, 8 * radius);
  pen.fillStyle = cachedRadialGradient(
    sunAt,
    radius,
    [
      [0, withOpacity(mixOklab(color, white, 0.6), daylight)],
      [1, withOpacity(color, daylight)],
    ],
    { focus: { x: sunAt.x - 0.25 * radius, y: sunAt.y - 0.3 * radius }, focalRadius: 1 },
  );
  fillDot(pen, sunAt.x, sunAt.y, radius);
  pen.restore();
}

function fillDot(pen: Pen, x: number, y: number, radius: number): void {
  pen.beginPath();
  pen.arc(x, y, radius, 0, 2 * Math.PI);
  pen.fill();
}

/** Two rows of hills and the ground before them, whose colour it gives. */
function paintLand(pen: Pen, { colors, palette, width, horizon, box }: Painted): RgbTriple {
  const { zenith, upper } = colors;
  const { dark } = palette;
  const far = mixOklab(mixOklab(upper, zenith, 0.42), black, 0.12);
  const near = mixOklab(mixOklab(zenith, black, dark ? 0.38 : 0.2), upper, 0.18);
  const hills = hillSilhouettes(width, horizon);
  pen.fillStyle = cssColor(withOpacity(far, 0.9));
  pen.fill(hills.far);
  // This haze veils the foot of the far hills. It has to come before the near ones, which stand
  // clear in front of it.
  pen.fillStyle = down(horizon - 14, horizon, [
    [0, withOpacity(upper, 0)],
    [1, withOpacity(upper, 0.45)],
  ]);
  pen.fillRect(0, horizon - 14, width, 14);
  pen.fillStyle = cssColor(withOpacity(near, 1));
  pen.fill(hills.near);
  // Starts in the very colour of the near hills, so that no seam shows where they meet the ground.
  pen.fillStyle = down(horizon, box.height, [
    [0, withOpacity(near, 1)],
    [1, withOpacity(mixOklab(near, black, dark ? 0.35 : 0.12), 1)],
  ]);
  pen.fillRect(0, horizon, width, box.height - horizon);
  pen.fillStyle = cssColor(withOpacity(mixOklab(upper, white, 0.2), 0.35));
  pen.fillRect(0, horizon, width, 0.75);
  return near;
}

interface HourInk {
  readonly tick: Color;
  readonly branch: Color;
  readonly numeral: Color;
  readonly lit: Color;
  /**
   * Where it is undefined, the beam takes the colour of the sun's glow.
   */
  readonly beam: Color | undefined;
}

const onLightGround: HourInk = {
  tick: 0x6b2c2721,
  branch: 0x942c2721,
  numeral: 0x572c2721,
  lit: 0xff4a3212,
  beam: 0x522c2721,
};
const onDarkGround: HourInk = {
  tick: 0x61e9e4d8,
  branch: 0x8ce9e4d8,
  numeral: 0x4de9e4d8,
  lit: 0xfff0dfae,
  beam: undefined,
};

const narrowHour = 18;

/** The double-hours stand below the horizon in the order of the day, and light up one by one. */
function paintHours(pen: Pen, scene: Painted, ground: RgbTriple): void {
  const { box, horizon, hourLabels, branchGlows } = scene;
  // The first Oklab value is the lightness, so dark ink goes on light ground whatever the skin is.
  const ink = toOklab(ground)[0] > 0.62 ? onLightGround : onDarkGround;
  const row = horizon + box.labelOffset;
  // Gives 0 for places outside the day as well, since the loops below also ask for the neighbours
  // -1 and 12.
  const glowOf = (branch: number) => branchGlows[branch] ?? 0;
  const xOf = (branch: number) => xOfHour(box, skyHours.first + 2 * branch);
  const isNarrow = xOf(1) - xOf(0) < narrowHour;
  pen.save();
  for (let border = 0; border <= 12; border++) {
    // A border belongs to the hours on both sides. While the light passes between them, say at 0.4
    // and 0.6, their shared border stays fully lit.
    const lit = Math.min(1, glowOf(border - 1) + glowOf(border));
    const x = Math.floor(xOf(border) + 0.5) - 0.5;
    // A tick is 6 long without labels and 8 with them; fully lit, these become 9 and 12.
    const length = 6 + 2 * hourLabels + lit * (hourLabels + 3);
    pen.globalAlpha = 1;
    pen.fillStyle = cssColor(ink.tick);
    pen.fillRect(x, horizon + 1, 1, length);
    pen.globalAlpha = lit;
    pen.fillStyle = cssColor(ink.lit);
    if (lit > 0.01) pen.fillRect(x, horizon + 1, 1, length);
    // The rounded corners of the window leave no room at the ends.
    if (border % 12 === 0) continue;
    // Border 1 gives 25 % 24 = 1, border 6 gives 11 and border 11 gives 21.
    const numeral = { text: String((2 * border + 23) % 24), size: box.numeralSize };
    // The quiet ink fades out as the lit one fades in, so the two writings cross over in one
    // place.
    write(pen, numeral, xOf(border), row, ink.numeral, hourLabels * (1 - lit));
    write(pen, numeral, xOf(border), row, ink.lit, lit);
  }
  branches.forEach((text, branch) => {
    const name = { text, size: box.branchSize };
    const x = xOf(branch + 0.5);
    const lit = glowOf(branch);
    // The four corners of the day are always there.
    const shown = branch % 3 === 0 ? 1 : hourLabels;
    // In a narrow sky they make room for the numerals of an hour beside them.
    const crowded = isNarrow ? Math.max(glowOf(branch - 1), glowOf(branch + 1)) : 0;
    write(pen, name, x, row, ink.branch, shown * (1 - lit) * (1 - crowded));
    write(pen, name, x, row, ink.lit, lit);
  });
  pen.restore();
  paintBeam(pen, scene, ink);
}

/**
 * Centres the text on x and sets it on the baseline. It leaves the pen's opacity changed, so
 * callers need a save and restore around it.
 */
function write(
  pen: Pen,
  { text, size }: { readonly text: string; readonly size: number },
  x: number,
  baseline: number,
  color: Color,
  opacity: number,
): void {
  if (opacity <= 0.01) return;
  const layout = sharedGlyphLayout(text, color, size);
  pen.globalAlpha = Math.min(1, opacity);
  layout.paint(pen, x - layout.width / 2, baseline - layout.baseline);
}

/** Dots lead from the sun down to its hour. */
function paintBeam(pen: Pen, scene: Painted, ink: HourInk): void {
  const { beam, sun, daylight, height, isStill, sunAt, box, horizon, colors } = scene;
  if (beam.strength <= 0.01 || sun !== 'onItsWay' || daylight <= 0.01) return;
  pen.save();
  pen.globalAlpha = beam.strength;
  if (height > 0 && !isStill) {
    const from = sunAt.y + box.sunRadius + 2;
    const to = from + (horizon - from) * beam.length;
    pen.fillStyle = cssColor(ink.beam ?? withOpacity(colors.glowColor, 0.45));
    const x = Math.floor(sunAt.x + 0.5);
    // A dot every 4 units, the last one cut short at the end. From 100 to a horizon of 140, a beam
    // of length 0.5 ends at 120 and has dots at 100, 104, 108, 112 and 116.
    for (let y = from; y < to; y += 4) pen.fillRect(x, y, 1, Math.min(1, to - y));
  }
  // The dot on the horizon appears once the beam has come about two thirds of the way, or at once
  // where no dotted line is drawn.
  if (beam.length > 0.66 || isStill || height <= 0) {
    pen.fillStyle = cssColor(ink.lit);
    fillDot(pen, sunAt.x, horizon, 1.5);
  }
  pen.restore();
}

/** Light skins are of paper, and so is their sky. */
function paintGrain(pen: Pen, { palette, width, box }: Painted): void {
  const grain = palette.dark ? undefined : paperGrainIfMade();
  // The grain may not be made yet; the sky then goes without it.
  if (!grain) return;
  pen.save();
  pen.fillStyle = cachedImageShader(grain);
  pen.globalCompositeOperation = 'soft-light';
  pen.globalAlpha = 0.5;
  pen.fillRect(0, 0, width, box.height);
  // The second, faint pass must be laid on plainly, so the blending is set back first.
  pen.globalCompositeOperation = 'source-over';
  pen.globalAlpha = 0.1;
  pen.fillRect(0, 0, width, box.height);
  pen.restore();
}
