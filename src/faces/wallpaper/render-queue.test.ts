/*
 * Tests the render queue with a fake renderer whose pictures arrive only when a test finishes them
 * by name. The recorded order of begun renders shows how the queue sorts, shares and drops work,
 * and the recorded closings show which bitmaps it gave up. Tests ask, let the queue settle, then
 * finish a picture, because a picture can only be finished once its render has begun.
 */
import { expect, test, vi } from 'vitest';
import { pause } from '#base/pause.ts';
import { WallpaperRenderQueue } from './render-queue.ts';
import type { WallpaperRenderRequest } from './wallpaper-request.ts';
import type { WallpaperStyle } from './wallpaper-style.ts';

const size = { width: 10, height: 10 };

const requestOf = (style: WallpaperStyle, presetId = ''): WallpaperRenderRequest => ({
  ...{ style, screen: 'lock', skin: 'ink', locale: 'en', presetId },
  moment: { instantMs: 0, offsetMinutes: 0 },
});

/** A queue whose pictures come when their turn is called. */
function openQueue(mostPictures = 10) {
  const order: string[] = [];
  const calls = new Map<string, (hasAllLetters?: boolean) => void>();
  const close = vi.fn<(name: string) => void>();
  // A picture of 10 by 10 at four bytes a pixel takes 400 bytes, so the limit can be given as a
  // number of pictures.
  const queue = new WallpaperRenderQueue({
    mostBytes: mostPictures * 400,
    rest: async () => {},
    render: ({ style, presetId }) => {
      const name = `${style}${presetId}`;
      order.push(name);
      // Thrown before any promise exists, which the queue has to survive as well as a rejection.
      if (style === 'n') throw new Error('no place');
      return new Promise((resolve) => {
        const bitmap = { ...size, close: () => close(name) } as ImageBitmap;
        calls.set(name, (hasAllLetters = true) => resolve({ bitmap, hasAllLetters }));
      });
    },
  });
  const settle = pause;
  const finish = async (name: string, hasAllLetters?: boolean) => {
    // A render of the same name replaces the earlier entry, so this resolves the latest one.
    calls.get(name)!(hasAllLetters);
    await settle();
  };
  const ask = (
    style: WallpaperStyle,
    presetId?: string,
    wish?: { isFirst?: boolean; signal?: AbortSignal },
  ) => queue.requestWallpaperRender(requestOf(style, presetId), size, wish);
  return { queue, order, close, finish, settle, ask };
}

test('one picture serves all who ask, the urgent come first, and a failure stops nobody', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const { order, finish, settle, ask } = openQueue();
  const usual = ask('h', '0');
  // Asked in the same turn as h0, yet begun before it: the lane waits one microtask before it
  // takes its first job.
  const both = [ask('h', '1', { isFirst: true }), ask('h', '1')];
  await settle();
  const failing = ask('n');
  ask('h', '2');
  ask('h', '3');
  ask('h', '3', { isFirst: true });
  ask('g');
  await settle();
  // h1 still holds its lane, while g runs in a lane of its own.
  expect(order).toEqual(['h1', 'g']);
  await finish('h1');
  expect((await both[0])?.bitmap).toBe((await both[1])?.bitmap);
  expect(order).toEqual(['h1', 'g', 'h3']);
  await finish('h3');
  await finish('h0');
  expect(await usual).toBeDefined();
  expect(await failing).toBeUndefined();
  // The second wish for h3 moved the waiting job to the front instead of adding another, so it
  // passes h0, n and h2.
  expect(order).toEqual(['h1', 'g', 'h3', 'h0', 'n', 'h2']);
  expect(warn.mock.calls).toEqual([['wallpaper render failed (N): Error: no place']]);
  // Comes from the kept pictures, so the order stays at six renders.
  await ask('h', '1');
  expect(order).toHaveLength(6);
});

test('old pictures are let go, and so are those without their letters', async () => {
  const { order, close, finish, settle, ask } = openQueue(2);
  for (const id of ['1', '2', '3']) {
    ask('h', id);
    await settle();
    await finish(`h${id}`, id !== '3');
  }
  // The third picture brings the sum to 1200 bytes against a limit of 800, so the oldest goes.
  expect(close.mock.calls).toEqual([['h1']]);
  // The kept h3 lacks letters and is painted again; its successor closes it, and h2 stays.
  ask('h', '3');
  await settle();
  await finish('h3');
  expect(order).toEqual(['h1', 'h2', 'h3', 'h3']);
  expect(close.mock.calls).toEqual([['h1'], ['h3']]);
});

test('who leaves gets nothing more and leaves nothing behind', async () => {
  const { queue, order, close, finish, settle, ask } = openQueue();
  ask('h', '1');
  await settle();
  await finish('h1');
  const waiting = [ask('h', '2'), ask('h', '3')];
  await settle();
  // At this point h1 is kept, h2 is being painted and h3 waits. The late h2 is closed on arrival
  // instead of being handed out.
  queue.dispose();
  await finish('h2');
  expect(await Promise.all([...waiting, ask('h', '1')])).toEqual([undefined, undefined, undefined]);
  expect(close.mock.calls).toEqual([['h1'], ['h2']]);
  expect(order).toEqual(['h1', 'h2']);
});

test('what nobody waits for any more is not begun, and can be asked for again', async () => {
  const { order, finish, settle, ask } = openQueue();
  const [leaving, staying] = [new AbortController(), new AbortController()];
  // A controller has a signal property, so it can stand in for the wish itself.
  const begun = ask('h', '1', leaving);
  const dropped = ask('h', '2', leaving);
  ask('h', '3', leaving);
  const shared = ask('h', '3', staying);
  await settle();
  // h1 has begun and runs to its end, h2 loses its only wish, and h3 keeps the one of staying.
  leaving.abort();
  expect(await dropped).toBeUndefined();
  await finish('h1');
  expect(await begun).toBeDefined();
  const again = ask('h', '2');
  await finish('h3');
  expect(await shared).toBeDefined();
  await finish('h2');
  expect(await again).toBeDefined();
  expect(order).toEqual(['h1', 'h3', 'h2']);
});
