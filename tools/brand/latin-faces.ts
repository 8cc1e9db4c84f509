import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import opentype, { type Font } from 'opentype.js';
import subsetFont from 'subset-font';

const project = join(import.meta.dirname, '../..');

/** The faces that Latin letters are set in, with the names of their files. */
export const latinFaces = {
  Lora: 'lora',
  'Plus Jakarta Sans': 'plus-jakarta-sans',
  Inter: 'inter',
} as const;
export type LatinFace = keyof typeof latinFaces;

export const faceWeights = [400, 500, 600, 700] as const;

/** Where the letters stand that we make ourselves. */
export const pinyinFile = (face: LatinFace, weight: number): string =>
  `assets/fonts/pinyin-${latinFaces[face]}-${weight}.woff2`;

async function openFont(path: string, letters: string): Promise<readonly Font[]> {
  const file = join(project, path);
  if (!existsSync(file)) return [];
  const data = await subsetFont(readFileSync(file), letters, { targetFormat: 'truetype' });
  return [opentype.parse(Uint8Array.from(data).buffer)];
}

/** A face as its package has it: in several files, each with letters of its own. */
export async function packagedFonts(
  face: LatinFace,
  weight: number,
  letters: string,
): Promise<readonly Font[]> {
  const name = latinFaces[face];
  const files = ['latin', 'latin-ext', 'vietnamese'].map(
    (part) => `node_modules/@fontsource/${name}/files/${name}-${part}-${weight}-normal.woff2`,
  );
  return (await Promise.all(files.map((file) => openFont(file, letters)))).flat();
}

export const pinyinFonts = (face: LatinFace, weight: number, letters: string) =>
  openFont(pinyinFile(face, weight), letters);

export const fontWith = (fonts: readonly Font[], letter: string): Font | undefined =>
  fonts.find((font) => font.charToGlyphIndex(letter) > 0);
