/**
 * Cuts the face "Tessavel Classics Ext": what the old books need and the app's Chinese face lacks;
 * and "Tessavel Classics Vert": the marks as they stand in columns.
 * Run it when a character is added that no face has; it downloads two packages of Debian's.
 * `npx tsx tools/brand/classics-face.ts`
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import subsetFont from 'subset-font';
import { oldCharacters } from '../packs/classics/build-classics.ts';
import { chineseFace, classicsFace, coveredBy } from '../packs/classics/covered-characters.ts';
import { debianFont } from './debian-font.ts';
import { fontFaceRule } from './font-face-rule.ts';
import { cutVerticalMarks } from './vertical-marks.ts';

const project = join(import.meta.dirname, '../..');

const wenKai = {
  file: 'classics-wenkai',
  debianPackage: 'fonts-lxgw-wenkai',
  font: 'lxgw-wenkai/LXGWWenKai-Regular.ttf',
  only: undefined,
};

/** A fish that only this face knows. It is large, so it has to be read first. */
const sources = [
  {
    file: 'classics-kai',
    debianPackage: 'fonts-cns11643-kai',
    font: 'cns11643/TW-Kai-98_1.ttf',
    only: '䱙',
  },
  wenKai,
];

/** Which of the characters a font really has. */
async function knownTo(font: Buffer, characters: readonly string[]): Promise<string[]> {
  const sizeOf = async (text: string) =>
    (await subsetFont(font, text, { targetFormat: 'truetype' })).length;
  const nothing = await sizeOf('\u{10FFFD}');
  const known: string[] = [];
  for (const character of characters) {
    if ((await sizeOf(character)) > nothing) known.push(character);
  }
  return known;
}

const inAppFace = coveredBy(chineseFace);
let missing = oldCharacters().filter((character) => !inAppFace(character));
const faces: string[] = [];

function keep(family: string, file: string, face: Buffer, characters: readonly string[]): void {
  writeFileSync(join(project, `assets/fonts/${file}.woff2`), face);
  faces.push(fontFaceRule(family, file, characters));
  console.log(`${file}: ${characters.join('')}, ${face.length} bytes`);
}

for (const { file, debianPackage, font, only } of sources) {
  const data = debianFont(debianPackage, font);
  const characters = await knownTo(data, only ? [...only] : missing);
  missing = missing.filter((character) => !characters.includes(character));
  const face = await subsetFont(data, characters.join(''), { targetFormat: 'woff2' });
  keep('Tessavel Classics Ext', file, face, characters);
}
const vertical = await cutVerticalMarks(debianFont(wenKai.debianPackage, wenKai.font));
keep('Tessavel Classics Vert', 'classics-vert', vertical.face, vertical.characters);
writeFileSync(
  join(project, classicsFace),
  `/* Made by tools/brand/classics-face.ts. */\n${faces.join('\n')}`,
);
if (missing.length > 0) throw new Error(`No face has ${missing.join('')}`);
