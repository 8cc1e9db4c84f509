/*
 * Defines the shelf's filter and decides what passes it. Kind and method are tested on the sign
 * itself, while typed words are compared with one plain string built from all that a sign says and
 * shows. Query and string go through the same plainText, which is what lets them meet. The same
 * facts about signs also tell which chips are worth offering, and a filter that leaves nothing
 * gets its message here.
 */
import { plainText } from '#base/plain-text.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { castMethods } from '#services/deep-link.ts';
import type { CastMethod } from '#signs/engine/casting-request.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { localizedHexagramDisplayName } from '#signs/tables/hexagram-meanings.ts';
import { castMethodLabel } from '#signs/words/cast-method-label.ts';
import { entryPromptText } from '#signs/words/entry-prompt-text.ts';
import { cardGlossText, signListTitle, signOrdinalTitle } from '#signs/words/sign-texts.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { cardDayText } from '../../card/drawing/card-words.ts';
import { slipTitleOf, slipTitleText } from '../slip/slip-face.ts';

/** The scenes that can be chosen; signs of others stand among all. */
export const filterScenes = ['daily', 'family', 'travel', 'study', 'work'] as const;

export type FilterScene = (typeof filterScenes)[number];
export type FilterKind = 'all' | 'favorites' | 'question' | 'natal' | FilterScene;

export interface ShelfFilter {
  readonly kind: FilterKind;
  readonly method: CastMethod | undefined;
  /** As it was typed. */
  readonly query: string;
}

export const openFilter: ShelfFilter = { kind: 'all', method: undefined, query: '' };

/**
 * Tells scenes from the other kinds and narrows the type: 'work' gives 'work', 'natal' gives
 * undefined.
 */
export const sceneOfKind = (kind: FilterKind): FilterScene | undefined =>
  filterScenes.find((scene) => scene === kind);

/**
 * Trimmed first, so a space typed after a word does not change the search and blanks alone count
 * as no query.
 */
export const normalizedQuery = (query: string): string => plainText(query.trim());

export const isFiltering = ({ kind, method, query }: ShelfFilter): boolean =>
  kind !== 'all' || method !== undefined || normalizedQuery(query) !== '';

/** Whether a sign is of the kind and method that are asked for. */
export function shelfFilterAccepts(
  { kind, method }: Pick<ShelfFilter, 'kind' | 'method'>,
  sign: SignResult,
  readings: Pick<ScopeReadings, 'isSignFavorite'>,
): boolean {
  // Method and kind must both fit. Without a method, signs of any method go on to the test of
  // their kind.
  if (method && sign.input.methodKind !== method) return false;
  switch (kind) {
    case 'all':
      return true;
    case 'favorites':
      return readings.isSignFavorite(sign.id);
    case 'question':
      // A question of blanks does not count as one.
      return entryPromptText(sign) !== undefined;
    case 'natal':
      return Boolean(sign.input.natalToken);
    // What remains are the scenes, whose names are compared with the scene of the sign. A new kind
    // that is no scene needs its own case above, or it would be taken for one.
    default:
      return sign.input.scene === kind;
  }
}

/** What a sign says in Chinese, whatever the reader's language. */
function ownWords({ calendar, content, reading, input }: SignResult): readonly string[] {
  const { monthLabel, dayLabel } = calendar.lunarDate;
  // A sign without a changed hexagram adds the names of its primary one only.
  const names = [reading.primary, reading.changed].flatMap((hexagram) =>
    hexagram ? [hexagram.name, hexagram.traditionalName, hexagram.japaneseName] : [],
  );
  return [
    content.title,
    reading.primary.gloss,
    `${monthLabel}${dayLabel} · ${content.transition}`,
    ...names,
    input.place,
  ];
}

/** What the reader sees on its card and slip: names, date and number. */
function shownWords(text: Text, sign: SignResult): readonly (string | undefined)[] {
  const { primary, changed } = sign.reading;
  return [
    slipTitleText(slipTitleOf(text, sign)),
    signListTitle(text, sign),
    signOrdinalTitle(languageOfText(text), sign),
    cardGlossText(text, sign),
    cardDayText(text, sign),
    lunarDateText(text, sign.calendar.lunarDate),
    localizedHexagramDisplayName(text, primary),
    changed && localizedHexagramDisplayName(text, changed),
  ];
}

/**
 * Keeps the built words for each text and sign, so that typing does not build them again. The keys
 * are the objects themselves: another language has its own words, and entries go when their sign
 * is no longer used. A sign altered in place would keep its old words, so changes must come as new
 * objects.
 */
const searchable = new WeakMap<Text, WeakMap<SignResult, string>>();

/** Everything on a sign by which it is found, as plain text. */
export function searchableText(text: Text, sign: SignResult): string {
  const known = searchable.get(text) ?? new WeakMap<SignResult, string>();
  searchable.set(text, known);
  let words = known.get(sign);
  if (words === undefined) {
    // Joining writes undefined as nothing, so a missing changed name or prompt leaves an empty
    // line and not the word undefined.
    const all = [...ownWords(sign), ...shownWords(text, sign), entryPromptText(sign)];
    words = plainText(all.join('\n'));
    known.set(sign, words);
  }
  return words;
}

export interface FilterChoices {
  readonly hasQuestion: boolean;
  readonly hasNatal: boolean;
  readonly methods: readonly CastMethod[];
}

/** By what the signs on a shelf can be told apart. */
export function filterChoicesFor(signs: readonly SignResult[]): FilterChoices {
  // Used for lookup only. The methods come out in the order of castMethods, whichever sign comes
  // first on the shelf, so the menu does not reorder as signs are added.
  const used = new Set(signs.map(({ input }) => input.methodKind));
  return {
    hasQuestion: signs.some((sign) => entryPromptText(sign) !== undefined),
    hasNatal: signs.some(({ input }) => Boolean(input.natalToken)),
    methods: castMethods.filter((method) => used.has(method)),
  };
}

/**
 * Scenes have no entry, and the lookup falls back to one message that they share.
 */
const noMatchKeys = {
  all: 'cardsEmpty',
  favorites: 'shelfEmptyKept',
  question: 'shelfEmptyAsked',
  natal: 'shelfEmptyNatal',
} as const;

/** Says what nothing was found for. */
export function noMatchText(text: Text, { kind, method, query }: ShelfFilter): string {
  // Words come before the method and the method before the kind, so the message names just the
  // first that applies. The query is shown as typed apart from outer blanks, not in its plain
  // form.
  const asked = query.trim();
  if (asked !== '') return text('shelfSearchNoResult', { query: asked });
  if (method) {
    // The second key serves any kind but 'all', so favorites cast with coins use it as well.
    const key = kind === 'all' ? 'shelfEmptyMethod' : 'shelfEmptyMethodInScene';
    return text(key, { method: castMethodLabel(text, method) });
  }
  return text(noMatchKeys[kind as keyof typeof noMatchKeys] ?? 'shelfEmptyScene');
}
