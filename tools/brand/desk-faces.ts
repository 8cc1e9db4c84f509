/**
 * Cuts "Tessavel Calendar Numerals", the digits of the tear-off calendar.
 * `npx tsx tools/brand/desk-faces.ts`
 */
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import subsetFont from 'subset-font';

const project = join(import.meta.dirname, '../..');
const source = join(
  project,
  'node_modules/@fontsource/noto-serif-display/files',
  'noto-serif-display-latin-900-normal.woff2',
);

const digits = await subsetFont(await readFile(source), '0123456789', { targetFormat: 'woff2' });
await writeFile(join(project, 'assets/fonts/calendar-numerals.woff2'), digits);
