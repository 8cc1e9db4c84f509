import type { ScopeMember } from '#backend/account/scope/account-scope-services.ts';
import { type Listenable, Notifier, type ValueNotifier } from '#base/notifier.ts';
import { photoKey, type SignPhotoRef } from '../photos/photo-ref.ts';
import type { Readings } from '../readings/readings.ts';
import { addSignPhoto } from '../readings/sign-photos.ts';
import { getIntent } from '../records/intents.ts';
import { SyncStateError } from '../sync/sync-errors.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import type { AccessSnapshot } from './access-snapshot.ts';
import { toggleStepAction } from './adopted-steps.ts';
import { AnsweringJobs } from './answering-jobs.ts';
import { type AiAccess, AskAccess } from './ask-access.ts';
import { type AskDraft, AskDrafts } from './ask-drafts.ts';
import { intentIdOf, readIntent } from './ask-intent.ts';
import { AskMarks, type AskSummaries, type AskSummary, noAskSummary } from './ask-summaries.ts';
import { QuestionCanceller } from './cancel-question.ts';
import type { ConfidantGround } from './confidant-ground.ts';
import { ConversationTrash } from './conversation-lifecycle.ts';
import { TurnSender } from './dispatch-turn.ts';
import { enqueueQuestion, ensureConversation, type NewQuestion } from './enqueue-question.ts';
import { sendHelpfulVotes, setHelpful } from './helpful-votes.ts';
import { JobFollower } from './job-follower.ts';
import { loadMessages } from './load-messages.ts';
import { logAskResult, logAskStep } from './log-ask-step.ts';
import { type MessageView, messageAttachments, messageViewOf } from './message-view.ts';
import { OpeningSuggestions } from './opening-suggestions.ts';
import { PendingQuestions } from './pending-questions.ts';
import { type RefreshableValue, WatchedValues } from './refreshable-value.ts';
import { retryQuestion } from './retry-question.ts';
import { SendClocks } from './send-clocks.ts';
import { sendSourceFeedback } from './source-feedback.ts';
import type { SuggestionLibrary, Suggestions } from './suggestion-library.ts';
import type { FeedbackCategory } from './vocabulary.ts';

interface ClientParts {
  readonly ground: ConfidantGround;
  readonly readings: Readings;
  readonly library: SuggestionLibrary;
}

interface AskPhoto {
  readonly photo: SignPhotoRef;
  /** The sign has it because of the question. */
  readonly isNew: boolean;
}

/**
 * Carries the questions of one account to the answering service and brings the answers back. What is
 * stored of a question is all there is to know of it; here are only clocks and open connections.
 */
export class ConfidantClient implements ScopeMember {
  /** Tells after each change that was made here. */
  readonly changes = new Notifier();
  readonly #ground: ConfidantGround;
  readonly #readings: Readings;
  readonly #access: AskAccess;
  readonly #clocks: SendClocks;
  readonly #follower: JobFollower;
  readonly #canceller: QuestionCanceller;
  readonly #pending: PendingQuestions;
  readonly #trash: ConversationTrash;
  readonly #drafts: AskDrafts;
  readonly #suggestions: OpeningSuggestions;
  readonly #marks = new AskMarks();
  readonly #watched = new WatchedValues();
  readonly #stopListening: readonly (() => void)[];

