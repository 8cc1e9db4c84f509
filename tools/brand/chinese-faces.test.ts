/*
 * Compares the letters the app writes with those its own stylesheet covers. Letters that the
 * packaged Chinese face lacks as well don't count as missing.
 */
import { expect, test } from 'vitest';
import { chineseFace, coveredBy } from '../packs/classics/covered-characters.ts';
import { writtenLetters } from './written-letters.ts';

test('the app has all letters of a brush that it writes in files of its own', () => {
  const { inNames, inTexts } = writtenLetters();
  const isOwn = coveredBy('src/ui/text/chinese-font.css');
  const missing = [...inNames, ...inTexts].filter(
    (letter) => !isOwn(letter) && coveredBy(chineseFace)(letter),
  );
  expect(missing, 'Cut them: npx tsx tools/brand/chinese-faces.ts').toEqual([]);
});
