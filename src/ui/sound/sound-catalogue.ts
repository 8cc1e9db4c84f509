/*
 * Lists the sound keys with their groups, renditions and sample files, and works out which files a
 * sound profile calls for. The table is built once by key and indexed by name. A lookup goes from
 * the key to its group, from there to the option that the profile holds for that group, and then
 * to the rendition the option names, with renditionFor filling in where none is named.
 * chosenAssets does this for one key, soundPreloadAssets for the whole catalogue.
 */
import type { SoundGroup } from './sound-groups.ts';
import { soundVariantById } from './sound-groups.ts';
import { isGroupMuted, type SoundProfile } from './sound-profile.ts';

export interface SoundSample {
  readonly name: string;
  readonly asset: string;
}

/** One instrument for a sound key: the same gesture on another material. */
export interface SoundRendition {
  readonly id: string;
  readonly samples: readonly SoundSample[];
  /** Asked for by a screen whatever the person chose, so it is loaded in any case. */
  readonly alwaysPreload: boolean;
}

export interface SoundKeySpec {
  readonly key: string;
  readonly group: SoundGroup;
  /** The loudness to which all samples of the key are made (ITU-R BS.1770, the loudest 400 ms). */
  readonly referenceLoudnessDb: number;
  readonly defaultRenditionId: string;
  readonly renditions: readonly SoundRendition[];
}

/**
 * Spells out the samples of each rendition from a list of names parted by single spaces. For
 * wood_tick, the name heavy_1 under pine becomes assets/audio/v2/wood_tick/pine_heavy_1.wav, so
 * names in the table must match the files exactly. Only the rendition called crown is marked for
 * loading in any case.
 */
function key(
  name: string,
  group: SoundGroup,
  referenceLoudnessDb: number,
  defaultRenditionId: string,
  samplesOf: Readonly<Record<string, string>>,
): SoundKeySpec {
  const renditions = Object.entries(samplesOf).map(([id, sampleNames]) => ({
    id,
    alwaysPreload: id === 'crown',
    samples: sampleNames.split(' ').map((sample) => ({
      name: sample,
      asset: `assets/audio/v2/${name}/${id}_${sample}.wav`,
    })),
  }));
  return { key: name, group, referenceLoudnessDb, defaultRenditionId, renditions };
}

const ticks = 'heavy_1 heavy_2 normal_1 normal_2 bright_1 bright_2';
const two = '1 2';
const three = '1 2 3';
const four = '1 2 3 4';
const coins = 'a b c';

/**
 * Order matters to soundPreloadAssets, which walks the list from the top: earlier keys come
 * earlier in its result.
 */
export const soundCatalogue: readonly SoundKeySpec[] = [
  key('wood_tick', 'dial', -29.85, 'boxwood', {
    pine: ticks,
    brass: ticks,
    boxwood: ticks,
    crown: ticks,
  }),
  key('wood_settle', 'dial', -26.14, 'oak', { pine: two, oak: two, walnut: two, crown: two }),
  key('dial_major', 'dial', -26.87, 'crown', { crown: two }),
  key('bell_strike', 'cast', -18, 'bowl', { bowl: 'A B', qing: 'A B' }),
  key('paper_rise', 'cast', -27.42, 'xuan', { bamboo: two, card: two, xuan: two }),
  key('paper_flip', 'flip', -28.84, 'xuan', { bamboo: three, book: three, xuan: three }),
  key('paper_shuffle', 'flip', -25.1, 'card', { bamboo: two, card: two, stiff: two }),
  key('paper_sink', 'flip', -23.63, 'card', { bamboo: two, card: two, xuan: two }),
  key('ink_wash', 'flip', -26.19, 'basin', { basin: 'drop_1 drop_2 rinse_1 rinse_2' }),
  key('paper_settle', 'card', -27.81, 'book', { board: two, book: three, card: two }),
  key('coin_toss', 'coin', -24.98, 'cupronickel', { bronze: two, brass: two, cupronickel: two }),
  key('coin_rattle', 'coin', -27.46, 'cupronickel', {
    bronze: four,
    brass: four,
    cupronickel: four,
  }),
  key('coin_land', 'coin', -30.11, 'cupronickel', {
    bronze: coins,
    cupronickel: coins,
    mixed: coins,
  }),
  key('seal_press', 'seal', -26.73, 'stone', { slate: two, stone: '1', wood: two }),
  key('air_bloom', 'coin', -18, 'rim', { rim: '1' }),
];

const specs = new Map(soundCatalogue.map((spec) => [spec.key, spec]));

export function soundKeySpec(soundKey: string): SoundKeySpec | undefined {
  return specs.get(soundKey);
}

function soundGroupOfKey(soundKey: string): SoundGroup | undefined {
  return specs.get(soundKey)?.group;
}

/**
 * Falls back in two steps, first to the default of the key and then to its first rendition, so a
 * key must have at least one. Asked for brass, coin_land has none and gives cupronickel.
 */
export function renditionFor(spec: SoundKeySpec, id: string | undefined): SoundRendition {
  const withId = (wanted: string | undefined) =>
    spec.renditions.find((rendition) => rendition.id === wanted);
  return withId(id) ?? withId(spec.defaultRenditionId) ?? spec.renditions[0]!;
}

/** The rendition that the profile's option names for the key; none when it leaves the key alone. */
export function profileRenditionId(soundKey: string, profile: SoundProfile): string | undefined {
  // An unknown key has no group, and the result is then undefined.
  const group = soundGroupOfKey(soundKey);
  return group && soundVariantById(group, profile[group]).renditions[soundKey];
}

/** Every sample that the key may sound with in a profile. */
export function chosenAssets(soundKey: string, profile: SoundProfile): string[] {
  const spec = soundKeySpec(soundKey);
  if (!spec) return [];
  const { samples } = renditionFor(spec, profileRenditionId(soundKey, profile));
  return samples.map((sample) => sample.asset);
}

/**
 * These lack the leading assets/ of the catalogue's paths; fetchSample takes both forms.
 */
export const fallbackAssets: readonly string[] = [
  'audio/strike.wav',
  'audio/seal.wav',
  'audio/pluck.wav',
  'audio/sink.wav',
  'audio/rise.wav',
  'audio/paper.wav',
  'audio/tick.wav',
];

/** What a profile needs in memory: the fallbacks, then the renditions of every group that sounds. */
export function soundPreloadAssets(profile: SoundProfile): string[] {
  // A set, because the chosen rendition may also be one that is always loaded: dial_major has only
  // crown, which comes up twice below. It keeps the order of insertion, so the fallbacks stay in
  // front.
  const assets = new Set(fallbackAssets);
  for (const spec of soundCatalogue) {
    // A muted group is left out whole, its crown renditions included.
    if (isGroupMuted(profile, spec.group)) continue;
    const chosen = renditionFor(spec, profileRenditionId(spec.key, profile));
    const always = spec.renditions.filter((rendition) => rendition.alwaysPreload);
    for (const rendition of [chosen, ...always]) {
      for (const sample of rendition.samples) assets.add(sample.asset);
    }
  }
  return [...assets];
}
