/** Writes the names of the countries, after Unicode's CLDR. Run `make-cities.ts` first. */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { gunzipSync } from 'node:zlib';
import { sourcePackage } from '../source-package.ts';

const root = join(import.meta.dirname, '../..');
const cldr = sourcePackage('cldr-localenames-full', '48.2.0');

/**
 * Loads a language's table once and returns a lookup into it; a code that the table lacks gives an
 * empty string.
 */
function namesIn(language: string): (code: string) => string {
  const file = join(cldr, `main/${language}/territories.json`);
  const names: Record<string, string> = JSON.parse(readFileSync(file, 'utf8')).main[language]
    .localeDisplayNames.territories;
  // Hong Kong and Macao prefer CLDR's short form, without the words for their administrative
  // status.
  return (code) =>
    (['HK', 'MO'].includes(code) ? names[`${code}-alt-short`] : undefined) ?? names[code] ?? '';
}

const english = namesIn('en');
const indonesian = namesIn('id');
const others = ['zh', 'ja', 'zh-Hant', 'zh-Hant-HK'].map(namesIn);

/** Spelled as GeoNames does: the Italian names are looked up by these. */
const englishNames: Readonly<Record<string, string>> = {
  AX: 'Aland Islands',
  BL: 'Saint Barthelemy',
  BQ: 'Bonaire, Saint Eustatius and Saba',
  CC: 'Cocos Islands',
  CD: 'Democratic Republic of the Congo',
  CG: 'Republic of the Congo',
  CI: 'Ivory Coast',
  CV: 'Cabo Verde',
  CW: 'Curacao',
  GS: 'South Georgia and the South Sandwich Islands',
  MM: 'Myanmar',
  PN: 'Pitcairn',
  PS: 'Palestinian Territory',
  RE: 'Reunion',
  ST: 'Sao Tome and Principe',
  TL: 'Timor Leste',
  TR: 'Turkey',
  VA: 'Vatican',
  VC: 'Saint Vincent and the Grenadines',
};

/**
 * A name from the list above is taken as it stands. Others are respelled: "St. Kitts & Nevis"
 * becomes "Saint Kitts and Nevis".
 */
const englishName = (code: string) =>
  englishNames[code] ??
  english(code)
    .replace(/^St\. /, 'Saint ')
    .replace(' & ', ' and ');

const indonesianNames: Readonly<Record<string, string>> = {
  AN: 'Antillen Belanda',
  CI: 'Pantai Gading',
  CS: 'Serbia dan Montenegro',
  GS: 'Georgia Selatan dan Kepulauan Sandwich Selatan',
};

/**
 * The bracket goes only where it ends the name: "Kep. Cocos (Keeling)" becomes "Kepulauan Cocos".
 */
const indonesianName = (code: string) =>
  indonesianNames[code] ??
  indonesian(code)
    .replace('Kep. ', 'Kepulauan ')
    .replace(' & ', ' dan ')
    .replace(/ \(.*\)$/, '');

const cities = gunzipSync(readFileSync(join(root, 'assets/geo/cities.tsv.gz'))).toString();
/**
 * The slice drops the header and the empty piece after the last line break; column 4 is the
 * country.
 */
const codes = [
  ...new Set(
    cities
      .split('\n')
      .slice(1, -1)
      .map((line) => line.split('\t')[4] ?? ''),
  ),
]
  .filter((code) => code !== '')
  .sort();

const lines = codes.map((code) =>
  [code, englishName(code), ...others.map((nameOf) => nameOf(code))].join('\t'),
);
// make-cities.ts reads this file in turn: it matches regions against the second column, and CLDR's
// city names against all of them, so the column order matters.
writeFileSync(join(root, 'assets/geo/countries.tsv'), `${lines.join('\n')}\n`);

/**
 * AN and CS are added whether or not a town has them; a code listed twice would still give one
 * entry in the object.
 */
const inIndonesian = [...codes, 'AN', 'CS'].sort().map((code) => [code, indonesianName(code)]);
writeFileSync(
  join(root, 'src/place/picker/indonesian-country-names.data.json'),
  `${JSON.stringify(Object.fromEntries(inIndonesian), null, 1)}\n`,
);
process.stdout.write(`${codes.length} countries\n`);
