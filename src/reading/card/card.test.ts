/*
 * Covers the parts that make up a card: where excerpts end, what the hexagrams say, how the reveal
 * is timed, where the card lies, how a cast is marked and how photos come in. The first of these
 * are plain functions, checked by worked values. The photo tests use real stores on a device kept
 * in memory, and replace only the picker and the storing of a picture.
 */
import { expect, test, vi } from 'vitest';
import { textInNode } from '#l10n/build/text-in-node.ts';
import {
  hexagramOverviewText,
  localizedHexagramDisplayName,
} from '#signs/tables/hexagram-meanings.ts';
import { hexagrams } from '#signs/tables/hexagrams.ts';
import type { SignPhotoRef } from '#store/photos/photo-ref.ts';
import { castOn, memoryDevice } from '#store/stores.fixture.ts';
import { castingMarkOf } from './drawing/casting-mark.ts';
import { fitExcerpt, sentenceEnds } from './drawing/excerpt.ts';
import { importSignPhotos, photoImportMessage } from './photos/import-photos.ts';
import { revealPhases } from './reveal/reveal-phases.ts';
import { FullSignLayout, fullSignCardGeometry } from './viewer/full-sign-layout.ts';

const noDuo = { screen: 'unknown', duo: { isDuo: false, duoSource: 'none' } } as const;
const edges = { left: 0, top: 0, right: 0, bottom: 0 };
/**
 * A window with no padding, fold or second screen, so that its size alone decides the layout.
 */
const windowOf = (width: number, height: number) =>
  new FullSignLayout({ size: { width, height }, padding: edges, displayFeatures: [], ...noDuo });

test.each([
  ['走。停！', ['走。', '停！']],
  ['他说“走。”然后走了。', ['他说“走。”', '然后走了。']],
  ['It costs 3.5 coins. Fine', ['It costs 3.5 coins.', 'Fine']],
  ['He said "go." Then left.', ['He said "go."', 'Then left.']],
  ['هل تذهب؟ نعم.', ['هل تذهب؟', 'نعم.']],
  ['No end at all  ', ['No end at all']],
])('finds the sentences of %s', (text, sentences) => {
  // The ends are offsets into the text, each just past a sentence. For the first row they are 2
  // and 4, which cut it into 0 to 2 and 2 to 4. The space between two sentences falls to the later
  // one, hence the trim.
  const ends = sentenceEnds(text);
  expect(ends.map((end, place) => text.slice(ends[place - 1] ?? 0, end).trim())).toEqual(sentences);
});

test('an excerpt ends with a whole sentence where one fits', () => {
  const text = '第一句。第二句长一些。';
  // Stands in for measuring on a canvas: a part fits when it has no more characters than this.
  const upTo = (length: number) => fitExcerpt(text, (part) => part.length <= length);
  // The whole text has 11 characters, so 20 hold it.
  expect(upTo(20)).toMatchObject({ text, isTruncated: false });
  // Six can't hold all 11, but the first sentence takes 4 and ends cleanly, so no ellipsis is
  // needed.
  expect(upTo(6)).toEqual({ text: '第一句。', isTruncated: true, hasEllipsis: false });
  // Not even the first sentence fits into two. The text then comes back uncut, and the flags tell
  // that it has to be shortened with an ellipsis.
  expect(upTo(2)).toEqual({ text, isTruncated: true, hasEllipsis: true });
});

test('every hexagram has something of its own to say, under its own name', () => {
  for (const localeName of ['zh', 'zh_Hant', 'en'] as const) {
    const text = textInNode(localeName);
    const texts = hexagrams.map((hexagram) => hexagramOverviewText(text, hexagram));
    // A set drops equal texts, so two hexagrams that say the same would make it smaller than 64.
    expect(new Set(texts).size).toBe(64);
    for (const [place, overview] of texts.entries()) {
      const hexagram = hexagrams[place]!;
      // Only the part before the no-break space is looked for. Where a language has no display
      // name this is undefined, and the Chinese name below takes its place, in the script of the
      // locale.
      const english = localizedHexagramDisplayName(text, hexagram)?.split('\u00a0')[0];
      const { name, traditionalName } = hexagram;
      const own = english ?? (localeName === 'zh' ? name : traditionalName);
      // The name has to come early: one that first appears after 20 characters doesn't count.
      expect(overview.slice(0, 20)).toContain(own);
    }
  }
});

test('the moving lines redden, and then the changed hexagram comes and turns', () => {
  // The phases take a share of the whole, here of 3000 ms: 300 ms is 0.1 and 1200 ms is 0.4.
  const at = (ms: number) => revealPhases({ play: 'first', fades: false }, ms / 3000);
  expect(at(300)).toEqual({ mark: 0, arrival: 0, turn: 0, settle: 0 });
  // The lines are fully red while the changed hexagram is half way in, and it doesn't turn before
  // it has arrived.
  expect(at(1200)).toEqual({ mark: 1, arrival: 0.5, turn: 0, settle: 0 });
  expect(at(2500)).toEqual({ mark: 1, arrival: 1, turn: 1, settle: 1 });
  // When the reveal fades, the turn counts as done from the start, so nothing rotates.
  const faded = revealPhases({ play: 'first', fades: true }, 0);
  expect(faded).toMatchObject({ mark: 0, arrival: 0, turn: 1 });
});

