/*
 * Turns a stored question into a request to the service. The photos go up first, since the body
 * needs the ids that the uploads give back; then the body is put together, and last the stream is
 * opened with it. The body is filled from the question and the arguments alone, with no new id or
 * time made on the way, so that a second sending can match the first.
 */
import { openTurnStream, type TurnStart } from '#backend/answers/answer-requests.ts';
import type { JsonObject } from '#base/json.ts';
import { requestLanguageCode } from '#l10n/request-language.ts';
import { commandToJson, type RecordCommand } from '../records/record-command.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import { uploadAsset } from '../sync/upload-asset.ts';
import { type AskIntent, flowIdOf } from './ask-intent.ts';
import type { ConfidantGround } from './confidant-ground.ts';

/**
 * A gap throws while the request is still being built, so nothing incomplete is sent. Only
 * undefined counts as a gap: null or an empty text passes.
 */
function required<T>(value: T | undefined, name: string): T {
  if (value === undefined) throw new TypeError(`The question has no ${name}`);
  return value;
}

/** The question as it is sent. Sent again, it has to be the very same. */
export function turnBody(
  intent: AskIntent,
  assetIds: readonly string[],
  ensure: readonly RecordCommand[] = [],
): JsonObject {
  return {
    operationId: required(intent.operationId, 'operationId'),
    clientMessageId: intent.id,
    expectedHead: intent.expectedHead ?? null,
    message: required(intent.message, 'message'),
    locale: requestLanguageCode(required(intent.locale, 'locale')),
    ...(intent.region !== undefined && { region: intent.region }),
    assetIds,
    attachmentIds: [],
    contextPolicy: required(intent.contextPolicy, 'contextPolicy'),
    consentReceipt: required(intent.consentReceipt, 'consentReceipt'),
    ...(intent.pick && { pick: intent.pick }),
    ...(ensure.length > 0 && { ensure: { commands: ensure.map(commandToJson) } }),
  };
}

/** Brings the question's photos to the service, and gives the ids that they have there. */
export async function uploadAssets(
  { syncParts }: ConfidantGround,
  token: SyncPassToken,
  { assetIds }: AskIntent,
): Promise<readonly string[]> {
  const uploaded: string[] = [];
  // One after the other, so that the ids keep the order of the question's photos. The first
  // failure ends the loop and no ids are given.
  for (const id of assetIds) uploaded.push(await token.during(uploadAsset(syncParts, token, id)));
  return uploaded;
}

export function postTurn(
  { api }: ConfidantGround,
  accessToken: string,
  intent: AskIntent,
  body: JsonObject,
): Promise<TurnStart> {
  const conversationId = required(intent.conversationId, 'conversationId');
  return openTurnStream(api, accessToken, { conversationId, body, flowId: flowIdOf(intent.id) });
}
