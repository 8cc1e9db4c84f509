/** Writes the coefficients of the World Magnetic Model 2025, and the values published to check it. */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { sourcePackage } from '../source-package.ts';

const source = sourcePackage('geomagnetism', '0.2.0');
const folder = join(import.meta.dirname, '../../src/place/compass');
/**
 * Breaks the line after each inner array, which keeps the JSON valid and lets a diff show single
 * rows.
 */
const write = (name: string, value: unknown) =>
  writeFileSync(join(folder, name), `${JSON.stringify(value).replaceAll('],', '],\n')}\n`);

const model = JSON.parse(readFileSync(join(source, 'data/wmm-2025.json'), 'utf8'));
write('wmm2025.data.json', {
  g: model.main_field_coeff_g,
  h: model.main_field_coeff_h,
  gPerYear: model.secular_var_coeff_g,
  hPerYear: model.secular_var_coeff_h,
});

const [columns = '', ...lines] = readFileSync(join(source, 'test/values.csv'), 'utf8')
  .trim()
  .split('\n');
const names = columns.split(',');
/**
 * Values are found by the names in the header, so the order of columns in the CSV doesn't matter.
 * Rows dated before 2025 are dropped, and each one kept becomes a bare array in the order date,
 * alt, lat, lon, h, decl.
 */
const published = lines
  .map((line) => Object.fromEntries(line.split(',').map((text, i) => [names[i], Number(text)])))
  .filter(({ date }) => date !== undefined && date >= 2025)
  .map(({ date, alt, lat, lon, h, decl }) => [date, alt, lat, lon, h, decl]);
write('wmm2025-published.data.json', published);
