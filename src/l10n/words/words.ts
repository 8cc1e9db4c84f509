/**
 * Names of the calendar in one language, each under its Simplified Chinese name. The `names.json`
 * of a language may leave out what isn't translated yet: English stands there until it is.
 */
export interface Words {
  readonly animals: Named;
  /** What people born in a year are, where that isn't the animal: tuổi Mão. */
  readonly yearAnimals: Named;
  readonly nayin: Named;
  /** By their full names; a language that also has short ones lists them too. */
  readonly nineStars: Named;
  readonly pentads: Named;
  /** First, second and third pentad of a term. */
  readonly pentadOrdinals: readonly string[];
  /** Places of the time zones, under the ids of the zones. */
  readonly zones: Named;
}

export type Named = Readonly<Record<string, string>>;

export type LanguageWords = { readonly [Group in keyof Words]?: Words[Group] };
