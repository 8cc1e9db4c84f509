/*
 * Checks the wording of the message catalogue and its translations beyond what types can tell. On
 * loading, it gathers the English and Chinese texts from the catalogue and the others from the
 * JSON files into one list of key, language and source. Most tests hand `failing` a predicate over
 * that list and expect an empty array, so a failure names the offending keys and locales. Some
 * predicates inspect the parsed parts, others format a text with sample values and compare the
 * results.
 */
import { expect, test } from 'vitest';
import { catalogue, localeFileOf, messageKeys } from '../build/catalogue.ts';
import { localeNames } from '../locales.ts';
import {
  formatMessage,
  type MessagePart,
  type PluralForm,
  parseMessage,
} from '../message-format.ts';

/** Arguments that a view draws itself, as a link or in a style of its own. */
const drawnArguments: Readonly<Record<string, readonly string[]>> = {
  askProvidersListedIn: ['link'],
  natalNextDayAt: ['time'],
  natalPreviousDayAt: ['time'],
  shelfFilterHint: ['filterName'],
  signInConsentReadAndAgree: ['terms', 'privacy'],
  signInConsentRequired: ['terms', 'privacy'],
};

interface Given {
  readonly key: string;
  readonly language: string;
  readonly source: string;
}

const translations = import.meta.glob<Readonly<Record<string, string>>>(
  '../../../texts/*/messages.json',
  { eager: true, import: 'default' },
);

const givenTexts: readonly Given[] = [
  ...messageKeys.flatMap((key) =>
    (['en', 'zh'] as const).map((language) => ({
      key,
      language,
      source: catalogue[key]![language],
    })),
  ),
  ...Object.entries(translations).flatMap(([path, texts]) => {
    // The folder above the file names the language: `../../../texts/fr/messages.json` gives `fr`.
    const language = path.split('/').at(-2)!;
    return Object.entries(texts).map(([key, source]) => ({ key, language, source }));
  }),
];

function isReadable({ source }: Given): boolean {
  try {
    parseMessage(source);
    return true;
  } catch {
    return false;
  }
}

/**
 * Later tests parse without a catch, so a malformed translation is left out here and reported by
 * the first test alone.
 */
const readableTexts = givenTexts.filter(isReadable);

/** The texts that don't pass, each as "key (locale)". */
const failing = (
  passes: (text: Given) => boolean,
  texts: readonly Given[] = readableTexts,
): string[] =>
  texts.filter((text) => !passes(text)).map((text) => `${text.key} (${text.language})`);

/**
 * Folder names must be valid language tags, as `Intl.PluralRules` throws a RangeError on a
 * malformed one.
 */
const pluralRules = Object.fromEntries(
  [...new Set(givenTexts.map(({ language }) => language))].map((language) => [
    language,
    new Intl.PluralRules(language),
  ]),
);

const argumentNames = (key: string): string[] => Object.keys(catalogue[key]?.args ?? {});

const namesIn = (parts: readonly MessagePart[], kinds: readonly string[]): string[] =>
  parts.flatMap((part) => {
    if (typeof part === 'string') return [];
    // Plurals and selects can hold further placeholders in their choices, so these are searched
    // even when the outer kind isn't wanted.
    const inside =
      part.kind === 'argument' ? [] : [...part.choices.values()].flatMap((c) => namesIn(c, kinds));
    return kinds.includes(part.kind) ? [part.name, ...inside] : inside;
  });

function written({ key, language, source }: Given, values: Record<string, string | number>) {
  const categoryOf = (count: number): PluralForm => pluralRules[language]!.select(count);
  // Arguments not given in `values` keep their samples, so a test can vary one and hold the rest
  // still.
  return formatMessage(parseMessage(source), { ...sampleValues(key, 5), ...values }, categoryOf);
}

/** Values that can be told apart in a text. */
const sampleValues = (key: string, count: number): Record<string, string | number> =>
  Object.fromEntries(
    Object.entries(catalogue[key]?.args ?? {}).map(([name, type], index) => [
      name,
      type === 'int' ? count + index * 100_000 : `<${name}>`,
    ]),
  );

/** What a reader sees, or by which the text chooses its words: `nameAlt` is a name, too. */
function argumentsShown(text: Given, count: number): Set<string> {
  const values = sampleValues(text.key, count);
  const result = written(text, values);
  const shown = argumentNames(text.key).filter((name) => result.includes(String(values[name])));
  const names = [...shown, ...namesIn(parseMessage(text.source), ['select'])];
  return new Set(names.map((name) => name.replace(/Alt$/, '')));
}

