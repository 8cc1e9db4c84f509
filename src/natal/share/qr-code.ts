/*
 * Turns a text into a QR code of the highest correction level, in byte mode and versions 1 to 10.
 * encodeQrCode picks the smallest version that holds the bytes, packs them into codewords, adds
 * Reed-Solomon repair per block and interleaves the blocks. A Grid draws its fixed patterns when
 * built, then takes the codewords, which fill just the modules left free. Last, the eight masks
 * are tried in turn, and the one that loses least to the overlay and reads most easily is kept.
 */
import { clamp, floorMod } from '#base/numbers.ts';
import { utf8Bytes } from '#base/utf8-bytes.ts';

/** A code of square modules; true is dark. */
export interface QrMatrix {
  readonly size: number;
  /** By row and column. */
  readonly modules: readonly (readonly boolean[])[];
  /** The middles of the small squares that help to straighten a photo. */
  readonly alignments: readonly (readonly [column: number, row: number])[];
}

/** What will lie over a module, if anything does. */
export type QrOverlay = (column: number, row: number) => 'dark' | 'light' | undefined;

/** By version from 1, for the level that bears the most damage. */
const correctionPerBlock = [17, 28, 22, 16, 22, 28, 26, 26, 24, 28];
/**
 * How many blocks the codewords are split into, by version from 1 like the list above. Both lists
 * end at version 10, which limits versionFor too.
 */
const blockCounts = [1, 1, 2, 4, 4, 4, 5, 6, 8, 8];
/**
 * The two bits that stand for correction level H in the format information. They must agree with
 * the two tables above.
 */
const levelBits = 0b10;

const alignmentCount = (version: number): number =>
  version === 1 ? 0 : Math.floor(version / 7) + 2;

/**
 * Data and repair codewords together: all modules outside finders, timing and format, less the
 * alignment patterns and, from version 7, two version fields of 18 modules. Version 1 has 208
 * modules, so 26 codewords; version 2 has 359, so 44 with 7 modules left over.
 */
function rawCodewords(version: number): number {
  const count = alignmentCount(version);
  const all = (16 * version + 128) * version + 64;
  const patterns = count === 0 ? 0 : (25 * count - 10) * count - 55;
  return Math.floor((all - patterns - (version >= 7 ? 36 : 0)) / 8);
}

/**
 * Version 1 keeps 26 - 17 * 1 = 9 codewords for data.
 */
const dataCodewords = (version: number): number =>
  rawCodewords(version) - correctionPerBlock[version - 1]! * blockCounts[version - 1]!;

function versionFor(byteCount: number): number {
  const versions = Array.from({ length: 10 }, (_, index) => index + 1);
  // The header takes 4 bits for the mode and 8 for the length, or 16 from version 10. So 14 bytes
  // need 124 bits and fit the 128 of version 2, while 15 need 132 and go to version 3.
  const version = versions.find(
    (each) => dataCodewords(each) * 8 >= 8 * byteCount + (each < 10 ? 12 : 20),
  );
  // Version 10 holds 976 bits; 119 bytes take 972 of them, and 120 would take 980.
  if (!version) throw new RangeError('text too long');
  return version;
}

function codewordsOf(bytes: Uint8Array, version: number): readonly number[] {
  const bits: number[] = [];
  const add = (value: number, length: number) => {
    for (let bit = length - 1; bit >= 0; bit--) bits.push((value >>> bit) & 1);
  };
  // The mode number for bytes, followed by their count, whose width must agree with the one
  // reckoned in versionFor.
  add(0b0100, 4);
  add(bytes.length, version < 10 ? 8 : 16);
  for (const byte of bytes) add(byte, 8);
  const capacity = dataCodewords(version) * 8;
  // Ends the data with four zero bits, or fewer if less room is left, and then fills up to a whole
  // byte.
  add(0, Math.min(4, capacity - bits.length));
  add(0, floorMod(-bits.length, 8));
  // Fills the rest with 0xec and 0x11 by turns, as the standard asks. A single letter in version 1
  // takes 24 bits with its end mark, so six such bytes follow to reach 72.
  for (let pad = 0xec; bits.length < capacity; pad ^= 0xec ^ 0x11) add(pad, 8);
  return Array.from({ length: capacity / 8 }, (_, index) =>
    bits.slice(8 * index, 8 * index + 8).reduce((byte, bit) => 2 * byte + bit, 0),
  );
}

/** In the field that the code reckons in. */
function multiply(a: number, b: number): number {
  let product = 0;
  for (let bit = 7; bit >= 0; bit--) {
    // Doubles the product and, when it outgrows eight bits, brings it back with 0x11d. Adding is
    // XOR here, so 0x80 times 2 becomes 0x100 ^ 0x11d = 0x1d.
    product = (product << 1) ^ ((product >>> 7) * 0x11d);
    if ((b >>> bit) & 1) product ^= a;
  }
  return product;
}

