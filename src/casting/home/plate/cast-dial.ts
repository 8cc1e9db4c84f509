import type { DialRingRadians } from '../../painters/ring-radians.ts';

export interface DialValues {
  /** Trigram numbers, 1 to 8. */
  readonly upper: number;
  readonly lower: number;
  /** The moving line, 1 to 6. */
  readonly moving: number;
}

export interface DialSlot {
  /** The branch under the pointer, 子 = 0. */
  readonly slot: number;
  /** How far the plate is charged, 0 to 1. */
  readonly progress: number;
}

/** What the plate is told by the screen it lies on. */
export interface CastDialConfig {
  readonly methodKey: string;
  /** The turn that casts, in radians. */
  readonly required: number;
  /** Cast only when the plate has come to rest, by where its rings stand. */
  readonly settleBeforeCommit: boolean;
  readonly enabled: boolean;
  /** Draws a still plate in place of the one that turns. */
  readonly fixedRadians?: DialRingRadians;
}

/** What the plate asks and tells the screen. */
export interface CastDialEvents {
  /** Before anything else is made of a touch. */
  readonly onPress?: () => void;
  /** Asked once a gesture, before it charges anything. */
  readonly mayStart?: () => boolean;
  /** Casts; false when nothing came of it. */
  readonly onCommit?: () => boolean;
  readonly onValues?: (values: DialValues) => void;
  readonly onSlot?: (slot: DialSlot) => void;
  /** A touch that neither turned nor held the plate. */
  readonly onTap?: () => void;
}

export type CornerSide = 'left' | 'right';

/** What is written on the plate. */
export interface DialFaceTexts {
  /** The branch of the double-hour, 子 to 亥. */
  readonly hourBranch: string;
  /** The solar term by its Simplified Chinese name. */
  readonly termName: string;
  /** The name in the middle, of today's sign. */
  readonly signName?: string;
}

export interface DialCaptions {
  readonly left: string;
  readonly right: string;
  /** How far the moon stands ahead of the sun, in degrees. */
  readonly moonElongation: number;
}
