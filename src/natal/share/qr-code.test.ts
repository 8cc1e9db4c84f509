/*
 * Checks the encoder against an independent reader: texts are encoded, painted into pixels and
 * read back.
 */
import jsQR from 'jsqr';
import { expect, test } from 'vitest';
import { encodeQrCode, type QrMatrix } from './qr-code.ts';

/** As a camera sees it: each module three pixels wide, with a margin around. */
function photoOf({ size, modules }: QrMatrix) {
  const side = 3 * (size + 8);
  const pixels = new Uint8ClampedArray(4 * side * side).fill(255);
  for (let y = 0; y < side; y++)
    for (let x = 0; x < side; x++) {
      // Takes off the margin of four modules. Outside the code the lookup gives undefined, so the
      // pixel stays white.
      if (!modules[Math.floor(y / 3) - 4]?.[Math.floor(x / 3) - 4]) continue;
      pixels.fill(0, 4 * (y * side + x), 4 * (y * side + x) + 3);
    }
  return [pixels, side, side] as const;
}

// Several lengths are the longest for their size: 24 bytes still fit 29 modules, 25 need 33.
test.each([
  [0, 21],
  [14, 25],
  [24, 29],
  [25, 33],
  [60, 45],
  [98, 53],
  [119, 57],
])('a text of %i bytes is read again from a code %i wide', (length, size) => {
  const text = 'https://tessavel.test/b?a=1'.repeat(5).slice(0, length);
  const code = encodeQrCode(text);
  expect(code.size).toBe(size);
  if (length > 0) expect(jsQR(...photoOf(code))?.data).toBe(text);
});

test('letters of other scripts are read, and a longer text is refused', () => {
  expect(jsQR(...photoOf(encodeQrCode('霁川')))?.data).toBe('霁川');
  expect(() => encodeQrCode('a'.repeat(120))).toThrow('text too long');
});
