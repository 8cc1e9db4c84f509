import type { LegalInfo } from '#backend/manifest/legal-info.ts';
import type { LegalFacts } from './read-legal-text.ts';

/** What the texts say of the app's maker, in their language. */
export function legalFactsIn(language: string, { operator }: LegalInfo = {}): LegalFacts {
  const { name, contact, country, answerProviders } = __MAKER__;
  const countries = new Intl.DisplayNames([language], { type: 'region' });
  return {
    maker: operator ?? name,
    contact,
    country: country && countries.of(country),
    answerProviders,
  };
}
