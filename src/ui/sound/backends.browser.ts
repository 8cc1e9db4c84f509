/*
 * Runs both sound backends in a real browser with real files, first through the same test and then
 * the mixed one alone for fading and stopping. Results are judged by the accepted flag of play and
 * by the calls to stop on the audio nodes.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { patience } from '#base/patience.fixture.ts';
import { LowLatencyBackend } from './low-latency-backend.ts';
import { MediaPlayerBackend } from './media-player-backend.ts';
import type { SoundBackend } from './sound-backend.ts';

const tick = 'assets/audio/v2/wood_tick/boxwood_heavy_1.wav';
const bell = 'assets/audio/v2/bell_strike/bowl_A.wav';

const backends = [
  ['mixed samples', () => new LowLatencyBackend()],
  ['media players', () => new MediaPlayerBackend()],
] as const;

/** A busy machine may start the first sounds too late, which drops them. */
async function played(backend: SoundBackend, asset: string): Promise<void> {
  // Each retry is a new play call, so a sound that came too late is started afresh.
  const begins = async () =>
    expect(await backend.play(asset, 1, 0.1)).toMatchObject({ asset, accepted: true });
  await vi.waitFor(begins, patience);
}

// Browsers hold audio back until the user has acted on the page.
beforeAll(() => userEvent.click(document.body));
afterEach(() => vi.restoreAllMocks());

test.each(backends)('%s sound, and a missing file harms nothing', async (_, open) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const backend = open();
  await backend.init();
  await backend.preload(['audio/none.wav', tick, bell]);
  await played(backend, tick);
  expect(await backend.play('audio/none.wav', 1, 1)).toMatchObject({ accepted: false });
  // Forty starts overlap without being awaited; the bell after them must still be accepted.
  for (let i = 0; i < 40; i++) void backend.play(i % 2 ? tick : bell, 1, 0.1);
  await played(backend, bell);
  backend.stopAll();
});

test('a fade ends the bell that rings and spares the stroke that follows', async () => {
  const backend = new LowLatencyBackend();
  await backend.init();
  await backend.preload([bell]);
  const stop = vi.spyOn(AudioBufferSourceNode.prototype, 'stop');
  await played(backend, bell);
  backend.fade(bell);
  await played(backend, bell);
  // One call belongs to the faded bell. The second bell still rings, so stopAll brings the count
  // to two.
  expect(stop).toHaveBeenCalledTimes(1);
  backend.stopAll();
  expect(stop).toHaveBeenCalledTimes(2);
});

test('what is still on its way when everything stops is not played any more', async () => {
  const backend = new LowLatencyBackend();
  await backend.init();
  // Not awaited and not preloaded, so the call is still pending when stopAll runs.
  const play = backend.play(tick, 1, 0.1);
  backend.stopAll();
  expect(await play).toMatchObject({ accepted: false });
});
