/*
 * Runs ClassicsLibrary against the real packs in the assets folder, through a made-up host that
 * keeps its files in memory and counts requests. Each test starts a host, opens one or more
 * libraries on it and checks what they find, load or remember. Two libraries from one host share
 * its files, which stands for closing the app and starting it again. A test that needs other
 * content passes a function that rewrites a file's text on its way out, so the packs on disk stay
 * untouched.
 */
import { readFileSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { memoryFiles } from '#platform/memory-files.ts';
import { ClassicsLibrary } from './classics-library.ts';

/**
 * The slash at the end matters: without it, resolving a path against this address would replace
 * "packs" instead of going below it.
 */
const assets = new URL('../../../assets/packs/', import.meta.url);

/** A content host that holds what the pack's script made, on a network that can go away. */
function startHost(changed: (path: string, text: string) => string = (_, text) => text) {
  const network = { isThere: true, asked: 0 };
  const host = {
    address: 'https://content.example',
    clock: { now: () => 0 },
    files: memoryFiles(),
    // Nothing comes with the app here, so a pack can only come from the host or from the files in
    // memory.
    readPackaged: async () => undefined,
    http: {
      async send({ url }: { readonly url: string }) {
        // Counted before the network can fail, so a request that the library swallows still shows
        // in the count.
        network.asked += 1;
        if (!network.isThere) throw new TypeError('offline');
        // Without its leading slash the path resolves below the assets; with it, it would start at
        // the root of the disk.
        const path = new URL(url).pathname.slice(1);
        // A file that doesn't exist becomes an empty text, which is answered with 404 below.
        const text = changed(path, await readFile(new URL(path, assets), 'utf8').catch(() => ''));
        return {
          status: text ? 200 : 404,
          header: () => undefined,
          body: new TextEncoder().encode(text),
        };
      },
    },
  } as const;
  return { network, host, open: () => new ClassicsLibrary(host) };
}

test('an anchor leads to its chapter, a book to itself', async () => {
  const library = startHost().open();
  const find = async (anchor: string) => library.find(anchor);
  expect(await find('zhouyi.hex.11.yao.1')).toMatchObject({ book: 'zhouyi', chapter: 'hex-11' });
  expect(await find('zhouyi.xici.a.3')).toMatchObject({ book: 'zhouyi', chapter: 'xici-a' });
  expect(await find('lunheng.wushi.11')).toMatchObject({ book: 'lunheng', chapter: 'wushi' });
  expect(await find('zhouyi')).toEqual({ book: 'zhouyi' });
  expect(await find('shiji.1')).toBeUndefined();
  // Hexagrams end at 64, so this one falls through to the catalogue, where no chapter's prefix
  // fits it.
  expect(await find('zhouyi.hex.65')).toBeUndefined();
});

test('what was read once opens without a network, also on another day', async () => {
  const { network, open } = startHost();
  const place = { book: 'zhouyi', chapter: 'hex-11' };
  const library = open();
  expect(await library.chapter(place).load()).toMatchObject(place);
  await library.markRead(place);
  await library.markCitedBook('zhouyi');
  // The list of chapters on the device is built from the catalogue, and neither opening a chapter
  // nor marking one loads it.
  await library.catalogue.load();

  network.isThere = false;
  const later = open();
  expect(await later.chapter(place).load()).toMatchObject(place);
  expect(await later.chapter({ book: 'zhouyi', chapter: 'hex-12' }).load()).toBeUndefined();
  expect((await later.chaptersOnDevice()).map(({ chapter }) => chapter.id)).toEqual(['hex-11']);
  // A new library begins with empty marks; they are read from the file only on demand.
  await later.loadMarks();
  expect([...later.read.value]).toEqual(['zhouyi/hex-11']);
  expect([...later.cited.value]).toEqual(['zhouyi']);
});

const place = { book: 'lunheng', chapter: 'wushi' };

/**
 * A host with a German translation of one chapter, which lacks some of its paragraphs; one is in
 * English.
 */
const startGermanHost = (lacking = 0) =>
  startHost((path, text) => {
    // A language counts only if the book lists it; otherwise the reader gets English, and no
    // German file is asked for.
    if (path.endsWith('index.json'))
      return text.replaceAll('"translationLanguages":[', '"translationLanguages":["de",');
    if (!path.endsWith('wushi.de.json')) return text;
    const chapter = readFileSync(new URL('classics/v1/lunheng/wushi.json', assets), 'utf8');
    const { contentVersion, sections } = JSON.parse(chapter);
    const anchors: string[] = sections.flatMap(({ paragraphs }: { paragraphs: object[] }) =>
      paragraphs.map((paragraph) => (paragraph as { anchor: string }).anchor),
    );
    // Skips the first anchors, then counts afresh: with none lacking, the second paragraph is the
    // one in English.
    const translations = Object.fromEntries(
      anchors
        .slice(lacking)
        .map((anchor, index) => [
          anchor,
          index === 1 ? { text: 'English', lang: 'en' } : `Deutsch ${anchor}`,
        ]),
    );
    // Book, chapter and language have to match the file's name, and the version that of the
    // chapter, or the translation is dropped.
    return JSON.stringify({ schemaVersion: 1, ...place, contentVersion, lang: 'de', translations });
  });

// "de-AT" isn't listed and falls back to "de". One missing paragraph makes the whole translation
// void, and the chapter comes back as it was.
test.each([
  ['de', 0, 'Deutsch lunheng.wushi.1'],
  ['de-AT', 0, 'Deutsch lunheng.wushi.1'],
  ['de', 1, undefined],
  ['fr', 0, undefined],
])('a reader of %s has a translation that lacks %d paragraphs: %s', async (tag, lacking, words) => {
  const { network, open } = startGermanHost(lacking);
  const library = open();
  const chapter = (await library.chapter(place).load())!;
  const translated = async () => {
    const { sections } = await library.translated(chapter, tag);
    return sections[0]!.paragraphs[0]!.translation.get('de');
  };
  expect(await translated()).toBe(words);
  // Taken after the first call: the second has to manage without the network, also where the
  // translation turned out to be unusable.
  const { asked } = network;
  expect(await translated()).toBe(words);
  expect(network.asked).toBe(asked);
});

test('what a translation has in English alone stays English', async () => {
  const library = startGermanHost().open();
  const { sections } = await library.translated((await library.chapter(place).load())!, 'de');
  const [german, english] = sections[0]!.paragraphs.map(({ translation }) => translation);
  expect(german!.get('de')).toMatch('Deutsch');
  // The borrowed paragraph counts towards a complete translation, but gets no German entry.
  expect(english!.has('de')).toBe(false);
});

test('a book off the shelf is still found by links', async () => {
  const unlisted = (path: string, text: string) =>
    path.endsWith('index.json')
      ? text.replace('"id":"lunheng",', '"id":"lunheng","listed":false,')
      : text;
  const library = startHost(unlisted).open();
  const { books } = (await library.catalogue.load())!;
  expect(books.map(({ id }) => id)).toEqual(['zhouyi', 'liji', 'sanming']);
  // Links search all books, the shelf shows only the listed ones.
  expect(await library.find('lunheng.wushi.11')).toMatchObject(place);
});

// The app's own credit is left out, so such a translation has words but no translator.
test.each([
  ['Somebody Else', 'Somebody Else'],
  ['Tessavel translation', undefined],
])('a translation by %s is signed by %s', async (by, name) => {
  const signed = (path: string, text: string) => {
    if (!path.endsWith('wushi.json')) return text;
    const { sections, ...chapter } = JSON.parse(text);
    sections[0].paragraphs[0].translation.en = { text: 'Words.', by };
    return JSON.stringify({ ...chapter, sections });
  };
  const chapter = (await startHost(signed).open().chapter(place).load())!;
  const [paragraph] = chapter.sections[0]!.paragraphs;
  expect(paragraph!.translation.get('en')).toBe('Words.');
  expect(paragraph!.translators.get('en')).toBe(name);
});

test('every reference of the atlas leads to a paragraph', async () => {
  const library = startHost().open();
  const refs = await library.refs.load();
  // An unreadable atlas would give an empty map, and the loop below would then pass without
  // checking anything.
  expect(refs!.atlas.size).toBeGreaterThan(50);
  for (const anchor of new Set(refs!.atlas.values())) {
    const place = await library.find(anchor);
    if (!place || !('chapter' in place)) throw new Error(`${anchor} stands nowhere`);
    const chapter = await library.chapter(place).load();
    const anchors = chapter!.sections.flatMap(({ paragraphs }) => paragraphs);
    // A reference may name the beginning of several anchors: "a.1" also fits "a.1.2".
    expect(anchors.some((paragraph) => paragraph.anchor.startsWith(anchor))).toBe(true);
  }
});

test('without a content host all books come with the app, and nobody is asked', async () => {
  const { network, host } = startHost();
  network.isThere = false;
  const readPackaged = (path: string) => readFile(new URL(`${path}.json`, assets), 'utf8');
  // An empty address lets packs come from the app itself.
  const library = new ClassicsLibrary({ ...host, address: '', readPackaged });
  expect((await library.catalogue.load())!.books).toHaveLength(4);
  expect(await library.chapter({ book: 'liji', chapter: 'm01' }).load()).toBeDefined();
  expect(network.asked).toBe(0);
});
