import { readdirSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import { onDemand, onDemandFor } from '../../../src/base/on-demand.ts';
import { givenTexts, type TextTree, textsFolder } from '../../../src/l10n/build/text-folders.ts';
import { traditionalOf } from '../../../src/l10n/build/traditional.ts';
import { chineseFace, classicsFace, coveredBy } from './covered-characters.ts';
import { type OldChapter, type OldParagraph, readOldBook, textOf } from './old-text.ts';
import { hanOf, isHan, saysInOtherMarks, stretchSaying, traditionalQuoting } from './quotations.ts';
import { simplifiedOf } from './simplified.ts';

/** Raise it with every change that people should get: a newer version replaces an older one. */
const contentVersion = '2026.12.2';

type Localized = Readonly<Record<string, string>>;

/** In the order of the shelf, with the groups that the Library knows. */
const books: Readonly<Record<string, string>> = {
  zhouyi: 'jing',
  liji: 'jieqi',
  lunheng: 'benming',
  sanming: 'benming',
};

const sectionIds = ['gua', 'yao', 'tuan', 'xiang', 'wenyan'];

const bothScripts = (old: string): Localized => ({ 'zh-Hans': simplifiedOf(old), 'zh-Hant': old });

/** Links know no hyphens. */
const prefixOf = (book: string, chapter: string): string =>
  `${book}.${chapter.replaceAll('-', '.')}`;

const paragraphsOf = ({ sections }: OldChapter): readonly OldParagraph[] =>
  sections.flatMap(({ paragraphs }) => paragraphs);

/**
 * Under the tags that readers' languages go by. What nobody has written in Traditional Chinese is
 * made from the Simplified.
 */
const inLanguages = (
  textIn: (folder: string) => string | undefined,
  inTraditional = traditionalOf,
): Localized =>
  Object.fromEntries(
    languages.flatMap((folder) => {
      const text = textIn(folder);
      if (text === undefined) return [];
      const own: [string, string][] = [[folder, text]];
      const traditional = () => textIn('zh-Hant') ?? inTraditional(text);
      return folder === 'zh-Hans' ? [...own, ['zh-Hant', traditional()]] : own;
    }),
  );

const languages = readdirSync(textsFolder).filter((folder) => !folder.startsWith('zh-Hant'));

/** What every chapter brings along; other languages have files of their own, for their readers. */
const isInChapterFile = (folder: string): boolean =>
  ['zh-Hans', 'zh-Hant', 'en', 'ja'].includes(folder);

interface ChapterTexts {
  /** Under the ids of the paragraphs, with a hyphen for each point. */
  readonly text?: Readonly<Record<string, string>>;
  readonly notes?: Readonly<Record<string, string>>;
}

const fileId = ({ id }: OldParagraph): string => id.replaceAll('.', '-');

/** What the app says of a hexagram's lines elsewhere, too, stands there. */
function lineTranslations(folder: string, chapter: string): Readonly<Record<string, string>> {
  const number = /^hex-(\d+)$/.exec(chapter)?.[1];
  const hexagram = givenTexts(folder, 'hexagrams')[number ?? ''] as TextTree | undefined;
  const lines = (hexagram?.lines ?? []) as readonly string[];
  return folder === 'zh-Hans'
    ? {}
    : Object.fromEntries(lines.map((text, index) => [`yao-${index + 1}`, text]));
}

/**
 * The translation and notes of a chapter. English and Chinese have to be whole; others may have the
 * lines of a hexagram alone, and in Traditional Chinese single texts stand before those made from
 * the Simplified.
 */
function textsOfChapter(folder: string, book: string, chapter: OldChapter): Required<ChapterTexts> {
  const given = (givenTexts(folder, `classics/${book}`)[chapter.id] ?? {}) as ChapterTexts;
  const text = { ...lineTranslations(folder, chapter.id), ...given.text };
  const ids = paragraphsOf(chapter).map(fileId);
  const stranger = [...Object.keys(text), ...Object.keys(given.notes ?? {})].find(
    (id) => !ids.includes(id),
  );
  if (stranger !== undefined) {
    throw new Error(`texts/${folder}/classics/${book}.json: ${chapter.id} has no "${stranger}"`);
  }
  const counts = !['en', 'zh-Hans'].includes(folder) || ids.every((id) => id in text);
  return { text: counts ? text : {}, notes: given.notes ?? {} };
}

const about = (folder: string, name: string, key: string): string | undefined =>
  (givenTexts(folder, 'classics/about')[name] as Localized | undefined)?.[key];

/** A chapter goes by its old name in Chinese, and by what the reader's language calls it. */
function chapterTitle(book: string, { id, title }: OldChapter): Localized {
  const number = /^hex-(\d+)$/.exec(id)?.[1];
  const nameIn = (folder: string) =>
    number === undefined
      ? about(folder, book, id)
      : ((givenTexts(folder, 'hexagrams')[number] as Localized | undefined)?.name as string);
  return { ...inLanguages(nameIn), ...bothScripts(title) };
}

type TextsByFolder = Readonly<Record<string, Required<ChapterTexts>>>;

const textsByFolder = (book: string, chapter: OldChapter): TextsByFolder =>
  Object.fromEntries(
    [...languages, 'zh-Hant'].map((folder) => [folder, textsOfChapter(folder, book, chapter)]),
  );

/** Where a language lacks a paragraph, its readers get the English, which says that it is that. */
function translationFiles(
  book: string,
  chapter: OldChapter,
  texts: TextsByFolder,
  translated: readonly string[],
) {
  const prefix = prefixOf(book, chapter.id);
  const english = (id: string) => ({ text: texts.en!.text[id], lang: 'en' });
  return translated
    .filter((folder) => !isInChapterFile(folder))
    .map((lang) => ({
      schemaVersion: 1,
      book,
      chapter: chapter.id,
      contentVersion,
      lang,
      translations: Object.fromEntries(
        paragraphsOf(chapter).map((old) => {
          const id = fileId(old);
          return [`${prefix}.${old.id}`, texts[lang]!.text[id] ?? english(id)];
        }),
      ),
    }));
}

function chapterFile(book: string, chapter: OldChapter, texts: TextsByFolder, neighbours: object) {
  const prefix = prefixOf(book, chapter.id);
  const inTraditional = traditionalQuoting(paragraphsOf(chapter).map(textOf).join(''));
  const paragraph = (old: OldParagraph) => {
    const id = fileId(old);
    const ownText = (folder: string) =>
      isInChapterFile(folder) ? texts[folder]!.text[id] : undefined;
    const translation = inLanguages(ownText, inTraditional);
    const gloss = inLanguages((folder) => texts[folder]!.notes[id], inTraditional);
    return {
      anchor: `${prefix}.${old.id}`,
      ...(old.label && { label: bothScripts(old.label) }),
      text: bothScripts(textOf(old)),
      punct: 'human',
      ...(Object.keys(translation).length > 0 && { translation }),
      ...(Object.keys(gloss).length > 0 && { gloss }),
    };
  };
  return {
    schemaVersion: 1,
    book,
    chapter: chapter.id,
    contentVersion,
    title: chapterTitle(book, chapter),
    ...neighbours,
    lead: { text: bothScripts(leadOf(chapter)) },
    sections: chapter.sections.map(({ id, paragraphs }) => ({
      id,
      ...(sectionIds.includes(id) && {
        title: inLanguages((folder) => about(folder, 'sections', id)),
      }),
      paragraphs: paragraphs.map(paragraph),
    })),
  };
}

/** The image of a hexagram, unless the chapter names other words of its own. */
function leadOf(chapter: OldChapter): string {
  const words = paragraphsOf(chapter).map(textOf).join('');
  const bare = (text: string) => text.replace(/[^\p{Script=Han}]/gu, '');
  const image = chapter.sections.find(({ id }) => id === 'xiang')?.paragraphs[0];
  const lead = chapter.lead ?? (image && textOf(image)) ?? '';
  if (!lead || !bare(words).includes(bare(lead))) throw new Error(`${chapter.id}: no lead`);
  if (leadColumns(lead) > 4) throw new Error(`${chapter.id}: the lead is too wide for a phone`);
  return lead;
}

/** Columns hold seven characters and end with a mark. */
const leadColumns = (text: string): number =>
  text
    .split(/[^\p{Script=Han}]+/u)
    .reduce((columns, words) => columns + Math.ceil([...words].length / 7), 0);

interface ClassicsFile {
  readonly path: string;
  readonly content: object;
}

function bookFiles(book: string) {
  const chapters = readOldBook(book);
  const texts = chapters.map((chapter) => textsByFolder(book, chapter));
  const files = chapters.map((chapter, index) => {
    const [previous, next] = [chapters[index - 1], chapters[index + 1]];
    return chapterFile(book, chapter, texts[index]!, {
      ...(previous && { prev: previous.id }),
      ...(next && { next: next.id }),
    });
  });
  const translated = languages.filter((folder) =>
    texts.some((ofChapter) => Object.keys(ofChapter[folder]!.text).length > 0),
  );
  const translations = chapters.flatMap((chapter, index) =>
    translationFiles(book, chapter, texts[index]!, translated),
  );
  const tags = translated.flatMap((tag) => (tag === 'zh-Hans' ? [tag, 'zh-Hant'] : [tag]));
  const described = (key: string) => inLanguages((folder) => about(folder, book, key));
  const optional = (key: string) => {
    const text = described(key);
    return Object.keys(text).length > 0 ? { [key]: text } : {};
  };
  const entry = {
    id: book,
    title: described('title'),
    ...optional('spine'),
    group: books[book],
    ...optional('author'),
    ...optional('era'),
    contentVersion,
    translationLanguages: tags,
    chapters: chapters.map((chapter, index) => ({
      id: chapter.id,
      title: files[index]!.title,
      anchorPrefix: prefixOf(book, chapter.id),
      paragraphs: paragraphsOf(chapter).length,
    })),
  };
  return { entry, files, translations };
}

export interface PlaceInOldText {
  readonly anchor: string;
  /** The quotation in Traditional characters. */
  readonly traditionalWords: string;
  /** Book and chapter, by language. */
  readonly source: Localized;
  /** The paragraph in each language that has the chapter, by folder. */
  readonly translation: Localized;
}

const simplifiedParagraphs = onDemand(() =>
  Object.keys(books).flatMap((book) =>
    readOldBook(book).flatMap((chapter) =>
      paragraphsOf(chapter).map((paragraph) => {
        const simplified = simplifiedOf(textOf(paragraph));
        return { book, chapter, paragraph, simplified, words: hanOf(simplified) };
      }),
    ),
  ),
);

/** Where a quotation in Simplified characters stands. One that stands nowhere is a mistake. */
export const placeOfQuotation = onDemandFor((quotation: string): PlaceInOldText => {
  const wanted = hanOf(quotation);
  const found = simplifiedParagraphs().find(({ words }) => words.includes(wanted));
  if (!found) throw new Error(`No old text says ${quotation}`);
  const { book, chapter, paragraph, simplified } = found;
  const [start, end] = stretchSaying(simplified, quotation)!;
  const endMark = quotation.slice(-1);
  const words = [...textOf(paragraph)].slice(start, end + 1).join('');
  return {
    anchor: `${prefixOf(book, chapter.id)}.${paragraph.id}`,
    traditionalWords: isHan(endMark) ? words : words + endMark,
    source: sourceName(book, chapter),
    translation: translationsOf(book, chapter, paragraph),
  };
});

const translationsOf = (book: string, chapter: OldChapter, paragraph: OldParagraph): Localized =>
  Object.fromEntries(
    languages.flatMap((folder) => {
      const text = textsOfChapter(folder, book, chapter).text[fileId(paragraph)];
      return text === undefined ? [] : [[folder, text]];
    }),
  );

/**
 * Stops at a translated quotation that its chapter doesn't have: whoever follows the link finds the
 * same words. Languages without the chapter say it in their own.
 */
export function checkTranslatedQuotation(
  quotation: string,
  { anchor, translation }: PlaceInOldText,
  folder: string,
  place: string,
): void {
  const text = translation[folder];
  if (text === undefined || saysInOtherMarks(text, quotation)) return;
  throw new Error(`texts/${folder}/${place}: ${anchor} doesn't say “${quotation}”`);
}

function sourceName(book: string, chapter: OldChapter): Localized {
  const bookName = inLanguages(
    (folder) => about(folder, book, 'spine') ?? about(folder, book, 'title'),
  );
  const title = chapterTitle(book, chapter);
  return Object.fromEntries(
    Object.entries(bookName).map(([tag, name]) => [
      tag,
      tag.startsWith('zh') ? `《${name}·${title[tag]}》` : `${name}: ${title[tag] ?? title.en}`,
    ]),
  );
}

/** Under the keys that the atlas asks by: "natal.nayin.3". */
export type QuotedPlaces = Readonly<Record<string, PlaceInOldText>>;

export function classicsFiles(quoted: QuotedPlaces): readonly ClassicsFile[] {
  const faces = [chineseFace, classicsFace].map(coveredBy);
  const bare = oldCharacters().filter((character) => !faces.some((has) => has(character)));
  if (bare.length > 0) {
    throw new Error(`No face has ${bare.join('')}: see tools/brand/classics-face.ts`);
  }
  const all = Object.keys(books).map(bookFiles);
  const refs = Object.entries(quoted).map(([key, { anchor }]) => [key, anchor]);
  const catalogue = {
    schemaVersion: 1,
    revision: contentVersion,
    books: all.map(({ entry }) => entry),
  };
  return [
    { path: 'index.json', content: catalogue },
    { path: 'refs.json', content: { schemaVersion: 1, atlas: Object.fromEntries(refs) } },
    ...all.flatMap(({ files }) =>
      files.map((file) => ({ path: `${file.book}/${file.chapter}.json`, content: file })),
    ),
    ...all.flatMap(({ translations }) =>
      translations.map((file) => ({
        path: `${file.book}/${file.chapter}.${file.lang}.json`,
        content: file,
      })),
    ),
  ];
}

/** All files in one, for builds that never ask the content host. */
export const classicsBaseline = (files: readonly ClassicsFile[]): Uint8Array =>
  gzipSync(
    JSON.stringify({
      schemaVersion: 1,
      files: Object.fromEntries(files.map(({ path, content }) => [path, content])),
    }),
    { level: 9 },
  );

/** The statements on the lines of each hexagram, in the given script. */
export const oldLines = (script: 'zh-Hans' | 'zh-Hant'): Readonly<Record<string, string[]>> =>
  Object.fromEntries(
    readOldBook('zhouyi').flatMap((chapter) => {
      const number = /^hex-(\d+)$/.exec(chapter.id)?.[1];
      if (number === undefined) return [];
      const lines = paragraphsOf(chapter).filter(({ id }) => /^yao\.[1-6]$/.test(id));
      return [[number, lines.map((line) => bothScripts(textOf(line))[script]!)]];
    }),
  );

/**
 * What the book on the desk shows: the images of the hexagrams, and each month's ordinances, by
 * paragraphs in the pieces of a double-hour.
 */
export function deskPassages(script: 'zh-Hans' | 'zh-Hant') {
  const inScript = (old: string) => bothScripts(old)[script]!;
  const images = readOldBook('zhouyi').flatMap((chapter) => {
    const image = paragraphsOf(chapter).find(({ id }) => id === 'xiang.1');
    return /^hex-/.test(chapter.id) && image ? [inScript(textOf(image))] : [];
  });
  const months = readOldBook('liji').map((chapter) =>
    paragraphsOf(chapter).map(({ pieces }) => pieces.map(inScript)),
  );
  return { images, months };
}

/** Marks as they stand in columns. */
const uprightMarks = '︐︒︑︔︓︖︕﹁﹂﹃﹄︽︾';

/** Every character that the old texts are set with; quotation marks come from any face. */
export function oldCharacters(): readonly string[] {
  const texts = Object.keys(books).flatMap((book) =>
    readOldBook(book).flatMap((chapter) => [
      chapter.title,
      ...paragraphsOf(chapter).flatMap((old) => [textOf(old), old.label ?? '']),
    ]),
  );
  const characters = [...texts, ...texts.map(simplifiedOf), uprightMarks]
    .join('')
    .replace(/[\s‘’“”]/g, '');
  return [...new Set(characters)].sort();
}
