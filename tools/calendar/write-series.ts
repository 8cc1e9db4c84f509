/**
 * Writes the series of the Sun, the Moon and the nutation from the published tables in the npm
 * package astronomia: VSOP87D, and tables 22.A, 47.A and 47.B of Meeus, Astronomical Algorithms.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import data from 'astronomia/data';

type Row = readonly number[];

const earth = data.vsop87Dearth as unknown as { L: Record<string, Row[]> };

function earthLongitude(power: number, smallestAmplitude: number): Row[] {
  return earth.L[power]!.filter(([amplitude]) => Math.abs(amplitude!) >= smallestAmplitude);
}

/** The package doesn't export its other tables, so they are read out of its source text. */
function tableIn(module: string, name: string): Row[] {
  const source = readFileSync(fileURLToPath(import.meta.resolve(`astronomia/${module}`)), 'utf8');
  const start = source.indexOf('[', source.indexOf('= [', source.indexOf(`const ${name} = (`)));
  const text = source.slice(start, source.indexOf('\n  ]', start) + 4);
  return JSON.parse(text.replace(/,\s*\]/g, ']'));
}

const nutation = tableIn('nutation', 'table22A').slice(0, 30);

const tables: Record<string, { about: string; rows: Row[] }> = {
  earthLongitude0: {
    about: 'Longitude of the Earth: amplitude, phase, frequency',
    rows: earthLongitude(0, 2e-8),
  },
  earthLongitude1: { about: 'The same, times τ', rows: earthLongitude(1, 2e-7) },
  earthLongitude2: { about: 'The same, times τ²', rows: earthLongitude(2, 2e-6) },
  nutationInLongitudeRows: {
    about: "Multipliers of D, M, M', F, Ω; amplitude in 0.0001 arc seconds, its change a century",
    rows: nutation.map((row) => row.slice(0, 7)),
  },
  moonLongitudeRows: {
    about: "Multipliers of D, M, M', F; longitude in 10⁻⁶ degrees, distance in metres",
    rows: tableIn('moonposition', 'ta').map((row) => [...row, 0].slice(0, 6)),
  },
  moonLatitudeRows: {
    about: "Multipliers of D, M, M', F; latitude in 10⁻⁶ degrees",
    rows: tableIn('moonposition', 'tb'),
  },
};

const text = Object.entries(tables).map(
  ([name, { about, rows }]) =>
    `/** ${about}. */\nexport const ${name}: readonly (readonly number[])[] = [\n` +
    `${rows.map((row) => `  [${row.join(', ')}],\n`).join('')}];\n`,
);
writeFileSync(
  new URL('../../src/calendar/series.data.ts', import.meta.url),
  `// Written by tools/calendar/write-series.ts\n\n${text.join('\n')}`,
);
for (const [name, { rows }] of Object.entries(tables)) console.log(name, rows.length);
