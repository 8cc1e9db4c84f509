import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import { localizedNineStarLabel, yearAnimalName } from '#l10n/words/calendar-names.ts';
import type { NatalChart } from '#store/birth/natal-chart.ts';

/** What stands for the user: the seal they carved, else the star of their birth. */
export type MeAvatarInfo =
  | { readonly kind: 'nameSeal'; readonly sealName: string }
  | { readonly kind: 'nineStar'; readonly star: number }
  | { readonly kind: 'empty' };

export function meAvatarFor(
  chart: Pick<NatalChart, 'nineStar'> | undefined,
  sealName: string | undefined,
): MeAvatarInfo {
  if (sealName !== undefined) return { kind: 'nameSeal', sealName };
  return chart ? { kind: 'nineStar', star: chart.nineStar } : { kind: 'empty' };
}

/** "1 White Water · Year of the Horse" */
export const natalLabelOf = (text: Text, chart: NatalChart): string =>
  joinTexts(text, [
    localizedNineStarLabel(text, chart.nineStarName),
    text('zodiacYearOf', { animal: yearAnimalName(text, chart.zodiac) }),
  ]);
