/*
 * Paints the plate either in one go or as two pictures, the still ground and the wheels with the
 * pin that lie over it. The ground is shadow, face, rim and grooves; the day rings and then the
 * pin come on top. Each of the three entry points runs inside withoutFoot, which erases the near
 * part of the plate after everything else is drawn. Sun, moon and sky come from the scene and
 * drive both the light on the face and the shadow of the pin, so the two agree. The label boxes
 * pass through unchanged from the rings to the caller.
 */
import { clamp, lerp } from '#base/numbers.ts';
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import { mixOklab, type RgbTriple, tripleOf, white, withOpacity } from '#ui/color/rgb-triple.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { cachedLinearGradient, cachedRadialGradient } from '#ui/texture/shaders.ts';
import { fillSoftDisc } from '#ui/texture/soft-shapes.ts';
import type { BirthDialFrame, DialScene } from './birth-dial-frame.ts';
import type { DialPoint, MonthLabelBox } from './dial-gesture.ts';
import { paintGnomonPin } from './gnomon-pin.ts';
import { paintPlateRings } from './paint-plate-rings.ts';
import type { PlateLetters } from './plate-letters.ts';
import { grooves } from './plate-point.ts';
import type { TurnedWheels } from './turned-wheels.ts';

const sheen: Color = 0xffffeec4;
const warmShadow: Color = 0xff46341e;
const black: Color = 0xff000000;
const plainWhite: Color = 0xffffffff;

/** Paints the plate with its two rings of days, and gives the names that can be tapped. */
export const paintPlate = (pen: Pen, scene: DialScene, letters: PlateLetters): MonthLabelBox[] =>
  withoutFoot(pen, scene, () => {
    paintGround(pen, scene);
    const labels = paintPlateRings(pen, scene, letters);
    paintPin(pen, scene);
    return labels;
  });

/** The plate below its wheels, which stays as it is while they turn. */
export const paintPlateGround = (pen: Pen, scene: DialScene): void =>
  withoutFoot(pen, scene, () => paintGround(pen, scene));

/** All that the ground of a plate is painted from. */
export function shownPlateGround({ plate }: BirthDialFrame): readonly unknown[] {
  const { layout, palette, skyTone, sunTint, sun, moonAmount } = plate;
  // withOpacity turns the tones into plain colour numbers, which compare by value, where objects
  // would compare by identity.
  const light = [withOpacity(skyTone, 1), withOpacity(sunTint, 1), sun.radians, sun.visibility];
  return [layout, palette, ...light, moonAmount];
}

/** The wheels and the pin, for a picture that lies over the ground. */
export const paintPlateWheels = (
  pen: Pen,
  scene: DialScene,
  letters: PlateLetters,
  turned: TurnedWheels,
): MonthLabelBox[] =>
  withoutFoot(pen, scene, () => {
    // The turned wheels are used when they can show this scene; otherwise the rings are drawn
    // anew. Both ways give the label boxes.
    const labels = turned.canPaint(scene)
      ? turned.paint(pen, scene)
      : paintPlateRings(pen, scene, letters);
    paintPin(pen, scene);
    return labels;
  });

/**
 * The foot has to be dissolved last, since it erases what is on the canvas by then. The restore
 * also ends the erasing mode; without it, later drawing would cut holes.
 */
function withoutFoot<Result>(pen: Pen, scene: DialScene, paint: () => Result): Result {
  pen.save();
  const result = paint();
  dissolveFoot(pen, scene);
  pen.restore();
  return result;
}

/**
 * The order matters: the face covers the inner part of the shadow, and rim and grooves are drawn
 * on the face.
 */
function paintGround(pen: Pen, scene: DialScene): void {
  paintPlateShadow(pen, scene);
  paintFace(pen, scene);
  paintRim(pen, scene);
  paintGrooves(pen, scene);
}

/**
 * Adds to the current path and leaves beginPath to the caller, so that paintGrooves can put two
 * ellipses into one path.
 */
function ellipse(pen: Pen, { layout }: DialScene, radius = 1, inset = 0): void {
  const { centre, radiusX, radiusY } = layout;
  pen.ellipse(
    centre.x,
    centre.y,
    radiusX * radius - inset,
    radiusY * radius - inset,
    0,
    0,
    2 * Math.PI,
  );
}

/** Draws in the plate's own plane, where it is round. */
function onPlane(pen: Pen, { layout }: DialScene, down: number, draw: () => void): void {
  // Inside draw the plate is a circle of radiusX around the origin. With radiusX 300 and radiusY
  // 100, the point (0, 300) lands 100 below the centre. The shift down comes before the scaling,
  // so it is not flattened.
  const { centre, radiusX, radiusY } = layout;
  pen.save();
  pen.translate(centre.x, centre.y + down);
  pen.scale(1, radiusY / radiusX);
  draw();
  pen.restore();
}

