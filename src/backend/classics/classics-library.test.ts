import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { memoryFiles } from '#platform/memory-files.ts';
import { ClassicsLibrary } from './classics-library.ts';

const assets = new URL('../../../assets/', import.meta.url);

/** A content host that holds what the pack's script made, on a network that can go away. */
function startHost() {
  const network = { isThere: true, asked: 0 };
  const host = {
    address: 'https://content.example',
    clock: { now: () => 0 },
    zone: 'global',
    files: memoryFiles(),
    readPackaged: async () => undefined,
    http: {
      async get({ url }: { readonly url: string }) {
        network.asked += 1;
        if (!network.isThere) throw new TypeError('offline');
        const file = new URL(new URL(url).pathname.slice(1), assets);
        const body = await readFile(file).catch(() => undefined);
        return {
          status: body ? 200 : 404,
          header: () => undefined,
          body: new Uint8Array(body ?? []),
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
  expect(await find('zhouyi.hex.65')).toBeUndefined();
});

test('what was read once opens without a network, also on another day', async () => {
  const { network, open } = startHost();
  const place = { book: 'zhouyi', chapter: 'hex-11' };
  const library = open();
  expect(await library.chapter(place).load()).toMatchObject(place);
  await library.markRead(place);

  network.isThere = false;
  const later = open();
  expect(await later.chapter(place).load()).toMatchObject(place);
  expect(await later.chapter({ book: 'zhouyi', chapter: 'hex-12' }).load()).toBeUndefined();
  await later.loadMarks();
  expect([...later.read.value]).toEqual(['zhouyi/hex-11']);
});

test('every reference of the atlas leads to a paragraph', async () => {
  const library = startHost().open();
  const refs = await library.refs.load();
  expect(refs!.atlas.size).toBeGreaterThan(50);
  for (const anchor of new Set(refs!.atlas.values())) {
    const place = await library.find(anchor);
    if (!place || !('chapter' in place)) throw new Error(`${anchor} stands nowhere`);
    const chapter = await library.chapter(place).load();
    const anchors = chapter!.sections.flatMap(({ paragraphs }) => paragraphs);
    expect(anchors.some((paragraph) => paragraph.anchor.startsWith(anchor))).toBe(true);
  }
});

test('in the China zone all books come with the app, and the host is never asked', async () => {
  const { network, host } = startHost();
  network.isThere = false;
  const readPackaged = (path: string) => readFile(new URL(`${path}.json`, assets), 'utf8');
  const library = new ClassicsLibrary({ ...host, zone: 'cn', readPackaged });
  expect((await library.catalogue.load())!.books).toHaveLength(4);
  expect(await library.chapter({ book: 'liji', chapter: 'm01' }).load()).toBeDefined();
  expect(network.asked).toBe(0);
});
