/*
 * Paints one square tile of pale random specks with short curved strokes over them, and keeps it
 * in the module. The first request starts the work, and later ones share its promise. Painters
 * that can't wait take whatever is there, and the shared revision counter tells them when to ask
 * again.
 */
import { pause } from '#base/pause.ts';
import { paperGrainRevision } from './paper-grain.ts';
import { seededRandom } from './seeded-random.ts';

const side = 256;
const fibres = 90;

function speckle(pen: OffscreenCanvasRenderingContext2D, random: () => number): void {
  const pixels = pen.createImageData(side, side);
  const { data } = pixels;
  for (let at = 0; at < data.length; at += 4) {
    // One draw serves all three colour channels, so a speck is a grey between 200 and 255; a
    // second draw sets its opacity, 70 of 255 at most.
    data.fill(Math.round(55 * random() + 200), at, at + 3);
    data[at + 3] = Math.round(70 * random());
  }
  pen.putImageData(pixels, 0, 0);
}

function layFibre(pen: OffscreenCanvasRenderingContext2D, random: () => number): void {
  const [x, y] = [side * random(), side * random()];
  const angle = 6.28 * random();
  const length = 22 * random() + 6;
  const [right, down] = [length * Math.cos(angle), length * Math.sin(angle)];
  pen.beginPath();
  pen.moveTo(x, y);
  pen.quadraticCurveTo(
    x + right / 2 + 4 * random(),
    y + down / 2 + 4 * random(),
    x + right,
    y + down,
  );
  pen.stroke();
}

async function makeGrain(): Promise<OffscreenCanvas> {
  // Whoever asks first is in the middle of a frame.
  await pause();
  const canvas = new OffscreenCanvas(side, side);
  const pen = canvas.getContext('2d')!;
  const random = seededRandom(3);
  // Specks come first: `putImageData` replaces pixels instead of blending, and would wipe out
  // fibres already laid. The order also decides which draws of the seeded sequence each step gets.
  speckle(pen, random);
  pen.lineWidth = 0.6;
  pen.strokeStyle = 'rgb(255 255 255 / 0.28)';
  for (let count = 0; count < fibres; count++) layFibre(pen, random);
  // Set before the counter goes up, so that whoever redraws on that change finds the tile.
  grain = canvas;
  paperGrainRevision.value += 1;
  return canvas;
}

let making: Promise<OffscreenCanvas> | undefined;
let grain: OffscreenCanvas | undefined;

/** Handmade paper with its fibres, a tile of 256 pixels; made once. */
export function generatePaperGrain(): Promise<OffscreenCanvas> {
  making ??= makeGrain();
  return making;
}

/** The same for painters: nothing at first, and `paperGrainRevision` tells when it is there. */
export function paperGrainIfMade(): OffscreenCanvas | undefined {
  void generatePaperGrain();
  return grain;
}
