import type { ApiClient, ApiRequest } from '#backend/account/client/api-client.ts';
import { ApiException, decodeApiResponse } from '#backend/account/client/api-exception.ts';
import { runAuthorized } from '#backend/account/scope/session-scope.ts';
import { type JsonObject, objectIn } from '#base/json.ts';
import type { HttpResponse } from '#platform/http.ts';
import { ConnectionError, UnreadableAnswer } from './sync-errors.ts';
import type { SyncPassToken } from './sync-pass-token.ts';

type AuthorizedRequest = Omit<ApiRequest, 'accessToken' | 'headers'> & {
  readonly headers?: (accessToken: string) => ApiRequest['headers'];
};

/** Browsers say of a network that is down no more than that something is of the wrong type. */
const asConnectionError = (error: unknown): never => {
  throw error instanceof TypeError ? new ConnectionError(error.message, { cause: error }) : error;
};

const isPage = ({ header }: HttpResponse): boolean =>
  header('content-type')?.startsWith('text/html') === true;

/** A refusal takes back what people wrote, so it has to be the backend's own. */
function refuse(response: HttpResponse): never {
  try {
    decodeApiResponse(response);
  } catch (error) {
    const isRefusal = error instanceof ApiException && error.status < 500 && error.status !== 429;
    if (isRefusal && !error.isOfBackend) throw new UnreadableAnswer();
    throw error;
  }
  throw new UnreadableAnswer();
}

/** Asks the backend for the pass's account; a refusal is thrown. */
export function callBackend(
  client: ApiClient,
  token: SyncPassToken,
  { headers, ...request }: AuthorizedRequest,
): Promise<HttpResponse> {
  const call = runAuthorized(token, async (accessToken) => {
    const made = { ...request, accessToken, headers: headers?.(accessToken) };
    const response = await client.send(made).catch(asConnectionError);
    if (response.status < 200 || response.status > 299) refuse(response);
    if (isPage(response)) throw new UnreadableAnswer();
    return response;
  });
  return token.during(call);
}

/** The same where an object comes back. */
export async function askBackend(
  client: ApiClient,
  token: SyncPassToken,
  request: AuthorizedRequest,
): Promise<JsonObject> {
  const answer = objectIn(decodeApiResponse(await callBackend(client, token, request)));
  if (!answer) throw new UnreadableAnswer();
  return answer;
}
