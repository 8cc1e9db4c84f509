import { clamp, lerp } from '#base/numbers.ts';
import { arrive, easeInOut, easeOut, leave } from '#ui/motion/curves.ts';

/** How much of a card is still seen in a paper that unfolds from it. */
export interface SignCardPose {
  /** From the card's place, 0, to the paper's, 1. */
  readonly morph: number;
  readonly cornerScale: number;
  readonly shadowScale: number;
  readonly faceOpacity: number;
  /** From the colour of the card to that of the paper. */
  readonly paperMix: number;
}

export const unfoldMs = 400;
export const foldMs = 320;

/** How far a part of a movement has come. */
export const during = (ms: number, startMs: number, lengthMs: number): number =>
  clamp((ms - startMs) / lengthMs, 0, 1);

export function signCardPoseOpening(ms: number): SignCardPose {
  return {
    morph: arrive(during(ms, 0, unfoldMs)),
    cornerScale: 1 - easeInOut(during(ms, 0, 240)),
    shadowScale: 1 - easeInOut(during(ms, 0, 200)),
    faceOpacity: 1 - leave(during(ms, 0, 140)),
    paperMix: easeInOut(during(ms, 40, 200)),
  };
}

/** Back to the card from wherever the paper was, after that share of the way. */
export function signCardPoseClosing(from: SignCardPose, share: number): SignCardPose {
  const ms = share * foldMs;
  const edges = easeInOut(during(ms, 200, 120));
  return {
    morph: from.morph * (1 - arrive(during(ms, 40, 280))),
    cornerScale: lerp(from.cornerScale, 1, edges),
    shadowScale: lerp(from.shadowScale, 1, edges),
    faceOpacity: lerp(from.faceOpacity, 1, easeOut(during(ms, 120, 200))),
    paperMix: from.paperMix * (1 - easeInOut(during(ms, 120, 200))),
  };
}

/** Caught on its way back, it opens once more from there. */
export function signCardPoseReturning(from: SignCardPose, share: number): SignCardPose {
  const way = easeOut(share);
  return {
    morph: lerp(from.morph, 1, way),
    cornerScale: lerp(from.cornerScale, 0, way),
    shadowScale: lerp(from.shadowScale, 0, way),
    faceOpacity: lerp(from.faceOpacity, 0, way),
    paperMix: lerp(from.paperMix, 1, way),
  };
}
