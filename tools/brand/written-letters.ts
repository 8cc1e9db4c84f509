import { readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { traditionalOf } from '../../src/l10n/build/traditional.ts';
import { hexagrams } from '../../src/signs/tables/hexagrams.ts';
import { oldCharacters } from '../packs/classics/build-classics.ts';

const project = join(import.meta.dirname, '../..');

/** What is written with a brush, and the marks between. */
const brushLetters =
  /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\u3000-\u303f\uff00-\uffef·—…“”‘’]/gu;

const isText =
  /^(?!.*\.(test|bench|browser|browser-bench|catalogue|fixture|walk)\.).*\.(tsx?|json)$/;

/** All that stands in a file, or in those of a folder. */
function textIn(place: string): string {
  const path = join(project, place);
  if (!statSync(path).isDirectory()) return readFileSync(path, 'utf8');
  const names = readdirSync(path, { recursive: true, encoding: 'utf8' });
  return names
    .filter((name) => isText.test(name))
    .map((name) => readFileSync(join(path, name), 'utf8'))
    .join('\n');
}

/** Plate, cards, slips and the home screen write these names in every language. */
const namePlaces = [
  ...['src/calendar', 'src/casting', 'src/days', 'src/reading', 'src/signs/tables/trigrams.ts'],
  ...['calendar-names', 'card-words', 'chinese-numeral', 'lunar-dates'].map(
    (name) => `src/l10n/words/${name}.ts`,
  ),
  ...['date-words', 'solar-term-names.data', 'solar-terms'].map(
    (name) => `src/l10n/names/${name}.ts`,
  ),
];
const hexagramNames = hexagrams.flatMap(({ name, japaneseName, traditionalName }) => [
  name,
  japaneseName,
  traditionalName,
]);

/** Names are set together with numbers, and with words of other scripts. */
const basicLatin = Array.from({ length: 0x7f - 0x20 }, (_, place) =>
  String.fromCharCode(0x20 + place),
);
const betweenNames = [...basicLatin, '\u00a0', '•', '→'];

export interface WrittenLetters {
  readonly inNames: readonly string[];
  /** The most frequent first, so that those of the old books alone come last. */
  readonly inTexts: readonly string[];
}

/** The letters of a brush that the app itself writes, each once. */
export function writtenLetters(): WrittenLetters {
  const lettersIn = (texts: readonly string[]) => texts.join('').match(brushLetters) ?? [];
  const names = lettersIn([...namePlaces.map(textIn), ...hexagramNames]);
  const inNames = new Set([...names, ...betweenNames]);
  const texts = lettersIn(['src', 'texts'].map(textIn));
  const counts = new Map<string, number>();
  for (const letter of [...texts, ...traditionalOf(texts.join('')), ...oldCharacters()])
    counts.set(letter, (counts.get(letter) ?? 0) + 1);
  const byFrequency = [...counts].toSorted(([, one], [, other]) => other - one);
  const others = byFrequency.map(([letter]) => letter).filter((letter) => !inNames.has(letter));
  return { inNames: [...inNames], inTexts: others };
}
