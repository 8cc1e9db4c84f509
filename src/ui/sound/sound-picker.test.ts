/*
 * Pins down which sample, level and rate the picker gives when its randomness is fixed, and how
 * its memory of earlier picks shapes later ones. Each table row uses a fresh picker, while the
 * tests for fast ticks and repeats keep one, because the state in it is what they check.
 */
import { describe, expect, it } from 'vitest';
import { soundCues } from './sound-cues.ts';
import { SoundPicker, type SoundPickOptions } from './sound-picker.ts';
import { recommendedProfile } from './sound-profile.ts';

const { tick, strike, seal, coinLand, bloom, inkWashRinse, paper } = soundCues;
const file = (asset = '') => asset.replace('assets/audio/v2/', '');

/** With a chance of a half there is no jitter of the level. */
const even = () => new SoundPicker(() => 0.5);

describe('SoundPicker', () => {
  // The last two columns are the level in decibels and the rate. At intensity 1 the rate is 1 -
  // 0.03 * 0.5 = 0.985.
  it.each<[string, Parameters<SoundPicker['pick']>[0], SoundPickOptions, string, number, number]>([
    ['a slow tick is heavy', tick, { intensity: 1 }, 'wood_tick/boxwood_heavy_2.wav', -6.15, 0.985],
    ['a tick', tick, { intensity: 1.5 }, 'wood_tick/boxwood_normal_2.wav', -8.09, 1],
    ['a brisk tick', tick, { intensity: 6 }, 'wood_tick/boxwood_normal_2.wav', -6.15, 1.04],
    ['the bell', strike, {}, 'bell_strike/bowl_B.wav', 0, 1],
    ['the seal, at full volume', seal, {}, 'seal_press/stone_1.wav', 0, 1],
    ['a coin by its number', coinLand, { sampleIndex: 2 }, 'coin_land/cupronickel_c.wav', 0, 1],
    ['a number too high', coinLand, { sampleIndex: 9 }, 'coin_land/cupronickel_b.wav', 0, 1],
    ['the rinse of four', inkWashRinse, { tone: 'rinse' }, 'ink_wash/basin_rinse_2.wav', -3.81, 1],
    ['another voice', paper, { renditionId: 'book' }, 'paper_flip/book_2.wav', -7.16, 1],
    ['no such voice', paper, { renditionId: 'silk' }, 'paper_flip/xuan_2.wav', -7.16, 1],
    ['quieter, slower', bloom, { gainDb: -6, rate: 0.5 }, 'air_bloom/rim_1.wav', -18, 0.5],
  ])('%s', (_, cue, options, asset, levelDb, rate) => {
    const play = even().pick(cue, recommendedProfile, options)!;
    expect(file(play.asset)).toBe(asset);
    expect(20 * Math.log10(play.volume)).toBeCloseTo(levelDb, 1);
    expect(play.rate).toBeCloseTo(rate, 4);
  });

  it('lets only every second fast tick sound, and begins anew after a slow one', () => {
    const picker = even();
    const sounds = (intensity: number, renditionId?: string) =>
      picker.pick(tick, recommendedProfile, { intensity, renditionId }) !== undefined;
    // The count starts at 0, and even counts are silent. The 3 sets it back to 0, so the 7 after
    // it is silent again.
    expect([7, 7, 7, 7, 3, 7, 7].map((intensity) => sounds(intensity))).toEqual([
      false,
      true,
      false,
      true,
      true,
      false,
      true,
    ]);
    // A rendition asked for by name bypasses the thinning.
    expect([7, 7].map((intensity) => sounds(intensity, 'crown'))).toEqual([true, true]);
  });

  it('never takes the same sample twice in a row', () => {
    const picker = new SoundPicker();
    const played = Array.from({ length: 60 }, () => picker.pick(paper, recommendedProfile)!.asset);
    expect(played.some((asset, i) => asset === played[i + 1])).toBe(false);
    // Without repeats, each pick after the second has an even chance of being the third sample, so
    // 60 picks practically can't miss it.
    expect(new Set(played).size).toBe(3);
  });

  it('stays silent for a muted group', () => {
    const profile = { ...recommendedProfile, coin: 'off' };
    // `bloom` is silent as well, since its sound key belongs to the coin group.
    expect([coinLand, bloom, tick].map((cue) => even().pick(cue, profile)?.asset)).toEqual([
      undefined,
      undefined,
      expect.any(String),
    ]);
  });
});
