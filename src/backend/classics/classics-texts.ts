import { isObject, type JsonObject, objectInText } from '#base/json.ts';
import type { ContentPack } from '../content/content-pack-service.ts';

/** A text by language tag: "zh-Hans", "en". */
export type LocalizedText = ReadonlyMap<string, string>;

const classicGroups = ['jing', 'jieqi', 'benming', 'qishu', 'zhanfa', 'other'] as const;
export type ClassicGroup = (typeof classicGroups)[number];

/** A chapter as the catalogue lists it. */
export interface ClassicChapter {
  readonly id: string;
  readonly title: LocalizedText;
  /** Under which heading it stands. */
  readonly group: LocalizedText | undefined;
  /** With it begin the anchors of all its paragraphs. */
  readonly anchorPrefix: string;
  readonly paragraphs: number;
}

export interface ClassicBook {
  readonly id: string;
  readonly title: LocalizedText;
  readonly spine: LocalizedText;
  readonly group: ClassicGroup;
  readonly author: LocalizedText | undefined;
  readonly era: LocalizedText | undefined;
  /** Of its texts; a translation file counts only for chapters of this version. */
  readonly contentVersion: string;
  readonly translationLanguages: readonly string[];
  readonly chapters: readonly ClassicChapter[];
  readonly isListed: boolean;
}

export interface ClassicsCatalogue extends ContentPack {
  /** Those that stand on the shelf. */
  readonly books: readonly ClassicBook[];
  /** Also those that only links and quotations lead to. */
  readonly allBooks: readonly ClassicBook[];
}

export interface ClassicParagraph {
  readonly anchor: string;
  readonly revision: number;
  readonly label: LocalizedText | undefined;
  readonly text: LocalizedText;
  readonly translation: LocalizedText;
  /** By whom a translation is, unless it is the app's own. */
  readonly translators: LocalizedText;
  readonly gloss: LocalizedText;
  /** Nobody has looked over its punctuation. */
  readonly isMachinePunctuated: boolean;
}

export interface ClassicSection {
  readonly id: string;
  readonly title: LocalizedText | undefined;
  readonly paragraphs: readonly ClassicParagraph[];
}

export interface ClassicChapterText extends ContentPack {
  /** It came with the app, and is only the beginning of the chapter. */
  readonly isBuiltin?: true;
  readonly book: string;
  readonly chapter: string;
  readonly title: LocalizedText;
  readonly previous: string | undefined;
  readonly next: string | undefined;
  readonly lead: LocalizedText | undefined;
  readonly sections: readonly ClassicSection[];
}

/** The translation of a chapter into a language that its own file doesn't carry. */
export interface ClassicTranslation extends ContentPack {
  readonly language: string;
  /** By the anchors of the paragraphs, as the translators. */
  readonly texts: ReadonlyMap<string, string>;
  readonly translators: ReadonlyMap<string, string>;
  /** The anchors that it lacks, and has in English. */
  readonly borrowed: ReadonlySet<string>;
}

/** The languages in each chapter's own file. */
export const chapterLanguages: readonly string[] = ['zh-Hans', 'zh-Hant', 'en', 'ja'];

/** Where in the old texts the quotations of the atlas stand, by the atlas's own keys. */
export interface ClassicRefs extends ContentPack {
  readonly atlas: ReadonlyMap<string, string>;
}

const wordsIn = (value: unknown): string | undefined =>
  typeof value === 'string' && value.trim() !== '' ? value : undefined;

const integerIn = (value: unknown): number => (typeof value === 'number' ? Math.trunc(value) : 0);

const nothing: LocalizedText = new Map();

/** What can't be read is left out. */
function localized(value: unknown): LocalizedText | undefined {
  const plain = wordsIn(value);
  if (plain !== undefined) return new Map([['zh-Hans', plain]]);
  if (!isObject(value)) return undefined;
  const texts = new Map(
    Object.entries(value).flatMap(([tag, entry]) => {
      const text = wordsIn(entry);
      return text === undefined ? [] : [[tag, text] as const];
    }),
  );
  return texts.size > 0 ? texts : undefined;
}

