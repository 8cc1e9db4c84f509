/*
 * Moves a conversation and the AI actions adopted from its messages into the trash, and back out
 * again. Trashing cancels the open questions first, then trashes the actions, then the
 * conversation; restoring begins with the conversation. The ids of the actions that went along are
 * held only in memory between the two calls, so one instance has to serve both for the actions to
 * return.
 */
import { listIntents } from '../records/intents.ts';
import type { Lifecycle } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { SyncStateError } from '../sync/sync-errors.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import { readIntent } from './ask-intent.ts';
import type { QuestionCanceller } from './cancel-question.ts';
import { type ConfidantGround, requireActiveRecord } from './confidant-ground.ts';
import {
  adoptedSteps,
  commitRecordCommand,
  messagesOfConversation,
} from './conversation-records.ts';

async function setRecordLifecycle(
  { store }: ConfidantGround,
  token: SyncPassToken,
  recordId: string,
  command: 'trash' | 'restore',
): Promise<void> {
  const record = requireActiveRecord(store, token.recordScope, recordId);
  if (command === 'restore' && record.lifecycle !== 'trashed')
    throw new SyncStateError('restore_requires_trash');
  const lifecycle: Lifecycle = command === 'trash' ? 'trashed' : 'active';
  const { id, kind, revision: baseRevision } = record;
  // Takes the place of the full payload that commitRecordCommand would send by default: the
  // command names just the id and the kind, while the copy kept here changes its lifecycle and
  // nothing else.
  const payload = { id, kind };
  await commitRecordCommand(
    store,
    token,
    command,
    { ...record, lifecycle },
    { baseRevision, payload },
  );
}

/** Clears conversations away with the steps taken over from them, and brings them back. */
export class ConversationTrash {
  readonly #ground: ConfidantGround;
  readonly #canceller: QuestionCanceller;
  /** The steps that went along, by conversation; after a start they are no longer known. */
  readonly #steps = new Map<string, readonly string[]>();

  constructor(ground: ConfidantGround, canceller: QuestionCanceller) {
    this.#ground = ground;
    this.#canceller = canceller;
  }

  async trash(token: SyncPassToken, conversationId: string): Promise<void> {
    const { store, repository } = this.#ground;
    const { recordScope: scope } = token;
    await this.#stopQuestions(token, conversationId);
    const conversation = requireActiveRecord(store, scope, conversationId);
    const messages = messagesOfConversation(repository, scope, conversationId);
    // Holds unknown so that a step without a sourceRef can be looked up too: undefined isn't in
    // the set, and that step stays where it is.
    const messageIds = new Set<unknown>(messages.map(({ id }) => id));
    const { entryId = '' } = readAs('conversation', conversation);
    const steps = adoptedSteps(repository, scope, entryId).filter((step) =>
      messageIds.has(readAs('action', step).sourceRef?.objectId),
    );
    for (const { id } of steps) await setRecordLifecycle(this.#ground, token, id, 'trash');
    this.#steps.set(
      conversationId,
      steps.map(({ id }) => id),
    );
    await setRecordLifecycle(this.#ground, token, conversationId, 'trash');
  }

  /** No question may go out into a conversation that has gone. */
  async #stopQuestions(token: SyncPassToken, conversationId: string): Promise<void> {
    const intents = await token.during(listIntents(this.#ground.store, token.recordScope));
    for (const intent of intents.map(readIntent)) {
      const isOpen = intent.state === 'queued' || intent.state === 'accepted';
      if (!isOpen || intent.conversationId !== conversationId) continue;
      // A cancellation that fails holds up neither the other questions nor the trashing. When the
      // pass itself is over, the error goes on up and nothing is trashed.
      await this.#canceller.cancel(token, intent.id).catch((error) => {
        if (!token.isCurrent) throw error;
      });
    }
  }

  async restore(token: SyncPassToken, conversationId: string): Promise<void> {
    const { store } = this.#ground;
    // Comes before the map is touched: if it throws, the step ids are still there for another try.
    await setRecordLifecycle(this.#ground, token, conversationId, 'restore');
    const steps = this.#steps.get(conversationId) ?? [];
    this.#steps.delete(conversationId);
    // A step that is gone or no longer in the trash is passed over, since setRecordLifecycle
    // throws when asked to restore one that isn't trashed.
    for (const id of steps)
      if (store.loadedRecordInScope(token.recordScope, id)?.lifecycle === 'trashed')
        await setRecordLifecycle(this.#ground, token, id, 'restore');
  }
}
