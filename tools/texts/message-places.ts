import { readdirSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';

const source = join(import.meta.dirname, '../../src');
const catalogueFolder = 'l10n/messages/';

interface MessagePlace {
  /** The file of the catalogue that has it: "card". */
  readonly area: string;
  /** What stands above it there. */
  readonly heading: string;
  /** The files of the app that ask for it; one that nobody asks for isn't shown. */
  readonly screens: readonly string[];
}

interface Definition {
  readonly key: string;
  readonly area: string;
  readonly heading: string;
}

function definitionsIn(area: string, code: string): Definition[] {
  let heading = '';
  return code.split('\n').flatMap((line) => {
    const [, comment, key] = /^ {2}(?:\/\/ (.+)|(\w+): \{.*)$/.exec(line) ?? [];
    if (comment) heading = comment;
    return key ? [{ key, area, heading }] : [];
  });
}

interface Mentions {
  readonly words: ReadonlyMap<string, readonly string[]>;
  /** Keys are also put together: `doubleHourName${name}`. */
  readonly beginnings: ReadonlyMap<string, readonly string[]>;
}

function mentionsIn(files: readonly (readonly [string, string])[]): Mentions {
  const find = (pattern: RegExp) => {
    const found = new Map<string, string[]>();
    for (const [file, code] of files) {
      const mentioned = new Set([...code.matchAll(pattern)].map((match) => match[1]!));
      for (const word of mentioned) found.set(word, [...(found.get(word) ?? []), file]);
    }
    return found;
  };
  return { words: find(/\b([a-z]\w+)\b/g), beginnings: find(/`([a-z]\w+)\$\{/g) };
}

/** Where each message stands in the catalogue, and on which screens. */
function messagePlaces(): ReadonlyMap<string, MessagePlace> {
  const files = (readdirSync(source, { recursive: true }) as string[])
    .map((file) => file.replaceAll('\\', '/'))
    .filter(
      (file) => /\.tsx?$/.test(file) && !/\.(test|bench|browser|fixture|catalogue)\./.test(file),
    )
    .map((file) => [file, readFileSync(join(source, file), 'utf8')] as const);
  const isCatalogue = ([file]: readonly [string, string]) => file.startsWith(catalogueFolder);
  const { words, beginnings } = mentionsIn(files.filter((file) => !isCatalogue(file)));
  const screensOf = (key: string): readonly string[] => {
    const madeIn = [...beginnings].flatMap(([start, found]) =>
      key.startsWith(start) ? found : [],
    );
    return [...new Set([...(words.get(key) ?? []), ...madeIn])];
  };
  return new Map(
    files
      .filter(isCatalogue)
      .flatMap(([file, code]) => definitionsIn(basename(file, '.ts'), code))
      .map(({ key, ...place }) => [key, { ...place, screens: screensOf(key) }]),
  );
}

const places = messagePlaces();

export const placeOf = (key: string): MessagePlace => places.get(key)!;

/** Its English and Chinese stand there. */
export const catalogueFileOf = (key: string): string =>
  `src/${catalogueFolder}${placeOf(key).area}.ts`;

export const messageAreas: ReadonlySet<string> = new Set(
  [...places.values()].map(({ area }) => area),
);

/** Some messages were given for screens that turned out without them. */
export const isShownNowhere = (key: string): boolean => placeOf(key).screens.length === 0;
