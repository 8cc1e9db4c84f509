/*
 * Assembles one atlas document per language from the texts on the solar terms and on the natal
 * stars, zodiac branches and nayin. The work takes two passes: atlasQuotations gives out the
 * Simplified quotations under their keys, the caller finds where each stands in the old books, and
 * atlasPacks takes those places back under the same keys. textsOf stops the build at a missing
 * field, and atlasIn at a translated quotation that differs from its chapter.
 */
import { nineStarName } from '../../src/calendar/nine-stars.ts';
import { branches, nayinNames, zodiacAnimals } from '../../src/calendar/sexagenary.ts';
import { solarTerms } from '../../src/calendar/solar-terms.ts';
import { givenTexts, traditionalTexts } from '../../src/l10n/build/text-folders.ts';
import { pentadNames } from '../../src/l10n/words/pentads.ts';
import { languagesWithWhole } from '../texts/text-kinds.ts';
import { checkTranslatedQuotation, type PlaceInOldText } from './classics/build-classics.ts';

/** Raise it with every change that people should get: a newer version replaces an older one. */
const contentVersion = '2026.12.2';

interface TermTexts {
  readonly essay: readonly string[];
  /** In the order of the term's pentads, as the actions. */
  readonly pentads: readonly string[];
  readonly actions: readonly string[];
}

interface NatalTexts {
  /**
   * Optional, so natalTextsIn doesn't ask for it and the entry goes out without it.
   */
  readonly body?: string;
  readonly origin: string;
  /** From an old book, in its own words or translated. */
  readonly quote: string;
}

/** What a language says of each name; each language is written whole. */
function textsOf<Texts extends object>(
  folder: string,
  kind: string,
  names: readonly string[],
  fields: readonly (keyof Texts & string)[],
): Readonly<Record<string, Texts>> {
  const given = folder === 'zh-Hant' ? traditionalTexts(kind) : givenTexts(folder, kind);
  const texts = given as unknown as Readonly<Record<string, Texts>>;
  for (const name of names) {
    // Only undefined counts as missing; an empty text passes. For a name that is absent
    // altogether, the error names the first field asked for, such as "origin" for a natal entry.
    const missing = fields.find((field) => texts[name]?.[field] === undefined);
    if (missing) throw new Error(`texts/${folder}/${kind}.json: "${name}.${missing}" is missing`);
  }
  return texts;
}

/** One of the atlas's natal entries, by the list it stands in. */
interface NatalName {
  readonly name: string;
  readonly key: string;
  readonly head: object;
  readonly kb: string;
}

/**
 * Keys count from 0 in table order, while the stars themselves count from 1: the first has the key
 * natal.stars.0 but k 1. Reordering a table moves its keys to other entries.
 */
const natalLists: Readonly<Record<'stars' | 'zodiac' | 'nayin', readonly NatalName[]>> = {
  stars: Array.from({ length: 9 }, (_, index) => ({
    name: nineStarName(index + 1),
    key: `natal.stars.${index}`,
    head: { k: index + 1, name: nineStarName(index + 1) },
    kb: 'term.nine-stars',
  })),
  zodiac: branches.map((branch, index) => ({
    name: branch,
    key: `natal.zodiac.${index}`,
    head: { branchIndex: index, branch, animal: zodiacAnimals[index] },
    kb: 'term.zodiac-lichun',
  })),
  nayin: nayinNames.map((name, index) => ({
    name,
    key: `natal.nayin.${index}`,
    head: { index, name },
    kb: 'term.nayin',
  })),
};

/**
 * The lists share one natal.json and look their texts up by name alone, so a name that stood in
 * two lists would get the same texts in both.
 */
const natalNames = Object.values(natalLists).flat();

const natalTextsIn = (folder: string) =>
  textsOf<NatalTexts>(
    folder,
    'natal',
    natalNames.map(({ name }) => name),
    ['origin', 'quote'],
  );

/** The atlas's quotations in the words of the old books, under the keys that its pages ask by. */
export function atlasQuotations(): Readonly<Record<string, string>> {
  // It has to be the Simplified text, because placeOfQuotation searches the old paragraphs in
  // Simplified characters.
  const texts = natalTextsIn('zh-Hans');
  return Object.fromEntries(natalNames.map(({ key, name }) => [key, texts[name]!.quote]));
}

export interface AtlasPack {
  readonly locale: string;
  readonly document: object;
}

type Places = Readonly<Record<string, PlaceInOldText>>;

function atlasIn(locale: string, places: Places): AtlasPack {
  const termNames = solarTerms.map(({ name }) => name);
  const terms = textsOf<TermTexts>(locale, 'terms', termNames, ['essay', 'pentads', 'actions']);
  const natal = natalTextsIn(locale);
  const entry = ({ name, key, head, kb }: NatalName) => {
    const { body, origin, quote } = natal[name]!;
    const place = places[key]!;
    // Chinese needs no check here: the place was found by the Simplified quotation itself, and the
    // Traditional one is cut from the old text below. Another language must quote its own
    // translation of the paragraph, if it has one.
    if (!locale.startsWith('zh')) {
      checkTranslatedQuotation(quote, place, locale, `natal.json, ${name}.quote`);
    }
    // An absent or empty body adds no member at all. The source falls back to its English name
    // where the language has none.
    return {
      ...head,
      ...(body && { body }),
      origin,
      quote: {
        text: locale === 'zh-Hant' ? place.traditionalWords : quote,
        source: place.source[locale] ?? place.source.en,
      },
      kb: [kb],
    };
  };
  return {
    locale,
    document: {
      schemaVersion: 1,
      contentVersion,
      locale,
      terms: solarTerms.map(({ name }, term) => {
        const { essay, pentads, actions } = terms[name]!;
        const names = pentadNames[term]!;
        // Pentads and glosses are paired by index below, so a list that is too short would leave a
        // pentad without its gloss.
        if (pentads.length !== names.length || actions.length !== names.length) {
          throw new Error(`texts/${locale}/terms.json: ${name} needs a text for each pentad`);
        }
        return {
          name,
          essay,
          pentads: names.map((pentad, index) => ({
            name: pentad,
            gloss: pentads[index]!,
          })),
          actions,
        };
      }),
      natal: Object.fromEntries(
        Object.entries(natalLists).map(([list, names]) => [list, names.map(entry)]),
      ),
    },
  };
}

/** The atlas in each language that has the whole of it. */
export const atlasPacks = (places: Places): readonly AtlasPack[] =>
  languagesWithWhole('terms', 'natal').map((locale) => atlasIn(locale, places));
