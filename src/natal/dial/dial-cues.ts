/*
 * Turns the cues of the dial into sounds and haptics of one sound service. Ticks pass a gate that
 * leaves at least 50 ms between two of them, while detents, settling and nudges go straight on.
 */
import { playCrownCue, playCrownSettleCue } from '#ui/sound/play-cues.ts';
import { soundCues } from '#ui/sound/sound-cues.ts';
import type { SoundService } from '#ui/sound/sound-service.ts';
import type { DialCues } from './dial-feel.ts';

const tickGapMs = 50;
const strongTickMs = 120;

/** The ticks of a crown under the thumb: more than a few a second would be a noise. */
class DialTickFeedback {
  readonly #sound: SoundService;
  #lastMs = -1e9;
  #strongMs = -1e9;

  constructor(sound: SoundService) {
    this.#sound = sound;
  }

  tick(rate: number, isStrong: boolean): void {
    const nowMs = performance.now();
    if (nowMs - this.#lastMs < tickGapMs) {
      // A strong tick inside the gap lends its strength to the next one heard: 30 ms after a tick
      // it is silent, and one at 60 ms then plays dialMajor.
      if (isStrong) this.#strongMs = nowMs;
      return;
    }
    this.#lastMs = nowMs;
    const wasStrong = nowMs - this.#strongMs <= strongTickMs;
    // Cleared at each heard tick, so it strengthens one at most.
    this.#strongMs = -1e9;
    if (isStrong || wasStrong) playCrownCue(this.#sound, soundCues.dialMajor, { gainDb: 2 });
    else playCrownCue(this.#sound, soundCues.tick, { intensity: (Math.abs(rate) * Math.PI) / 12 });
  }
}

export function dialCues(sound: SoundService): DialCues {
  const feedback = new DialTickFeedback(sound);
  return {
    tick: (rate, isStrong) => feedback.tick(rate, isStrong),
    detent: (isStrong) => (isStrong ? sound.lightHaptic() : sound.selectionHaptic()),
    settle: () => {
      sound.lightHaptic();
      playCrownSettleCue(sound);
    },
    nudge: () => sound.selectionHaptic(),
  };
}
