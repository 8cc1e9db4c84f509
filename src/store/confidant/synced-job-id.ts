import { objectIn, textOf } from '#base/json.ts';
import { serverCopyOf } from '../records/server-copies.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import { type AskIntent, messageIdOf } from './ask-intent.ts';
import type { ConfidantGround } from './confidant-ground.ts';

/** What the service has made of a question without us having heard of it, if the sync knows that. */
export async function syncedJobId(
  { store }: ConfidantGround,
  token: SyncPassToken,
  { id, hadJob }: AskIntent,
): Promise<string | undefined> {
  // It may be that of an earlier attempt.
  if (hadJob) return undefined;
  const copy = await token.during(serverCopyOf(store, token.recordScope, messageIdOf(id)));
  return textOf(objectIn(copy?.payload)?.jobId);
}
