/*
 * Sends one command as JSON and gives back the backend's answer as a PushResult. Nothing is caught
 * or retried here, so an error from the request or from reading the answer reaches the caller.
 */
import {
  commandToJson,
  type PushResult,
  pushResultFromJson,
  type RecordCommand,
} from '../records/record-command.ts';
import { askBackend } from './backend-call.ts';
import type { SyncParts } from './sync-parts.ts';
import type { SyncPassToken } from './sync-pass-token.ts';

const path = '/api/v3/records/commands';
const timeoutMs = 45_000;

export async function postRecordCommand(
  { client }: Pick<SyncParts, 'client'>,
  token: SyncPassToken,
  command: RecordCommand,
): Promise<PushResult> {
  const body = JSON.stringify(commandToJson(command));
  return pushResultFromJson(
    await askBackend(client, token, { method: 'POST', path, body, timeoutMs }),
  );
}
