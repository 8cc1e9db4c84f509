import { pageAnchors, type VColumn, type VPage } from './layout-chapter.ts';
import { pageSizeOf, type VerticalMetrics } from './vertical-metrics.ts';

/** What a page has of one paragraph. */
export interface PagePart {
  readonly anchor: string;
  readonly left: number;
  readonly width: number;
  /** The paragraph begins here, and not on the page before. */
  readonly isBeginning: boolean;
  /** As much as stands on this page, for who listens. */
  readonly words: string;
}

const wordsOf = (columns: readonly VColumn[]): string =>
  columns
    .flatMap(({ cells }) => cells)
    .map(({ kind, text }) => (kind === 'mark' ? '' : text))
    .join('');

export function pageParts(page: VPage, metrics: VerticalMetrics): readonly PagePart[] {
  return pageAnchors(page).map((anchor) => {
    const first = page.findIndex((column) => column.anchor === anchor);
    const columns = page.filter((column) => column.anchor === anchor);
    const right = pageSizeOf(metrics).width - first * metrics.columnWidth;
    const left = Math.max(0, Math.floor(right - columns.length * metrics.columnWidth));
    const isTranslated = (column: VColumn) => column.role === 'translation';
    return {
      anchor,
      left,
      width: Math.ceil(right) - left,
      isBeginning: columns.some(({ opensParagraph }) => opensParagraph),
      words: [
        wordsOf(columns.filter((column) => !isTranslated(column))),
        wordsOf(columns.filter(isTranslated)),
      ].join(' '),
    };
  });
}

/** Each note once, however many columns it takes. */
export const pageNotes = (page: VPage): readonly string[] => [
  ...new Set(page.flatMap(({ noteText }) => (noteText === undefined ? [] : [noteText]))),
];

/** The characters of a page, for which faces have to be there. */
export const pageLetters = (page: VPage): string => [...new Set(wordsOf(page))].join('');
