/** What became of one play; kept for diagnosis, never shown to a caller. */
export interface PlaybackReport {
  readonly asset: string;
  readonly accepted: boolean;
  /** How long the call to the device took, in microseconds. */
  readonly apiUs?: number;
  readonly note?: string;
}

/** A way to make samples sound. Calls may fail; the sound service keeps failures to itself. */
export interface SoundBackend {
  init(): Promise<void>;
  /** Loads what isn't loaded yet; one file that can't be had doesn't keep the others away. */
  preload(assets: readonly string[]): Promise<void>;
  play(asset: string, rate: number, volume: number): Promise<PlaybackReport>;
  /** Fades the voices of the asset that sound at this moment, none that start later. */
  fade(asset: string): void;
  stopAll(): void;
}

export const fadeMs = 140;
export const maxVoices = 32;
/** A sound that would come later than this after its cause stays away. */
export const latestStartMs = 150;

export function microsecondsSince(startMs: number): number {
  return Math.round((performance.now() - startMs) * 1000);
}
