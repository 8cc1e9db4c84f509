import type { AppLanguage } from '#l10n/app-language.ts';
import { whenBlank } from '#ui/layout/when-blank.ts';
import { afterNextFrame, drawThisFrame } from '#ui/motion/frame-loop.ts';
import type { Skin } from '#ui/skin/skins.ts';
import { glyphCacheGeneration } from '#ui/text/glyph-cache.ts';
import type { RingLook, RingPainter } from './ring-drawing.ts';
import type { RingPose } from './ring-pose.ts';

export type RingPainterClass<Shown> = new (look: RingLook) => RingPainter<Shown>;

export interface RingScene<Shown> {
  readonly Painter: RingPainterClass<Shown>;
  readonly skin: Skin;
  readonly language: AppLanguage;
  /** The width of the ring's box, in logical pixels and in the ring's own units. */
  readonly side: number;
  readonly units: number;
  /** Both are read again on every frame on which something has moved. */
  readonly pose: () => RingPose;
  readonly shown: () => Shown;
}

/** How far marks at the rim reach out of the box, as a share of its side. */
const rimMargin = 0.05;

const sharpest = 3;
const quietMs = 180;

/** Draws a ring on its canvas once a frame while anything on it moves. */
export class RingShow<Shown> {
  readonly #canvas: HTMLCanvasElement;
  readonly #stops: readonly (() => void)[];
  #scene: RingScene<Shown> | undefined;
  #painter: RingPainter<Shown> | undefined;
  /** What the painter was made for. */
  #look: (RingLook & Pick<RingScene<Shown>, 'Painter'>) | undefined;
  #quietTimer: ReturnType<typeof setTimeout> | undefined;
  #isActive = false;
  #hasNewLetters = false;

  constructor(canvas: HTMLCanvasElement) {
    this.#canvas = canvas;
    this.#stops = [
      glyphCacheGeneration.listen(() => {
        this.#hasNewLetters = true;
        this.#takeLetters();
      }),
      whenBlank(canvas, this.#drawAnew),
    ];
  }

  play(scene: RingScene<Shown>): void {
    const isFirst = !this.#scene;
    this.#scene = scene;
    // Setting all its letters takes long, and the page around it can be seen before.
    if (isFirst) afterNextFrame(this.moved);
    else this.moved();
  }

  /** While its page comes, or lies under another one, the ring keeps the letters that it has. */
  setActive(isActive: boolean): void {
    this.#isActive = isActive;
    this.#takeLetters();
  }

  /** Fonts come in many pieces, and new letters for each would be too much work. */
  #takeLetters(): void {
    if (this.#isActive && this.#hasNewLetters) this.#afterQuiet(this.#drawAnew);
  }

  readonly moved = (): void => {
    drawThisFrame(this.#draw);
  };

  close(): void {
    clearTimeout(this.#quietTimer);
    for (const stop of this.#stops) stop();
    this.#painter?.close();
    this.#scene = undefined;
  }

  readonly #drawAnew = (): void => {
    this.#look = undefined;
    this.#hasNewLetters = false;
    this.moved();
  };

  #afterQuiet(call: () => void): void {
    clearTimeout(this.#quietTimer);
    this.#quietTimer = setTimeout(call, quietMs);
  }

  readonly #draw = (): void => {
    const scene = this.#scene;
    if (!scene || scene.side <= 0) return;
    this.#prepare(scene);
    const { width } = this.#canvas;
    const pen = this.#canvas.getContext('2d')!;
    const scale = width / (1 + 2 * rimMargin) / scene.units;
    pen.setTransform(1, 0, 0, 1, 0, 0);
    pen.clearRect(0, 0, width, width);
    pen.setTransform(scale, 0, 0, scale, width / 2, width / 2);
    this.#painter!.paint(pen, scene.pose(), scene.shown());
  };

  /**
   * Sets the letters for another look. A ring that only changes its size is stretched, and drawn
   * sharply again when it has found it.
   */
  #prepare({ Painter, skin, language, side, units }: RingScene<Shown>): void {
    const pixelRatio = Math.min(devicePixelRatio, sharpest);
    const look = { Painter, skin, language, unit: side / units, pixelRatio };
    const last = this.#look;
    const isAlike = last?.Painter === Painter && last.skin === skin && last.language === language;
    if (isAlike) {
      if (last.unit !== look.unit || last.pixelRatio !== pixelRatio)
        this.#afterQuiet(this.#drawAnew);
      return;
    }
    this.#look = look;
    this.#painter?.close();
    this.#painter = new Painter(look);
    const pixels = Math.round(side * (1 + 2 * rimMargin) * pixelRatio);
    Object.assign(this.#canvas, { width: pixels, height: pixels });
  }
}
