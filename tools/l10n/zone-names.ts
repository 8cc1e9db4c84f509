/**
 * Writes the names of the time zones' places from the Unicode CLDR (package `cldr-dates-full`).
 * Run it with `npx tsx tools/l10n/zone-names.ts`.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { sourcePackage } from '../source-package.ts';

/**
 * Split at any white space, so line breaks part the ids as blanks do. Their order here is the
 * order of the keys in each written table. An id added here needs a name in each language, from
 * CLDR or from `ownNames`, or the run stops; Vietnamese and Turkish may go without.
 */
const ids =
  `UTC Asia/Tokyo Asia/Shanghai Asia/Hong_Kong Asia/Macau Asia/Taipei Asia/Urumqi Asia/Seoul
Asia/Pyongyang Asia/Ulaanbaatar Asia/Vladivostok Asia/Singapore Asia/Kuala_Lumpur Asia/Manila
Asia/Bangkok Asia/Ho_Chi_Minh Asia/Phnom_Penh Asia/Jakarta Asia/Makassar Asia/Yangon Asia/Dhaka
Asia/Kathmandu Asia/Kolkata Asia/Colombo Asia/Karachi Asia/Tashkent Asia/Almaty Asia/Dubai
Asia/Tehran Asia/Riyadh Asia/Jerusalem Europe/London Europe/Dublin Europe/Lisbon Europe/Paris
Europe/Berlin Europe/Madrid Europe/Rome Europe/Amsterdam Europe/Brussels Europe/Zurich
Europe/Vienna Europe/Prague Europe/Warsaw Europe/Stockholm Europe/Oslo Europe/Copenhagen
Europe/Helsinki Europe/Athens Europe/Kyiv Europe/Istanbul Europe/Moscow Africa/Cairo
Africa/Casablanca Africa/Lagos Africa/Nairobi Africa/Johannesburg America/St_Johns America/Halifax
America/New_York America/Toronto America/Chicago America/Mexico_City America/Denver America/Phoenix
America/Los_Angeles America/Vancouver America/Anchorage America/Bogota America/Lima
America/Santiago America/Sao_Paulo America/Argentina/Buenos_Aires Australia/Perth Australia/Darwin
Australia/Adelaide Australia/Brisbane Australia/Sydney Australia/Melbourne Pacific/Guam
Pacific/Auckland Pacific/Fiji Pacific/Honolulu`.split(/\s+/);

/** CLDR still files these under the ids of their youth. */
const olderIds: Readonly<Record<string, string>> = {
  'Asia/Ho_Chi_Minh': 'Asia/Saigon',
  'Asia/Yangon': 'Asia/Rangoon',
  'Asia/Kathmandu': 'Asia/Katmandu',
  'Asia/Kolkata': 'Asia/Calcutta',
  'Europe/Kyiv': 'Europe/Kiev',
  'America/Argentina/Buenos_Aires': 'America/Buenos_Aires',
};