  constructor({ ground, readings, library }: ClientParts) {
    this.#ground = ground;
    this.#readings = readings;
    this.#access = new AskAccess(ground);
    this.#clocks = new SendClocks(ground);
    this.#follower = new JobFollower(ground);
    this.#canceller = new QuestionCanceller(ground, this.#follower);
    const parts = {
      ground,
      clocks: this.#clocks,
      follower: this.#follower,
      canceller: this.#canceller,
      access: this.#access,
    };
    this.#pending = new PendingQuestions({
      ...parts,
      sender: new TurnSender(parts),
      sendVotes: (token) => sendHelpfulVotes(ground, token),
    });
    this.#trash = new ConversationTrash(ground, this.#canceller);
    this.#drafts = new AskDrafts(ground, (signId) =>
      this.#watched.refresh(`ask:${signId}`, 'marks'),
    );
    this.#suggestions = new OpeningSuggestions(ground, this.#access, library);
    const jobs = new AnsweringJobs(ground, this.#follower);
    ground.sync.jobs = {
      dispatch: (...pass) => jobs.dispatch(...pass),
      passEnded: () => this.#pump(),
    };
    this.#stopListening = [
      ground.store.revision.listen(() => this.#watched.refreshAll()),
      ground.network.isThere.listen(() => this.#networkChanged()),
    ];
  }

  /** Tells when a question was refused, or its answer reported. */
  get trouble(): Notifier {
    return this.#ground.trouble;
  }

  // What one may do

  /** Whether one may ask at present, and else why not and until when. */
  get access(): ValueNotifier<AccessSnapshot> {
    return this.#access.snapshot;
  }

  /** Without a network questions wait and no time runs for them. */
  get hasNetwork(): ValueNotifier<boolean> {
    return this.#ground.network.isThere;
  }

  /** Hears when asking is possible again, until the call that it gives. */
  watchAccess(): () => void {
    return this.#access.watch();
  }

  checkAccess(options?: { readonly recordConsent?: boolean }): Promise<AiAccess> {
    return this.#access.check(options);
  }

  recordAiConsent(): Promise<void> {
    return this.#access.recordConsent();
  }

  // Questions

  /** The conversation about a sign that is kept; where none goes on, it begins one. */
  ensureConversation(signId: string): Promise<string> {
    // Most often nothing changes, and views that look anew would only hold up the question.
    return this.#ground.run(() => ensureConversation(this.#ground, this.#ground.token(), signId));
  }

  /** Keeps a question, and sends it as soon as it can be sent. */
  enqueueQuestion(question: NewQuestion): Promise<MessageView> {
    return this.#ground.run(async () => {
      const token = this.#ground.token();
      const { store } = this.#ground;
      const parts = { access: this.#access, drafts: this.#drafts };
      const record = await enqueueQuestion(this.#ground, token, parts, question);
      const { clientMessageId: id } = question;
      this.#begin(id);
      const intent = readIntent({ id, state: 'queued' });
      const photos = messageAttachments(store.loadedRecords(token.recordScope), record);
      return messageViewOf(record, { intent, photos });
    });
  }

  /** Lets the time of a question run that was asked, or asked again, just now. */
  #begin(id: string): void {
    if (this.#ground.isOnline) this.#pending.armDeadline(id);
    this.#tell();
    this.#follower.resumeFollowing();
    this.#pump();
  }

  /** Stops a question wherever it is on its road. */
  cancelQuestion(messageId: string): Promise<void> {
    const id = intentIdOf(messageId);
    const { store } = this.#ground;
    return this.#change(async (token) => {
      const find = async () => {
        const stored = await token.during(getIntent(store, token.recordScope, id));
        return stored && readIntent(stored);
      };
      const before = await find();
      this.#clocks.disarm(id);
      await this.#canceller.cancel(token, id);
      const after = await find();
      if (after?.cancelPending) this.#pump();
      if (!before || before.state === 'cancelled' || after?.state !== 'cancelled') return;
      logAskResult(before, 'cancelled');
      logAskStep(before, 'result', this.#ground.now(), { outcome: 'cancelled' });
    });
  }

  /** Asks a question again that failed or was stopped, if it is the last one. */
  retryQuestion(messageId: string): Promise<void> {
    return this.#ground.run(async () => {
      const id = intentIdOf(messageId);
      const intent = await retryQuestion(this.#ground, this.#ground.token(), id);
      if (!intent) return;
      this.#clocks.disarm(id);
      this.#clocks.reasons.set(id, 'retry');
      logAskStep(intent, 'queued', this.#ground.now(), { via: 'retry' });
      this.#begin(id);
    });
  }

  // Answers

  /** Follows the answers of a conversation while it is on the screen; ends with the call it gives. */
  watchConversation(conversationId: string): () => void {
    return this.#follower.watch(conversationId);
  }

  /** The messages of a conversation, the oldest first. */
  messagesWatch(conversationId: string): RefreshableValue<readonly MessageView[]> {
    return this.#watched.watch<readonly MessageView[]>(`messages:${conversationId}`, [], () =>
      loadMessages(this.#ground, this.#ground.token(), conversationId),
    );
  }

  setHelpful(messageId: string, value: boolean): Promise<void> {
    return this.#change(async (token) => {
      if (!(await setHelpful(this.#ground, token, messageId, value))) return;
      this.#watched.refreshAll();
      this.#pump();
    });
  }

  /** Fails when the service couldn't be told. */
  sendSourceFeedback(messageId: string, category: FeedbackCategory, note?: string): Promise<void> {
    return this.#ground.run(() =>
      sendSourceFeedback(this.#ground, this.#ground.token(), messageId, category, note),
    );
  }

  /** Takes over the step of an answer as done; then opens it again, and so on. */
  toggleStepAction(messageId: string): Promise<void> {
    return this.#change((token) => toggleStepAction(this.#ground, token, messageId));
  }

  // Conversations

  trashConversation(conversationId: string): Promise<void> {
    return this.#change((token) => this.#trash.trash(token, conversationId));
  }

  restoreConversation(conversationId: string): Promise<void> {
    return this.#change((token) => this.#trash.restore(token, conversationId));
  }

  /** What was asked about each sign, by its id; also those for which a question is being written. */
  marksWatch(): RefreshableValue<AskSummaries> {
    return this.#watched.watch<AskSummaries>('marks', new Map(), () => this.#summaries());
  }

  askSummaryWatch(signId: string): RefreshableValue<AskSummary> {
    const none = noAskSummary(signId);
    return this.#watched.watch(`ask:${signId}`, none, async () => {
      return (await this.#summaries()).get(signId) ?? none;
    });
  }

  async #summaries(): Promise<AskSummaries> {
    const { store, session } = this.#ground;
    const drafts = await this.#drafts.signIds();
    return this.#marks.update(store.loadedRecords(session.recordScope()), drafts);
  }

  // What is being written

  /** Three questions to begin with. */
  loadSuggestions(signId: string, localeTag: string): Promise<Suggestions> {
    return this.#ground.run(() => this.#suggestions.load(signId, localeTag));
  }

  readDraft(signId: string): Promise<AskDraft> {
    return this.#drafts.read(signId);
  }

  putDraft(signId: string, draft: AskDraft): void {
    this.#drafts.put(signId, draft);
  }

  bringDraftBack(signId: string, draft: AskDraft): Promise<void> {
    return this.#drafts.bringBack(signId, draft);
  }

  get draftsBroughtBack(): Listenable {
    return this.#drafts.broughtBack;
  }

  flushDrafts(): Promise<void> {
    return this.#drafts.flush();
  }

  clearDraft(signId: string): Promise<void> {
    return this.#drafts.clear(signId);
  }

  /** Puts a photo for a question to the sign. */
  addAskPhoto(signId: string, picture: Blob): Promise<AskPhoto> {
    return this.#change(async (token) => {
      const readings = this.#readings.ofScope(token.recordScope);
      const before = new Set(readings.signPhotoRefs(signId).map(photoKey));
      const photo = await token.during(readings.addSignPhoto(signId, picture));
      if (!photo) throw new SyncStateError('photo_limit');
      return { photo, isNew: !before.has(photoKey(photo)) };
    });
  }

  /** Puts a photo to the sign that the device keeps already, as the same one. */
  bringAskPhoto(signId: string, photo: SignPhotoRef): Promise<boolean> {
    const { repository } = this.#ground;
    return this.#change((token) =>
      token.during(
        this.#readings.inTurn(() => addSignPhoto(repository, token.recordScope, signId, photo)),
      ),
    );
  }

  // With the app and the account

  pause(): void {
    this.#follower.rest();
    void this.#drafts.flush();
  }

  resume(): void {
    this.#access.update();
    void this.#access.refresh();
    this.#follower.wake();
    this.#pending.wake();
  }

  stop(): void {
    for (const stop of this.#stopListening) stop();
    this.#ground.sync.jobs = undefined;
    this.#drafts.stop();
    this.#pending.stop();
    this.#clocks.stop();
    this.#access.stop();
    this.#follower.stop();
    this.#watched.stop();
  }

  drain(): Promise<void> {
    return this.#ground.drain();
  }

  #networkChanged(): void {
    if (this.#ground.isOnline) {
      void this.#access.refresh();
      this.#follower.wake();
    }
    this.#pump();
  }

  #pump(): void {
    this.#ground.runQuietly(() => this.#pending.pump());
  }

  #tell(): void {
    this.#watched.refreshAll();
    this.changes.notify();
  }

  /** A piece of work after which much may be different here. */
  #change<T>(work: (token: SyncPassToken) => Promise<T>): Promise<T> {
    return this.#ground.run(async () => {
      try {
        return await work(this.#ground.token());
      } finally {
        this.#tell();
      }
    });
  }
}
