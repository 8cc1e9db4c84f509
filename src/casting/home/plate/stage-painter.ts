import type { HasTime } from '#platform/spare-time.ts';
import { cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Skin } from '#ui/skin/skins.ts';
import { letterChanges } from '#ui/text/glyph-cache.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { paperGrainRevision } from '#ui/texture/paper-grain.ts';
import {
  drawPicture,
  type PicturePen,
  picturePen,
  ScenePictureHost,
} from '#ui/texture/picture-host.ts';
import {
  heartChanges,
  type PaintPlateOptions,
  paintCastDialPlate,
} from '../../painters/cast-dial-plate.ts';
import { type DialCaptionsInput, paintDialCaptions } from '../../painters/dial-captions.ts';
import { type PlateLightSource, paintPlateFlash } from '../../painters/plate-flash.ts';
import { type Region, ringLetters } from '../../painters/plate-labels.ts';
import { paintPlateLighting } from '../../painters/plate-lighting.ts';
import type { CastDialPlate } from '../../painters/plate-painting.ts';
import {
  captionMargin,
  drawGround,
  groundPicture,
  type PlatePictures,
  platePictures,
} from '../../painters/plate-pictures.ts';
import { plateRings } from '../../painters/plate-rings.ts';
import { type SceneLighting, skinLightPreset } from '../../painters/scene-lighting.ts';
import type { PlateDisc } from './stage-layout.ts';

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

interface StageMotion {
  readonly moving: boolean;
  /** Nothing has happened yet but that the first screen fades in. */
  readonly comesIn?: boolean;
}

/** A picture that is drawn layer by layer. */
interface GrowingPicture {
  readonly madeFrom: readonly unknown[];
  readonly pen: PicturePen;
  readonly layers: ((pen: Pen) => unknown)[];
}

/** The captions lie over the upper part of the plate's box. */
const captionsShare = 0.4;
type CaptionsKind = 'still' | 'inMotion';

const captionsSharpness = ({ pixelRatio, disc }: StageScene, kind: CaptionsKind): number =>
  kind === 'still' ? pixelRatio * disc.scale : pixelRatio;

const isSame = (a: readonly unknown[], b: readonly unknown[]): boolean =>
  a.length === b.length && a.every((part, place) => Object.is(part, b[place]));

/**
 * Draws ground, plate, light, captions and flash on one canvas, as their colours mix with what lies
 * under them. While something turns or moves, it puts the scene together from pictures; what stands
 * still is drawn sharply, and kept as a picture as soon as something plays over it.
 */
export class StagePainter {
  readonly #canvas: HTMLCanvasElement;
  readonly #pen: CanvasRenderingContext2D;
  readonly #ground = new ScenePictureHost();
  readonly #inMotion = new ScenePictureHost<PlatePictures>();
  readonly #still = new ScenePictureHost();
  readonly #captions = { still: new ScenePictureHost(), inMotion: new ScenePictureHost() };
  #former: ImageBitmap | undefined;
  /** What the last frame was drawn from: all of it, its still part, and the ground around it. */
  #lastFrame: readonly unknown[] = [];
  #lastStill: readonly unknown[] = [];
  #groundSeen: readonly unknown[] = [];
  #colours: readonly unknown[] = [];
  #firstArrivals: Arrivals | undefined;
  #growing: GrowingPicture | undefined;

  constructor(canvas: HTMLCanvasElement) {
    this.#canvas = canvas;
    this.#pen = canvas.getContext('2d', { alpha: false })!;
  }

