import type { LegalFacts } from './read-legal-text.ts';

interface FactsOfApp {
  /** Who makes the app, where its backend says so. */
  readonly operator?: string | undefined;
  readonly hasFeedback?: boolean;
  readonly hasReports?: boolean;
  /** Whether it loads texts that it didn't bring along. */
  readonly loadsTexts?: boolean;
  readonly hasCrashReports?: boolean;
}

const onlyIf = (holds: boolean | undefined): string | undefined => (holds ? '' : undefined);

/** What the texts say of the app and its maker, in their language. */
export function legalFactsIn(
  language: string,
  { operator, hasFeedback, hasReports, loadsTexts, hasCrashReports }: FactsOfApp = {},
  { name, contact, country, answerProviders, keptMonths } = __MAKER__,
): LegalFacts {
  const countries = new Intl.DisplayNames([language], { type: 'region' });
  const months = new Intl.NumberFormat(language, {
    style: 'unit',
    unit: 'month',
    unitDisplay: 'long',
  });
  return {
    maker: operator || name,
    contact,
    country: country && countries.of(country),
    answerProviders,
    keptFor: keptMonths === undefined ? undefined : months.format(keptMonths),
    feedback: onlyIf(hasFeedback),
    onlyFeedback: onlyIf(hasFeedback && !contact),
    reports: onlyIf(hasReports),
    texts: onlyIf(loadsTexts),
    noTexts: onlyIf(!loadsTexts),
    crashReports: onlyIf(hasCrashReports),
  };
}