/**
 * Multiplies out (x - 1)(x - 2)(x - 4) and so on, with as many factors as the degree. The
 * coefficients run from the highest down, without the leading 1: degree 2 gives [3, 2], for x² +
 * 3x + 2.
 */
function divisorOf(degree: number): readonly number[] {
  const divisor = Array.from({ length: degree }, (_, index) => Number(index === degree - 1));
  let root = 1;
  for (let step = 0; step < degree; step++) {
    // Goes upwards so that the neighbour at index + 1 still has its value from the step before.
    for (let index = 0; index < degree; index++)
      divisor[index] = multiply(divisor[index]!, root) ^ (divisor[index + 1] ?? 0);
    root = multiply(root, 2);
  }
  return divisor;
}

/**
 * Long division that keeps only the remainder, which has as many codewords as the divisor. The
 * leading place is shifted out for each byte, and the divisor times that factor is taken off the
 * rest.
 */
function remainderOf(data: readonly number[], divisor: readonly number[]): readonly number[] {
  const remainder = divisor.map(() => 0);
  for (const byte of data) {
    const factor = byte ^ remainder.shift()!;
    remainder.push(0);
    for (const [index, part] of divisor.entries()) remainder[index]! ^= multiply(part, factor);
  }
  return remainder;
}

interface Codeword {
  readonly value: number;
  /** Damage is repaired block by block. */
  readonly block: number;
}

/** Data and what repairs it, spread so that a blot hits many blocks a little. */
function interleaved(data: readonly number[], version: number): readonly Codeword[] {
  const correction = correctionPerBlock[version - 1]!;
  const count = blockCounts[version - 1]!;
  const raw = rawCodewords(version);
  // When the codewords don't divide evenly, the later blocks get one data codeword more. Version 5
  // has 134 for 4 blocks, so two blocks hold 11 data codewords and two hold 12, each with 22 for
  // repair.
  const shortBlocks = count - (raw % count);
  const shortData = Math.floor(raw / count) - correction;
  const divisor = divisorOf(correction);
  let taken = 0;
  const blocks = Array.from({ length: count }, (_, block) => {
    const length = shortData + (block < shortBlocks ? 0 : 1);
    const part = data.slice(taken, taken + length);
    taken += length;
    return { part, repair: remainderOf(part, divisor) };
  });
  // Takes the codeword at one place from each block in turn, which is what spreads neighbours over
  // different blocks.
  const column = (kind: 'part' | 'repair', place: number): readonly Codeword[] =>
    blocks.flatMap((each, block) => {
      const value = each[kind][place];
      // Short blocks have nothing at the last data place and are passed over there.
      return value === undefined ? [] : { value, block };
    });
  const upTo = (length: number) => Array.from({ length }, (_, place) => place);
  return [
    ...upTo(shortData + 1).flatMap((place) => column('part', place)),
    ...upTo(correction).flatMap((place) => column('repair', place)),
  ];
}

// biome-ignore format: in the order of their numbers
const masks: readonly ((x: number, y: number) => boolean)[] = [
  (x, y) => (x + y) % 2 === 0,
  (_, y) => y % 2 === 0,
  (x) => x % 3 === 0,
  (x, y) => (x + y) % 3 === 0,
  (x, y) => (Math.floor(x / 3) + Math.floor(y / 2)) % 2 === 0,
  (x, y) => ((x * y) % 2) + ((x * y) % 3) === 0,
  (x, y) => (((x * y) % 2) + ((x * y) % 3)) % 2 === 0,
  (x, y) => (((x + y) % 2) + ((x * y) % 3)) % 2 === 0,
];

/** A code while it is being put together. */
class Grid {
  readonly size: number;
  readonly modules: boolean[][];
  readonly alignments: [number, number][] = [];
  /** Modules that are the same in every code of the size. */
  readonly #isFixed: boolean[][];
  /**
   * Which codeword a module carries a bit of, filled by place(). It stays undefined for fixed
   * patterns and leftover modules, so damageBy passes them over.
   */
  readonly #codewordAt: (number | undefined)[][];
  readonly #version: number;

  constructor(version: number) {
    this.#version = version;
    this.size = 4 * version + 17;
    const filled = <Value>(value: Value) =>
      Array.from({ length: this.size }, () => new Array<Value>(this.size).fill(value));
    this.modules = filled(false);
    this.#isFixed = filled(false);
    this.#codewordAt = filled<number | undefined>(undefined);
    // Has to happen before place(), which goes around whatever is fixed.
    this.#drawPatterns();
  }

