import { sha256Hex } from '#base/digests.ts';
import { RecentMap } from '#base/recent-map.ts';
import { logUsage } from '#base/usage-log.ts';
import { uuidV5 } from '#base/uuid.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { SuggestedAction } from '#signs/engine/suggested-actions.ts';
import { numberOf, textOf } from '../records/json.ts';
import { newCommand } from '../records/record-command.ts';
import { newRecordEntity, type RecordEntity } from '../records/record-entity.ts';
import { childrenOfKind } from './entry-index.ts';
import type { RecordChange, RecordRepository } from './record-repository.ts';

export interface ActionCompletion {
  readonly completed: boolean;
  readonly completedAtMs: number | undefined;
}

const open: ActionCompletion = { completed: false, completedAtMs: undefined };

export function signActionRecordId(entryId: string, actionKey: string): string {
  return uuidV5(`sign-action:${entryId}:${actionKey}`);
}

/** Under which older data had the action. */
function legacyActionRecordId(signId: string, actionKey: string): string {
  return `legacy-action:${sha256Hex(`${signId}:${actionKey}`)}`;
}

/** Lists ask for the same ones again and again. */
const knownRecordIds = new RecentMap<string, readonly string[]>(2000);

function actionRecordOf(
  repository: RecordRepository,
  scope: string,
  entry: RecordEntity,
  actionKey: string,
): RecordEntity | undefined {
  const actions = childrenOfKind(repository.entryIndexOf(scope), entry.id, 'action');
  const named = actions.find(({ payload }) => payload.legacyActionId === actionKey);
  // Only older records don't say which action they are of; their ids take time to compute.
  if (named || actions.every(({ payload }) => payload.legacyActionId !== undefined)) return named;
  const signId = textOf(entry.payload.signId) ?? '';
  return knownRecordIds
    .get(`${entry.id} ${signId} ${actionKey}`, () => [
      signActionRecordId(entry.id, actionKey),
      legacyActionRecordId(signId, actionKey),
    ])
    .map((id) => actions.find((action) => action.id === id))
    .find((action) => action !== undefined);
}

function isCompleted({ payload }: RecordEntity): boolean {
  return payload.state === 'completed' || payload.completed === true;
}

export function actionCompletion(
  repository: RecordRepository,
  scope: string,
  signId: string,
  actionKey: string,
): ActionCompletion {
  const entry = repository.activeEntryBySignId(scope, signId);
  const action = entry && actionRecordOf(repository, scope, entry, actionKey);
  if (!action || !isCompleted(action)) return open;
  return { completed: true, completedAtMs: numberOf(action.payload.completedAt) };
}

/** Ticks an action of the sign, or opens it again. */
export async function toggleActionRecord(
  repository: RecordRepository,
  scope: string,
  signId: string,
  actionKey: string,
): Promise<void> {
  const entry = repository.activeEntryBySignId(scope, signId);
  if (!entry) return;
  const action = actionRecordOf(repository, scope, entry, actionKey);
  if (action) await toggle(repository, scope, action);
  else await adopt(repository, scope, entry, actionKey);
}

async function adopt(
  repository: RecordRepository,
  scope: string,
  entry: RecordEntity,
  actionKey: string,
): Promise<void> {
  const suggested = repository.signOfEntry(scope, entry)?.content.actions;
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

async function toggle(
  repository: RecordRepository,
  scope: string,
  action: RecordEntity,
): Promise<void> {
  const nowMs = repository.store.now();
  const reopens = isCompleted(action);
  const state = reopens
    ? { state: 'accepted', completed: false, completedAt: null }
    : { state: 'completed', completed: true, completedAt: nowMs };
  await repository.writeRecordsWithCommand(scope, {
    command: reopens ? 'reopen_action' : 'complete_action',
    records: [{ ...action, payload: { ...action.payload, ...state }, updatedAt: nowMs }],
    payload: { id: action.id },
    baseRevision: action.revision,
  });
}

/** Notes that an action was done, and whether it was the last of its sign. */
export function logActionStamp(
  repository: RecordRepository,
  scope: string,
  sign: SignResult,
  actionKey: string,
): void {
  const { actions } = sign.content;
  const place = actions.findIndex(({ id }) => id === actionKey) + 1;
  const isDone = (key: string) => actionCompletion(repository, scope, sign.id, key).completed;
  logUsage('three_things_stamp', {
    ...(place >= 1 && place <= 3 && { index: place }),
    day_complete: actions.length > 0 && actions.every(({ id }) => isDone(id)),
  });
}
