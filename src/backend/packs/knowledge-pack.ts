/*
 * Turns the JSON of a knowledge base into a typed tree of chapters, entries, paragraphs and runs.
 * Control goes from parseKbDocument to parseChapter, which picks the readers for the kind of
 * chapter, and ends in parseRun at the leaves. Missing texts and flags become '' and false. One of
 * the wrong type throws a TypeError that passes up through all levels to readLanguagePack, which
 * then gives undefined for the document.
 */
import { isObject, type JsonObject } from '#base/json.ts';
import { isSkinType, type SkinType } from '#ui/skin/skins.ts';
import type { PackKind } from '../content/content-pack-service.ts';
import { objectsAt, readLanguagePack, textAt } from './read-pack.ts';

/** A piece of a paragraph: words of the classics, a control of the app, something to do, or bold. */
export interface KbRun {
  readonly t: string;
  readonly rite: boolean;
  readonly ui: boolean;
  readonly action: boolean;
  readonly b: boolean;
}
export type KbParagraph = readonly KbRun[];
export type KbBody = readonly KbParagraph[];

export interface KbProseItem {
  readonly id: string;
  readonly no: string;
  readonly title: string;
  readonly body: KbBody;
}

export interface KbMethod {
  readonly id: string;
  /** The way to cast that it explains. */
  readonly key: string;
  readonly name: string;
  readonly alias: string;
  readonly essence: KbBody;
  readonly scenes: KbParagraph;
  readonly steps: KbBody;
}

export interface KbEntryItem {
  readonly lead: string;
  /**
   * Undefined if the item names no skin or one that isSkinType doesn't accept.
   */
  readonly skin: SkinType | undefined;
  readonly body: KbParagraph;
}

export interface KbLink {
  readonly label: string;
  readonly route: string;
}

export interface KbGlossaryEntry {
  readonly id: string;
  readonly headword: string;
  readonly body: KbBody;
  /**
   * By the names that the document uses; they aren't held against a list of known ones.
   */
  readonly facets: Readonly<Record<string, KbParagraph>>;
  readonly items: readonly KbEntryItem[];
  readonly links: readonly KbLink[];
  readonly callout: boolean;
}

export interface KbGlossaryGroup {
  readonly id: string;
  readonly title: string;
  readonly subtitle: string;
  readonly terms: readonly KbGlossaryEntry[];
}

export interface KbFaqItem {
  readonly id: string;
  readonly q: string;
  readonly a: KbBody;
  readonly callout: boolean;
}

/**
 * Shared by all kinds of chapter. The `kind` that each of them adds tells them apart, and a check
 * of it tells the type checker whether there are `items` or `groups`.
 */
interface KbChapterHead {
  readonly id: string;
  readonly no: string;
  readonly short: string;
  readonly title: string;
  /**
   * Undefined if the chapter has no such member, but an empty paragraph if it has one that is no
   * list.
   */
  readonly intro: KbParagraph | undefined;
}

export interface KbProseChapter extends KbChapterHead {
  readonly kind: 'prose';
  readonly items: readonly KbProseItem[];
}
export interface KbMethodsChapter extends KbChapterHead {
  readonly kind: 'methods';
  readonly items: readonly KbMethod[];
}
export interface KbGlossaryChapter extends KbChapterHead {
  readonly kind: 'glossary';
  readonly groups: readonly KbGlossaryGroup[];
}
export interface KbFaqChapter extends KbChapterHead {
  readonly kind: 'faq';
  readonly items: readonly KbFaqItem[];
}
/**
 * A further kind also needs a case in parseChapter, or its chapters are dropped while parsing.
 */
export type KbChapter = KbProseChapter | KbMethodsChapter | KbGlossaryChapter | KbFaqChapter;

/** The knowledge base in one language. */
export interface KbDocument {
  readonly contentVersion: string;
  /**
   * Taken as written: '' if the file names none, although readLanguagePack counts such a file as
   * 'zh-Hans'.
   */
  readonly locale: string;
  readonly title: string;
  readonly intro: KbParagraph;
  readonly footer: string;
  readonly chapters: readonly KbChapter[];
}

// A field of the wrong type voids the document. What isn't there is empty.

const text = (object: JsonObject, name: string): string => textAt(object, name, '');
/**
 * A missing list is empty, but one with a member that is no object throws.
 */
const objects = (object: JsonObject, name: string): readonly JsonObject[] =>
  objectsAt(object, name, []);

function flag(object: JsonObject, name: string): boolean {
  // Null counts as false, just like a missing member. A text such as 'true' isn't converted but
  // throws.
  const value = object[name] ?? false;
  if (typeof value !== 'boolean') throw new TypeError(`"${name}" is neither true nor false`);
  return value;
}

/**
 * Stricter than the lists around it: a run that is no object throws, while a paragraph that is no
 * list merely comes out empty.
 */
function parseRun(value: unknown): KbRun {
  if (!isObject(value)) throw new TypeError('A paragraph holds something that is no run');
  return {
    t: text(value, 't'),
    rite: flag(value, 'rite'),
    ui: flag(value, 'ui'),
    action: flag(value, 'action'),
    b: flag(value, 'b'),
  };
}

