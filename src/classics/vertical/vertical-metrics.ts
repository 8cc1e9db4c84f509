/** What a column holds. */
export type VRole =
  'title' | 'subtitle' | 'section' | 'label' | 'body' | 'translation' | 'note' | 'blank';

/** The measures of a page of columns, in pixels. */
export interface VerticalMetrics {
  readonly columnsPerPage: number;
  /** So many cells of the old text stand in a column. */
  readonly rowsPerColumn: number;
  readonly columnWidth: number;
  /** The height of a cell of the old text. */
  readonly bodyPitch: number;
  readonly isWide: boolean;
  /** The text size that the user has set; 1 is the usual one. */
  readonly scale: number;
}

interface Space {
  readonly width: number;
  /** Left out where pages have a height of their own, one below the other. */
  readonly height?: number | undefined;
  readonly textScale: number;
  readonly isWide: boolean;
}

const largestScale = 1.3;
const fewestColumns = 5;

/** Nothing where the letters are too large, or the space too narrow, for columns. */
export function verticalMetricsFor(space: Space): VerticalMetrics | undefined {
  const { width, height, textScale: scale, isWide } = space;
  const bodyPitch = (isWide ? 21 : 20) * scale;
  const columnWidth = (isWide ? 19 : 18) * scale * 1.7;
  const most = height === undefined ? (isWide ? 16 : 12) : 20;
  const columnsPerPage = Math.min(Math.floor(width / columnWidth), most);
  const ownRows = isWide ? 22 : 18;
  const rowsPerColumn =
    height === undefined ? ownRows : Math.min(80, Math.floor(height / bodyPitch));
  if (scale > largestScale + 1e-6 || columnsPerPage < fewestColumns || rowsPerColumn < 1)
    return undefined;
  return { columnsPerPage, rowsPerColumn, columnWidth, bodyPitch, isWide, scale };
}

/** In whole pixels, or the letters would be blurred. */
export const pageSizeOf = (metrics: VerticalMetrics) => ({
  width: Math.ceil(metrics.columnsPerPage * metrics.columnWidth),
  height: Math.ceil(metrics.rowsPerColumn * metrics.bodyPitch),
});

export interface VRoleStyle {
  readonly fontSize: number;
  /** The height of a cell. */
  readonly pitch: number;
  readonly topInset: number;
}

/** At the usual text size. */
const styles: Readonly<Record<Exclude<VRole, 'body' | 'blank'>, VRoleStyle>> = {
  title: { fontSize: 24, pitch: 27.36, topInset: 2 },
  subtitle: { fontSize: 12, pitch: 13.44, topInset: 4 },
  label: { fontSize: 11.5, pitch: 13.57, topInset: 4 },
  section: { fontSize: 11, pitch: 12.98, topInset: 4 },
  note: { fontSize: 11, pitch: 13.2, topInset: 0 },
  translation: { fontSize: 14, pitch: 16, topInset: 0 },
};

export function roleStyle(role: VRole, metrics: VerticalMetrics): VRoleStyle {
  const { scale, bodyPitch, isWide } = metrics;
  if (role === 'body' || role === 'blank')
    return { fontSize: (isWide ? 19 : 18) * scale, pitch: bodyPitch, topInset: 0 };
  const { fontSize, pitch, topInset } = styles[role];
  return { fontSize: fontSize * scale, pitch: Math.round(pitch * scale), topInset };
}

/** How many cells of a role fit into a column. */
export function roleCapacity(role: VRole, metrics: VerticalMetrics): number {
  const { pitch, topInset } = roleStyle(role, metrics);
  return Math.floor((metrics.rowsPerColumn * metrics.bodyPitch - topInset) / pitch + 1e-9);
}
