import { clamp } from '#base/numbers.ts';
import { easeOut } from '#ui/motion/curves.ts';
import type { CastFrame } from '../../painters/cast-frame.ts';
import { coinEase } from '../../painters/coin-stage.ts';
import { type FinalTossTimeline, shareOf } from './final-toss.ts';
import { landedAt, landingImpact } from './toss.ts';

/** How the coins and their lines stand at a moment. */
export interface CoinScene {
  readonly lines: readonly number[];
  /** The last toss is among them, and not the lines of an earlier round. */
  readonly areNewest: boolean;
  /** The coins lie on the plate, and not on their card or in the hand. */
  readonly isOnPlate: boolean;
  /** The flight of the last toss, 0 to 1. */
  readonly toss: number;
  readonly tossMs: number;
  readonly visibility: number;
  /** How far the coins have taken the plate's room. */
  readonly hold: number;
  /** The marks of the lower and of the upper trigram. */
  readonly marks: readonly [number, number];
  /** How far the lines of the last round have gone. */
  readonly cleared: number;
  /** Six lines gather to a sign. */
  readonly final: { readonly timeline: FinalTossTimeline; readonly share: number } | undefined;
  readonly reducedMotion: boolean;
}

/** What the plate draws of them; nothing where nothing is to be seen. */
export function coinFrameOf(scene: CoinScene): CastFrame | undefined {
  const { lines, isOnPlate, toss, tossMs, visibility, hold, marks, final, reducedMotion } = scene;
  if (visibility === 0 || (lines.length === 0 && hold === 0)) return undefined;

  const newest = (span: readonly [number, number]) => {
    if (!scene.areNewest) return 1;
    return reducedMotion ? toss : easeOut(shareOf(span, toss));
  };
  const timeline = final?.timeline;
  const ms = final ? final.share * final.timeline.totalMs : 0;
  const gathers = timeline !== undefined && lines.length > 5 && ms > 0;
  const fade = timeline ? 1 - coinEase(shareOf(timeline.stageFade, ms)) : hold;
  const stageFade = reducedMotion ? 0 : fade;
  return {
    lines,
    newestProgress: newest([0.66, landedAt]),
    markProgress: newest([0.84, 1]),
    visibility,
    lowerEmphasis: marks[0],
    upperEmphasis: marks[1],
    reducedMotion,
    glow: reducedMotion || !isOnPlate || toss >= 1 ? 0 : landingImpact(toss, tossMs),
    heartVisibility: gathers ? 1 - visibility : isOnPlate ? 0 : 1 - 0.75 * clamp(hold, 0, 1),
    shade: stageFade,
    veil: stageFade,
    rotation: gathers && !reducedMotion ? easeOut(shareOf(timeline.spin, ms)) * 4 * Math.PI : 0,
    gather: gathers ? shareOf(timeline.reveal, ms) : 0,
    nameReveal: gathers ? easeOut(shareOf(timeline.settle, ms)) : 0,
    emphasisScale: 1 - scene.cleared,
  };
}
