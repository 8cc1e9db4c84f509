import type { Text } from '#l10n/text.ts';
import {
  languageOfText,
  localizedNayinName,
  localizedNineStarLabel,
  stemBranchLabel,
  yearAnimalName,
} from '#l10n/words/calendar-names.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { NatalStore } from '#store/birth/natal-store.ts';
import { natalStarNameOf } from '../card/drawing/casting-mark.ts';

/** The user's birth in a line: year, animal, star and nayin. */
export function natalSummaryLine(text: Text, { chart }: NatalStore): string | undefined {
  if (!chart) return undefined;
  const { stem, branch } = chart.yearPillar;
  return text('cardNatalYearLine', {
    year: stemBranchLabel(languageOfText(text), stem, branch),
    animal: yearAnimalName(text, chart.zodiac),
    third: localizedNineStarLabel(text, chart.nineStarName),
    fourth: localizedNayinName(text, chart.nayin),
  });
}

/** The birth that a sign was drawn with; only its star once the user has entered another one. */
export function natalLineOfSign(
  text: Text,
  sign: Pick<SignResult, 'input'>,
  natal: NatalStore,
): string | undefined {
  const star = natalStarNameOf(sign);
  if (star === undefined) return undefined;
  const { seedId, natalToken } = sign.input;
  const isSameBirth = seedId && natalToken && natal.natalTokenOf(seedId) === natalToken;
  const summary = isSameBirth ? natalSummaryLine(text, natal) : undefined;
  return summary ?? localizedNineStarLabel(text, star);
}
