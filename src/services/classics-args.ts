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

/** A passage over the page that quotes it. */
export interface ClassicsDrawerArgs {
  readonly anchor: string;
  /** As it is named where it is quoted. */
  readonly title: string;
  /** For a line of the sign that is being read: leads to it on the card. */
  readonly backToSign?: (() => void) | undefined;
}
