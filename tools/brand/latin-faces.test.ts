/*
 * Checks that the Latin letters used in English can be drawn in each face and weight. The letters
 * are gathered from the text files, the built locale file and the stem and branch labels. A letter
 * passes if either a packaged font or one made by this project has a glyph for it.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { branches, stems } from '#calendar/sexagenary.ts';
import { localeFileOf } from '#l10n/build/catalogue.ts';
import { textsFolder } from '#l10n/build/text-folders.ts';
import { stemBranchLabel } from '#l10n/words/calendar-names.ts';
import {
  faceWeights,
  fontWith,
  type LatinFace,
  latinFaces,
  packagedFonts,
  pinyinFonts,
} from './latin-faces.ts';

function latinLetters(): string {
  const folder = join(textsFolder, 'en');
  const texts = readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('.json'))
    .map((name) => readFileSync(join(folder, name), 'utf8'));
  const pillars = stems.flatMap((stem) =>
    branches.map((branch) => stemBranchLabel('en', stem, branch)),
  );
  const all = [...texts, JSON.stringify(localeFileOf('en')), ...pillars].join('');
  // Digits, spaces and punctuation don't match. Without any match the result is null, which the
  // set takes as empty.
  return [...new Set(all.match(/\p{Script=Latin}/gu))].sort().join('');
}

const fonts = (Object.keys(latinFaces) as LatinFace[]).flatMap((face) =>
  faceWeights.map((weight) => ({ face, weight })),
);

test.each(fonts)(
  '$face $weight has every letter of the English texts',
  async ({ face, weight }) => {
    const letters = latinLetters();
    const own = await packagedFonts(face, weight, letters);
    const made = await pinyinFonts(face, weight, letters);
    // A font file that doesn't exist opens as an empty list, so its letters show up here as
    // missing.
    const missing = [...letters].filter((letter) => !fontWith([...own, ...made], letter));
    expect(missing).toEqual([]);
  },
);
