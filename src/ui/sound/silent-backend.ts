/*
 * Answers the calls of a back-end without a device: play counts the request and accepts it, with
 * the given reason as its note.
 */
import type { PlaybackReport, SoundBackend } from './sound-backend.ts';

/** Takes every request and makes no sound. */
export class SilentBackend implements SoundBackend {
  readonly reason: string;
  /**
   * Requests by asset, counted from 1.
   */
  readonly plays = new Map<string, number>();

  constructor(reason: string) {
    this.reason = reason;
  }

  async init(): Promise<void> {}

  async preload(): Promise<void> {}

  async play(asset: string): Promise<PlaybackReport> {
    this.plays.set(asset, (this.plays.get(asset) ?? 0) + 1);
    return { asset, accepted: true, note: this.reason };
  }

  fade(): void {}

  stopAll(): void {}
}