const middle = { x: 0, y: 0 };

function paintPlateShadow(pen: Pen, scene: DialScene): void {
  const { palette, layout } = scene;
  const color = palette.dark ? atOpacity(black, 0.85) : atOpacity(warmShadow, 0.45);
  onPlane(pen, scene, 9 * layout.scale, () =>
    fillSoftDisc(pen, middle, layout.radiusX, 9 * layout.scale, color),
  );
}

function paintFace(pen: Pen, scene: DialScene): void {
  const { palette, skyTone, sunTint, layout, sun, moonAmount } = scene;
  const { radiusX, radiusY, scale, centre } = layout;
  const { dark } = palette;
  const heart = mixOklab(tripleOf(palette.raised), skyTone, 0.1);
  const edge = mixOklab(tripleOf(palette.deep), skyTone, 0.1);
  // The clip lasts until the restore at the end, so the rectangles of light below can be larger
  // than the plate without spilling over its edge.
  pen.save();
  pen.beginPath();
  ellipse(pen, scene);
  pen.clip();

  onPlane(pen, scene, 0, () => {
    const stops = [
      [0, withOpacity(heart, 1)],
      [0.75, withOpacity(mixOklab(heart, edge, 0.7), 1)],
      [1, withOpacity(edge, 1)],
    ] as const;
    pen.fillStyle = cachedRadialGradient(middle, radiusX, stops, {
      focus: { x: 0, y: -0.15 * radiusX },
    });
    pen.fillRect(-radiusX, -radiusX, 2 * radiusX, 2 * radiusX);
  });

  // The tint is fully clear after 84 units and the rectangle ends at 90, so its lower border
  // doesn't show.
  const top = centre.y - radiusY;
  pen.fillStyle = cachedLinearGradient({ x: 0, y: top }, { x: 0, y: top + 84 * scale }, [
    [0, withOpacity(sunTint, dark ? 0.2 : 0.16)],
    [0.5, withOpacity(skyTone, dark ? 0.07 : 0.05)],
    [1, withOpacity(skyTone, 0)],
  ]);
  pen.fillRect(centre.x - radiusX, top, 2 * radiusX, 90 * scale);

  // The sine is 1 with the sun at its highest and negative below the horizon. The day glow starts
  // at -0.125 and is full from 0.375 on; the faint moonlight, on dark palettes alone, gives way as
  // it grows.
  const height = Math.sin(sun.radians);
  const day = clamp(2 * height + 0.25, 0, 1) * sun.visibility;
  const night = dark ? 0.035 * moonAmount * (1 - day) : 0;
  const glow = day * (dark ? 0.13 : 0.1) + night;
  const lit = (color: RgbTriple, opacity: number) => withOpacity(color, opacity);
  paintPool(pen, { x: centre.x, y: centre.y - 0.7 * radiusY }, 0.95 * radiusX, 10, [
    lit(mixOklab(sunTint, white, 0.25), glow),
    lit(sunTint, 0),
  ]);
  const flare = clamp(2 * height + 0.3, 0, 1) * sun.visibility;
  if (flare > 0.01) {
    // The flare goes against the cosine while paintPin sends the shadow along it, so light and
    // shadow fall on opposite sides of the pin.
    const place = {
      x: centre.x - Math.cos(sun.radians) * radiusX * 0.55,
      y: centre.y - 0.82 * radiusY,
    };
    paintPool(pen, place, 170 * scale, 4 * scale, [
      atOpacity(dark ? sheen : plainWhite, (dark ? 0.1 : 0.45) * flare),
      atOpacity(sheen, 0),
    ]);
  }
  pen.restore();
}

/** Light that lies on the plate, half as deep as it is wide. */
function paintPool(
  pen: Pen,
  { x, y }: DialPoint,
  radius: number,
  focalRadius: number,
  [from, to]: readonly [Color, Color],
): void {
  // Callers pass a clear second colour: the gradient has faded out at the radius, and the square
  // that is filled shows no corners.
  pen.save();
  pen.translate(x, y);
  pen.scale(1, 0.5);
  const stops = [
    [0, from],
    [1, to],
  ] as const;
  pen.fillStyle = cachedRadialGradient(middle, radius, stops, { focalRadius });
  pen.fillRect(-radius, -radius, 2 * radius, 2 * radius);
  pen.restore();
}

