/*
 * Paints a page of columns with a pen whose transform is already scaled to the screen. Columns run
 * from right to left, so the first of a page stands at its right edge. paintRules draws the lines
 * of the whole grid, even where a page has fewer columns; paintColumns draws the letters and the
 * dots of those columns that its caller picks.
 */
import type { Pen } from '#ui/text/text-layout.ts';
import { paintColumn } from '#ui/text/vertical/paint-column.ts';
import type { VColumn, VPage } from './layout-chapter.ts';
import type { PageColors } from './page-colors.ts';
import { pageSizeOf, roleStyle, type VerticalMetrics, type VRole } from './vertical-metrics.ts';

const roleColors: Readonly<Record<VRole, Exclude<keyof PageColors, 'rule' | 'dot'>>> = {
  title: 'ink',
  body: 'ink',
  translation: 'muted',
  label: 'accent',
  subtitle: 'faint',
  section: 'faint',
  note: 'faint',
  blank: 'faint',
};

interface PagePaint {
  readonly page: VPage;
  readonly metrics: VerticalMetrics;
  readonly colors: PageColors;
  /** Nobody has looked over the punctuation of these paragraphs. */
  readonly machineAnchors: ReadonlySet<string>;
}

/** A hairline at the left edge of each column, on whole pixels of the screen. */
export function paintRules(pen: Pen, { metrics, colors }: Pick<PagePaint, 'metrics' | 'colors'>) {
  const { columnWidth, columnsPerPage } = metrics;
  const { height } = pageSizeOf(metrics);
  const density = pen.getTransform().a;
  // At least one pixel of the screen, and about half a unit on dense ones: density 1 gives 1,
  // density 2 gives 0.5, density 3 gives 2/3.
  const line = Math.ceil(density * 0.5) / density;
  pen.fillStyle = colors.rule;
  for (let column = 0; column < columnsPerPage; column++)
    pen.fillRect(Math.round(column * columnWidth * density) / density, 0, line, height);
}

/** Where a paragraph begins, as the old books mark it. */
function paintDot(pen: Pen, right: number, color: string): void {
  // With its center 4.75 in from the right edge and a radius of 1.75, the dot keeps 3 units from
  // that edge and 2 from the top.
  pen.fillStyle = color;
  pen.beginPath();
  pen.arc(right - 4.75, 3.75, 1.75, 0, 2 * Math.PI);
  pen.fill();
}

/** Paints those columns of a page that are asked for. */
export function paintColumns(
  pen: Pen,
  { page, metrics, colors, machineAnchors }: PagePaint,
  isWanted: (column: VColumn) => boolean,
): void {
  const { width } = pageSizeOf(metrics);
  const density = pen.getTransform().a;
  page.forEach((column, place) => {
    if (!isWanted(column)) return;
    const { role, cells, anchor, opensParagraph } = column;
    // Counted by the place on the page, so a column that is passed over still keeps its room. With
    // a width of 300 and columns of 30, place 2 has its right edge at 240.
    const right = width - place * metrics.columnWidth;
    const { fontSize: size, pitch, topInset: top } = roleStyle(role, metrics);
    paintColumn(pen, cells, {
      x: Math.round((right - metrics.columnWidth / 2) * density) / density,
      top,
      size,
      pitch,
      colors: { none: colors[roleColors[role]], gold: colors.accent, faint: colors.faint },
      markSize: 10 * metrics.scale,
    });
    if (opensParagraph && anchor !== undefined)
      paintDot(pen, right, machineAnchors.has(anchor) ? colors.faint : colors.dot);
  });
}