const parseParagraph = (value: unknown): KbParagraph =>
  Array.isArray(value) ? value.map(parseRun) : [];

/**
 * Two levels of lists: [[{ t: 'a' }], 'b'] gives a paragraph with one run, then an empty
 * paragraph, because 'b' is no list.
 */
const parseBody = (value: unknown): KbBody =>
  Array.isArray(value) ? value.map(parseParagraph) : [];

const parseProseItem = (item: JsonObject): KbProseItem => ({
  id: text(item, 'id'),
  no: text(item, 'no'),
  title: text(item, 'title'),
  body: parseBody(item.body),
});

const parseMethod = (item: JsonObject): KbMethod => ({
  id: text(item, 'id'),
  key: text(item, 'key'),
  name: text(item, 'name'),
  alias: text(item, 'alias'),
  essence: parseBody(item.essence),
  scenes: parseParagraph(item.scenes),
  steps: parseBody(item.steps),
});

/**
 * An unknown skin costs the item its skin and nothing else, so a document may name skins that this
 * app lacks. A skin that is no text still throws.
 */
function parseEntryItem(item: JsonObject): KbEntryItem {
  const skin = text(item, 'skin');
  return {
    lead: text(item, 'lead'),
    skin: isSkinType(skin) ? skin : undefined,
    body: parseParagraph(item.body),
  };
}

/**
 * Facets that are no object count as none, and each facet is read as a single paragraph rather
 * than a body.
 */
const parseEntry = (entry: JsonObject): KbGlossaryEntry => ({
  id: text(entry, 'id'),
  headword: text(entry, 'headword'),
  body: parseBody(entry.body),
  facets: Object.fromEntries(
    Object.entries(isObject(entry.facets) ? entry.facets : {}).map(([name, value]) => [
      name,
      parseParagraph(value),
    ]),
  ),
  items: objects(entry, 'items').map(parseEntryItem),
  links: objects(entry, 'links').map((link) => ({
    label: text(link, 'label'),
    route: text(link, 'route'),
  })),
  callout: flag(entry, 'callout'),
});

const parseGroup = (group: JsonObject): KbGlossaryGroup => ({
  id: text(group, 'id'),
  title: text(group, 'title'),
  subtitle: text(group, 'subtitle'),
  terms: objects(group, 'terms').map(parseEntry),
});

const parseQuestion = (item: JsonObject): KbFaqItem => ({
  id: text(item, 'id'),
  q: text(item, 'q'),
  a: parseBody(item.a),
  callout: flag(item, 'callout'),
});

/** Nothing for a kind that only later apps know. */
function parseChapter(chapter: JsonObject): KbChapter | undefined {
  // Read before the kind is looked at, so a wrong type in one of these fields voids the document
  // even if the chapter would have been dropped.
  const head = {
    id: text(chapter, 'id'),
    no: text(chapter, 'no'),
    short: text(chapter, 'short'),
    title: text(chapter, 'title'),
    intro: 'intro' in chapter ? parseParagraph(chapter.intro) : undefined,
  };
  const kind = text(chapter, 'kind');
  // Each case narrows `kind` to its literal, which makes the returned object fit one member of
  // KbChapter.
  switch (kind) {
    case 'prose':
      return { kind, ...head, items: objects(chapter, 'items').map(parseProseItem) };
    case 'methods':
      return { kind, ...head, items: objects(chapter, 'items').map(parseMethod) };
    case 'glossary':
      return { kind, ...head, groups: objects(chapter, 'groups').map(parseGroup) };
    case 'faq':
      return { kind, ...head, items: objects(chapter, 'items').map(parseQuestion) };
    default:
      return undefined;
  }
}

/**
 * Chapters that are no objects are skipped, as are those of an unknown kind: of [3, { kind: 'faq'
 * }, { kind: 'quiz' }] only the faq chapter remains, with no items.
 */
export function parseKbDocument(document: JsonObject): KbDocument {
  // The default is for a missing list alone. Null isn't replaced by it and throws in the next
  // line.
  const { chapters = [] } = document;
  if (!Array.isArray(chapters)) throw new TypeError('"chapters" is no list');
  return {
    contentVersion: text(document, 'contentVersion'),
    locale: text(document, 'locale'),
    title: text(document, 'title'),
    intro: parseParagraph(document.intro),
    footer: text(document, 'footer'),
    chapters: chapters.filter(isObject).flatMap((chapter) => parseChapter(chapter) ?? []),
  };
}

export const knowledgePack: PackKind<KbDocument> = {
  name: 'knowledge',
  path: 'kb/v1',
  timeoutMs: 4000,
  freshness: 'visit',
  toldAs: 'knowledge',
  // Gives 'tooNew' instead of a document if the file has a higher schema version than this reader
  // knows.
  parse: (text, languageTag) => readLanguagePack(text, languageTag, parseKbDocument),
};
