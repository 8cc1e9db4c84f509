import { type Color, cssColor } from '../color/color.ts';

// Skies and plates are painted on every frame of a movement with the same few fills: they are made
// once and kept for as long as frames ask for them.

interface Place {
  readonly x: number;
  readonly y: number;
}

export type GradientStop = readonly [stop: number, colour: Color];

/** So many frames without use, and a fill is forgotten. */
const keptFrames = 4;

interface Entry<Shader> {
  readonly shader: Shader;
  lastFrame: number;
}

export class ShaderCache<Key, Shader> {
  readonly #entries = new Map<Key, Entry<Shader>>();
  readonly #frameTime: () => unknown;
  #time: unknown;
  #frame = 0;

  /** The time stands still while a frame is made. */
  constructor(frameTime: () => unknown = () => globalThis.document?.timeline.currentTime) {
    this.#frameTime = frameTime;
  }

  get(key: Key, make: () => Shader): Shader {
    this.#age();
    const known = this.#entries.get(key);
    if (known) {
      known.lastFrame = this.#frame;
      return known.shader;
    }
    const shader = make();
    this.#entries.set(key, { shader, lastFrame: this.#frame });
    return shader;
  }

  #age(): void {
    const time = this.#frameTime();
    if (time === this.#time) return;
    this.#time = time;
    this.#frame += 1;
    for (const [key, { lastFrame }] of this.#entries)
      if (this.#frame - lastFrame >= keptFrames) this.#entries.delete(key);
  }
}

const gradients = new ShaderCache<string, CanvasGradient>();
const images = new ShaderCache<CanvasImageSource, CanvasPattern>();

let bench: OffscreenCanvasRenderingContext2D | undefined;
const maker = (): OffscreenCanvasRenderingContext2D => {
  bench ??= new OffscreenCanvas(1, 1).getContext('2d')!;
  return bench;
};

function withStops(gradient: CanvasGradient, stops: readonly GradientStop[]): CanvasGradient {
  // A stop that was worked out may lie a hair beyond the end, which a browser refuses.
  for (const [stop, colour] of stops) gradient.addColorStop(Math.min(1, stop), cssColor(colour));
  return gradient;
}

interface RadialOptions {
  /** Where the first colour is, when that isn't the middle, and how far it reaches. */
  readonly focus?: Place;
  readonly focalRadius?: number;
}

export function cachedRadialGradient(
  centre: Place,
  radius: number,
  stops: readonly GradientStop[],
  { focus = centre, focalRadius = 0 }: RadialOptions = {},
): CanvasGradient {
  const circles = [focus.x, focus.y, focalRadius, centre.x, centre.y, radius] as const;
  return gradients.get(`${circles}|${stops}`, () =>
    withStops(maker().createRadialGradient(...circles), stops),
  );
}

/** From one colour to the other. */
export const radialGlow = (
  centre: Place,
  radius: number,
  [from, to]: readonly [Color, Color],
  options?: RadialOptions,
): CanvasGradient =>
  cachedRadialGradient(
    centre,
    radius,
    [
      [0, from],
      [1, to],
    ],
    options,
  );

export function cachedLinearGradient(
  start: Place,
  end: Place,
  stops: readonly GradientStop[],
): CanvasGradient {
  const line = [start.x, start.y, end.x, end.y] as const;
  return gradients.get(`${line}|${stops}`, () =>
    withStops(maker().createLinearGradient(...line), stops),
  );
}

/** Repeats a picture in both directions. */
export const cachedImageShader = (image: CanvasImageSource): CanvasPattern =>
  images.get(image, () => maker().createPattern(image, 'repeat')!);
