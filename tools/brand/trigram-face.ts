/**
 * Makes the face that all trigram signs are written in; the app's Chinese face has only the first.
 * `npx tsx tools/brand/trigram-face.ts`
 */
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import subsetFont from 'subset-font';
import { trigrams } from '../../src/signs/tables/trigrams.ts';

const project = join(import.meta.dirname, '../..');
const source = join(
  project,
  'node_modules/@fontsource/noto-sans-symbols-2/files',
  'noto-sans-symbols-2-symbols-400-normal.woff2',
);
const signs = trigrams.map(({ symbol }) => symbol).join('');

const face = await subsetFont(await readFile(source), signs, { targetFormat: 'woff2' });
await writeFile(join(project, 'assets/fonts/trigram-signs.woff2'), face);
