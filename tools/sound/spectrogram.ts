/*
 * Draws signals as spectrograms and lays them out on one sheet. A signal is cut into overlapping
 * frames, one for each pixel column; each frame is turned into powers, which are coloured relative
 * to the loudest one in that signal. Colours therefore can't be compared between two pictures,
 * whereas the strip below each shows the absolute level.
 */
import { type Picture, pngOf } from '../png.ts';
import { type Signal, sampleRate, samplesIn } from './signal.ts';

/**
 * Has to be a power of two for `powersOf`. It spans 32 ms, and its bins lie 31.25 Hz apart.
 */
const frame = 1024;
const height = 120;
const pixelMs = 2.5;
const lowHz = 60;
const highHz = 15_500;
const rangeDb = 72;

/** The strength of each frequency in a frame, in place of the real part. */
function powersOf(re: Float64Array): Float64Array {
  const im = new Float64Array(frame);
  // Puts the samples in bit-reversed order, as the passes below expect; `j` counts along with its
  // bits mirrored, so 1 trades places with 512. The test `i < j` swaps each pair once, since a
  // second swap would undo the first. `im` is still all zero and needs no swap.
  for (let i = 1, j = 0; i < frame; i++) {
    let bit = frame >> 1;
    for (; j & bit; bit >>= 1) j ^= bit;
    j ^= bit;
    if (i < j) [re[i], re[j]] = [re[j]!, re[i]!];
  }
  // Joins transforms of half the size in pairs, from 2 up to the whole frame. Slot `j` is written
  // before slot `i`, because both results need the old value of `i`.
  for (let size = 2; size <= frame; size *= 2) {
    for (let k = 0; k < size / 2; k++) {
      const cos = Math.cos((-2 * Math.PI * k) / size);
      const sin = Math.sin((-2 * Math.PI * k) / size);
      for (let i = k; i < frame; i += size) {
        const j = i + size / 2;
        const x = re[j]! * cos - im[j]! * sin;
        const y = re[j]! * sin + im[j]! * cos;
        re[j] = re[i]! - x;
        im[j] = im[i]! - y;
        re[i]! += x;
        im[i]! += y;
      }
    }
  }
  return re.map((value, i) => value * value + im[i]! * im[i]!);
}

/** From night over bronze to white. */
function colourOf(share: number): readonly [number, number, number] {
  // Without the lower limit a negative share would turn into NaN under the fractional powers.
  const s = Math.min(1, Math.max(0, share));
  return [16 + 239 * s ** 0.9, 16 + 232 * s ** 1.5, 22 + 210 * s ** 2.8];
}

/** Time runs to the right, pitch upwards in octaves; the strip below is the loudness in dB. */
function drawn(signal: Signal): Picture {
  const width = Math.ceil(signal.length / samplesIn(pixelMs));
  const strip = 24;
  const rgb = new Uint8Array(width * (height + strip) * 3);
  const columns = Array.from({ length: width }, (_, x) => {
    const middle = x * samplesIn(pixelMs);
    const part = Float64Array.from({ length: frame }, (_, i) => {
      // Fades the frame from 1 in its middle to about 0.011 at its edges, so that the cut ends
      // don't smear over all frequencies. Places before or after the signal count as 0.
      const window = Math.exp(-18 * ((i - frame / 2) / frame) ** 2);
      return (signal[middle + i - frame / 2] ?? 0) * window;
    });
    return powersOf(part);
  });
  // The upper half of the bins mirrors the lower one for a real signal, so only the lower is
  // searched.
  const loudest = Math.max(...columns.map((powers) => Math.max(...powers.subarray(0, frame / 2))));
  columns.forEach((powers, x) => {
    for (let y = 0; y < height; y++) {
      // The top row, y = 0, is 15 500 Hz and falls on bin 496, still short of the mirrored half
      // that starts at 512.
      const hz = lowHz * (highHz / lowHz) ** (1 - y / height);
      const bin = (hz * frame) / sampleRate;
      const low = Math.floor(bin);
      // Blends the two nearest bins: at 10.25, bin 10 counts for 0.75 and bin 11 for 0.25.
      const power = powers[low]! * (1 - bin + low) + powers[low + 1]! * (bin - low);
      // These are powers, hence 10 and not 20. The small addend puts the floor at -120 dB, far
      // below the 72 dB that are shown.
      const db = 10 * Math.log10(power / loudest + 1e-12);
      rgb.set(colourOf(1 + db / rangeDb), (y * width + x) * 3);
    }
    const step = samplesIn(pixelMs);
    const peak = signal
      .subarray(x * step, (x + 1) * step)
      .reduce((most, value) => Math.max(most, Math.abs(value)), 1e-6);
    // A peak of 1 fills the 24 rows, 0.1 fills 17, and from -66 dB down the strip stays empty.
    const level = Math.round(strip * Math.max(0, 1 + (20 * Math.log10(peak)) / 66));
    for (let y = 0; y < level; y++) {
      rgb.set([120, 140, 150], ((height + strip - 1 - y) * width + x) * 3);
    }
  });
  return { width, height: height + strip, rgb };
}

export interface SheetRow {
  readonly label: string;
  readonly signals: readonly Signal[];
}

/** All sounds on one sheet, an SVG that any browser shows. */
export function spectrogramSheet(rows: readonly SheetRow[]): string {
  const sheetWidth = 1900;
  const parts: string[] = [];
  let x = 10;
  let y = 10;
  for (const { label, signals } of rows) {
    const pictures = signals.map(drawn);
    const width = pictures.reduce((sum, picture) => sum + picture.width + 4, 0);
    if (x + width > sheetWidth) {
      x = 10;
      y += height + 24 + 26;
    }
    parts.push(`<text x="${x}" y="${y + 11}">${label}</text>`);
    for (const picture of pictures) {
      const data = pngOf(picture).toString('base64');
      parts.push(
        `<image x="${x}" y="${y + 16}" width="${picture.width}" height="${picture.height}" href="data:image/png;base64,${data}"/>`,
      );
      x += picture.width + 4;
    }
    // `x - width` is where this row began. A label gets 7 pixels a letter, so 20 letters over a
    // picture of 100 still reserve 140 before the gap of 14.
    x = Math.max(x, x - width + label.length * 7) + 14;
  }
  // The pictures of the last line end 16 + 144 = 160 below `y`, so 180 leaves a margin of 20.
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" width="${sheetWidth}" height="${y + 180}" font-family="sans-serif" font-size="12" fill="#ddd">`,
    '<rect width="100%" height="100%" fill="#000"/>',
    ...parts,
    '</svg>\n',
  ].join('\n');
}
