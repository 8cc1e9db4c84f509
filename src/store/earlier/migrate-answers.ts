/*
 * Turns old conversations and memories into records that hang on an entry. The archive text in the
 * preferences and the separate item rows are first merged into one list of threads and one of
 * memories. Each thread then finds or makes its entry and goes out as one import with its
 * messages, actions, progress notes and follow-up. Memories come last, since they look up the
 * entry at which their thread ended. Record ids are derived from the old ids, places or texts, so
 * a repeated run arrives at the same ids and can leave out what is there.
 */
import { canonicalJsonSha256 } from '#base/digests.ts';
import { type JsonObject, objectIn, objectInText, objectsIn, textOf, textsOf } from '#base/json.ts';
import { uuidV5 } from '#base/uuid.ts';
import { instantInText } from '#calendar/instant-text.ts';
import { type PreferencesStore, textIn } from '#platform/preferences.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import {
  buildEntryPayload,
  buildSignSnapshot,
  inputFingerprint,
  readingEntryId,
} from '../readings/sign-snapshot.ts';
import { newRecordEntity, type RecordEntity, recordToJson } from '../records/record-entity.ts';
import type { RecordKind } from '../records/record-kinds.ts';
import { insightLabKey } from '../records/user-scope.ts';
import { legacyAiData, paragraphs } from './legacy-answer-data.ts';
import { localAnswerRows, unmigratedItems } from './legacy-answers.ts';
import { migrateSyncedAnswers } from './migrate-synced-answers.ts';
import type { ScopeMigration } from './scope-migration.ts';

/** Brings over the conversations about readings, and what was kept of them. */
export async function migrateAnswers(
  migration: ScopeMigration,
  preferences: PreferencesStore,
): Promise<void> {
  await migrateSyncedAnswers(migration);
  const { threads, memories } = collectArchive(migration, preferences);
  // Filled by the thread steps and read by the memory steps, so the threads have to go first. A
  // memory whose thread has left no entry id here finds its entry by its sourceSignId instead.
  const entryIds = new Map<unknown, string>();
  for (const thread of unmigratedItems('thread', threads, migration.done))
    await migration.step('ai_thread', thread.id, () => {
      entryIds.set(thread.id, migrateThread(migration, thread));
    });
  for (const memory of unmigratedItems('memory', memories, migration.done))
    await migration.step('ai_memory', memory.id, () =>
      migrateMemory(migration, memory, entryIds.get(memory.sourceThreadId)),
    );
}

/** The archive of the scope, with what later versions kept as items. */
function collectArchive(migration: ScopeMigration, preferences: PreferencesStore) {
  const { scope } = migration;
  const text = textIn(preferences, insightLabKey(scope));
  const archive = objectInText(text);
  // Absent or empty text counts as no archive and passes without a word. Text that gives no object
  // is set aside, and the run goes on with the item rows alone.
  if (text && !archive) migration.setAside('ai_archive', scope, 'The archive can not be read');
  const threads = new Map(objectsIn(archive?.threads).map((thread) => [thread.id, thread]));
  const memories = [...objectsIn(archive?.memory)];

  const local = localAnswerRows(migration.waiting, scope);
  const dataOf = (item: (typeof local.threads)[number]) => {
    const data = legacyAiData(migration, item);
    // Data that can't be had is noted under the item's own kind and id. The loops below then skip
    // the item, and the rest of the scope still comes over.
    if (!data) migration.setAside(item.kind, item.recordId, 'parts');
    return data;
  };
  for (const item of local.threads) {
    const data = dataOf(item);
    // The archive has the first word: a row is added for an unknown thread id, and doesn't
    // overwrite a thread from the archive.
    if (data && !threads.has(item.recordId)) threads.set(item.recordId, data);
  }
  for (const item of local.children) {
    const data = dataOf(item);
    // Without a threadId in the data, the part of the record id before its first slash counts:
    // "t1/turn/2" gives "t1". The threads of both sources must be in the map by now, as a child
    // without a thread is left out.
    const threadId = textOf(data?.threadId) ?? /^(.*?)\//.exec(item.recordId)?.[1];
    const thread = threads.get(threadId);
    if (data && thread) threads.set(threadId, withChild(thread, item.kind, data));
  }
  for (const item of local.memories) {
    const data = dataOf(item);
    if (data && !memories.some(({ id }) => id === data.id)) memories.push(data);
  }
  return { threads: [...threads.values()], memories };
}

