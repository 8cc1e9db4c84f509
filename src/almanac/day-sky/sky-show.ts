import type { ValueNotifier } from '#base/notifier.ts';
import type { Color } from '#ui/color/color.ts';
import { withOpacity } from '#ui/color/rgb-triple.ts';
import { clearPen } from '#ui/layout/clear-pen.ts';
import { whenBlank } from '#ui/layout/when-blank.ts';
import { drawThisFrame } from '#ui/motion/frame-loop.ts';
import type { SkinScenePalette } from '#ui/skin/scene-palette.ts';
import { glyphCacheGeneration } from '#ui/text/glyph-cache.ts';
import { paperGrainRevision } from '#ui/texture/paper-grain.ts';
import { DaySkyPainter } from './day-sky-painter.ts';
import type { ScrubDays } from './scrub-day.ts';
import { needsDarkInk, skyFrameAt } from './sky-frame.ts';
import { belowHorizon } from './sky-scene.ts';
import type { TimeScrubController } from './time-scrub-controller.ts';

export interface SkyLook {
  readonly width: number;
  readonly horizon: number;
  readonly palette: SkinScenePalette;
  /** The light changes from hour to hour and doesn't flow. */
  readonly stepwise: boolean;
  readonly days: ScrubDays;
}

/** As sharp as eyes can tell; more would only cost memory. */
const sharpest = 3;

/** What lies over the sky has to know of it. */
export interface SkyTones {
  /** Dark letters are read better than light ones. */
  readonly isLight: ValueNotifier<boolean>;
  /** Its colour at the top, where the phone's own bar is; told while it rests. */
  readonly zenith: ValueNotifier<Color | undefined>;
}

/** Draws the sky once a frame while it moves, and rests when nothing does. */
export class SkyShow {
  readonly #canvas: HTMLCanvasElement;
  readonly #scrub: TimeScrubController;
  readonly #tones: SkyTones;
  readonly #painter = new DaySkyPainter();
  readonly #stops: readonly (() => void)[];
  #look: SkyLook | undefined;

  constructor(canvas: HTMLCanvasElement, scrub: TimeScrubController, tones: SkyTones) {
    this.#canvas = canvas;
    this.#scrub = scrub;
    this.#tones = tones;
    this.#stops = [
      scrub.listen(() => this.#ask()),
      scrub.atRest.listen(() => this.#ask()),
      paperGrainRevision.listen(() => this.#ask()),
      glyphCacheGeneration.listen(() => this.#drawAnew()),
      whenBlank(canvas, () => this.#drawAnew()),
    ];
  }

  close(): void {
    for (const stop of this.#stops) stop();
    this.#look = undefined;
    this.#painter.close();
  }

  show(look: SkyLook): void {
    this.#look = look;
    this.#draw();
  }

  readonly #draw = (): void => {
    const look = this.#look;
    if (!look || look.width <= 0) return;
    const { width, horizon, palette, stepwise, days } = look;
    const pixelRatio = Math.min(devicePixelRatio, sharpest);
    const day = days.on(this.#scrub.dayNumber.value);
    const frame = skyFrameAt(day, this.#scrub.minute, { light: !palette.dark, stepwise });
    const pen = clearPen(this.#canvas, { width, height: horizon + belowHorizon }, pixelRatio);
    this.#painter.paint(pen, { width, horizon, pixelRatio, palette, frame, day });
    this.#tones.isLight.value = needsDarkInk(frame);
    if (this.#scrub.atRest.value) this.#tones.zenith.value = withOpacity(frame.colors.zenith, 1);
  };

  #ask(): void {
    drawThisFrame(this.#draw);
  }

  #drawAnew(): void {
    this.#painter.lettersChanged();
    this.#ask();
  }
}
