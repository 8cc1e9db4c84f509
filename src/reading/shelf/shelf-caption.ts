import type { Text } from '#l10n/text.ts';
import { pillarName } from '#l10n/words/calendar-names.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { lunarYearPair } from '#signs/words/sign-texts.ts';
import { isFiltering } from './find/shelf-filter.ts';
import type { ShelfResult } from './find/shelf-result.ts';

interface ShelfContents {
  readonly signs: readonly SignResult[];
  readonly shown: ShelfResult;
}

/** How many signs there are, beside the shelf's title. */
export function shelfCaption(text: Text, { signs, shown }: ShelfContents): string {
  const [latest] = signs;
  if (!latest) return text('noCardsYet');
  const total = signs.length;
  if (isFiltering(shown.filter))
    return text('shelfShownOfTotal', { shown: shown.shownCount, total });
  const yearName = pillarName(text, lunarYearPair(latest));
  return text('shelfLabelledCount', { label: text('yearOfName', { yearName }), count: total });
}
