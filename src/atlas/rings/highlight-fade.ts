import { lerp } from '#base/numbers.ts';

/** On its way from one highlighted set to another; without a set everything stands out. */
export interface HighlightFade {
  readonly before: ReadonlySet<number> | undefined;
  readonly now: ReadonlySet<number> | undefined;
  /** How far it has come, from 0 to 1. */
  readonly share: number;
}

const paleOpacity = 0.28;

const opacityIn = (set: ReadonlySet<number> | undefined, member: number): number =>
  !set || set.has(member) ? 1 : paleOpacity;

export const highlightOpacityAt = ({ before, now, share }: HighlightFade, member: number): number =>
  lerp(opacityIn(before, member), opacityIn(now, member), share);
