/*
 * Drives `PictureShare` through its states with a fake platform and an encoder that finishes only
 * when the test says so. Each test takes a picture, ends the encoding, then shares or saves, and
 * checks what reached the platform, the callbacks or the usage log. Holding the encoding open lets
 * a test act while a file is still being made.
 */
import { expect, test, vi } from 'vitest';
import { ValueNotifier } from '#base/notifier.ts';
import { addUsageSink } from '#base/usage-log.ts';
import type { LifecycleState } from '#platform/lifecycle.ts';
import type { ShareResult } from '#platform/sharing.ts';
import type { WallpaperSaveResult } from '#platform/wallpapers.ts';
import { PictureShare } from './picture-share.ts';

/** A picture that is encoded once its call comes. */
function pictureNamed(name: string) {
  // Does nothing until `take` has started the encoding, which happens before `take` first waits;
  // so call `encode` after `take`. Each new attempt puts its own promise behind it.
  let finish = (_isDone: boolean) => {};
  const canvas = {
    encode: () =>
      new Promise((resolve, reject) => {
        finish = (isDone) => (isDone ? resolve(new Blob()) : reject(new Error('Too large')));
      }),
  } as unknown as HTMLCanvasElement;
  return { picture: { canvas, name }, encode: (isDone = true) => finish(isDone) };
}

const encode = (canvas: unknown) => (canvas as { encode: () => Promise<Blob> }).encode();

function openShare(answer: () => Promise<ShareResult> = async () => ({ status: 'shared' })) {
  const share = vi.fn((_: readonly File[]) => answer());
  const saveToGallery = vi.fn(async (): Promise<WallpaperSaveResult> => 'savedWithoutAlbum');
  const [onFailed, onSaved] = [vi.fn(), vi.fn()];
  const state = new ValueNotifier<LifecycleState>('resumed');
  const platform = {
    sharing: { takesPictures: () => true, share },
    wallpapers: { saveToGallery },
    lifecycle: { state },
  };
  // The encoder given here replaces `encodePng`, so the tests need neither a worker nor a real
  // canvas.
  const flow = new PictureShare({ platform, kind: 'sign', onFailed, onSaved, encode });
  return { flow, share, saveToGallery, onFailed, onSaved, state };
}

test('only the picture chosen last goes out, and one tap sends it once', async () => {
  const { flow, share } = openShare();
  const [first, second] = [pictureNamed('first.png'), pictureNamed('second.png')];
  const taking = [flow.take(first.picture), flow.take(second.picture)];
  first.encode();
  await taking[0];
  // The first file is done, but the second picture has taken its place, so the state is still
  // `preparing` and the tap does nothing.
  await flow.share();
  expect(share).not.toHaveBeenCalled();
  second.encode();
  await taking[1];
  // The first call sets `busy` before it waits for anything, so the second finds the state no
  // longer `ready` and returns.
  await Promise.all([flow.share(), flow.share()]);
  expect(share.mock.calls.flatMap(([files]) => files.map(({ name }) => name))).toEqual([
    'second.png',
  ]);
});

test('a failure is told, and the next tap works', async () => {
  const { flow, share, onFailed } = openShare();
  const { picture, encode } = pictureNamed('sign.png');
  const taking = flow.take(picture);
  encode(false);
  await taking;
  // The state is `ready` though there is no file, so this tap reports the failure and starts
  // encoding again without sharing. `onFailed` has run by the time the call returns its promise.
  const retry = flow.share();
  expect(onFailed).toHaveBeenCalledOnce();
  encode();
  await retry;
  // Only this tap has a file to hand over, hence one share in all.
  await flow.share();
  expect(share).toHaveBeenCalledOnce();
});

test.each([
  [{ status: 'shared', target: 'com.tencent.mm.ui' }, [{ kind: 'sign', channel: 'wechat' }]],
  [{ status: 'shared', target: 'org.example' }, [{ kind: 'sign', channel: 'other' }]],
  [{ status: 'unavailable' }, [{ kind: 'sign' }]],
  [{ status: 'dismissed' }, []],
] as const)('%j is noted as %j', async (result, expected) => {
  // Collects the fields alone. An unavailable share is noted without a channel, and a dismissed
  // one leaves the list empty.
  const logged: object[] = [];
  const stop = addUsageSink((_, fields) => logged.push(fields));
  const { flow } = openShare(async () => result);
  const { picture, encode } = pictureNamed('sign.png');
  const taking = flow.take(picture);
  encode();
  await taking;
  await flow.share();
  stop();
  expect(logged).toEqual(expected);
  expect(flow.state.value).toBe('ready');
});

test('who is back in the app can share again, though the browser never told how it ended', async () => {
  vi.useFakeTimers();
  // This share never settles, so only the return to the app can end the wait and free the state
  // from `busy`.
  const { flow, state } = openShare(() => new Promise(() => {}));
  const { picture, encode } = pictureNamed('sign.png');
  const taking = flow.take(picture);
  encode();
  await taking;
  const sharing = flow.share();
  // The state begins as `resumed`, so the app has to be left before it can be returned to.
  state.value = 'paused';
  state.value = 'resumed';
  await vi.runAllTimersAsync();
  await sharing;
  vi.useRealTimers();
  expect(flow.state.value).toBe('ready');
});

// A dismissed save is neither a success nor a failure. With `denied`, `save` throws inside
// `#hand`, which catches it and calls `onFailed` with `save`.
test.each([
  ['savedWithoutAlbum', { saved: 1, failed: [] }],
  ['dismissed', { saved: 0, failed: [] }],
  ['denied', { saved: 0, failed: ['save'] }],
] as const)('a picture that was %s is told of as %j', async (result, told) => {
  const { flow, saveToGallery, onFailed, onSaved } = openShare();
  saveToGallery.mockResolvedValue(result);
  const { picture, encode } = pictureNamed('sky.png');
  const taking = flow.take(picture);
  encode();
  await taking;
  await flow.save();
  expect({ saved: onSaved.mock.calls.length, failed: onFailed.mock.calls.flat() }).toEqual(told);
});
