/*
 * Turns the step that an answer proposes into an action of the answer's entry, or toggles that
 * action where the step was taken over before. The message gives both the step's text and the id
 * of the entry, and both records have to pass requireActiveRecord before anything is written.
 */
import { objectIn, textOf } from '#base/json.ts';
import { toggleAction } from '../readings/sign-actions.ts';
import { newCommand } from '../records/record-command.ts';
import { newRecordEntity, type RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { SyncStateError } from '../sync/sync-errors.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import { type ConfidantGround, requireActiveRecord } from './confidant-ground.ts';
import { adoptedSteps, stepActionFor, stepActionId } from './conversation-records.ts';

/** Takes over the step that an answer proposes, as done; then it is opened and done by turns. */
export async function toggleStepAction(
  { store, repository }: ConfidantGround,
  token: SyncPassToken,
  messageId: string,
): Promise<void> {
  const { recordScope: scope } = token;
  const answer = requireActiveRecord(store, scope, messageId);
  const { reading, entryId } = readAs('message', answer);
  const text = textOf(objectIn(reading?.step)?.text);
  // A missing reading, a missing step and a step without text all end here, before the entry is
  // looked up.
  if (text === undefined) throw new SyncStateError('no_step');
  const entry = requireActiveRecord(store, scope, entryId);
  const steps = adoptedSteps(repository, scope, entry.id);
  const known = stepActionFor(entry.id, messageId, steps);
  // Without this look a second tap would adopt the step again instead of undoing it.
  if (known) return token.during(toggleAction(repository, scope, known));
  await token.during(adopt(store, scope, { answer, entry, text }));
}

interface ProposedStep {
  readonly answer: RecordEntity;
  readonly entry: RecordEntity;
  readonly text: string;
}

function adopt(
  store: ConfidantGround['store'],
  scope: string,
  { answer, entry, text }: ProposedStep,
): Promise<void> {
  const nowMs = store.now();
  // The id comes from the entry and the answer, not from chance, so the same step leads to the
  // same id.
  const id = stepActionId(entry.id, answer.id);
  const sourceRef = { objectId: answer.id, kind: 'message', revision: answer.revision };
  // These members go into both the record and the adopting command. That the step is done stands
  // only in the record's payload, so the service hears of it by the follow-up command.
  const adopted = { id, entryId: entry.id, text, origin: 'ai', sourceRef };
  const payload = { ...adopted, state: 'completed', completed: true, completedAt: nowMs };
  return store.commitRecords(scope, {
    records: [newRecordEntity({ id, kind: 'action', payload }, nowMs)],
    command: newCommand('adopt_action', adopted),
    followUps: [newCommand('complete_action', { id }, 0)],
  });
}