test('the card leaves room for its actions, and lies down where a window is low', () => {
  const phone = fullSignCardGeometry(windowOf(360, 740));
  expect(phone.top).toBe(66);
  // From the top at 66, a height of 526 ends at 592, which leaves 148 of the 740 for the actions.
  expect(phone.height).toBeCloseTo(526);
  expect(phone.left).toBeCloseTo(35.05, 1);
  expect(windowOf(740, 360).usesWideForm).toBe(true);
  // Being low is relative: 800 is wide form beside a width of 1200, while the same two numbers
  // swapped are not.
  expect(windowOf(1200, 800).usesWideForm).toBe(true);
  expect(windowOf(800, 1200).usesWideForm).toBe(false);
  expect(fullSignCardGeometry(windowOf(800, 1200)).width).toBeCloseTo(384.1);
});

const text = textInNode('zh');

test.each([
  [{ rule: 'now/1', methodKind: 'time', layer: 2, natalStar: 1 }, '此刻 · 与你', '一白水星'],
  [{ rule: 'now/1', methodKind: 'time', layer: 2 }, '此刻 · 与你 · 所问', undefined],
  [{ rule: 'now/1', methodKind: 'text', layer: 2 }, '写问 · 与你', undefined],
  [{ rule: 'daily-seed/2', methodKind: 'daily', layer: 0 }, '晨签 · 与你', undefined],
  [{ methodKind: 'dial', natalStar: 1 }, '转盘', undefined],
])('a cast of %o is marked %s', (fields, mark, natalStar) => {
  // The layer belongs to the sign and the other fields to its input, so they are parted here. The
  // undefined before the spread gives rows without a layer one to take out.
  const { layer, ...input } = { layer: undefined, ...fields };
  const plain = castOn(1);
  const sign = { ...plain, layer, input: { ...plain.input, ...input } };
  const found = castingMarkOf(text, sign, { showNatal: true });
  // A no-break space before each dot keeps a line from starting with it; the rows are written with
  // plain spaces to stay readable.
  const words = mark.replaceAll(' ·', '\u00a0·');
  expect(found).toMatchObject({ mark: words, ...(natalStar && { natalStar }) });
});

/**
 * The content is the name itself, which the fake storing reads back to choose what happens.
 */
const picture = (name: string) => new Blob([name]);

/**
 * Gives stores that already hold one sign, for photos to be added to. Only the storing of a
 * picture is replaced, so counting, limits and duplicates run through the real code.
 */
async function readingsWithPhotos(storeSignPhoto: (picture: Blob) => Promise<SignPhotoRef>) {
  const { readings } = await (await memoryDevice()).start();
  vi.spyOn(readings.photos, 'storeSignPhoto').mockImplementation(storeSignPhoto);
  const sign = castOn(1);
  await readings.current.restoreSignEntry(sign);
  return { readings: readings.current, signId: sign.id };
}

/**
 * Fills a name up to 64 characters. The same name gives the same id, which is what makes a second
 * picture a duplicate.
 */
const digestOf = (text: string) => text.padEnd(64, '0');

test('photos that are too many, there already or broken are told of, the others stay', async () => {
  const { readings, signId } = await readingsWithPhotos(async (file) => {
    const name = await file.text();
    if (name === 'broken') throw new Error('unreadable');
    return { photoId: digestOf(name) };
  });
  const add = (names: readonly string[]) =>
    importSignPhotos({
      readings,
      signId,
      from: 'album',
      onPending: () => {},
      pictures: { choose: async () => names.map(picture) },
    });
  // The first picture is kept, the broken one fails without stopping the rest, and the last has an
  // id that is already there. One photo is now on the sign.
  expect(await add(['a', 'broken', 'a'])).toMatchObject({ added: 1, failed: 1, duplicates: 1 });
  // One photo and three more reach the limit of 4, so the fourth of these is turned away.
  expect(await add(['b', 'c', 'd', 'e'])).toMatchObject({ added: 3, overLimit: 1 });
  // With no room left, the result says so by its own flag, and the message is chosen from that.
  const full = await add(['f']);
  expect(full).toMatchObject({ full: true, added: 0 });
  expect(photoImportMessage(text, full)).toBe('每支签最多 4 张');
  expect(readings.signPhotoRefs(signId)).toHaveLength(4);
});

test('a picker that never answers does not keep others from opening', async () => {
  const { readings, signId } = await readingsWithPhotos(async () => ({ photoId: digestOf('a') }));
  const task = { readings, signId, from: 'album', onPending: () => {} } as const;
  // Left pending on purpose and not awaited: its picker never settles, so anything that made
  // imports queue up would hang the next one.
  void importSignPhotos({ ...task, pictures: { choose: () => new Promise(() => {}) } });
  const second = await importSignPhotos({
    ...task,
    pictures: { choose: async () => [picture('a')] },
  });
  expect(second.added).toBe(1);
});
