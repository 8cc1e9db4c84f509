/** What the engine reads of the content packs; their loader makes these. */

/** By language tag: "zh-Hans", "en". */
export type TextsByLanguage = Readonly<Record<string, string>>;

export interface ActionCard {
  readonly text: TextsByLanguage;
  readonly focus: readonly string[];
  readonly needs: readonly string[];
}

export interface ActionLibrary {
  readonly languageTag: string;
  readonly cards: ReadonlyMap<string, ActionCard>;
}

export interface EveningLibrary {
  readonly entries: ReadonlyMap<string, { readonly text: TextsByLanguage }>;
}
