/*
 * Finds, ticks and reopens the actions that belong to a sign's entry, and tells which of them are
 * done. Reads go from a sign id to its active entry, from there to the entry's child records of
 * kind 'action', and then to the one that matches an action key. A toggle takes the same path: a
 * record that is found gets flipped, and a missing one is created already completed. doneAction
 * and toggledAction only build a change, which their callers then write. Record ids and completed
 * actions are cached across calls.
 */
import { sha256Hex } from '#base/digests.ts';
import { RecentMap } from '#base/recent-map.ts';
import { logUsage } from '#base/usage-log.ts';
import { uuidV5 } from '#base/uuid.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { SuggestedAction } from '#signs/engine/suggested-actions.ts';
import type { RecordCommit } from '../records/commit-records.ts';
import { newCommand } from '../records/record-command.ts';
import { newRecordEntity, type RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { childrenOfKind } from './entry-index.ts';
import { signIdOf } from './kept-entry.ts';
import { ReadOnce } from './read-once.ts';
import type { RecordChange, RecordRepository } from './record-repository.ts';

export interface ActionCompletion {
  readonly completed: boolean;
  readonly completedAtMs: number | undefined;
}

/**
 * Stands for no entry, no record and a record that isn't completed alike, so callers can't tell
 * these apart.
 */
const open: ActionCompletion = { completed: false, completedAtMs: undefined };

/**
 * The same entry and key give the same id each time, so an action ticked in two places ends up
 * under one id. Another wording of the name would lose the records that are found by id alone.
 */
export function signActionRecordId(entryId: string, actionKey: string): string {
  return uuidV5(`sign-action:${entryId}:${actionKey}`);
}

/** Under which older data had the action. */
export function legacyActionRecordId(signId: string, actionKey: string): string {
  return `legacy-action:${sha256Hex(`${signId}:${actionKey}`)}`;
}

/** Lists ask for the same ones again and again. */
const knownRecordIds = new RecentMap<string, readonly string[]>(2000);

interface SignActions {
  readonly entry: RecordEntity;
  readonly actions: readonly RecordEntity[];
}

function actionsOfSign(
  repository: RecordRepository,
  scope: string,
  signId: string,
): SignActions | undefined {
  const entry = repository.activeEntryBySignId(scope, signId);
  const index = repository.entryIndexOf(scope);
  return entry && { entry, actions: childrenOfKind(index, entry.id, 'action') };
}

function actionRecordOf(
  { entry, actions }: SignActions,
  actionKey: string,
): RecordEntity | undefined {
  // A record that names its key is matched directly. Ids are tried only if some record of the
  // entry has no key.
  const keyOf = (action: RecordEntity) => readAs('action', action).legacyActionId;
  const named = actions.find((action) => keyOf(action) === actionKey);
  // Only older records don't say which action they are of; their ids take time to compute.
  if (named || actions.every((action) => keyOf(action) !== undefined)) return named;
  const signId = signIdOf(entry);
  // The ids follow wholly from the three parts of the cache key, so a cached pair can't go stale.
  // Their order counts: a record under the entry's id wins over one under the legacy id.
  return knownRecordIds
    .get(`${entry.id} ${signId} ${actionKey}`, () => [
      signActionRecordId(entry.id, actionKey),
      legacyActionRecordId(signId, actionKey),
    ])
    .map((id) => actions.find((action) => action.id === id))
    .find((action) => action !== undefined);
}

/**
 * Either member is enough: a record in state 'accepted' with completed true still counts as done.
 * A reopening therefore has to reset both.
 */
export function isActionCompleted(action: RecordEntity): boolean {
  const { state, completed } = readAs('action', action);
  return state === 'completed' || completed;
}

export function actionCompletion(
  repository: RecordRepository,
  scope: string,
  signId: string,
  actionKey: string,
): ActionCompletion {
  const recorded = actionsOfSign(repository, scope, signId);
  return recorded ? completionIn(recorded, actionKey) : open;
}

function completionIn(recorded: SignActions, actionKey: string): ActionCompletion {
  const action = actionRecordOf(recorded, actionKey);
  if (!action || !isActionCompleted(action)) return open;
  return { completed: true, completedAtMs: readAs('action', action).completedAt };
}

export interface CompletedAction extends ActionCompletion {
  readonly action: SuggestedAction;
}

const knownCompleted = new ReadOnce<readonly CompletedAction[]>();

/** What was done of all that a sign suggests. */
export function completedActions(
  repository: RecordRepository,
  scope: string,
  sign: SignResult,
): readonly CompletedAction[] {
  const entry = repository.activeEntryBySignId(scope, sign.id);
  if (!entry) return [];
  const index = repository.entryIndexOf(scope);
  // Kept under the entry's children and the sign itself, because the ids of both stay the same
  // when an action is ticked.
  return knownCompleted.get(index.children.of(entry.id), [sign], () =>
    completedIn({ entry, actions: childrenOfKind(index, entry.id, 'action') }, sign),
  );
}

/** Most signs have nothing, and tell so at once. */
function completedIn(recorded: SignActions, { content }: SignResult): readonly CompletedAction[] {
  if (!recorded.actions.some(isActionCompleted)) return [];
  // Follows the order in which the sign suggests its actions. A completed record whose key the
  // sign doesn't suggest is left out.
  return content.actions
    .map((action) => ({ action, ...completionIn(recorded, action.id) }))
    .filter(({ completed }) => completed);
}

/** Ticks an action of the sign, or opens it again. */
export async function toggleActionRecord(
  repository: RecordRepository,
  scope: string,
  signId: string,
  actionKey: string,
): Promise<void> {
  const recorded = actionsOfSign(repository, scope, signId);
  if (!recorded) return;
  const action = actionRecordOf(recorded, actionKey);
  if (action) await toggleAction(repository, scope, action);
  else await adopt(repository, scope, recorded.entry, actionKey);
}

async function adopt(
  repository: RecordRepository,
  scope: string,
  entry: RecordEntity,
  actionKey: string,
): Promise<void> {
  const suggested = repository.signOfEntry(scope, entry)?.content.actions;
  // If the sign or the suggestion can't be found, the key itself serves as the text, so the tick
  // is still recorded.
  const text = suggested?.find(({ id }) => id === actionKey)?.text ?? actionKey;
  const change = doneAction(entry.id, { id: actionKey, text }, repository.store.now());
  await repository.writeRecordsWithCommand(scope, change);
}

/** An action that is ticked for the first time. */
export function doneAction(
  entryId: string,
  action: Pick<SuggestedAction, 'id' | 'text'>,
  nowMs: number,
): RecordChange {
  const id = signActionRecordId(entryId, action.id);
  // The adopting command carries only these members. The record is stored as completed at once,
  // while the follow-up command reports the completion, with 0 where toggledAction passes a
  // revision.
  const adopted = { id, entryId, origin: 'sign', text: action.text };
  const payload = {
    ...adopted,
    legacyActionId: action.id,
    state: 'completed',
    completed: true,
    completedAt: nowMs,
  };
  return {
    command: 'adopt_action',
    records: [newRecordEntity({ id, kind: 'action', payload }, nowMs)],
    payload: adopted,
    followUps: [newCommand('complete_action', { id }, 0)],
  };
}

/** Opens an action that was done, or does it again. */
export async function toggleAction(
  { store }: RecordRepository,
  scope: string,
  action: RecordEntity,
): Promise<void> {
  await store.commitRecords(scope, toggledAction(action, store.now()));
}

export function toggledAction(action: RecordEntity, nowMs: number): RecordCommit {
  const reopens = isActionCompleted(action);
  const state = reopens
    ? { state: 'accepted', completed: false, completedAt: null }
    : { state: 'completed', completed: true, completedAt: nowMs };
  // The new state is spread last, so it replaces the old one and the other payload members stay.
  // The command carries the revision that the action had before this change.
  const { id, revision, payload } = action;
  return {
    records: [{ ...action, payload: { ...payload, ...state }, updatedAt: nowMs }],
    command: newCommand(reopens ? 'reopen_action' : 'complete_action', { id }, revision),
  };
}

/** Notes that an action was done, and whether it was the last of its sign. */
export function logActionStamp(
  repository: RecordRepository,
  scope: string,
  sign: SignResult,
  actionKey: string,
): void {
  const { actions } = sign.content;
  // Counts from 1, and an unknown key gives 0. The second action logs index 2, while a fourth or
  // an unknown one logs no index.
  const place = actions.findIndex(({ id }) => id === actionKey) + 1;
  // Reads the records as they stand now, so a new tick counts towards day_complete only once it
  // has been written. A sign without actions never completes the day, though every() is true for
  // an empty list.
  const isDone = (key: string) => actionCompletion(repository, scope, sign.id, key).completed;
  logUsage('three_things_stamp', {
    ...(place >= 1 && place <= 3 && { index: place }),
    day_complete: actions.length > 0 && actions.every(({ id }) => isDone(id)),
  });
}