  #fix(x: number, y: number, isDark: boolean): void {
    this.modules[y]![x] = isDark;
    this.#isFixed[y]![x] = true;
  }

  /** Squares around a centre, light at these distances from it. */
  #drawSquares(centreX: number, centreY: number, reach: number, light: readonly number[]): void {
    for (let y = centreY - reach; y <= centreY + reach; y++)
      for (let x = centreX - reach; x <= centreX + reach; x++) {
        // The corner squares reach one module past the edge, and that part is dropped.
        const isInside = x === clamp(x, 0, this.size - 1) && y === clamp(y, 0, this.size - 1);
        // The larger of both distances, which makes the rings square and not round.
        const distance = Math.max(Math.abs(x - centreX), Math.abs(y - centreY));
        if (isInside) this.#fix(x, y, !light.includes(distance));
      }
  }

  #drawPatterns(): void {
    const { size } = this;
    // The timing lines run across the whole code first; the corner squares then overwrite their
    // ends.
    for (let place = 0; place < size; place++) {
      this.#fix(6, place, place % 2 === 0);
      this.#fix(place, 6, place % 2 === 0);
    }
    // Centres of the three corner squares. Reach 4 includes the light border that parts them from
    // the data.
    for (const [x, y] of [
      [3, 3],
      [size - 4, 3],
      [3, size - 4],
    ] as const)
      this.#drawSquares(x, y, 4, [2, 4]);
    const places = this.#alignmentPlaces();
    const [first, last] = [places[0], places.at(-1)];
    for (const x of places)
      for (const y of places) {
        // Three of the crossings fall on the corner squares and get no alignment pattern.
        const isAtFinder =
          (x === first && (y === first || y === last)) || (x === last && y === first);
        if (isAtFinder) continue;
        this.#drawSquares(x, y, 2, [1]);
        this.alignments.push([x, y]);
      }
    // Only reserves the modules here, so that no data lands on them. The true mask number is drawn
    // later.
    this.drawFormat(0);
    if (this.#version >= 7) this.#drawVersion();
  }

  #alignmentPlaces(): readonly number[] {
    const count = alignmentCount(this.#version);
    if (count === 0) return [];
    // An even distance between the centres, counted back from the far edge, while the first stays
    // at 6. Version 7 has size 45 and step 16, which gives 6, 22 and 38.
    const step = 2 * Math.ceil((4 * this.#version + 4) / (2 * count - 2));
    const others = Array.from({ length: count - 1 }, (_, index) => this.size - 7 - index * step);
    return [6, ...others.reverse()];
  }

  #drawVersion(): void {
    let rest = this.#version;
    // Works out twelve check bits by dividing with 0x1f25; the version goes in front of them.
    for (let step = 0; step < 12; step++) rest = (rest << 1) ^ ((rest >>> 11) * 0x1f25);
    const bits = (this.#version << 12) | rest;
    for (let bit = 0; bit < 18; bit++) {
      // The field is three by six modules and is drawn twice, mirrored over the diagonal, beside
      // two of the corner squares.
      const [far, near] = [this.size - 11 + (bit % 3), Math.floor(bit / 3)];
      this.#fix(far, near, ((bits >>> bit) & 1) === 1);
      this.#fix(near, far, ((bits >>> bit) & 1) === 1);
    }
  }

  /**
   * Writes level and mask with ten check bits, twice, so that one copy may be lost. It can be
   * called again with another mask, as it overwrites the same modules.
   */
  drawFormat(mask: number): void {
    const data = (levelBits << 3) | mask;
    let rest = data;
    for (let step = 0; step < 10; step++) rest = (rest << 1) ^ ((rest >>> 9) * 0x537);
    const bits = ((data << 10) | rest) ^ 0x5412;
    const { size } = this;
    for (let bit = 0; bit < 15; bit++) {
      const isDark = ((bits >>> bit) & 1) === 1;
      // The first copy bends around the upper left corner and steps over row and column 6, where
      // the timing lines run.
      if (bit < 6) this.#fix(8, bit, isDark);
      else if (bit < 8) this.#fix(8, bit + 1, isDark);
      else this.#fix(bit === 8 ? 7 : 14 - bit, 8, isDark);
      if (bit < 8) this.#fix(size - 1 - bit, 8, isDark);
      else this.#fix(8, size - 15 + bit, isDark);
    }
    this.#fix(8, size - 8, true);
  }

  /** Up and down in pairs of columns, from the right edge to the left. */
  place(codewords: readonly Codeword[]): void {
    const { size } = this;
    let bit = 0;
    let goesUp = true;
    for (let right = size - 1; right >= 1; right -= 2) {
      // Column 6 belongs to the timing line, so the pairs move one to the left from there on: 5,
      // 3, 1.
      if (right === 6) right = 5;
      for (let step = 0; step < size; step++) {
        const y = goesUp ? size - 1 - step : step;
        for (const x of [right, right - 1]) {
          const codeword = Math.floor(bit / 8);
          // The bit isn't counted on when a module is passed over. After the last codeword the
          // remaining modules stay light until a mask turns them.
          if (this.#isFixed[y]![x] || codeword >= codewords.length) continue;
          // The highest bit of a codeword comes first.
          this.modules[y]![x] = ((codewords[codeword]!.value >>> (7 - (bit % 8))) & 1) === 1;
          this.#codewordAt[y]![x] = codeword;
          bit += 1;
        }
      }
      goesUp = !goesUp;
    }
  }

  /** A second time takes it off again. */
  applyMask(mask: number): void {
    // Fixed modules are left alone, since a reader must find them before it knows the mask.
    for (const [y, row] of this.modules.entries())
      for (const x of row.keys()) if (!this.#isFixed[y]![x] && masks[mask]!(x, y)) row[x] = !row[x];
  }

  /** Of what a block can bear, the share that the overlay takes from the worst one. */
  damageBy(overlay: QrOverlay, codewords: readonly Codeword[]): number {
    // Sets by block, because a codeword with several wrong modules counts as one error.
    const hit = new Map<number, Set<number>>();
    for (const [y, row] of this.modules.entries())
      for (const [x, isDark] of row.entries()) {
        const codeword = this.#codewordAt[y]![x];
        const cover = overlay(x, y);
        // A covered module does harm only if the cover differs from its colour, which is why the
        // mask matters to the damage.
        if (codeword === undefined || !cover || (cover === 'dark') === isDark) continue;
        const { block } = codewords[codeword]!;
        hit.set(block, (hit.get(block) ?? new Set()).add(codeword));
      }
    const most = Math.max(0, ...Array.from(hit.values(), ({ size }) => size));
    // Repairing one wrong codeword uses up two repair codewords. With 16 of them a block bears 8,
    // so 4 hit codewords give 0.5; above 1 the block can't be restored.
    return most / (correctionPerBlock[this.#version - 1]! / 2);
  }

  /** How hard the code is to read: long runs, squares, and what looks like a corner. */
  penalty(): number {
    const { modules, size } = this;
    const columns = modules.map((_, x) => modules.map((row) => row[x]!));
    const lines = [...modules, ...columns].map((line) => line.map((dark) => (dark ? '1' : '0')));
    let penalty = 0;
    for (const line of lines) {
      const text = line.join('');
      // A run of five costs 3, and each further module 1 more.
      for (const run of text.match(/0{5,}|1{5,}/g) ?? []) penalty += run.length - 2;
      // The lookahead consumes nothing, so patterns that share modules are all counted:
      // 10111011101 holds two.
      penalty += 40 * (text.match(/(?=1011101)/g) ?? []).length;
    }
    for (let y = 1; y < size; y++)
      for (let x = 1; x < size; x++) {
        const isDark = modules[y]![x];
        const others = [modules[y]![x - 1], modules[y - 1]![x], modules[y - 1]![x - 1]];
        // Each module is compared with its left, upper and upper left neighbours, so overlapping
        // squares of two by two count each time.
        if (others.every((other) => other === isDark)) penalty += 3;
      }
    const dark = modules.flat().filter(Boolean).length;
    const all = size * size;
    // Adds 10 for each full 5 percent that the dark share is away from half: 60 percent dark costs
    // 20.
    return penalty + 10 * Math.trunc(Math.abs(20 * dark - 10 * all) / all);
  }
}

/** A code of a text that bears as much damage as can be, most of all what the overlay covers. */
export function encodeQrCode(text: string, overlay: QrOverlay = () => undefined): QrMatrix {
  const bytes = utf8Bytes(text);
  const version = versionFor(bytes.length);
  const codewords = interleaved(codewordsOf(bytes, version), version);
  const grid = new Grid(version);
  grid.place(codewords);
  // Each mask is put on, judged and taken off again, so the next one starts from the bare data.
  // The format is drawn before judging because its modules count in the penalty.
  const scores = masks.map((_, mask) => {
    grid.applyMask(mask);
    grid.drawFormat(mask);
    // The factor lets damage weigh far more than the penalty: one more codeword hit where 14 are
    // bearable adds over 71,000. Without an overlay the damage is 0 and the penalty decides alone.
    const score = grid.damageBy(overlay, codewords) * 1_000_000 + grid.penalty();
    grid.applyMask(mask);
    return score;
  });
  // Of equal scores the lowest mask number wins. The format still shows the last mask tried, so it
  // is drawn anew with the chosen one.
  const best = scores.indexOf(Math.min(...scores));
  grid.applyMask(best);
  grid.drawFormat(best);
  return grid;
}
