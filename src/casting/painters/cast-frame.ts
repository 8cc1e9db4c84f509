/** One moment of a cast whose lines appear on the plate. Shares go from 0 to 1. */
export interface CastFrame {
  /** 6, 7, 8 or 9 each, the bottom line first. */
  readonly lines: readonly number[];
  /** How far the newest line has grown, and then its moving mark. */
  readonly newestProgress: number;
  readonly markProgress: number;
  readonly visibility: number;
  /** How bright the lower and the upper trigram shine on their ring. */
  readonly lowerEmphasis: number;
  readonly upperEmphasis: number;
  readonly reducedMotion: boolean;
  /** The glow in the middle when a coin lands. */
  readonly glow: number;
  /** How visible 天心 is. */
  readonly heartVisibility: number;
  /** How dark the rim of the middle and the plate around it are. */
  readonly shade: number;
  readonly veil: number;
  /** In radians, on top of the ring's own angle. */
  readonly rotation: number;
  /** The lines' way from their ring to the figure in the middle. */
  readonly gather: number;
  readonly nameReveal: number;
  readonly emphasisScale: number;
}
