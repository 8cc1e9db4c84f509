/*
 * Paints the incense plate, its ember and the ember's glow, each for a canvas of its own. They
 * share a design space of 400 by 400 and the same rule for the place of the ember, so the layers
 * fit when their canvases have equal size.
 */
import { atOpacity, type Color, colorLuminance, cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Skin } from '#ui/skin/skins.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { fillSoftDisc } from '#ui/texture/soft-shapes.ts';
import { coilBetween, coilLength, type Point, pointOnCoil } from './incense-coil.ts';

const design = 400;
const centre: Point = { x: 200, y: 200 };

function inDesign(pen: Pen, { width }: Size, draw: () => void): void {
  pen.save();
  // Both axes are scaled by the width, so the canvas is taken to be square: at 392 the factor is
  // 0.98.
  pen.scale(width / design, width / design);
  draw();
  pen.restore();
}

function circle(pen: Pen, { x, y }: Point, radius: number): void {
  pen.beginPath();
  pen.arc(x, y, radius, 0, 2 * Math.PI);
}

function stroke(pen: Pen, width: number, color: Color): void {
  pen.lineWidth = width;
  pen.strokeStyle = cssColor(color);
  pen.stroke();
}

/** Plate and coil; what has burnt is a thread of ash. */
export function paintIncensePlate(pen: Pen, size: Size, skin: Skin, burnt: number): void {
  inDesign(pen, size, () => {
    paintPlate(pen, skin);
    // The same product as in emberAt, so the ember sits where ash and coil meet.
    const end = burnt * coilLength;
    pen.lineCap = 'round';
    pen.lineJoin = 'miter';
    paintStretch(pen, 0, end, 1, skin.accentFaint);
    paintStretch(pen, end, coilLength, 5.6, skin.accent);
  });
}

function paintPlate(pen: Pen, skin: Skin): void {
  const light = pen.createRadialGradient(170.6, 160.8, 0, 170.6, 160.8, 0.98 * 392);
  light.addColorStop(0, cssColor(skin.panel));
  light.addColorStop(1, cssColor(skin.shade));
  circle(pen, centre, 196);
  pen.fillStyle = light;
  pen.fill();
  stroke(pen, 4, skin.rim);
  circle(pen, centre, 186);
  stroke(pen, 1, atOpacity(skin.accent, 0.3));
  // The fine circles are fainter on dark paper.
  const fine = atOpacity(skin.ink, colorLuminance(skin.paper) < 0.5 ? 0.045 : 0.06);
  for (let radius = 24; radius < 182; radius += 7) {
    circle(pen, centre, radius);
    stroke(pen, 1, fine);
  }
  for (const [side, width, opacity] of [
    [260, 1.2, 0.38],
    [270, 1, 0.2],
  ] as const) {
    pen.beginPath();
    pen.rect(centre.x - side / 2, centre.y - side / 2, side, side);
    stroke(pen, width, atOpacity(skin.accent, opacity));
  }
  pen.fillStyle = cssColor(atOpacity(skin.accent, 0.5));
  // The dots mark the corners of the smaller square: 200 - 130 = 70 and 200 + 130 = 330.
  for (const x of [70, 330])
    for (const y of [70, 330]) {
      circle(pen, { x, y }, 3);
      pen.fill();
    }
}

function paintStretch(pen: Pen, start: number, end: number, width: number, color: Color): void {
  const way = coilBetween(start, end);
  // Nothing has burnt at 0 and nothing is left at 1, so one of the two stretches is then empty.
  if (way.length === 0) return;
  pen.beginPath();
  // After beginPath the first lineTo only sets the starting point, so no moveTo is needed.
  for (const { x, y } of way) pen.lineTo(x, y);
  stroke(pen, width, color);
}

const emberAt = (burnt: number): Point => pointOnCoil(burnt * coilLength);

export const paintEmber = (pen: Pen, size: Size, skin: Skin, burnt: number): void =>
  inDesign(pen, size, () => {
    // The radius stays below half the coil's width of 5.6, so the ember lies within the coil.
    circle(pen, emberAt(burnt), 2.5);
    pen.fillStyle = cssColor(skin.seal);
    pen.fill();
  });

export const paintEmberGlow = (pen: Pen, size: Size, skin: Skin, burnt: number): void =>
  inDesign(pen, size, () => fillSoftDisc(pen, emberAt(burnt), 5, 4, skin.accentWash));
