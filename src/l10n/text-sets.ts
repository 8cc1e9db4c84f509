/** What nobody needs at the start: each set is a file of its own in every language. */
export interface TextSets {
  /** A sentence on each branch, nayin and star, under its Chinese name. */
  readonly natal: Readonly<Record<string, { readonly line: string }>>;
}

export type TextSetName = keyof TextSets;
