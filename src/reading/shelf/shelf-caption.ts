/*
 * Chooses the line beside the shelf's title. The cases are tried in order: an empty shelf, a
 * filter that is on, a shelf of examples alone, and else the year's name with the count.
 */
import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import { pillarName } from '#l10n/words/calendar-names.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { lunarYearPair } from '#signs/words/sign-texts.ts';
import type { KeptReadings } from '#store/readings/kept-readings.ts';
import { isFiltering } from './find/shelf-filter.ts';
import type { ShelfResult } from './find/shelf-result.ts';

interface ShelfContents {
  readonly readings: KeptReadings;
  readonly signs: readonly SignResult[];
  readonly shown: ShelfResult;
}

/** How many signs there are, or that nobody cast them, beside the shelf's title. */
export function shelfCaption(text: Text, { readings, signs, shown }: ShelfContents): string {
  // The first sign of the list gives the year its name, so the caption depends on the order of the
  // signs.
  const [latest] = signs;
  if (!latest) return text('noCardsYet');
  const total = signs.length;
  if (isFiltering(shown.filter))
    return text('shelfShownOfTotal', { shown: shown.shownCount, total });
  const label = text('yearOfName', { yearName: pillarName(text, lunarYearPair(latest)) });
  // One sign that isn't an example is enough to bring back the count.
  if (signs.every(({ id }) => readings.isExampleSign(id)))
    return joinTexts(text, [label, text('sampleBadge')]);
  return text('shelfLabelledCount', { label, count: total });
}
