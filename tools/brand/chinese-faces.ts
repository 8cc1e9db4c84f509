/**
 * Cuts the letters that the app itself writes out of its Chinese face: first those that every
 * language meets, in one file. What people type comes in the many files of the face's package.
 * Run it when a test names letters that are missing; it downloads a package of Debian's.
 * `npx tsx tools/brand/chinese-faces.ts`
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import subsetFont from 'subset-font';
import { chineseFace, coveredBy } from '../packs/classics/covered-characters.ts';
import { debianFont } from './debian-font.ts';
import { fontFaceRule } from './font-face-rule.ts';
import { writtenLetters } from './written-letters.ts';

const project = join(import.meta.dirname, '../..');
const family = 'LXGW WenKai';
/** So many take about a quarter of a megabyte. */
const lettersInFile = 1000;

const inPackage = coveredBy(chineseFace);
const { inNames, inTexts } = writtenLetters();
const others = inTexts.filter(inPackage);
const groups = [
  inNames.filter(inPackage),
  ...Array.from({ length: Math.ceil(others.length / lettersInFile) }, (_, place) =>
    others.slice(place * lettersInFile, (place + 1) * lettersInFile),
  ),
];

const font = debianFont('fonts-lxgw-wenkai', 'lxgw-wenkai/LXGWWenKai-Regular.ttf');
const rules: string[] = [];
for (const [place, letters] of groups.entries()) {
  const file = place === 0 ? 'chinese-names' : `chinese-texts-${place}`;
  const face = await subsetFont(font, letters.join(''), { targetFormat: 'woff2' });
  writeFileSync(join(project, `assets/fonts/${file}.woff2`), face);
  rules.push(fontFaceRule(family, file, letters));
  console.log(`${file}: ${letters.length} letters, ${face.length} bytes`);
}
// The face has the sign of heaven alone; all eight should look written by one hand.
rules.push(fontFaceRule(family, 'trigram-signs', '☰☱☲☳☴☵☶☷'));
writeFileSync(
  join(project, 'src/ui/text/chinese-font.css'),
  `/* Made by tools/brand/chinese-faces.ts. */\n${rules.join('\n')}`,
);
