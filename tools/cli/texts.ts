/*
 * Answers questions about the app's texts on the command line. The first argument decides: an
 * option hands over to its helper, a key of the catalogue shows that message in each locale, and
 * anything else is searched for as words. Each branch gives back one string, which is written once
 * at the end. `describe` heads a message in both cases, whether it was asked for by key or found
 * by its words.
 */
import { catalogue, gapsOf } from '../../src/l10n/build/catalogue.ts';
import { textInNode } from '../../src/l10n/build/text-in-node.ts';
import { localeNames } from '../../src/l10n/locales.ts';
import { checkTexts } from '../texts/check-texts.ts';
import { fileToFill, takeFilledFile } from '../texts/file-to-fill.ts';
import { type FoundText, findTexts } from '../texts/find-texts.ts';
import { catalogueFileOf, isShownNowhere } from '../texts/message-places.ts';
import { saidTwice } from '../texts/said-twice.ts';
import { gapsIn, textKinds, writtenLanguages } from '../texts/text-kinds.ts';
import { traditionalChoices } from '../texts/traditional-choices.ts';

const usage = `npm run texts -- WORDS             the texts that hold the words in any language, and their files
npm run texts -- KEY [VALUES]      one message in all languages; a value may be a list: 0,1,2,21
npm run texts -- --gaps            how much of each kind of texts a language has
npm run texts -- --gaps LANGUAGE [AREAS]   what it lacks, as a file to fill in: de card terms
npm run texts -- --check LANGUAGE [KIND]   slips in what it has
npm run texts -- --take LANGUAGE FILE   puts what was filled in into the language's folder
npm run texts -- --twice LANGUAGE [KIND]   phrases that stand in two texts
npm run texts -- --traditional [KIND]   where the Traditional Chinese could be another character`;

type AnyText = (key: string, values?: Record<string, string | number>) => string;

const argumentsOf = (key: string): [string, string][] => Object.entries(catalogue[key]?.args ?? {});

function describe(key: string): string {
  const named = argumentsOf(key).map(([name, type]) => `${name}: ${type}`);
  // The key has to be in the catalogue: `answer` looks before it calls `show`, and `find` comes
  // here only for findings of the kind `messages`.
  const { en, zh } = catalogue[key]!;
  const head = [
    key,
    ...(named.length > 0 ? [`{ ${named.join(', ')} }`] : []),
    catalogueFileOf(key),
    ...(isShownNowhere(key) ? ['(shown nowhere)'] : []),
  ].join('  ');
  return `${head}\n    ${JSON.stringify(en)}\n    ${JSON.stringify(zh)}`;
}

/** What stands around the first of the words: some texts are long. */
function excerpt(text: string, [word = '']: readonly string[]): string {
  // A word at 100 gives the stretch from 40 to 200. If the word isn't in the text, `indexOf` gives
  // -1 and the excerpt starts at 0.
  const start = Math.max(0, text.toLowerCase().indexOf(word.toLowerCase()) - 60);
  const end = start + 160;
  const cut = text.slice(start, end);
  return JSON.stringify(`${start > 0 ? '…' : ''}${cut}${end < text.length ? '…' : ''}`);
}

function find(words: readonly string[]): string {
  const lineOf = ({ file, text }: FoundText) => `    ${file}  ${excerpt(text, words)}`;
  const findings = findTexts(words).map(({ kind, id, found }) => {
    // Other kinds have no entry in the catalogue to describe, so their kind and id make the
    // heading.
    if (kind !== 'messages') return [`${kind}  ${id}`, ...found.map(lineOf)];
    // Its English and Chinese are shown in any case.
    return [describe(id), ...found.filter(({ file }) => file !== catalogueFileOf(id)).map(lineOf)];
  });
  return findings.flat().join('\n') || 'No text holds these words.';
}

/** Every way to take one value for each argument: [[1, 2], ['a']] gives [1, 'a'] and [2, 'a']. */
const combinations = (lists: readonly (readonly string[])[]): string[][] =>
  lists.reduce<string[][]>(
    (rows, list) => rows.flatMap((row) => list.map((value) => [...row, value])),
    [[]],
  );

