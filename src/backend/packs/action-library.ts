/*
 * Reads the text of the actions pack into a library of typed cards. The pack descriptor at the end
 * hands its text to parseActionLibrary, which goes through readPack and builds each card, with its
 * date ranges, from the JSON objects. Defaults are filled in here, so users of a card find lists
 * and not gaps; only hemisphere and element may be undefined.
 */
import type { JsonObject } from '#base/json.ts';
import type { PackKind } from '../content/content-pack-service.ts';
import { numberAt, objectsAt, readPack, textAt, textsAt, translationsAt } from './read-pack.ts';

export interface ActionDateRange {
  readonly calendar: string;
  /** Month and day: "08-15". A range may run over the end of the year. */
  readonly from: string;
  readonly to: string;
}

/** A small thing to do, with all that says when it fits. */
export interface ActionCard {
  readonly id: string;
  readonly slot: string;
  readonly text: Readonly<Record<string, string>>;
  readonly scenes: readonly string[];
  readonly focus: readonly string[];
  /** Two actions of one day never share it. */
  readonly practice: string;
  readonly when: readonly string[];
  readonly season: string;
  readonly terms: readonly string[];
  readonly dates: readonly ActionDateRange[];
  readonly hemisphere: string | undefined;
  readonly trigrams: readonly string[];
  readonly element: string | undefined;
  readonly minutes: number;
  readonly needs: readonly string[];
  readonly roles: readonly string[];
  readonly avoid: readonly string[];
  readonly regions: readonly string[];
  /** Related cards, which keep their distance in time. */
  readonly family: string;
  readonly kind: string;
  readonly status: string;
}

export interface ActionLibrary {
  readonly contentVersion: string;
  readonly locale: string;
  /**
   * True only for a literal true in the document; a missing value or the text "true" leaves it
   * off, and the same goes for ease.
   */
  readonly enabled: boolean;
  readonly ease: boolean;
  readonly rule: string;
  readonly cards: readonly ActionCard[];
  /**
   * Holds the same card objects as the list. Should two cards share an id, the later one wins here
   * while the list keeps both.
   */
  readonly cardsById: ReadonlyMap<string, ActionCard>;
}

const dateRange = (range: JsonObject): ActionDateRange => ({
  calendar: textAt(range, 'calendar'),
  from: textAt(range, 'from'),
  to: textAt(range, 'to'),
});

/**
 * Null is treated like a missing field. Any other value goes through textAt, just as a field
 * without a default does.
 */
const optionalText = (card: JsonObject, name: string): string | undefined =>
  card[name] === undefined || card[name] === null ? undefined : textAt(card, name);

/**
 * A third argument is the fallback for a card that is silent: an empty list, or "any", "do" and
 * "live" for season, kind and status. The id, slot, text, practice, minutes and family have none.
 */
const parseActionCard = (card: JsonObject): ActionCard => ({
  id: textAt(card, 'id'),
  slot: textAt(card, 'slot'),
  text: translationsAt(card, 'text'),
  scenes: textsAt(card, 'scenes', []),
  focus: textsAt(card, 'focus', []),
  practice: textAt(card, 'practice'),
  when: textsAt(card, 'when', []),
  season: textAt(card, 'season', 'any'),
  terms: textsAt(card, 'terms', []),
  dates: objectsAt(card, 'dates', []).map(dateRange),
  hemisphere: optionalText(card, 'hemisphere'),
  trigrams: textsAt(card, 'trigrams', []),
  element: optionalText(card, 'element'),
  minutes: numberAt(card, 'minutes'),
  needs: textsAt(card, 'needs', []),
  roles: textsAt(card, 'roles', []),
  avoid: textsAt(card, 'avoid', []),
  regions: textsAt(card, 'regions', []),
  family: textAt(card, 'family'),
  kind: textAt(card, 'kind', 'do'),
  status: textAt(card, 'status', 'live'),
});

/**
 * The callback gets the parsed document and builds the cards first, since both the list and the
 * map need them. Callers have to expect undefined instead of a library.
 */
export const parseActionLibrary = (text: string): ActionLibrary | undefined =>
  readPack(text, [2, 3], (document) => {
    const cards = objectsAt(document, 'cards').map(parseActionCard);
    return {
      contentVersion: textAt(document, 'contentVersion'),
      locale: textAt(document, 'locale', 'zh-Hans'),
      enabled: document.enabled === true,
      ease: document.ease === true,
      rule: textAt(document, 'rule', 'actions/2'),
      cards,
      cardsById: new Map(cards.map((card) => [card.id, card])),
    };
  });

/**
 * Ties the actions pack to its parser, so the generic pack code needs to know nothing about cards.
 */
export const actionPack: PackKind<ActionLibrary> = {
  name: 'actions',
  path: 'actions/v2',
  timeoutMs: 6000,
  parse: parseActionLibrary,
  toldAs: 'actions',
};
