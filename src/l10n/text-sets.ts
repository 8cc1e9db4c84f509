/** What nobody needs at the start: each set is a file of its own in every language. */
export interface TextSets {
  /** A sentence on each branch, nayin and star, under its Chinese name. */
  readonly natal: Readonly<Record<string, { readonly line: string }>>;
  /** The statements on the six lines of a hexagram, the bottom line first, under its number. */
  readonly lines: Readonly<Record<number, readonly string[]>>;
  /** What each place in a hexagram means, from 1, the bottom line. */
  readonly positions: Readonly<
    Record<number, { readonly keyword: string; readonly gloss: string }>
  >;
  readonly trend: TrendTexts;
  readonly legal: LegalTexts;
}

export const legalDocumentKinds = ['privacy', 'terms', 'tokushoho'] as const;

export type LegalDocumentKind = (typeof legalDocumentKinds)[number];

/** What people agree to; each document as its file has it, with the tag of its language. */
export type LegalTexts = Readonly<
  Record<LegalDocumentKind, { readonly language: string; readonly text: string }>
>;

/** What the sentences on where a sign leads are put together from. */
export interface TrendTexts {
  /** With gaps to be filled in: {from} is the first hexagram, {to} what it changes into. */
  readonly sentences: Readonly<Record<TrendSentence, string>>;
  /** Under the Chinese word for each. */
  readonly verdicts: Readonly<Record<string, string>>;
  /** From one stance to another. */
  readonly shifts: Readonly<Record<string, Readonly<Record<string, string>>>>;
  /** For a line that changes, the bottom line first. */
  readonly lines: readonly string[];
  /** A few words on each hexagram. */
  readonly gists: Readonly<Record<number, string>>;
  /** Where only one line changes: by hexagram and line, for those that have a paragraph. */
  readonly alone: Readonly<Record<number, Readonly<Record<number, string>>>>;
}

export type TrendSentence =
  | 'titleStill'
  | 'titleMoving'
  | 'bodyStill'
  | 'bodyMoving'
  | 'oneLine'
  | 'twoLines'
  | 'threeLines'
  | 'fourLines'
  | 'fiveLines'
  | 'sixLines';

export type TextSetName = keyof TextSets;
