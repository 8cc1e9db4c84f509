/**
 * Cuts what the faces of the standby desk are written in: "Tessavel Calendar Numerals", the digits of
 * the tear-off calendar, and "TessavelRite", the names of the lunar mansions.
 * `npx tsx tools/brand/desk-faces.ts`
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import subsetFont from 'subset-font';
import { lodgeNames } from '../../src/faces/forms/star-map/lodge-names.ts';
import { debianFont } from './debian-font.ts';

const project = join(import.meta.dirname, '../..');
const display = 'node_modules/@fontsource/noto-serif-display/files';

const faces = [
  {
    file: 'calendar-numerals',
    source: readFileSync(join(project, display, 'noto-serif-display-latin-900-normal.woff2')),
    letters: '0123456789',
  },
  {
    file: 'lodge-names',
    source: debianFont('fonts-lxgw-wenkai', 'lxgw-wenkai/LXGWWenKai-Bold.ttf'),
    letters: [...new Set(Object.values(lodgeNames).flat())].join(''),
  },
];

for (const { file, source, letters } of faces) {
  const face = await subsetFont(source, letters, { targetFormat: 'woff2' });
  writeFileSync(join(project, `assets/fonts/${file}.woff2`), face);
}
