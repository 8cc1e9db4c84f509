import { cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Skin } from '#ui/skin/skins.ts';
import { glyphCacheGeneration } from '#ui/text/glyph-cache.ts';
import { paperGrainRevision } from '#ui/texture/paper-grain.ts';
import { paintCastDialPlate } from '../../painters/cast-dial-plate.ts';
import { type DialCaptionsInput, paintDialCaptions } from '../../painters/dial-captions.ts';
import { type PlateLightSource, paintPlateFlash } from '../../painters/plate-flash.ts';
import type { Region } from '../../painters/plate-labels.ts';
import { paintPlateLighting } from '../../painters/plate-lighting.ts';
import type { CastDialPlate } from '../../painters/plate-painting.ts';
import { drawGround, type PlatePictures, platePictures } from '../../painters/plate-pictures.ts';
import { type SceneLighting, skinLightPreset } from '../../painters/scene-lighting.ts';
import type { PlateDisc } from './stage-layout.ts';

type Context = OffscreenCanvasRenderingContext2D | CanvasRenderingContext2D;

export interface StageScene {
  readonly size: Size;
  readonly pixelRatio: number;
  readonly skin: Skin;
  readonly lighting: SceneLighting;
  readonly disc: PlateDisc;
  readonly plate: Omit<CastDialPlate, 'skin' | 'light' | 'visibleRegion'>;
  readonly captions: Omit<DialCaptionsInput, 'skin' | 'moonShadow' | 'sideRoom'>;
  readonly captionsOpacity: number;
  readonly flash: Pick<PlateLightSource, 'colour' | 'shown'>;
  readonly flashRadius: number;
  /** What was seen before skin or sky changed fades over the new picture. */
  readonly formerOpacity: number;
}

/** Remembers the last thing made, until what it was made from is different. */
function remembered<Value>() {
  let key: readonly unknown[] = [];
  let value: Value | undefined;
  return (next: readonly unknown[], make: () => Value): Value => {
    if (value === undefined || next.some((part, place) => !Object.is(part, key[place]))) {
      key = next;
      value = make();
    }
    return value;
  };
}

function blankCanvas({ width, height }: Size): OffscreenCanvasRenderingContext2D {
  return new OffscreenCanvas(width, height).getContext('2d')!;
}

/**
 * Draws ground, plate, light, captions and flash on one canvas, as their colours mix with what lies
 * under them. While something turns or moves, it puts the scene together from pictures; what stands
 * still is drawn sharply once, and only what plays over it is drawn again.
 */
export class StagePainter {
  readonly #canvas: HTMLCanvasElement;
  readonly #pen: CanvasRenderingContext2D;
  readonly #pictures = remembered<PlatePictures>();
  readonly #still = remembered<OffscreenCanvasRenderingContext2D>();
  #former: OffscreenCanvasRenderingContext2D | undefined;

  constructor(canvas: HTMLCanvasElement) {
    this.#canvas = canvas;
    this.#pen = canvas.getContext('2d', { alpha: false })!;
  }

  /** Keeps what is seen now, to let it fade over what comes. */
  keepFormer(): void {
    const { width, height } = this.#canvas;
    if (width === 0 || height === 0) return;
    this.#former = blankCanvas({ width, height });
    this.#former.drawImage(this.#canvas, 0, 0);
  }

