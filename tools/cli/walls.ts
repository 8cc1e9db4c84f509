/*
 * Writes the overrides of `biomeWalls` as JSON, one to a line.
 */
import { writeFileSync } from 'node:fs';
import { biomeWalls } from '../walls/biome-walls.ts';

const overrides = biomeWalls().overrides.map((override) => JSON.stringify(override));
writeFileSync('biome.walls.json', `{ "overrides": [\n${overrides.join(',\n')}\n] }\n`);
