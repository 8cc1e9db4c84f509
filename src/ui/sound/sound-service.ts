import type { Clock } from '#platform/clock.ts';
import { browserHaptics, type HapticPulse, type Haptics } from '#platform/haptics.ts';
import { browserLifecycle, type Lifecycle } from '#platform/lifecycle.ts';
import { hasBeenTouched } from '#platform/touches.ts';
import { LowLatencyBackend } from './low-latency-backend.ts';
import { MediaPlayerBackend } from './media-player-backend.ts';
import { SilentBackend } from './silent-backend.ts';
import type { SoundBackend } from './sound-backend.ts';
import { chosenAssets, soundPreloadAssets } from './sound-catalogue.ts';
import type { SoundCue } from './sound-cues.ts';
import { SoundPicker, type SoundPickOptions } from './sound-picker.ts';
import { recommendedProfile, type SoundProfile, sameProfile } from './sound-profile.ts';

export interface PlayCueOptions extends SoundPickOptions {
  /** Lets a bell that still rings die away as this begins. */
  readonly fadeLastBell?: boolean;
  /** Played in place of the chosen profile. */
  readonly profile?: SoundProfile;
}

export interface SoundDevice {
  readonly haptics: Haptics;
  readonly clock: Clock;
  readonly lifecycle: Pick<Lifecycle, 'state'>;
  /** Nothing sounds before the page has been touched, and nothing is made up for then. */
  readonly hasBeenTouched: () => boolean;
  readonly random: () => number;
  /** The ways to sound, best first; each is opened only when those before it have failed. */
  readonly backends: readonly (() => SoundBackend)[];
}

const afterStrongPulseMs = 250;
const betweenPulsesMs = 35;

/** Every sound and every pulse of the app. No call waits and no failure reaches a caller. */
export class SoundService {
  readonly #device: SoundDevice;
  readonly #picker: SoundPicker;
  readonly #lastPlayMs = new Map<string, number>();
  #backend: SoundBackend | undefined;
  #openedBackends = 0;
  #profile = recommendedProfile;
  #soundsEnabled = true;
  #lastBellAsset: string | undefined;
  #lastPulseMs = Number.NEGATIVE_INFINITY;
  #lastStrongPulseMs = Number.NEGATIVE_INFINITY;

  hapticsEnabled = true;

  constructor(device: SoundDevice) {
    this.#device = device;
    this.#picker = new SoundPicker(device.random);
    device.lifecycle.state.listen(() => {
      if (!this.#isInView) this.stopAllVoices();
    });
  }

  get #isInView(): boolean {
    return this.#device.lifecycle.state.value === 'resumed';
  }

  get profile(): SoundProfile {
    return this.#profile;
  }

  get soundsEnabled(): boolean {
    return this.#soundsEnabled;
  }

  /** Switching sounds off also ends what still rings. */
  set soundsEnabled(enabled: boolean) {
    this.#soundsEnabled = enabled;
    if (!enabled) this.stopAllVoices();
  }

  setVoiceChoice(profile: SoundProfile): void {
    if (sameProfile(profile, this.#profile)) return;
    this.#profile = profile;
    void this.initAndPreload();
  }

  async initAndPreload(): Promise<void> {
    await this.#preload(soundPreloadAssets(this.#profile));
  }

  /** For a sound that must come, even if it is late. */
  async preloadCues(cues: readonly SoundCue[], profile = this.#profile): Promise<void> {
    await this.#preload(cues.flatMap((cue) => chosenAssets(cue.soundKey, profile)));
  }

  async #preload(assets: readonly string[]): Promise<void> {
    try {
      const backend = await this.#readyBackend();
      await backend.preload(assets);
    } catch (error) {
      console.warn(`SoundService: preload failed: ${error}`);
    }
  }

  playCue(cue: SoundCue, options: PlayCueOptions = {}): void {
    if (!this.#soundsEnabled || !this.#isInView || !this.#device.hasBeenTouched()) return;
    const nowMs = this.#device.clock.now();
    const lastMs = this.#lastPlayMs.get(cue.name);
    if (lastMs !== undefined && nowMs - lastMs < cue.minIntervalMs) return;
    const play = this.#picker.pick(cue, options.profile ?? this.#profile, options);
    if (!play) return;

    this.#lastPlayMs.set(cue.name, nowMs);
    if (options.fadeLastBell) this.fadeLastBell();
    if (cue.soundKey === 'bell_strike') this.#lastBellAsset = play.asset;
    this.#readyBackend()
      .then((backend) => backend.play(play.asset, play.rate, play.volume))
      .catch((error) => {
        console.warn(`SoundService: playback error on ${play.asset}: ${error}`);
      });
  }

  fadeLastBell(): void {
    if (this.#lastBellAsset) this.#backend?.fade(this.#lastBellAsset);
  }

  stopAllVoices(): void {
    this.#backend?.stopAll();
  }

  selectionHaptic(): void {
    this.haptic('selection');
  }

  lightHaptic(): void {
    this.haptic('light');
  }

  mediumHaptic(): void {
    this.haptic('medium');
  }

  hapticHeavy(): void {
    this.haptic('heavy');
  }

  haptic(kind: HapticPulse): void {
    if (this.hapticAllowed({ strong: kind === 'heavy' })) this.#device.haptics.pulse(kind);
  }

  /** Keeps quick gestures from buzzing without a pause; a strong pulse is never held back. */
  hapticAllowed({ strong = false } = {}): boolean {
    if (!this.hapticsEnabled) return false;
    const nowMs = this.#device.clock.now();
    if (!strong) {
      if (nowMs - this.#lastStrongPulseMs < afterStrongPulseMs) return false;
      if (nowMs - this.#lastPulseMs < betweenPulsesMs) return false;
    }
    this.#lastPulseMs = nowMs;
    if (strong) this.#lastStrongPulseMs = nowMs;
    return true;
  }

  /** The back-end in use, started; one that can't start gives way to the next, at last to silence. */
  async #readyBackend(): Promise<SoundBackend> {
    for (;;) {
      const backend = this.#backend ?? this.#openNextBackend();
      this.#backend = backend;
      try {
        await backend.init();
        return backend;
      } catch (error) {
        console.warn(`Backend init failed: ${error}`);
        if (this.#backend === backend)
          this.#backend = this.#openNextBackend(`init failed: ${error}`);
      }
    }
  }

  #openNextBackend(reason = 'no back-end'): SoundBackend {
    const open = this.#device.backends[this.#openedBackends++];
    if (!open) return new SilentBackend(reason);
    try {
      return open();
    } catch (error) {
      console.warn(`Sound back-end failed to open: ${error}`);
      return this.#openNextBackend(`fallback: ${error}`);
    }
  }
}

const isTestHost = import.meta.env?.MODE === 'test';

export const browserSoundDevice: SoundDevice = {
  haptics: browserHaptics,
  // The system's clock may be set back, and every cue would wait for it.
  clock: { now: () => performance.now() },
  lifecycle: browserLifecycle,
  hasBeenTouched,
  random: Math.random,
  backends: isTestHost
    ? [() => new SilentBackend('testHost')]
    : [() => new LowLatencyBackend(), () => new MediaPlayerBackend()],
};

/** The one service of the page; `AppServices` hands out the same. */
export const sharedSound = new SoundService(browserSoundDevice);
