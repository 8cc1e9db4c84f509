/** What the engine reads of the content packs. Their loader fills these, so none is imported here. */

/** By language tag: "zh-Hans", "en". */
export type TextsByLanguage = Readonly<Record<string, string | undefined>>;

export interface ActionLibrary {
  readonly locale: string;
  /** What languages have that the library itself doesn't speak. */
  readonly translations?: {
    readonly textOf: (languageTag: string, cardId: string) => string | undefined;
  };
  readonly cardsById: ReadonlyMap<
    string,
    {
      readonly text: TextsByLanguage;
      readonly focus: readonly string[];
      readonly needs: readonly string[];
    }
  >;
}

export interface EveningLibrary {
  readonly questionsById: ReadonlyMap<string, { readonly text: TextsByLanguage }>;
}

/** The packs in use at the moment. A newer pack comes as a new object. */
export interface ContentLibraries {
  readonly library?: ActionLibrary | undefined;
  readonly eveningLibrary?: EveningLibrary | undefined;
}
