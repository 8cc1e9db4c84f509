/*
 * Finds or begins the conversation about a sign, and puts questions in line for it. A question
 * passes the checks of its text, of access and of its records before anything is written; then its
 * message and a queued intent are kept in one change, along with what the drafts add. Nothing is
 * posted to the service directly from here. The conversation must already exist when a question is
 * enqueued, which is what ensureConversation provides for.
 */
import { ArgumentError } from '#base/argument-error.ts';
import type { JsonObject } from '#base/json.ts';
import { logUsage } from '#base/usage-log.ts';
import { randomUuidV4, uuidV5 } from '#base/uuid.ts';
import { requestLanguageCode } from '#l10n/request-language.ts';
import type { Statement } from '#platform/database.ts';
import { assetRecordId, signPhotoRefs } from '../readings/sign-photos.ts';
import { intentRow, listIntents } from '../records/intents.ts';
import type { KeptQuestion } from '../records/keep-question.ts';
import { newRecordEntity, type RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { guestScope } from '../records/user-scope.ts';
import { SyncStateError } from '../sync/sync-errors.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import type { AskAccess } from './ask-access.ts';
import type { AskDrafts } from './ask-drafts.ts';
import { flowIdOf, messageIdOf, readIntent } from './ask-intent.ts';
import { type ConfidantGround, requireActiveRecord } from './confidant-ground.ts';
import {
  commitRecordCommand,
  conversationsOfEntry,
  countConversations,
  messagesOfConversation,
} from './conversation-records.ts';
import { logAskStep } from './log-ask-step.ts';
import { type AskContextFlags, AskException, type AskPick, longestQuestion } from './vocabulary.ts';

export interface NewQuestion {
  readonly conversationId: string;
  readonly question: string;
  /** The tag of the language that the page is in. */
  readonly languageTag: string;
  /**
   * Serves as the id of the intent, and the id of the message record is derived from it.
   */
  readonly clientMessageId: string;
  readonly pick?: AskPick | undefined;
  readonly regionCode?: string | undefined;
  readonly contextFlags: AskContextFlags;
  /** When it was sent by a tap. */
  readonly tappedAtMs: number;
}

/** The conversation about a sign; where none goes on, it begins one. */
export async function ensureConversation(
  { repository, store }: ConfidantGround,
  token: SyncPassToken,
  signId: string,
): Promise<string> {
  const { recordScope: scope } = token;
  const entry = repository.activeEntryBySignId(scope, signId);
  if (!entry) throw new SyncStateError('sign_unavailable');
  const [known] = conversationsOfEntry(repository, scope, entry.id);
  if (known) return known.id;
  // Derived and not random, so a repeat from the same state gives the same id. Conversations in
  // the trash are counted as well: with two of them and none going on, the name ends in ":2".
  const id = uuidV5(`ask:${entry.id}:${countConversations(store, scope, entry.id)}`);
  const payload = { entryId: entry.id, title: '', activeHead: null };
  const record = newRecordEntity({ id, kind: 'conversation', payload }, store.now());
  await commitRecordCommand(store, token, 'create_conversation', record);
  return id;
}

/** Some locales name a part of the world instead of a country. */
function countryIn(regionCode = ''): string | undefined {
  const region = regionCode.trim().toUpperCase();
  // " gb " becomes "GB"; "419" has no two letters and "ZZ" is shut out by the lookahead, so both
  // give undefined, and the intent then has no region.
  return /^(?!ZZ)[A-Z]{2}$/.test(region) ? region : undefined;
}

function checkedText(question: string): string {
  const text = question.trim();
  if (text === '') throw new ArgumentError('empty_question');
  // Measured after trimming, in UTF-16 units: blanks around the text don't count, while many an
  // emoji counts as two or more.
  if (text.length > longestQuestion) throw new ArgumentError('question_too_long');
  return text;
}

/** Refuses a question that can't be asked, before anything of it is written. */
async function checkAccess(
  { store }: ConfidantGround,
  token: SyncPassToken,
  access: AskAccess,
): Promise<JsonObject> {
  if (token.recordScope === guestScope) throw new AskException('loginRequired');
  // A guest is turned away without this wait. The receipt and the gate are read only after it, as
  // they may not be loaded before.
  await token.during(access.firstLoad);
  const { consentReceipt } = access;
  if (!consentReceipt) throw new AskException('consentRequired');
  const { gate, reason } = access.snapshot.value;
  if (gate === 'unavailable') {
    const isRegion = reason === 'region_unavailable';
    throw new AskException(isRegion ? 'regionUnavailable' : 'serviceUnavailable');
  }
  if (!store.isScopeWritable(token.recordScope)) throw new AskException('serviceUnavailable');
  return consentReceipt;
}

/** Lets the service read the reading's own note. */
async function allowEntryContext(
  { store }: ConfidantGround,
  token: SyncPassToken,
  entry: RecordEntity,
): Promise<void> {
  // Already allowed, so further questions with the note send no more commands for this entry.
  if (entry.payload.aiPolicy === 'entry_context') return;
  const policy = { aiPolicy: 'entry_context' };
  const allowed = { ...entry, payload: { ...entry.payload, ...policy }, updatedAt: store.now() };
  // The command carries only the member that changes, while the record kept here needs its whole
  // payload.
  const payload = { id: entry.id, ...policy };
  const { revision: baseRevision } = entry;
  await commitRecordCommand(store, token, 'update_entry', allowed, { baseRevision, payload });
}

interface AskingParts {
  readonly access: AskAccess;
  readonly drafts: AskDrafts;
}

/** Keeps a question to be sent, and gives its message. */
export async function enqueueQuestion(
  ground: ConfidantGround,
  token: SyncPassToken,
  { access, drafts }: AskingParts,
  { conversationId, question, clientMessageId, pick, regionCode, ...asked }: NewQuestion,
): Promise<RecordEntity> {
  const { store, repository } = ground;
  const { recordScope: scope } = token;
  const message = checkedText(question);
  const consentReceipt = await checkAccess(ground, token, access);
  const { entryId } = requireActiveRecord(store, scope, conversationId).payload;
  const entry = requireActiveRecord(store, scope, entryId);
  const { signId } = readAs('entry', entry);
  if (signId === undefined) throw new SyncStateError('sign_unavailable');

  const { hasNote, hasPhotos } = asked.contextFlags;
  const photos = hasPhotos ? signPhotoRefs(repository, scope, signId) : [];
  // A photo without a photoId has no asset to name and drops out of the list.
  const assetIds = photos.flatMap(({ photoId }) => (photoId ? assetRecordId(scope, photoId) : []));
  // The first write of all, so it stands after every check that can refuse the question. It is
  // committed by itself, ahead of the question.
  if (hasNote) await allowEntryContext(ground, token, entry);

  const nowMs = ground.now();
  // The service's clock may be ahead of this one.
  const last = messagesOfConversation(repository, scope, conversationId).at(-1);
  // If the last message is from 5000 and the clock here says 4200, this one gets 5001 and still
  // comes after it. An empty conversation just takes the clock.
  const createdAt = Math.max(nowMs, (last?.createdAt ?? 0) + 1);
  // By this it stands after what was asked before, though the phone's clock was set back since.
  const earlier = (await token.during(listIntents(store, scope))).map(readIntent);
  // Looks at the intents of the whole scope, not just of this conversation. With an earlier one at
  // 6000, the message above keeps 5001 while the intent gets 6001.
  const askedAt = Math.max(createdAt, ...earlier.map((intent) => (intent.createdAt ?? 0) + 1));
  const region = countryIn(regionCode);
  const payload = { entryId: entry.id, conversationId, role: 'user', body: message, assetIds };
  const id = messageIdOf(clientMessageId);
  const record = newRecordEntity({ id, kind: 'message', payload }, createdAt);
  // Here createdAt gives the place in line and may run ahead of the clock, while queuedAt is the
  // plain reading of it. Region, pick and waitsForNetwork are left out altogether where they don't
  // apply.
  const intent = {
    conversationId,
    entryId: entry.id,
    clientMessageId,
    operationId: randomUuidV4(),
    message,
    locale: requestLanguageCode(asked.languageTag),
    ...(region !== undefined && { region }),
    assetIds,
    contextPolicy: { entryContext: hasNote, attachments: hasPhotos },
    consentReceipt,
    ...(pick && { pick: { ...pick } }),
    createdAt: askedAt,
    queuedAt: nowMs,
    ...(!ground.isOnline && { waitsForNetwork: true }),
  };
  const row = intentRow(scope, { ...intent, id: clientMessageId, state: 'queued' });
  // Takes further statements so that the drafts can have their own changes written together with
  // the question. The message and its intent go into the same change, so that they are kept as a
  // pair.
  const keep = (...others: readonly Statement[]) => {
    const kept: KeptQuestion = { records: [record], alongside: [row, ...others] };
    return store.changeRecords('keepQuestion', scope, kept);
  };
  // A suggestion leaves what is being written, unless it was kept there itself.
  const isDraft = !pick || (await token.during(drafts.holds(signId, message)));
  await token.during(isDraft ? drafts.settle(signId, message, keep) : keep());
  logUsage('ask_queued', { flow_id: flowIdOf(clientMessageId) });
  // The tap's time may have fractions: 1000.7 and a clock at 1250 give 250. A clock set back since
  // the tap would give a negative number, which is held at 0.
  const ms = Math.max(0, nowMs - Math.floor(asked.tappedAtMs));
  logAskStep(intent, 'queued', nowMs, { ms });
  return record;
}