function show(key: string, given: readonly string[]): string {
  const named = argumentsOf(key);
  // An argument without a value stands for itself as `{name}`, so the message still shows where it
  // goes. For a single argument, `0,1,2` gives three rows; a message without arguments gets one
  // row with no values.
  const lists = named.map(([name], index) => (given[index] ?? `{${name}}`).split(','));
  const rows = combinations(lists).map((row) =>
    Object.fromEntries(
      named.map(([name, type], index) => {
        const value = row[index]!;
        // Only whole numbers for an `int` are converted. A placeholder such as `{count}` stays
        // text, where `Number` would make it NaN.
        return [name, type === 'int' && /^-?\d+$/.test(value) ? Number(value) : value];
      }),
    ),
  );
  const lines = localeNames.flatMap((localeName) => {
    const text = textInNode(localeName) as unknown as AnyText;
    // The star marks a locale that has no text of its own for this key.
    const borrowed = gapsOf(localeName).includes(key) ? '*' : ' ';
    return rows.map((values, index) => {
      // Twelve spaces are as wide as the padded name, the space and the star, so further rows line
      // up under the first.
      const head = index === 0 ? `${localeName.padEnd(10)} ${borrowed}` : ' '.repeat(12);
      return `${head} ${JSON.stringify(text(key, values))}`;
    });
  });
  return [describe(key), ...lines, '* borrowed from English or another Chinese'].join('\n');
}

/** "classics" for "classics/zhouyi". */
const groupOf = (kind: (typeof textKinds)[number]): string => kind.name.split('/')[0]!;

/** How much a language has of the kinds in a group. */
function shareOf(language: string, group: string): string {
  const gaps = textKinds
    .filter((kind) => groupOf(kind) === group)
    .map((kind) => gapsIn(language, kind));
  // With 40 texts wanted and 3 missing the cell reads 37/40. A group from which nothing is wanted
  // counts as `all`, since nothing is missing.
  const wanted = gaps.flatMap((gap) => gap.wanted).length;
  const missing = gaps.flatMap((gap) => gap.missing).length;
  return missing === 0 ? 'all' : `${wanted - missing}/${wanted}`;
}

/** A row for each language, a column for each group of kinds. */
function gapTable(): string {
  // A set keeps the order of first appearance, so the columns follow `textKinds`.
  const groups = [...new Set(textKinds.map(groupOf))];
  const rows = writtenLanguages.map((language) => [
    language,
    ...groups.map((group) => shareOf(language, group)),
  ]);
  const table = [['', ...groups], ...rows];
  // Each column is as wide as its longest cell, heading included; the first heading is empty
  // because languages stand below it.
  const widths = table[0]!.map((_, column) => Math.max(...table.map((row) => row[column]!.length)));
  return table
    .map((row) => row.map((cell, column) => cell.padEnd(widths[column]!)).join('  '))
    .join('\n');
}

function answer([first, ...rest]: readonly string[]): string {
  if (first === undefined) return usage;
  if (first === '--gaps')
    return rest[0] === undefined ? gapTable() : fileToFill(rest[0], rest.slice(1));
  // An empty list joins to an empty string, which is why `||` can put the reassuring line in its
  // place.
  if (first === '--check') return checkTexts(rest[0]!, rest[1]).join('\n') || 'No slips.';
  if (first === '--twice') return saidTwice(rest[0]!, rest[1]);
  if (first === '--traditional') return traditionalChoices(rest[0]);
  if (first === '--take') return takeFilledFile(rest[0]!, rest[1]!);
  // A single word that happens to be a key is shown as a message and not searched for.
  return catalogue[first] === undefined ? find([first, ...rest]) : show(first, rest);
}

// When the reader of a pipe stops early, as `head` does, writing fails with an error event that
// would otherwise end in a stack trace. The listener has to be there before the write.
process.stdout.on('error', () => process.exit());
process.stdout.write(`${answer(process.argv.slice(2))}\n`);
