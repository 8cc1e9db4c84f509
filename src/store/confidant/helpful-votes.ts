import { ApiException } from '#backend/account/client/api-exception.ts';
import { postHelpfulVote } from '#backend/answers/answer-requests.ts';
import { type JsonObject, objectIn } from '#base/json.ts';
import type { DatabaseAccess } from '#platform/database.ts';
import { getMeta, putMeta } from '../records/record-meta.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import type { ConfidantGround } from './confidant-ground.ts';

const votesKey = 'ask-helpful';

type Votes = Readonly<Record<string, JsonObject>>;

/** By the id of the answer: `v` is the vote, `p` that the service has yet to hear it. */
export async function readHelpfulVotes(database: DatabaseAccess, scope: string): Promise<Votes> {
  const stored = objectIn(await getMeta(database, scope, votesKey)) ?? {};
  const votes = Object.entries(stored).flatMap(([id, value]) => {
    const vote = objectIn(value);
    return vote ? [[id, vote] as const] : [];
  });
  return Object.fromEntries(votes);
}

/** Changes one vote as it is then: the row holds all of them, and others change theirs meanwhile. */
function changeVote(
  { store }: ConfidantGround,
  { recordScope: scope }: SyncPassToken,
  messageId: string,
  change: (vote: JsonObject | undefined) => JsonObject | undefined,
): Promise<boolean> {
  return store.database.transaction(async (transaction) => {
    const votes = await readHelpfulVotes(transaction, scope);
    const vote = change(votes[messageId]);
    if (vote) await putMeta(transaction, scope, votesKey, { ...votes, [messageId]: vote });
    return vote !== undefined;
  });
}

/** Marks an answer as helpful or not, and tells whether that is news. */
export function setHelpful(
  ground: ConfidantGround,
  token: SyncPassToken,
  messageId: string,
  value: boolean,
): Promise<boolean> {
  ground.store.refuseIfClosed(token.recordScope);
  const change = changeVote(ground, token, messageId, (vote) => {
    const isSame = (vote?.v === true) === value && vote?.p !== true;
    return isSame ? undefined : { v: value, p: true };
  });
  return token.during(change);
}

/** The service will never take a vote on an answer that it doesn't know. */
const isHopeless = (error: unknown): boolean =>
  error instanceof ApiException && (error.status === 400 || error.status === 404);

/** Tells the service of the votes that it hasn't heard. What fails waits for the next pass. */
export async function sendHelpfulVotes(
  ground: ConfidantGround,
  token: SyncPassToken,
): Promise<void> {
  const { api, store } = ground;
  const votes = await token.during(readHelpfulVotes(store.database, token.recordScope));
  for (const [messageId, { v, p }] of Object.entries(votes)) {
    if (p !== true) continue;
    const value = v === true;
    try {
      await ground.call(token, (accessToken) =>
        postHelpfulVote(api, accessToken, { messageId, value }),
      );
    } catch (error) {
      if (!token.isCurrent) throw error;
      if (!isHopeless(error)) return;
    }
    const settle = (vote: JsonObject | undefined) =>
      vote?.p === true && (vote.v === true) === value ? { v: value, p: false } : undefined;
    await token.during(changeVote(ground, token, messageId, settle));
  }
}
