/*
 * Paints the whole sky scene anew at each call, from back to front on an area of 678 by 466. The
 * scene fixes colours, sun and moon, and the seconds enter through sines alone, so the same
 * seconds give the same picture and motion needs no stored state. The order of the steps is what
 * hides things: ridges cover a low sun, and the lake lies over the feet of the ridges.
 */
import type { Pen } from '#ui/text/text-layout.ts';
import { grain, ridges, stars } from './scenery.ts';
import type { ArcPoint, SkyTones } from './sky-time.ts';
import type { RgbTriple, SkyInk } from './sky-tones.ts';

export interface InkSky {
  readonly ink: SkyInk;
  readonly tones: SkyTones;
  /** On a clock on which the sun rises at 6:00. */
  readonly skyTime: number;
  /**
   * Undefined when it is not to be drawn; the glow and the reflection then fall back on something
   * else.
   */
  readonly sun: ArcPoint | undefined;
  readonly moon: ArcPoint | undefined;
  readonly daylight: number;
}

const [width, height] = [678, 466];

function fillDisc(pen: Pen, { x, y }: ArcPoint, radius: number, color: string | CanvasGradient) {
  pen.beginPath();
  pen.arc(x, y, radius, 0, 2 * Math.PI);
  pen.fillStyle = color;
  pen.fill();
}

/**
 * Makes the gradient and paints nothing; the caller fills with it.
 */
function glow(pen: Pen, { x, y }: ArcPoint, radius: number, [from, to]: readonly [string, string]) {
  const light = pen.createRadialGradient(x, y, 0, x, y, radius);
  light.addColorStop(0, from);
  light.addColorStop(1, to);
  return light;
}

/** The sky of the hour over hills and a lake. Seconds move what drifts and twinkles. */
export function paintInkSky(pen: Pen, sky: InkSky, seconds: number): void {
  const { ink, tones, sun, moon } = sky;
  const [top, horizon] = [ink.toned(tones.top), ink.toned(tones.horizon)];
  // The blend ends at 330, and below that the horizon colour simply continues.
  const ground = pen.createLinearGradient(0, 0, 0, 330);
  ground.addColorStop(0, ink.css(top));
  ground.addColorStop(1, ink.css(horizon));
  pen.fillStyle = ground;
  pen.fillRect(0, 0, width, height);
  paintStars(pen, sky, seconds);
  paintGlow(pen, sky);
  if (sun) fillDisc(pen, sun, 17, ink.css(ink.toned([255, 236, 196]), 0.95));
  if (moon) {
    const halo: RgbTriple = [220, 228, 250];
    fillDisc(pen, moon, 54, glow(pen, moon, 54, [ink.css(halo, 0.34), ink.css(halo, 0)]));
    fillDisc(pen, moon, 13, ink.css([236, 238, 226], 0.96));
    // A disc in the colour of the upper sky, set 6 to the right, dims most of the moon and leaves
    // a bright edge at the left.
    fillDisc(pen, { x: moon.x + 6, y: moon.y - 1 }, 11.2, ink.css(top, 0.55));
  }
  paintRidges(pen, sky, horizon, seconds);

  const lake = pen.createLinearGradient(0, 402, 0, height);
  lake.addColorStop(0, ink.css(horizon, 0));
  lake.addColorStop(1, ink.css(top, 0.55));
  pen.fillStyle = lake;
  pen.fillRect(0, 402, width, height - 402);
  paintReflection(pen, sky, seconds);
  // Birds need a sun and a daylight share strictly between the two limits, so they are missing at
  // the very edges of the day.
  if (sun && sky.daylight > 0.04 && sky.daylight < 0.96) paintBirds(pen, ink, seconds);
  pen.fillStyle = ink.isDark ? 'rgb(255 255 255 / 0.0196)' : 'rgb(70 50 20 / 0.0314)';
  // The grain comes last, so that it lies over the whole picture.
  for (const { x, y, length } of grain) pen.fillRect(x, y, 1, length);
}

function paintStars(pen: Pen, { ink, tones }: InkSky, seconds: number): void {
  if (tones.stars <= 0.02) return;
  // Night red is asked first, because its own colour must win even if that ink counts as dark.
  const color = ink.isNightRed ? '255 130 110' : ink.isDark ? '236 238 250' : '60 60 80';
  for (const star of stars) {
    // Swings between 0.6 and 1. The star's x shifts the phase, so that the stars don't all twinkle
    // together.
    const twinkle = 0.8 + 0.2 * Math.sin(1.4 * seconds + star.x);
    const opacity = star.brightness * tones.stars * twinkle * (ink.isDark ? 1 : 0.5);
    fillDisc(pen, star, star.radius, `rgb(${color} / ${opacity})`);
  }
}

