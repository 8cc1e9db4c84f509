import type { Listenable } from '#base/notifier.ts';
import type { Clock } from '#platform/clock.ts';
import { clearPen } from '#ui/layout/clear-pen.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { whenBlank } from '#ui/layout/when-blank.ts';
import { drawThisFrame, everyFrame } from '#ui/motion/frame-loop.ts';
import { glyphCacheGeneration } from '#ui/text/glyph-cache.ts';
import type { AskGlowModel } from './ask-glow-model.ts';
import { type DockBox, setLight } from './glow-light.ts';
import type { GlowPalette } from './glow-palette.ts';
import {
  type DialLetters,
  dialLetters,
  lightOpacity,
  meshStep,
  paintDial,
  paintLight,
} from './paint-glow.ts';

/** A hair less than a thirtieth, so that every other frame of a usual screen takes a step. */
const stepSeconds = 0.94 / 30;
const longestStepSeconds = 0.1;

const sharpest = 3;

interface MovingShare extends Listenable {
  readonly value: number;
}

/** The dock in front of the light. */
export interface GlowDock {
  /** 0 at rest, 1 when it is open for typing. */
  readonly expansion: MovingShare;
  /** 1 when it is narrowed to a pill. */
  readonly shrink: MovingShare;
  /** Where it stands in the window, and its corners; nothing until that is known. */
  readonly box: () => DockBox | undefined;
}

export interface GlowCanvases {
  /** Small, and stretched by the page: light has no edges. */
  readonly light: HTMLCanvasElement;
  readonly dial: HTMLCanvasElement;
}

export interface GlowScene extends Size {
  readonly palette: GlowPalette;
  readonly dock: GlowDock | undefined;
}

/** Draws the light behind the dock whenever something about it moves. */
export class GlowShow {
  readonly #canvases: GlowCanvases;
  readonly #model: AskGlowModel;
  readonly #stops: readonly (() => void)[];
  #scene: GlowScene | undefined;
  #mesh: ImageData | undefined;
  /** For the present palette and the present fonts. */
  #letters: DialLetters | undefined;

  constructor(canvases: GlowCanvases, model: AskGlowModel) {
    this.#canvases = canvases;
    this.#model = model;
    this.#stops = [
      model.listen(this.#moved),
      glyphCacheGeneration.listen(this.#setLettersAnew),
      whenBlank(canvases.dial, this.#moved),
    ];
  }

  /** Gives the call that ends it. */
  show(scene: GlowScene): () => void {
    if (scene.palette !== this.#scene?.palette) this.#setLettersAnew();
    this.#scene = scene;
    this.#draw();
    const { dock } = scene;
    const stops = dock && [dock.expansion.listen(this.#moved), dock.shrink.listen(this.#moved)];
    return () => {
      for (const stop of stops ?? []) stop();
    };
  }

  close(): void {
    for (const stop of this.#stops) stop();
    this.#letters?.close();
    this.#scene = undefined;
  }

  readonly #moved = (): void => {
    drawThisFrame(this.#draw);
  };

  readonly #setLettersAnew = (): void => {
    this.#letters?.close();
    this.#letters = undefined;
    this.#moved();
  };

  readonly #draw = (): void => {
    if (!this.#scene || this.#scene.width <= 0) return;
    const { width, height, palette, dock } = this.#scene;
    const { expansion, shrink } = dock ?? {};
    const light = setLight(this.#model, {
      width,
      height,
      dock: this.#dockHere(dock?.box()),
      expansion: expansion?.value ?? 0,
      shrink: shrink?.value ?? 0,
    });
    const free = height - light.height;

    const mesh = this.#meshFor({ width, height });
    paintLight(mesh, free, light, palette);
    const canvas = this.#canvases.light;
    canvas.getContext('2d')!.putImageData(mesh, 0, 0);
    canvas.style.opacity = `${lightOpacity(light, this.#model, palette)}`;

    const pixelRatio = Math.min(devicePixelRatio, sharpest);
    this.#letters ??= dialLetters(palette, pixelRatio);
    const pen = clearPen(this.#canvases.dial, { width, height }, pixelRatio);
    pen.translate(0, free);
    paintDial(pen, light, this.#model, { palette, letters: this.#letters });
  };

  #dockHere(box: DockBox | undefined): DockBox | undefined {
    if (!box) return undefined;
    const { left, top } = this.#canvases.dial.getBoundingClientRect();
    return {
      ...box,
      left: box.left - left,
      right: box.right - left,
      top: box.top - top,
      bottom: box.bottom - top,
    };
  }

  #meshFor({ width, height }: Size): ImageData {
    const columns = Math.ceil(width / meshStep) + 1;
    const rows = Math.ceil(height / meshStep) + 1;
    if (this.#mesh?.width === columns && this.#mesh.height === rows) return this.#mesh;
    const canvas = this.#canvases.light;
    Object.assign(canvas, { width: columns, height: rows });
    canvas.style.width = `${columns * meshStep}px`;
    canvas.style.height = `${rows * meshStep}px`;
    this.#mesh = new ImageData(columns, rows);
    return this.#mesh;
  }
}

/** Lets the light live until the call that comes back. */
export function runGlow(model: AskGlowModel, clock: Clock, expansion: () => number): () => void {
  let lastMs: number | undefined;
  let waited = 0;
  model.catchUp(clock.now());
  return everyFrame((nowMs) => {
    waited += (nowMs - (lastMs ?? nowMs)) / 1000;
    lastMs = nowMs;
    if (waited < stepSeconds) return true;
    const isLate = waited > longestStepSeconds;
    model.step(isLate ? longestStepSeconds : waited, expansion());
    // The phone was locked, and the mood went on.
    if (isLate) model.catchUp(clock.now());
    waited = 0;
    return true;
  });
}
