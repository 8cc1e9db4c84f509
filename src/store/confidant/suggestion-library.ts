/*
 * Picks three opening questions for a hexagram, its moving lines and a locale. The locale is first
 * narrowed to one that the app has, then its file is read and parsed at most once while the kept
 * promise lasts. Anything missing on the way falls back to the generic questions, or to an empty
 * list without a usable file.
 */
import { objectIn, objectInText, textOf } from '#base/json.ts';
import { appLanguageForLocale, appLanguages, appLanguageTag } from '#l10n/app-language.ts';
import { requestLanguageCode } from '#l10n/request-language.ts';

/** Three questions to begin with. */
export type Suggestions = readonly string[];

interface SuggestionFile {
  readonly generic: Suggestions;
  /** By hexagram, then by the highest moving line; "0" where none moves. */
  readonly signs: Readonly<Record<string, Readonly<Record<string, Suggestions | undefined>>>>;
}

const locales: ReadonlySet<string> = new Set(
  appLanguages.filter((language) => language !== 'system').map(appLanguageTag),
);

/**
 * An exact tag is taken as it stands; otherwise the request language is tried, and last the app
 * language for that.
 */
function suggestionLocale(localeTag: string): string {
  const wanted = locales.has(localeTag) ? localeTag : requestLanguageCode(localeTag);
  return locales.has(wanted) ? wanted : appLanguageTag(appLanguageForLocale(wanted));
}

export function parseSuggestionTriple(value: unknown): Suggestions | undefined {
  if (!Array.isArray(value) || value.length !== 3) return undefined;
  return value.every((text) => textOf(text)) ? value : undefined;
}

/**
 * Only schema 1 with a valid generic triple is accepted. A bad triple under a sign becomes
 * undefined, which costs that line its own questions but not the file.
 */
function parseSuggestionFile(text: string): SuggestionFile | undefined {
  const document = objectInText(text);
  const generic = parseSuggestionTriple(document?.generic);
  if (document?.schema !== 1 || !generic) return undefined;
  const signs = Object.entries(objectIn(document.signs) ?? {}).map(([hexagram, lines]) => {
    const triples = Object.entries(objectIn(lines) ?? {}).map(
      ([line, triple]) => [line, parseSuggestionTriple(triple)] as const,
    );
    return [hexagram, Object.fromEntries(triples)] as const;
  });
  return { generic, signs: Object.fromEntries(signs) };
}

/** The questions that the app itself has for each sign. */
export class SuggestionLibrary {
  readonly #read: (locale: string) => Promise<string | undefined>;
  readonly #files = new Map<string, Promise<SuggestionFile | undefined>>();

  constructor(read: (locale: string) => Promise<string | undefined>) {
    this.#read = read;
  }

  async suggestionsFor(
    hexagram: number,
    localeTag: string,
    movingLines: readonly number[],
  ): Promise<Suggestions> {
    const file = await this.#fileFor(suggestionLocale(localeTag));
    // The 0 keeps the maximum finite for an empty list: [] looks up "0", and [2, 5] looks up "5".
    return file?.signs[hexagram]?.[Math.max(0, ...movingLines)] ?? file?.generic ?? [];
  }

  #fileFor(locale: string): Promise<SuggestionFile | undefined> {
    const known = this.#files.get(locale);
    if (known) return known;
    const file = this.#read(locale)
      .then((text) => (text === undefined ? undefined : parseSuggestionFile(text)))
      .catch(() => {
        // It may come the next time; a damaged file would not get better.
        this.#files.delete(locale);
        return undefined;
      });
    // The promise is stored before it settles, so callers at the same time share one read. The
    // catch runs later and can therefore remove this entry.
    this.#files.set(locale, file);
    return file;
  }
}
