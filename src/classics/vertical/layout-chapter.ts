import { breakColumns } from '#ui/text/vertical/break-columns.ts';
import { type VAccent, type VCell, verticalCells } from '#ui/text/vertical/vertical-cells.ts';
import { roleCapacity, roleStyle, type VerticalMetrics, type VRole } from './vertical-metrics.ts';

export interface VColumn {
  readonly role: VRole;
  readonly cells: readonly VCell[];
  /** Of the paragraph to which it belongs. */
  readonly anchor?: string | undefined;
  /** The first of a paragraph's own columns. */
  readonly opensParagraph: boolean;
  /** Said in full where the column has only a sign for it. */
  readonly noteText?: string | undefined;
}

/** From the right. */
export type VPage = readonly VColumn[];

export interface VerticalLayout {
  readonly pages: readonly VPage[];
  /** The page on which a paragraph begins. */
  readonly anchorPages: ReadonlyMap<string, number>;
}

export interface VParagraph {
  readonly anchor: string;
  readonly text: string;
  readonly label?: string | undefined;
  readonly translation?: string | undefined;
}

export interface VNote {
  readonly text: string;
  readonly fullText?: string;
}

/** A chapter as it goes into columns. */
export interface VChapter {
  readonly title: string;
  readonly bookTitle: string;
  /** What is said of the chapter beside the name of its book. */
  readonly about: string;
  readonly notes: readonly VNote[];
  /** Headings and paragraphs in their order. */
  readonly items: readonly (VParagraph | { readonly heading: string })[];
  /** One sign that stands before a translation. */
  readonly translationMark: string;
}

/** The length of a word on its side in a text of the given size. */
type Measure = (word: string, size: number) => number;

/** Columns that begin together on a page. */
interface Block {
  readonly columns: readonly VColumn[];
  readonly startsWithSection: boolean;
  /** It wants an empty column on either side. */
  readonly spaced: boolean;
}

const blank: VColumn = { role: 'blank', cells: [], opensParagraph: false };
const longestInlineLabel = 3;

const blockOf = (columns: readonly VColumn[], isHead = false): Block => {
  const startsWithSection = columns[0]?.role === 'section';
  const rest = columns.length - (startsWithSection ? 1 : 0);
  return { columns, startsWithSection, spaced: isHead || (startsWithSection && rest >= 2) };
};

/** Sets texts in the columns of one chapter. */
class Setter {
  readonly #metrics: VerticalMetrics;
  readonly #measure: Measure;

  constructor(metrics: VerticalMetrics, measure: Measure) {
    this.#metrics = metrics;
    this.#measure = measure;
  }

  cells(role: VRole, text: string, accent: VAccent = 'none'): readonly VCell[] {
    const { fontSize, pitch } = roleStyle(role, this.#metrics);
    return verticalCells(text, pitch, { accent, measure: (word) => this.#measure(word, fontSize) });
  }

  columns(
    role: VRole,
    cells: readonly VCell[],
    more: Pick<VColumn, 'anchor' | 'noteText'> = {},
  ): readonly VColumn[] {
    return breakColumns(cells, roleCapacity(role, this.#metrics)).map((column, place) => ({
      role,
      cells: column,
      opensParagraph: role === 'body' && place === 0,
      ...more,
    }));
  }

  head({ title, bookTitle, about, notes }: VChapter): readonly VColumn[] {
    const rest = [bookTitle && about && '·', about].filter(Boolean).join(' ');
    return [
      ...this.columns('title', this.cells('title', title)),
      ...this.columns('subtitle', [
        ...this.cells('subtitle', bookTitle, 'gold'),
        ...this.cells('subtitle', rest),
      ]),
      ...notes.flatMap(({ text, fullText = text }) =>
        this.columns('note', this.cells('note', text), { noteText: fullText }),
      ),
    ];
  }

  paragraph({ anchor, label = '', text, translation }: VParagraph, mark: string) {
    const isInline = [...label].length <= longestInlineLabel;
    const inline =
      isInline && label ? [...this.cells('body', label, 'gold'), sign('gap', '', 0.5)] : [];
    return [
      ...(isInline ? [] : this.columns('label', this.cells('label', label, 'gold'), { anchor })),
      ...this.columns('body', [...inline, ...this.cells('body', text)], { anchor }),
      ...(translation
        ? this.columns(
            'translation',
            [...(mark ? [sign('mark', mark)] : []), ...this.cells('translation', translation)],
            { anchor },
          )
        : []),
    ];
  }
}

const sign = (kind: VCell['kind'], text: string, advance = 1): VCell => ({
  kind,
  text,
  advance,
  accent: 'none',
  hanging: false,
});

/** A heading stays in one block with the paragraph after it. */
function blocksOf(chapter: VChapter, setter: Setter): readonly Block[] {
  const blocks: Block[] = [];
  const head = setter.head(chapter);
  if (head.length > 0) blocks.push(blockOf(head, true));
  let heading: readonly VColumn[] = [];
  for (const item of chapter.items) {
    if ('heading' in item) {
      heading = [...heading, ...setter.columns('section', setter.cells('section', item.heading))];
    } else {
      const paragraph = setter.paragraph(item, chapter.translationMark);
      blocks.push(blockOf([...heading, ...paragraph]));
      heading = [];
    }
  }
  return blocks;
}

function paginate(
  blocks: readonly Block[],
  columnsPerPage: number,
  isAllowed: (place: number) => boolean,
): readonly VPage[] {
  const pages: VColumn[][] = [];
  let page: VColumn[] = [];
  const add = (column: VColumn) => {
    if (page.length === columnsPerPage) {
      pages.push(page);
      page = [];
    }
    page.push(column);
  };
  blocks.forEach(({ columns, startsWithSection, spaced }, place) => {
    const before = blocks[place - 1];
    const isParted = before && (startsWithSection || spaced || before.spaced);
    if (isParted && isAllowed(place) && page.length < columnsPerPage) page.push(blank);
    // A heading never stands alone at the end of a page.
    const headings = columns.findIndex(({ role }) => role !== 'section');
    const left = columnsPerPage - page.length;
    if (headings > 0 && headings < columnsPerPage && left <= headings)
      page.push(...Array.from({ length: left }, () => blank));
    columns.forEach(add);
  });
  if (page.length > 0) pages.push(page);
  return pages;
}

export const pageAnchors = (page: VPage): readonly string[] => [
  ...new Set(page.flatMap(({ anchor }) => (anchor === undefined ? [] : [anchor]))),
];

/** Sets a chapter in columns, and the columns on pages. */
export function layoutVerticalChapter(
  chapter: VChapter,
  metrics: VerticalMetrics,
  measure: Measure,
): VerticalLayout {
  const blocks = blocksOf(chapter, new Setter(metrics, measure));
  const { columnsPerPage } = metrics;
  const spaced = paginate(blocks, columnsPerPage, () => true);
  // Without the space below the title a short chapter may need no second page.
  const tight = spaced.length === 2 && paginate(blocks, columnsPerPage, (place) => place !== 1);
  const pages = tight && tight.length === 1 ? tight : spaced;
  const anchorPages = new Map<string, number>();
  pages.forEach((page, place) => {
    for (const anchor of pageAnchors(page))
      if (!anchorPages.has(anchor)) anchorPages.set(anchor, place);
  });
  return { pages, anchorPages };
}
