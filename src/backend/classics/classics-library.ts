import { objectIn, textsOf } from '#base/json.ts';
import { ValueNotifier } from '#base/notifier.ts';
import { turns } from '#base/turns.ts';
import { utf8Bytes } from '#base/utf8-bytes.ts';
import type { Files } from '#platform/files.ts';
import {
  type ContentHost,
  type ContentPack,
  ContentPackService,
  type PackKind,
} from '../content/content-pack-service.ts';
import {
  type ClassicBook,
  type ClassicChapter,
  type ClassicChapterText,
  type ClassicRefs,
  type ClassicsCatalogue,
  type ClassicTranslation,
  chapterLanguages,
  parseCatalogue,
  parseChapter,
  parseRefs,
  parseTranslation,
  withTranslation,
} from './classics-texts.ts';

const shared = {
  name: 'classics',
  path: 'classics/v1',
  timeoutMs: 8000,
  freshness: 'start',
  hostWinsTies: true,
  toldAs: 'classics',
} as const;

const catalogueKind: PackKind<ClassicsCatalogue> = { ...shared, parse: parseCatalogue };
const chapterKind: PackKind<ClassicChapterText> = { ...shared, parse: parseChapter };
const translationKind: PackKind<ClassicTranslation> = { ...shared, parse: parseTranslation };
const refsKind: PackKind<ClassicRefs> = { ...shared, parse: parseRefs };

/** A passage, by the chapter in which it stands. */
export interface ClassicPlace {
  readonly book: string;
  readonly chapter: string;
  /** Its own anchor, or the beginning of several. */
  readonly anchor?: string | undefined;
}

export interface ListedChapter {
  readonly book: ClassicBook;
  readonly chapter: ClassicChapter;
}

export const chapterKey = ({ book, chapter }: Omit<ClassicPlace, 'anchor'>): string =>
  `${book}/${chapter}`;

/** Whether an anchor is the given one or stands below it. */
export const begins = (anchor: string, prefix: string): boolean =>
  anchor === prefix || anchor.startsWith(`${prefix}.`);

/** A reader of Brazilian Portuguese takes any, and whoever finds nothing reads English. */
function languageIn({ translationLanguages }: ClassicBook, languageTag: string): string {
  const [primary = languageTag] = languageTag.split('-');
  return [languageTag, primary].find((tag) => translationLanguages.includes(tag)) ?? 'en';
}

/** Hexagrams are found without a catalogue, too. */
function hexagramPlace(anchor: string): ClassicPlace | undefined {
  const number = Number(/^zhouyi\.hex\.(\d{1,2})(?:\.|$)/.exec(anchor)?.[1]);
  return number >= 1 && number <= 64
    ? { book: 'zhouyi', chapter: `hex-${number}`, anchor }
    : undefined;
}

/**
 * The old texts: from the device what was read before, everything else from the content host. It
 * also knows which chapters people have read, and which books their answers have cited.
 */
export class ClassicsLibrary {
  readonly #host: ContentHost;
  readonly #catalogue: ContentPackService<ClassicsCatalogue>;
  readonly #refs: ContentPackService<ClassicRefs>;
  readonly #chapters = new Map<string, ContentPackService<ClassicChapterText>>();
  readonly #translations = new Map<string, ContentPackService<ClassicTranslation>>();
  /** Languages that a version of a book turned out not to have: nobody waits for them again. */
  readonly #missing = new Set<string>();
  /** Keys of chapters. */
  readonly read = new ValueNotifier<ReadonlySet<string>>(new Set());
  /** Ids of books. */
  readonly cited = new ValueNotifier<ReadonlySet<string>>(new Set());
  #reading: Promise<void> | undefined;
  readonly #inTurn = turns();

  constructor(host: ContentHost) {
    this.#host = host;
    this.#catalogue = this.#service(catalogueKind, 'index');
    this.#refs = this.#service(refsKind, 'refs');
  }

  /** Where there is no host everything comes with the app, elsewhere nothing. */
  #service<Pack extends ContentPack>(kind: PackKind<Pack>, file: string) {
    const onlyOnHost = this.#host.address !== '';
    return new ContentPackService({ ...kind, onlyOnHost }, this.#host, file);
  }

  get catalogue(): ContentPackService<ClassicsCatalogue> {
    return this.#catalogue;
  }

  get refs(): ContentPackService<ClassicRefs> {
    return this.#refs;
  }

  chapter(place: ClassicPlace): ContentPackService<ClassicChapterText> {
    const key = chapterKey(place);
    const known = this.#chapters.get(key) ?? this.#service(chapterKind, key);
    this.#chapters.set(key, known);
    return known;
  }