/** Names that the app has always used, before those of CLDR. */
const ownNames: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  zh: {
    UTC: '协调世界时',
    'Asia/Dubai': '迪拜',
    'Europe/Istanbul': '伊斯坦布尔',
    'Asia/Ho_Chi_Minh': '胡志明市',
    'America/St_Johns': '圣约翰斯',
    'America/Sao_Paulo': '圣保罗',
  },
  'zh-Hant': {
    UTC: '協調世界時',
    'Asia/Taipei': '臺北',
    'Asia/Dubai': '杜拜',
    'Europe/Istanbul': '伊斯坦堡',
    'Australia/Perth': '伯斯',
    'Australia/Brisbane': '布里斯本',
    'Australia/Sydney': '雪梨',
    'Asia/Ho_Chi_Minh': '胡志明市',
    'America/St_Johns': '聖約翰斯',
    'America/Sao_Paulo': '聖保羅',
  },
  ja: {
    UTC: '協定世界時',
    'Asia/Macau': 'マカオ',
    'Europe/Kyiv': 'キーウ',
    'America/St_Johns': 'セントジョンズ',
  },
  ar: {
    UTC: 'التوقيت العالمي المنسق',
    'Asia/Shanghai': 'شنغهاي',
    'Asia/Bangkok': 'بانكوك',
    'Europe/London': 'لندن',
    'America/New_York': 'نيويورك',
    'Asia/Riyadh': 'الرياض',
    'Asia/Ho_Chi_Minh': 'هو تشي منه',
    'Australia/Perth': 'بيرث',
    'Australia/Brisbane': 'بريزبن',
    'Australia/Darwin': 'داروين',
    'Africa/Casablanca': 'الدار البيضاء',
  },
  hi: {
    UTC: 'समन्वित विश्व समय',
    'Asia/Shanghai': 'शंघाई',
    'Asia/Bangkok': 'बैंकॉक',
    'Europe/London': 'लंदन',
    'America/New_York': 'न्यूयॉर्क',
  },
  th: {
    UTC: 'UTC',
    'Asia/Shanghai': 'เซี่ยงไฮ้',
    'Asia/Bangkok': 'กรุงเทพฯ',
    'Europe/London': 'ลอนดอน',
    'America/New_York': 'นิวยอร์ก',
  },
  ru: { UTC: 'UTC' },
  ko: {
    UTC: 'UTC',
    'Asia/Ho_Chi_Minh': '호찌민',
    'Asia/Yangon': '양곤',
    'Europe/Vienna': '빈',
    'Europe/Kyiv': '키이우',
    'America/Mexico_City': '멕시코시티',
    'America/Vancouver': '밴쿠버',
    'America/Argentina/Buenos_Aires': '부에노스아이레스',
  },
  vi: {
    UTC: 'UTC',
    'Asia/Ho_Chi_Minh': 'TP. Hồ Chí Minh',
    'Asia/Yangon': 'Yangon',
    'Europe/Kyiv': 'Kyiv',
    'Europe/Moscow': 'Moskva',
    'America/Mexico_City': 'Thành phố Mexico',
  },
  tr: { UTC: 'UTC', 'Asia/Ho_Chi_Minh': 'Ho Chi Minh', 'America/Mexico_City': 'Meksiko' },
};

/**
 * Used below as the folder of the unpacked package. The version is fixed, so that a second run
 * reads the same names; after raising it, compare the written tables, as spellings may have moved.
 */
const source = sourcePackage('cldr-dates-full', '48.2.0');

/**
 * CLDR nests zones by the parts of their ids, to a depth that differs from zone to zone, and ends
 * in strings. Hence a type that contains itself.
 */
type Names = { readonly [part: string]: Names | string };

/** Names that are the English ones are left out in some languages. */
const inLatinLetters = new Set(['vi', 'tr']);

/**
 * Gives one language's names, keyed by the app's ids even where CLDR was asked for an older one. A
 * name of our own wins over the example city of CLDR.
 */
function namesIn(locale: string): Record<string, string | undefined> {
  const file = join(source, 'main', locale, 'timeZoneNames.json');
  const zones = JSON.parse(readFileSync(file, 'utf8')).main[locale].dates.timeZoneNames.zone;
  return Object.fromEntries(
    ids.map((id) => {
      const parts = (olderIds[id] ?? id).split('/');
      // Goes down one level for each part: `Asia/Kolkata` is looked up as `Asia/Calcutta`, so
      // first `Asia`, then `Calcutta`, whose `exemplarCity` is the name. A part that is missing
      // gives undefined instead of an error, so that the lines below can decide what it means.
      const entry = parts.reduce<Names | undefined>((at, part) => at?.[part] as Names, zones);
      const name = ownNames[locale]?.[id] ?? entry?.exemplarCity;
      if (typeof name === 'string') return [id, name];
      // The key stays with an undefined value, which JSON.stringify drops, so the written table
      // simply lacks this id. Whoever reads the table must expect that for these two languages.
      if (inLatinLetters.has(locale)) return [id, undefined];
      // The tables are complete before anything is written, so a missing name leaves the earlier
      // file as it was.
      throw new Error(`${locale} has no name for ${id}`);
    }),
  );
}

/**
 * A hyphen cannot stand in a variable's name: `zh-Hant` becomes `zhHantZoneNames`. Just the first
 * hyphen is taken out, which is enough for these tags; one with two would give broken code.
 */
const tables = ['zh', 'zh-Hant', 'ja', 'ar', 'hi', 'th', 'ru', 'ko', 'vi', 'tr'].map((tag) => {
  const name = tag.replace('-', '');
  return `export const ${name}ZoneNames = ${JSON.stringify(namesIn(tag), null, 2)};\n`;
});

// Replaces the whole file, so changes made there by hand are lost with the next run; they belong
// in `ownNames`. The path starts from this script, not from the folder it is run in.
writeFileSync(
  join(import.meta.dirname, '../../src/l10n/words/zone-names.data.ts'),
  `// Written by tools/l10n/zone-names.ts from the Unicode CLDR.\n\n${tables.join('\n')}`,
);
