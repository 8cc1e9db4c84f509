import type { Text } from '#l10n/text.ts';
import { nineStarEntry } from '#l10n/words/natal-terms.ts';
import type { NatalChart } from '#store/birth/natal-chart.ts';

/** What stands behind the star and the branch of a birth year. */
export function natalAboutText(text: Text, { nineStar }: NatalChart): string {
  return text(nineStarEntry(nineStar).explanation);
}
