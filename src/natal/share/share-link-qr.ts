import type { Pen } from '#ui/text/text-layout.ts';
import { encodeQrCode, type QrMatrix } from './qr-code.ts';

/** The code is drawn so wide, and a seal lies over its middle. */
export const qrWidth = 76;
const modulesWide = 29;
const pitch = qrWidth / modulesWide;
export const sealSize = 22;
export const sealClearance = 13;

/** How far the middle of a module is from that of the code. */
const distanceOf = (column: number, row: number): number =>
  Math.hypot((column + 0.5) * pitch - qrWidth / 2, (row + 0.5) * pitch - qrWidth / 2);

/** Beyond this no module is touched by the seal or the clear ring around it. */
const clearReach = 14.1;
const sealReach = 10.2;

function sealOverlayColour(column: number, row: number): 'dark' | 'light' | undefined {
  const distance = distanceOf(column, row);
  if (distance < sealReach) return 'dark';
  return distance < clearReach ? 'light' : undefined;
}

let known: QrMatrix | undefined;

/** Leads to the app, also with the seal over its middle. */
export function shareLinkQr(): QrMatrix {
  known ??= encodeQrCode(`https://${__SHARE_HOST__}/b`, sealOverlayColour);
  return known;
}

function ring(pen: Pen, x: number, y: number, modules: number, radii: readonly [number, number]) {
  const size = modules * pitch;
  pen.beginPath();
  pen.roundRect(x, y, size, size, radii[0] * pitch);
  pen.roundRect(x + pitch, y + pitch, size - 2 * pitch, size - 2 * pitch, radii[1] * pitch);
  pen.fill('evenodd');
}

/** Draws a code in round dots, from its upper left corner on. */
export function paintQrMatrix(pen: Pen, { size, modules, alignments }: QrMatrix): void {
  pen.fillStyle = '#2c2721';
  const isCorner = (column: number, row: number) =>
    (column < 8 && (row < 8 || row >= size - 8)) || (column >= size - 8 && row < 8);
  const isAligning = (column: number, row: number) =>
    alignments.some(([x, y]) => Math.max(Math.abs(column - x), Math.abs(row - y)) <= 2);
  const dot = (column: number, row: number, radius: number) => {
    pen.beginPath();
    pen.arc((column + 0.5) * pitch, (row + 0.5) * pitch, radius * pitch, 0, 2 * Math.PI);
    pen.fill();
  };
  for (const [row, line] of modules.entries())
    for (const [column, isDark] of line.entries()) {
      const isFree = !isCorner(column, row) && !isAligning(column, row);
      if (isDark && isFree && distanceOf(column, row) >= clearReach) dot(column, row, 0.43);
    }
  for (const [column, row] of [
    [0, 0],
    [size - 7, 0],
    [0, size - 7],
  ] as const) {
    const [x, y] = [column * pitch, row * pitch];
    ring(pen, x, y, 7, [2, 1.3]);
    pen.beginPath();
    pen.roundRect(x + 2 * pitch, y + 2 * pitch, 3 * pitch, 3 * pitch, pitch);
    pen.fill();
  }
  for (const [column, row] of alignments) {
    ring(pen, (column - 2) * pitch, (row - 2) * pitch, 5, [1.4, 0.7]);
    dot(column, row, 0.5);
  }
}
