import type { ClassicBook, ClassicGroup } from '#backend/classics/classics-texts.ts';
import { groupBy } from '#base/group-by.ts';
import type { FixedMessageKey } from '#l10n/text.ts';

export const groupTitles: Readonly<Record<ClassicGroup, FixedMessageKey | undefined>> = {
  jing: 'classicsCanon',
  jieqi: 'libraryFilterSolarTerms',
  benming: 'natalTitle',
  qishu: 'libraryFilterInstruments',
  zhanfa: 'libraryFilterMethods',
  other: undefined,
};

interface BookGroup {
  readonly title: FixedMessageKey | undefined;
  readonly books: readonly ClassicBook[];
}

/** Books of a kind stand together; the kinds in the order in which they first occur. */
export const booksByGroup = (books: readonly ClassicBook[]): readonly BookGroup[] =>
  [...groupBy(books, ({ group }) => group)].map(([group, ofGroup]) => ({
    title: groupTitles[group],
    books: ofGroup,
  }));
