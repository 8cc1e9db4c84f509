/*
 * Turns the JSON of an atlas file into typed entries and describes this kind of pack to the
 * content service. readLanguagePack checks language and schema version first, then readAtlas hands
 * each list to entriesIn together with a reader for one entry. A reader that returns undefined
 * drops just its entry, whereas a TypeError thrown in textsIn or by the check of the years passes
 * through all the readers and leaves the whole pack undefined.
 */
import { filledTextOf, type JsonObject, objectIn } from '#base/json.ts';
import type { PackKind } from '../content/content-pack-service.ts';
import { readLanguagePack } from './read-pack.ts';

export interface Quote {
  readonly text: string;
  readonly source: string;
}

export interface AtlasTermEntry {
  /** The term's Chinese name. */
  readonly name: string;
  readonly oneLiner?: string | undefined;
  readonly essay: readonly string[];
  /** By their Chinese names. */
  readonly pentads: readonly { readonly name: string; readonly gloss: string }[];
  readonly actions: readonly string[];
}

export interface AtlasNatalEntry {
  readonly body?: string | undefined;
  readonly origin?: string | undefined;
  readonly quote?: Quote | undefined;
  /** Entries of the knowledge base that explain it. */
  readonly kb: readonly string[];
}

export interface AtlasStarEntry extends AtlasNatalEntry {
  /** 1 to 9. */
  readonly k: number;
  readonly identityLine?: string | undefined;
}

export interface AtlasZodiacEntry extends AtlasNatalEntry {
  /**
   * 0 to 11; readNatal drops an entry outside this range.
   */
  readonly branchIndex: number;
}

export interface AtlasNayinEntry extends AtlasNatalEntry {
  /**
   * 0 to 29, with the same consequence.
   */
  readonly index: number;
}

export interface AtlasNatalSection {
  readonly stars: readonly AtlasStarEntry[];
  readonly zodiac: readonly AtlasZodiacEntry[];
  readonly nayin: readonly AtlasNayinEntry[];
}

/** What the atlas tells of terms, stars, branches and nayin, in one language. */
export interface AtlasPack {
  readonly contentVersion: string;
  readonly terms: readonly AtlasTermEntry[];
  readonly natal: AtlasNatalSection | undefined;
}

// Writers may leave out and add what they like: an entry that lacks its name is passed over. Only a
// list with something of another kind in it voids the pack.

function textsIn(value: unknown): readonly string[] {
  // What is no list counts as an empty one, but a list such as ['Ice.', 3] throws and so voids the
  // pack.
  if (!Array.isArray(value)) return [];
  if (!value.every((each) => typeof each === 'string')) throw new TypeError('not a list of texts');
  // Trimmed before filtering, so that a text of mere spaces goes too: [' Ice. ', ' '] gives
  // ['Ice.'].
  return value.map((each) => each.trim()).filter(Boolean);
}

/**
 * Keeps the order of the list and leaves out whatever `read` answers with undefined. A value that
 * is no list gives no entries. Errors thrown by `read` aren't caught here, which is how one bad
 * list voids the pack.
 */
function entriesIn<Entry>(
  value: unknown,
  read: (object: JsonObject) => Entry | undefined,
): readonly Entry[] {
  if (!Array.isArray(value)) return [];
  return value.flatMap((each) => {
    const object = objectIn(each);
    const entry = object && read(object);
    return entry ? [entry] : [];
  });
}

/**
 * Both ends belong to the range and nothing is converted: with [1, 9], 9 is taken, while 10, 2.5
 * and '3' give undefined.
 */
function numberIn(value: unknown, [first, last]: readonly [number, number]): number | undefined {
  return Number.isInteger(value) && Number(value) >= first && Number(value) <= last
    ? Number(value)
    : undefined;
}

function readQuote(value: unknown): Quote | undefined {
  const quote = objectIn(value);
  const [text, source] = [filledTextOf(quote?.text), filledTextOf(quote?.source)];
  return text && source ? { text, source } : undefined;
}

/**
 * The name alone decides whether a term is kept. If both spellings of the one-liner are filled,
 * the one in camel case wins.
 */
function readTerm(object: JsonObject): AtlasTermEntry | undefined {
  const name = filledTextOf(object.name);
  if (!name) return undefined;
  return {
    name,
    oneLiner: filledTextOf(object.oneLiner) ?? filledTextOf(object.one_liner),
    essay: textsIn(object.essay),
    pentads: entriesIn(object.pentads, (pentad) => {
      // A pentad that lacks its name or gloss is left out, and the term stays.
      const [pentadName, gloss] = [filledTextOf(pentad.name), filledTextOf(pentad.gloss)];
      return pentadName && gloss ? { name: pentadName, gloss } : undefined;
    }),
    actions: textsIn(object.actions),
  };
}

/**
 * Reads what the three kinds of natal entry share, provided that all the given names are filled.
 * The names themselves aren't passed on; callers add their own number to the result.
 */
function readNatalEntry(object: JsonObject, names: readonly string[]): AtlasNatalEntry | undefined {
  if (!names.every((name) => filledTextOf(object[name]))) return undefined;
  const { years } = object;
  // The years don't get into the result, yet a list of them is checked: ['1984'] throws, while
  // [1984] or no list at all passes.
  if (Array.isArray(years) && !years.every(Number.isInteger)) throw new TypeError('not a year');
  return {
    body: filledTextOf(object.body),
    origin: filledTextOf(object.origin),
    quote: readQuote(object.quote),
    kb: textsIn(object.kb),
  };
}

function readNatal(value: unknown): AtlasNatalSection | undefined {
  const section = objectIn(value);
  if (!section) return undefined;
  return {
    stars: entriesIn(section.stars, (object) => {
      const k = numberIn(object.k, [1, 9]);
      // Read even if k is out of range, so a faulty list in an entry that would be dropped still
      // voids the pack.
      const entry = readNatalEntry(object, ['name']);
      const identityLine = filledTextOf(object.identityLine) ?? filledTextOf(object.identity_line);
      return k !== undefined && entry ? { ...entry, k, identityLine } : undefined;
    }),
    zodiac: entriesIn(section.zodiac, (object) => {
      const branchIndex = numberIn(object.branchIndex, [0, 11]);
      const entry = readNatalEntry(object, ['branch', 'animal']);
      // Compared with undefined because 0 is a valid index that a test for truth would drop. The
      // same holds for nayin.
      return branchIndex !== undefined && entry ? { ...entry, branchIndex } : undefined;
    }),
    nayin: entriesIn(section.nayin, (object) => {
      const index = numberIn(object.index, [0, 29]);
      const entry = readNatalEntry(object, ['name']);
      return index !== undefined && entry ? { ...entry, index } : undefined;
    }),
  };
}

const readAtlas = (document: JsonObject): AtlasPack => ({
  contentVersion: filledTextOf(document.contentVersion) ?? '',
  terms: entriesIn(document.terms, readTerm),
  natal: readNatal(document.natal),
});

export const atlasPack: PackKind<AtlasPack> = {
  name: 'atlas',
  path: 'atlas/v1',
  timeoutMs: 4000,
  freshness: 'start',
  toldAs: 'atlas',
  parse: (text, languageTag) => readLanguagePack(text, languageTag, readAtlas),
};
