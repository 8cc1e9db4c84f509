/**
 * Writes the overviews of the hexagrams in Traditional Chinese. Read them through after a change of
 * the simplified ones. Run: `npx tsx tools/card/traditional-overviews.ts`
 */
import { writeFileSync } from 'node:fs';
import { traditionalOf } from '../../src/l10n/build/traditional.ts';
import { simplifiedOverviews } from '../../src/reading/card/overviews/overviews.zh.data.ts';
import { hexagrams } from '../../src/signs/tables/hexagrams.ts';

/** Where the converter takes the other of two characters. */
const corrections: readonly (readonly [string, string])[] = [
  ['執行', '運行'],
  ['跟著松', '跟著鬆'],
  ['別隻在', '別只在'],
  ['水麵', '水面'],
  ['容易幹', '容易乾'],
  ['能咽的', '能嚥的'],
  ['傢俱', '家具'],
  ['賬', '帳'],
  ['溼', '濕'],
];

const corrected = (text: string): string =>
  corrections.reduce((result, [wrong, right]) => result.replaceAll(wrong, right), text);

const lines = simplifiedOverviews.map((overview, index) => {
  const { name, traditionalName } = hexagrams[index]!;
  return `  '${traditionalName}${corrected(traditionalOf(overview.slice(name.length)))}',`;
});
const file = `/** Made by \`tools/card/traditional-overviews.ts\`. */
export const traditionalOverviews: readonly string[] = [
${lines.join('\n')}
];
`;
const path = '../../src/reading/card/overviews/overviews.zh-hant.data.ts';
writeFileSync(new URL(path, import.meta.url), file);
