/*
 * Pairs cues with the pulses and fades that go with them, so that callers name a gesture and not
 * its parts. The functions work on the service they are given, save for those ending in Shared,
 * which use sharedSound. Where a function both pulses and plays on its own, the pulse is asked for
 * first. None of them waits for the sound or returns anything.
 */
import type { SoundCue } from './sound-cues.ts';
import { soundCues } from './sound-cues.ts';
import { type PlayCueOptions, type SoundService, sharedSound } from './sound-service.ts';

export function playTickCue(sound: SoundService, { haptic = true, intensity = 0 } = {}): void {
  if (haptic) sound.selectionHaptic();
  sound.playCue(soundCues.tick, { intensity });
}

export function playSettleCue(sound: SoundService): void {
  sound.lightHaptic();
  sound.playCue(soundCues.settle);
}

export function playSettleCueShared(): void {
  playSettleCue(sharedSound);
}

export function playPaperSettleCue(sound: SoundService): void {
  sound.selectionHaptic();
  sound.playCue(soundCues.paperSettle);
}

export function playCoinTossCue(sound: SoundService): void {
  sound.lightHaptic();
  sound.playCue(soundCues.coinToss);
}

/**
 * The haptic flag is split off here, so only the gain and the sample index go on to playCue.
 */
export function playRiseCue(
  sound: SoundService,
  {
    haptic = true,
    ...options
  }: Pick<PlayCueOptions, 'gainDb' | 'sampleIndex'> & { haptic?: boolean } = {},
): void {
  if (haptic) sound.lightHaptic();
  sound.playCue(soundCues.rise, options);
}

export function playInkWashDropCue(sound: SoundService): void {
  sound.lightHaptic();
  sound.playCue(soundCues.inkWashDrop, { tone: 'drop' });
}

export function playRinseCue(sound: SoundService): void {
  sound.lightHaptic();
  sound.playCue(soundCues.inkWashRinse, { tone: 'rinse' });
}

/**
 * Has no pulse of its own; the last bell is faded before the cue is asked for.
 */
export function playSinkCue(sound: SoundService): void {
  sound.fadeLastBell();
  sound.playCue(soundCues.sink);
}

function playPaperCue(sound: SoundService): void {
  sound.playCue(soundCues.paper);
}

export function playPaperFlipCue(sound: SoundService): void {
  sound.fadeLastBell();
  playPaperCue(sound);
}

/**
 * Adds the pulse that playPaperFlipCue leaves out.
 */
export function playPaperFlipShared(): void {
  playPaperFlipCue(sharedSound);
  sharedSound.lightHaptic();
}

/** One sheet gives way to the next. */
export function playPaperShuffleCue(sound: SoundService): void {
  sound.selectionHaptic();
  sound.playCue(soundCues.paperShuffle);
}

function playSealCue(sound: SoundService): void {
  sound.playCue(soundCues.seal);
}

export function playSealPress(sound: SoundService): void {
  sound.fadeLastBell();
  sound.mediumHaptic();
  playSealCue(sound);
}

/** The bell of a finished cast. */
export function playStrike(sound: SoundService): void {
  // The fade of the earlier bell is left to playCue through its option, unlike in playSealPress,
  // which calls for it first.
  sound.hapticHeavy();
  sound.playCue(soundCues.strike, { fadeLastBell: true });
}

/** The cue in the voice of the birth dial, whatever the person chose for dials. */
export function playCrownCue(
  sound: SoundService,
  cue: SoundCue,
  options: Pick<PlayCueOptions, 'gainDb' | 'intensity'> = {},
): void {
  // The rendition stands after the spread, so no option can replace it.
  sound.playCue(cue, { ...options, renditionId: 'crown' });
}

/**
 * Unlike playSettleCue, gives no pulse.
 */
export function playCrownSettleCue(sound: SoundService): void {
  playCrownCue(sound, soundCues.settle);
}
