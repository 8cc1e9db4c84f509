/*
 * Turns a cue, a voice profile and optional overrides into one sample file with volume and
 * playback rate, or into nothing when the cue must be silent. `pick` looks up the cue's sound key,
 * applies muting and the thinning of fast ticks, then chooses a sample and works out rate and
 * level. The last index per selection and the count of fast ticks live in the picker, so repeats
 * are avoided only while the same picker is kept.
 */
import { clamp } from '#base/numbers.ts';
import {
  profileRenditionId,
  renditionFor,
  type SoundKeySpec,
  type SoundSample,
  soundKeySpec,
} from './sound-catalogue.ts';
import { type SoundCue, tierLevelDb } from './sound-cues.ts';
import { isGroupMuted, type SoundProfile } from './sound-profile.ts';

/** A sample file with the volume (0 to 1) and the playback rate to play it at. */
export interface SoundPlay {
  readonly asset: string;
  readonly volume: number;
  readonly rate: number;
}

export interface SoundPickOptions {
  readonly renditionId?: string;
  readonly gainDb?: number;
  readonly rate?: number;
  /** How fast the thing moves that makes the sound; ticks sound heavy below 1.5, bright above 6. */
  readonly intensity?: number;
  readonly sampleIndex?: number;
  /** Only samples whose name begins so. */
  readonly tone?: string;
}

const fastIntensity = 6;
const slowIntensity = 1.5;

/** Turns a cue into one concrete play; remembers just enough that it never sounds mechanical. */
export class SoundPicker {
  readonly #random: () => number;
  /**
   * Keyed by sound key, rendition and tone, so each selection avoids only its own last sample.
   */
  readonly #lastIndex = new Map<string, number>();
  #fastTicks = 0;

  constructor(random: () => number = Math.random) {
    this.#random = random;
  }

  /** Gives nothing when the cue must stay silent. */
  pick(
    cue: SoundCue,
    profile: SoundProfile,
    options: SoundPickOptions = {},
  ): SoundPlay | undefined {
    const spec = soundKeySpec(cue.soundKey);
    // A key without a spec plays the fallback as it is: muting, gain, rate and thinning aren't
    // applied.
    if (!spec) return { asset: cue.fallbackAsset, volume: cue.fallbackVolume, rate: 1 };
    if (isGroupMuted(profile, spec.group)) return undefined;

    const intensity = options.intensity ?? 0;
    // `#thinsOut` counts whenever it is asked, so it stands last and runs only for ticks in the
    // profile's own voice.
    if (spec.key === 'wood_tick' && !options.renditionId && this.#thinsOut(intensity)) {
      return undefined;
    }
    const sample = this.#chooseSample(spec, profile, intensity, options);
    return {
      asset: sample.asset,
      rate: options.rate ?? this.#rate(spec.key, intensity),
      volume: this.#volume(cue, spec, intensity, options.gainDb ?? 0),
    };
  }

  /** A dial that spins fast would rattle: of its ticks the first, third, fifth, ... stay silent. */
  #thinsOut(intensity: number): boolean {
    if (intensity <= fastIntensity) {
      this.#fastTicks = 0;
      return false;
    }
    return this.#fastTicks++ % 2 === 0;
  }

  #chooseSample(
    spec: SoundKeySpec,
    profile: SoundProfile,
    intensity: number,
    options: SoundPickOptions,
  ): SoundSample {
    const rendition = renditionFor(
      spec,
      options.renditionId ?? profileRenditionId(spec.key, profile),
    );
    const tone = options.tone ?? (spec.key === 'wood_tick' ? tickTone(intensity) : '');
    const ofTone = rendition.samples.filter((sample) => sample.name.startsWith(tone));
    // A tone that matches no sample is ignored rather than leaving nothing to play.
    const samples = ofTone.length > 0 ? ofTone : rendition.samples;

    // An index outside the list gives undefined and falls to a drawn sample. One that is found
    // isn't remembered for `#nextIndex`.
    const asked = options.sampleIndex === undefined ? undefined : samples[options.sampleIndex];
    return (
      asked ?? samples[this.#nextIndex(`${spec.key}:${rendition.id}:${tone}`, samples.length)]!
    );
  }

  /** Any index but the one given last time. */
  #nextIndex(selection: string, count: number): number {
    if (count === 1) return 0;
    const last = this.#lastIndex.get(selection);
    const others = last === undefined ? count : count - 1;
    const drawn = Math.floor(this.#random() * others);
    // Draws at or above the last index move up by one to skip it: with count 3 and last 1, a draw
    // of 0 stays 0 and a draw of 1 becomes 2.
    const index = last !== undefined && drawn >= last ? drawn + 1 : drawn;
    this.#lastIndex.set(selection, index);
    return index;
  }

  #rate(soundKey: string, intensity: number): number {
    if (soundKey === 'bell_strike') return 1;
    const chance = this.#random();
    if (soundKey === 'seal_press') return 0.98 + 0.04 * chance;
    if (soundKey !== 'wood_tick') return 0.95 + 0.1 * chance;
    if (intensity < slowIntensity) return 1 - 0.03 * chance;
    // Rises from 1 at intensity 1.5 to 1.04 at 6, where the random range of the bright ticks
    // begins.
    if (intensity <= fastIntensity) return 1 + 0.04 * shareOfFast(intensity);
    return 1.04 + 0.02 * chance;
  }

  #volume(cue: SoundCue, spec: SoundKeySpec, intensity: number, gainDb: number): number {
    let levelDb = tierLevelDb[cue.tier] - 18 - spec.referenceLoudnessDb + gainDb;
    if (spec.key === 'wood_tick' && intensity >= slowIntensity && intensity <= fastIntensity) {
      // The factor is 0.8 at intensity 1.5, about -1.94 dB, and 1 at intensity 6, which leaves the
      // level as it was.
      levelDb += 20 * Math.log10(0.8 + 0.2 * shareOfFast(intensity));
    }
    if (spec.key !== 'bell_strike') levelDb += 3 * this.#random() - 1.5;
    // Decibels become a linear factor, -6 dB about 0.5; levels above 0 dB are cut to 1.
    return clamp(10 ** (levelDb / 20), 0, 1);
  }
}

function tickTone(intensity: number): string {
  if (intensity < slowIntensity) return 'heavy';
  return intensity <= fastIntensity ? 'normal' : 'bright';
}

function shareOfFast(intensity: number): number {
  return (intensity - slowIntensity) / (fastIntensity - slowIntensity);
}
