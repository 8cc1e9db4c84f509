/*
 * Paints the sky from back to front: the gradient, stars, the glow at the horizon, moon, sun and
 * hills, and on a light skin the grain of paper over it all. Colours and strengths come ready from
 * the scene's frame, positions of sun and moon from its lights. Layers that are too faint to be
 * seen are skipped. The hills come after the sun and moon, so that these rise and set behind them.
 */
import { clamp } from '#base/numbers.ts';
import { degreesPerRadian } from '#calendar/angles.ts';
import { cssColor } from '#ui/color/color.ts';
import { black, mixOklab, white, withOpacity } from '#ui/color/rgb-triple.ts';
import { paintMoon } from '#ui/sky/moon.ts';
import { ridgePaths } from '#ui/sky/ridges.ts';
import { starSpecks } from '#ui/sky/star-specks.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { paperGrainIfMade } from '#ui/texture/fibre-grain.ts';
import {
  cachedImageShader,
  cachedLinearGradient,
  cachedRadialGradient,
  radialGlow,
} from '#ui/texture/shaders.ts';
import type { SkyLights, SkyScene } from './sky-scene.ts';

const sunRadius = 17;
/**
 * Half the side of the square that is filled for the halo. The glow itself ends at 0.85 of it,
 * 57.8, so the square doesn't cut it.
 */
const haloRadius = 68;

/** Everything above the horizon, from the back to the front. */
export function paintHeavens(pen: Pen, scene: SkyScene, lights: SkyLights): void {
  const { width, horizon, frame } = scene;
  const { zenith, upper } = frame.colors;
  pen.fillStyle = cachedLinearGradient({ x: 0, y: 0 }, { x: 0, y: horizon }, [
    [0, withOpacity(zenith, 1)],
    [0.55, withOpacity(mixOklab(zenith, upper, 0.45), 1)],
    [1, withOpacity(upper, 1)],
  ]);
  // Reaches one unit below the horizon, so no gap can show where the ground begins.
  pen.fillRect(0, 0, width, horizon + 1);
  paintStars(pen, scene);

  pen.save();
  pen.beginPath();
  // Holds glow, moon and sun above the horizon, so a disc that is half set is cut off in a
  // straight line.
  pen.rect(0, 0, width, horizon);
  pen.clip();
  paintHorizonGlow(pen, scene, lights);
  paintMoonOf(pen, scene, lights);
  paintSun(pen, scene, lights);
  pen.restore();

  paintHills(pen, scene);
  if (!scene.palette.dark) paintPaper(pen, scene);
}

function paintStars(pen: Pen, { width, horizon, frame, palette }: SkyScene): void {
  const { stars } = frame.colors;
  if (stars <= 0.01) return;
  const middle = width / 2;
  // Brings the hour to a range around midnight: 22 becomes -2 and a turn of -0.06, 2 becomes 2 and
  // 0.06. The jump from one end to the other falls at noon.
  const turn = (((frame.lightHour + 12) % 24) - 12) * 0.03;
  const [sine, cosine] = [Math.sin(turn), Math.cos(turn)];
  pen.fillStyle = palette.dark ? '#f3ead2' : '#fffaf0';
  const strength = palette.dark ? stars : 0.8 * stars;
  for (const star of starSpecks) {
    const high = star.y * (horizon - 30) + 8;
    const aside = star.x * width - middle;
    // The stars swing about the middle of the horizon, but just a fifth of the swing goes into
    // rising and sinking, which keeps the field flat and wide.
    const y = high + aside * sine * 0.2;
    // Stars that would fall within 10 of the horizon or above the upper edge are left out.
    if (y > horizon - 10 || y < 0) continue;
    pen.globalAlpha = star.brightness * strength;
    const x = middle + aside * cosine - (high - horizon) * sine * 0.2;
    pen.fillRect(x, y, star.size, star.size);
  }
  // Set back by hand, as the pen wasn't saved here; otherwise everything after would take on the
  // last star's opacity.
  pen.globalAlpha = 1;
}

