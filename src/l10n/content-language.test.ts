/*
 * Checks two choices of language code: the one for names of places and the one sent with requests.
 */
import { expect, test } from 'vitest';
import { placeNameLanguageCode } from './content-language.ts';
import { requestLanguageCode } from './request-language.ts';

// Vietnamese, Korean, Spanish and Portuguese are listed as having no place names, so they ask for
// English.
test.each([
  ['it', 'it'],
  ['vi', 'en'],
  ['zh', 'zh'],
  ['zh_Hant', 'zh-Hant'],
  ['zh_Hant_HK', 'zh-Hant-HK'],
  ['ko', 'en'],
  ['es', 'en'],
  ['pt_BR', 'en'],
])('%s reads names of places in %s', (locale, places) => {
  expect(placeNameLanguageCode(locale)).toBe(places);
});

// A chosen language wins over the locale: "en-GB" with `ko` gives "ko". An unsupported or empty
// locale ends in English.
test.each([
  ['pt_BR', 'system', 'pt-BR'],
  ['de-AT', 'system', 'de'],
  ['zh-Hant-TW', 'system', 'zh-Hant-TW'],
  ['en-GB', 'en', 'en-GB'],
  ['sw', 'system', 'en'],
  ['', 'system', 'en'],
  ['en-GB', 'ko', 'ko'],
] as const)('requests from "%s" with %s chosen ask for %s', (locale, chosen, code) => {
  expect(requestLanguageCode(locale, chosen)).toBe(code);
});
