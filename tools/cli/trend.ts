/*
 * Prints where a hexagram leads when the given lines move, in a chosen language. The texts are
 * made whole before the summary is built: what the language lacks is replaced by the name of its
 * place, so the gaps can be read in the output itself.
 */
import {
  mapTexts,
  type TextTree,
  textsByPath,
  textsOver,
} from '../../src/l10n/build/text-folders.ts';
import { traditionalOf } from '../../src/l10n/build/traditional.ts';
import { trendTextsIn } from '../../src/l10n/build/whole-sets.ts';
import type { TrendTexts } from '../../src/l10n/text-sets.ts';
import { trendSummary } from '../../src/reading/deep/trend.ts';
import {
  changedLines,
  hexagramForLines,
  hexagramLines,
} from '../../src/signs/tables/hexagram-lines.ts';
import { hexagramByNumber } from '../../src/signs/tables/hexagrams.ts';

const usage = `npm run trend -- HEXAGRAM [LINES] [LANGUAGE]   where a sign leads: 11 2,5 es
A text that the language lacks is named in its place.`;

/** Every text replaced by its own name: [gists.11]. */
const namesOf = (texts: TextTree, before = ''): TextTree =>
  Object.fromEntries(
    Object.entries(texts).map(([id, value]) => {
      const path = before + id;
      if (typeof value === 'string') return [id, `[${path}]`];
      // Places in a list count from 1: the third text of a list at `a.b` becomes `[a.b.3]`.
      if (Array.isArray(value)) return [id, value.map((_, place) => `[${path}.${place + 1}]`)];
      return [id, namesOf(value as TextTree, `${path}.`)];
    }),
  );

function textsFor(language: string): TrendTexts {
  const isTraditional = language === 'zh-Hant';
  const own = trendTextsIn(isTraditional ? 'zh-Hans' : language);
  // Asked before the names are filled in, because afterwards no set would be empty.
  if (textsByPath(own).size === 0) throw new Error(`Nothing is written in "${language}"`);
  const whole = textsOver(own, namesOf(trendTextsIn('en')));
  // Traditional Chinese is the converted zh-Hans set with the texts written in zh-Hant laid over
  // it.
  const texts = isTraditional
    ? textsOver(trendTextsIn('zh-Hant'), mapTexts(whole, traditionalOf))
    : whole;
  return texts as unknown as TrendTexts;
}

function answer(args: readonly string[]): string {
  const [number, ...rest] = args;
  if (number === undefined) return usage;
  // Lines and language are told apart by their first character, so they may come in either order.
  const language = rest.find((word) => /^[a-z]/i.test(word)) ?? 'en';
  const movingLines = (rest.find((word) => /^\d/.test(word)) ?? '').split(',').filter(Boolean);
  const moving = movingLines.map(Number);
  const primary = hexagramByNumber(Number(number));
  const changed = hexagramForLines(changedLines(hexagramLines(primary.number), moving));
  const summary = trendSummary(
    textsFor(language),
    { primary, changed, movingLines: moving },
    ({ name, traditionalName }) => (language === 'zh-Hant' ? traditionalName : name),
  )!;
  return [summary.title, summary.verdict, summary.body].join('\n');
}

try {
  console.log(answer(process.argv.slice(2)));
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
}