  /** Forgets all that was drawn: the canvas is blank, or will be needed no more. */
  clear(): void {
    this.#lastFrame = [];
    this.#lastStill = [];
    this.#groundSeen = [];
    this.#growing = undefined;
    const captions = Object.values(this.#captions);
    for (const host of [this.#ground, this.#inMotion, this.#still, ...captions]) host.drop();
    this.#dropFormer();
  }

  /** Keeps what is seen now, to let it fade over what comes. */
  keepFormer(): void {
    const canvas = this.#canvas;
    if (canvas.width === 0 || canvas.height === 0) return;
    const former = drawPicture(canvas, 1, (pen) => pen.drawImage(canvas, 0, 0));
    this.#dropFormer();
    this.#former = former;
  }

  #dropFormer(): void {
    this.#former?.close();
    this.#former = undefined;
  }

  /** What makes ready, piece by piece, the pictures that a plate in motion is put together from. */
  motionPreparations(scene: StageScene): readonly (() => unknown)[] {
    const captions = () => this.#captionsPicture(scene, 'inMotion');
    const { preparations } = this.#picturesInMotion(scene);
    return scene.captionsOpacity > 0 ? [...preparations, captions] : preparations;
  }

  /** Whether what was drawn last had the same skin and light. */
  hasColoursOf({ skin, lighting }: StageScene): boolean {
    return isSame([skin, lighting], this.#colours);
  }

  /** There is nothing but the ground yet. */
  drawGroundAlone(scene: StageScene): void {
    fillGround(this.#pen, scene);
  }

  /** Goes on with the picture of the plate at rest, and tells whether it is whole. */
  makeReady(scene: StageScene, hasTime: HasTime, { comesIn = false } = {}): boolean {
    const { size, pixelRatio } = scene;
    const { settled, still } = comesIn
      ? this.#restingPlate(scene)
      : { settled: scene, still: stillPartsOf(scene) };
    if (isSame(still, this.#lastStill) || this.#still.has(still)) return true;
    if (!this.#growing || !isSame(still, this.#growing.madeFrom)) {
      const captions = () => this.#captionsPicture(settled, 'still');
      const layers = [...this.#stillLayers(settled), captions];
      this.#growing = { madeFrom: still, pen: picturePen(size, pixelRatio), layers };
    }
    const { pen, layers } = this.#growing;
    while (layers.length > 0 && hasTime()) layers.shift()!(pen);
    // The browser draws only then what was told to the pen, which takes as long as a layer.
    if (layers.length > 0 || !hasTime()) return false;
    this.#still.picture(still, () => pen.canvas.transferToImageBitmap());
    this.#growing = undefined;
    return true;
  }

  /** As the plate will stand when it has come in. Letters that arrive meanwhile are set then. */
  #restingPlate(scene: StageScene) {
    this.#firstArrivals ??= lateArrivals(scene);
    const settled = { ...scene, disc: { ...scene.disc, opacity: 1 } };
    return { settled, still: stillPartsOf(settled, this.#firstArrivals) };
  }

  draw(scene: StageScene, { moving, comesIn = false }: StageMotion): void {
    this.#colours = [scene.skin, scene.lighting];
    const isStill = !moving && scene.disc.opacity > 0.999;
    if (comesIn && !isStill) {
      this.#drawComingIn(scene);
      return;
    }
    const still = stillPartsOf(scene);
    const frame = [isStill, ...still, ...playingPartsOf(scene)];
    if (isSame(frame, this.#lastFrame)) return;
    this.#lastFrame = frame;
    if (isStill) this.#drawStill(scene, still);
    else this.#drawInMotion(scene);
    this.#lastStill = isStill ? still : [];

    const pen = this.#pen;
    pen.setTransform(scene.pixelRatio, 0, 0, scene.pixelRatio, 0, 0);
    paintPlateFlash(pen, scene.disc.centre, scene.flashRadius, scene.flash);
    this.#drawFormer(scene.formerOpacity);
  }

  #drawStill(scene: StageScene, still: readonly unknown[]): void {
    const pen = this.#pen;
    this.#groundSeen = [];
    if (isSame(still, this.#lastStill) || this.#still.has(still)) {
      const { size, pixelRatio } = scene;
      const picture = this.#still.picture(still, () =>
        drawPicture(size, pixelRatio, (brush) => this.#paintStill(brush, scene)),
      );
      pen.resetTransform();
      pen.drawImage(picture, 0, 0);
    } else {
      this.#paintStill(pen, scene);
    }
    inBox(pen, scene, () => {
      paintCastDialPlate(pen, boxOf(scene), plateIn(scene), { layer: 'stage' });
      this.#drawCaptions(scene, 'still');
    });
  }

  /**
   * The first screen fades in from the picture of the plate at rest, which is then there already;
   * those of a plate that turns would take as long again.
   */
  #drawComingIn(scene: StageScene): void {
    const pen = this.#pen;
    const { size, pixelRatio, disc } = scene;
    const { settled, still } = this.#restingPlate(scene);
    const picture = this.#still.picture(still, () =>
      drawPicture(size, pixelRatio, (brush) => this.#paintStill(brush, settled)),
    );
    this.#lastFrame = [];
    this.#lastStill = still;
    fillGround(pen, scene);
    pen.resetTransform();
    pen.globalAlpha = disc.opacity;
    pen.drawImage(picture, 0, 0);
    pen.globalAlpha = 1;
    inBox(pen, scene, () => {
      pen.globalAlpha = disc.opacity;
      this.#drawCaptions(scene, 'still');
    });
    this.#drawFormer(scene.formerOpacity);
  }

  #paintStill(pen: Pen, scene: StageScene): void {
    for (const paint of this.#stillLayers(scene)) paint(pen);
  }

  /** The ground, the plate without what plays over it, and the light. */
  #stillLayers(scene: StageScene): readonly ((pen: Pen) => void)[] {
    const { skin, lighting, disc, pixelRatio } = scene;
    const box = boxOf(scene);
    const plate = plateIn(scene);
    const isCasting = plate.castFrame !== undefined;
    const light = { light: lighting.dialLight, preset: skinLightPreset(skin), pixelRatio };
    const layer = (options: PaintPlateOptions) => (pen: Pen) =>
      paintCastDialPlate(pen, box, plate, options);
    const rings = plateRings.map(({ index }) => layer({ layer: 'ring', ringIndex: index }));
    // A cast plays on the innermost ring and the hub.
    const [innermost, ...others] = rings;
    const core = isCasting ? [] : [innermost!, layer({ layer: 'core' })];
    const layers: readonly ((pen: Pen) => void)[] = [
      (pen) => drawGround(pen, this.#groundPicture(scene), disc.boxSide),
      layer({ layer: 'base' }),
      ...others,
      ...core,
      (pen) => paintPlateLighting(pen, box, light),
    ];
    return [
      (pen) => fillGround(pen, scene),
      ...layers.map((paint) => (pen: Pen) => inBox(pen, scene, () => paint(pen))),
    ];
  }

  #drawInMotion(scene: StageScene): void {
    const pen = this.#pen;
    const { disc, flash, formerOpacity } = scene;
    const pictures = this.#picturesInMotion(scene);
    // The ground around a plate that only turns is there already.
    const ground = [pictures, disc.centre.x, disc.centre.y, disc.scale, disc.opacity];
    const isCovered = flash.shown > 0 || formerOpacity > 0;
    if (isCovered || !isSame(ground, this.#groundSeen)) {
      fillGround(pen, scene);
      inBox(pen, scene, () => {
        pen.globalAlpha = disc.opacity;
        drawGround(pen, this.#groundPicture(scene), disc.boxSide);
      });
    }
    this.#groundSeen = isCovered ? [] : ground;
    inBox(pen, scene, () => {
      pen.globalAlpha = disc.opacity;
      pictures.draw(pen, plateIn(scene));
      this.#drawCaptions(scene, 'inMotion');
    });
  }

  #groundPicture({ lighting, disc }: StageScene): ImageBitmap {
    const side = disc.boxSide;
    return this.#ground.picture([lighting, side], () => groundPicture({ lighting, side }));
  }

  #picturesInMotion(scene: StageScene): PlatePictures {
    const { skin, lighting, disc, pixelRatio, plate } = scene;
    return this.#inMotion.picture(faceOf(scene), () => {
      const face = { ...plate, skin, light: lighting.dialLight };
      const input = { skin, lighting, side: disc.boxSide, pixelRatio, plate: face };
      return platePictures(input, () => this.#groundPicture(scene));
    });
  }

  #drawCaptions(scene: StageScene, kind: CaptionsKind): void {
    const { captionsOpacity, disc } = scene;
    if (captionsOpacity <= 0) return;
    const picture = this.#captionsPicture(scene, kind);
    const sharpness = captionsSharpness(scene, kind);
    const [width, height] = [picture.width / sharpness, picture.height / sharpness];
    const margin = captionMargin * disc.boxSide;
    const pen = this.#pen;
    pen.globalAlpha *= captionsOpacity;
    pen.drawImage(picture, -margin, -margin, width, height);
  }

  /** Set once and kept: they stand still while the plate turns under them. */
  #captionsPicture(scene: StageScene, kind: CaptionsKind): ImageBitmap {
    const { captions, skin, lighting, disc, size } = scene;
    const { boxSide, centre } = disc;
    const margin = captionMargin * boxSide;
    const strip = {
      width: boxSide + 2 * margin,
      height: captionsShare * boxSide + margin,
    };
    const sharpness = captionsSharpness(scene, kind);
    const sideRoom = Math.min(centre.x, size.width - centre.x);
    const input = { ...captions, skin, moonShadow: lighting.background, sideRoom };
    const changes = letterChanges(`${captions.left}${captions.right}`);
    const madeFrom = [...Object.values(input), boxSide, sharpness, changes];
    return this.#captions[kind].picture(madeFrom, () =>
      drawPicture(strip, sharpness, (pen) => {
        pen.translate(margin, margin);
        paintDialCaptions(pen, { width: boxSide, height: boxSide }, input);
      }),
    );
  }

  #drawFormer(opacity: number): void {
    const former = this.#former;
    if (!former) return;
    if (opacity <= 0) {
      this.#dropFormer();
      return;
    }
    const pen = this.#pen;
    const { width, height } = this.#canvas;
    pen.resetTransform();
    pen.globalAlpha = opacity;
    pen.drawImage(former, 0, 0, width, height);
    pen.globalAlpha = 1;
  }
}

/** Letters and the paper's grain come late, and change what was drawn without them. */
const lateArrivals = ({ plate }: StageScene) => ({
  face: [letterChanges(ringLetters(plate.language)), paperGrainRevision.value],
  heart: heartChanges(plate.signName),
});

type Arrivals = ReturnType<typeof lateArrivals>;

/** What the plate looks like, however it is turned and whatever stands in its middle. */
function faceOf(scene: StageScene, { face }: Arrivals = lateArrivals(scene)): readonly unknown[] {
  const { skin, lighting, disc, pixelRatio, plate } = scene;
  const { hourBranch, termName, cycleIndex, language } = plate;
  const texts = [hourBranch, termName, cycleIndex, language];
  return [skin, lighting, disc.boxSide, pixelRatio, ...texts, ...face];
}

/** What has to stay the same for a plate that stands still. */
function stillPartsOf(scene: StageScene, arrived = lateArrivals(scene)): readonly unknown[] {
  const { disc, size, plate } = scene;
  return [
    ...[...faceOf(scene, arrived), plate.signName, arrived.heart],
    ...[disc.centre.x, disc.centre.y, disc.scale, disc.opacity, size.width, size.height],
    ...[...plate.ringRadians, plate.castFrame === undefined],
    ...[plate.turnProgress, plate.progressOpacity, plate.pressGlow],
  ];
}

/** What plays over it. */
const playingPartsOf = (scene: StageScene): readonly unknown[] => [
  scene.plate.castFrame,
  ...Object.values(scene.captions),
  scene.captionsOpacity,
  scene.flash.shown,
  scene.formerOpacity,
];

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

function fillGround(pen: Pen, { size, pixelRatio, lighting }: StageScene): void {
  pen.setTransform(pixelRatio, 0, 0, pixelRatio, 0, 0);
  pen.fillStyle = cssColor(lighting.background);
  pen.fillRect(0, 0, size.width, size.height);
}

/** Draws in the coordinates of the plate's box, wherever the plate is and however large. */
function inBox(pen: Pen, { disc, pixelRatio }: StageScene, draw: () => void): void {
  const { centre, scale, boxSide } = disc;
  const half = (boxSide / 2) * scale;
  const zoom = pixelRatio * scale;
  // At its own size its pictures lie on whole pixels.
  const onPixel = (place: number) => (scale === 1 ? Math.round(place) : place);
  const left = onPixel((centre.x - half) * pixelRatio);
  const top = onPixel((centre.y - half) * pixelRatio);
  pen.save();
  pen.setTransform(zoom, 0, 0, zoom, left, top);
  draw();
  pen.restore();
}
