import type { Words } from '#ui/sheets/toast.ts';

/** What the reader of the old texts is opened with. */
export interface ReaderArgs {
  /** A passage or a whole chapter: "zhouyi.hex.11.yao.1". */
  readonly anchor: string;
  /** The name of the page that Back leads to. */
  readonly backLabel?: Words | undefined;
}

export interface ClassicsShelfArgs {
  /** The book that is drawn out. */
  readonly book?: string | undefined;
}
