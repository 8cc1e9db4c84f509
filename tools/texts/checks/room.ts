/*
 * Measures how wide a message is in the fonts of its label and reports one that exceeds its room.
 * The fonts are opened once, while the module loads, so importers wait for them. A text is then
 * cut into runs by font part, each run is shaped and summed in ems, and the letter size turns that
 * into pixels.
 */
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { convert } from 'fontverter';
import { Face, Font, Blob as FontFile, Buffer as Glyphs, shape } from 'harfbuzzjs';
import { catalogue } from '../../../src/l10n/build/catalogue.ts';
import { messageRooms } from '../../../src/l10n/build/message-rooms.ts';
import type { TextCheck } from './written-text.ts';

const packages = join(import.meta.dirname, '../../../node_modules/@fontsource');

/** The parts of the faces that labels are set in; each letter comes from the first that has it. */
const faceParts = [
  'inter-latin',
  'inter-latin-ext',
  'inter-vietnamese',
  'inter-cyrillic',
  'noto-sans-arabic-arabic',
  'noto-sans-devanagari-devanagari',
  'noto-sans-thai-thai',
];

interface PartOfFace {
  readonly font: Font;
  readonly unitsPerEm: number;
  /**
   * Code points, not strings.
   */
  readonly letters: ReadonlySet<number>;
}

async function openPart(part: string, weight: number): Promise<PartOfFace> {
  // "inter-latin-ext" lies in the package "inter", "noto-sans-thai-thai" in "noto-sans-thai".
  const name = /^(?:inter|noto-sans-[a-z]+)/.exec(part)![0];
  // A part without a file of this weight is measured in 400; one of the two has to exist.
  const file = [weight, 400]
    .map((each) => join(packages, name, 'files', `${part}-${each}-normal.woff2`))
    .find(existsSync)!;
  // The copy has a buffer of its own, so data.buffer below holds the font and nothing else.
  const data = Uint8Array.from(await convert(readFileSync(file), 'truetype'));
  const face = new Face(new FontFile(data.buffer));
  return {
    font: new Font(face),
    unitsPerEm: face.upem,
    letters: new Set(face.collectUnicodes()),
  };
}

/** One after the other: the converter has room for one file. */
async function openFace(weight: number): Promise<readonly PartOfFace[]> {
  const parts: PartOfFace[] = [];
  for (const part of faceParts) parts.push(await openPart(part, weight));
  return parts;
}

/**
 * The second await starts after the first has ended, which keeps to one conversion at a time.
 */
const faces = { 400: await openFace(400), 500: await openFace(500) } as const;

function widthInEms(text: string, { font, unitsPerEm }: PartOfFace): number {
  const glyphs = new Glyphs();
  glyphs.addText(text);
  // Shaping needs script and direction, which are guessed from the text.
  glyphs.guessSegmentProperties();
  shape(font, glyphs);
  const units = glyphs.getGlyphPositions().reduce((sum, { xAdvance }) => sum + xAdvance, 0);
  return units / unitsPerEm;
}

/** Han, kana and Hangul, which no part has, stand in squares. */
function widthOf(text: string, weight: 400 | 500): number {
  const partOf = (letter: string) =>
    faces[weight].find(({ letters }) => letters.has(letter.codePointAt(0)!));
  // Neighbours from the same part stay together, since kerning and joined letters depend on what
  // stands beside them.
  const runs: { part: PartOfFace | undefined; text: string }[] = [];
  for (const letter of text) {
    const part = partOf(letter);
    const last = runs.at(-1);
    if (last && last.part === part) last.text += letter;
    else runs.push({ part, text: letter });
  }
  return runs.reduce(
    (sum, run) => sum + (run.part ? widthInEms(run.text, run.part) : [...run.text].length),
    0,
  );
}

export const fitsItsRoom: TextCheck = ({ kind, id, own }) => {
  const room = kind === 'messages' && catalogue[id]?.room;
  if (!room) return undefined;
  const { widthPx, letterPx, weight, place } = messageRooms[room];
  // 4.2 ems at 15 px are 63 px, which fits a room of 63 but not one of 62.
  const width = widthOf(own, weight) * letterPx;
  return width > widthPx
    ? `is ${Math.ceil(width)} px wide, where ${widthPx} are (${place})`
    : undefined;
};
