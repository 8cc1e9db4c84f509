import { cssColor } from '#ui/color/color.ts';
import type { Skin } from '#ui/skin/skins.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { drawPicture, ScenePictureHost } from '#ui/texture/picture-host.ts';
import {
  heartChanges,
  paintBody,
  paintCharge,
  paintCore,
  paintCross,
  paintHubFace,
  paintPointer,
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
import { type PlateStamps, plateStamps } from './plate-stamps.ts';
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
/** From the middle to the edge of the hub, as a share of the box. */
const hubShare = 0.12;
/** The outermost of the plate, in its own units. */
const rimRadius = 493;
/** How far the beam of light reaches, in radii of the plate. */
const groundReach = 3.5;

/** The ground around the plate in its light, without the plate; its middle is the plate's. */
export function groundPicture({
  lighting,
  side,
}: Pick<PlatePicturesInput, 'lighting' | 'side'>): ImageBitmap {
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

/** Draws a plate in motion: only ticks, letters and light anew, between pictures of the rest. */
export interface PlatePictures {
  draw(pen: Pen, plate: CastDialPlate): void;
  /** Makes the pictures one by one, before the first drawing needs them all. */
  readonly preparations: readonly (() => unknown)[];
  /** Lets the pictures go. */
  close(): void;
}

/** The ground is asked for when it is drawn, as whoever keeps it may have let the first one go. */
export function platePictures(input: PlatePicturesInput, ground: () => ImageBitmap): PlatePictures {
  const { skin, lighting, side, pixelRatio, plate: first } = input;
  const light = lighting.dialLight;
  const place = platePlaceIn({ width: side, height: side });
  const look = plateLookOf(skin, light);
  const lightingInput = { light, preset: skinLightPreset(skin), pixelRatio };
  const still = { ...first, castFrame: undefined, pressGlow: 0 };

  /** A square of the plate's box, in whole pixels, so that lines stay as sharp as they are drawn. */
  const pieceOf = (from: number, to: number, paint: (painting: PlatePainting) => void) => {
    const start = Math.floor(from * side * pixelRatio) / pixelRatio;
    const length = to * side - start;
    const picture = drawPicture({ width: length, height: length }, pixelRatio, (pen) => {
      pen.translate(-start, -start);
      paint({ pen, place, look, plate: still });
    });
    const [width, height] = [picture.width / pixelRatio, picture.height / pixelRatio];
    return {
      place: (pen: Pen) => pen.drawImage(picture, start, start, width, height),
      close: () => picture.close(),
    };
  };

  const size = { width: side, height: side };
  const grounds = new ScenePictureHost<ReturnType<typeof pieceOf>>();
  const under = () =>
    grounds.picture([], () =>
      pieceOf(-captionMargin, 1 + captionMargin, (painting) => {
        drawGround(painting.pen, ground(), side);
        paintBody(painting);
        for (const ring of plateRings) paintRingGround(painting, ring);
        paintRim(painting);
        paintPlateGrain(painting.pen, size, lightingInput);
      }),
    );
  const hubs = new ScenePictureHost<ReturnType<typeof pieceOf>>();
  const hubOf = ({ signName }: CastDialPlate) =>
    hubs.picture([signName, heartChanges(signName)], () =>
      pieceOf(0.5 - hubShare, 0.5 + hubShare, (painting) =>
        paintHubFace({ ...painting, plate: { ...still, signName } }),
      ),
    );
  const sheets = new ScenePictureHost<PlateStamps>();
  const stamps = () => sheets.picture([], () => plateStamps(first, look, place, pixelRatio));

  return {
    preparations: [under, () => hubOf(first), stamps],
    close() {
      for (const host of [grounds, hubs, sheets]) host.drop();
    },
    draw(pen, plate) {
      const painting: PlatePainting = { pen, place, look, plate, stamps: stamps() };
      const isCasting = plate.castFrame !== undefined;
      pen.save();
      if (pen.globalAlpha < 1) {
        // The ground shines through already and must not be laid on twice.
        pen.beginPath();
        pen.arc(place.centre.x, place.centre.y, rimRadius * place.unit, 0, 2 * Math.PI);
        pen.clip();
      }
      under().place(pen);
      pen.restore();
      for (const ring of plateRings)
        if (ring.index > 0 || !isCasting) paintRingMarks(painting, ring);
      if (!isCasting) {
        hubOf(plate).place(pen);
        paintPressGlow(painting);
        paintCross(painting);
        paintPointer(painting);
        paintCharge(painting);
      }
      paintPlateLight(pen, size, lightingInput);
      // A cast plays above the light.
      if (isCasting) paintCore(painting);
    },
  };
}
