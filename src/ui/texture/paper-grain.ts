import { ValueNotifier } from '#base/notifier.ts';
import { clamp } from '#base/numbers.ts';
import { pause } from '#base/pause.ts';
import { seededRandom } from './seeded-random.ts';
import { cachedImageShader } from './shaders.ts';

/** One tile covers so many logical pixels. */
const tileSide = 180;
const rowsAtOnce = 48;

const textures = new Map<string, OffscreenCanvas>();
const inTheMaking = new Set<string>();

/** Goes up with every texture that is ready: who draws on grain draws again. */
export const paperGrainRevision = new ValueNotifier(0);

const paperGrainUnit = (pixelRatio: number): number => clamp(Math.round(pixelRatio), 1, 4);

/** The bytes of some rows: on dark skins white grains, on light ones brown, each by its opacity. */
function fillRows(bytes: Uint8ClampedArray, dark: boolean, random: () => number): void {
  const [red, green, blue] = dark ? [255, 255, 255] : [89, 71, 51];
  for (let at = 0; at < bytes.length; at += 4) {
    const grain = 0.5 * random() + 0.3 * random() + 0.2 * random() - 0.5;
    const opacity = dark ? grain + 0.6 : 0.4 * grain + 0.26;
    bytes[at] = red;
    bytes[at + 1] = green;
    bytes[at + 2] = blue;
    bytes[at + 3] = Math.round(255 * clamp(opacity, 0, 1));
  }
}

/** A few rows at a time, so that no frame waits for the largest one. */
async function makeTexture(dark: boolean, unit: number): Promise<OffscreenCanvas> {
  const side = tileSide * unit;
  const canvas = new OffscreenCanvas(side, side);
  const pen = canvas.getContext('2d')!;
  const random = seededRandom(dark ? 5 : 6);
  for (let row = 0; row < side; row += rowsAtOnce) {
    await pause();
    const rows = pen.createImageData(side, Math.min(rowsAtOnce, side - row));
    fillRows(rows.data, dark, random);
    pen.putImageData(rows, 0, row);
  }
  return canvas;
}

/** The grain of a surface; the first who asks gets nothing and is told when it is there. */
function paperGrainTexture(dark: boolean, unit: number): OffscreenCanvas | undefined {
  const key = `${dark}|${unit}`;
  const texture = textures.get(key);
  if (texture || inTheMaking.has(key)) return texture;
  inTheMaking.add(key);
  void makeTexture(dark, unit).then((made) => {
    textures.set(key, made);
    paperGrainRevision.value += 1;
  });
  return undefined;
}

export interface GrainPaint {
  readonly pattern: CanvasPattern;
  readonly blend: 'overlay' | 'multiply';
  readonly opacity: number;
}

/** Nothing while the grain is not ready. */
export function grainTexturePaint({
  dark,
  opacity,
  pixelRatio,
}: {
  readonly dark: boolean;
  readonly opacity: number;
  readonly pixelRatio: number;
}): GrainPaint | undefined {
  const unit = paperGrainUnit(pixelRatio);
  const texture = paperGrainTexture(dark, unit);
  if (!texture) return undefined;
  const pattern = cachedImageShader(texture);
  pattern.setTransform(new DOMMatrix().scale(1 / unit));
  return { pattern, blend: dark ? 'overlay' : 'multiply', opacity };
}
