import type { Observance } from '#calendar/observances.ts';
import type { AppLanguage } from '#l10n/app-language.ts';

const regionsByLanguage: Partial<Record<AppLanguage, Observance['region']>> = {
  ja: 'JP',
  zhHans: 'CN',
  zhHant: 'CN',
};
const regionsByCountry = new Map<string | undefined, Observance['region']>([
  ['JP', 'JP'],
  ['CN', 'CN'],
  ['TW', 'CN'],
  ['HK', 'CN'],
  ['MO', 'CN'],
]);

/** Whose festivals people keep: those of the language they read, else of the country they are in. */
export const observanceRegionFor = (
  language: AppLanguage,
  country: string | undefined,
): Observance['region'] | undefined => regionsByLanguage[language] ?? regionsByCountry.get(country);
