/*
 * Builds the list of samples to render, each with its path, its loudness figure and a function
 * that makes the signal. The catalogue gives keys, renditions and sample names, and the tables
 * here tie them to the makers of the materials. For catalogue samples the maker is looked up only
 * when `make` is called; for the older files it is looked up while the module loads, so a path
 * without an entry stops the import.
 */
import { fallbackAssets, soundCatalogue } from '../../src/ui/sound/sound-catalogue.ts';
import { Chance } from './chance.ts';
import { bowlRim, bowlStrike, stoneChime } from './materials/bronze.ts';
import { coinLanding, coinRattle, coins, coinToss } from './materials/coins.ts';
import { laid, laidDown } from './materials/laid-down.ts';
import { paperFlip, paperRise, paperShuffle, paperSink, sheets } from './materials/paper.ts';
import { sealPress, seals } from './materials/seals.ts';
import { silkPluck } from './materials/silk.ts';
import { waterDrop, waterRinse } from './materials/water.ts';
import { dialRest, rests, type ToothTone, tallTooth, teeth, toothTick } from './materials/wood.ts';
import { inRoom } from './room.ts';
import type { Signal } from './signal.ts';

type Maker = (chance: Chance, sampleName: string) => Signal;

/** One maker for each of the things in a table, under the same names. */
function each<Name extends string, Thing>(
  things: Readonly<Record<Name, Thing>>,
  make: (thing: Thing, chance: Chance, sampleName: string) => Signal,
): Record<Name, Maker> {
  const makers = Object.entries<Thing>(things).map(([name, thing]): [string, Maker] => [
    name,
    (chance, sampleName) => make(thing, chance, sampleName),
  ]);
  // `Object.fromEntries` widens the keys to string. The cast holds because the names are carried
  // over from `things` unchanged.
  return Object.fromEntries(makers) as Record<Name, Maker>;
}

/**
 * Keyed by the sample names of `coin_land`. A new name there needs a row here, and one in
 * `mixedPurse` as well if the mixed rendition uses it.
 */
const landings: Record<string, { firstHopMs: number; hops: number }> = {
  a: { firstHopMs: 74, hops: 5 },
  b: { firstHopMs: 58, hops: 6 },
  c: { firstHopMs: 92, hops: 6 },
};

/** The purse of old brass holds one coin of each metal. */
const mixedPurse: Record<string, keyof typeof coins> = {
  a: 'brass',
  b: 'bronze',
  c: 'cupronickel',
};

/**
 * The outer names are catalogue keys, the inner ones rendition ids. Both are typed as plain
 * strings, so the compiler doesn't notice a rendition without a maker; it shows when that sample
 * is rendered. Entries made by `each` grow with their material table.
 */
const makers: Record<string, Record<string, Maker>> = {
  wood_tick: each(teeth, (ring, chance, name) =>
    toothTick(ring, name.split('_')[0] as ToothTone, chance),
  ),
  wood_settle: each(rests, dialRest),
  dial_major: { crown: tallTooth },
  bell_strike: { bowl: bowlStrike, qing: stoneChime },
  paper_rise: each(sheets, paperRise),
  paper_flip: each(sheets, paperFlip),
  paper_shuffle: each(sheets, paperShuffle),
  paper_sink: each(sheets, paperSink),
  ink_wash: {
    basin: (chance, name) => (name.startsWith('drop') ? waterDrop(chance) : waterRinse(chance)),
  },
  paper_settle: each(laid, laidDown),
  coin_toss: each(coins, coinToss),
  coin_rattle: each(coins, coinRattle),
  coin_land: {
    ...each(coins, (coin, chance, name) => coinLanding(coin, landings[name]!, chance)),
    // The name picks both the coin and its path: `b` is the bronze coin with a first hop of 58 ms
    // and 6 hops.
    mixed: (chance, name) => coinLanding(coins[mixedPurse[name]!], landings[name]!, chance),
  },
  seal_press: each(seals, sealPress),
  air_bloom: { rim: bowlRim },
};

/** The older files that stand in where the catalogue has nothing, and the key each one resembles. */
const fallbacks: Record<string, { make: Maker; likeKey: string }> = {
  strike: { make: bowlStrike, likeKey: 'bell_strike' },
  seal: { make: (chance) => sealPress(seals.stone, chance), likeKey: 'seal_press' },
  pluck: { make: silkPluck, likeKey: 'bell_strike' },
  sink: { make: (chance) => paperSink(sheets.card, chance), likeKey: 'paper_sink' },
  rise: { make: (chance) => paperRise(sheets.xuan, chance), likeKey: 'paper_rise' },
  paper: { make: (chance) => paperFlip(sheets.xuan, chance), likeKey: 'paper_flip' },
  tick: { make: (chance) => toothTick(teeth.boxwood, 'normal', chance), likeKey: 'wood_tick' },
};

export interface SampleRecipe {
  /** Under `assets/`. */
  readonly path: string;
  /**
   * The catalogue key, or the word `fallback` for an older file, whose `rendition` then holds the
   * key it resembles.
   */
  readonly key: string;
  readonly rendition: string;
  /**
   * Only carried along: `make` doesn't bring its signal to this level.
   */
  readonly loudnessDb: number;
  readonly make: () => Signal;
}

function recipe(
  path: string,
  key: string,
  rendition: string,
  loudnessDb: number,
  make: (chance: Chance) => Signal,
): SampleRecipe {
  // Each call starts a fresh Chance from the path, so the recipes don't disturb one another's
  // draws and may be made in any order. Renaming a file changes its seed. The room comes last and
  // lengthens the signal by 131 ms.
  return { path, key, rendition, loudnessDb, make: () => inRoom(make(new Chance(path))) };
}

/**
 * Must stand above `sampleRecipes`, which reads it while the module loads.
 */
const loudnessOfKey = new Map(soundCatalogue.map((spec) => [spec.key, spec.referenceLoudnessDb]));

export const sampleRecipes: readonly SampleRecipe[] = [
  ...soundCatalogue.flatMap(({ key, referenceLoudnessDb, renditions }) =>
    renditions.flatMap(({ id, samples }) =>
      samples.map(({ asset, name }) =>
        recipe(asset.replace('assets/', ''), key, id, referenceLoudnessDb, (chance) =>
          makers[key]![id]!(chance, name),
        ),
      ),
    ),
  ),
  ...fallbackAssets.map((path) => {
    // Takes the second piece between slashes and dots: `folder/pluck.ext` gives `pluck`. A deeper
    // folder would shift the pieces and pick the wrong one.
    const { make, likeKey } = fallbacks[path.split(/[/.]/)[1]!]!;
    return recipe(path, 'fallback', likeKey, loudnessOfKey.get(likeKey)!, (chance) =>
      make(chance, ''),
    );
  }),
];
