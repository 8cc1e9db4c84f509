/*
 * Follows a locale's tag from outside through the app: to a language, to the locale spoken on a
 * device, to the fallback tags and to the name of a set of texts. The tables pin down the cases
 * where Chinese scripts, regions and old language codes pull in different directions.
 */
import { expect, test } from 'vitest';
import { appLanguageForLocale } from './app-language.ts';
import {
  isHongKongOrMacau,
  localeFallbackTags,
  localeForAppLanguage,
  localeNameOf,
  resolveAppLocale,
} from './app-locale.ts';

// A script outranks the region: zh-Hans-HK is simplified. The old code "in" is Indonesian, which
// the app speaks, but "iw" is Hebrew, which it doesn't.
test.each([
  ['en-GB', 'en'],
  ['in', 'id'],
  ['iw', 'zhHans'],
  ['pt-PT', 'ptBR'],
  ['zh', 'zhHans'],
  ['zh-SG', 'zhHans'],
  ['zh-TW', 'zhHant'],
  ['zh_HK', 'zhHant'],
  ['zh-Hans-HK', 'zhHans'],
  ['zh-Hant-CN', 'zhHant'],
  ['yue', 'zhHant'],
  ['yue-CN', 'zhHans'],
  ['yue-Hant-CN', 'zhHant'],
  ['yue-Hans-HK', 'zhHans'],
  ['C', 'zhHans'],
  ['', 'zhHans'],
])('the app language for "%s" is %s', (tag, language) => {
  expect(appLanguageForLocale(tag)).toBe(language);
});

// Under `system` an unsupported language is passed over, so he-IL before ja-JP gives ja. For
// `zhHant` the device still chooses between Hong Kong and Taiwan.
test.each([
  ['system', ['he-IL', 'ja-JP'], 'ja'],
  ['system', ['he-IL'], 'en'],
  ['system', [], 'en'],
  ['system', ['zh-Hant-HK'], 'zh-Hant-HK'],
  ['system', ['zh-TW'], 'zh-Hant-TW'],
  ['system', ['zh-CN', 'en'], 'zh-Hans'],
  ['zhHant', ['en-US'], 'zh-Hant-TW'],
  ['zhHant', ['yue'], 'zh-Hant-HK'],
  ['zhHant', ['zh-Hant-MO'], 'zh-Hant-HK'],
  ['de', ['zh-TW'], 'de'],
] as const)('%s on a device with %j speaks %s', (language, deviceTags, tag) => {
  expect(localeForAppLanguage(language, deviceTags)).toBe(tag);
});

test('the Chinese locale decides on Hong Kong, and without one the first', () => {
  expect(isHongKongOrMacau([])).toBe(false);
  expect(isHongKongOrMacau(['en-HK'])).toBe(true);
  expect(isHongKongOrMacau(['en-HK', 'zh-TW'])).toBe(false);
});

// Duplicates and empty tags drop out, which leaves "EN" with a single entry.
test.each([
  ['zh_hant_tw', ['zh-Hant-TW', 'zh', 'en']],
  ['pt-br', ['pt-BR', 'pt', 'en']],
  ['EN', ['en']],
  ['', ['en']],
])('for "%s" the tags %j are tried', (tag, tags) => {
  expect(localeFallbackTags(tag)).toEqual(tags);
});

// Each row takes two steps, from the outside tag to the app's tag and from there to the texts. "C"
// ends at English here, though `appLanguageForLocale` alone gives `zhHans` for it.
test.each([
  ['iw-IL', 'en', 'en'],
  ['in-ID', 'id', 'id'],
  ['pt-PT', 'pt-BR', 'pt_BR'],
  ['yue-HK', 'zh-Hant-HK', 'zh_Hant_HK'],
  ['zh-TW', 'zh-Hant-TW', 'zh_Hant'],
  ['zh_Hant_HK', 'zh-Hant-HK', 'zh_Hant_HK'],
  ['zh-CN', 'zh-Hans', 'zh'],
  ['fr-CA', 'fr', 'fr'],
  ['C', 'en', 'en'],
])('"%s" is served by %s with the texts of %s', (outside, tag, name) => {
  expect(resolveAppLocale(outside)).toBe(tag);
  expect(localeNameOf(tag)).toBe(name);
});