function paintRim(pen: Pen, scene: DialScene): void {
  const { palette, skyTone, layout } = scene;
  const { centre, radiusX, radiusY } = layout;
  pen.lineWidth = 2;
  pen.strokeStyle = cssColor(withOpacity(mixOklab(tripleOf(palette.line), skyTone, 0.08), 1));
  pen.beginPath();
  ellipse(pen, scene);
  pen.stroke();

  const top = centre.y - radiusY;
  pen.lineWidth = 1;
  const light = palette.dark ? atOpacity(sheen, 0.22) : atOpacity(plainWhite, 0.9);
  pen.strokeStyle = cachedLinearGradient({ x: 0, y: top }, { x: 0, y: centre.y - 0.55 * radiusY }, [
    [0, light],
    [1, atOpacity(sheen, 0)],
  ]);
  pen.beginPath();
  // Canvas angles run clockwise from the right, so this arc lies on the far edge, a little short
  // of both sides. Its ends are lower than the point where the gradient has gone clear, so no cut
  // is seen.
  const [from, to] = [1.08 * Math.PI, 1.92 * Math.PI];
  pen.ellipse(centre.x, centre.y, radiusX - 2.2, radiusY - 2.2, 0, from, to);
  pen.stroke();
}

function paintGrooves(pen: Pen, scene: DialScene): void {
  const { layout, palette } = scene;
  const { dark } = palette;
  const { centre, radiusX, radiusY } = layout;
  // On a whole plate one would see where the edge ends.
  const towardsSides = (color: Color) =>
    cachedLinearGradient({ x: 0, y: centre.y - radiusY }, { x: 0, y: centre.y }, [
      [0, color],
      [0.6, color],
      [1, atOpacity(color, 0)],
    ]);
  // Draws just the far half, from π to 2π. The inset is in pixels, apart from the radius, so two
  // lines can lie side by side at any plate size.
  const farEdge = (radius: number, inset: number, width: number, color: Color) => {
    pen.lineWidth = width;
    pen.strokeStyle = layout.isWhole ? towardsSides(color) : cssColor(color);
    pen.beginPath();
    const [x, y] = [radiusX * radius - inset, radiusY * radius - inset];
    pen.ellipse(centre.x, centre.y, x, y, 0, Math.PI, 2 * Math.PI);
    pen.stroke();
  };
  for (const [outer, inner] of [grooves.outer, grooves.inner]) {
    pen.fillStyle = cssColor(dark ? atOpacity(black, 0.3) : atOpacity(0xff785f3c, 0.075));
    pen.beginPath();
    ellipse(pen, scene, outer);
    ellipse(pen, scene, inner);
    // With "evenodd" the area inside the inner ellipse counts twice and stays empty, which leaves
    // a ring.
    pen.fill('evenodd');
    const line: Color = 0xff6e5636;
    // Dark lines at the outer edge and a light one at the inner edge make the groove look sunk.
    farEdge(outer, 0, 1, dark ? atOpacity(black, 0.6) : atOpacity(line, 0.28));
    farEdge(outer, 0.8, 1.5, dark ? atOpacity(black, 0.25) : atOpacity(line, 0.08));
    farEdge(inner, 0, 0.75, dark ? atOpacity(sheen, 0.09) : atOpacity(plainWhite, 0.95));
  }
}

/**
 * Shadow, contact spot and reading line come before the pin, which has to stand over them.
 */
