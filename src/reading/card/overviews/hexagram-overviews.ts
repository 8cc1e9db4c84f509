import type { ContentLanguage } from '#l10n/content-language.ts';
import type { HexagramEntry } from '#signs/tables/hexagrams.ts';
import { englishOverviews } from './overviews.en.data.ts';
import { simplifiedOverviews } from './overviews.zh.data.ts';
import { traditionalOverviews } from './overviews.zh-hant.data.ts';

const tables: Partial<Record<ContentLanguage, readonly string[]>> = {
  zh: simplifiedOverviews,
  zhHant: traditionalOverviews,
};

/** A hexagram in a paragraph; languages without texts of their own read the English ones. */
export function hexagramOverviewText(
  language: ContentLanguage,
  { number }: Pick<HexagramEntry, 'number'>,
): string {
  return (tables[language] ?? englishOverviews)[number - 1] ?? '';
}