/**
 * withChild looks up its list here and asserts that there is one, so a new kind of child needs a
 * line here too; otherwise it would land in a list called "undefined".
 */
const listOfKind: Readonly<Record<string, string>> = {
  ai_turn: 'turns',
  ai_action: 'acceptedSteps',
  ai_progress: 'progress',
};

/**
 * Gives a copy with the child added, or the same thread when the child is known; the caller has to
 * put the result back into its map. Elements are compared by id, or by themselves when they have
 * none. Accepted steps are plain texts: with acceptedSteps ["Walk"], an ai_action with the text
 * "Walk" changes nothing.
 */
function withChild(thread: JsonObject, kind: string, data: JsonObject): JsonObject {
  const name = listOfKind[kind]!;
  const list: readonly unknown[] = Array.isArray(thread[name]) ? thread[name] : [];
  const value = kind === 'ai_action' ? data.text : data;
  const idOf = (element: unknown) => objectIn(element)?.id ?? element;
  const isKnown = list.some((element) => idOf(element) === idOf(value));
  return isKnown ? thread : { ...thread, [name]: [...list, value] };
}

/** Gives the id of the entry to which the conversation belongs. */
function migrateThread(migration: ScopeMigration, thread: JsonObject): string {
  const { id } = thread;
  // Also the time of each turn and progress note that has no readable one of its own.
  const time = instantInText(thread.createdAt) ?? migration.parts.repository.store.now();
  const entryId = entryOfThread(migration, thread, time).id;
  const conversationId = uuidV5(`legacy-conversation:${id}`);
  const made = (kind: RecordKind, recordId: string, payload: JsonObject, at = time) =>
    newRecordEntity({ id: recordId, kind, payload: { entryId, ...payload } }, at);

  const conversation = { title: textOf(thread.title) ?? '', activeHead: null, legacyThreadId: id };
  const messages = objectsIn(thread.turns).flatMap((turn, place): readonly RecordEntity[] => {
    const reading = objectIn(turn.reading) ?? {};
    if (reading.mode === 'sample') return [];
    // A turn without an id is named by its place, counted before samples are left out: the third
    // turn of "t1" gives "t1:t1-legacy-turn-2". Leaving out samples therefore doesn't shift the
    // ids of the others.
    const name = `${id}:${turn.id ?? `${id}-legacy-turn-${place}`}`;
    const at = instantInText(turn.at) ?? time;
    const own = { conversationId, imported: true, provenance: 'imported_history' };
    // Question and answer share the name and differ in the prefix, so the answer can point to its
    // question by replyTo.
    const question = uuidV5(`legacy-user:${name}`);
    const asked = { ...own, role: 'user', body: textOf(turn.message) ?? '' };
    const answer = {
      ...own,
      role: 'assistant',
      body: answerText(reading),
      replyTo: question,
      legacyReading: reading,
    };
    return [
      made('message', question, asked, at),
      made('message', uuidV5(`legacy-assistant:${name}`), answer, at),
    ];
  });
  // Accepted steps have no id, so the hash of the text takes its place. The thread id is part of
  // it too, which keeps the same step in two conversations apart.
  const steps = textsOf(thread.acceptedSteps).map((text) =>
    made('action', uuidV5(`legacy-adopt:${id}:${canonicalJsonSha256(text)}`), {
      text,
      origin: 'ai',
      state: 'accepted',
      completed: false,
      legacyThreadId: id,
    }),
  );
  const progress = objectsIn(thread.progress).map((note, place) => {
    const name = note.id ?? `${id}-legacy-progress-${place}`;
    const payload = { conversationId, type: 'progress', body: textOf(note.text) ?? '' };
    const at = instantInText(note.at) ?? time;
    return made('note', uuidV5(`legacy-progress:${id}:${name}`), payload, at);
  });
  // Without a readable followupAt the object below is dropped and no follow-up is made.
  const dueAt = instantInText(thread.followupAt);
  const followup = {
    dueAt,
    timezone: textOf(objectIn(thread.sourceInput)?.tzLabel) ?? 'UTC',
    state: 'scheduled',
    deliveryRevision: 1,
    question: textOf(thread.followupQuestion) ?? '',
  };
  importRecords(migration, `ai-thread:${id}`, [
    made('conversation', conversationId, conversation),
    ...messages,
    ...steps,
    ...progress,
    ...(dueAt === undefined ? [] : [made('followup', uuidV5(`legacy-followup:${id}`), followup)]),
  ]);
  return entryId;
}