  draw(scene: StageScene, { moving }: { readonly moving: boolean }): void {
    const pen = this.#pen;
    pen.resetTransform();
    const sharp = !moving && scene.disc.opacity > 0.999;
    if (sharp) {
      pen.drawImage(this.#stillPicture(scene).canvas, 0, 0);
      inBox(pen, scene, () => {
        paintCastDialPlate(pen, boxOf(scene), plateIn(scene), { layer: 'stage' });
        this.#drawCaptions(scene);
      });
    } else {
      const pictures = this.#platePictures(scene);
      fillGround(pen, scene);
      inBox(pen, scene, () => {
        pen.globalAlpha = scene.disc.opacity;
        if (scene.disc.opacity > 0) {
          drawGround(pen, pictures.ground, scene.disc.boxSide);
          pictures.draw(pen, plateIn(scene));
          this.#drawCaptions(scene);
        }
      });
    }
    pen.setTransform(scene.pixelRatio, 0, 0, scene.pixelRatio, 0, 0);
    paintPlateFlash(pen, scene.disc.centre, scene.flashRadius, scene.flash);
    this.#drawFormer(scene);
  }

  #platePictures({ skin, lighting, disc, pixelRatio, plate }: StageScene): PlatePictures {
    const { hourBranch, termName, cycleIndex, language } = plate;
    const texts = [hourBranch, termName, cycleIndex, language, glyphCacheGeneration.value];
    const key = [skin, lighting, disc.boxSide, pixelRatio, paperGrainRevision.value, ...texts];
    return this.#pictures(key, () =>
      platePictures({
        skin,
        lighting,
        side: disc.boxSide,
        pixelRatio,
        plate: { ...plate, skin, light: lighting.dialLight },
      }),
    );
  }

  #stillPicture(scene: StageScene): OffscreenCanvasRenderingContext2D {
    const { skin, lighting, disc, plate, pixelRatio } = scene;
    const { castFrame, angles, ...rest } = plate;
    const canvas = this.#canvas;
    const key = [
      this.#platePictures(scene),
      ...[disc.centre.x, disc.centre.y, disc.scale, canvas.width, canvas.height],
      ...angles,
      castFrame === undefined,
      ...[rest.signName, rest.turnProgress, rest.progressOpacity, rest.pressGlow],
    ];
    return this.#still(key, () => {
      const pen = blankCanvas(canvas);
      const box = boxOf(scene);
      fillGround(pen, scene);
      inBox(pen, scene, () => {
        drawGround(pen, this.#platePictures(scene).ground, disc.boxSide);
        paintCastDialPlate(pen, box, plateIn(scene), { layer: 'plate' });
        const preset = skinLightPreset(skin);
        paintPlateLighting(pen, box, { light: lighting.dialLight, preset, pixelRatio });
      });
      return pen;
    });
  }

  #drawCaptions({ captions, captionsOpacity, skin, lighting, disc, size }: StageScene): void {
    if (captionsOpacity <= 0) return;
    const pen = this.#pen;
    pen.globalAlpha *= captionsOpacity;
    const sideRoom = Math.min(disc.centre.x, size.width - disc.centre.x) / disc.scale;
    const input = { ...captions, skin, moonShadow: lighting.background, sideRoom };
    paintDialCaptions(pen, { width: disc.boxSide, height: disc.boxSide }, input);
  }

  #drawFormer({ formerOpacity }: StageScene): void {
    const former = this.#former;
    if (!former) return;
    if (formerOpacity <= 0) {
      this.#former = undefined;
      return;
    }
    const pen = this.#pen;
    pen.resetTransform();
    pen.globalAlpha = formerOpacity;
    pen.drawImage(former.canvas, 0, 0, this.#canvas.width, this.#canvas.height);
    pen.globalAlpha = 1;
  }
}

const boxOf = ({ disc }: StageScene): Size => ({ width: disc.boxSide, height: disc.boxSide });

const plateIn = (scene: StageScene): CastDialPlate => ({
  ...scene.plate,
  skin: scene.skin,
  light: scene.lighting.dialLight,
  visibleRegion: visibleRegion(scene),
});

/** The window in the coordinates of the plate's box, when it shows only a part of the plate. */
function visibleRegion({ size, disc }: StageScene): Region | undefined {
  const { centre, scale, boxSide } = disc;
  if (scale <= 1.01) return undefined;
  const half = boxSide / 2;
  return {
    left: half - centre.x / scale,
    top: half - centre.y / scale,
    right: half + (size.width - centre.x) / scale,
    bottom: half + (size.height - centre.y) / scale,
  };
}

function fillGround(pen: Context, { size, pixelRatio, lighting }: StageScene): void {
  pen.setTransform(pixelRatio, 0, 0, pixelRatio, 0, 0);
  pen.fillStyle = cssColor(lighting.background);
  pen.fillRect(0, 0, size.width, size.height);
}

/** Draws in the coordinates of the plate's box, wherever the plate is and however large. */
function inBox(pen: Context, { disc, pixelRatio }: StageScene, draw: () => void): void {
  const { centre, scale, boxSide } = disc;
  const half = (boxSide / 2) * scale;
  const zoom = pixelRatio * scale;
  pen.save();
  pen.setTransform(
    zoom,
    0,
    0,
    zoom,
    (centre.x - half) * pixelRatio,
    (centre.y - half) * pixelRatio,
  );
  draw();
  pen.restore();
}
