import type { FixedMessageKey, Text } from '#l10n/text.ts';

// biome-ignore format: a season a line
const taglines: readonly FixedMessageKey[] = [
  'termTaglineSpringBegins', 'termTaglineRainWater', 'termTaglineInsectsAwaken', 'termTaglineSpringEquinox', 'termTaglineClearAndBright', 'termTaglineGrainRain',
  'termTaglineSummerBegins', 'termTaglineGrainBuds', 'termTaglineGrainInEar', 'termTaglineSummerSolstice', 'termTaglineSlightHeat', 'termTaglineGreatHeat',
  'termTaglineAutumnBegins', 'termTaglineEndOfHeat', 'termTaglineWhiteDew', 'termTaglineAutumnEquinox', 'termTaglineColdDew', 'termTaglineFrostDescends',
  'termTaglineWinterBegins', 'termTaglineSlightSnow', 'termTaglineGreatSnow', 'termTaglineWinterSolstice', 'termTaglineSlightCold', 'termTaglineGreatCold',
];

/** What a term is like, in a few words. */
export const termTagline = (text: Text, term: number): string => text(taglines[term]!);