function paintPin(pen: Pen, scene: DialScene): void {
  const { layout, palette, sun, readingLevel, moonAmount, moonFlag, moonPhase } = scene;
  const { centre, pinHeight, radiusY, scale } = layout;
  const height = Math.sin(sun.radians);
  const sunlight = clamp(4 * height, 0, 1) * sun.visibility;
  if (sunlight > 0.01) {
    // The lower the sun, the longer the shadow: 52 at a height of 1, about 81 at 0.5 and close to
    // 128 near the horizon, each times the scale.
    const length = lerp(52, 128, (1 - clamp(height, 0, 1)) ** 1.4) * scale;
    const direction = { x: Math.cos(sun.radians), y: height };
    castPinShadow(pen, scene, direction, length, palette.glow * sunlight);
  } else if (moonAmount > 0.05 && moonFlag) {
    // Moonlight is strongest at phase 0.5 and gone at 0 and 1. This branch runs when the sun casts
    // no shadow, so the pin has one shadow at most.
    const moonlight = Math.max(0, Math.sin(moonPhase * Math.PI)) * moonAmount;
    // With full visibility this is 0 while the sun is at the horizon and reaches 1 at a height of
    // -0.25, so the moon's shadow comes in gradually.
    const night = 1 - sun.visibility * clamp(4 * height + 1, 0, 1);
    const strength = palette.glow * 0.32 * moonlight * night;
    castPinShadow(pen, scene, { x: -0.55, y: 0.85 }, 62 * scale, strength);
  }
  pen.save();
  pen.translate(centre.x, centre.y + scale);
  pen.scale(1, 1 / 3);
  const contact = palette.dark ? atOpacity(black, 0.6) : atOpacity(warmShadow, 0.22);
  fillSoftDisc(pen, middle, 12 * scale, 1.5, contact);
  pen.restore();

  if (readingLevel > 0.001) {
    const foot = centre.y - pinHeight - 3 * scale;
    const rim = centre.y - 0.927 * radiusY;
    // The line grows upwards from just above the pin: foot 300, rim 100 and level 0.25 put its
    // head at 250. The gradient spans the whole way whatever the level, so colours stay in place
    // while it grows. The crossbar waits until the line has all but arrived.
    const head = lerp(foot, rim, readingLevel);
    pen.fillStyle = cachedLinearGradient({ x: 0, y: foot }, { x: 0, y: rim }, [
      [0, atOpacity(palette.highlight, 0.35)],
      [0.35, atOpacity(palette.highlight, 0.95)],
      [1, palette.highlight],
    ]);
    pen.fillRect(centre.x - 0.5, head, 1, foot - head);
    if (readingLevel > 0.98) {
      pen.fillStyle = cssColor(palette.highlight);
      pen.fillRect(centre.x - 3 * scale, rim - 0.5, 6 * scale, 1);
    }
  }

  const side = (x: number) => ({ x: centre.x + x * scale, y: centre.y - 1.5 * scale });
  paintGnomonPin(pen, palette, {
    tip: { x: centre.x, y: centre.y - pinHeight },
    front: { x: centre.x + 0.6 * scale, y: centre.y + 4 * scale },
    left: side(-7),
    right: side(7),
    litSide: -Math.cos(sun.radians),
    light: sun.visibility * clamp(3 * height + 0.4, 0, 1),
  });
}

/** A long triangle; its edges are soft because it is laid down three times, each time wider. */
function castPinShadow(
  pen: Pen,
  { layout, palette }: DialScene,
  direction: DialPoint,
  length: number,
  strength: number,
): void {
  if (strength < 0.01) return;
  const { centre, radiusX, radiusY, scale } = layout;
  const flat = radiusY / radiusX;
  const tip = {
    x: centre.x + direction.x * length,
    y: centre.y + direction.y * length * flat,
  };
  // This is the direction turned by a right angle in the plate's plane and then flattened. It is
  // brought to length 1 below, and "|| 1" avoids dividing by zero for an empty direction.
  const across = { x: -direction.y * flat, y: direction.x };
  const width = Math.hypot(across.x, across.y) || 1;
  const color = palette.dark ? black : warmShadow;
  const layers = [3.9, 5.5, 7.1];
  // Each layer takes a third of the strength: 0.3 gives 0.1 per layer, about 0.27 where all three
  // overlap and 0.1 at the outer edge. As the layers share one tip, the shadow is softest at the
  // foot.
  pen.fillStyle = cachedLinearGradient(centre, tip, [
    [0, atOpacity(color, strength / layers.length)],
    [1, atOpacity(color, (0.55 * strength) / layers.length)],
  ]);
  for (const layer of layers) {
    const half = {
      x: (across.x / width) * layer * scale,
      y: (across.y / width) * layer * 0.55 * scale,
    };
    pen.beginPath();
    pen.moveTo(centre.x + half.x, centre.y + half.y);
    pen.lineTo(tip.x, tip.y);
    pen.lineTo(centre.x - half.x, centre.y - half.y);
    pen.fill();
  }
}

const fadePixels = 40;

/** The near half of the plate isn't there: it dissolves below the pin. */
function dissolveFoot(pen: Pen, { layout, edges }: DialScene): void {
  const top = layout.centre.y + layout.fadeStart;
  // Here the fill takes away as much as it is opaque, so its alpha counts and its colour doesn't.
  // Below the 40 pixels of fading the gradient keeps its last stop, and the rest of the rectangle
  // is erased entirely.
  pen.globalCompositeOperation = 'destination-out';
  pen.fillStyle = cachedLinearGradient({ x: 0, y: top }, { x: 0, y: top + fadePixels }, [
    [0, atOpacity(black, 0)],
    [1, black],
  ]);
  pen.fillRect(edges.left, top, edges.right - edges.left, 2 * layout.radiusX);
}