/** Around the sun; without one, where it has gone or will come. */
function paintGlow(pen: Pen, { ink, tones, sun, skyTime }: InkSky): void {
  const strength = tones.glowStrength;
  const aside = skyTime < 720 ? 170 : 520;
  // Without a sun a weak glow sits in the middle. A stronger one goes left before 720 and right
  // after it: at skyTime 1100 and strength 0.5 it is centred at 520 with opacity 0.375.
  const centre = sun ?? { x: strength <= 0.3 ? 339 : aside, y: 300 };
  const color = ink.toned(tones.glow);
  pen.fillStyle = glow(pen, centre, 260, [
    ink.css(color, strength * (sun ? 1 : 0.75)),
    ink.css(color, 0),
  ]);
  pen.fillRect(0, 0, width, height);
}

const inkOf = ({ isDark }: SkyInk): RgbTriple => (isDark ? [8, 10, 14] : [40, 38, 36]);

function paintRidges(pen: Pen, { ink, tones }: InkSky, horizon: RgbTriple, seconds: number): void {
  const towards = inkOf(ink);
  ridges.forEach(({ heights, base, blend, opacity, mist, shift, factor }, number) => {
    // The share moves each channel from the horizon towards the ink. On a light skin, blend 0.5
    // gives 0.4, so a horizon channel of 200 with ink 40 becomes 136.
    const share = blend * (ink.isDark ? 0.9 : 0.8);
    const mixed = (channel: 0 | 1 | 2) =>
      horizon[channel] + (towards[channel] - horizon[channel]) * share;
    pen.beginPath();
    pen.moveTo(0, height);
    for (let x = 0; x <= 676; x += 4) {
      const sample = Math.floor(((x + shift) / width) * (heights.length - 1));
      // The cap is for x + shift beyond the width, which would read past the last height.
      const rise = heights[Math.min(sample, heights.length - 1)]!;
      pen.lineTo(x, base - rise * factor * (0.9 + 0.1 * Math.sin(0.013 * x + number)));
    }
    pen.lineTo(width, height);
    pen.fillStyle = ink.css([mixed(0), mixed(1), mixed(2)], opacity);
    pen.fill();
    // Leaves this ridge only; forEach goes on with the next. The mist is painted before the
    // following ridge, which therefore stands in front of it.
    if (mist === 0 || tones.mist <= 0.02) return;
    const band = pen.createLinearGradient(0, base - 38, 0, base + 30);
    band.addColorStop(0, ink.css(horizon, 0));
    band.addColorStop(0.6, ink.css(horizon, tones.mist * mist * 0.8));
    band.addColorStop(1, ink.css(horizon, 0));
    pen.fillStyle = band;
    // The left edge drifts between -70 and -10 and the band is 760 wide, so its right end stays at
    // 690 or more and neither edge comes into view.
    pen.fillRect(30 * Math.sin(0.18 * seconds + number) - 40, base - 38, 760, 68);
  });
}

function paintReflection(pen: Pen, { ink, sun, moon }: InkSky, seconds: number): void {
  const light = sun ?? moon;
  if (!light) return;
  pen.save();
  pen.beginPath();
  pen.rect(200, 402, width - 200, height - 402);
  pen.clip();
  pen.strokeStyle = ink.css(sun ? [255, 230, 190] : [230, 236, 255], 0.26);
  pen.lineWidth = 1.2;
  for (let line = 0; line < 6; line++) {
    // The lines get shorter downwards, from about 40 to 15 on each side, and sway by 6, so the
    // reach never falls below 9.
    const reach = 40 - 5 * line + 6 * Math.sin(0.6 * seconds + line);
    pen.beginPath();
    pen.moveTo(light.x - reach, 412 + 9 * line);
    pen.lineTo(light.x + reach, 412 + 9 * line);
    pen.stroke();
  }
  pen.restore();
}

const birds = [
  { x: 470, y: 116, size: 1 },
  { x: 498, y: 134, size: 0.8 },
  { x: 444, y: 142, size: 0.7 },
];

function paintBirds(pen: Pen, ink: SkyInk, seconds: number): void {
  pen.strokeStyle = ink.css(inkOf(ink), 0.5);
  pen.lineWidth = 1.3;
  pen.lineCap = 'round';
  birds.forEach((bird, place) => {
    // The birds circle about their fixed places instead of crossing the sky, at most 20 sideways
    // and 6 up or down, so they never leave the picture.
    const x = bird.x + 20 * Math.sin(0.2 * seconds + place);
    const y = bird.y + 6 * Math.cos(0.15 * seconds + place);
    const half = 7 * bird.size;
    pen.beginPath();
    pen.moveTo(x - half, y + 2);
    pen.quadraticCurveTo(x - 0.4 * half, y - 0.8 * half, x, y);
    pen.quadraticCurveTo(x + 0.4 * half, y - 0.8 * half, x + half, y + 2);
    pen.stroke();
  });
}