/**
 * Flattens the structured answer into the text of a message. The structure itself isn't lost, as
 * it goes along in legacyReading.
 */
function answerText(reading: JsonObject): string {
  const paths = objectsIn(reading.paths).map(({ title, detail }) => `${title}\n${detail}`);
  const step = objectIn(reading.step);
  return paragraphs(
    reading.title,
    reading.heard,
    reading.angle,
    ...paths,
    step?.text,
    step?.reason,
    reading.question,
  );
}

/** Nobody else knows of the conversation, so the server hears of all that is made for it. */
const ownItem = (updatedAt: number) => ({ updatedAt, dirty: true });

/**
 * An entry with the same sign id is taken only if its input has the same fingerprint. Otherwise
 * the conversation would hang on a reading computed from another input, so it gets a hidden entry
 * of its own. Without a sourceInput there is nothing to compare, and the sign id alone decides.
 */
function entryOfThread(migration: ScopeMigration, thread: JsonObject, time: number): RecordEntity {
  const signId = textOf(objectIn(thread.sign)?.id) ?? `orphan:${thread.id}`;
  const input = objectIn(thread.sourceInput);
  if (!input) return migration.entryFor(signId, ownItem(time));
  const { deviceZone } = migration.parts.repository;
  const sign = SignEngine.compute(SignEngine.fromJson(input, deviceZone));
  const known = migration.entries.get(signId);
  const isSame =
    known?.payload.inputFingerprint === inputFingerprint(SignEngine.toJson(sign.input));
  return known && isSame ? known : hiddenEntry(migration, signId, sign);
}

/** A conversation about a sign that isn't on the shelf. */
function hiddenEntry(migration: ScopeMigration, signId: string, sign: SignResult): RecordEntity {
  // The id depends on the sign id and the input, so another conversation about the same sign and
  // input arrives at the same entry.
  const id = readingEntryId(signId, SignEngine.toJson(sign.input));
  const known = migration.record(id);
  if (known) return known;
  const snapshot = buildSignSnapshot(sign, 'reconstructed_current_materials', signId);
  const payload = {
    ...buildEntryPayload(sign, signId, snapshot.id),
    signId,
    signShelfHidden: true,
  };
  const time = Math.floor(sign.input.instantMs);
  const entry = newRecordEntity({ id, kind: 'entry', payload }, time);
  const own = { ...snapshot, entryId: id, readingRecordId: signId };
  // The local entry is hidden from the start, while the hiding is also sent as a second command.
  // That one builds on revision 0, as the entry is new with the first command.
  migration.commit({
    step: `thread-sign:${id}`,
    command: 'create_entry',
    records: [
      entry,
      newRecordEntity({ id: snapshot.id, kind: 'sign_snapshot', payload: own }, time),
    ],
    payload: { id, ...payload, signSnapshot: snapshot },
    followUp: {
      step: `thread-sign-hide:${id}`,
      command: 'update_entry',
      baseRevision: 0,
      payload: { id, signShelfHidden: true },
    },
  });
  return entry;
}

function migrateMemory(
  migration: ScopeMigration,
  memory: JsonObject,
  knownEntryId: string | undefined,
): void {
  // Fixed, so that the time of a memory doesn't depend on when the migration runs; timePrecision
  // says that the real one isn't known.
  const time = 1;
  const signId = textOf(memory.sourceSignId) ?? `orphan:${memory.id}`;
  const entryId = knownEntryId ?? migration.entryFor(signId, ownItem(time)).id;
  const payload = {
    entryId,
    scope: 'entry',
    scopeId: entryId,
    proposition: memory.text,
    modality: 'fact',
    status: 'candidate',
    sourceRefs: [],
    timePrecision: 'unknown',
  };
  const id = uuidV5(`legacy-memory:${memory.id}`);
  const record = newRecordEntity({ id, kind: 'memory', payload }, time);
  importRecords(migration, `ai-memory:${memory.id}`, [record]);
}

function importRecords(
  migration: ScopeMigration,
  step: string,
  made: readonly RecordEntity[],
): void {
  // Filtered before hashing: the manifest hash has to be that of the very list that is sent. If
  // all records are there already, nothing is committed.
  const records = made.filter(({ id }) => !migration.record(id));
  if (records.length === 0) return;
  const sent = records.map(recordToJson);
  const manifestHash = canonicalJsonSha256(sent);
  const { deviceId } = migration.parts;
  const payload = { deviceId, records: sent, manifestHash };
  migration.commit({ step, command: 'import_legacy_ai', records, payload });
}
