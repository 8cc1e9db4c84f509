/*
 * Compares biome.walls.json, read from the working directory, with what biomeWalls() builds now.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { biomeWalls } from './biome-walls.ts';

test('the linter holds the walls that rooms.ts draws (npm run walls writes them)', () => {
  expect(JSON.parse(readFileSync('biome.walls.json', 'utf8'))).toEqual(biomeWalls());
});
