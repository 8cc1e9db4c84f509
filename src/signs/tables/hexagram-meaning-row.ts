/**
 * Gives a hexagram's three texts by position, so order matters.
 */
export type HexagramMeaningRow = readonly [displayName: string, image: string, gloss: string];
