/** What became of one play; kept for diagnosis, never shown to a caller. */
export interface PlaybackReport {
  readonly asset: string;
  readonly accepted: boolean;
  readonly apiUs?: number;
  readonly note?: string;
}

/** A way to make samples sound. Calls may fail; the sound service keeps failures to itself. */
export interface SoundBackend {
  init(): Promise<void>;
  preload(assets: readonly string[]): Promise<void>;
  play(asset: string, rate: number, volume: number): Promise<PlaybackReport>;
  /** Fades the voices of the asset that sound at this moment, none that start later. */
  fade(asset: string): void;
  stopAll(): void;
}

export const fadeMs = 140;

/** Takes every request and makes no sound. */
export class SilentBackend implements SoundBackend {
  readonly reason: string;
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
