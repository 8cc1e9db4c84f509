/*
 * Lays light and shadow on the ground around a round plate: first halo and beam in a blend mode
 * that suits the ground, then the shadows over them, so the plate itself has to be drawn
 * afterwards. The halo is a plain gradient. The beam's shape is computed pixel by pixel, kept in
 * `beams` as a white picture for each rounded radius, and tinted and turned towards the light at
 * every painting.
 */
import { RecentMap } from '#base/recent-map.ts';
import { alphaOf, atOpacity, cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { cachedRadialGradient, type GradientStop } from '#ui/texture/shaders.ts';
import { erf, fillSoftDisc } from '#ui/texture/soft-shapes.ts';
import type { CastLight } from './scene-lighting.ts';

/** Moves the stops out, so that the first colour fills the inner disc. */
export const innerRadiusStops = (
  stops: readonly GradientStop[],
  inner: number,
  outer: number,
): readonly GradientStop[] =>
  stops.map(([stop, colour]) => [(inner + stop * (outer - inner)) / outer, colour]);

/** What the light does to the ground on which the plate lies: halo, beam and shadows. */
export function paintDialAmbient(pen: Pen, size: Size, light: CastLight): void {
  const side = Math.min(size.width, size.height);
  if (side <= 0) return;
  const centre = { x: size.width / 2, y: size.height / 2 };
  // The same share of the box as in `platePlaceIn`, so that the shadows fit the plate's edge.
  const radius = (side / 2) * 0.92;
  const { direction } = light;
  const towards = (distance: number) => ({
    x: centre.x + distance * direction.x,
    y: centre.y + distance * direction.y,
  });

  pen.save();
  if (light.lit) {
    // Screen can only brighten and multiply only darken, so the light shows on dark ground and on
    // pale ground alike.
    pen.globalCompositeOperation = light.dark ? 'screen' : 'multiply';
    paintHalo(pen, towards(0.9 * radius), radius, light);
    paintBeam(pen, centre, radius, light);
  }
  // Under screen a dark shadow would all but vanish, so the blend mode must be reset first.
  pen.globalCompositeOperation = 'source-over';
  if (light.shadowOpacity > 0.003) {
    const { shadowColour, shadowOpacity, shadowOffset, shadowBlur, shadowSpread } = light;
    const shadow = (distance: number, spread: number, blur: number, opacity: number) =>
      fillSoftDisc(
        pen,
        towards(-distance),
        radius + spread,
        blur,
        atOpacity(shadowColour, opacity),
      );
    shadow(shadowOffset, shadowSpread, shadowBlur, shadowOpacity);
    shadow(2, 3, 4, shadowOpacity * light.contactFactor);
  }
  pen.restore();
}

function paintHalo(
  pen: Pen,
  centre: { x: number; y: number },
  plateRadius: number,
  { glowColour, glowStrength, dark }: CastLight,
): void {
  if (glowStrength <= 0.003) return;
  const radius = 1.75 * plateRadius;
  const stops = innerRadiusStops(
    [
      [0, atOpacity(glowColour, glowStrength)],
      [dark ? 0.45 : 0.5, atOpacity(glowColour, 0.4 * glowStrength)],
      [1, atOpacity(glowColour, 0)],
    ],
    0.2 * plateRadius,
    radius,
  );
  pen.fillStyle = cachedRadialGradient(centre, radius, stops);
  pen.fillRect(centre.x - radius, centre.y - radius, 2 * radius, 2 * radius);
}

/** So soft that no edge of the beam is seen, as a share of the plate's radius. */
const beamBlur = 0.3;
const beamStep = 6;

/** The beam with its soft edges, white, as small as it can be; it lies along the x axis. */
const beams = new RecentMap<number, OffscreenCanvas>(4);

/**
 * The margin is three blur widths, after which the soft edge rounds to opacity 0. For a radius of
 * 100: near 55, far 320, margin 90, so left is -35, the width 445 and the half height 187.5.
 */
const beamPlace = (radius: number) => {
  const [near, far] = [0.55 * radius, 3.2 * radius];
  const margin = 3 * beamBlur * radius;
  const halfHeight = 0.975 * radius + margin;
  return { near, far, left: near - margin, width: far - near + 2 * margin, halfHeight };
};

function beamPicture(radius: number): OffscreenCanvas {
  const { near, far, left, width, halfHeight } = beamPlace(radius);
  const columns = Math.ceil(width / beamStep);
  const rows = Math.ceil((2 * halfHeight) / beamStep);
  const canvas = new OffscreenCanvas(columns, rows);
  const pen = canvas.getContext('2d')!;
  const picture = pen.createImageData(columns, rows);
  picture.data.fill(255);
  // A step blurred by a Gaussian: 0.5 right on the edge, towards 1 inside and towards 0 outside.
  const edge = (inside: number) => 0.5 + 0.5 * erf(inside / (beamBlur * radius * Math.SQRT2));
  for (let column = 0; column < columns; column++) {
    const along = left + (column + 0.5) * beamStep;
    const share = Math.min(1, Math.max(0, (far - along) / (far - near)));
    // Brighter towards the plate.
    const strength = 0.25 + 0.75 * share;
    const open = edge(along - near) * edge(far - along) * strength;
    const half = (0.75 + (0.225 * (along - near)) / (far - near)) * radius;
    // Both sides of the beam are the same.
    for (let row = 0; row < rows / 2; row++) {
      // Measured from the middle of the pixel to the beam's axis. With 63 rows the loop ends at
      // row 31, which is its own twin and lies at 0.
      const aside = (row + 0.5 - rows / 2) * beamStep;
      const opacity = Math.round(255 * open * edge(half - aside) * edge(half + aside));
      for (const twin of [row, rows - 1 - row])
        picture.data[4 * (twin * columns + column) + 3] = opacity;
    }
  }
  pen.putImageData(picture, 0, 0);
  return canvas;
}

function paintBeam(
  pen: Pen,
  centre: { x: number; y: number },
  radius: number,
  { shaftColour, shaftStrength, direction }: CastLight,
): void {
  if (shaftStrength <= 0.01) return;
  // Key, picture and the `left` below share one rounded radius; otherwise a kept picture would be
  // drawn out of place.
  const shape = beams.get(Math.round(radius), () => beamPicture(Math.round(radius)));
  const coloured = new OffscreenCanvas(shape.width, shape.height);
  const brush = coloured.getContext('2d')!;
  brush.drawImage(shape, 0, 0);
  // Keeps the opacity of the shape just drawn and replaces its white with the colour; the kept
  // shape stays untouched for other colours.
  brush.globalCompositeOperation = 'source-in';
  brush.fillStyle = cssColor(shaftColour);
  brush.fillRect(0, 0, shape.width, shape.height);

  const { left } = beamPlace(Math.round(radius));
  // Taken from the rounded-up pixel counts, so that a pixel covers exactly `beamStep`: 75 columns
  // give 450, not 445.
  const [width, height] = [coloured.width * beamStep, coloured.height * beamStep];
  pen.save();
  pen.globalAlpha *= shaftStrength * alphaOf(shaftColour);
  pen.imageSmoothingQuality = 'high';
  pen.translate(centre.x, centre.y);
  pen.rotate(Math.atan2(direction.y, direction.x));
  pen.drawImage(coloured, left, -height / 2, width, height);
  pen.restore();
}
