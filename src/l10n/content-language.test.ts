import { expect, test } from 'vitest';
import { contentDataLanguageCode, placeNameLanguageCode } from './content-language.ts';
import { requestLanguageCode } from './request-language.ts';

test.each([
  ['it', 'it', 'it'],
  ['vi', 'en', 'en'],
  ['zh', 'zh', 'zh'],
  ['zh_Hant', 'zh-Hant', 'zh-Hant'],
  ['zh_Hant_HK', 'zh-Hant-HK', 'zh-Hant-HK'],
  ['ko', 'zh', 'en'],
  ['es', 'zh', 'en'],
  ['pt_BR', 'zh', 'en'],
])('%s reads content in %s and places in %s', (locale, content, places) => {
  expect(contentDataLanguageCode(locale)).toBe(content);
  expect(placeNameLanguageCode(locale)).toBe(places);
});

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
