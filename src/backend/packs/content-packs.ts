/*
 * Sets up a service for each kind of content pack on one shared host and hands out the libraries
 * of actions and questions that are current. The action library is joined with the store of
 * translated texts, so that both travel as one object. That joined object is cached for its
 * library, which keeps its identity the same from one read to the next.
 */
import { type ContentHost, ContentPackService } from '../content/content-pack-service.ts';
import { LanguagePacks } from '../content/language-packs.ts';
import { type ActionLibrary, actionPack } from './action-library.ts';
import { ActionTextStore } from './action-texts.ts';
import { type AtlasPack, atlasPack } from './atlas-pack.ts';
import { type HexagramNotes, notesPack } from './hexagram-notes.ts';
import { type KbDocument, knowledgePack } from './knowledge-pack.ts';
import { type QuestionLibrary, questionPack } from './question-library.ts';

interface TranslatedActions extends ActionLibrary {
  readonly translations: ActionTextStore;
}

/** The day's texts: actions, evening questions and a word for each line. */
export class ContentPacks {
  readonly actions: ContentPackService<ActionLibrary>;
  readonly questions: ContentPackService<QuestionLibrary>;
  readonly notes: ContentPackService<HexagramNotes>;
  readonly actionTexts: ActionTextStore;
  /** What the pages of the atlas tell. */
  readonly atlas: LanguagePacks<AtlasPack>;
  readonly knowledge: LanguagePacks<KbDocument>;
  /**
   * Weak keys let a library that has been replaced be collected along with its joined object.
   */
  readonly #translatedActions = new WeakMap<ActionLibrary, TranslatedActions>();

  constructor(
    host: ContentHost,
    readActionTexts: (languageTag: string) => Promise<string | undefined>,
  ) {
    this.actions = new ContentPackService(actionPack, host);
    this.questions = new ContentPackService(questionPack, host);
    this.notes = new ContentPackService(notesPack, host);
    this.atlas = new LanguagePacks(atlasPack, host);
    this.knowledge = new LanguagePacks(knowledgePack, host);
    this.actionTexts = new ActionTextStore(readActionTexts);
  }

  /** What signs are worded with at the moment. */
  get libraries(): {
    readonly library: TranslatedActions | undefined;
    readonly eveningLibrary: QuestionLibrary | undefined;
  } {
    // Either library may be undefined while the other is there, since each comes from its own
    // service.
    const actions = this.actions.current.value;
    return {
      library: actions && this.#translated(actions),
      eveningLibrary: this.questions.current.value,
    };
  }

  /** The same object for the same library, since another one words all signs anew. */
  #translated(actions: ActionLibrary): TranslatedActions {
    const known = this.#translatedActions.get(actions);
    // The store is shared rather than copied: texts loaded later can be found through objects made
    // earlier, whose identity doesn't change with them.
    const translated = known ?? { ...actions, translations: this.actionTexts };
    this.#translatedActions.set(actions, translated);
    return translated;
  }
}
