/**
 * Writes the largest city of each time zone in each country, out of the list of all cities: who
 * only knows a device's clock need not wait for that. Run `make-cities.ts` first.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { gunzipSync } from 'node:zlib';

const folder = join(import.meta.dirname, '../../assets/geo');
const packed = readFileSync(join(folder, 'cities.tsv.gz'));
const [header = '', ...lines] = gunzipSync(packed).toString('utf8').trimEnd().split('\n');

const largest = new Map<string, { readonly line: string; readonly population: number }>();
for (const line of lines) {
  const [, , , zone, country, , people] = line.split('\t');
  const key = `${zone} ${country}`;
  const population = Number(people);
  if (population > (largest.get(key)?.population ?? -1)) largest.set(key, { line, population });
}

const kept = [...largest.values()].map(({ line }) => line);
writeFileSync(join(folder, 'zone-cities.tsv'), [header, ...kept, ''].join('\n'));
process.stdout.write(`${kept.length} cities\n`);
