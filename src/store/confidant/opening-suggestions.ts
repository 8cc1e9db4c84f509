/*
 * Finds the opening questions for a sign, trying the cheapest source first: those known in memory,
 * those stored with the conversation, the service, and at last the built-in library. The service
 * is asked only if a signed-in scope, consent, a conversation known there and a network come
 * together. A failed request falls through to the library.
 */
import { fetchSuggestions } from '#backend/answers/answer-requests.ts';
import { objectIn } from '#base/json.ts';
import { requestLanguageCode } from '#l10n/request-language.ts';
import { guestScope } from '../records/user-scope.ts';
import type { AskAccess } from './ask-access.ts';
import type { ConfidantGround } from './confidant-ground.ts';
import { conversationsOfEntry } from './conversation-records.ts';
import {
  parseSuggestionTriple,
  type SuggestionLibrary,
  type Suggestions,
} from './suggestion-library.ts';

/** Questions to begin with: the service's own for this reading, or else the app's for such a sign. */
export class OpeningSuggestions {
  readonly #ground: ConfidantGround;
  readonly #access: AskAccess;
  readonly #library: SuggestionLibrary;
  /**
   * Holds stored and fetched suggestions by sign and language, such as 'abc:en'. Those from the
   * library aren't kept, so a later load may still get the service's own.
   */
  readonly #known = new Map<string, Suggestions>();

  constructor(ground: ConfidantGround, access: AskAccess, library: SuggestionLibrary) {
    this.#ground = ground;
    this.#access = access;
    this.#library = library;
  }

  async load(signId: string, localeTag: string): Promise<Suggestions> {
    const { repository } = this.#ground;
    const token = this.#ground.token();
    const { recordScope: scope } = token;
    const entry = repository.activeEntryBySignId(scope, signId);
    // Without an active entry for the sign there is nothing to suggest, not even from the library.
    if (!entry) return [];
    const language = requestLanguageCode(localeTag);
    const key = `${signId}:${language}`;
    const [conversation] = conversationsOfEntry(repository, scope, entry.id);
    const stored = objectIn(conversation?.payload.suggestions)?.[language];
    const known = this.#known.get(key) ?? parseSuggestionTriple(stored);
    if (known) {
      this.#known.set(key, known);
      return known;
    }
    // A conversation counts as known to the service once it has a revision above 0 or was
    // imported.
    const isAtServer =
      conversation && (conversation.revision > 0 || conversation.payload.imported === true);
    const { consentReceipt } = this.#access;
    if (scope !== guestScope && consentReceipt && isAtServer && this.#ground.isOnline) {
      try {
        const request = { entryId: entry.id, locale: language, consentReceipt };
        const { api } = this.#ground;
        const answer = await this.#ground.call(token, (accessToken) =>
          fetchSuggestions(api, accessToken, request),
        );
        const own = parseSuggestionTriple(answer);
        if (own) {
          this.#known.set(key, own);
          return own;
        }
      } catch (error) {
        // An error under a token that is no longer current goes to the caller; any other is
        // dropped in favour of the library.
        if (!token.isCurrent) throw error;
      }
    }
    const reading = repository.signOfEntry(scope, entry)?.reading;
    if (!reading) return [];
    return this.#library.suggestionsFor(reading.primary.number, localeTag, reading.movingLines);
  }
}