const ownCredit = 'Tessavel translation';

/** Translations with the names of their translators; the app's own go without. */
function translationsIn(value: unknown): Pick<ClassicParagraph, 'translation' | 'translators'> {
  const translation = new Map<string, string>();
  const translators = new Map<string, string>();
  for (const [key, entry] of isObject(value) ? Object.entries(value) : []) {
    const words = wordsIn(isObject(entry) ? entry.text : entry);
    if (words === undefined) continue;
    translation.set(key, words);
    const name = isObject(entry) ? wordsIn(entry.by) : undefined;
    if (name !== undefined && name !== ownCredit) translators.set(key, name);
  }
  return { translation, translators };
}

function listOf<Item>(
  value: unknown,
  read: (entry: JsonObject) => Item | undefined,
): readonly Item[] {
  if (!Array.isArray(value)) return [];
  return value.flatMap((entry) => {
    const item = isObject(entry) ? read(entry) : undefined;
    return item === undefined ? [] : [item];
  });
}

/** Another schema is for a newer app. */
function documentIn(text: string): JsonObject | 'tooNew' | undefined {
  const file = objectInText(text);
  if (!file) return undefined;
  if (integerIn(file.schemaVersion) > 1) return 'tooNew';
  return file.schemaVersion === 1 ? file : undefined;
}

const chapterIn =
  (book: string) =>
  (entry: JsonObject): ClassicChapter | undefined => {
    const id = wordsIn(entry.id);
    return id === undefined
      ? undefined
      : {
          id,
          title: localized(entry.title) ?? new Map([['zh-Hans', id]]),
          group: localized(entry.group),
          anchorPrefix: wordsIn(entry.anchorPrefix) ?? `${book}.${id}`,
          paragraphs: integerIn(entry.paragraphs),
        };
  };

function bookIn(entry: JsonObject): ClassicBook | undefined {
  const id = wordsIn(entry.id);
  if (id === undefined) return undefined;
  const title = localized(entry.title) ?? new Map([['zh-Hans', id]]);
  const languages = entry.translationLanguages;
  return {
    id,
    title,
    spine: localized(entry.spine) ?? title,
    group: classicGroups.find((group) => group === entry.group) ?? 'other',
    author: localized(entry.author),
    era: localized(entry.era),
    contentVersion: wordsIn(entry.contentVersion) ?? '',
    translationLanguages: Array.isArray(languages)
      ? languages.filter((tag) => typeof tag === 'string')
      : [...chapterLanguages],
    chapters: listOf(entry.chapters, chapterIn(id)),
    isListed: entry.listed !== false,
  };
}

export function parseCatalogue(text: string): ClassicsCatalogue | 'tooNew' | undefined {
  const file = documentIn(text);
  if (!file || file === 'tooNew') return file;
  if (!Array.isArray(file.books)) return undefined;
  const allBooks = listOf(file.books, bookIn);
  return {
    contentVersion: wordsIn(file.revision) ?? '',
    books: allBooks.filter(({ isListed }) => isListed),
    allBooks,
  };
}

function paragraphIn(entry: JsonObject): ClassicParagraph | undefined {
  const anchor = wordsIn(entry.anchor);
  const text = localized(entry.text);
  if (anchor === undefined || !text) return undefined;
  return {
    anchor,
    revision: integerIn(entry.rev) || 1,
    label: localized(entry.label),
    text,
    ...translationsIn(entry.translation),
    gloss: localized(entry.gloss) ?? nothing,
    isMachinePunctuated: entry.punct === 'machine',
  };
}

function sectionIn(entry: JsonObject): ClassicSection | undefined {
  const paragraphs = listOf(entry.paragraphs, paragraphIn);
  if (paragraphs.length === 0) return undefined;
  return { id: String(entry.id ?? ''), title: localized(entry.title), paragraphs };
}

