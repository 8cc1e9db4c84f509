import { groupBy } from '#base/group-by.ts';
import type { Text } from '#l10n/text.ts';
import { lunarMonthWord } from '#l10n/words/lunar-dates.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';

export interface MonthOfEntries<Entry> {
  readonly name: string;
  readonly entries: readonly Entry[];
}

/** By the lunar month of their signs; the same month of several years is one. */
export const byLunarMonth = <Entry extends { readonly sign: SignResult }>(
  text: Text,
  entries: readonly Entry[],
): readonly MonthOfEntries<Entry>[] =>
  Array.from(
    groupBy(entries, ({ sign }) => lunarMonthWord(text, sign.calendar.lunarDate)),
    ([name, ofMonth]) => ({ name, entries: ofMonth }),
  );
