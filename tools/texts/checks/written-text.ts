/** One text of a language beside its sources. A list is looked at text by text. */
export interface WrittenText {
  readonly kind: string;
  readonly id: string;
  readonly language: string;
  /** As it stands in the file. */
  readonly source: string;
  /** As people read it, with several where it counts. */
  readonly own: string;
  readonly english: string;
  readonly chinese: string;
}

/** Says what is wrong with a text, if anything. */
export type TextCheck = (text: WrittenText) => string | undefined;
