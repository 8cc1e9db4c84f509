import { ValueNotifier } from '#base/notifier.ts';
import type { OpenPaper } from '#reading/paper/sign-paper-view.tsx';
import type { AppServices } from '#services/services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ConfidantClient } from '#store/confidant/confidant-client.ts';
import type { SignPhotoRef } from '#store/photos/photo-ref.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { guestScope } from '#store/records/user-scope.ts';
import { DockMotion } from '../dock/dock-motion.ts';
import { QuestionField } from '../dock/question-field.ts';
import type { SuggestionLaunch } from '../turn/suggestion-launch.ts';
import type { ReplyMood } from './reply-mood.ts';

/** A photo that goes with a question. */
export interface QuestionPhoto {
  readonly photo: SignPhotoRef;
  /** The sign has it only because of the question. */
  readonly isNew: boolean;
}

/**
 * What an open paper knows of asking beside the conversation itself, which the account's client
 * keeps. It goes on when somebody signs in.
 */
export class AskPage {
  readonly services: AppServices;
  readonly sign: SignResult;
  readonly field: QuestionField;
  readonly dock = new DockMotion();
  readonly photos = new ValueNotifier<readonly QuestionPhoto[]>([]);
  /** How many more are still being taken in. */
  readonly comingPhotos = new ValueNotifier(0);
  photosKept: Promise<void> = Promise.resolve();
  /** A question is being stored. */
  readonly isSending = new ValueNotifier(false);
  readonly launch = new ValueNotifier<SuggestionLaunch | undefined>(undefined);
  readonly mood = new ValueNotifier<ReplyMood>({ mood: 'idle' });
  /** The message whose turn is to light up. */
  readonly flash = new ValueNotifier<string | undefined>(undefined);
  /** Somebody came to ask, not to read. */
  readonly isForAsking = new ValueNotifier(false);
  /** The questions that were asked on this paper. */
  readonly askedHere = new Set<string>();
  /** The message that is still to be led to. */
  readonly sought = new ValueNotifier<string | undefined>(undefined);
  /** Once it has been laid out. */
  readonly paper = new ValueNotifier<OpenPaper | undefined>(undefined);
  isOpen = true;
  /** The scope of whoever writes here. */
  writer: string;

  constructor(services: AppServices, sign: SignResult) {
    this.services = services;
    this.sign = sign;
    this.writer = this.readings.scope;
    const scrollTop = () => this.paper.value?.scroll.top;
    this.field = new QuestionField({ signId: sign.id, scrollTop });
  }

  /** Of whoever uses the app now. */
  get client(): ConfidantClient {
    return this.services.accountScope.current.value.members.confidant;
  }

  get readings(): ScopeReadings {
    return this.services.readings.current;
  }

  /** Whoever signs in goes on with what a guest was writing, but with no other account's. */
  get isTheirs(): boolean {
    return this.writer === guestScope || this.writer === this.readings.scope;
  }

  /** Where the conversation goes on: at its last question, or where the first would stand. */
  get latest(): Element | null {
    const section = this.paper.value?.scroll.element.querySelector('[data-paper-section="ask"]');
    const turns = section?.querySelectorAll('article[data-message]');
    return turns?.[turns.length - 1] ?? section ?? null;
  }
}
