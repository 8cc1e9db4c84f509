/*
 * Holds the last two sets of members and one running share from 0 to 1 between them, so that
 * whoever reads `fade` on each frame can blend the two.
 */
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { linear } from '#ui/motion/curves.ts';
import { motionDuration } from '#ui/motion/reduced-motion.ts';
import type { HighlightFade } from './highlight-fade.ts';

type Members = ReadonlySet<number> | undefined;

/**
 * Compares contents, so an equal set built anew starts no fade; undefined and an empty set differ,
 * as their sizes do.
 */
const isAlike = (one: Members, other: Members): boolean =>
  one === other ||
  (one?.size === other?.size && [...(one ?? [])].every((member) => other?.has(member)));

const fadeMs = 200;

/** Lets what a filter leaves out turn pale, and come back. */
export class HighlightFader {
  readonly motion = new AnimatedValue({ value: 1 });
  #before: Members;
  #now: Members;

  constructor(members: Members) {
    this.#now = members;
    this.#before = members;
  }

  get fade(): HighlightFade {
    return { before: this.#before, now: this.#now, share: this.motion.value };
  }

  show(members: Members): void {
    if (isAlike(members, this.#now)) return;
    this.#before = this.#now;
    this.#now = members;
    this.motion.jumpTo(0);
    void this.motion.animateTo(1, { durationMs: motionDuration(fadeMs), curve: linear });
  }
}
