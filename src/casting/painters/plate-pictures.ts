import { cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Skin } from '#ui/skin/skins.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { paintBody, paintCore, paintRingGround, paintRingMarks } from './cast-dial-plate.ts';
import { paintDialAmbient } from './dial-ambient.ts';
import { paintPlateGrain, paintPlateLight } from './plate-lighting.ts';
import { plateLookOf, platePlaceIn } from './plate-look.ts';
import type { CastDialPlate, PlatePainting } from './plate-painting.ts';
import { plateRings } from './plate-rings.ts';
import { plateStamps } from './plate-stamps.ts';
import { type SceneLighting, skinLightPreset } from './scene-lighting.ts';

/** What of a plate doesn't turn. */
export interface PlatePicturesInput {
  readonly skin: Skin;
  readonly lighting: SceneLighting;
  /** The side of the plate's box, in logical pixels. */
  readonly side: number;
  readonly pixelRatio: number;
  /** Its labels are made ready for stamping. */
  readonly plate: CastDialPlate;
}

/** The ground is soft all over: a quarter of the pixels show it just as well. */
const groundScale = 0.5;
/** How far the beam of light reaches, in radii of the plate. */
const groundReach = 3.5;

function picture(side: number, scale: number, paint: (pen: Pen, size: Size) => void) {
  const pixels = Math.ceil(side * scale);
  const canvas = new OffscreenCanvas(pixels, pixels);
  const pen = canvas.getContext('2d')!;
  pen.scale(pixels / side, pixels / side);
  paint(pen, { width: side, height: side });
  return canvas;
}

/** The ground around the plate in its light, without the plate; its middle is the plate's. */
export function groundPicture({ lighting, side }: PlatePicturesInput): OffscreenCanvas {
  const whole = groundSide(side);
  return picture(whole, groundScale, (pen) => {
    pen.fillStyle = cssColor(lighting.background);
    pen.fillRect(0, 0, whole, whole);
    pen.translate((whole - side) / 2, (whole - side) / 2);
    paintDialAmbient(pen, { width: side, height: side }, lighting.castLight);
  });
}

const groundSide = (side: number): number => groundReach * 0.92 * side;

export function drawGround(pen: Pen, ground: OffscreenCanvas, side: number): void {
  const whole = groundSide(side);
  pen.imageSmoothingQuality = 'high';
  pen.drawImage(ground, (side - whole) / 2, (side - whole) / 2, whole, whole);
}

/** Draws a plate in motion: only ticks and letters anew, between pictures of all the rest. */
export interface PlatePictures {
  readonly ground: OffscreenCanvas;
  draw(pen: Pen, plate: CastDialPlate): void;
}

export function platePictures(input: PlatePicturesInput): PlatePictures {
  const { skin, lighting, side, pixelRatio, plate: first } = input;
  const light = lighting.dialLight;
  const size = { width: side, height: side };
  const place = platePlaceIn(size);
  const look = plateLookOf(skin, light);
  const lightingInput = { light, preset: skinLightPreset(skin), pixelRatio };
  const outerRings = plateRings.filter(({ index }) => index > 0);

  const ground = groundPicture(input);
  const under = picture(side, pixelRatio, (pen) => {
    drawGround(pen, ground, side);
    const painting: PlatePainting = { pen, place, look, plate: first };
    paintBody(painting);
    for (const ring of outerRings) paintRingGround(painting, ring);
    paintPlateGrain(pen, size, lightingInput);
  });
  const shine = light?.lightLayer
    ? picture(side, pixelRatio, (pen) => paintPlateLight(pen, size, lightingInput))
    : undefined;
  const stamps = plateStamps(first, look, place, pixelRatio);

  return {
    ground,
    draw(pen, plate) {
      const painting: PlatePainting = { pen, place, look, plate, stamps };
      const { castFrame } = plate;
      pen.drawImage(under, 0, 0, side, side);
      for (const ring of outerRings) paintRingMarks(painting, ring);
      // A cast plays above the light.
      if (!castFrame) paintCore(painting);
      if (shine) pen.drawImage(shine, 0, 0, side, side);
      if (castFrame) paintCore(painting);
    },
  };
}