  /** The chapter with its translation, where that comes in a file of its own. */
  async translated(chapter: ClassicChapterText, languageTag: string): Promise<ClassicChapterText> {
    if (chapterLanguages.includes(languageTag)) return chapter;
    const books = (await this.#catalogue.load())?.allBooks;
    const book = books?.find(({ id }) => id === chapter.book);
    const language = book ? languageIn(book, languageTag) : 'en';
    const wanted = `${chapter.book}/${book?.contentVersion}/${language}`;
    if (chapterLanguages.includes(language) || this.#missing.has(wanted)) return chapter;
    const translation =
      book?.contentVersion === chapter.contentVersion
        ? await this.#translationFor(chapter, language)
        : undefined;
    const translated = translation && withTranslation(chapter, translation);
    if (!translated) this.#missing.add(wanted);
    return translated ?? chapter;
  }

  async #translationFor(
    chapter: ClassicChapterText,
    language: string,
  ): Promise<ClassicTranslation | undefined> {
    const file = `${chapterKey(chapter)}.${language}`;
    const service = this.#translations.get(file) ?? this.#service(translationKind, file);
    this.#translations.set(file, service);
    const atHand = await service.load();
    // The one on the device may belong to an older text.
    if (atHand && atHand.contentVersion !== chapter.contentVersion) await service.refreshIfDue();
    return service.current.value;
  }

  /** The chapter in whose anchors the given one fits best; a book alone gives its name. */
  async find(anchor: string): Promise<ClassicPlace | { readonly book: string } | undefined> {
    const hexagram = hexagramPlace(anchor);
    if (hexagram) return hexagram;
    const books = (await this.#catalogue.load())?.allBooks ?? [];
    const places = books.flatMap(({ id: book, chapters }) =>
      chapters
        .filter(({ anchorPrefix }) => begins(anchor, anchorPrefix))
        .map(({ id: chapter, anchorPrefix }) => ({ book, chapter, anchor, anchorPrefix })),
    );
    const [best] = places.toSorted((a, b) => b.anchorPrefix.length - a.anchorPrefix.length);
    const book = books.find(({ id }) => id === anchor);
    return best ?? (book && { book: book.id });
  }

  /** What can be read without a network, in the order of the shelf. */
  async chaptersOnDevice(): Promise<readonly ListedChapter[]> {
    const { files } = this.#host;
    const documents = await files.documentsFolder();
    const books = (documents && (await this.#catalogue.atHand())?.allBooks) || [];
    const chaptersOf = async (book: ClassicBook): Promise<readonly ListedChapter[]> => {
      const names = await files.list(`${documents}/${shared.path}/${book.id}`);
      return book.chapters
        .filter(({ id }) => names.includes(`${id}.json`))
        .map((chapter) => ({ book, chapter }));
    };
    return (await Promise.all(books.map(chaptersOf))).flat();
  }

  /** Reads once what the device knows of earlier days. */
  loadMarks(): Promise<void> {
    this.#reading ??= this.#readMarks();
    return this.#reading;
  }

  markRead(place: ClassicPlace): Promise<void> {
    return this.#mark(this.read, chapterKey(place));
  }

  markCitedBook(bookId: string): Promise<void> {
    return this.#mark(this.cited, bookId);
  }

  /** Has the chapter of a cited passage at hand before somebody looks it up. */
  async prefetchCitedChapter(anchor: string): Promise<void> {
    const place = await this.find(anchor);
    if (place && 'chapter' in place) await this.chapter(place).load();
  }

  async #mark(marks: ValueNotifier<ReadonlySet<string>>, key: string): Promise<void> {
    await this.loadMarks();
    if (marks.value.has(key)) return;
    marks.value = new Set([...marks.value, key]);
    await this.#inTurn(() => this.#writeMarks(this.#host.files));
  }

  async #marksFile(): Promise<string | undefined> {
    const documents = await this.#host.files.documentsFolder();
    return documents && `${documents}/${shared.path}/_marks.json`;
  }

  async #readMarks(): Promise<void> {
    try {
      const file = await this.#marksFile();
      const text = file && (await (await this.#host.files.read(file))?.text());
      const stored = objectIn(JSON.parse(text || '{}')) ?? {};
      for (const name of ['read', 'cited'] as const) {
        const keys = textsOf(stored[name]);
        if (keys.length > 0) this[name].value = new Set([...keys, ...this[name].value]);
      }
    } catch (error) {
      console.warn(`classics: marks unreadable: ${error}`);
    }
  }

  async #writeMarks(files: Files): Promise<void> {
    try {
      const file = await this.#marksFile();
      const text = JSON.stringify({ read: [...this.read.value], cited: [...this.cited.value] });
      if (file) await files.write(file, utf8Bytes(text));
    } catch {
      // The marks stay right for as long as the app is open.
    }
  }
}
