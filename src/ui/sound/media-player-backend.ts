/*
 * Plays each sample through media elements, from a pool that is kept in order of use. A play loads
 * the object URL of the asset, gives up if that took too long or everything was stopped meanwhile,
 * and then takes a player from the pool. The use count of a player ties the parts together:
 * whoever takes, stops or releases a player raises it, and a fade that finds it changed leaves the
 * element alone.
 */
import { pause } from '#base/pause.ts';
import { openAudioPlayer } from '#platform/audio.ts';
import { LoadedSamples } from './loaded-samples.ts';
import {
  fadeMs,
  latestStartMs,
  maxVoices,
  microsecondsSince,
  type PlaybackReport,
  type SoundBackend,
} from './sound-backend.ts';

interface Player {
  readonly asset: string;
  readonly element: HTMLAudioElement;
  /** Rises with each use, which ends a fade that still runs. */
  uses: number;
}

const playersPerAsset = 4;
const fadeSteps = 7;

/** Plays files as a browser plays any; for browsers that can't mix samples. */
export class MediaPlayerBackend implements SoundBackend {
  readonly #urls = new LoadedSamples(URL.createObjectURL);
  /** All players, the one that has gone longest without use first. */
  #players: readonly Player[] = [];
  /**
   * Lets a play that is still loading notice that stopAll was called after it was asked for.
   */
  #stops = 0;

  constructor() {
    if (!globalThis.Audio) throw new Error('no media player');
  }

  async init(): Promise<void> {}

  preload(assets: readonly string[]): Promise<void> {
    return this.#urls.preload(assets);
  }

  async play(asset: string, rate: number, volume: number): Promise<PlaybackReport> {
    const askedMs = performance.now();
    const stops = this.#stops;
    let url: string;
    try {
      url = await this.#urls.load(asset);
    } catch (error) {
      return { asset, accepted: false, note: `not loaded: ${error}` };
    }
    if (performance.now() - askedMs > latestStartMs) {
      return { asset, accepted: false, note: 'too late' };
    }
    if (stops !== this.#stops) return { asset, accepted: false, note: 'stopped' };

    const startMs = performance.now();
    try {
      const { element } = this.#nextPlayer(asset, url);
      element.pause();
      element.currentTime = 0;
      element.volume = volume;
      element.playbackRate = rate;
      await element.play();
      return { asset, accepted: true, apiUs: microsecondsSince(startMs) };
    } catch (error) {
      const apiUs = microsecondsSince(startMs);
      return { asset, accepted: false, apiUs, note: `error: ${error}` };
    }
  }

  /** An asset has up to four players, which take turns, so that quick repeats overlap. */
  #nextPlayer(asset: string, url: string): Player {
    // The filter keeps the order of the pool, so the first of these is the asset's player that was
    // taken longest ago.
    const own = this.#players.filter((player) => player.asset === asset);
    let next = own.length < playersPerAsset ? undefined : own[0];
    if (!next) {
      next = { asset, element: openAudioPlayer(url), uses: 0 };
      // A browser gives a page only so many players.
      if (this.#players.length >= maxVoices) this.#release(this.#players[0]!);
    }
    next.uses++;
    // Moving the player to the end keeps the pool in order of use, on which both choices above
    // rely.
    this.#players = [...this.#players.filter((player) => player !== next), next];
    return next;
  }

  #release(player: Player): void {
    player.uses++;
    player.element.pause();
    // Without its source and after a new load, the element lets go of the file it held.
    player.element.removeAttribute('src');
    player.element.load();
    this.#players = this.#players.filter((other) => other !== player);
  }

  fade(asset: string): void {
    for (const player of this.#players) {
      if (player.asset === asset && !player.element.paused) void fadeOut(player);
    }
  }

  stopAll(): void {
    this.#stops++;
    for (const player of this.#players) {
      player.uses++;
      player.element.pause();
    }
  }
}

async function fadeOut(player: Player): Promise<void> {
  const { element, uses } = player;
  const { volume } = element;
  for (let step = 1; step <= fadeSteps; step++) {
    await pause(fadeMs / fadeSteps);
    if (player.uses !== uses) return;
    // The square makes the fall steep at first and gentle at the end. Each step takes 140 / 7 = 20
    // ms; after step 3 the factor is (4/7)², about 0.33, and after step 7 it is 0.
    element.volume = volume * (1 - step / fadeSteps) ** 2;
  }
  element.pause();
  element.volume = volume;
}
