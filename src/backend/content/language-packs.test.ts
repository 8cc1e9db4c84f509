/*
 * Checks how packs in several languages stand in for one another and when the host is asked, using
 * a small note format instead of a real pack. `device` holds the packaged texts, the published
 * ones and the files in memory; calling its `start` again gives fresh services that still find
 * earlier downloads. Where `load` returns before the host has answered, the tests poll with
 * `vi.waitFor`.
 */
import { expect, it, vi } from 'vitest';
import { patience } from '#base/patience.fixture.ts';
import { memoryFiles } from '#platform/memory-files.ts';
import { readLanguagePack, textAt } from '../packs/read-pack.ts';
import { type ContentHost, ContentPackService, type PackKind } from './content-pack-service.ts';
import { LanguagePacks } from './language-packs.ts';

interface Note {
  readonly contentVersion: string;
  readonly text: string;
}

/**
 * With `freshness` set, no time of check is read, so the clock of `device` can stand at 0.
 */
const kind: PackKind<Note> = {
  name: 'notes',
  path: 'notes/v1',
  timeoutMs: 4000,
  freshness: 'start',
  parse: (file, languageTag) =>
    readLanguagePack(file, languageTag, (document) => ({
      contentVersion: textAt(document, 'contentVersion'),
      text: textAt(document, 'text'),
    })),
};

const note = (locale: string, contentVersion: string, text: string, schemaVersion = 1): string =>
  JSON.stringify({ schemaVersion, contentVersion, locale, text });

type Texts = Record<string, string>;

/** A device that can be started again, and what the app and the host have for it by language. */
function device(packaged: Texts, published: Texts) {
  const asked: string[] = [];
  const host: ContentHost = {
    address: 'https://content.example',
    clock: { now: () => 0 },
    files: memoryFiles(),
    readPackaged: async (path) => packaged[path.replace('notes/v1/', '')],
    http: {
      async send({ url }) {
        const file = /([^/]+)\.json$/.exec(url)![1]!;
        asked.push(file);
        // Looked up at each request, so a test can publish or withdraw a text between two loads.
        const text = published[file];
        return {
          status: text === undefined ? 404 : 200,
          // Without a tag no later request is conditional, and a published text comes in full each
          // time.
          header: () => undefined,
          body: new TextEncoder().encode(text),
        };
      },
    },
  };
  return { asked, host, start: () => new LanguagePacks(kind, host) };
}

it('reads English until the own language has a pack, however old that is', async () => {
  const published: Texts = { de: note('de', '1', 'Hallo') };
  const { start } = device({ en: note('en', '5', 'Hello') }, published);
  const packs = start();
  // German has nothing on the device yet, so its request is started and the English pack returned
  // at once. Version 1 in German later wins over version 5 in English, because versions are
  // compared only within one language.
  expect((await packs.load('de'))?.text).toBe('Hello');
  await vi.waitFor(() => expect(packs.newest('de')?.text).toBe('Hallo'), patience);
  // The host now answers 404, so the German text can only come from the stored download.
  delete published.de;
  expect((await start().load('de'))?.text).toBe('Hallo');
  expect((await start().load('zh-Hant'))?.text).toBe('Hello');
});

it('waits for the host where the device has nothing, and asks again after a failure', async () => {
  const published: Texts = {};
  const packs = device({}, published).start();
  expect(await packs.load('en')).toBeUndefined();
  published.en = note('en', '1', 'Hello');
  // The 404 left the status at `failure`, which keeps a pack with freshness `start` due within the
  // same run.
  expect((await packs.load('en'))?.text).toBe('Hello');
});

it('reads its own file once more after that was lost on the way', async () => {
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
  const { host } = device({}, {});
  const readPackaged = vi.fn(async () => note('en', '1', 'Hello'));
  // The failed read clears the service's remembered reading; otherwise the second `load` would
  // reuse its empty result.
  readPackaged.mockRejectedValueOnce(new TypeError('Failed to fetch'));
  const packs = new LanguagePacks(kind, { ...host, readPackaged });
  expect(await packs.load('en')).toBeUndefined();
  expect((await packs.load('en'))?.text).toBe('Hello');
});

// A later format counts as `incompatible`, a wrong language as a plain `failure`; neither text is
// put to use.
it.each([
  ['of a later format', note('en', '9', 'New', 2), true],
  ['in another language', note('de', '9', 'Neu'), false],
])('refuses a pack %s', async (_, text, needsNewerApp) => {
  const packs = device({}, { en: text }).start();
  expect(await packs.load('en')).toBeUndefined();
  expect(packs.needsNewerApp('en')).toBe(needsNewerApp);
});

it.each([
  ['start', 1],
  ['visit', 2],
] as const)('asks the host as often as a kind wants it: %s', async (freshness, times) => {
  const { asked, host } = device({}, { en: note('en', '1', 'Hello') });
  const packs = new LanguagePacks({ ...kind, freshness }, host);
  await packs.load('en');
  // The first load has waited for the host, so the pack is at hand now. A `visit` kind asks again
  // in the background; a `start` kind has its answer already.
  await packs.load('en');
  await vi.waitFor(() => expect(asked).toHaveLength(times), patience);
});

it('takes another text of the same version where the host has the last word', async () => {
  const published: Texts = { book: note('book', '1', 'Old') };
  const { host } = device({ book: note('book', '2', 'Packaged') }, published);
  // `onlyOnHost` keeps the packaged version 2 from being read; it would otherwise outrank the
  // host's version 1.
  const ofHost: PackKind<Note> = { ...kind, freshness: 'visit', onlyOnHost: true };
  const service = new ContentPackService({ ...ofHost, hostWinsTies: true }, host, 'book');
  const first = await service.load();
  expect(first?.text).toBe('Old');
  await service.refresh();
  // The version ties and the text equals the stored one, so the very same object stays and
  // listeners aren't told of a change.
  expect(service.current.value).toBe(first);
  published.book = note('book', '1', 'Mended');
  await service.refresh();
  expect(service.current.value?.text).toBe('Mended');
});
