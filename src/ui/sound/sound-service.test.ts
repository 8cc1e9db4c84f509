/*
 * Drives a `SoundService` with a fake device whose clock, touch state and lifecycle the tests
 * change by hand, and reads the outcome from logs of back-end calls and pulses. Since `playCue`
 * returns before the back-end plays, tests wait with `settled` before they look at the plays,
 * while pulses are logged at once and need no wait.
 */
import { describe, expect, it, vi } from 'vitest';
import { ValueNotifier } from '#base/notifier.ts';
import { patience } from '#base/patience.fixture.ts';
import { pause } from '#base/pause.ts';
import type { LifecycleState } from '#platform/lifecycle.ts';
import { playPaperFlipCue, playSealPress, playStrike } from './play-cues.ts';
import type { SoundBackend } from './sound-backend.ts';
import { soundCues } from './sound-cues.ts';
import { recommendedProfile, withGroup } from './sound-profile.ts';
import { SoundService } from './sound-service.ts';

class WatchedBackend implements SoundBackend {
  readonly calls: string[] = [];

  async init() {}

  async preload() {}

  async play(asset: string) {
    this.calls.push(`play ${asset.split('/').at(-1)}`);
    return { asset, accepted: true };
  }

  fade(asset: string) {
    this.calls.push(`fade ${asset.split('/').at(-1)}`);
  }

  stopAll() {
    this.calls.push('stop');
  }
}

function make(backends?: readonly (() => SoundBackend)[]) {
  const backend = new WatchedBackend();
  const pulses: string[] = [];
  // The fakes read these fields at each call, so changing one acts on a service that is already
  // built.
  const device = {
    nowMs: 1_000_000,
    touched: true,
    state: new ValueNotifier<LifecycleState>('resumed'),
  };
  const sound = new SoundService({
    clock: { now: () => device.nowMs },
    haptics: { pulse: (kind) => pulses.push(kind) },
    lifecycle: device,
    hasBeenTouched: () => device.touched,
    random: () => 0.5,
    backends: backends ?? [() => backend],
  });
  const settled = pause;
  return { sound, backend, pulses, device, settled };
}

describe('SoundService', () => {
  it('drops a cue that comes again too soon', async () => {
    const { sound, backend, device, settled } = make();
    // The cue comes at 0, 30, 44 and 45 ms. `tick` needs 45 ms, measured from the last one played
    // and not from a dropped one, so the first and the last sound.
    for (const afterMs of [0, 30, 14, 1]) {
      device.nowMs += afterMs;
      sound.playCue(soundCues.tick);
    }
    await settled();
    expect(backend.calls).toHaveLength(2);
  });

  it('fades a bell that rings as the seal or a paper follows', async () => {
    const { sound, backend, device, settled } = make();
    playStrike(sound);
    await settled();
    playSealPress(sound);
    playPaperFlipCue(sound);
    // Exactly the interval of `strike`, so the second bell isn't dropped.
    device.nowMs += 900;
    playStrike(sound);
    await settled();
    // Fades are called at once, while plays wait for the back-end to be ready, so all three fades
    // come before the plays requested with them. The second strike fades the first bell before its
    // own asset is noted as the last.
    expect(backend.calls).toEqual([
      'play bowl_B.wav',
      'fade bowl_B.wav',
      'fade bowl_B.wav',
      'fade bowl_B.wav',
      'play stone_1.wav',
      'play xuan_2.wav',
      'play bowl_A.wav',
    ]);
  });

  it('is silent when switched off, out of view or not touched yet, and ends what rings', async () => {
    const { sound, backend, device, settled } = make();
    playStrike(sound);
    await settled();
    sound.soundsEnabled = false;
    sound.playCue(soundCues.seal);
    sound.soundsEnabled = true;
    device.state.value = 'paused';
    sound.playCue(soundCues.seal);
    device.state.value = 'resumed';
    device.touched = false;
    sound.playCue(soundCues.seal);
    await settled();
    // One stop comes from the switch and one from `paused`; switching on, resuming and losing the
    // touch stop nothing.
    expect(backend.calls).toEqual(['play bowl_B.wav', 'stop', 'stop']);
  });

  it('keeps pulses apart, but never holds back a heavy one', () => {
    const { sound, pulses, device } = make();
    sound.soundsEnabled = false;
    const at = (afterMs: number, pulse: () => void) => {
      device.nowMs += afterMs;
      pulse();
    };
    at(0, () => sound.lightHaptic());
    at(34, () => sound.lightHaptic());
    at(1, () => sound.mediumHaptic());
    at(10, () => sound.hapticHeavy());
    at(249, () => sound.selectionHaptic());
    at(1, () => sound.selectionHaptic());
    sound.hapticsEnabled = false;
    at(999, () => sound.hapticHeavy());
    // The pulses come at 0, 34, 35, 45, 294 and 295 ms: 34 is under the gap of 35 ms, 294 is only
    // 249 ms after the heavy one, and 295 is just far enough.
    expect(pulses).toEqual(['light', 'medium', 'heavy', 'selection']);
  });

  it('goes on to the next back-end when one fails, at last to silence', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    const broken = new WatchedBackend();
    broken.init = async () => {
      throw new Error('no device');
    };
    const last = new WatchedBackend();
    const throwing = () => {
      throw new Error('not here');
    };
    const { sound, settled } = make([throwing, () => broken, () => last]);
    sound.playCue(soundCues.seal);
    // Both cues wait on `broken`. The first failure puts `last` in its place, and the second sees
    // that and doesn't open yet another.
    sound.playCue(soundCues.paper);
    await settled();
    expect(last.calls).toEqual(['play stone_1.wav', 'play xuan_2.wav']);

    const { sound: lost } = make([() => broken]);
    expect(() => lost.playCue(soundCues.seal)).not.toThrow();
    await expect(lost.initAndPreload()).resolves.toBeUndefined();
  });

  it('loads the samples of a new choice, without those of muted groups', async () => {
    const { sound, backend } = make();
    const preload = vi.spyOn(backend, 'preload');
    // An equal copy must not start a load, or `preload` would be called twice.
    sound.setVoiceChoice({ ...recommendedProfile });
    sound.setVoiceChoice(withGroup(withGroup(sound.profile, 'dial', 'pine'), 'coin', 'off'));
    await vi.waitFor(() => expect(preload).toHaveBeenCalledOnce(), patience);
    // The fake `preload` declares no parameters, so its recorded arguments need a cast to be read.
    const assets = preload.mock.calls[0] as unknown as [readonly string[]];
    const names = assets[0].join(' ');
    expect(names).toMatch(/wood_tick\/pine_.*wood_tick\/crown_/);
    expect(names).not.toMatch(/boxwood|coin_|air_bloom/);
  });
});
