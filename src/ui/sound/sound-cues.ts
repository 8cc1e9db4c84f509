/** How loud a kind of sound stands in the app, from ticks (l1) to the bell (l4). */
export type SoundTier = 'l1' | 'l2' | 'l3' | 'l4';

export const tierLevelDb: Record<SoundTier, number> = { l1: -18, l2: -12, l3: -7, l4: 0 };

/** A request that a screen can make of the sound service. Two cues of one name are the same cue. */
export interface SoundCue {
  readonly name: string;
  readonly soundKey: string;
  /** Played at `fallbackVolume` when the catalogue has nothing for the key. */
  readonly fallbackAsset: string;
  readonly fallbackVolume: number;
  readonly tier: SoundTier;
  /** A second play within this time is dropped. */
  readonly minIntervalMs: number;
}

function cue(
  name: string,
  soundKey: string,
  tier: SoundTier,
  minIntervalMs: number,
  fallbackAsset: string,
  fallbackVolume: number,
): SoundCue {
  return { name, soundKey, tier, minIntervalMs, fallbackAsset, fallbackVolume };
}

export const soundCues = {
  tick: cue('tick', 'wood_tick', 'l1', 45, 'audio/tick.wav', 0.2),
  settle: cue('settle', 'wood_settle', 'l2', 100, 'audio/tick.wav', 0.3),
  dialMajor: cue('dialMajor', 'dial_major', 'l1', 45, 'audio/tick.wav', 0.2),
  strike: cue('strike', 'bell_strike', 'l4', 900, 'audio/strike.wav', 0.72),
  rise: cue('rise', 'paper_rise', 'l2', 220, 'audio/rise.wav', 0.18),
  paper: cue('paper', 'paper_flip', 'l1', 160, 'audio/paper.wav', 0.22),
  paperShuffle: cue('paperShuffle', 'paper_shuffle', 'l1', 120, 'audio/paper.wav', 0.22),
  sink: cue('sink', 'paper_sink', 'l1', 220, 'audio/sink.wav', 0.14),
  inkWashDrop: cue('inkWashDrop', 'ink_wash', 'l2', 200, 'audio/tick.wav', 0.14),
  inkWashRinse: cue('inkWashRinse', 'ink_wash', 'l2', 300, 'audio/sink.wav', 0.16),
  paperSettle: cue('paperSettle', 'paper_settle', 'l1', 100, 'audio/paper.wav', 0.22),
  coinToss: cue('coinToss', 'coin_toss', 'l3', 150, 'audio/tick.wav', 0.2),
  coinRattle: cue('coinRattle', 'coin_rattle', 'l2', 120, 'audio/tick.wav', 0.2),
  coinLand: cue('coinLand', 'coin_land', 'l2', 60, 'audio/tick.wav', 0.2),
  bloom: cue('bloom', 'air_bloom', 'l2', 300, 'audio/strike.wav', 0.5),
  seal: cue('seal', 'seal_press', 'l3', 180, 'audio/seal.wav', 0.52),
} as const satisfies Record<string, SoundCue>;
