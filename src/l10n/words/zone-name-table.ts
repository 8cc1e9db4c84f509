/*
 * Joins the Simplified and Traditional Chinese zone names with a few hand-written exceptions into
 * one table with an entry per zone. The ids of the Simplified list decide which zones exist and in
 * what order; the other sources only add to them. An exception under an id missing from that list
 * therefore has no effect. Lookups elsewhere turn an id into its canonical form first, so the ids
 * here must be canonical too.
 */
import { zhHantZoneNames, zhZoneNames } from './zone-names.data.ts';

/** A well-known time zone with the names it is searched by. */
export interface ZoneNameEntry {
  readonly id: string;
  readonly simplified: string;
  readonly traditional: string;
  readonly hongKong: string;
  readonly english: string;
  readonly aliases: readonly string[];
}

/** Where Hong Kong says something else than Taiwan. */
const hongKongNames: Readonly<Record<string, string>> = {
  'Asia/Taipei': '台北',
  'Asia/Dubai': '迪拜',
  'Europe/Istanbul': '伊斯坦布爾',
  'Australia/Perth': '珀斯',
  'Australia/Brisbane': '布里斯班',
  'Australia/Sydney': '悉尼',
};

/**
 * Needed where the id can't yield the usual spelling: America/St_Johns would otherwise become "St
 * Johns", without its point and apostrophe.
 */
const englishNames: Readonly<Record<string, string>> = {
  'Asia/Ho_Chi_Minh': 'Ho Chi Minh City',
  'America/St_Johns': "St. John's",
  'America/Sao_Paulo': 'São Paulo',
};

/**
 * Other words that lead to a zone: countries, further cities, older spellings. Variants are listed
 * one by one in both scripts, and "Sao Paulo" stands here because the English name has the tilde.
 */
const aliases: Readonly<Record<string, readonly string[]>> = {
  UTC: ['GMT', '格林尼治'],
  'Asia/Tokyo': ['日本', 'Japan', '大阪', 'Osaka'],
  'Asia/Shanghai': ['北京', 'Beijing', '中国', '中國', 'China', '广州', '廣州', '深圳'],
  'Asia/Seoul': ['韩国', '韓國', 'Korea'],
  'Asia/Vladivostok': ['海参崴', '海參崴'],
  'Asia/Kuala_Lumpur': ['马来西亚', '馬來西亞', 'Malaysia'],
  'Asia/Manila': ['菲律宾', '菲律賓', 'Philippines'],
  'Asia/Bangkok': ['泰国', '泰國', 'Thailand'],
  'Asia/Ho_Chi_Minh': ['越南', 'Vietnam', '河内', '河內', 'Hanoi'],
  'Asia/Jakarta': ['印度尼西亚', '印度尼西亞', 'Indonesia'],
  'Asia/Makassar': ['巴厘岛', '巴厘島', 'Bali'],
  'Asia/Yangon': ['缅甸', '緬甸', 'Myanmar'],
  'Asia/Kathmandu': ['尼泊尔', '尼泊爾', 'Nepal'],
  'Asia/Kolkata': ['印度', 'India', '新德里', 'New Delhi', '孟买', '孟買', 'Mumbai'],
  'Asia/Dubai': ['阿联酋', '阿聯酋'],
  'Europe/London': ['英国', '英國'],
  'Europe/Paris': ['法国', '法國'],
  'Europe/Berlin': ['德国', '德國'],
  'Europe/Rome': ['米兰', '米蘭', 'Milan', '意大利', '義大利'],
  'Europe/Kyiv': ['Kiev'],
  'Africa/Nairobi': ['肯尼亚', '肯亞', '肯尼亞'],
  'America/New_York': ['华盛顿', '華盛頓', 'Washington', '波士顿', '波士頓', 'Boston'],
  'America/Los_Angeles': [
    '旧金山',
    '舊金山',
    '三藩市',
    'San Francisco',
    '西雅图',
    '西雅圖',
    'Seattle',
  ],
  'America/Sao_Paulo': ['Sao Paulo', '巴西', 'Brazil'],
  'Australia/Sydney': ['堪培拉', '坎培拉', 'Canberra'],
  'Pacific/Auckland': ['新西兰', '紐西蘭', '新西蘭', 'New Zealand'],
  'Pacific/Honolulu': ['夏威夷', 'Hawaii'],
};

/** "America/Argentina/Cordoba" is Cordoba. */
export const placeInZoneId = (id: string): string => id.split('/').at(-1)!.replaceAll('_', ' ');

/**
 * Hong Kong falls back to the Traditional name, English to the place in the id, and aliases to an
 * empty list.
 */
export const zoneNameTable: readonly ZoneNameEntry[] = Object.entries(zhZoneNames).map(
  ([id, simplified]) => {
    // The cast only satisfies the compiler: both name lists must have the same ids, or the
    // Traditional name would be undefined at run time.
    const traditional = zhHantZoneNames[id as keyof typeof zhHantZoneNames];
    return {
      id,
      simplified,
      traditional,
      hongKong: hongKongNames[id] ?? traditional,
      english: englishNames[id] ?? placeInZoneId(id),
      aliases: aliases[id] ?? [],
    };
  },
);

/** Beside these, Indonesian says places as English does. */
export const indonesianZoneNames: Readonly<Record<string, string>> = {
  'Asia/Damascus': 'Damaskus',
  'Asia/Macau': 'Makau',
  'Asia/Singapore': 'Singapura',
  'Asia/Ho_Chi_Minh': 'Kota Ho Chi Minh',
  'Asia/Tehran': 'Teheran',
  'Asia/Jerusalem': 'Yerusalem',
  'Europe/Lisbon': 'Lisabon',
  'Europe/Rome': 'Roma',
  'Europe/Brussels': 'Brussel',
  'Europe/Vienna': 'Wina',
  'Europe/Prague': 'Praha',
  'Europe/Warsaw': 'Warsawa',
  'Europe/Copenhagen': 'Kopenhagen',
  'Europe/Athens': 'Athena',
  'Europe/Moscow': 'Moskwa',
  'Africa/Cairo': 'Kairo',
  'America/Mexico_City': 'Kota Meksiko',
};