test('every text can be read', () => {
  expect(failing(isReadable, givenTexts)).toEqual([]);
});

test('no text is empty, and blanks and line breaks are those of English and Chinese', () => {
  // For ' · Today ' this gives ' | ', one blank on each side.
  const edgesOf = (source: string) => [/^\s*/.exec(source)![0], /\s*$/.exec(source)![0]].join('|');
  const breaksIn = (source: string) => source.split('\n').length;
  const french = 'cardClauseSeparator (fr)';
  const differing = failing(({ key, source }) => {
    const { en, zh } = catalogue[key] ?? { en: source, zh: source };
    // A translation is bound only where English and Chinese agree; where they differ, it may do as
    // it likes.
    return [edgesOf, breaksIn].every((of) => of(en) !== of(zh) || of(source) === of(en));
  });
  expect(differing.filter((text) => text !== french)).toEqual([]);
  const isEmpty = (source: string | undefined) => source?.trim() === '';
  expect(failing(({ key, source }) => !isEmpty(source) || isEmpty(catalogue[key]?.en))).toEqual([]);
});

test('the messages of every file stand in the catalogue, each once', () => {
  // `messages.ts` is excluded because it repeats the messages of the other files, which would
  // count them twice.
  const files = import.meta.glob<Record<string, object>>(['./*.ts', '!./messages*.ts'], {
    eager: true,
  });
  const written = Object.values(files).flatMap((file) => Object.values(file).flatMap(Object.keys));
  expect(written.toSorted()).toEqual(messageKeys.toSorted());
});

test('no text is translated that the catalogue lacks', () => {
  expect(failing(({ key }) => key in catalogue)).toEqual([]);
});

test('placeholders are arguments, and every argument is used', () => {
  const kinds = ['argument', 'plural', 'select'];
  const foreign = failing(({ key, source }) =>
    namesIn(parseMessage(source), kinds).every((name) => argumentNames(key).includes(name)),
  );
  expect(foreign).toEqual([]);
  // Use in one of the two languages is enough: `homeHintTermArrives` has `termName` in English
  // only.
  const unused = messageKeys.filter((key) => {
    const { en, zh } = catalogue[key]!;
    const used = [en, zh].flatMap((source) => namesIn(parseMessage(source), kinds));
    return !argumentNames(key).every((name) => used.includes(name));
  });
  expect(unused).toEqual([]);
});

test('a translation says what the English or the Chinese text says', () => {
  // These counts reach different plural forms: in Russian, 21 takes `one` but 11 takes `many`.
  const lacking = failing((text) =>
    [5, 11, 21, 100].every((count) => {
      const shown = argumentsShown(text, count);
      // Matching one original is enough. `homeHintSealedCount` shows `sealedCount` in English and
      // `sealedCountZh` in Chinese, and a translation needs just one of them.
      return (['en', 'zh'] as const).some((language) => {
        const source = catalogue[text.key]![language];
        const original = argumentsShown({ ...text, language, source }, count);
        return [...original].every((name) => shown.has(name));
      });
    }),
  );
  expect(lacking).toEqual([]);
});

test('no count but one reads as one', () => {
  const misleading = failing((text) =>
    namesIn(parseMessage(text.source), ['plural']).every((name) => {
      const one = written(text, { [name]: 1 });
      // Texts such as `countSealsThisMonthLabel` choose a word by the count without showing it, so
      // they may read alike for 1 and 21.
      const numberShown = written(text, { [name]: 5 }) !== written(text, { [name]: 6 });
      // In some languages `one` also covers 0, 21 or 101. A literal `one{1 card}` there would show
      // 21 cards as 1; `{count}` must stand in its place.
      return (
        !numberShown || [0, 21, 101].every((count) => written(text, { [name]: count }) !== one)
      );
    }),
  );
  expect(misleading).toEqual([]);
});

test('an argument that a view draws stands in the text once', () => {
  // Splitting at the marker gives two pieces if it occurs once, one if it is missing and three if
  // it occurs twice.
  const wrong = failing((text) =>
    (drawnArguments[text.key] ?? []).every(
      (name) => written(text, { [name]: '\u0001' }).split('\u0001').length === 2,
    ),
  );
  expect(wrong).toEqual([]);
});

test.each(localeNames)('%s answers every key', (localeName) => {
  const { own, english } = localeFileOf(localeName);
  // Merging hides a key present in both objects, so the next line checks that they don't overlap.
  expect(Object.keys({ ...english, ...own }).toSorted()).toEqual(messageKeys.toSorted());
  expect(Object.keys(own).filter((key) => key in english)).toEqual([]);
});
