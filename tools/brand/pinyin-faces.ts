/**
 * Makes the letters of Pinyin that the app's Latin faces lack, out of their own letters and marks.
 * `npx tsx tools/brand/pinyin-faces.ts`
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import opentype, { type Command, type Font, type Glyph } from 'opentype.js';
import subsetFont from 'subset-font';
import {
  faceWeights,
  fontWith,
  type LatinFace,
  latinFaces,
  packagedFonts,
  pinyinFile,
} from './latin-faces.ts';

const project = join(import.meta.dirname, '../..');
const pinyinLetters = 'ǍǎǏǐǑǒǓǔǕǖǗǘǙǚǛǜ';
/**
 * Everything `composed` asks for must be listed here, or the subset lacks it: plain vowels with
 * the dotless i, their circumflexed forms for placing, and E with each tone mark.
 */
const parts = 'AaIıOoUuÜüÂâÎîÔôÛûEeĒēÉéĚěÈè';
const circumflex = '\u0302';

type Contour = readonly Command[];

function contoursOf({ path }: Glyph): readonly Contour[] {
  // Each end is the place just after a closing Z, so it also starts the next contour. Closings at
  // 3 and 7 give ends 4 and 8, and the slices 0 to 4 and 4 to 8.
  const ends = path.commands.flatMap(({ type }, place) => (type === 'Z' ? place + 1 : []));
  return ends.map((end, contour) => path.commands.slice(ends[contour - 1] ?? 0, end));
}

/**
 * Z has no coordinates. Of a curve only the end point is measured, not its control points.
 */
const pointsOf = (contours: readonly Contour[]) =>
  contours.flat().flatMap((command) => (command.type === 'Z' ? [] : command));

const topOf = (contours: readonly Contour[]): number =>
  Math.max(...pointsOf(contours).map(({ y }) => y));

/**
 * Needs at least one point: an empty list gives NaN, which would spoil every moved coordinate.
 */
const middleOf = (contours: readonly Contour[]): number => {
  const across = pointsOf(contours).map(({ x }) => x);
  return (Math.min(...across) + Math.max(...across)) / 2;
};

/** Of a letter with a mark, the mark alone. */
function markOver(plain: readonly Contour[], marked: readonly Contour[]): readonly Contour[] {
  // Heights grow upwards in a font. A contour belongs to the mark only if all its points are above
  // the plain letter, so both contours of the "e" in "ě" drop out. The mark must not touch the
  // letter.
  const top = topOf(plain);
  return marked.filter((contour) => pointsOf([contour]).every(({ y }) => y > top));
}

/**
 * Curves also carry control points such as x1 and y1, so every number is shifted by the first
 * letter of its name. A new command is returned, as the old one still belongs to the source glyph.
 */
const moved = (command: Command, right: number, up: number): Command => {
  const values = Object.entries(command).map(([name, value]) => {
    if (typeof value !== 'number') return [name, value];
    return [name, value + (name.startsWith('x') ? right : up)];
  });
  return Object.fromEntries(values);
};

/**
 * Puts "ǚ" together from "ü" and the mark of "ě". "û" tells where a mark stands across; over the
 * points of "ü" it stands higher by their height.
 */
function composed(letter: string, glyphOf: (letter: string) => Glyph): Glyph {
  // Decomposed, "ǎ" is a vowel and one mark, while "ǚ" is "u", the two points and the caron. The
  // tone always comes last.
  const [vowel, ...marks] = letter.normalize('NFD');
  const shape = (...pieces: readonly string[]) =>
    contoursOf(glyphOf(pieces.join('').normalize('NFC')));
  const carrier = vowel === vowel!.toLowerCase() ? 'e' : 'E';
  // The dotless form is needed for measuring too: with its dot, "i" would reach too high for its
  // circumflex to be told apart.
  const plain = vowel === 'i' ? shape('ı') : shape(vowel!);
  const mark = markOver(shape(carrier), shape(carrier, marks.at(-1)!));
  const base = marks.length > 1 ? shape(vowel!, marks[0]!) : plain;
  // If the circumflex has its middle at 280 and the mark over "e" at 250, the mark moves 30 to the
  // right.
  const right = middleOf(markOver(plain, shape(vowel!, circumflex))) - middleOf(mark);
  // This is zero for a single mark. If "u" ends at 500 and the points of "ü" at 700, the tone
  // rises by 200.
  const up = topOf(base) - topOf(plain);

  const path = new opentype.Path();
  path.extend([...base.flat(), ...mark.flat().map((command) => moved(command, right, up))]);
  const unicode = letter.codePointAt(0)!;
  const { advanceWidth } = glyphOf(vowel === 'i' ? 'ı' : vowel!);
  return new opentype.Glyph({ name: `uni${unicode.toString(16)}`, unicode, advanceWidth, path });
}

function fontOf(face: LatinFace, weight: number, glyphs: readonly Glyph[], like: Font): Font {
  const { unitsPerEm, ascender, descender } = like;
  // Glyph 0 stands for a missing character, and `fontWith` counts only higher numbers as found.
  // Without this glyph in front, the first real letter would seem to be absent.
  const nothing = new opentype.Glyph({
    name: '.notdef',
    advanceWidth: unitsPerEm,
    path: new opentype.Path(),
  });
  return new opentype.Font({
    // The licence keeps the faces' own names for themselves.
    familyName: `Tessavel Pinyin ${face === 'Lora' ? 'Serif' : 'Sans'}`,
    styleName: `${weight}`,
    weightClass: weight,
    unitsPerEm,
    ascender,
    descender,
    glyphs: [nothing, ...glyphs],
  });
}

const rules: string[] = [];
for (const face of Object.keys(latinFaces) as LatinFace[]) {
  for (const weight of faceWeights) {
    const fonts = await packagedFonts(face, weight, pinyinLetters + parts);
    const glyphOf = (letter: string) => {
      const font = fontWith(fonts, letter)!;
      // A glyph number holds only within its own font, so the lookup and the fetch must use the
      // same one.
      return font.glyphs.get(font.charToGlyphIndex(letter));
    };
    const missing = [...pinyinLetters].filter((letter) => !fontWith(fonts, letter));
    // A weight that lacks nothing gets neither a file nor a rule.
    if (missing.length === 0) continue;
    const glyphs = missing.map((letter) => composed(letter, glyphOf));
    const font = fontOf(face, weight, glyphs, fonts[0]!);
    const file = pinyinFile(face, weight);
    const data = await subsetFont(Buffer.from(font.toArrayBuffer()), missing.join(''), {
      targetFormat: 'woff2',
    });
    writeFileSync(join(project, file), data);
    const range = missing.map((letter) => `U+${letter.codePointAt(0)!.toString(16).toUpperCase()}`);
    // The rule uses the face's own family name, so the browser takes just these letters from the
    // new file. "Ǎ" is listed as U+1CD.
    rules.push(`@font-face {
  font-family: "${face}";
  font-weight: ${weight};
  font-display: swap;
  src: url("../../../${file}") format("woff2");
  unicode-range: ${range.join(', ')};
}
`);
    console.log(`${file}: ${missing.join('')}, ${data.length} bytes`);
  }
}
// The sheet is written whole after the last weight, so it holds the rules of this run alone.
writeFileSync(
  join(project, 'src/ui/text/pinyin-font.css'),
  `/* Made by tools/brand/pinyin-faces.ts. */\n${rules.join('\n')}`,
);
