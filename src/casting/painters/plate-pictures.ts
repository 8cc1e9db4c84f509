import { cssColor } from '#ui/color/color.ts';
import type { Skin } from '#ui/skin/skins.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { drawPicture } from '#ui/texture/picture-host.ts';
import {
  paintBody,
  paintCharge,
  paintCore,
  paintHubInMetal,
  paintPressGlow,
  paintRim,
  paintRingGround,
  paintRingMarks,
} from './cast-dial-plate.ts';
import { paintDialAmbient } from './dial-ambient.ts';
import { paintPlateGrain, paintPlateLight } from './plate-lighting.ts';
import { plateLookOf, platePlaceIn } from './plate-look.ts';
import type { CastDialPlate, PlatePainting } from './plate-painting.ts';
import { plateRings } from './plate-rings.ts';
import { plateStamps } from './plate-stamps.ts';
import { type SceneLighting, skinLightPreset } from './scene-lighting.ts';

/** How far the captions along the rim reach out of the plate's box, as a share of its side. */
export const captionMargin = 0.05;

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

/** The ground around the plate in its light, without the plate; its middle is the plate's. */
function groundPicture({ lighting, side }: PlatePicturesInput): ImageBitmap {
  const whole = groundSide(side);
  return drawPicture({ width: whole, height: whole }, groundScale, (pen) => {
    pen.fillStyle = cssColor(lighting.background);
    pen.fillRect(0, 0, whole, whole);
    pen.translate((whole - side) / 2, (whole - side) / 2);
    paintDialAmbient(pen, { width: side, height: side }, lighting.castLight);
  });
}

const groundSide = (side: number): number => groundReach * 0.92 * side;

export function drawGround(pen: Pen, ground: ImageBitmap, side: number): void {
  const whole = groundSide(side);
  pen.imageSmoothingQuality = 'high';
  pen.drawImage(ground, (side - whole) / 2, (side - whole) / 2, whole, whole);
}

const placePicture = (pen: Pen, picture: ImageBitmap, at: number, sharpness: number): void =>
  pen.drawImage(picture, at, at, picture.width / sharpness, picture.height / sharpness);

/** Draws a plate in motion: only ticks and letters anew, between pictures of all the rest. */
export interface PlatePictures {
  readonly ground: ImageBitmap;
  /** Lets the pictures go. */
  close(): void;
  draw(pen: Pen, plate: CastDialPlate): void;
}

export function platePictures(input: PlatePicturesInput): PlatePictures {
  const { skin, lighting, side, pixelRatio, plate: first } = input;
  const light = lighting.dialLight;
  const size = { width: side, height: side };
  const place = platePlaceIn(size);
  const look = plateLookOf(skin, light);
  const lightingInput = { light, preset: skinLightPreset(skin), pixelRatio };
  const still = { ...first, castFrame: undefined, pressGlow: 0 };

  const ground = groundPicture(input);
  // In whole pixels, so that lines stay as sharp as they were drawn.
  const margin = Math.round(captionMargin * side * pixelRatio) / pixelRatio;
  const whole = side + 2 * margin;
  const under = drawPicture({ width: whole, height: whole }, pixelRatio, (pen) => {
    pen.translate(margin, margin);
    drawGround(pen, ground, side);
    const painting: PlatePainting = { pen, place, look, plate: still };
    paintBody(painting);
    for (const ring of plateRings) paintRingGround(painting, ring);
    paintRim(painting);
    paintPlateGrain(pen, size, lightingInput);
  });
  const over = drawPicture(size, pixelRatio, (pen) => {
    paintHubInMetal({ pen, place, look, plate: still });
  });
  const stamps = plateStamps(first, look, place, pixelRatio);

  return {
    ground,
    close() {
      for (const picture of [ground, under, over, stamps.sheet]) picture.close();
    },
    draw(pen, plate) {
      const painting: PlatePainting = { pen, place, look, plate, stamps };
      const isCasting = plate.castFrame !== undefined;
      placePicture(pen, under, -margin, pixelRatio);
      for (const ring of plateRings)
        if (ring.index > 0 || !isCasting) paintRingMarks(painting, ring);
      if (!isCasting) paintCharge(painting);
      placePicture(pen, over, 0, pixelRatio);
      paintPlateLight(pen, size, lightingInput);
      // A cast plays above the light.
      if (isCasting) paintCore(painting);
      else paintPressGlow(painting);
    },
  };
}