/** The file's name says which chapter of which book it has to hold. */
export function parseChapter(
  text: string,
  name: string,
): ClassicChapterText | 'tooNew' | undefined {
  const file = documentIn(text);
  if (!file || file === 'tooNew') return file;
  const [book = '', chapter = ''] = name.split('/');
  if (file.book !== book || file.chapter !== chapter || !Array.isArray(file.sections))
    return undefined;
  return {
    contentVersion: wordsIn(file.contentVersion) ?? '',
    book,
    chapter,
    title: localized(file.title) ?? new Map([['zh-Hans', chapter]]),
    previous: wordsIn(file.prev),
    next: wordsIn(file.next),
    lead: isObject(file.lead) ? localized(file.lead.text) : undefined,
    sections: listOf(file.sections, sectionIn),
  };
}

/** "zhouyi/hex-11.de" holds the German of one chapter. Half a translation is none. */
export function parseTranslation(
  text: string,
  name: string,
): ClassicTranslation | 'tooNew' | undefined {
  const file = documentIn(text);
  if (!file || file === 'tooNew') return file;
  const { book, chapter, lang, translations } = file;
  if (`${book}/${chapter}.${lang}` !== name || !isObject(translations)) return undefined;
  const { translation: texts, translators } = translationsIn(translations);
  if (texts.size < Object.keys(translations).length) return undefined;
  const contentVersion = wordsIn(file.contentVersion) ?? '';
  const isBorrowed = (entry: unknown) => isObject(entry) && (entry.lang ?? lang) !== lang;
  const borrowed = Object.keys(translations).filter((anchor) => isBorrowed(translations[anchor]));
  return {
    contentVersion,
    language: String(lang),
    texts,
    translators,
    borrowed: new Set(borrowed),
  };
}

/** Nothing where the translation is that of another version, or lacks a paragraph. */
export function withTranslation(
  chapter: ClassicChapterText,
  { contentVersion, language, texts, translators, borrowed }: ClassicTranslation,
): ClassicChapterText | undefined {
  const paragraphs = chapter.sections.flatMap((section) => section.paragraphs);
  const anchors = new Set(paragraphs.map(({ anchor }) => anchor));
  const isWhole = texts.size === anchors.size && [...anchors].every((anchor) => texts.has(anchor));
  if (contentVersion !== chapter.contentVersion || !isWhole) return undefined;
  const translated = (paragraph: ClassicParagraph): ClassicParagraph => {
    if (borrowed.has(paragraph.anchor)) return paragraph;
    const translator = translators.get(paragraph.anchor);
    return {
      ...paragraph,
      translation: new Map([...paragraph.translation, [language, texts.get(paragraph.anchor)!]]),
      translators: new Map([
        ...paragraph.translators,
        ...(translator === undefined ? [] : [[language, translator] as const]),
      ]),
    };
  };
  const sections = chapter.sections.map((section) => ({
    ...section,
    paragraphs: section.paragraphs.map(translated),
  }));
  return { ...chapter, sections };
}

export function parseRefs(text: string): ClassicRefs | 'tooNew' | undefined {
  const file = documentIn(text);
  if (!file || file === 'tooNew') return file;
  return { contentVersion: '', atlas: localized(file.atlas) ?? nothing };
}

/** The old text itself, in the characters that the reader knows. */
export const oldText = (text: LocalizedText, languageTag: string): string => {
  const scripts = languageTag === 'zh-Hans' ? ['zh-Hans', 'zh-Hant'] : ['zh-Hant', 'zh-Hans'];
  return scripts.map((script) => text.get(script)).find(Boolean) ?? '';
};

/** Words about it, in the reader's language or else in Chinese. */
export const wordsFor = (text: LocalizedText | undefined, languageTag: string): string =>
  text?.get(languageTag) ?? text?.get('en') ?? text?.get('zh-Hant') ?? text?.get('zh-Hans') ?? '';