function paintHorizonGlow(pen: Pen, { width, horizon, frame }: SkyScene, { sun }: SkyLights): void {
  const { glow, horizon: glowing } = frame.colors;
  if (glow <= 0.01) return;
  // The glow follows the sun past the edges of the picture, but by no more than a fifth of the
  // width.
  const middle = { x: clamp(sun.x, -0.2 * width, 1.2 * width), y: 0 };
  pen.save();
  pen.translate(0, horizon);
  pen.scale(1, 0.5);
  pen.fillStyle = cachedRadialGradient(
    middle,
    0.75 * width,
    [
      [0, withOpacity(glowing, glow)],
      [0.35, withOpacity(glowing, 0.45 * glow)],
      [1, withOpacity(glowing, 0)],
    ],
    { focalRadius: 4 },
  );
  // Measured in the squashed space: -2 * horizon at a scale of 0.5 reaches exactly the top of the
  // sky. What goes below the horizon is clipped.
  pen.fillRect(-width, -2 * horizon, 3 * width, 2.2 * horizon);
  pen.restore();
}

function paintMoonOf(
  pen: Pen,
  { frame: { darkness }, palette: { dark }, pixelRatio }: SkyScene,
  { moon }: SkyLights,
): void {
  if (moon.visibility <= 0.01) return;
  const { x, y, phase, visibility } = moon;
  // In full daylight the moon keeps 0.3 of its visibility, in full darkness all of it.
  const opacity = visibility * (0.7 * darkness + 0.3);
  const glow = Math.max(darkness, 0.05);
  paintMoon(pen, { x, y, radius: 13, phase, dark, glow, opacity, pixelRatio });
}

function paintSun(pen: Pen, { frame: { colors } }: SkyScene, { sun }: SkyLights): void {
  // Painting goes on until the sun is 6 degrees down, so that its halo doesn't vanish at the
  // moment of sunset.
  if (sun.altitude * degreesPerRadian <= -6) return;
  const { glowColor } = colors;
  // Strongest at the horizon with 0.52, falling to 0.32 for a sun straight overhead.
  const halo = 0.2 * (1 - Math.abs(Math.sin(sun.altitude))) + 0.32;
  pen.fillStyle = radialGlow(
    sun,
    0.85 * haloRadius,
    [withOpacity(glowColor, halo), withOpacity(glowColor, 0)],
    { focalRadius: 0.15 * haloRadius },
  );
  pen.fillRect(sun.x - haloRadius, sun.y - haloRadius, 2 * haloRadius, 2 * haloRadius);
  pen.fillStyle = radialGlow(
    sun,
    sunRadius,
    [withOpacity(mixOklab(glowColor, white, 0.6), 1), withOpacity(glowColor, 1)],
    { focus: { x: sun.x - 0.25 * sunRadius, y: sun.y - 0.3 * sunRadius }, focalRadius: 1 },
  );
  pen.beginPath();
  pen.arc(sun.x, sun.y, sunRadius, 0, 2 * Math.PI);
  pen.fill();
}

const hazeHeight = 12;

function paintHills(pen: Pen, { width, horizon, frame, palette }: SkyScene): void {
  const { zenith, upper } = frame.colors;
  const { far, near } = ridgePaths(width, horizon);
  pen.fillStyle = cssColor(withOpacity(mixOklab(mixOklab(upper, zenith, 0.42), black, 0.12), 0.85));
  pen.fill(far);
  // Haze at the foot of the far ridge. It has to come between the two ridges: painted later it
  // would veil the near one as well.
  pen.fillStyle = cachedLinearGradient({ x: 0, y: horizon - hazeHeight }, { x: 0, y: horizon }, [
    [0, withOpacity(upper, 0)],
    [1, withOpacity(upper, 0.5)],
  ]);
  pen.fillRect(0, horizon - hazeHeight, width, hazeHeight);
  const shaded = mixOklab(zenith, black, palette.dark ? 0.38 : 0.2);
  pen.fillStyle = cssColor(withOpacity(mixOklab(shaded, upper, 0.18), 0.9));
  pen.fill(near);
}

/** On paper, the sky shows what it is painted on. */
function paintPaper(pen: Pen, { width, horizon }: SkyScene): void {
  const grain = paperGrainIfMade();
  // The grain may not be made yet; then this frame goes without it.
  if (!grain) return;
  pen.save();
  pen.globalAlpha = 0.35;
  pen.globalCompositeOperation = 'soft-light';
  pen.fillStyle = cachedImageShader(grain);
  pen.fillRect(0, 0, width, horizon);
  pen.restore();
}
